/*
 * Holds colours as floats for arithmetic and converts them to and from hue, saturation and value,
 * and to and from the byte form Color32. The operators work on the four channels without clamping,
 * so sums and differences may leave the range 0 to 1. Lerp relies on that for its negative steps.
 * Clamping happens in ToByte, on the way to Color32.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A colour of four floats. Values outside 0 to 1 are kept and only clamped when drawn.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Color(float r, float g, float b, float a = 1) : IEquatable<Color>
{
    /// <summary>
    /// Sequential layout makes the order of these fields their order in memory, so moving one
    /// changes what a raw reader of the struct sees.
    /// </summary>
    public float r = r;
    public float g = g;
    public float b = b;
    public float a = a;

    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    /// <summary>
    /// The default skips the constructor, so alpha is 0 here and not its default of 1.
    /// </summary>
    public static Color Clear => default;
    public static Color Red => new(1, 0, 0);
    public static Color Green => new(0, 1, 0);
    public static Color Blue => new(0, 0, 1);

    /// <summary>How bright the colour looks as a grey.</summary>
    public readonly float Greyscale => 0.299f * r + 0.587f * g + 0.114f * b;

    public readonly Color WithAlpha(float alpha) => new(r, g, b, alpha);

    /// <summary>From hue, saturation and value; saturation and value may pass 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value, float alpha = 1)
    {
        // Taking off the floor wraps the hue, so -0.25 counts as 0.75; the result is then spread
        // over six sectors. With saturation and value 1 that gives h 4.5, sector 4, f 0.5, t 0.5
        // and p 0, hence the colour (0.5, 0, 1).
        var h = (hue - MathF.Floor(hue)) * 6;
        var sector = (int)h;
        var f = h - sector;
        var p = value * (1 - saturation);
        var q = value * (1 - saturation * f);
        var t = value * (1 - saturation * (1 - f));
        return sector switch
        {
            0 => new Color(value, t, p, alpha),
            1 => new Color(q, value, p, alpha),
            2 => new Color(p, value, t, alpha),
            3 => new Color(p, q, value, alpha),
            4 => new Color(t, p, value, alpha),
            _ => new Color(value, p, q, alpha),
        };
    }

    public readonly void ToHsv(out float hue, out float saturation, out float value)
    {
        // The largest channel is the value, and its distance to the smallest decides the
        // saturation. Black would divide zero by zero, so its saturation is set to 0.
        value = MathF.Max(r, MathF.Max(g, b));
        var spread = value - MathF.Min(r, MathF.Min(g, b));
        saturation = value == 0 ? 0 : spread / value;
        // A grey has no hue, and going on would divide by zero.
        if (spread == 0)
        {
            hue = 0;
            return;
        }

        // The largest channel picks the third of the circle: red around 0, green around 2, blue
        // around 4, in sixths.
        hue = value == r ? (g - b) / spread : value == g ? 2 + (b - r) / spread : 4 + (r - g) / spread;
        hue /= 6;
        // Reds that lean to blue come out below zero: (1, 0, 0.5) gives -0.5 / 6, about -0.083,
        // which becomes 0.917.
        if (hue < 0) hue += 1;
    }

    /// <summary>Between two colours; <paramref name="t"/> is clamped to 0 to 1.</summary>
    public static Color Lerp(Color a, Color b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return a + (b - a) * t;
    }

    public static Color operator +(Color a, Color b) => new(a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a);
    public static Color operator -(Color a, Color b) => new(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
    public static Color operator *(Color a, Color b) => new(a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a);
    /// <summary>
    /// Alpha is scaled along with the rest; WithAlpha can put the old one back.
    /// </summary>
    public static Color operator *(Color a, float f) => new(a.r * f, a.g * f, a.b * f, a.a * f);
    public static bool operator ==(Color a, Color b) => a.r == b.r && a.g == b.g && a.b == b.b && a.a == b.a;
    public static bool operator !=(Color a, Color b) => !(a == b);

    /// <summary>
    /// This loses precision: 0.5 becomes 128, which comes back as about 0.502.
    /// </summary>
    public static implicit operator Color32(Color c) => new(ToByte(c.r), ToByte(c.g), ToByte(c.b), ToByte(c.a));
    public static implicit operator Color(Color32 c) => new(c.r / 255f, c.g / 255f, c.b / 255f, c.a / 255f);

    /// <summary>
    /// Unlike ==, this takes NaN as equal to NaN, which agrees with the hash code.
    /// </summary>
    public readonly bool Equals(Color other) => r.Equals(other.r) && g.Equals(other.g) && b.Equals(other.b) && a.Equals(other.a);
    public override readonly bool Equals(object? obj) => obj is Color other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(r, g, b, a);
    public override readonly string ToString() => FormattableString.Invariant($"({r:0.###}, {g:0.###}, {b:0.###}, {a:0.###})");

    /// <summary>
    /// NaN is caught first because Clamp would let it through. Rounding to the nearest byte lets
    /// each byte survive the way to Color and back.
    /// </summary>
    private static byte ToByte(float channel) => float.IsNaN(channel) ? (byte)0 : (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
