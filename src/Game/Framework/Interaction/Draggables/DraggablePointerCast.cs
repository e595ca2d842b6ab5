namespace Framework.Core;

/// <summary>Makes the item beside it look for zones under the finger, and not under itself.</summary>
public sealed class DraggablePointerCast : Component
{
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
        IBlockerExtensions.PointCastForBlockers(worldPosition, layerMask);
}
