using Framework.Core;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>A thing that is only held over places, as shampoo is over hair, means the nearest one: of two heads close together one foams.</summary>
[SavedLast, Needs(typeof(DraggableSocketHandler))]
public class MeansNearest : Component
{
    protected override void WhenCreated() => Get<DraggableSocketHandler>()!.shouldBeReceivedBySocket += IsMeant;

    private bool IsMeant(Socket socket, ZoneEventData? over, DraggableEventData? held)
    {
        var thing = Get<DraggableSocketHandler>()!;
        if (over?.OverlapingColliders is not { } areas || !thing.OnlyHoverAndDontReceive(socket)) return true;

        Vector2 place = thing.draggable!.draggableCollider!.WorldBounds.center;
        foreach (var area in areas)
        {
            if (area.OrNull()?.Get<Socket>() is { } other && thing.OnlyHoverAndDontReceive(other) && WayTo(other) < WayTo(socket)) return false;
        }

        return true;

        float WayTo(Socket one) => Vector2.Distance(place, one.zone!.zoneCollider!.WorldBounds.center);
    }
}
