/*
 * Plain value types: four floats, and grid cells of two or three whole numbers. The cells turn
 * into the float vectors Vector2 and Vector3 without a cast, while the way back has no conversion
 * here. All three can serve as dictionary keys, since their equality and hash codes use the same
 * fields.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Four floats, as materials take them.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Vector4(float x, float y, float z, float w) : IEquatable<Vector4>
{
    /// <summary>
    /// The sequential layout keeps x, y, z, w in this order in memory, so it must not be shuffled.
    /// </summary>
    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    /// <summary>
    /// Exact comparison without tolerance; a NaN in any field makes a vector differ even from
    /// itself.
    /// </summary>
    public static bool operator ==(Vector4 a, Vector4 b) => a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w;
    public static bool operator !=(Vector4 a, Vector4 b) => !(a == b);

    /// <summary>
    /// Here NaN equals NaN, so a vector that holds one can still be found again as a key.
    /// </summary>
    public readonly bool Equals(Vector4 other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Vector4 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() => FormattableString.Invariant($"({x:0.###}, {y:0.###}, {z:0.###}, {w:0.###})");
}

/// <summary>A cell in a grid.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Vector2Int(int x, int y) : IEquatable<Vector2Int>
{
    public int x = x;
    public int y = y;

    /// <summary>
    /// Moves a cell by an offset: (2, 3) + (-1, 0) is (1, 3).
    /// </summary>
    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);
    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.x - b.x, a.y - b.y);
    public static bool operator ==(Vector2Int a, Vector2Int b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Vector2Int a, Vector2Int b) => !(a == b);
    /// <summary>
    /// A float holds whole numbers exactly up to 16,777,216; beyond that a coordinate may be
    /// rounded to a neighbour.
    /// </summary>
    public static implicit operator Vector2(Vector2Int v) => new(v.x, v.y);

    /// <summary>
    /// Whole numbers have no NaN, so Equals can rest on == and the two agree.
    /// </summary>
    public readonly bool Equals(Vector2Int other) => this == other;
    public override readonly bool Equals(object? obj) => obj is Vector2Int other && this == other;
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => $"({x}, {y})";
}

/// <summary>A cell in a grid of layers.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Vector3Int(int x, int y, int z) : IEquatable<Vector3Int>
{
    public int x = x;
    public int y = y;
    public int z = z;

    public static bool operator ==(Vector3Int a, Vector3Int b) => a.x == b.x && a.y == b.y && a.z == b.z;
    public static bool operator !=(Vector3Int a, Vector3Int b) => !(a == b);
    /// <summary>
    /// The same limit of exact whole numbers holds as for Vector2Int.
    /// </summary>
    public static implicit operator Vector3(Vector3Int v) => new(v.x, v.y, v.z);

    public readonly bool Equals(Vector3Int other) => this == other;
    public override readonly bool Equals(object? obj) => obj is Vector3Int other && this == other;
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z);
    public override readonly string ToString() => $"({x}, {y}, {z})";
}
