using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Letting go: a tap, a drop into zones, a place on a surface, or a throw.</summary>
public sealed partial class Draggable
{
    private const float LeastThrow = 0.2f;
    private const float ThrowForce = 250;
    private const float MostThrowForce = 500;

    /// <summary>Those who stand before a seat have their feet so much lower than those who sit on it.</summary>
    private const float SeatHeight = 0.5f;

    /// <summary>Set while its zones are asked to take it: its own listeners hear of the release after them.</summary>
    private UpInputData? _untoldRelease;

    /// <summary>The finger has left it, and its zones are being told.</summary>
    internal bool IsBeingLetGo => _untoldRelease is not null;

    public override void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded)
    {
        if (!isInHand || (pointerID != _finger && !discarded)) return;

        if (!Enabled)
        {
            LetGoUnheard();
            return;
        }

        // After a long frame a finger may set off and lift at once: it has moved the item, and not yet brought it along.
        if (wasDragged && _isLeftBehind && !_wasHandedOver && !discarded) PointerHold(worldPosition, pointerID, pointerIndex);

        if (discarded) worldPosition = lastPointerPosition;
        var isTap = !wasDragged && (Time.Now - pointerDownTime < TapBias || InputManager.LiftedFinger == FingerWay.Rested);
        if (isTap && !tapCoolingDown.IsOnFor(pointerID)) Tap(worldPosition, pointerIndex);
        if (IsOnlyHandedOut) smoothedDelta = Vector2.Zero;
        _untoldRelease = new UpInputData(worldPosition, pointerIndex, isTap, discarded, this);
        if (wasDragged) LeaveZones(worldPosition, discarded || IsOnlyHandedOut);
        else ExitZones(new DraggableEventData { draggable = this, worldPointerPosition = worldPosition }); // a cookie that was only touched is not eaten on

        // Whoever took it may have sent it to another room.
        if (this == null) return;

        if (wasDragged && ignoreGravity) HoverInReach();
        TellRelease();
        isInHand = false;

        // Whoever took it may have put it away.
        if (!GameObject.IsActiveInHierarchy) return;
        if (isTap || _isUsedUp || ignoreGravity || Body is null || !shouldTryToDoPlacement.AllTrue(worldPosition, pointerIndex, discarded)) return;

        KeepInReach();
        ComeDown(worldPosition, pointerID, pointerIndex);
    }

    public void EndInputCoolingDown() => tapCoolingDown.End();

    /// <summary>
    /// The floors in front of a zone through which an item let go there falls: all at or above the zone's level but the
    /// farthest.
    /// </summary>
    public List<Collider2D> GetCollidersToIgnore(Zone zone, float distance, string layerName) =>
        FindFloors(zone.zoneCollider != null ? zone.GetPhysicsBounds().Min.y : zone.CalculateBoundsFromRenderers().y, distance, layerName);

    /// <summary>Those below the item that are no lower than a level, but for the farthest.</summary>
    private List<Collider2D> FindFloors(float level, float distance, string layerName)
    {
        var floors = CastForFloors(distance, layerName).Where(hit => hit.Point.y >= level).Select(static hit => hit.Collider).ToList();
        if (floors.Count > 0) floors.RemoveAt(floors.Count - 1);
        return floors;
    }

    /// <summary>Those below the item on which it would vanish behind somebody whom it was held before, or above. A belt brings it back into sight.</summary>
    private Collider2D[] FindFloorsBehind() =>
    [
        .. CastForFloors(10, "L_FLOOR").Where(floor => !IsConveyor(floor.Collider) && IsBehindSomebody(floor.Collider, GetLowestPoint - floor.Point.y))
            .Select(static floor => floor.Collider),
    ];

    /// <summary>The nearest first.</summary>
    private List<CastHit> CastForFloors(float distance, string layerName)
    {
        var hits = new List<CastHit>();
        if (Layers.Find(layerName) is { } layer)
        {
            // A surface that is too short to roll on is a floor all the same.
            var mask = layer == GameLayers.Floor ? LayerMask.Of(layer, GameLayers.NoRolling) : LayerMask.Of(layer);
            Stage.Current.Physics.CastBox(
                supportCollider!.Transform.Position, new Vector2(0.5f, 0.5f), 0, Vector2.Down, distance, mask, hits);

            // Its own deck is a floor for others.
            hits.RemoveAll(hit => hit.Collider.Transform.IsChildOf(Transform));
        }

        return hits;
    }

    /// <summary>
    /// Ends what no file remembers. It leaves the zones it is over, into which a finger that goes on brings it again. And if
    /// the zone it was dropped into sends it away at once, it still hears that it is let go.
    /// </summary>
    internal void EndTouch()
    {
        if (zones.Length > 0) ExitZones(new DraggableEventData { draggable = this, worldPointerPosition = lastPointerPosition });
        TellRelease();
    }

    /// <summary>
    /// People are tall. What stands on a shelf behind them does not keep them off the floor, but what lies at their feet does,
    /// and whoever has taken the seat over which they are held.
    /// </summary>
    private bool IsInTheWay(Draggable thing) => thing.draggableCollider.OrNull()?.Contains(supportCollider!.WorldBounds.center) == true || HasTakenSeat(thing);

    private bool HasTakenSeat(Draggable thing) =>
        thing.IsInSocket && thing.Get<IWearer>() is not null && Get<IWearer>() is not null && thing.GetLowestPoint < GetLowestPoint + SeatHeight;

    /// <summary>
    /// It stays on the surface over which the finger leaves it. It falls where there is none, where something lies in the way, and where
    /// it would not be seen to stand there.
    /// </summary>
    private void ComeDown(Vector2 worldPosition, int pointerID = 0, int pointerIndex = 0)
    {
        var (blockers, _) = GetBlockersUnderMe(worldPosition, pointerID, pointerIndex, isDrag: false, Vector2.Zero);
        var under = IBlockerExtensions.GetSortedBlockers<Draggable>(blockers);
        if (Get<IWearer>() is not null) under = Array.FindAll(under, IsInTheWay);
        var surface = TestPlaced(supportCollider!);
        if (surface is not null && under.Length == 0 && StaysInSightOn(surface))
        {
            PlaceOn(surface);
            return;
        }

        // From below the front edge of a board it would miss that.
        if (surface is not null) GlideUp(surface, Clearance);
        Throw(under);
    }

    private void TellRelease()
    {
        if (_untoldRelease is not { } release) return;

        _untoldRelease = null;
        OnPointerUp(release.worldPosition, release.pointerIndex, release.isTap, release.discarded);
    }

    /// <summary>Switched off in the hand, it stays where it is, to be found there by the next finger.</summary>
    private void LetGoUnheard()
    {
        isInHand = false;
        if (wasDragged && !_isUsedUp && Body is { } body) body.Simulated = true;
    }

    private void Tap(Vector2 worldPosition, int pointerIndex)
    {
        pointerTap?.Invoke();
        tapCoolingDown.Start(inputCoolDown, _finger);
        OnPointerTap(worldPosition, pointerIndex);
    }

    private void LeaveZones(Vector2 worldPosition, bool discarded)
    {
        if (Body is { } body && !_isUsedUp) body.Simulated = true;
        if (sortingGroup != null) sortingGroup.SetInteractiveSortingLayer();
        HandlePositionLockUp();
        TransformScale(1, StraightenDuration, 0, null, null);

        var data = new DraggableEventData { draggable = this, worldPointerPosition = worldPosition };
        var left = ExitZones(data);
        if (discarded) return;

        var (under, _) = GetBlockersUnderMe(worldPosition, _finger, 0, isDrag: false, Vector2.Zero);
        foreach (var record in NearestFirst(left))
        {
            if (this != null && GameObject.IsActiveInHierarchy && (IsSeenIn(record.Zone) || !IsBehindSomebody(record.Zone, under))) OnZoneDrop(record, data);
        }
    }

    /// <summary>A shirt that was shown on somebody goes there, whoever stands before them.</summary>
    private bool IsSeenIn(Zone? zone) => zone != null && ReferenceEquals(Get<DraggableSocketHandler>()?.SeenIn.OrNull()?.zone, zone);

    /// <summary>Returns those it was over.</summary>
    private ZoneEventData[] ExitZones(DraggableEventData data)
    {
        var left = zones;
        zones = [];
        foreach (var record in left) OnZoneExit(record, data);
        return left;
    }

    /// <summary>No floor catches what does not fall. Let go over the open drawer, it would stay below the view.</summary>
    private void HoverInReach()
    {
        KeepInReach();
        if (GetCurrentRoom is not { } room) return;

        // Tall windows show more of the sky than others do. Upstairs is a view of its own.
        var (bounds, isUpstairs) = (this.GetPhysicsBounds(), ComponentExtensions.CalculateMainCameraBounds().y > room.UpperLimit / 2);
        if (bounds.Min.y < room.LowerLimit) this.SetYPosition(Transform.Position.y + room.LowerLimit - bounds.Min.y);
        else if (bounds.Max.y > room.UpperLimit && !isUpstairs) this.SetYPosition(Transform.Position.y + room.UpperLimit - bounds.Max.y);
    }

    /// <summary>Only upward flicks throw; anything else drops.</summary>
    private void Throw(Draggable[] under)
    {
        var body = Body!;
        body.Type = BodyType.Dynamic;
        body.Velocity = Vector2.Zero;
        var strength = smoothedDelta.Length;
        if (strength > LeastThrow && smoothedDelta.y > 0)
        {
            body.AddForce(smoothedDelta / strength * Math.Clamp(strength * ThrowForce, 0, MostThrowForce));
            smoothedDelta = Vector2.Zero;
        }

        DroppedInAir();
        if (Array.Find(under, HasTakenSeat) is { } sitter) FallBefore(sitter);
        else if (FindFloorsBehind() is { Length: > 0 } behind) BeginFall(behind);
        else if (under.Length == 0) BeginFall();
        else if (under[0].Get<Zone>() is { } zone) BeginFall([.. GetCollidersToIgnore(zone, 10, "L_FLOOR")]);
        else if (under[0].draggableCollider.OrNull() is { } touched) BeginFall([touched]);
        ComesByItself = IsLeftWhereHandedOut;
    }
}
