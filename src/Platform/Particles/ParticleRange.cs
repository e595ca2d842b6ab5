using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A number that each particle draws anew between two others; equal ones make it constant.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct ParticleRange(float min, float max) : IEquatable<ParticleRange>
{
    public float min = min;
    public float max = max;

    public ParticleRange(float value) : this(value, value)
    {
    }

    public readonly bool IsConstant => min == max;

    public static implicit operator ParticleRange(float value) => new(value);

    public static bool operator ==(ParticleRange a, ParticleRange b) => a.Equals(b);
    public static bool operator !=(ParticleRange a, ParticleRange b) => !a.Equals(b);

    public readonly bool Equals(ParticleRange other) => min.Equals(other.min) && max.Equals(other.max);
    public override readonly bool Equals(object? obj) => obj is ParticleRange other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(min, max);
    public override readonly string ToString() => FormattableString.Invariant($"({min:0.###} to {max:0.###})");

    internal readonly bool IsSet => IsSane(min) && IsSane(max);

    /// <summary>A setting that was never set holds the lowest number there is, or none: it counts as 0.</summary>
    internal static float OrZero(float value) => IsSane(value) ? value : 0;

    internal readonly float Draw(Dice dice)
    {
        var low = OrZero(min);
        return IsConstant ? low : low + (OrZero(max) - low) * dice.Float();
    }

    private static bool IsSane(float value) => MathF.Abs(value) < 1e9f;
}
