using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>Draws in memory and copies what has changed into the window: for machines without a graphics card.</summary>
internal sealed unsafe class MemoryPainter(SDL_Window* window) : IWindowPainter
{
    private readonly List<SDL_Rect> _parts = [];
    private MemoryFrame? _frame;

    public bool Draw(int width, int height)
    {
        if (width <= 0 || height <= 0) return false;

        if (_frame is null || _frame.Pixels.Width != width || _frame.Pixels.Height != height)
        {
            _frame?.Dispose();
            _frame = new MemoryFrame(width, height);
        }

        StageRenderer.Draw(_frame);
        return true;
    }

    public SKImage TakePicture() => SKImage.FromBitmap(_frame!.Pixels);

    public void Show(bool isLost)
    {
        var pixels = _frame!.Pixels;
        _parts.Clear();
        foreach (var part in isLost || !SDL_WindowHasSurface(window) ? [pixels.Info.Rect] : _frame.Changed)
        {
            _parts.Add(new SDL_Rect { x = part.Left, y = part.Top, w = part.Width, h = part.Height });
        }

        if (_parts.Count == 0) return;

        // Asked for anew each time: it changes with the window's size.
        var target = SDL_GetWindowSurface(window);
        if (target == null) return;

        // Screens with 10 bits for a colour are taken for brighter ones, and all would be grey.
        SDL_SetSurfaceColorspace(target, SDL_Colorspace.SDL_COLORSPACE_SRGB);
        var source = SDL_CreateSurfaceFrom(pixels.Width, pixels.Height, SDL_PIXELFORMAT_BGRA32, pixels.GetPixels(), pixels.RowBytes);
        SDL_SetSurfaceBlendMode(source, SDL_BlendMode.SDL_BLENDMODE_NONE);
        fixed (SDL_Rect* parts = CollectionsMarshal.AsSpan(_parts))
        {
            for (var i = 0; i < _parts.Count; i++) SDL_BlitSurface(source, parts + i, target, parts + i);
            WaylandSight.Ask(window);
            SDL_UpdateWindowSurfaceRects(window, parts, _parts.Count);
        }

        SDL_DestroySurface(source);
    }

    public void Dispose()
    {
        _frame?.Dispose();
        _frame = null;
    }
}
