/*
 * Passes on what happens to an item carried over an area: entering, staying, dragging, leaving and
 * being dropped. Whoever tracks the item calls the OnDraggable methods, and each first tells the
 * code listeners with both event data, then the designers' events, which get no arguments. A
 * switched-off zone swallows these calls, so WhenDisabled raises SwitchedOff instead. CompareTo
 * and the blocker methods help to settle which of several overlapping zones counts.
 */
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// An area that hears of the items carried over it and let go there. The items look for zones, not the other way round.
/// Each moment goes to code first and then to the designers' listeners.
/// </summary>
public class Zone : Behaviour, IComparable<Zone>, IBlocker
{
    public FrameworkEvent draggableEnter = new();
    public FrameworkEvent draggableExit = new();
    public FrameworkEvent draggableDrag = new();
    public FrameworkEvent draggableStay = new();
    public FrameworkEvent draggableDrop = new();

    /// <summary>Gets the item when it comes and when it goes.</summary>
    public FrameworkEventTransform SendEnterExitTarget = new();

    /// <summary>Whether it hides zones and things behind it.</summary>
    public bool isBlocker;

    [RequiredField]
    public SortingGroup? sortingGroup;

    [RequiredField]
    public Collider2D? zoneCollider;

    [NotSaved]
    public Interogation<IBlocker> shouldBlockInputBehind = new();

    [NotSaved]
    public Interogation<IReadOnlyList<IBlocker>> canBeBlocked = new();

    public delegate void DraggableEventDataDelegate(ZoneEventData zoneEventData, DraggableEventData draggableEventData);

    public event DraggableEventDataDelegate? onDraggableEnter;

    public event DraggableEventDataDelegate? onDraggableExit;

    public event DraggableEventDataDelegate? onDraggableDrag;

    public event DraggableEventDataDelegate? onDraggableStay;

    public event DraggableEventDataDelegate? onDraggableDrop;

    /// <summary>From now on it passes nothing on, not even that an item leaves.</summary>
    internal event Action? SwitchedOff;

    /// <summary>
    /// Sorts the zone in front first: -1 when this one is in front of the other, 1 when it is
    /// behind, 0 when neither is. A null also comes after this zone. Both zones need their sorting
    /// group by then.
    /// </summary>
    public int CompareTo(Zone? other)
    {
        if (other is null || GetSortingGroup().IsInFront(other.GetSortingGroup())) return -1;
        return other.GetSortingGroup().IsInFront(GetSortingGroup()) ? 1 : 0;
    }

    public SortingGroup GetSortingGroup() => sortingGroup!;

    public Collider2D? GetCollider() => zoneCollider;

    /// <summary>
    /// Both must agree: the designers' switch, and the conditions that code has added for this
    /// particular thing behind.
    /// </summary>
    public bool CanBlock(IBlocker toBlock) => isBlocker && shouldBlockInputBehind.AllTrue(toBlock);

    public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockedBy) => canBeBlocked.AllTrue(blockedBy);

    public bool IsValidBlocker() => Enabled;

    /// <summary>
    /// Only changes the reference; unlike SwapCollider it leaves both colliders switched on or off
    /// as they were.
    /// </summary>
    public void SetCollider(Collider2D collider) => zoneCollider = collider;

    /// <summary>Has another collider take over.</summary>
    public void SwapCollider(Collider2D collider)
    {
        // The old one goes off before the new one comes on, so swapping in the collider already in
        // use still leaves it enabled.
        if (zoneCollider != null) zoneCollider.Enabled = false;
        zoneCollider = collider;
        collider.Enabled = true;
    }

    public virtual void OnDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        // Enter and exit share this event and send the same transform, so a listener cannot tell
        // from the argument which of the two it was.
        SendEnterExitTarget?.Invoke(draggableEventData.draggable.Transform);
        onDraggableEnter?.Invoke(zoneEventData, draggableEventData);
        draggableEnter?.Invoke();
    }

    public virtual void OnDraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // An item still over the zone when it is switched off gets no exit from here; whoever has
        // to clean up then must listen to SwitchedOff.
        if (!Enabled) return;

        SendEnterExitTarget?.Invoke(draggableEventData.draggable.Transform);
        onDraggableExit?.Invoke(zoneEventData, draggableEventData);
        draggableExit?.Invoke();
    }

    public virtual void OnDraggableStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        onDraggableStay?.Invoke(zoneEventData, draggableEventData);
        draggableStay?.Invoke();
    }

    public virtual void OnDraggableDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        onDraggableDrag?.Invoke(zoneEventData, draggableEventData);
        draggableDrag?.Invoke();
    }

    /// <summary>
    /// An override that does not call this one silences the drop listeners, as
    /// ZoneSocketDistributor does when it hands the item to a socket.
    /// </summary>
    public virtual void OnDraggableDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        onDraggableDrop?.Invoke(zoneEventData, draggableEventData);
        draggableDrop?.Invoke();
    }

    protected override void WhenDesigned()
    {
        if (sortingGroup == null) sortingGroup = Get<SortingGroup>();
        // Only fills an empty field, so a designer's choice stays. Of several triggers the last is
        // taken; solid colliders are passed over, and without a trigger the field stays null.
        if (zoneCollider == null) zoneCollider = GetAll<Collider2D>().FindLast(static collider => collider.IsTrigger);
    }

    protected override void WhenDisabled() => SwitchedOff?.Invoke();
}
