namespace Framework.Extensions;

/// <summary>Spots in the room.</summary>
public sealed class DataHolderVector2 : DataHolderBase<Vector2>
{
    /// <summary>Without a transform, the holder's own place counts.</summary>
    public bool IsInRange(int index, float range, Transform? transform) =>
        Has(index) && Vector2.Distance(PlaceOf(transform), values[index]) <= range;

    /// <summary>The spot farthest away; zero when there is none but the place itself.</summary>
    public Vector2 GetFurthest(Transform? transform)
    {
        if (values.Count == 0) return Vector2.Zero;

        var place = PlaceOf(transform);
        var furthest = values.MaxBy(spot => Vector2.Distance(place, spot));
        return Vector2.Distance(place, furthest) > 0 ? furthest : Vector2.Zero;
    }

    public Vector2 GetClosest(Transform? transform)
    {
        if (values.Count == 0) return Vector2.Zero;

        var place = PlaceOf(transform);
        return values.MinBy(spot => Vector2.Distance(place, spot));
    }

    private Vector2 PlaceOf(Transform? transform) => (transform.OrNull() ?? Transform).Position;
}
