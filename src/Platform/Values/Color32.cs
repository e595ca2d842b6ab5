/*
 * Stores a colour in four bytes and reads and writes it as hexadecimal text. What ToString writes,
 * with its eight digits, TryParse reads back to the same colour.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A colour of four bytes, as pictures hold it.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Color32(byte r, byte g, byte b, byte a = 255) : IEquatable<Color32>
{
    public byte r = r;
    public byte g = g;
    public byte b = b;
    public byte a = a;

    /// <summary>Reads #rrggbb and #rrggbbaa.</summary>
    public static bool TryParse(string text, out Color32 color)
    {
        color = default;
        // The length counts the # sign, so six or eight digits remain. A failure leaves the colour
        // at all zeros.
        if (text.Length is not (7 or 9) || text[0] != '#') return false;
        if (!uint.TryParse(text.AsSpan(1), System.Globalization.NumberStyles.AllowHexSpecifier, null, out var code)) return false;

        // Six digits get a full alpha appended, so both forms unpack alike: FF8000 becomes
        // FF8000FF.
        if (text.Length == 7) code = code << 8 | 0xFF;
        color = new Color32((byte)(code >> 24), (byte)(code >> 16), (byte)(code >> 8), (byte)code);
        return true;
    }

    public static bool operator ==(Color32 x, Color32 y) => x.r == y.r && x.g == y.g && x.b == y.b && x.a == y.a;
    public static bool operator !=(Color32 x, Color32 y) => !(x == y);

    public readonly bool Equals(Color32 other) => this == other;
    public override readonly bool Equals(object? obj) => obj is Color32 other && this == other;
    /// <summary>
    /// The four bytes fill the 32 bits without overlap, so different colours have different hashes.
    /// </summary>
    public override readonly int GetHashCode() => r | g << 8 | b << 16 | a << 24;
    public override readonly string ToString() => $"#{r:X2}{g:X2}{b:X2}{a:X2}";
}
