using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Platform;

/// <summary>
/// Eight pixels side by side, taken apart so that each of their parts has room to be multiplied: blue and red in one half,
/// green and alpha in the other. Colours go up to 255, shares up to 256.
/// </summary>
internal readonly struct Lanes(Vector256<ushort> blueRed, Vector256<ushort> greenAlpha)
{
    private const MethodImplOptions Inline = MethodImplOptions.AggressiveInlining;

    private readonly Vector256<ushort> _blueRed = blueRed;
    private readonly Vector256<ushort> _greenAlpha = greenAlpha;

    public static Lanes White => new(Vector256.Create((ushort)255), Vector256.Create((ushort)255));

    private static Vector256<ushort> Half => Vector256.Create((ushort)128);

    [MethodImpl(Inline)]
    public static Lanes Split(Vector256<uint> pixels) => new(pixels.AsUInt16() & Vector256.Create((ushort)255), pixels.AsUInt16() >>> 8);

    /// <summary>Colours between two others; the share is that of the second.</summary>
    [MethodImpl(Inline)]
    public static Lanes Mix(Lanes from, Lanes to, Vector256<int> share)
    {
        // Differences below 0 wrap around, and come right again in the sum.
        var both = Pair(share, share);
        return new(
            ((from._blueRed << 8) + (to._blueRed - from._blueRed) * both + Half) >>> 8,
            ((from._greenAlpha << 8) + (to._greenAlpha - from._greenAlpha) * both + Half) >>> 8);
    }

    /// <summary>The shares that these pixels leave of what is behind them.</summary>
    [MethodImpl(Inline)]
    public static Lanes LeftBy(Vector256<uint> pixels)
    {
        var alpha = (pixels >>> 24).AsInt32();
        var left = Vector256.Create(256) - alpha - (alpha >>> 7);
        return new(Pair(left, left), Pair(left, left));
    }

    /// <summary>The shares that a colour leaves of a picture.</summary>
    [MethodImpl(Inline)]
    public static Lanes Tint(Vector128<float> color) =>
        Tint(Vector256.Create(color[0]), Vector256.Create(color[1]), Vector256.Create(color[2]), Vector256.Create(color[3]));

    /// <summary>The same for a colour that changes by a step with each pixel across.</summary>
    [MethodImpl(Inline)]
    public static Lanes Tint(Vector128<float> color, Vector128<float> step, Vector256<float> across) => Tint(
        Vector256.Create(color[0]) + across * step[0], Vector256.Create(color[1]) + across * step[1],
        Vector256.Create(color[2]) + across * step[2], Vector256.Create(color[3]) + across * step[3]);

    [MethodImpl(Inline)]
    public static float Least(Vector128<float> four) => float.MinNative(float.MinNative(four[0], four[1]), float.MinNative(four[2], four[3]));

    [MethodImpl(Inline)]
    public static float Most(Vector128<float> four) => float.MaxNative(float.MaxNative(four[0], four[1]), float.MaxNative(four[2], four[3]));

    /// <summary>These shares of some colours.</summary>
    [MethodImpl(Inline)]
    public Lanes Times(Lanes colors) => new((_blueRed * colors._blueRed + Half) >>> 8, (_greenAlpha * colors._greenAlpha + Half) >>> 8);

    [MethodImpl(Inline)]
    public Vector256<uint> Join() => (_blueRed | _greenAlpha << 8).AsUInt32();

    [MethodImpl(Inline)]
    private static Lanes Tint(Vector256<float> blue, Vector256<float> green, Vector256<float> red, Vector256<float> alpha)
    {
        var weight = alpha * (1 / 255f);
        return new(Pair(Share(blue * weight), Share(red * weight)), Pair(Share(green * weight), Share(alpha)));
    }

    [MethodImpl(Inline)]
    private static Vector256<int> Share(Vector256<float> part) =>
        Vector256.Clamp(Vector256.ConvertToInt32Native(part * (256 / 255f) + Vector256.Create(0.5f)), Vector256<int>.Zero, Vector256.Create(256));

    [MethodImpl(Inline)]
    private static Vector256<ushort> Pair(Vector256<int> low, Vector256<int> high) => (low | high << 16).AsUInt16();
}
