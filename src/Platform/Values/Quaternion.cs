using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A turn in space. Angles go in and out in degrees, counter-clockwise as the player sees them about z.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Quaternion(float x, float y, float z, float w) : IEquatable<Quaternion>
{
    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    public static Quaternion Identity => new(0, 0, 0, 1);

    /// <summary>The turn about z alone, which nearly everything in a room uses.</summary>
    public static Quaternion AboutZ(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 360));
        return new Quaternion(0, 0, sin, cos);
    }

    /// <summary>Turns about z first, then x, then y.</summary>
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.x, degrees.y, degrees.z);

    public static Quaternion Euler(float x, float y, float z)
    {
        if (x == 0 && y == 0) return AboutZ(z);

        const float half = MathF.PI / 360;
        var (sx, cx) = MathF.SinCos(x * half);
        var (sy, cy) = MathF.SinCos(y * half);
        var (sz, cz) = MathF.SinCos(z * half);
        return new Quaternion(
            cy * sx * cz + sy * cx * sz,
            sy * cx * cz - cy * sx * sz,
            cy * cx * sz - sy * sx * cz,
            cy * cx * cz + sy * sx * sz);
    }

    /// <summary>The angles about x, y and z, each from 0 up to 360.</summary>
    public readonly Vector3 EulerAngles
    {
        get
        {
            const float toDegrees = 180 / MathF.PI;
            if (x == 0 && y == 0) return new Vector3(0, 0, Wrap(2 * MathF.Atan2(z, w) * toDegrees));

            var sinX = 2 * (w * x - y * z);
            if (MathF.Abs(sinX) > 0.99999f)
            {
                // Looking straight up or down: y and z turn about the same axis, so z takes none of it.
                return new Vector3(
                    Wrap(MathF.CopySign(90, sinX)),
                    Wrap(2 * MathF.Atan2(y, w) * toDegrees),
                    0);
            }

            return new Vector3(
                Wrap(MathF.Asin(sinX) * toDegrees),
                Wrap(MathF.Atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * toDegrees),
                Wrap(MathF.Atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * toDegrees));
        }
    }

    public readonly Quaternion Inverse => new(-x, -y, -z, w);

    public readonly Quaternion Normalized
    {
        get
        {
            var length = MathF.Sqrt(x * x + y * y + z * z + w * w);
            return length > 1e-10f ? new Quaternion(x / length, y / length, z / length, w / length) : Identity;
        }
    }

    public static float Dot(Quaternion a, Quaternion b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    /// <summary>The angle between two turns, from 0 to 180.</summary>
    public static float Angle(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(MathF.Min(1, MathF.Abs(Dot(a, b)))) * (180 / MathF.PI);

    /// <summary>The way between two turns, straight and then normalised; the shorter way round.</summary>
    public static Quaternion Lerp(Quaternion a, Quaternion b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        var sign = Dot(a, b) < 0 ? -1f : 1f;
        return new Quaternion(
            a.x + (b.x * sign - a.x) * t,
            a.y + (b.y * sign - a.y) * t,
            a.z + (b.z * sign - a.z) * t,
            a.w + (b.w * sign - a.w) * t).Normalized;
    }

    public static Quaternion operator *(Quaternion a, Quaternion b) => new(
        a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
        a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
        a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    public static Vector3 operator *(Quaternion q, Vector3 v)
    {
        var axis = new Vector3(q.x, q.y, q.z);
        var t = 2 * Vector3.Cross(axis, v);
        return v + q.w * t + Vector3.Cross(axis, t);
    }

    public static bool operator ==(Quaternion a, Quaternion b) => a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w;
    public static bool operator !=(Quaternion a, Quaternion b) => !(a == b);

    public readonly bool Equals(Quaternion other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);
    public override readonly bool Equals(object? obj) => obj is Quaternion other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
    public override readonly string ToString() => FormattableString.Invariant($"({x:0.###}, {y:0.###}, {z:0.###}, {w:0.###})");

    private static float Wrap(float degrees)
    {
        var wrapped = degrees % 360;
        if (wrapped < 0) wrapped += 360;
        return wrapped >= 360 ? 0 : wrapped;
    }
}
