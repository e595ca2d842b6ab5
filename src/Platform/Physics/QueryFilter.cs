namespace Platform;

/// <summary>What a query is to find. The plain one finds triggers too, on all layers but those that ignore casts.</summary>
public readonly record struct QueryFilter(LayerMask Layers, bool IncludesTriggers = true)
{
    /// <summary>The layer that plain queries pass by.</summary>
    public const int IgnoreCastLayer = 2;

    public QueryFilter() : this(~(1 << IgnoreCastLayer))
    {
    }

    public static QueryFilter Plain { get; } = new();

    public static implicit operator QueryFilter(LayerMask layers) => new(layers);

    internal bool Accepts(Collider2D collider) =>
        (IncludesTriggers || !collider.IsTrigger) && Layers.Contains(collider.GameObject.Layer);
}

/// <summary>What a cast met on its way.</summary>
/// <param name="Collider">What was hit.</param>
/// <param name="Distance">How far the shape could go; 0 when it started inside.</param>
/// <param name="Point">Where they meet.</param>
/// <param name="Normal">Leads away from the surface that was hit.</param>
public readonly record struct CastHit(Collider2D Collider, float Distance, Vector2 Point, Vector2 Normal)
{
    public Rigidbody2D? Body => Collider.Body;

    public GameObject GameObject => Collider.GameObject;
}
