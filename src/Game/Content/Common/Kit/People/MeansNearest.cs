using Framework.Core;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>A thing that is only held over places, as shampoo is over hair, means the nearest one: of two heads close together one foams.</summary>
[SavedLast, Needs(typeof(DraggableSocketHandler))]
public class MeansNearest : Component
{
    /// <summary>Whether a thing is nearer to this place than to any other of its kind that it is held over.</summary>
    /// <param name="placeOf">Where that is to which an area belongs; null for one of another kind.</param>
    internal static bool IsMeant(Draggable thing, Vector2 place, Collider2D[] areas, Func<Collider2D, Vector2?> placeOf)
    {
        Vector2 middle = thing.draggableCollider!.WorldBounds.center;
        foreach (var area in areas)
        {
            if (area != null && placeOf(area) is { } other && Vector2.Distance(middle, other) < Vector2.Distance(middle, place)) return false;
        }

        return true;
    }

    protected override void WhenCreated()
    {
        var thing = Get<DraggableSocketHandler>()!;
        Func<Collider2D, Vector2?> placeOf = area => area.Get<Socket>() is { } other && thing.OnlyHoverAndDontReceive(other) ? MiddleOf(other) : null;
        thing.shouldBeReceivedBySocket += (socket, over, _) =>
            over?.OverlapingColliders is not { } areas || !thing.OnlyHoverAndDontReceive(socket) || IsMeant(thing.draggable!, MiddleOf(socket), areas, placeOf);
    }

    private static Vector2 MiddleOf(Socket socket) => socket.zone!.zoneCollider!.WorldBounds.center;
}
