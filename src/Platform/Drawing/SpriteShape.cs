namespace Platform;

/// <summary>The four corners of a sprite in the world, worked out again only when something about them has changed.</summary>
internal struct SpriteShape
{
    private Transform? _transform;
    private int _version;
    private Vector2 _min;
    private Vector2 _max;

    public Vector3 LowerLeft;
    public Vector3 UpperLeft;
    public Vector3 UpperRight;
    public Vector3 LowerRight;
    public Bounds Bounds;

    /// <param name="transform">Whose space the corners are given in.</param>
    /// <param name="min">The corner that shows the lower left of the picture; beyond <paramref name="max"/> when flipped.</param>
    /// <param name="max">The corner that shows the upper right.</param>
    public void Update(Transform transform, Vector2 min, Vector2 max)
    {
        var version = transform.WorldVersion;
        if (version == _version && min == _min && max == _max && ReferenceEquals(transform, _transform)) return;

        _transform = transform;
        _version = version;
        _min = min;
        _max = max;

        ref readonly var world = ref transform.World;
        LowerLeft = world.At(min.x, min.y);
        UpperLeft = world.At(min.x, max.y);
        UpperRight = world.At(max.x, max.y);
        LowerRight = world.At(max.x, min.y);
        Bounds = Bounds.Around(LowerLeft, UpperLeft, UpperRight, LowerRight);
    }

    /// <summary>A point by fractions of the way from the lower left corner to the right and up.</summary>
    public readonly Vector3 At(float x, float y) => LowerLeft + (LowerRight - LowerLeft) * x + (UpperLeft - LowerLeft) * y;
}
