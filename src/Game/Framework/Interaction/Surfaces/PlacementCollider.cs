using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Where items may be put: a floor, a shelf, the top of a table. What lies on it hangs on it and is drawn in order: on an
/// area by height, the lower the further in front; on a solid edge the latest in front.
/// </summary>
public sealed class PlacementCollider : Component, IHoldGameObject
{
    /// <summary>May an item with this support stay here?</summary>
    [NotSaved]
    public Interogation<Collider2D> canHoldCollider = new();

    [DesignerSet, Saved, SavedLast]
    private Collider2D? eventCollider;

    /// <summary>Where items are held; the first collider of the object unless designers name another.</summary>
    public Collider2D? EventCollider
    {
        get
        {
            if (eventCollider == null) eventCollider = Get<Collider2D>();
            return eventCollider;
        }
    }

    /// <summary>What falling items come down on: the solid edge in front of an area, when it has one.</summary>
    internal Collider2D? Ground =>
        EventCollider is { IsTrigger: true } ? this.GetComponentWhere<Collider2D>(static collider => !collider.IsTrigger) ?? EventCollider : EventCollider;

    /// <summary>The items that lie directly on it.</summary>
    public Draggable[] GetChildDraggables
    {
        get
        {
            var found = new List<Draggable>();
            for (var i = 0; i < Transform.ChildCount; i++)
            {
                if (Transform.GetChild(i).Get<Draggable>() is { } draggable) found.Add(draggable);
            }

            return [.. found];
        }
    }

    public bool CanHold(GameObject go) => go.Get<Draggable>() is not null;

    public bool IsHoldingMe(GameObject go) => ReferenceEquals(go.Transform.Parent, Transform);

    public void HoldMe(GameObject go)
    {
        go.SetParent(this);
        UpdateOrder();
    }

    public void HoldMe(GameObject go, ReceivingSetting receivingSetting) => HoldMe(go);

    public bool CanHoldCollider(Collider2D collider) => canHoldCollider.AllTrue(collider);

    /// <summary>Sorts everything that lies on it.</summary>
    public void UpdateOrder()
    {
        foreach (var draggable in GetChildDraggables) UpdateOrder(draggable);
    }

    public void UpdateOrder(Draggable draggable)
    {
        // What still falls stays in front of everything until it lands.
        if (draggable.sortingGroup == null || draggable.IsFalling || !draggable.IsChildOf(this)) return;

        if (EventCollider.OrNull() is not { IsTrigger: true }) draggable.sortingGroup.SortingOrder = draggable.Transform.SiblingIndex;
        else if (draggable.supportCollider != null) draggable.sortingGroup.SortingOrder = ComponentExtensions.GetOrderByY(draggable.supportCollider.WorldBounds.Min.y);
    }

    protected override void WhenChildrenChanged() => UpdateOrder();
}
