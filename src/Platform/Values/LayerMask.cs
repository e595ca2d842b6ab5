/*
 * Wraps an int whose bits stand for layers, and converts to and from a plain int without a cast.
 */
namespace Platform;

/// <summary>A set of the 32 layers, one bit each.</summary>
[Serializable]
public struct LayerMask(int value) : IEquatable<LayerMask>
{
    public int value = value;

    public static LayerMask All => new(~0);

    public static LayerMask Of(params ReadOnlySpan<int> layers)
    {
        var mask = 0;
        // Layers run from 0 to 31. Layers 0 and 3 give 1 | 8 = 9, and a repeated layer changes
        // nothing.
        foreach (var layer in layers) mask |= 1 << layer;
        return new LayerMask(mask);
    }

    /// <summary>
    /// The shift binds before the &amp;. Layer 31 is the sign bit, so the test is for not zero
    /// rather than above zero.
    /// </summary>
    public readonly bool Contains(int layer) => (value & 1 << layer) != 0;

    public static implicit operator int(LayerMask mask) => mask.value;
    public static implicit operator LayerMask(int value) => new(value);

    public readonly bool Equals(LayerMask other) => value == other.value;
    public override readonly bool Equals(object? obj) => obj is LayerMask other && Equals(other);
    public override readonly int GetHashCode() => value;
    public override readonly string ToString() => $"0x{value:X8}";
}
