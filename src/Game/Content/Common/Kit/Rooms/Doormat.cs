using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Lays things that come in together in a row, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.9f;
    private const int LengthOfRow = 6;

    /// <summary>The row leads away from it; without one, towards the middle of the room.</summary>
    public Transform? Door;

    private int _count;

    public void MakeRoomFor(Transform thing)
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room) return;

        var x = Transform.Position.x;
        var goesRight = Door.OrNull() is { } door ? door.Position.x < x : x < (room.LeftLimit + room.RightLimit) / 2;
        thing.Position += new Vector3(_count++ % LengthOfRow * (goesRight ? Step : -Step), 0);
    }
}
