using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>The surface of a seat, for teddies. It lies below the socket that people sit in.</summary>
[SavedLast, Needs(typeof(PlacementCollider))]
public class Cushion : Component
{
    private const float HalfFace = 0.5f;

    /// <summary>What reaches no higher above the middle of a mouth leaves the face to be seen.</summary>
    private const float Lips = 0.1f;

    protected override void WhenCreated()
    {
        if (GetAbove<Socket>(includeInactive: true) is { } seat) KeepClear(Get<PlacementCollider>()!, [seat]);
    }

    /// <summary>
    /// Whoever finds no place there comes down before it, and does not stand among those who sit. Nor does a toy that would hide a face:
    /// a grown-up has it on the lap, but a baby is small.
    /// </summary>
    internal static void KeepClear(PlacementCollider surface, List<Socket> seats)
    {
        surface.canHoldCollider += static foot => foot.Get<CharacterController>() is null;
        surface.canHoldCollider += foot => !seats.Exists(seat => WouldHideFace(foot, surface, seat));
    }

    private static bool WouldHideFace(Collider2D foot, PlacementCollider surface, Socket seat)
    {
        if (seat.FirstHeld()?.Get<CharacterController>() is not { state: CharacterState.Sitting } sitter || foot.GetAbove<Draggable>() is not { } thing) return false;
        if (sitter.socketData.mouth.OrNull()?.Transform.Position is not { } mouth) return false;

        var top = surface.Transform.Position.y + thing.GetHighestPoint - thing.GetLowestPoint;
        return top > mouth.y + Lips && MathF.Abs(foot.WorldBounds.center.x - mouth.x) < HalfFace;
    }
}
