using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>
/// Small people have their feet and hands so close together that a thing is over both at once. It goes to the one that is
/// free, and else to the nearer one.
/// </summary>
[SavedLast]
public class LeftOrRight : Component
{
    protected override void WhenCreated()
    {
        if (Get<CharacterBase>()?.socketData is not { } body) return;

        foreach (var (left, right) in new[] { (body.shoeLeft, body.shoeRight), (body.handLeft, body.handRight), (body.gloveLeft, body.gloveRight) })
        {
            if (left == null || right == null) continue;

            left.shouldReceiveSocketHandler += (thing, over, _) => !Beats(right!, left, thing, over);
            right.shouldReceiveSocketHandler += (thing, over, _) => !Beats(left, right, thing, over);
        }
    }

    private static bool Beats(Socket other, Socket asked, SocketHandlerBase thing, ZoneEventData? over)
    {
        if (over?.OverlapingColliders?.Contains(other.zone.OrNull()?.zoneCollider) != true || !other.CanReceive(thing, null, null, null)) return false;

        return other.IsFull != asked.IsFull ? asked.IsFull : WayTo(other) < WayTo(asked);

        float WayTo(Socket socket) => ((Vector2)(socket.Transform.Position - thing.Transform.Position)).Length;
    }
}
