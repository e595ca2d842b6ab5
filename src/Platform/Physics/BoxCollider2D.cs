namespace Platform;

public sealed class BoxCollider2D : Collider2D
{
    public Vector2 Size { get; set => Reshape(ref field, value); } = Vector2.One;

    /// <summary>Rounds the box and makes it larger all around, in world units.</summary>
    public float EdgeRadius { get; set => Reshape(ref field, value); }

    /// <summary>Kept for saved rooms.</summary>
    public bool UsedByComposite { get; set; }

    /// <summary>Kept for saved rooms.</summary>
    public bool AutoTiling { get; set; }

    private protected override bool HasSoftEdge => true;

    private protected override void Build(in PlaneMap map, Outline outline)
    {
        var half = Size / 2;
        outline.Add(
            [
                map.Point(Offset + new Vector2(-half.x, -half.y)),
                map.Point(Offset + new Vector2(half.x, -half.y)),
                map.Point(Offset + half),
                map.Point(Offset + new Vector2(-half.x, half.y)),
            ],
            MathF.Max(EdgeRadius, 0));
    }
}
