using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Something that stands where it is. The lower its feet, the further in front it is drawn.</summary>
[SavedLast, RunOrder(-1), Needs(typeof(SortingGroup)), Needs(typeof(FlatLightReceiver))]
public class Furniture : Component
{
    /// <summary>A surface so near the height of a seat is the seat's own.</summary>
    private const float SeatHeight = 0.35f;

    protected override void WhenCreated()
    {
        var group = Get<SortingGroup>()!;
        group.SetInteractiveSortingLayer();
        group.SortingOrder = ComponentExtensions.GetOrderByY(Transform.Position.y);
        KeepSeatsClear();
    }

    private void KeepSeatsClear()
    {
        var seats = GetAllBelow<Socket>(includeInactive: true).FindAll(IsSeat);
        if (seats.Count == 0) return;

        foreach (var surface in GetAllBelow<PlacementCollider>(includeInactive: true))
        {
            var own = seats.FindAll(seat => MathF.Abs(seat.Transform.Position.y - surface.Transform.Position.y) < SeatHeight);
            if (own.Count > 0) Cushion.KeepClear(surface, own);
        }
    }

    /// <summary>To sit or to sleep, and not on something that lies there for now.</summary>
    private static bool IsSeat(Socket socket) =>
        (socket.HasTag("area_character_sitting", exactComparison: false) || socket.HasTag("area_character_sleeping", exactComparison: false))
        && socket.GetAbove<Draggable>(includeInactive: true) is null;
}
