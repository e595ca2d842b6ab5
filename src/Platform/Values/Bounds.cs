/*
 * Stores a box as centre and half size and derives corners and full size from these two on demand,
 * so they cannot disagree. Growing goes through the corners: Encapsulate takes Min and Max, widens
 * them and has FromMinMax rebuild both fields. The tests compare distances between centres with
 * half sizes, axis by axis.
 */
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>A box along the axes, by its centre and half its size.</summary>
[Serializable, StructLayout(LayoutKind.Sequential)]
public struct Bounds(Vector3 center, Vector3 size) : IEquatable<Bounds>
{
    /// <summary>
    /// Sequential layout makes the order of these two fields the order in memory.
    /// </summary>
    public Vector3 center = center;
    public Vector3 extents = size * 0.5f;

    /// <summary>
    /// Setting it keeps the centre, so opposite faces move equally.
    /// </summary>
    public Vector3 Size
    {
        readonly get => extents * 2;
        set => extents = value * 0.5f;
    }

    public readonly Vector3 Min => center - extents;
    public readonly Vector3 Max => center + extents;

    public static Bounds FromMinMax(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    /// <summary>Around the four corners of a picture, however it is turned.</summary>
    public static Bounds Around(Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        FromMinMax(Vector3.Min(Vector3.Min(a, b), Vector3.Min(c, d)), Vector3.Max(Vector3.Max(a, b), Vector3.Max(c, d)));

    /// <summary>
    /// A default box is a point at the origin, which stays included. From -1 to 1 on x, a point at
    /// 3 gives centre 1, extent 2.
    /// </summary>
    public void Encapsulate(Vector3 point) => this = FromMinMax(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public void Encapsulate(Bounds other) =>
        this = FromMinMax(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public readonly bool Contains(Vector3 point) =>
        MathF.Abs(point.x - center.x) <= extents.x &&
        MathF.Abs(point.y - center.y) <= extents.y &&
        MathF.Abs(point.z - center.z) <= extents.z;

    /// <summary>
    /// Boxes that merely touch count as overlapping.
    /// </summary>
    public readonly bool Overlaps(Bounds other) =>
        MathF.Abs(other.center.x - center.x) <= extents.x + other.extents.x &&
        MathF.Abs(other.center.y - center.y) <= extents.y + other.extents.y &&
        MathF.Abs(other.center.z - center.z) <= extents.z + other.extents.z;

    public static bool operator ==(Bounds a, Bounds b) => a.center == b.center && a.extents == b.extents;
    public static bool operator !=(Bounds a, Bounds b) => !(a == b);

    public readonly bool Equals(Bounds other) => this == other;
    public override readonly bool Equals(object? obj) => obj is Bounds other && this == other;
    public override readonly int GetHashCode() => HashCode.Combine(center, extents);
    public override readonly string ToString() => $"{center} +- {extents}";
}
