using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Lays things that come in beside each other, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.9f;
    private const int LengthOfRow = 6;

    /// <summary>As near as this, one thing may lie behind another.</summary>
    private static readonly Vector2 s_hidden = new(0.7f, 1.5f);

    /// <summary>The row leads away from it; without one, towards the middle of the room.</summary>
    public Transform? Door;

    public void MakeRoomFor(Transform thing)
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room) return;

        var x = Transform.Position.x;
        var goesRight = Door.OrNull() is { } door ? door.Position.x < x : x < (room.LeftLimit + room.RightLimit) / 2;
        var step = new Vector3(goesRight ? Step : -Step, 0);
        var others = thing.GameObject.Scene.GetAll<Draggable>()
            .FindAll(other => !other.Transform.IsChildOf(thing) && other.Get<SocketHandlerBase>() is not { InSocket: true })
            .ConvertAll(other => other.Transform.Position - thing.Position);
        thing.Position += step * Enumerable.Range(0, LengthOfRow).MinBy(place => others.Sum(other => ShareHidden(other - step * place)));
    }

    /// <summary>
    /// 1 on the very same place, and on the floor before it, where the thing may fall to. Where the whole row is full, the next one comes
    /// to where least is hidden.
    /// </summary>
    private static float ShareHidden(Vector3 way) =>
        way.y < -s_hidden.y ? 0 : MathF.Max(1 - MathF.Max(MathF.Abs(way.x) / s_hidden.x, way.y / s_hidden.y), 0);
}
