using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Looks for the zones under the item and tells them when it comes, stays, moves, goes and is let go.</summary>
public abstract partial class DraggableBase
{
    private const int NotResolved = -1;

    protected int layerMask = NotResolved;

    /// <summary>One record for each zone it is over, in the order it came there. Replaced, never changed, so that listeners may do as they like.</summary>
    protected ZoneEventData[] zones = [];

    // The last look around. Mostly the next one finds the same, and needs nothing new.
    private BlockerHits _hits;
    private IBlocker[]? _foreign;
    private Zone[]? _visibleZones;
    private DraggableEventData? _step;

    /// <summary>Somebody's mouth, hand or head would take it, or it does something to them.</summary>
    internal bool IsHeldToSomebody
    {
        get
        {
            foreach (var record in zones)
            {
                if (record.Zone.OrNull() is not { } place || place.GetAbove<IWearer>() is null) continue;
                if ((this is Draggable item && place.Get<Socket>()?.IsAwaiting(item) == true) || Get<IMeantForPeople>()?.IsMeantFor(place) == true) return true;
            }

            return false;
        }
    }

    /// <summary>One look around: first the zones it has come to, then those it has left, then all it is over.</summary>
    protected void SendZoneEvents(Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta, Draggable draggable)
    {
        if (!Enabled) return;

        var data = _step ??= new DraggableEventData();
        (data.draggable, data.worldPointerPosition, data.worldPointerDelta) = (draggable, worldPosition, delta);
        var (blockers, colliders) = GetBlockersUnderMe(worldPosition, pointerID, pointerIndex, isDrag, delta);
        var found = _visibleZones = IBlockerExtensions.GetSortedBlockers(blockers, _visibleZones);
        var before = zones;
        foreach (var zone in found)
        {
            if (GetIndexInLastZones(zone) is >= 0 and var known)
            {
                zones[known].OverlapingColliders = colliders;
                continue;
            }

            var record = new ZoneEventData
            {
                Zone = zone,
                EnterTime = Time.Now,
                EnterDraggableRotation = Transform.Rotation,
                EnterDraggableWorldPosition = Transform.Position,
                OverlapingColliders = colliders,
            };
            OnZoneEnter(record, data);
            zones = zones.Add(record);
        }

        for (var i = before.Length - 1; i >= 0; i--)
        {
            var record = before[i];
            if (record.Zone == null || found.Contains(record.Zone) || !zones.Contains(record)) continue;

            OnZoneExit(record, data);
            Forget(record);
        }

        foreach (var record in zones)
        {
            OnZoneStay(record, data);
            if (isDrag) OnZoneDrag(record, data);
        }
    }

    /// <summary>Everything touchable that it covers, or what the cast in its place finds, without the item and what hangs on it.</summary>
    protected BlockerHits GetBlockersUnderMe(
        Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta)
    {
        if (layerMask == NotResolved) layerMask = FindLayerMask();
        _hits = zoneCastOverride is not null
            ? zoneCastOverride(worldPosition, pointerID, pointerIndex, isDrag, delta, layerMask)
            : IBlockerExtensions.CastColliderForBlockers(draggableCollider, layerMask, _hits);

        // Before anything is sorted: a cup on a tray must not hide the zones below the tray.
        using var foreign = PooledList<IBlocker>.Rent();
        foreach (var blocker in _hits.Blockers)
        {
            if (blocker is not Component thing || !thing.IsChildOf(this)) foreign.Items.Add(blocker);
        }

        return (_foreign = foreign.ToArray(_foreign), _hits.Colliders);
    }

    /// <summary>
    /// What it is held right over comes before what it only reaches into, whichever it came to first; and of two that it is right over, a bag
    /// on a table, the one in front.
    /// </summary>
    protected IEnumerable<ZoneEventData> NearestFirst(ZoneEventData[] over) =>
        over.Length < 2 || !IsOfferedByPlace ? over : over.OrderBy(record => RankOf(record.Zone)).ToArray();

    /// <summary>Whether it would be offered to one zone before another that it came to first, were it let go now.</summary>
    internal bool IsNearerTo(Zone? one, Zone? other) => IsOfferedByPlace && RankOf(one).CompareTo(RankOf(other)) < 0;

    /// <summary>Some look with their tip or with the finger, and are right over all that they find.</summary>
    private bool IsOfferedByPlace => zoneCastOverride is null && draggableCollider != null;

    private (float Distance, int Depth) RankOf(Zone? zone)
    {
        if (zone.OrNull()?.zoneCollider.OrNull()?.WorldBounds is not { } area) return default;

        Vector2 middle = draggableCollider!.WorldBounds.center;
        var distance = Vector2.Distance(middle, Vector2.Max(area.Min, Vector2.Min(area.Max, middle)));
        return (distance, distance == 0 ? Array.IndexOf(_visibleZones ?? [], zone) : 0);
    }

    protected int GetIndexInLastZones(Zone zone)
    {
        for (var i = 0; i < zones.Length; i++)
        {
            if (zones[i].Zone != null && ReferenceEquals(zones[i].Zone, zone)) return i;
        }

        return -1;
    }

    protected void OnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone.OnDraggableEnter(zoneEventData, draggableEventData);
        onZoneEnter?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone.OnDraggableExit(zoneEventData, draggableEventData);
        onZoneExit?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone.OnDraggableStay(zoneEventData, draggableEventData);
        onZoneStay?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone.OnDraggableDrag(zoneEventData, draggableEventData);
        onZoneDrag?.Invoke(zoneEventData, draggableEventData);
    }

    /// <summary>Here the item's own listeners come first.</summary>
    protected void OnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        onZoneDrop?.Invoke(zoneEventData, draggableEventData);
        if (zoneEventData.Zone != null) zoneEventData.Zone.OnDraggableDrop(zoneEventData, draggableEventData);
    }

    private void Forget(ZoneEventData record)
    {
        if (Array.IndexOf(zones, record) is >= 0 and var index) zones = [.. zones.AsSpan(0, index), .. zones.AsSpan(index + 1)];
    }

    private static int FindLayerMask()
    {
        if (ManagerRunner.FindManagerRunner() is not { } runner) return LayerMask.Of(GameLayers.Zone);
        return runner.GetManager<InputManager>() is { } input ? input.raycastLayerMask : NotResolved;
    }
}
