using SkiaSharp;

namespace Platform;

/// <summary>
/// Draws pictures that keep their colours, and surfaces of one colour, as rectangles. Without a graphics card the drawing
/// library is six times as quick with those as with triangles.
/// </summary>
internal static class PlainPictures
{
    /// <summary>Screen pixels by which a corner may lie beside the place where an even surface would have it.</summary>
    private const float Tolerance = 0.05f;

    private const uint White = 0xFFFFFF;

    /// <summary>Draws the item unless it is a tinted picture, bent or made of triangles. The canvas keeps another matrix afterwards.</summary>
    /// <param name="canvas">Where to.</param>
    /// <param name="vertices">Where the item's corners stand.</param>
    /// <param name="item">What to draw.</param>
    /// <param name="toCanvas">From the points of the corners to those of the canvas.</param>
    public static bool TryDraw(SKCanvas canvas, VertexList vertices, in DrawItem item, in SKMatrix toCanvas)
    {
        if (!item.HasOnlyQuads) return false;

        var end = item.FirstVertex + item.VertexCount;
        var tolerance = Tolerance / MathF.Max(MathF.Abs(toCanvas.ScaleX), MathF.Abs(toCanvas.SkewX));
        for (var i = item.FirstVertex; i < end; i += 4)
        {
            if (IsTinted(vertices.Colors.AsSpan(i, 4), item.HasPicture) || IsBent(vertices.Points.AsSpan(i, 4), tolerance)) return false;
        }

        var paint = item.Paint!;
        for (var i = item.FirstVertex; i < end; i += 4)
        {
            paint.Color = new SKColor(vertices.Colors[i]);
            Draw(canvas, vertices.Points.AsSpan(i, 4), vertices.Pixels.AsSpan(i, 4), paint, toCanvas);
        }

        paint.Color = SKColors.White;
        return true;
    }

    /// <summary>Without a picture, any one colour will do.</summary>
    private static bool IsTinted(ReadOnlySpan<uint> argb, bool hasPicture) => (hasPicture && (argb[0] & White) != White) || argb.ContainsAnyExcept(argb[0]);

    private static bool IsBent(ReadOnlySpan<SKPoint> corners, float tolerance) =>
        MathF.Abs(corners[0].X + corners[2].X - corners[1].X - corners[3].X) > tolerance ||
        MathF.Abs(corners[0].Y + corners[2].Y - corners[1].Y - corners[3].Y) > tolerance;

    /// <summary>Lays the part of the picture between the pixels out on the corners, which begin at the lower left.</summary>
    private static void Draw(SKCanvas canvas, ReadOnlySpan<SKPoint> corners, ReadOnlySpan<SKPoint> pixels, SKPaint paint, in SKMatrix toCanvas)
    {
        var (width, height) = (pixels[3].X - pixels[0].X, pixels[1].Y - pixels[0].Y);
        if (width == 0 || height == 0) return;

        var (right, up) = (corners[3] - corners[0], corners[1] - corners[0]);
        var toCorners = new SKMatrix(right.X / width, up.X / height, 0, right.Y / width, up.Y / height, 0, 0, 0, 1);
        toCorners.TransX = corners[0].X - toCorners.ScaleX * pixels[0].X - toCorners.SkewX * pixels[0].Y;
        toCorners.TransY = corners[0].Y - toCorners.SkewY * pixels[0].X - toCorners.ScaleY * pixels[0].Y;
        canvas.SetMatrix(SKMatrix.Concat(toCanvas, toCorners));
        canvas.DrawRect(SKRect.Create(pixels[0].X, pixels[0].Y, width, height).Standardized, paint);
    }
}
