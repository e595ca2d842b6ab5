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
    private const float Cushion = 0.35f;

    private const float HalfFace = 0.5f;

    /// <summary>What reaches no higher above the middle of a mouth leaves the face to be seen.</summary>
    private const float Lips = 0.1f;

    protected override void WhenCreated()
    {
        var group = Get<SortingGroup>()!;
        group.SetInteractiveSortingLayer();
        group.SortingOrder = ComponentExtensions.GetOrderByY(Transform.Position.y);
        KeepSeatsClear();
    }

    /// <summary>
    /// Whoever finds no place there comes down before it, and does not stand among those who sit. Nor does a toy that would hide a face:
    /// a grown-up has it on the lap, but a baby is small.
    /// </summary>
    private void KeepSeatsClear()
    {
        var seats = GetAllBelow<Socket>(includeInactive: true).FindAll(IsSeat);
        if (seats.Count == 0) return;

        foreach (var surface in GetAllBelow<PlacementCollider>(includeInactive: true))
        {
            var own = seats.FindAll(seat => MathF.Abs(seat.Transform.Position.y - surface.Transform.Position.y) < Cushion);
            if (own.Count == 0) continue;

            surface.canHoldCollider += IsNobodysFoot;
            surface.canHoldCollider += foot => !own.Exists(seat => WouldHideFace(foot, surface, seat));
        }
    }

    /// <summary>To sit or to sleep, and not on something that lies there for now.</summary>
    private static bool IsSeat(Socket socket) =>
        (socket.HasTag("area_character_sitting", exactComparison: false) || socket.HasTag("area_character_sleeping", exactComparison: false))
        && socket.GetAbove<Draggable>(includeInactive: true) is null;

    private static bool WouldHideFace(Collider2D foot, PlacementCollider surface, Socket seat)
    {
        if (seat.FirstHeld()?.Get<CharacterController>() is not { state: CharacterState.Sitting } sitter || foot.GetAbove<Draggable>() is not { } thing) return false;
        if (sitter.socketData.mouth.OrNull()?.Transform.Position is not { } mouth) return false;

        var top = surface.Transform.Position.y + thing.GetHighestPoint - thing.GetLowestPoint;
        return top > mouth.y + Lips && MathF.Abs(foot.WorldBounds.center.x - mouth.x) < HalfFace;
    }

    private static bool IsNobodysFoot(Collider2D foot) => foot.Get<CharacterController>() is null;
}
