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
        var (u, v) = (Vector256.Create(shape.U.Start + shape.U.Down * down), Vector256.Create(shape.V.Start + shape.V.Down * down));
        var toMiddle = Vector256.Create(0.5f - shape.X[0]);
        for (var x = left; x < right; x += Stride)
        {
            var columns = Vector256<int>.Indices + Vector256.Create(x);
            var across = Vector256.ConvertToSingle(columns) + toMiddle;
            var shown = shape.Picture.First is null ? Lanes.White : Sample(shape, u + across * shape.U.Right, v + across * shape.V.Right);
            if (!isEven) tint = Lanes.Tint(color, shape.ColorRight, across);

            var pixels = tint.Times(shown).Join() & Vector256.LessThan(columns, Vector256.Create(right)).AsUInt32();
            var behind = Vector256.Load(row + x);
            if (shape.Blending == Blending.Normal) behind = Lanes.LeftBy(pixels).Times(Lanes.Split(behind)).Join();
            Vector256.AddSaturate(pixels.AsByte(), behind.AsByte()).AsUInt32().Store(row + x);
        }
    }

    /// <summary>The picture's colours at these places, each mixed from the four texels around it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Lanes Sample(in FrameShape shape, Vector256<float> u, Vector256<float> v)
    {
        ref readonly var picture = ref shape.Picture;
        var across = Locate(u, picture.Width, shape.WrapU, out var left, out var right);
        var down = Locate(v, picture.Height, shape.WrapV, out var upper, out var lower);
        upper *= picture.Stride;
        lower *= picture.Stride;
        return Lanes.Mix(
            Lanes.Mix(Lanes.Gather(picture.First, upper + left), Lanes.Gather(picture.First, upper + right), across),
            Lanes.Mix(Lanes.Gather(picture.First, lower + left), Lanes.Gather(picture.First, lower + right), across),
            down);
    }

    /// <summary>Finds the two texels around each place, always inside the picture, and returns the second one's share of 256.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<int> Locate(Vector256<float> place, int size, TextureWrap wrap, out Vector256<int> first, out Vector256<int> second)
    {
        var half = Vector256.Create(0.5f);
        var last = Vector256.Create(size - 1);
        if (wrap == TextureWrap.Repeat)
        {
            place -= Vector256.Floor((place - half) / size) * size;
        }
        else if (wrap != TextureWrap.Clamp)
        {
            place -= Vector256.Floor(place / (2f * size)) * (2f * size);
            place = Vector256.MinNative(place, Vector256.Create(2f * size) - place);
        }

        var fine = Vector256.Max(Vector256.ConvertToInt32Native((place - half) * 256 + half), Vector256<int>.Zero);
        first = Vector256.Min(fine >> 8, last);
        second = Vector256.ConditionalSelect(Vector256.Equals(first, last), wrap == TextureWrap.Repeat ? Vector256<int>.Zero : last, first + Vector256<int>.One);
        return fine & Vector256.Create(255);
    }
}
