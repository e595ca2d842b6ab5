using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// What is let go stays in sight. What was held before furniture stays before it, and what furniture would hide on a floor
/// drops to the floor's front instead.
/// </summary>
public sealed partial class Draggable
{
    /// <summary>The item is looked for at so many points across and upwards.</summary>
    private const int PointsASide = 4;

    /// <summary>With less than this share of them to be seen, a child does not find it. A head above a counter is enough.</summary>
    private const float LeastInSight = 0.3f;

    /// <summary>Furniture is so deep: what is let go with its foot so close behind was held before it.</summary>
    private const float Depth = 1;

    /// <summary>What shows of somebody below a car.</summary>
    private const float LegHeight = 0.2f;

    /// <summary>With less than this share to be seen, it would seem to have slipped behind.</summary>
    private const float LeastBefore = 0.8f;

    private const float StepBefore = 0.01f;

    /// <summary>What is let go so low over a board belongs on it.</summary>
    private const float LowestDrop = 0.75f;

    /// <summary>Through glass and light it is seen.</summary>
    private const float Opaque = 0.8f;

    /// <summary>For furniture that has moved before it: drops to the front of its floor if it can't be seen any more.</summary>
    public void ComeIntoSight()
    {
        if (!CanFall || IsFalling || Transform.Parent?.Get<PlacementCollider>() is not { } surface) return;
        if (WouldBeHiddenOn(surface)) BeginFall();
    }

    private bool WouldBeHiddenOn(PlacementCollider surface)
    {
        // A shelf has its furniture around it, and a door that is meant to hide things.
        if (surface.GetAbove<SortingGroup>() is not null || draggableCollider.OrNull() is not { } outline) return false;

        var bounds = outline.WorldBounds;
        var order = ComponentExtensions.GetOrderByY(GetLowestPoint);
        var covers = Stage.Current.Scenes.GetAll<SpriteRenderer>().FindAll(picture => picture.WorldBounds.Overlaps(bounds) && IsFurnitureBefore(picture, order));
        return ShareInSight(bounds, covers) < LeastInSight;
    }

    /// <summary>Held over the wheels of a car, it is seen before that, and does not slip behind when the finger leaves it.</summary>
    private void StayBeforeFurniture(PlacementCollider surface)
    {
        if (surface.GetAbove<SortingGroup>() is not null || draggableCollider.OrNull() is not { } outline) return;

        var (bounds, foot) = (outline.WorldBounds, GetLowestPoint);
        var covers = Stage.Current.Scenes.GetAll<SpriteRenderer>().FindAll(picture =>
            picture.WorldBounds.Overlaps(bounds) && FurnitureAround(picture)?.Transform.Position.y is { } level && level >= foot - Depth && level <= foot);
        if (ShareInSight(bounds, covers) >= LeastBefore) return;

        // Whoever looks over a counter may stay behind it. Under a car, feet would be seen.
        var feet = new Bounds(new Vector3(bounds.center.x, foot + LegHeight / 2), new Vector3(bounds.Size.x, LegHeight));
        if (Get<IWearer>() is not null && ShareInSight(feet, covers) < 0.5f) return;

        var before = Transform.Position;
        this.SetYPosition(before.y + covers.Min(static picture => FurnitureAround(picture)!.Transform.Position.y) - StepBefore - foot);
        GlideFrom(before);
    }

    private static float ShareInSight(in Bounds bounds, List<SpriteRenderer> covers)
    {
        var seen = 0;
        for (var i = 0; i < PointsASide * PointsASide; i++)
        {
            var share = new Vector2(i % PointsASide + 0.5f, i / PointsASide + 0.5f) / PointsASide;
            var point = (Vector2)bounds.Min + Vector2.Scale(bounds.Size, share);
            if (!covers.Exists(picture => picture.OpacityAt(point) > Opaque)) seen++;
        }

        return (float)seen / (PointsASide * PointsASide);
    }

    /// <summary>
    /// On the road behind the bed of a pickup, a cup would seem to stand in it, and be left behind. There it drops into the bed.
    /// </summary>
    private bool WouldSeemToStandBefore(PlacementCollider surface)
    {
        if (surface.GetAbove<SortingGroup>() is not null) return false;

        var order = ComponentExtensions.GetOrderByY(GetLowestPoint);
        using var hits = PooledList<CastHit>.Rent();
        Stage.Current.Physics.Cast(supportCollider!, Vector2.Down, LowestDrop, SolidsFor(supportCollider!), hits.Items);
        return hits.Items.Exists(hit =>
            hit.Collider.Get<PlacementCollider>() is { } board && board.CanHoldCollider(supportCollider!) && IsFurnitureBefore(board, default, 0, order));
    }

    private static bool IsFurnitureBefore(SpriteRenderer picture, int order) => IsFurnitureBefore(picture, picture.SortingLayer, picture.SortingOrder, order);

    /// <summary>Is it part of something that can't be carried off, and drawn over what stands on a floor with this order?</summary>
    private static bool IsFurnitureBefore(Component thing, int layer, int outermost, int order)
    {
        if (thing.GetAbove<Draggable>() is not null) return false;
        if (thing.FindOutermostGroup() is { } group) (layer, outermost) = (group.SortingLayer, group.SortingOrder);
        return layer == SortingLayerExtensions.Interactive && outermost > order;
    }

    private static SortingGroup? FurnitureAround(Component thing) =>
        thing.GetAbove<Draggable>() is null && thing.FindOutermostGroup() is { SortingLayer: var layer } group && layer == SortingLayerExtensions.Interactive ? group : null;
}
