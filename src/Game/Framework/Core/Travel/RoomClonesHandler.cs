using Framework.Core.Clones;

namespace Framework.Core;

/// <summary>Puts what an older copy of a character had in its hands in front of the player, at the entrance.</summary>
public sealed class RoomClonesHandler : RoomUnlinkedHandler
{
    public bool HandleThisRoomUnlinkedObjects(GameObject thing, int identifier, bool fromThisGame)
    {
        if (thing.Get<Draggable>() is null || thing.Get<CloneRespawnDummy>() is not { } mark) return false;

        Destroy(mark);
        thing.Transform.Position = new Vector3(roomManager!.StartOfView, 0);
        return true;
    }

    protected override void RoomManager_OnRoomInitialized() =>
        JoinChains(HandleThisRoomUnlinkedObjects, RoomSpawningPriorities.CLONES_PRIORITY, static room => room.RoomType == Room.RoomTypes.Entrance);
}
