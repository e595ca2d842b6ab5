using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Platform;

/// <summary>Where the pixels of an unpacked picture lie, row by row from the top; good as long as their owner is.</summary>
internal readonly unsafe struct Texels(SKPixmap pixels)
{
    public readonly uint* First = (uint*)pixels.GetPixels();
    public readonly int Width = pixels.Width;
    public readonly int Height = pixels.Height;
    public readonly int Stride = pixels.RowBytes / sizeof(uint);

    public uint this[int x, int y] => First[y * Stride + x];

    /// <summary>A clear bitmap to paint on. Painting goes by whole strides of pixels, so each row has one to spare.</summary>
    public static SKBitmap MakeBitmap(int width, int height)
    {
        // Longer rows alone would not do: the library gives the last one no more memory than its pixels take.
        using var wider = new SKBitmap(PictureFile.Unpacked(width + ShapePainter.Stride, height));
        wider.Erase(SKColors.Transparent);
        var bitmap = new SKBitmap();
        wider.ExtractSubset(bitmap, SKRectI.Create(width, height));
        return bitmap;
    }

    /// <summary>The same picture at half the size, each pixel the mean of four.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public SKBitmap Halve()
    {
        const uint everyOther = 0x00FF00FF;
        const uint half = 0x00020002;
        var (width, height) = ((Width + 1) / 2, (Height + 1) / 2);
        var smaller = new SKBitmap(PictureFile.Unpacked(width, height));
        var to = (uint*)smaller.GetPixels();
        for (var y = 0; y < height; y++)
        {
            var upper = First + 2 * y * Stride;
            var lower = 2 * y + 1 < Height ? upper + Stride : upper;
            for (var x = 0; x < width; x++)
            {
                var right = Math.Min(2 * x + 1, Width - 1);
                var (a, b, c, d) = (upper[2 * x], upper[right], lower[2 * x], lower[right]);
                var even = (a & everyOther) + (b & everyOther) + (c & everyOther) + (d & everyOther) + half;
                var odd = (a >> 8 & everyOther) + (b >> 8 & everyOther) + (c >> 8 & everyOther) + (d >> 8 & everyOther) + half;
                *to++ = (even >> 2 & everyOther) | (odd << 6 & ~everyOther);
            }
        }

        return smaller;
    }
}
