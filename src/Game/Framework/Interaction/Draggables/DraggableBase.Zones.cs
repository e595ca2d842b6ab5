using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Looks for the zones under the item and tells them when it comes, stays, moves, goes and is let go.</summary>
public abstract partial class DraggableBase
{
    private const int NotResolved = -1;

    protected int layerMask = NotResolved;

    /// <summary>One record for each zone it is over, in the order it came there. Replaced, never changed, so that listeners may do as they like.</summary>
    protected ZoneEventData[] zones = [];

    /// <summary>One look around: first the zones it has come to, then those it has left, then all it is over.</summary>
    protected void SendZoneEvents(Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta, Draggable draggable)
    {
        if (!Enabled) return;

        var data = new DraggableEventData { draggable = draggable, worldPointerPosition = worldPosition, worldPointerDelta = delta };
        var (blockers, colliders) = GetBlockersUnderMe(worldPosition, pointerID, pointerIndex, isDrag, delta);
        var found = IBlockerExtensions.GetSortedBlockers<Zone>(blockers);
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
            zones = [.. zones.Where(kept => kept != record)];
        }

        foreach (var record in zones)
        {
            OnZoneStay(record, data);
            if (isDrag) OnZoneDrag(record, data);
        }
    }

    /// <summary>Everything touchable that it covers, or what the cast in its place finds, without the item and what hangs on it.</summary>
    protected (IBlocker[] Blockers, Collider2D[] Colliders) GetBlockersUnderMe(
        Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta)
    {
        if (layerMask == NotResolved) layerMask = FindLayerMask();
        var (blockers, colliders) = zoneCastOverride is not null
            ? zoneCastOverride(worldPosition, pointerID, pointerIndex, isDrag, delta, layerMask)
            : IBlockerExtensions.CastColliderForBlockers(draggableCollider, layerMask);

        // Before anything is sorted: a cup on a tray must not hide the zones below the tray.
        return (Array.FindAll(blockers, blocker => blocker is not Component thing || !thing.IsChildOf(this)), colliders);
    }

    protected int GetIndexInLastZones(Zone zone) => Array.FindIndex(zones, record => record.Zone != null && ReferenceEquals(record.Zone, zone));

    protected void OnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone!.OnDraggableEnter(zoneEventData, draggableEventData);
        onZoneEnter?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone!.OnDraggableExit(zoneEventData, draggableEventData);
        onZoneExit?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone!.OnDraggableStay(zoneEventData, draggableEventData);
        onZoneStay?.Invoke(zoneEventData, draggableEventData);
    }

    protected void OnZoneDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        zoneEventData.Zone!.OnDraggableDrag(zoneEventData, draggableEventData);
        onZoneDrag?.Invoke(zoneEventData, draggableEventData);
    }

    /// <summary>Here the item's own listeners come first.</summary>
    protected void OnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || zoneEventData.Zone == null) return;

        onZoneDrop?.Invoke(zoneEventData, draggableEventData);
        if (zoneEventData.Zone != null) zoneEventData.Zone!.OnDraggableDrop(zoneEventData, draggableEventData);
    }

    private static int FindLayerMask()
    {
        if (ManagerRunner.FindManagerRunner() is not { } runner) return LayerMask.Of(GameLayers.Zone);
        return runner.GetManager<InputManager>() is { } input ? input.raycastLayerMask : NotResolved;
    }
}
