/*
 * Mixes picture colours for eight pixels at once from the four texels around each place, with
 * shares counted in 256ths. ShapePainter asks IsPlain once for a row and then calls Plain or
 * Wrapped for each step of eight pixels; a shape without a picture must reach neither. Plain
 * relies on neighbours lying side by side and fetches them as a run or in pairs, while Wrapped
 * works out both neighbours. Both end in Mix, and no state is kept between calls.
 */
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Platform;

/// <summary>
/// Finds the colours of a picture at eight places, each mixed from the four texels around it. Fetching those is what
/// painting spends its time on, so there are three ways to the same result; none reads outside the picture.
/// </summary>
internal static unsafe class Sampler
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    /// <summary>How many texels of a row are fetched in one go.</summary>
    private const int Run = 16;

    /// <summary>Whether <see cref="Plain"/> will do: beside each texel lies its neighbour.</summary>
    [MethodImpl(Inline)]
    public static bool IsPlain(in FrameShape shape) =>
        shape is { WrapU: TextureWrap.Clamp, WrapV: TextureWrap.Clamp, Picture: { Width: > 1, Height: > 1 } };

    /// <summary>
    /// Needs what IsPlain checks; u and v count texels from the upper left. With isUpright all
    /// eight v must be equal, since a run is taken from the first one's row.
    /// </summary>
    [MethodImpl(Inline)]
    public static Lanes Plain(in Texels picture, Vector256<float> u, Vector256<float> v, bool isUpright)
    {
        var (fineU, fineV) = (Fine(u, picture.Width - 1), Fine(v, picture.Height - 1));
        // The last texel cannot be a left one, so it is reached with a full share instead: with a
        // width of 4, u = 4 gives fineU 768, column 2 and share 256, which is all of texel 3.
        var columns = Vector256.Min(fineU >> 8, Vector256.Create(picture.Width - 2));
        var rows = Vector256.Min(fineV >> 8, Vector256.Create(picture.Height - 2));

        Vector256<uint> upperLeft, upperRight, lowerLeft, lowerRight;
        // Along a row the columns only rise or fall, so the least is at one end. The cap leaves
        // room for the run and one more texel to its right; in a picture narrower than 17 it falls
        // below 0 and pairs are fetched.
        var start = Math.Min(Math.Min(columns[0], columns[7]), picture.Width - Run - 1);
        var inRun = columns - Vector256.Create(start);
        if (isUpright && start >= 0 && Vector256.LessThanAll(inRun, Vector256.Create(Run)))
        {
            var upper = picture.First + rows[0] * picture.Stride + start;
            var lower = upper + picture.Stride;
            (upperLeft, upperRight, lowerLeft, lowerRight) = (Pick(upper, inRun), Pick(upper + 1, inRun), Pick(lower, inRun), Pick(lower + 1, inRun));
        }
        else
        {
            // Rows stop at the last but one, so a stride can be added to reach the lower texels.
            var at = rows * picture.Stride + columns;
            FetchPairs(picture.First, (int*)&at, out upperLeft, out upperRight);
            FetchPairs(picture.First + picture.Stride, (int*)&at, out lowerLeft, out lowerRight);
        }

        // Most of a flat picture is of one colour.
        if ((upperLeft ^ upperRight | upperLeft ^ lowerLeft | upperLeft ^ lowerRight) == Vector256<uint>.Zero) return Lanes.Split(upperLeft);

        return Mix(upperLeft, upperRight, lowerLeft, lowerRight, fineU - (columns << 8), fineV - (rows << 8));
    }

    /// <summary>For any picture, texel by texel.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static Lanes Wrapped(in FrameShape shape, Vector256<float> u, Vector256<float> v)
    {
        ref readonly var picture = ref shape.Picture;
        var across = Locate(u, picture.Width, shape.WrapU, out var left, out var right);
        var down = Locate(v, picture.Height, shape.WrapV, out var upper, out var lower);
        upper *= picture.Stride;
        lower *= picture.Stride;
        return Mix(
            Fetch(picture.First, upper + left), Fetch(picture.First, upper + right),
            Fetch(picture.First, lower + left), Fetch(picture.First, lower + right), across, down);
    }

    /// <summary>Places in 256ths of a texel from the middle of the first one, up to that of the last.</summary>
    [MethodImpl(Inline)]
    private static Vector256<int> Fine(Vector256<float> place, int last) =>
        Vector256.Clamp(Vector256.ConvertToInt32Native(place * 256 - Vector256.Create(127.5f)), Vector256<int>.Zero, Vector256.Create(last << 8));

    /// <summary>Finds the two texels around each place, and returns the second one's share.</summary>
    [MethodImpl(Inline)]
    private static Vector256<int> Locate(Vector256<float> place, int size, TextureWrap wrap, out Vector256<int> first, out Vector256<int> second)
    {
        var repeats = wrap == TextureWrap.Repeat;
        if (repeats)
        {
            // Brings the place between 0.5 and size + 0.5, so that the seam can be mixed too: with
            // a size of 4, 4.25 gives fine 960, first 3, second 0 and share 192.
            place -= Vector256.Floor((place - Vector256.Create(0.5f)) / size) * size;
        }
        else if (wrap != TextureWrap.Clamp)
        {
            // Every second copy runs backwards, so the place is brought into two sizes and then
            // folded: with a size of 4, 13 becomes 5 and then 3.
            place -= Vector256.Floor(place / (2f * size)) * (2f * size);
            place = Vector256.MinNative(place, Vector256.Create(2f * size) - place);
        }

        var fine = Fine(place, repeats ? size : size - 1);
        var last = Vector256.Create(size - 1);
        first = Vector256.Min(fine >> 8, last);
        second = Vector256.ConditionalSelect(Vector256.Equals(first, last), repeats ? Vector256<int>.Zero : last, first + Vector256<int>.One);
        return fine - (first << 8);
    }

    [MethodImpl(Inline)]
    private static Vector256<uint> Pick(uint* run, Vector256<int> at)
    {
        // A shuffle reaches only eight texels, so the low three bits choose within a half and the
        // comparison chooses the half: 11 takes texel 3 of the second.
        var inHalf = (at & Vector256.Create(7)).AsUInt32();
        return Vector256.ConditionalSelect(
            Vector256.LessThan(at, Vector256.Create(8)).AsUInt32(),
            Vector256.ShuffleNative(Vector256.Load(run), inHalf),
            Vector256.ShuffleNative(Vector256.Load(run + 8), inHalf));
    }

    /// <summary>
    /// Reads each texel together with its right neighbour as 64 bits, the left one in the low half.
    /// Even and odd places are kept apart so that shifts and masks alone put both results in order.
    /// </summary>
    [MethodImpl(Inline)]
    private static void FetchPairs(uint* texels, int* at, out Vector256<uint> left, out Vector256<uint> right)
    {
        var some = Vector256.Create(Pair(texels + at[0]), Pair(texels + at[2]), Pair(texels + at[4]), Pair(texels + at[6]));
        var others = Vector256.Create(Pair(texels + at[1]), Pair(texels + at[3]), Pair(texels + at[5]), Pair(texels + at[7]));
        var low = Vector256.Create((ulong)uint.MaxValue);
        left = (some & low | others << 32).AsUInt32();
        right = (some >>> 32 | Vector256.AndNot(others, low)).AsUInt32();
    }

    [MethodImpl(Inline)]
    private static ulong Pair(uint* texels) => Unsafe.ReadUnaligned<ulong>(texels);

    [MethodImpl(Inline)]
    private static Vector256<uint> Fetch(uint* texels, Vector256<int> at) =>
        Vector256.Create(texels[at[0]], texels[at[1]], texels[at[2]], texels[at[3]], texels[at[4]], texels[at[5]], texels[at[6]], texels[at[7]]);

    [MethodImpl(Inline)]
    private static Lanes Mix(
        Vector256<uint> upperLeft, Vector256<uint> upperRight, Vector256<uint> lowerLeft, Vector256<uint> lowerRight, Vector256<int> across, Vector256<int> down) =>
        Lanes.Mix(Lanes.Mix(Lanes.Split(upperLeft), Lanes.Split(upperRight), across), Lanes.Mix(Lanes.Split(lowerLeft), Lanes.Split(lowerRight), across), down);
}
