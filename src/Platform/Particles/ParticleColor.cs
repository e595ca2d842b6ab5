/*
 * Holds two colours and draws one between them for each particle; a single Color converts to a
 * constant pair, so settings take either.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A colour that each particle draws anew between two others; equal ones make it constant.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct ParticleColor(Color min, Color max) : IEquatable<ParticleColor>
{
    public Color min = min;
    public Color max = max;

    public ParticleColor(Color value) : this(value, value)
    {
    }

    public readonly bool IsConstant => min == max;

    public static implicit operator ParticleColor(Color value) => new(value);

    public static bool operator ==(ParticleColor a, ParticleColor b) => a.Equals(b);
    public static bool operator !=(ParticleColor a, ParticleColor b) => !a.Equals(b);

    public readonly bool Equals(ParticleColor other) => min.Equals(other.min) && max.Equals(other.max);
    public override readonly bool Equals(object? obj) => obj is ParticleColor other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(min, max);
    public override readonly string ToString() => $"({min} to {max})";

    /// <summary>
    /// One roll serves the whole colour, so results lie on the straight line between the two and
    /// never mix channels freely. A constant colour takes no roll, so making it a range shifts the
    /// dice for what is drawn afterwards.
    /// </summary>
    internal readonly Color Draw(Dice dice) => IsConstant ? min : min + (max - min) * dice.Float();
}
