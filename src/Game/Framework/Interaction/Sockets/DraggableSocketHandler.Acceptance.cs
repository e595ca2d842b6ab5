/*
 * Decides whether a socket may take the item, in a row of tests that stops at the first refusal. A
 * matching tag entry is needed first, since its effects steer the later tests of fullness and
 * nearness. The colliders that count are then gathered once in a rented list, which the tests of
 * restrictions and distance share before the base class has the last word.
 */
using System.Runtime.InteropServices;
using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>Whether the item lets a socket take it.</summary>
public partial class DraggableSocketHandler
{
    public override bool OnlyHoverAndDontReceive(Socket socket) => HasTag(socket.tags) is { hoverOnly: true };

    public override bool ShouldBeReceivedBySocket(Socket socket, ZoneEventData? zoneData, DraggableEventData? draggableData)
    {
        if (FindEntry(socket, includeDisabled: false) is null) return false;

        var entry = GetTagData(socket)!;
        // The starting 0.5 passes both comparisons, so fullness does not matter here unless the
        // effect changes it. A value of 0 refuses a full socket, and 1 refuses one that is not
        // full.
        var full = 0.5f;
        GetEffectValue(entry, EffectModule.Type.IgnoreDetection, ref full);
        if ((full < 0.5f && socket.IsFull) || (full > 0.5f && !socket.IsFull)) return false;

        using var eligible = RentEligibleColliders(socket, zoneData?.OverlapingColliders);
        if (zoneData is not null && eligible.Items.Count == 0) return false;

        // They are for what a hand lets go: what comes home, or is put there by a designer, has been carried nowhere.
        if (zoneData is not null && socket.receivingRestrictions != 0 && !FitsAny(eligible.Items, socket.receivingRestrictions)) return false;
        if (!IsNearEnough(entry, socket, eligible.Items)) return false;

        return base.ShouldBeReceivedBySocket(socket, zoneData, draggableData);
    }

    /// <summary>The colliders through which the socket may take the item, of those it overlaps.</summary>
    public Collider2D[] GetEligibleColliders(Socket socket, Collider2D[] overlappingColliders)
    {
        using var eligible = RentEligibleColliders(socket, overlappingColliders);
        return [.. eligible.Items];
    }

    /// <summary>
    /// The caller owns the list and must dispose it. A null array of overlaps arrives as an empty
    /// span and gives an empty list.
    /// </summary>
    private static PooledList<Collider2D> RentEligibleColliders(Socket socket, ReadOnlySpan<Collider2D> overlapping)
    {
        var eligible = PooledList<Collider2D>.Rent();
        foreach (var collider in socket.colliders)
        {
            if (overlapping.Contains(collider)) eligible.Items.Add(collider);
        }

        // The zone's collider counts only for a socket that lists no colliders of its own.
        if (socket.colliders.Length == 0 && socket.zone.OrNull()?.zoneCollider is { } area && overlapping.Contains(area)) eligible.Items.Add(area);
        return eligible;
    }

    private bool FitsAny(List<Collider2D> colliders, Socket.ReceivingRestrictions restrictions)
    {
        foreach (var collider in colliders)
        {
            if (Fits(collider, restrictions)) return true;
        }

        return false;
    }

    /// <summary>
    /// Each restriction that is set must hold for this same collider. An item without a collider of
    /// its own is judged by its pivot alone. FitsInside compares only the sizes of the bounds: 2 by
    /// 1 fits into 3 by 1, but not into 1 by 3.
    /// </summary>
    private bool Fits(Collider2D collider, Socket.ReceivingRestrictions restrictions)
    {
        if (restrictions.HasFlag(Socket.ReceivingRestrictions.PivotIsInside) && !collider.Contains(Transform.Position)) return false;
        if (draggable.OrNull()?.draggableCollider.OrNull() is not { } own) return true;
        if (restrictions.HasFlag(Socket.ReceivingRestrictions.ItemIsInside) && !Physics2DExtensions.IsInsideCollider(own, collider)) return false;
        if (!restrictions.HasFlag(Socket.ReceivingRestrictions.FitsInside)) return true;

        var (room, size) = (collider.WorldBounds.Size, own.WorldBounds.Size);
        return room.x >= size.x && room.y >= size.y;
    }

    /// <summary>
    /// The effect gives a diameter: 3 searches a circle of radius 1.5 around the item's position
    /// plus the offset, and one eligible collider found there is enough. Without a snap point or
    /// this effect, distance refuses nothing.
    /// </summary>
    private bool IsNearEnough(TagData entry, Socket socket, List<Collider2D> eligible)
    {
        var across = 0f;
        if (socket.receiveData.snapTransform == null || !GetEffectValue(entry, EffectModule.Type.DetectionRadius, ref across)) return true;

        var offset = Vector2.Zero;
        GetEffectValue(entry, EffectModule.Type.DetectionOffset, ref offset);
        using var near = PooledList<Collider2D>.Rent();
        Stage.Current.Physics.OverlapCircle((Vector2)Transform.Position + offset, across / 2, QueryFilter.Plain, near.Items);
        return CollectionsMarshal.AsSpan(eligible).ContainsAny(CollectionsMarshal.AsSpan(near.Items));
    }
}
