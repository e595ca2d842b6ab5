using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Lays things that come in together in a row towards the middle of the room, so that none hides another.</summary>
[SavedLast]
public class Doormat : Component
{
    private const float Step = 0.9f;
    private const int LengthOfRow = 6;

    private int _count;

    public void MakeRoomFor(Transform thing)
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is not { } room) return;

        var middle = (room.LeftLimit + room.RightLimit) / 2;
        thing.Position += new Vector3(_count++ % LengthOfRow * (thing.Position.x < middle ? Step : -Step), 0);
    }
}
