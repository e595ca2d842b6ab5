using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>Whether the item lets a socket take it.</summary>
public partial class DraggableSocketHandler
{
    public override bool OnlyHoverAndDontReceive(Socket socket) => HasTag(socket.tags) is { hoverOnly: true };

    public override bool ShouldBeReceivedBySocket(Socket socket, ZoneEventData? zoneData, DraggableEventData? draggableData)
    {
        if (!Array.Exists(tagData ?? [], entry => entry.enabled && socket.HasTag(entry.tag))) return false;

        var entry = GetTagData(socket)!;
        var full = 0.5f;
        GetEffectValue(entry, EffectModule.Type.IgnoreDetection, ref full);
        if ((full < 0.5f && socket.IsFull) || (full > 0.5f && !socket.IsFull)) return false;

        var eligible = zoneData is null ? [] : GetEligibleColliders(socket, zoneData.OverlapingColliders ?? []);
        if (zoneData is not null && eligible.Length == 0) return false;
        if (socket.receivingRestrictions != 0 && !Array.Exists(eligible, collider => Fits(collider, socket.receivingRestrictions))) return false;
        if (!IsNearEnough(entry, socket, eligible)) return false;

        return base.ShouldBeReceivedBySocket(socket, zoneData, draggableData);
    }

    /// <summary>The colliders through which the socket may take the item, of those it overlaps.</summary>
    public Collider2D[] GetEligibleColliders(Socket socket, Collider2D[] overlappingColliders) => socket.colliders.Length > 0
        ? [.. socket.colliders.Where(overlappingColliders.Contains)]
        : [.. overlappingColliders.Where(collider => ReferenceEquals(collider, socket.zone.OrNull()?.zoneCollider))];

    private bool Fits(Collider2D collider, Socket.ReceivingRestrictions restrictions)
    {
        if (restrictions.HasFlag(Socket.ReceivingRestrictions.PivotIsInside) && !collider.Contains(Transform.Position)) return false;
        if (draggable.OrNull()?.draggableCollider.OrNull() is not { } own) return true;
        if (restrictions.HasFlag(Socket.ReceivingRestrictions.ItemIsInside) && !Physics2DExtensions.IsInsideCollider(own, collider)) return false;
        if (!restrictions.HasFlag(Socket.ReceivingRestrictions.FitsInside)) return true;

        var (room, size) = (collider.WorldBounds.Size, own.WorldBounds.Size);
        return room.x >= size.x && room.y >= size.y;
    }

    private bool IsNearEnough(TagData entry, Socket socket, Collider2D[] eligible)
    {
        var across = 0f;
        if (socket.receiveData.snapTransform == null || !GetEffectValue(entry, EffectModule.Type.DetectionRadius, ref across)) return true;

        var offset = Vector2.Zero;
        GetEffectValue(entry, EffectModule.Type.DetectionOffset, ref offset);
        var near = new List<Collider2D>();
        Stage.Current.Physics.OverlapCircle((Vector2)Transform.Position + offset, across / 2, QueryFilter.Plain, near);
        return Array.Exists(eligible, near.Contains);
    }
}
