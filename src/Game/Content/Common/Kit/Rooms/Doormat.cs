using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Lays things that come in beside each other, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.9f;

    /// <summary>As near as this, one thing may lie behind another.</summary>
    private static readonly Vector2 s_hidden = new(0.7f, 1.5f);

    /// <summary>In steps. Where the row is full, the next ones look out between two others.</summary>
    private static readonly float[] s_places = [0, 1, 2, 3, 4, 5, 0.5f, 1.5f, 2.5f, 3.5f, 4.5f];

    /// <summary>The row leads away from it; without one, towards the middle of the room.</summary>
    public Transform? Door;

    public void MakeRoomFor(Transform thing)
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room) return;

        var x = Transform.Position.x;
        var goesRight = Door.OrNull() is { } door ? door.Position.x < x : x < (room.LeftLimit + room.RightLimit) / 2;
        var step = new Vector3(goesRight ? Step : -Step, 0);
        var others = thing.GameObject.Scene.GetAll<Draggable>()
            .FindAll(other => !other.Transform.IsChildOf(thing) && StandsOrSits(other))
            .ConvertAll(other => (Way: other.Transform.Position - thing.Position, Height: other.GetCollider()?.WorldBounds.Size.y ?? 0));
        thing.Position += step * s_places.MinBy(place => others.Sum(other => Hides(other.Way - step * place, other.Height)));
    }

    /// <summary>What lies in a bag or is worn goes with its place.</summary>
    private static bool StandsOrSits(Draggable other) => other.Get<SocketHandlerBase>() is not { InSocket: true } || other.Get<IWearer>() is not null;

    /// <summary>
    /// Most on the very same place, and on the floor before it, where the thing may fall to. Where the whole row is full, the next one comes
    /// to where least is hidden, and rather before a teapot than before somebody.
    /// </summary>
    private static float Hides(Vector3 way, float height) =>
        way.y < -s_hidden.y ? 0 : height * MathF.Max(1 - MathF.Max(MathF.Abs(way.x) / s_hidden.x, way.y / MathF.Max(s_hidden.y, height)), 0);
}
