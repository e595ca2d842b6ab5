namespace Platform;

/// <summary>An open line of any number of points: floors, shelves, walls.</summary>
public sealed class EdgeCollider2D : Collider2D
{
    private Vector2[] _points = [new(-0.5f, 0), new(0.5f, 0)];

    public Vector2[] Points
    {
        get => [.. _points];
        set
        {
            _points = [.. value ?? []];
            Reshape();
        }
    }

    /// <summary>Makes the line thicker on both sides, in world units.</summary>
    public float EdgeRadius { get; set => Reshape(ref field, value); }

    private protected override bool HasSoftEdge => true;

    private protected override void Build(in PlaneMap map, Outline outline)
    {
        for (var i = 1; i < _points.Length; i++)
        {
            outline.Add([map.Point(Offset + _points[i - 1]), map.Point(Offset + _points[i])], MathF.Max(EdgeRadius, 0));
        }
    }
}
