using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Draws in memory and copies each finished frame into the window: for machines without a usable graphics card.</summary>
internal sealed unsafe class MemoryPainter(SDL_Window* window) : IWindowPainter
{
    private SKBitmap? _pixels;
    private SKSurface? _surface;

    public SKSurface? Begin(int width, int height)
    {
        if (_surface is not null && _pixels!.Width == width && _pixels.Height == height) return _surface;

        Dispose();
        _pixels = new SKBitmap(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        return _surface = SKSurface.Create(_pixels.Info, _pixels.GetPixels(), _pixels.RowBytes);
    }

    public void Show()
    {
        _surface!.Flush();
        // Asked for anew each time: it changes with the window's size.
        var target = SDL_GetWindowSurface(window);
        if (target == null) return;

        var source = SDL_CreateSurfaceFrom(_pixels!.Width, _pixels.Height, SDL_PIXELFORMAT_BGRA32, _pixels.GetPixels(), _pixels.RowBytes);
        SDL_SetSurfaceBlendMode(source, SDL_BlendMode.SDL_BLENDMODE_NONE);
        SDL_BlitSurface(source, null, target, null);
        SDL_DestroySurface(source);
        SDL_UpdateWindowSurface(window);
    }

    public void Dispose()
    {
        _surface?.Dispose();
        _surface = null;
        _pixels?.Dispose();
        _pixels = null;
    }
}
