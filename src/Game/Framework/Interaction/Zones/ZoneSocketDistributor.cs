using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>Hands an item that is dropped over it to one of the sockets below it: a shelf with several places.</summary>
public sealed class ZoneSocketDistributor : Zone
{
    private const float Farthest = 100;

    public DistributeSettings distributeSettings;

    public enum DistributeSettings
    {
        Closest = 0,
        FirstFree = 1,
        Random = 2,
    }

    /// <summary>The places there were on the first frame.</summary>
    public Socket[] Sockets { get; private set; } = [];

    /// <summary>The item takes the nearest place; its own drop events stay silent.</summary>
    public override void OnDraggableDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled || Sockets.Length == 0 || draggableEventData.draggable.Get<SocketHandlerBase>() is not { } handler) return;

        if (handler.CurrentSocket is { } current && Sockets.Contains(current)) current.TryToRemove(handler, drop: false, supressErrors: false);
        switch (distributeSettings)
        {
            case DistributeSettings.FirstFree:
                PlaceInOrder(Sockets, asksFirst: true);
                break;
            case DistributeSettings.Random:
                var order = Sockets.ToArray();
                Dice.Shared.Shuffle(order);
                PlaceInOrder(order, asksFirst: false);
                break;
            default:
                PlaceClosest();
                break;
        }

        void PlaceInOrder(Socket[] order, bool asksFirst)
        {
            foreach (var socket in order)
            {
                if (asksFirst && !socket.CanReceive(handler, zoneEventData, draggableEventData, null)) continue;
                if (socket.TryToReceive(handler, zoneEventData, draggableEventData, null)) return;
            }
        }

        void PlaceClosest()
        {
            var candidates = Sockets.ToList();
            while (GetClosestSocket(draggableEventData.draggable, zoneEventData, draggableEventData, candidates) is { } closest)
            {
                if (closest.TryToReceive(handler, zoneEventData, draggableEventData, null)) return;

                candidates.Remove(closest);
            }
        }
    }

    /// <summary>The nearest that would take the item.</summary>
    public Socket? GetClosestSocket(Draggable draggable, ZoneEventData zoneEventData, DraggableEventData draggableEventData, List<Socket> socketsList)
    {
        if (draggable.Get<DraggableSocketHandler>() is not { } handler) return null;

        Socket? closest = null;
        var best = Farthest;
        foreach (var socket in socketsList)
        {
            if (!socket.CanReceive(handler, zoneEventData, draggableEventData, null)) continue;

            var distance = (socket.Transform.Position - draggable.Transform.Position).Length;
            if (distance < best) (closest, best) = (socket, distance);
        }

        return closest;
    }

    // Whoever sits there has pockets and hands of their own, which are no places of this zone.
    protected override void WhenStarted()
    {
        var carrier = GetAbove<Draggable>(includeInactive: true);
        Sockets = [.. GetAllBelow<Socket>(includeInactive: true).FindAll(socket => ReferenceEquals(socket.GetAbove<Draggable>(includeInactive: true), carrier))];
    }
}
