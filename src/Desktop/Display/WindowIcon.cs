using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Desktop;

/// <summary>The little face in the title bar and the task list.</summary>
internal static unsafe class WindowIcon
{
    private const int Size = 64;

    public static void Set(SDL_Window* window)
    {
        using var pixels = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var canvas = new SKCanvas(pixels)) Draw(canvas);

        var icon = SDL_CreateSurfaceFrom(Size, Size, SDL_PIXELFORMAT_RGBA32, pixels.GetPixels(), pixels.RowBytes);
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    private static void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear();
        Circle(32, 32, 31, 0xFFFFC93C);
        Circle(20, 30, 5, 0xFF4A3B35);
        Circle(44, 30, 5, 0xFF4A3B35);
        Circle(18.5f, 28.5f, 1.6f, 0xFFFFFFFF);
        Circle(42.5f, 28.5f, 1.6f, 0xFFFFFFFF);
        Circle(13, 40, 4, 0xFFFF9E7A);
        Circle(51, 40, 4, 0xFFFF9E7A);

        paint.Color = 0xFF4A3B35;
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 4;
        paint.StrokeCap = SKStrokeCap.Round;
        canvas.DrawArc(new SKRect(22, 30, 42, 48), 25, 130, false, paint);

        void Circle(float x, float y, float radius, uint color)
        {
            paint.Color = color;
            canvas.DrawCircle(x, y, radius, paint);
        }
    }
}
