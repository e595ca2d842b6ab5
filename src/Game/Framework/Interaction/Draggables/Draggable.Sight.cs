using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// What is let go on a floor stays in sight. Close above a board that stands before that place it drops onto the board. What was held
/// before furniture stays before it, and what was held before somebody's face does not slip behind their head. And what furniture would
/// hide all the same drops to the floor's front.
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

    /// <summary>With this share to be seen beside somebody, it is not held before them.</summary>
    private const float LeastBeside = 0.5f;

    /// <summary>What is let go so low over a board belongs on it.</summary>
    private const float LowestDrop = 0.8f;

    /// <summary>Through glass and light it is seen.</summary>
    private const float Opaque = 0.8f;

    /// <summary>For furniture that has moved before it: drops to the front of its floor if it can't be seen any more.</summary>
    public void ComeIntoSight()
    {
        if (CanFall && !IsFalling && Transform.Parent?.Get<PlacementCollider>() is { } surface && IsFloor(surface) && IsHidden()) BeginFall();
    }

    /// <summary>Would this hide most of it, if it lay at a place behind?</summary>
    internal bool VanishesBehind(Component cover, Vector2 place) =>
        ShareOfLookInSight(place - (Vector2)Transform.Position, cover.GetAllBelow<SpriteRenderer>()) < LeastBeside;

    /// <summary>Would somebody hide it there, whom it is held before, or above? Whoever is carried past does not stay.</summary>
    /// <param name="place">A surface, a pile or what takes things.</param>
    /// <param name="lower">So far below it the place is.</param>
    internal bool IsBehindSomebody(Component place, float lower) =>
        IsBehindSomebody(place, [.. GameObject.Scene.GetAll<Draggable>().Where(static one => !one.IsInHand && one.Get<IWearer>() is not null)], lower);

    /// <summary>A shelf has its furniture around it, and a door that is meant to hide things.</summary>
    private static bool IsFloor(PlacementCollider surface) => surface.GetAbove<SortingGroup>() is null;

    private bool StaysInSightOn(PlacementCollider surface)
    {
        if (!IsFloor(surface)) return true;
        if (SeemsToStandOnBoard()) return false;

        StayBeforeFurniture();
        return !IsHidden();
    }

    /// <summary>On the road behind the bed of a pickup, a cup would seem to stand in it, and be left behind.</summary>
    private bool SeemsToStandOnBoard()
    {
        var order = ComponentExtensions.GetOrderByY(GetLowestPoint);
        using var hits = PooledList<CastHit>.Rent();
        Stage.Current.Physics.Cast(supportCollider!, Vector2.Down, LowestDrop, SolidsFor(supportCollider!), hits.Items);
        return hits.Items.Exists(hit =>
            hit.Collider.Get<PlacementCollider>() is { } board && board.CanHoldCollider(supportCollider!) && IsFurnitureBefore(board, default, 0, order));
    }

    /// <summary>Held over the wheels of a car, it is seen before that, and does not slip behind when the finger leaves it.</summary>
    private void StayBeforeFurniture()
    {
        var (before, farthest) = (Transform.Position, GetLowestPoint - Depth);
        while (FindCovers().FindAll(cover => LevelOf(cover) is var level && level >= farthest && level <= GetLowestPoint) is { Count: > 0 } near && SlipsBehind(near))
        {
            this.SetYPosition(Transform.Position.y - GetLowestPoint + near.Max(LevelOf) - StepBefore);
        }

        if (Transform.Position != before) GlideFrom(before);
    }

    private bool SlipsBehind(List<SpriteRenderer> covers)
    {
        var bounds = draggableCollider!.WorldBounds;
        if (ShareInSight(bounds, covers) >= LeastBefore) return false;

        // Whoever looks over a counter may stay behind it. Under a car, feet would be seen.
        var feet = new Bounds(new Vector3(bounds.center.x, GetLowestPoint + LegHeight / 2), new Vector3(bounds.Size.x, LegHeight));
        return Get<IWearer>() is null || ShareInSight(feet, covers) >= 0.5f;
    }

    private bool IsHidden() => draggableCollider.OrNull() is { } outline && ShareInSight(outline.WorldBounds, FindCovers()) < LeastInSight;

    /// <summary>Whether somebody it is held before would hide it in a place.</summary>
    /// <param name="place">A surface, or what takes things.</param>
    /// <param name="under">All that it is held before.</param>
    /// <param name="lower">So far below it the place is.</param>
    private bool IsBehindSomebody(Component? place, IBlocker[] under, float lower = 0)
    {
        // Whoever is put behind somebody is tall enough to be seen.
        if (place == null || Get<IWearer>() is not null) return false;

        var (furniture, order) = (place.FindOutermostGroup(), ComponentExtensions.GetOrderByY(GetLowestPoint - lower));
        return Array.Exists(under, one => one is Draggable somebody && somebody.Get<IWearer>() is not null && !somebody.IsChildOf(place)
            && somebody.FindOutermostGroup() is { } own && IsBefore(own) && ShareOfLookInSight(new Vector2(0, -lower), somebody.GetAllBelow<SpriteRenderer>()) < LeastBeside);

        bool IsBefore(SortingGroup own)
        {
            if (furniture is null) return own.SortingOrder > order;
            if (ReferenceEquals(own, furniture)) return false;
            return own.SortingLayer == furniture.SortingLayer ? own.IsInFront(furniture) : own.SortingLayer > furniture.SortingLayer;
        }
    }

    /// <summary>The pictures of furniture that are drawn over it, were it on a floor at this height.</summary>
    private List<SpriteRenderer> FindCovers()
    {
        if (draggableCollider.OrNull() is not { } outline) return [];

        var (bounds, order) = (outline.WorldBounds, ComponentExtensions.GetOrderByY(GetLowestPoint));
        return Stage.Current.Scenes.GetAll<SpriteRenderer>().FindAll(picture =>
            picture.WorldBounds.Overlaps(bounds) && IsFurnitureBefore(picture, picture.SortingLayer, picture.SortingOrder, order));
    }

    /// <summary>Where its furniture stands.</summary>
    private static float LevelOf(SpriteRenderer picture) => (picture.FindOutermostGroup()?.Transform ?? picture.Transform).Position.y;

    private static float ShareInSight(in Bounds bounds, List<SpriteRenderer> covers) => ShareInSight([.. PointsOn(bounds)], covers);

    private static float ShareInSight(List<Vector2> points, List<SpriteRenderer> covers) =>
        1 - (float)points.Count(point => covers.Exists(picture => picture.OpacityAt(point) > Opaque)) / points.Count;

    /// <summary>A plaster that lies aslant fills but a part of its box.</summary>
    /// <param name="away">So far from where it is now.</param>
    private float ShareOfLookInSight(Vector2 away, List<SpriteRenderer> covers)
    {
        if (draggableCollider.OrNull() is not { } outline) return 1;

        var (look, points) = (GetAllBelow<SpriteRenderer>(), PointsOn(outline.WorldBounds).ToList());
        var drawn = points.FindAll(point => look.Exists(picture => picture.OpacityAt(point) > Opaque));
        return ShareInSight((drawn.Count > 0 ? drawn : points).ConvertAll(point => point + away), covers);
    }

    private static IEnumerable<Vector2> PointsOn(Bounds bounds)
    {
        for (var i = 0; i < PointsASide * PointsASide; i++)
        {
            var share = new Vector2(i % PointsASide + 0.5f, i / PointsASide + 0.5f) / PointsASide;
            yield return (Vector2)bounds.Min + Vector2.Scale(bounds.Size, share);
        }
    }

    /// <summary>Is it part of something that can't be carried off, and drawn over what stands on a floor with this order?</summary>
    private static bool IsFurnitureBefore(Component thing, int layer, int outermost, int order)
    {
        if (thing.GetAbove<Draggable>() is not null) return false;
        if (thing.FindOutermostGroup() is { } group) (layer, outermost) = (group.SortingLayer, group.SortingOrder);
        return layer == SortingLayerExtensions.Interactive && outermost >= order; // a tie goes to either
    }
}
