namespace Platform;

/// <summary>
/// Questions about what is where. Everything is found at the place it has at this moment, in a stable order: overlaps in
/// the order the colliders were made, casts nearest first. A span takes as many as fit, a list takes all.
/// </summary>
public sealed partial class PhysicsWorld
{
    private readonly Outline _probe = new();
    private readonly List<Collider2D> _near = [];
    private readonly List<Collider2D> _overlaps = [];
    private readonly List<CastHit> _hits = [];

    public int OverlapPoint(Vector2 point, in QueryFilter filter, Span<Collider2D> found) => Fill(Overlap(Disc(point, 0), null, filter), found);

    public void OverlapPoint(Vector2 point, in QueryFilter filter, List<Collider2D> found) => found.AddRange(Overlap(Disc(point, 0), null, filter));

    public int OverlapCircle(Vector2 middle, float radius, in QueryFilter filter, Span<Collider2D> found) => Fill(Overlap(Disc(middle, radius), null, filter), found);

    public void OverlapCircle(Vector2 middle, float radius, in QueryFilter filter, List<Collider2D> found) => found.AddRange(Overlap(Disc(middle, radius), null, filter));

    /// <param name="middle">The middle of the box.</param>
    /// <param name="size">Its width and height.</param>
    /// <param name="angle">Its turn to the left, in degrees.</param>
    /// <param name="filter">What may be found.</param>
    /// <param name="found">Filled from the start.</param>
    public int OverlapBox(Vector2 middle, Vector2 size, float angle, in QueryFilter filter, Span<Collider2D> found) => Fill(Overlap(Box(middle, size, angle), null, filter), found);

    public void OverlapBox(Vector2 middle, Vector2 size, float angle, in QueryFilter filter, List<Collider2D> found) => found.AddRange(Overlap(Box(middle, size, angle), null, filter));

    /// <summary>Everything that overlaps a collider where it stands, except others of its own body.</summary>
    public int Overlap(Collider2D shape, in QueryFilter filter, Span<Collider2D> found) => Fill(Overlap(shape.Outline, shape, filter), found);

    public void Overlap(Collider2D shape, in QueryFilter filter, List<Collider2D> found) => found.AddRange(Overlap(shape.Outline, shape, filter));

    /// <summary>Without a direction, any cast finds what overlaps its shape at the start.</summary>
    public int CastRay(Vector2 from, Vector2 direction, float distance, in QueryFilter filter, Span<CastHit> hits) => Fill(Cast(Disc(from, 0), null, direction, distance, filter), hits);

    public void CastRay(Vector2 from, Vector2 direction, float distance, in QueryFilter filter, List<CastHit> hits) => hits.AddRange(Cast(Disc(from, 0), null, direction, distance, filter));

    public int CastCircle(Vector2 from, float radius, Vector2 direction, float distance, in QueryFilter filter, Span<CastHit> hits) => Fill(Cast(Disc(from, radius), null, direction, distance, filter), hits);

    public void CastCircle(Vector2 from, float radius, Vector2 direction, float distance, in QueryFilter filter, List<CastHit> hits) => hits.AddRange(Cast(Disc(from, radius), null, direction, distance, filter));

    public int CastBox(Vector2 from, Vector2 size, float angle, Vector2 direction, float distance, in QueryFilter filter, Span<CastHit> hits) => Fill(Cast(Box(from, size, angle), null, direction, distance, filter), hits);

    public void CastBox(Vector2 from, Vector2 size, float angle, Vector2 direction, float distance, in QueryFilter filter, List<CastHit> hits) => hits.AddRange(Cast(Box(from, size, angle), null, direction, distance, filter));

    /// <summary>Moves a collider's own shape along, also a held or hidden one's. It meets neither itself nor others of its body.</summary>
    public int Cast(Collider2D shape, Vector2 direction, float distance, in QueryFilter filter, Span<CastHit> hits) => Fill(Cast(shape.Outline, shape, direction, distance, filter), hits);

    public void Cast(Collider2D shape, Vector2 direction, float distance, in QueryFilter filter, List<CastHit> hits) => hits.AddRange(Cast(shape.Outline, shape, direction, distance, filter));

    private static int Fill<T>(List<T> all, Span<T> buffer)
    {
        var count = Math.Min(all.Count, buffer.Length);
        System.Runtime.InteropServices.CollectionsMarshal.AsSpan(all)[..count].CopyTo(buffer);
        return count;
    }

    private static bool AreOfOneBody(Collider2D a, Collider2D b) => ReferenceEquals(a, b) || a.Body is { } body && ReferenceEquals(body, b.Body);

    private Outline Disc(Vector2 middle, float radius)
    {
        _probe.Clear();
        // A point has no size, but it is somewhere.
        _probe.Add([middle], MathF.Max(radius, Outline.SmallestRadius));
        return _probe;
    }

    private Outline Box(Vector2 middle, Vector2 size, float angle)
    {
        var frame = PlaneMap.Of(middle, float.DegreesToRadians(angle));
        var half = size / 2;
        _probe.Clear();
        _probe.Add([frame.Point(-half), frame.Point(new Vector2(half.x, -half.y)), frame.Point(half), frame.Point(new Vector2(-half.x, half.y))], 0);
        return _probe;
    }

    private List<Collider2D> Overlap(Outline shape, Collider2D? self, in QueryFilter filter)
    {
        _overlaps.Clear();
        FindNear(shape.Area, self, filter);
        foreach (var collider in _near)
        {
            if (Shapes.Overlap(shape, collider.Outline)) _overlaps.Add(collider);
        }

        return _overlaps;
    }

    private List<CastHit> Cast(Outline shape, Collider2D? self, Vector2 direction, float distance, in QueryFilter filter)
    {
        _hits.Clear();
        var isStill = direction == Vector2.Zero;
        direction = isStill ? Vector2.Zero : direction / direction.Length;
        FindNear(isStill ? shape.Area : shape.Area.Swept(direction, distance), self, filter);
        foreach (var collider in _near)
        {
            var way = Shapes.WayUntil(shape, collider.Outline, direction, isStill ? 0 : distance, out var gap);
            if (float.IsPositiveInfinity(way)) continue;

            // Few hits, nearly sorted: each new one moves up to its place and never past an equal one.
            var at = _hits.Count;
            while (at > 0 && _hits[at - 1].Distance > way) at--;
            _hits.Insert(at, new CastHit(collider, way, gap.PointB, -gap.Normal));
        }

        return _hits;
    }

    private void FindNear(in Area area, Collider2D? self, in QueryFilter filter)
    {
        Sync();
        _near.Clear();
        _colliders.Find(area, _near);
        var kept = 0;
        for (var i = 0; i < _near.Count; i++)
        {
            var collider = _near[i];
            if (filter.Accepts(collider) && (self is null || !AreOfOneBody(self, collider))) _near[kept++] = collider;
        }

        _near.RemoveRange(kept, _near.Count - kept);
    }
}
