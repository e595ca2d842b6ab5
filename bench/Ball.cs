/*
 * Draws one antialiased disc of a random colour on a clear square and returns it as a PNG texture.
 */
using SkiaSharp;

namespace Bench;

/// <summary>A picture for benchmarks to draw.</summary>
internal static class Ball
{
    public static Texture2D Make(Random dice, int side)
    {
        using var surface = SKSurface.Create(new SKImageInfo(side, side));
        // Next gives 31 bits, so the OR sets full alpha and the disc is opaque.
        using var paint = new SKPaint { Color = new SKColor((uint)dice.Next() | 0xFF000000), IsAntialias = true };
        surface.Canvas.Clear();
        surface.Canvas.DrawCircle(side / 2f, side / 2f, side / 2f - 2, paint);
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return Texture2D.FromPng("Ball", png.ToArray());
    }
}
