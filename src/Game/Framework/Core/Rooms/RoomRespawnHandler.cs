using System.Collections;
using Framework.Core.Clones;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Sends things that belong to a room back to their places in it, and has eaten food go on waiting where the last visit
/// ended.
/// </summary>
public sealed class RoomRespawnHandler : RoomUnlinkedHandler
{
    protected override void RoomManager_OnRoomInitialized() => JoinChains(HandleThisRoomUnlinkedObjects, RoomSpawningPriorities.RESPAWN_PRIORITY);

    protected override void RoomManager_OnRoomLoaded(Room room)
    {
        if (room.SaveScene is not { } scene) return;

        foreach (var draggable in scene.FindComponents<Draggable>(includeInactive: true))
        {
            if (draggable.IsForgotten)
            {
                // Far from home, several may have been lost in the same place.
                draggable.ComesByItself = true;
                draggable.TryToRespawn();
            }
            else if (!draggable.GameObject.IsActive)
            {
                draggable.CheckIfShouldRespawn();
            }
        }
    }

    private static IEnumerator WaitEndFrame(Draggable draggable)
    {
        yield return Wait.FrameEnd;

        if (draggable != null) draggable.TryToRespawn();
    }

    private bool HandleThisRoomUnlinkedObjects(GameObject thing, int identifier, bool fromThisGame)
    {
        if (thing.Get<Draggable>() is not { } draggable || draggable.Get<CloneRespawnDummy>() is not null) return fromThisGame;

        if (ManagerRunner.FindManagerRunner() is { } runner) runner.StartRoutine(WaitEndFrame(draggable));
        else Log.Warning($"{GetType()}No manager runner!", this);
        return fromThisGame;
    }
}
