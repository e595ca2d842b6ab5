using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Lets in what was sent on its way with a mark that says where it comes from. The marks stay until the room is there, so that its
/// first view knows who has come along, and are taken off then.
/// </summary>
public abstract class RoomArrivalHandler<TMark> : RoomUnlinkedHandler where TMark : Component
{
    protected abstract int Priority { get; }

    public bool HandleUnlinked(GameObject thing, int identifier, bool fromThisGame)
    {
        if (thing.Get<TMark>() is not { } mark) return false;

        if (thing.Get<Rigidbody2D>() is { } body) body.Type = BodyType.Dynamic;
        if (TryToSpawn(mark)) return true;

        Log.Error($"{GetType()}## No spawn point for {thing}", thing);

        // The thing may be sent home now, where the mark would lead nowhere again.
        Destroy(mark);
        return false;
    }

    public void RoomManager_OnAfterRoomLoaded(Room room) => room.SaveScene?.LoopTrough<TMark>(static mark => Destroy(mark));

    /// <summary>Puts the thing where its mark leads; false when there is no such place.</summary>
    protected abstract bool TryToSpawn(TMark mark);

    protected override void RoomManager_OnRoomInitialized()
    {
        JoinChains(HandleUnlinked, Priority);
        roomManager!.OnRoomLoaded += RoomManager_OnAfterRoomLoaded;
    }
}
