/*
 * Describes rectangles by corner and size, in floats and in whole pixels, with the tests for
 * points and overlap on the float one. A RectInt reaches those tests through its conversion to
 * Rect. Sizes are stored as given, so a width or height of zero or less is possible, and such a
 * rectangle contains no point.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A rectangle by its lower left corner and size.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Rect(float x, float y, float width, float height) : IEquatable<Rect>
{
    public float x = x;
    public float y = y;
    public float width = width;
    public float height = height;

    public readonly Vector2 Min => new(x, y);
    /// <summary>
    /// Worked out from corner and size at each call, so changing x moves this corner too and keeps
    /// the width.
    /// </summary>
    public readonly Vector2 Max => new(x + width, y + height);
    public readonly Vector2 Size => new(width, height);
    public readonly Vector2 Center => new(x + width / 2, y + height / 2);

    /// <summary>The lower and left edges belong to the rectangle, the upper and right ones do not.</summary>
    public readonly bool Contains(Vector2 point) =>
        point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;

    /// <summary>The point itself if it lies inside, else the nearest one of the edge.</summary>
    public readonly Vector2 Nearest(Vector2 point) => Vector2.Max(Min, Vector2.Min(point, Max));

    /// <summary>
    /// The comparisons are strict, so rectangles that merely share an edge do not overlap: with x 0
    /// and width 2 against x 2, the test 2 &lt; 2 fails. This fits Contains, which leaves out the
    /// upper and right edges.
    /// </summary>
    public readonly bool Overlaps(Rect other) =>
        other.x < x + width && x < other.x + other.width && other.y < y + height && y < other.y + other.height;

    /// <summary>
    /// The corners are not sorted: a min beyond max gives a negative size.
    /// </summary>
    public static Rect FromMinMax(Vector2 min, Vector2 max) => new(min.x, min.y, max.x - min.x, max.y - min.y);

    public static bool operator ==(Rect a, Rect b) => a.Equals(b);
    public static bool operator !=(Rect a, Rect b) => !a.Equals(b);

    /// <summary>
    /// Exact comparison without tolerance; == and != come here, so the operators and Equals give
    /// the same answer.
    /// </summary>
    public readonly bool Equals(Rect other) => x == other.x && y == other.y && width == other.width && height == other.height;
    public override readonly bool Equals(object? obj) => obj is Rect other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, width, height);
    public override readonly string ToString() => FormattableString.Invariant($"({x:0.###}, {y:0.###}, {width:0.###} x {height:0.###})");
}

/// <summary>A rectangle of whole pixels.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct RectInt(int x, int y, int width, int height) : IEquatable<RectInt>
{
    public int x = x;
    public int y = y;
    public int width = width;
    public int height = height;

    /// <summary>
    /// Widening to float is exact for pixel coordinates up to 16,777,216 either way.
    /// </summary>
    public static implicit operator Rect(RectInt r) => new(r.x, r.y, r.width, r.height);
    public static bool operator ==(RectInt a, RectInt b) => a.Equals(b);
    public static bool operator !=(RectInt a, RectInt b) => !a.Equals(b);

    public readonly bool Equals(RectInt other) => x == other.x && y == other.y && width == other.width && height == other.height;
    public override readonly bool Equals(object? obj) => obj is RectInt other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, width, height);
    public override readonly string ToString() => $"({x}, {y}, {width} x {height})";
}
