/*
 * Does the arithmetic of the plane, with angles in degrees counter-clockwise from the right. Lerp,
 * Distance, Normalized and ClampLength are built on the operators further down, so a change to
 * those reaches them too. Conversions without a cast tie the type to Vector3 and to the vectors of
 * System.Numerics. Methods return new values and leave their operands as they were.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A point or direction in the plane.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Vector2(float x, float y) : IEquatable<Vector2>
{
    public float x = x;
    public float y = y;

    public static Vector2 Zero => default;
    public static Vector2 One => new(1, 1);
    public static Vector2 Right => new(1, 0);
    public static Vector2 Left => new(-1, 0);
    /// <summary>
    /// Its Degrees are 90 and so its Heading is 0: something turned by nothing has its head up.
    /// </summary>
    public static Vector2 Up => new(0, 1);
    /// <summary>
    /// Degrees is -90 here and Heading -180. As Degrees runs from -180 to 180, Heading runs from
    /// -270 to 90.
    /// </summary>
    public static Vector2 Down => new(0, -1);

    public readonly float Length => MathF.Sqrt(x * x + y * y);
    /// <summary>
    /// Spares the square root; ClampLength compares it with the square of its limit.
    /// </summary>
    public readonly float LengthSquared => x * x + y * y;

    /// <summary>The same direction with length 1; zero when there is no direction.</summary>
    public readonly Vector2 Normalized => Length is var length && length > 1e-5f ? this / length : default;

    /// <summary>Where it points, from -180 to 180: 0 is to the right, 90 is up.</summary>
    public readonly float Degrees => float.RadiansToDegrees(MathF.Atan2(y, x));

    /// <summary>The turn that points something's head, its up axis, this way.</summary>
    public readonly float Heading => Degrees - 90;

    /// <summary>
    /// Positive when the two point broadly the same way, 0 at a right angle, negative when they are
    /// opposed.
    /// </summary>
    public static float Dot(Vector2 a, Vector2 b) => a.x * b.x + a.y * b.y;
    /// <summary>
    /// Positive when b lies counter-clockwise of a: Right with Up gives 1, Up with Right gives -1.
    /// </summary>
    public static float Cross(Vector2 a, Vector2 b) => a.x * b.y - a.y * b.x;
    public static float Distance(Vector2 a, Vector2 b) => (a - b).Length;
    /// <summary>
    /// Taken for each axis by itself, so the result may be neither input: (1, 5) and (3, 2) give
    /// (1, 2).
    /// </summary>
    public static Vector2 Min(Vector2 a, Vector2 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y));
    public static Vector2 Max(Vector2 a, Vector2 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y));

    /// <summary>Between two points; <paramref name="t"/> is clamped to 0 to 1.</summary>
    public static Vector2 Lerp(Vector2 a, Vector2 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>The same direction, but no longer than <paramref name="max"/>.</summary>
    public readonly Vector2 ClampLength(float max) => LengthSquared > max * max ? Normalized * max : this;

    /// <summary>Component by component.</summary>
    public static Vector2 Scale(Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);
    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);
    public static Vector2 operator -(Vector2 a) => new(-a.x, -a.y);
    public static Vector2 operator *(Vector2 a, float f) => new(a.x * f, a.y * f);
    public static Vector2 operator *(float f, Vector2 a) => new(a.x * f, a.y * f);
    /// <summary>
    /// Dividing by zero throws nothing but yields infinity or NaN, which is why Normalized tests
    /// the length first.
    /// </summary>
    public static Vector2 operator /(Vector2 a, float f) => new(a.x / f, a.y / f);
    public static bool operator ==(Vector2 a, Vector2 b) => a.x == b.x && a.y == b.y;
    public static bool operator !=(Vector2 a, Vector2 b) => !(a == b);

    /// <summary>
    /// Drops z without a word, so a Vector3 passed where a Vector2 is wanted loses its depth.
    /// </summary>
    public static implicit operator Vector2(Vector3 v) => new(v.x, v.y);
    /// <summary>
    /// The depth comes back as 0, so a trip through Vector2 does not restore z.
    /// </summary>
    public static implicit operator Vector3(Vector2 v) => new(v.x, v.y, 0);
    public static implicit operator System.Numerics.Vector2(Vector2 v) => new(v.x, v.y);
    public static implicit operator Vector2(System.Numerics.Vector2 v) => new(v.X, v.Y);

    /// <summary>
    /// NaN equals NaN here but not with ==, so a vector with NaN can still be found as a key.
    /// </summary>
    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);
    public override readonly bool Equals(object? obj) => obj is Vector2 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y);
    public override readonly string ToString() => FormattableString.Invariant($"({x:0.###}, {y:0.###})");
}
