/*
 * Helpers that judge rendered bitmaps: one asks for more than 50 distinct colours, the other
 * measures how far two pictures differ.
 */
using SkiaSharp;

namespace Desktop.Tests;

internal static class Pictures
{
    public static void AssertShowsSomething(SKBitmap picture, string name) =>
        Assert.True(picture.Pixels.Distinct().Count() > 50, $"{name} is as good as empty.");

    /// <summary>The part of all pixels that look different; both must be of one size.</summary>
    public static double Difference(SKBitmap a, SKBitmap b)
    {
        ReadOnlySpan<byte> left = a.GetPixelSpan();
        ReadOnlySpan<byte> right = b.GetPixelSpan();
        int different = 0;
        for (int i = 0; i < left.Length; i += 4)
        {
            bool isClose = true;
            // One channel is enough to tell pixels apart: a gap of 16 still counts as close, 17
            // does not.
            for (int channel = i; channel < i + 4; channel++) isClose &= Math.Abs(left[channel] - right[channel]) <= 16;
            if (!isClose) different++;
        }

        return different / (double)(a.Width * a.Height);
    }
}
