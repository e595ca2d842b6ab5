using Framework.Core.Managers;

namespace Content.Common;

/// <summary>Makes all rooms as new. A button that must be held calls it, so that no small hand does so by chance.</summary>
[SavedLast]
public class FreshStart : Behaviour
{
    public void ResetRooms()
    {
        if (ManagerRunner.FindManager<RoomManager>() is not { } rooms) return;

        rooms.ResetAllRooms();
        rooms.GoToMainMenu();
    }
}
