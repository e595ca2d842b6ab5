namespace Framework.Core;

/// <summary>Makes the item beside it look for zones at one point of it: the tip of a brush, the mouth of a bottle.</summary>
public sealed class DraggableTransformCast : Component
{
    /// <summary>The point; left out, the item's own place.</summary>
    public Transform? targetTransform;

    private Draggable? draggable;

    protected override void WhenCreated()
    {
        draggable = Get<Draggable>();
        if (draggable is not null) draggable.zoneCastOverride += ZoneCastOvveride;
    }

    protected override void WhenDestroyed()
    {
        if (draggable != null) draggable!.zoneCastOverride -= ZoneCastOvveride;
    }

    private (IBlocker[] Blockers, Collider2D[] Colliders) ZoneCastOvveride(
        Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta, int layerMask) =>
        IBlockerExtensions.PointCastForBlockers((targetTransform.OrNull() ?? Transform).Position, layerMask);
}
