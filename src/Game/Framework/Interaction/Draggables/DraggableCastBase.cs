namespace Framework.Core;

/// <summary>Makes the item beside it look for zones at one point, and not under all of itself.</summary>
public abstract class DraggableCastBase : Component
{
    private Draggable? draggable;
    private BlockerHits _hits;

    /// <summary>Where to look.</summary>
    protected abstract Vector2 FindPoint(Vector2 pointer);

    protected override void WhenCreated()
    {
        draggable = Get<Draggable>();
        if (draggable is not null) draggable.zoneCastOverride += ZoneCastOvveride;
    }

    protected override void WhenDestroyed()
    {
        if (draggable != null) draggable.zoneCastOverride -= ZoneCastOvveride;
    }

    private BlockerHits ZoneCastOvveride(
        Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta, int layerMask) =>
        _hits = IBlockerExtensions.PointCastForBlockers(FindPoint(worldPosition), layerMask, _hits);
}
