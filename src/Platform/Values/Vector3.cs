/*
 * Does the arithmetic of space for points and directions, and is what Quaternion turns and takes
 * its Euler angles from. Lengths, distances, Lerp and ClampLength all come down to LengthSquared
 * and the operators below. Comparisons are exact, without tolerance, so results of different
 * calculations that should meet may still differ. The conversions to and from Vector2 are declared
 * over there, those for System.Numerics here.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A point or direction in space; z grows away from the camera.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Vector3(float x, float y, float z = 0) : IEquatable<Vector3>
{
    /// <summary>
    /// These lie in memory as x, y, z without a cast in between, so their order is part of the
    /// type's layout.
    /// </summary>
    public float x = x;
    public float y = y;
    public float z = z;

    public static Vector3 Zero => default;
    public static Vector3 One => new(1, 1, 1);
    public static Vector3 Right => new(1, 0, 0);
    public static Vector3 Left => new(-1, 0, 0);
    public static Vector3 Up => new(0, 1, 0);
    public static Vector3 Down => new(0, -1, 0);
    /// <summary>
    /// Positive z, which leads away from the camera.
    /// </summary>
    public static Vector3 Forward => new(0, 0, 1);

    public readonly float Length => MathF.Sqrt(LengthSquared);
    /// <summary>
    /// Enough for comparing lengths without a square root, as ClampLength does; Length takes the
    /// root of it.
    /// </summary>
    public readonly float LengthSquared => x * x + y * y + z * z;

    /// <summary>The same direction with length 1; zero when there is no direction.</summary>
    public readonly Vector3 Normalized => Length is var length && length > 1e-5f ? this / length : default;

    /// <summary>
    /// The product of both lengths and the cosine between them, so for vectors of length 1 it is
    /// the cosine itself.
    /// </summary>
    public static float Dot(Vector3 a, Vector3 b) => a.x * b.x + a.y * b.y + a.z * b.z;
    /// <summary>
    /// At right angles to both, and zero when they are parallel. The order counts: Right with Up
    /// gives Forward, Up with Right gives its opposite. Quaternion uses it twice to turn a vector,
    /// so a changed sign would turn things the wrong way.
    /// </summary>
    public static Vector3 Cross(Vector3 a, Vector3 b) =>
        new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);
    public static float Distance(Vector3 a, Vector3 b) => (a - b).Length;
    /// <summary>
    /// Each axis is taken by itself; with Max this gives the opposite corners of the box around two
    /// points.
    /// </summary>
    public static Vector3 Min(Vector3 a, Vector3 b) => new(MathF.Min(a.x, b.x), MathF.Min(a.y, b.y), MathF.Min(a.z, b.z));
    public static Vector3 Max(Vector3 a, Vector3 b) => new(MathF.Max(a.x, b.x), MathF.Max(a.y, b.y), MathF.Max(a.z, b.z));

    /// <summary>Between two points; <paramref name="t"/> is clamped to 0 to 1.</summary>
    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);

    /// <summary>The same direction, but no longer than <paramref name="max"/>.</summary>
    public readonly Vector3 ClampLength(float max) => LengthSquared > max * max ? Normalized * max : this;

    /// <summary>Component by component.</summary>
    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);
    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);
    public static Vector3 operator -(Vector3 a) => new(-a.x, -a.y, -a.z);
    public static Vector3 operator *(Vector3 a, float f) => new(a.x * f, a.y * f, a.z * f);
    /// <summary>
    /// The number may stand first as well, which Quaternion needs when it writes 2 * and q.w *
    /// before a vector.
    /// </summary>
    public static Vector3 operator *(float f, Vector3 a) => new(a.x * f, a.y * f, a.z * f);
    /// <summary>
    /// Zero gives infinity or NaN instead of an exception, so callers check the divisor as
    /// Normalized does.
    /// </summary>
    public static Vector3 operator /(Vector3 a, float f) => new(a.x / f, a.y / f, a.z / f);
    /// <summary>
    /// A NaN in any field makes this false, even for a vector against itself.
    /// </summary>
    public static bool operator ==(Vector3 a, Vector3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
    public static bool operator !=(Vector3 a, Vector3 b) => !(a == b);

    public static implicit operator System.Numerics.Vector3(Vector3 v) => new(v.x, v.y, v.z);
    public static implicit operator Vector3(System.Numerics.Vector3 v) => new(v.X, v.Y, v.Z);

    /// <summary>
    /// Differs from == in that NaN equals NaN, which keeps it in step with the hash code.
    /// </summary>
    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);
    public override readonly bool Equals(object? obj) => obj is Vector3 other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z);
    public override readonly string ToString() => FormattableString.Invariant($"({x:0.###}, {y:0.###}, {z:0.###})");
}
