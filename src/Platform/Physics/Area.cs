namespace Platform;

/// <summary>An upright rectangle by its corners; the empty one overlaps nothing.</summary>
internal readonly record struct Area(float MinX, float MinY, float MaxX, float MaxY)
{
    public static Area Empty => new(float.PositiveInfinity, float.PositiveInfinity, float.NegativeInfinity, float.NegativeInfinity);

    public bool IsEmpty => MinX > MaxX;

    public float Width => MaxX - MinX;

    public float Height => MaxY - MinY;

    public static Area Around(ReadOnlySpan<Vector2> points)
    {
        var area = Empty;
        foreach (var point in points) area = area.With(point);
        return area;
    }

    public bool Overlaps(in Area other) =>
        MinX <= other.MaxX && other.MinX <= MaxX && MinY <= other.MaxY && other.MinY <= MaxY;

    public Area With(Vector2 point) =>
        new(MathF.Min(MinX, point.x), MathF.Min(MinY, point.y), MathF.Max(MaxX, point.x), MathF.Max(MaxY, point.y));

    public Area With(in Area other) =>
        new(MathF.Min(MinX, other.MinX), MathF.Min(MinY, other.MinY), MathF.Max(MaxX, other.MaxX), MathF.Max(MaxY, other.MaxY));

    public Area Grown(float by) => new(MinX - by, MinY - by, MaxX + by, MaxY + by);

    /// <summary>All that it passes over on its way; the way may be endless.</summary>
    public Area Swept(Vector2 direction, float distance)
    {
        // An endless way along one axis must not turn the other axis into nonsense.
        var x = direction.x == 0 ? 0 : direction.x * distance;
        var y = direction.y == 0 ? 0 : direction.y * distance;
        return new Area(MinX + MathF.Min(x, 0), MinY + MathF.Min(y, 0), MaxX + MathF.Max(x, 0), MaxY + MathF.Max(y, 0));
    }
}
