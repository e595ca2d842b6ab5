using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>Something to draw, in units of its own, y downwards.</summary>
public interface IArtwork
{
    /// <summary>What is to be seen of it.</summary>
    SKRect Bounds { get; }

    /// <summary>True for walls and panels, whose maker set the edges; others are trimmed to what is to be seen.</summary>
    bool HasFixedEdges { get; }

    /// <summary>A text that differs when the picture would look different.</summary>
    string Fingerprint { get; }

    void Draw(SKCanvas canvas);

    IArtwork With(Recolour recolour);
}

public static class Artwork
{
    private const int MeasuringSize = 512;
    private const byte Visible = 10;

    /// <summary>Measures the visible part of an artwork, by drawing it.</summary>
    public static SKRect VisibleBounds(IArtwork artwork, SKRect area)
    {
        var scale = MeasuringSize / Math.Max(area.Width, area.Height);
        using var bitmap = new SKBitmap(new SKImageInfo(
            Math.Max(1, (int)MathF.Ceiling(area.Width * scale)), Math.Max(1, (int)MathF.Ceiling(area.Height * scale)),
            SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Scale(scale);
            canvas.Translate(-area.Left, -area.Top);
            artwork.Draw(canvas);
        }

        int left = bitmap.Width, top = bitmap.Height, right = 0, bottom = 0;
        var pixels = bitmap.GetPixelSpan();
        for (var y = 0; y < bitmap.Height; y++)
        {
            var row = pixels.Slice(y * bitmap.RowBytes, bitmap.Width);
            var first = row.IndexOfAnyInRange(Visible, (byte)255);
            if (first < 0) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyInRange(Visible, (byte)255) + 1);
            top = Math.Min(top, y);
            bottom = y + 1;
        }
        if (right <= left) return area; // Nothing to be seen.
        return new SKRect(area.Left + left / scale, area.Top + top / scale, area.Left + right / scale, area.Top + bottom / scale);
    }
}
