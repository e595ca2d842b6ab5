using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Platform;

/// <summary>
/// Paints a surface, eight pixels at a time. The drawing library can do that too, but takes many times as long for one
/// that is turned or tinted. A pixel's colour depends on its place alone, never on the part that is being painted.
/// </summary>
internal static unsafe class ShapePainter
{
    /// <summary>So many pixels are painted at once; those beyond the end of a row are written as they were.</summary>
    public const int Stride = 8;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Paint(in FrameShape shape, BandSheet sheet, SKRectI part)
    {
        if (shape.Replaces)
        {
            var color = Lanes.Tint(shape.Color).Times(Lanes.White).Join()[0];
            for (var y = part.Top; y < part.Bottom; y++) sheet.Row(y, part).Fill(color);
            return;
        }

        // Each edge is followed from its upper end, so that two shapes that share it find the very same pixels.
        var next = Vector128.Create(1, 2, 3, 0);
        var (nextX, nextY) = (Vector128.Shuffle(shape.X, next), Vector128.Shuffle(shape.Y, next));
        var (tops, bottoms) = (Vector128.MinNative(shape.Y, nextY), Vector128.MaxNative(shape.Y, nextY));
        var starts = Vector128.ConditionalSelect(Vector128.LessThan(shape.Y, nextY), shape.X, nextX);
        var slopes = (nextX - shape.X) / (nextY - shape.Y);
        for (var y = part.Top; y < part.Bottom; y++)
        {
            var middle = Vector128.Create(y + 0.5f);
            var crosses = Vector128.LessThanOrEqual(tops, middle) & Vector128.LessThan(middle, bottoms);
            var places = Vector128.Ceiling(starts + (middle - tops) * slopes - Vector128.Create(0.5f));
            var left = MathF.Max(Lanes.Least(Vector128.ConditionalSelect(crosses, places, Vector128.Create(float.MaxValue))), part.Left);
            var right = MathF.Min(Lanes.Most(Vector128.ConditionalSelect(crosses, places, Vector128.Create(float.MinValue))), part.Right);
            if (left < right) PaintRow(shape, sheet.Row(y), (int)left, (int)right, y + 0.5f - shape.Y[0]);
        }
    }

    /// <param name="shape">What to paint.</param>
    /// <param name="row">The pixel at the left edge of the frame.</param>
    /// <param name="left">The first pixel to paint.</param>
    /// <param name="right">The first one not to.</param>
    /// <param name="down">How far the row lies below the first corner.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void PaintRow(in FrameShape shape, uint* row, int left, int right, float down)
    {
        var color = shape.Color + shape.ColorDown * down;
        var tint = Lanes.Tint(color);
        var isEven = shape.ColorRight == Vector128<float>.Zero;
        var (isPlain, isUpright) = (Sampler.IsPlain(shape), shape.V.Right == 0);
        var (rowU, rowV) = (Vector256.Create(shape.U.Start + shape.U.Down * down), Vector256.Create(shape.V.Start + shape.V.Down * down));
        var toMiddle = Vector256.Create(0.5f - shape.X[0]);
        for (var x = left; x < right; x += Stride)
        {
            var columns = Vector256<int>.Indices + Vector256.Create(x);
            var across = Vector256.ConvertToSingle(columns) + toMiddle;
            var (u, v) = (rowU + across * shape.U.Right, rowV + across * shape.V.Right);
            var shown = isPlain ? Sampler.Plain(shape.Picture, u, v, isUpright) : shape.Picture.First is null ? Lanes.White : Sampler.Wrapped(shape, u, v);
            if (!isEven) tint = Lanes.Tint(color, shape.ColorRight, across);

            var pixels = tint.Times(shown).Join() & Vector256.LessThan(columns, Vector256.Create(right)).AsUInt32();
            var behind = Vector256.Load(row + x);
            if (shape.Blending == Blending.Normal) behind = Lanes.LeftBy(pixels).Times(Lanes.Split(behind)).Join();
            Vector256.AddSaturate(pixels.AsByte(), behind.AsByte()).AsUInt32().Store(row + x);
        }
    }
}
