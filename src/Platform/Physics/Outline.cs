namespace Platform;

/// <summary>
/// A shape as convex pieces: each a ring of up to eight corners, left about, thickened by a radius. One corner makes a
/// disc, two make a capsule. Every kind of collider comes down to this, so that all questions have one answer.
/// </summary>
internal sealed class Outline
{
    public const int MostCorners = 8;

    /// <summary>A lone corner needs at least this radius to be a shape.</summary>
    public const float SmallestRadius = Grain;

    /// <summary>Corners closer than this are one corner.</summary>
    private const float Grain = 1e-5f;

    private Vector2[] _corners = new Vector2[4];
    private Piece[] _pieces = new Piece[1];
    private int _cornerCount;

    public int Count { get; private set; }

    /// <summary>The space it takes up, radius and all.</summary>
    public Area Area { get; private set; } = Area.Empty;

    /// <summary>Its corners alone, as they were added, also where nothing but a point is left of them.</summary>
    public Area Core { get; private set; } = Area.Empty;

    public void Clear()
    {
        _cornerCount = 0;
        Count = 0;
        Area = Area.Empty;
        Core = Area.Empty;
    }

    public Convex this[int index]
    {
        get
        {
            ref readonly var piece = ref _pieces[index];
            return new Convex(_corners.AsSpan(piece.Start, piece.Count), piece.Radius);
        }
    }

    public Area AreaOf(int index) => _pieces[index].Area;

    /// <summary>Adds a convex ring; mirrored, flattened and doubled corners are put right here.</summary>
    public void Add(ReadOnlySpan<Vector2> ring, float radius)
    {
        if (_cornerCount + ring.Length > _corners.Length) Array.Resize(ref _corners, Math.Max(_corners.Length * 2, _cornerCount + ring.Length));
        if (Count == _pieces.Length) Array.Resize(ref _pieces, Count * 2);

        var corners = _corners.AsSpan(_cornerCount);
        var count = 0;
        foreach (var corner in ring)
        {
            if (!PhysicsWorld.CanHold(corner) || !PhysicsWorld.CanHold(radius)) return;
            if (count == 0 || !IsSame(corner, corners[count - 1])) corners[count++] = corner;
        }

        while (count > 1 && IsSame(corners[0], corners[count - 1])) count--;
        if (count == 0) return;

        Core = Core.With(Area.Around(corners[..count]));
        if (count == 1 && radius < SmallestRadius) return;

        if (count > 2) count = Straighten(corners[..count]);
        var area = Area.Around(corners[..count]).Grown(radius);
        _pieces[Count++] = new Piece(_cornerCount, count, radius, area);
        _cornerCount += count;
        Area = Area.With(area);
    }

    private static bool IsSame(Vector2 a, Vector2 b) => MathF.Abs(a.x - b.x) < Grain && MathF.Abs(a.y - b.y) < Grain;

    /// <summary>Turns the ring left about; one without an inside becomes the line between its ends.</summary>
    private static int Straighten(Span<Vector2> corners)
    {
        var doubled = 0f;
        for (var i = 2; i < corners.Length; i++) doubled += Vector2.Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);

        var area = Area.Around(corners);
        if (MathF.Abs(doubled) > Grain * (area.Width + area.Height))
        {
            if (doubled < 0) corners.Reverse();
            return corners.Length;
        }

        Vector2 first = corners[0], last = corners[0];
        foreach (var corner in corners)
        {
            if (IsBefore(corner, first, area)) first = corner;
            if (IsBefore(last, corner, area)) last = corner;
        }

        (corners[0], corners[1]) = (first, last);
        return 2;
    }

    private static bool IsBefore(Vector2 a, Vector2 b, in Area area) => area.Width > area.Height ? a.x < b.x : a.y < b.y;

    private readonly record struct Piece(int Start, int Count, float Radius, Area Area);
}
