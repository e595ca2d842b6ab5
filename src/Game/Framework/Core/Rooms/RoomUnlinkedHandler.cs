using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Finds places for things that came into a room without one. It stands in a scene that is not saved and joins the chains
/// of the rooms once they are ready; lower priorities are asked first.
/// </summary>
[Saved]
public abstract class RoomUnlinkedHandler : Component
{
    [NotSaved]
    public ManagerRunner? managerRunner;

    protected RoomManager? roomManager;

    protected abstract void RoomManager_OnRoomInitialized();

    protected virtual void RoomManager_OnRoomLoaded(Room room)
    {
    }

    /// <summary>Has the rooms ask a listener, lower priorities first; without a condition all rooms.</summary>
    protected void JoinChains(
        Interogation<GameObject, int, bool>.InterogationDelegate listener, int priority, Func<Room, bool>? isMeant = null)
    {
        foreach (var room in roomManager!.Rooms)
        {
            if (room is not null && isMeant?.Invoke(room) != false) room.RoomSaver.handledUnlinked.AddListener(listener, priority);
        }
    }

    protected override void WhenCreated()
    {
        if (managerRunner == null)
        {
            Log.Error($"{GetType()} No manager runner refference set on {Name}! Items might be lost during room transition/respawn/room transfer.", this);
            return;
        }

        if (!managerRunner.FillManager(ref roomManager)) return;

        roomManager!.OnRoomsInitialized += RoomManager_OnRoomInitialized;
        roomManager.OnRoomLoaded += RoomManager_OnRoomLoaded;
    }
}

/// <summary>The order in which the handlers are asked.</summary>
public static class RoomSpawningPriorities
{
    public const int NAVIGATION_PRIORITY = 0;
    public const int TRASFER_PRIORITY = 1;
    public const int RESPAWN_PRIORITY = 2;
    public const int CLONES_PRIORITY = 3;
}
