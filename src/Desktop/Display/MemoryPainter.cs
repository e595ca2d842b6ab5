using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Draws in memory and copies each finished frame into the window: for machines without a graphics card.</summary>
internal sealed unsafe class MemoryPainter(SDL_Window* window) : IWindowPainter
{
    private MemoryFrame? _frame;

    public SKCanvas Begin(int width, int height)
    {
        if (_frame is null || _frame.Pixels.Width != width || _frame.Pixels.Height != height)
        {
            _frame?.Dispose();
            _frame = new MemoryFrame(width, height);
        }

        return _frame.Begin();
    }

    public void Finish() => _frame!.Finish();

    public SKImage TakePicture() => SKImage.FromBitmap(_frame!.Pixels);

    public void Show()
    {
        // Asked for anew each time: it changes with the window's size.
        var target = SDL_GetWindowSurface(window);
        if (target == null) return;

        var pixels = _frame!.Pixels;
        var source = SDL_CreateSurfaceFrom(pixels.Width, pixels.Height, SDL_PIXELFORMAT_BGRA32, pixels.GetPixels(), pixels.RowBytes);
        SDL_SetSurfaceBlendMode(source, SDL_BlendMode.SDL_BLENDMODE_NONE);
        SDL_BlitSurface(source, null, target, null);
        SDL_DestroySurface(source);
        SDL_UpdateWindowSurface(window);
    }

    public void Dispose()
    {
        _frame?.Dispose();
        _frame = null;
    }
}
