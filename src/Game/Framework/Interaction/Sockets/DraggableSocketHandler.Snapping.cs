/*
 * Tracks the sockets that an item is held over, chooses one and makes the item lean towards it.
 * Enter, stay and exit lead to LeanTowardsNearest, which acts only when the choice kept in Meant
 * changes: it unlocks the snapper and, if the new socket permits, locks it to that socket's snap
 * point. The lean and the final place in the socket both rest on the offset that Snap works out
 * for each axis, unless an effect overrides the lean. Arrival sets snapDisabled, which stops new
 * leaning until a socket is left.
 */
using Framework.Utility;
using static Framework.Core.Sockets.Socket.ReceiveData;

namespace Framework.Core.Sockets;

/// <summary>Where the item sits in a socket, and how it leans there while it is still held.</summary>
public partial class DraggableSocketHandler
{
    /// <summary>The places that would take the item where it is held, in the order in which it came there.</summary>
    private readonly List<(Socket Socket, ZoneEventData Zone)> _welcoming = [];

    /// <summary>The item leans all the way; given the point it leans to.</summary>
    public event Action<Transform>? onSnappedToSocket;

    public event Action<Transform>? onUnsnappedFromSocket;

    /// <summary>The nearest of the places that the item is held over. It is shown there, and goes there when it is let go.</summary>
    internal Socket? Meant { get; private set; }

    /// <summary>The item's place within the socket: the given one, or else the one that holds it.</summary>
    public Vector2 GetSnappingOffset(Socket.ReceiveData data, Collider2D? receivingCollider, Socket? socketForOverridingSnappingOffset)
    {
        // This offset is counted from the snap point, so the point's place within the socket is
        // added: a point at (2, 1) and an offset of (0, 0.5) give (2, 1.5). The snap point must
        // not be null.
        var offset = FindOffsetFromSnapPoint(data, receivingCollider, socketForOverridingSnappingOffset);
        var socket = socketForOverridingSnappingOffset ?? CurrentSocket;
        return socket is null ? offset : offset + (Vector2)socket.Transform.WorldToLocal(data.snapTransform!.Position);
    }

    /// <summary>The collider of the socket that the item is over.</summary>
    public Collider2D? GetReceivingCollider(Socket socket, ZoneEventData zoneEventData)
    {
        // The first overlapped collider in the socket's own order wins, not the nearest. If none
        // matches, the zone's collider is the answer, and that may be null.
        foreach (var collider in socket.colliders)
        {
            if (zoneEventData.OverlapingColliders?.Contains(collider) == true) return collider;
        }

        return zoneEventData.Zone.OrNull()?.zoneCollider;
    }

    public bool HasSocketDistributor(Socket? socket) => socket.OrNull()?.zone.OrNull()?.Get<ZoneSocketDistributor>() is not null;

    /// <summary>
    /// Modes that leave an axis free, or only confine the item to a collider, cause no lean on that
    /// axis.
    /// </summary>
    public bool ShouldSnapOnEnter(SnapAxisMode snapMode) => snapMode is not (SnapAxisMode.None or SnapAxisMode.InsideCollider);

    public override void OnOverSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // While the item sits in a socket, only sockets that it merely hovers over are noted; the
        // others never enter the list.
        if (InSocket && !OnlyHoverAndDontReceive(socket)) return;

        _welcoming.Add((socket, zoneEventData));
        LeanTowardsNearest();
        base.OnOverSocketEnter(socket, zoneEventData, draggableEventData);
    }

    public override void OnOverSocketStay(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // The item moves between calls, so another socket may have become the nearest.
        LeanTowardsNearest();

        // Under a finger that only touches it, it stays where it is.
        if (draggable is { IsCarried: true }) snapper.Update();
        base.OnOverSocketStay(socket, zoneEventData, draggableEventData);
    }

    public override void OnOverSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // Runs backwards, so that RemoveAt shifts no entry that is still to be checked.
        for (var i = _welcoming.Count - 1; i >= 0; i--)
        {
            if (ReferenceEquals(_welcoming[i].Socket, socket)) _welcoming.RemoveAt(i);
        }

        // Meant must be forgotten along with the switch, because LeanTowardsNearest does nothing
        // while the choice stays the same, and a socket that is still under the item would get no
        // lean.
        if (snapDisabled) (snapDisabled, Meant) = (false, null);
        LeanTowardsNearest();
        base.OnOverSocketExit(socket, zoneEventData, draggableEventData);
    }

    private void LeanTowardsNearest()
    {
        var (nearest, zone) = FindNearest();
        if (ReferenceEquals(nearest, Meant)) return;

        // Set even if LeanTowards then declines, so a refusal is not tried again on each stay.
        Meant = nearest;
        snapper.Unlock();
        if (nearest is not null) LeanTowards(nearest, zone!);
    }

    /// <summary>A mouth that only bites at it does not count beside a hand that takes it.</summary>
    private (Socket? Socket, ZoneEventData? Zone) FindNearest()
    {
        (Socket? Socket, ZoneEventData? Zone) nearest = default;
        // Without a draggable, or while it is being let go, no socket is chosen, and a change to
        // none releases the lean.
        if (draggable is not { IsBeingLetGo: false }) return nearest;

        foreach (var (socket, zone) in _welcoming)
        {
            if (socket != null && (nearest.Socket is not { } other || IsRather(socket, zone, other, nearest.Zone!))) nearest = (socket, zone);
        }

        return nearest;

        // Distance decides only between two sockets of the same kind; otherwise the one that takes
        // the item wins, however far it is.
        bool IsRather(Socket one, ZoneEventData zone, Socket other, ZoneEventData otherZone) =>
            OnlyHoverAndDontReceive(one) is var isMouth && isMouth != OnlyHoverAndDontReceive(other) ? !isMouth : draggable!.IsNearerTo(zone.Zone, otherZone.Zone);
    }

    private void LeanTowards(Socket socket, ZoneEventData zoneEventData)
    {
        if (snapDisabled || HasSocketDistributor(socket)) return;

        var entry = GetTagData(socket);
        var offset = Vector2.Zero;
        // An override supplies the offset itself and skips the preview check, which otherwise
        // needs the consent of both item and socket.
        var isForced = entry is not null && GetEffectValue(entry, EffectModule.Type.SnapOverride, ref offset);
        if (!isForced && !(allowSnapPreview && socket.allowSnapPreview)) return;

        var data = socket.receiveData;
        snapper.snapX = ShouldSnapOnEnter(data.snapAxisX);
        snapper.snapY = ShouldSnapOnEnter(data.snapAxisY);
        if ((!snapper.snapX && !snapper.snapY) || data.snapTransform.OrNull() is not { } point) return;

        if (entry is not null) GetEffectValue(entry, EffectModule.Type.InstantSnap, ref snapper.nextSnapIsInstant);
        if (!isForced) offset = FindOffsetFromSnapPoint(data, GetReceivingCollider(socket, zoneEventData), socket);
        // Offsets run from the snap point to the item, while Lock is given the opposite direction.
        snapper.Lock(snapModules, point, null, -offset);
    }

    private void OnSnapped(SnapModule[] target, Transform anchor)
    {
        snappedToSocket?.Invoke();
        onSnappedToSocket?.Invoke(anchor);
        anchor.Get<Socket>()?.SendSnapPreviewTarget?.Invoke(Transform);
    }

    private void OnUnSnapped(SnapModule[] target, Transform anchor)
    {
        unsnappedFromSocket?.Invoke();
        onUnsnappedFromSocket?.Invoke(anchor);
    }

    private Vector2 FindOffsetFromSnapPoint(Socket.ReceiveData data, Collider2D? receiving, Socket? socket)
    {
        var bounds = this.GetPhysicsBounds(static collider => collider.GameObject.Layer != GameLayers.ObjectWithSelf);
        var present = (Vector2)(Transform.Position - data.snapTransform!.Position);
        var offset = new Vector2(
            Snap(0, data.snapAxisX, data.percentX, data.snapAxisOptionX, bounds, present, receiving, data),
            Snap(1, data.snapAxisY, data.percentY, data.snapAxisOptionY, bounds, present, receiving, data));
        // The override has the last word on both axes, but is asked only when a socket is given.
        return socket is not null && overrideSnappingOffset is not null ? overrideSnappingOffset(socket, offset) : offset;
    }

    /// <summary>One axis of the offset; 0 is x, 1 is y.</summary>
    private float Snap(int axis, SnapAxisMode mode, float percent, bool staysInside, in Bounds bounds, Vector2 present, Collider2D? receiving, Socket.ReceiveData data)
    {
        // Returns before snapOffset is added, so this axis keeps exactly its present distance.
        if (mode == SnapAxisMode.None) return Along(present, axis);

        var half = Along(bounds.extents, axis);
        var pivot = Along(Transform.Position - bounds.center, axis);
        // Each arm gives the place of the item's pivot, counted from the snap point. With half 1
        // and a centred pivot, AlignToSocket gives 1 at percent 0, so the low edge touches the
        // point, and -1 at percent 1. BaseToSocket sets the underside of the foot on the point: an
        // extent of 0.2 and an offset of -1 give 1.2. A mode that lacks its foot or collider falls
        // through to the present place.
        var place = mode switch
        {
            SnapAxisMode.PivotToSocket => 0,
            SnapAxisMode.BaseToSocket when draggable.OrNull()?.supportCollider.OrNull() is { } foot =>
                Along(foot.WorldBounds.extents, axis) - Along(foot.Offset, axis),
            SnapAxisMode.AlignToSocket => pivot - Maths.Lerp(-half, half, Math.Clamp(percent, 0, 1)),
            SnapAxisMode.AlignToCollider when receiving != null => pivot - Align(half, Along(receiving.WorldBounds.extents, axis), percent, staysInside),
            SnapAxisMode.InsideCollider when receiving is CircleCollider2D circle && circle != null => PutIntoCircle(axis, bounds, present, circle),
            SnapAxisMode.InsideCollider when receiving != null => PutInside(Along(present, axis), half, pivot, receiving!, data.snapTransform!, axis),
            _ => Along(present, axis),
        };
        if (receiving == null && mode is SnapAxisMode.AlignToCollider or SnapAxisMode.InsideCollider)
        {
            Log.Warning($"{GetType()} you are trying to snap a draggable to a null receiving collider!", this);
        }

        return place + Along(data.snapOffset, axis);
    }

    private static float Along(Vector2 v, int axis) => axis == 0 ? v.x : v.y;

    /// <summary>
    /// Snap subtracts the result, so signs are reversed: half 1, room 3 and percent 0 give -2,
    /// which puts the item's centre at +2. An item no larger than the collider keeps within it
    /// anyway; the two limits matter for larger ones, where half 3, room 1 and percent 0 turn 2
    /// into -2.
    /// </summary>
    private static float Align(float half, float room, float percent, bool staysInside)
    {
        var place = Maths.Lerp(room - half, half - room, Math.Clamp(1 - percent, 0, 1));
        if (!staysInside) return place;
        if (percent < 0.5f && room < place + half) return room - half;
        return percent > 0.5f && place - half < -room ? half - room : place;
    }

    /// <summary>
    /// The middle is where the pivot lies when the item's bounds are centred on the collider. An
    /// item that fits may stray from it by room - half: with middle 0, room 3 and half 1, a present
    /// 2.5 becomes 2, while 1.5 stays.
    /// </summary>
    private static float PutInside(float present, float half, float pivot, Collider2D receiving, Transform point, int axis)
    {
        var room = Along(receiving.WorldBounds.extents, axis);
        var middle = pivot + Along(receiving.WorldBounds.center - point.Position, axis);
        if (axis == 0 && half > room) return middle; // a large hat stands out on both sides alike
        if (present > middle + room - half) return middle + room - half;
        return present < middle + half - room ? middle + half - room : present;
    }

    /// <summary>Straight towards the middle until the item no longer stands out.</summary>
    private float PutIntoCircle(int axis, in Bounds bounds, Vector2 present, CircleCollider2D circle)
    {
        // Distance is measured from the snap point, and within the radius the item stays put.
        // Beyond it, the larger half of the bounds is taken off the radius: radius 5, extents 1
        // and 2 and a present place of (6, 8) give reach 3 and so (1.8, 2.4), plus the pivot's
        // distance from the centre. Both axes use the same distance, which keeps the direction.
        var radius = circle.WorldBounds.extents.x;
        var distance = present.Length;
        if (distance < radius) return Along(present, axis);

        var reach = MathF.Max(radius - MathF.Max(bounds.extents.x, bounds.extents.y), 0);
        return Along(present / distance, axis) * reach + Along(Transform.Position - bounds.center, axis);
    }
}
