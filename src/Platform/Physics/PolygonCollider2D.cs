/*
 * Keeps a polygon as editable paths and feeds it to the outline in pieces. Each path change drops
 * the cached split and calls Reshape; the next Build splits anew and places the pieces. Arrays are
 * copied in and out, so editing a returned one changes nothing until it is set again.
 */
namespace Platform;

/// <summary>Any outline; a path inside another one is a hole, and crossing lines do no harm.</summary>
public sealed class PolygonCollider2D : Collider2D
{
    private readonly List<Vector2[]> _paths = [[new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0.5f, 0.5f), new(-0.5f, 0.5f)]];
    /// <summary>
    /// Null when the paths must be split again; holds points before Offset and map, so a new
    /// placement alone reuses it.
    /// </summary>
    private List<Vector2[]>? _pieces;

    /// <summary>The first path; setting it leaves the others alone.</summary>
    public Vector2[] Points
    {
        get => _paths.Count == 0 ? [] : [.. _paths[0]];
        set => SetPath(0, value);
    }

    [Derived]
    public int PathCount
    {
        get => _paths.Count;
        set
        {
            while (_paths.Count > Math.Max(value, 0)) _paths.RemoveAt(_paths.Count - 1);
            while (_paths.Count < value) _paths.Add([]);
            ForgetPieces();
        }
    }

    /// <summary>Kept for saved rooms.</summary>
    public bool UsedByComposite { get; set; }

    /// <summary>Kept for saved rooms.</summary>
    public bool AutoTiling { get; set; }

    public Vector2[] GetPath(int index) => [.. _paths[index]];

    public void SetPath(int index, Vector2[]? points)
    {
        // With one path, index 3 first adds three empty ones; a negative index throws below.
        if (index >= _paths.Count) PathCount = index + 1;
        _paths[index] = [.. points ?? []];
        ForgetPieces();
    }

    internal override void WhenCopied(Component original)
    {
        base.WhenCopied(original);
        var other = (PolygonCollider2D)original;
        // Shrinks too, so the default square goes when the original has no paths.
        PathCount = other.PathCount;
        for (var i = 0; i < PathCount; i++) SetPath(i, other._paths[i]);
    }

    private protected override void Build(in PlaneMap map, Outline outline)
    {
        _pieces ??= PolygonSplitter.Split(_paths);
        // A piece with more than eight corners would overrun this buffer and throw.
        Span<Vector2> ring = stackalloc Vector2[Outline.MostCorners];
        foreach (var piece in _pieces)
        {
            for (var i = 0; i < piece.Length; i++) ring[i] = map.Point(Offset + piece[i]);
            outline.Add(ring[..piece.Length], 0);
        }
    }

    private void ForgetPieces()
    {
        _pieces = null;
        Reshape();
    }
}
