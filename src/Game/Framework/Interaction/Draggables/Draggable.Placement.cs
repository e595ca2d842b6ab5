using Framework.Core.Sockets;
using Framework.Utility;
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Core;

/// <summary>Standing on surfaces.</summary>
public sealed partial class Draggable
{
    private const float PlacedVolume = 0.3f;
    private const float PlacedDropVolume = 0.2f;

    /// <summary>How far from the middle of somebody there is room for a thing, and how far from that for another one.</summary>
    private const float FirstBeside = 1.15f;

    private const float NextBeside = 0.8f;
    private const int PlacesBeside = 12;

    /// <summary>From the middle of one head to that of another that leaves the whole face free.</summary>
    private const float FacesApart = 1.25f;

    private const float FaceHeight = 1.2f;

    /// <summary>What is higher lies on furniture behind them.</summary>
    private const float FloorDepth = 0.5f;

    private bool _staysWhereMade;
    private Tween _glide;

    /// <summary>For a new thing that code has given its place, on a branch or in a nest: it hangs still and does not settle down.</summary>
    public void StayWhereMade()
    {
        _staysWhereMade = true;
        ComeToRest();
    }

    /// <summary>
    /// Sets the item down on what is below it, at once and without a sound, and makes that the place it belongs to. For
    /// things that have just been made; nothing happens where there is no surface.
    /// </summary>
    public void SettleDown()
    {
        if (_staysWhereMade || supportCollider.OrNull() is not { } foot || FindSurfaceBelow(foot) is not { } surface) return;

        ComeToRest();
        StepUp(surface);
        surface.HoldMe(GameObject);
        SetOriginalParent(surface);
        (initialLocalPosition, initialRotation) = (Transform.LocalPosition, Transform.Rotation);
    }

    /// <summary>A new thing is whole at once, and only seen to grow. What a room makes before it opens stands there.</summary>
    public void PopUp()
    {
        if (FindRoomManager() is { IsChangingRoom: false }) this.Emerge();
    }

    /// <summary>
    /// What somebody no longer wears or holds falls beside them, where nothing lies yet and no lap is in the way: before them
    /// it would look worn. Whoever lies in a bed drops it beside the pillow.
    /// </summary>
    internal void FallBeside(Component somebody)
    {
        var level = somebody.Get<Draggable>()?.GetLowestPoint ?? somebody.Transform.Position.y;
        if (somebody.Get<SocketHandlerBase>()?.CurrentSocket?.zone.OrNull() is { } seat) level = MathF.Min(level, seat.GetPhysicsBounds().Min.y);

        var taken = GameObject.Scene.GetAll<Draggable>().FindAll(other => !ReferenceEquals(other, this) && !other.IsInSocket && (other.IsFalling || other.Transform.Position.y < level + FloorDepth));
        var lies = MathF.Cos(float.DegreesToRadians(somebody.Transform.EulerAngles.z)) < 0.5f;
        StepAside((lies ? this : somebody).Transform.Position.x, lies ? 0 : FirstBeside, place => !taken.Exists(other => MathF.Abs(other.Transform.Position.x - place) < NextBeside / 2));
        BeginFall([.. lies ? FindBoardsOf(somebody) : FindFloors(level, 5, "L_FLOOR")]);
    }

    /// <summary>Those of the furniture that somebody is in. In the berth below, it might come down on a face.</summary>
    private IEnumerable<Collider2D> FindBoardsOf(Component somebody)
    {
        var furniture = somebody.FindOutermostGroup();
        return CastForFloors(10, "L_FLOOR").Select(static floor => floor.Collider).Where(floor => ReferenceEquals(floor.FindOutermostGroup(), furniture));
    }

    /// <summary>
    /// Whoever finds a seat or a skateboard taken comes down before it, beside the one who has it, and where they hide nobody else's face.
    /// </summary>
    private void FallBefore(Draggable sitter)
    {
        var others = GameObject.Scene.GetAll<Draggable>().FindAll(other => !ReferenceEquals(other, this) && other.Get<IWearer>() is not null);
        // Friends who are let go together may still be on their way to their seats.
        foreach (var other in others) other.Get<DraggableSocketHandler>()?.ArriveAtOnce();

        var (floors, level) = (CastForFloors(10, "L_FLOOR"), sitter.GetLowestPoint);
        var chosen = floors.FindIndex(floor => floor.Point.y < level && HasRoomAside(floor)); // the top of a ramp is too narrow for two
        if (chosen < 0) chosen = floors.FindIndex(floor => floor.Point.y < level);
        BeginFall([.. floors.Take(chosen).Select(static floor => floor.Collider)]);

        bool HasRoomAside(CastHit floor)
        {
            if (floor.Collider.Get<PlacementCollider>()?.CanHoldCollider(supportCollider!) == false) return false;

            var (bounds, feet) = (floor.Collider.WorldBounds, floor.Point.y);
            var top = feet + GetHighestPoint - GetLowestPoint;
            var behind = others.FindAll(other => ReferenceEquals(other, sitter) || (other.GetHighestPoint > feet && other.GetHighestPoint - FaceHeight < top));
            return StepAside(Transform.Position.x, 0, place =>
                place > bounds.Min.x && place < bounds.Max.x && !behind.Exists(other => MathF.Abs(other.Transform.Position.x - place) < FacesApart));
        }
    }

    /// <summary>
    /// What no hand has put there glides off what it would hide on the same ground, to the nearest free place. On shelves and cushions only people
    /// do. They leave each other's faces free, or where there is no room for that, at least a part of each other.
    /// </summary>
    private void StepOffOthers(Component ground)
    {
        var isSomebody = Get<IWearer>() is not null;
        if (ground.Get<PlacementCollider>() is not { Ground.WorldBounds: var bounds } surface || (!isSomebody && !IsFloor(surface))) return;

        var place = Transform.Position.x;
        var others = surface.GetChildDraggables.Where(other => !ReferenceEquals(other, this) && other is { IsFalling: false, IsInHand: false })
            .Select(other => (Place: other.Transform.Position.x, Apart: isSomebody && other.Get<IWearer>() is not null ? FacesApart : NextBeside / 2))
            .OrderBy(other => MathF.Abs(other.Place - place)).ToList();
        var hidden = others.FindIndex(other => MathF.Abs(other.Place - place) < other.Apart);
        if (hidden < 0) return;

        // Whoever comes down on the left of somebody does not slip past them.
        var side = others[hidden].Place - place > NextBeside / 2 ? -1 : 1;
        var beside = MathF.Max(others[hidden].Apart, NextBeside) + StepBefore;
        if (!StepAside(others[hidden].Place, beside, to => IsFree(to, FacesApart), side)) StepAside(place, 0, to => IsFree(to, NextBeside / 2));

        bool IsFree(float to, float most) => to > bounds.Min.x && to < bounds.Max.x && PutInReach(to) == to
            && others.TrueForAll(other => MathF.Abs(other.Place - to) >= MathF.Min(other.Apart, most));
    }

    /// <summary>To the nearest free place in view, on the right or on the left.</summary>
    /// <param name="middle">From where.</param>
    /// <param name="first">How far at least.</param>
    /// <param name="isFree">Asked of each place.</param>
    /// <param name="side">Where it looks first: 1 for the right, -1 for the left.</param>
    /// <returns>Whether one is free.</returns>
    private bool StepAside(float middle, float first, Predicate<float> isFree, int side = 1)
    {
        var (before, free) = (Transform.Position, FindPlace());
        this.SetXPosition(free ?? middle + first);
        GlideFrom(before);
        return free is not null;

        float? FindPlace()
        {
            var view = ComponentExtensions.CalculateMainCameraBounds();
            var isSeen = middle > view.x && middle < view.Max.x;
            for (var i = 0; i < PlacesBeside; i++)
            {
                var aside = first + i / 2 * NextBeside;
                var place = middle + (i % 2 == 0 ? aside : -aside) * side;
                if (isSeen && (place < view.x + NextBeside || place > view.Max.x - NextBeside)) continue;
                if (isFree(place)) return place;
            }

            return null;
        }
    }

    private void PlaceOn(PlacementCollider surface)
    {
        ComeToRest();
        GlideUp(surface);
        surface.HoldMe(GameObject);
        surface.Get<ColliderMaterialEntity>()?.TriggerPlaced(Transform, this, PlacedVolume);
        PlayDropSound(surface.Transform, PlacedDropVolume, null, force: false);
        PlacedOnGround(surface);
        if (!IsConveyor(surface) || !CanFall || surface.Ground is not { } belt) return;

        StandOn(belt, Clearance);
        BeginFall();
    }

    /// <summary>
    /// What was saved in its fall, or dropped before its first frame, falls on to the surface it hangs on already, past beds and shelves. What
    /// a hand has let go over a surface is let go there anew.
    /// </summary>
    private bool FallOn()
    {
        if (!CanFall || !IsLoose || supportCollider.OrNull() is not { } foot || Transform.Parent?.Get<PlacementCollider>() is not { } goal) return false;
        if (TestPlaced(foot) is { } passed && (sortingGroup.OrNull() is { SortingOrder: >= OrderInHand } || (ReferenceEquals(passed, goal) && !IsFalling))) return false;

        var floors = CastForFloors(10, "L_FLOOR").ConvertAll(static floor => floor.Collider);
        BeginFall([.. floors.Take(floors.IndexOf(goal.Ground!))]);
        return true;
    }

    /// <summary>Comes to rest where it stands, or starts to fall when there is nothing under it.</summary>
    private void SetInitialPlacement()
    {
        if (Body is not { } body) return;

        if (GetAbove<PlacementCollider>(includeInactive: true) is not null)
        {
            if (supportCollider == null || TestPlaced(supportCollider!) is not { } surface || IsConveyor(surface)) return;

            StopBody(simulated: body.Simulated);

            // A save may have caught it between a hand and the ground, still in front of everything. What lies in a pile stays there.
            if (Transform.Parent?.Get<PlacementCollider>() is null) return;
            if (sortingGroup.OrNull() is { SortingOrder: >= OrderInHand }) ComeDown(Transform.Position);
        }
        else if (Transform.Parent?.GetAbove<Socket>(includeInactive: true) is not null)
        {
            body.Type = BodyType.Kinematic;
        }
        else if (!ignoreGravity && IsLoose)
        {
            BeginFall();
        }
    }

    /// <summary>An item on an area is never below its front edge.</summary>
    private void StepUp(PlacementCollider surface, float above = 0)
    {
        if (surface.Ground is { IsTrigger: false } edge && GetLowestPoint < edge.WorldBounds.Max.y) StandOn(edge, above);
    }

    private void GlideUp(PlacementCollider surface, float above = 0)
    {
        var before = Transform.Position;
        StepUp(surface, above);
        if (Transform.Position != before) GlideFrom(before);
    }

    /// <summary>It is where it belongs already; what is seen of it follows, with all that it wears or holds.</summary>
    internal void GlideFrom(Vector3 before) =>
        GlideFrom(this.GetPlace() with { M31 = before.x, M32 = before.y } * (Transform.DrawnShift ?? Matrix3x2.Identity));

    /// <inheritdoc cref="GlideFrom(Vector3)"/>
    /// <param name="seen">Where it was seen; also turned or of another size.</param>
    internal void GlideFrom(in Matrix3x2 seen)
    {
        _glide.Kill();
        if (!Matrix3x2.Invert(this.GetPlace(), out var toOwn)) return;

        var way = seen * toOwn;
        var grip = isInHand ? new System.Numerics.Vector2(-pointerDownOffset.x, -pointerDownOffset.y) : default;
        _glide = this.TweenNumber(1, 0, StraightenDuration, part => BeSeenAt(way, grip, part)).From(1);
    }

    private void BeSeenAt(in Matrix3x2 way, System.Numerics.Vector2 grip, float part) =>
        Transform.DrawnShift = part > 0 && Matrix3x2.Invert(this.GetPlace(), out var toOwn) ? toOwn * TakePart(way, grip, part) * this.GetPlace() : null;

    /// <summary>
    /// What lay on its side gets up in its full size, where a plain mixture of both places would shrink it on the way. It turns about
    /// the finger that took it, even if that lets go meanwhile.
    /// </summary>
    private static Matrix3x2 TakePart(in Matrix3x2 way, System.Numerics.Vector2 grip, float part)
    {
        var turn = way.GetDeterminant() > 0 ? MathF.Atan2(way.M12, way.M11) : 0;
        var size = way with { M31 = 0, M32 = 0 } * Matrix3x2.CreateRotation(-turn);
        var distance = System.Numerics.Vector2.Transform(grip, way) - grip;
        return Matrix3x2.CreateTranslation(-grip) * Matrix3x2.Lerp(Matrix3x2.Identity, size, part) * Matrix3x2.CreateRotation(turn * part)
            * Matrix3x2.CreateTranslation(grip + distance * part);
    }

    /// <summary>The surface it stands on already, or the next one down, onto which it is lowered.</summary>
    private PlacementCollider? FindSurfaceBelow(Collider2D foot)
    {
        if (TestPlaced(foot) is { } present) return present;

        using var hits = PooledList<CastHit>.Rent();
        Stage.Current.Physics.Cast(foot, Vector2.Down, Unlimited, SolidsFor(foot), hits.Items);
        foreach (var hit in hits.Items)
        {
            if (hit.Collider.Get<PlacementCollider>() is not { } surface || !surface.CanHoldCollider(foot)) continue;

            this.SetYPosition(Transform.Position.y - hit.Distance);
            return surface;
        }

        return null;
    }

    /// <summary>The surface on whose area the collider stands; of several, the front-most.</summary>
    private static PlacementCollider? TestPlaced(Collider2D collider)
    {
        PlacementCollider? best = null;
        using var hits = PooledList<CastHit>.Rent();
        var filter = new QueryFilter(Stage.Current.Physics.Layers.MaskOf(collider.GameObject.Layer));
        Stage.Current.Physics.Cast(collider, Vector2.Zero, 0, filter, hits.Items);
        foreach (var hit in hits.Items)
        {
            if (!hit.Collider.IsTrigger || hit.Collider.Get<PlacementCollider>() is not { } surface || !surface.CanHoldCollider(collider)) continue;
            if (best is null || IsInFront(surface, best)) best = surface;
        }

        return best;
    }

    /// <summary>Of two that lie flat on the ground, a carpet and the floor, the later one in the tree covers the other.</summary>
    private static bool IsInFront(PlacementCollider a, PlacementCollider b)
    {
        var (groupA, groupB) = (a.GetAbove<SortingGroup>(), b.GetAbove<SortingGroup>());
        if (groupA is null || groupB is null) return groupA is null && groupB is null ? a.Transform.ComesAfter(b.Transform) : groupB is null;
        return groupA.IsInFront(groupB);
    }
}
