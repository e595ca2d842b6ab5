namespace Framework.Core;

/// <summary>Hands out what was sent from a socket in another room.</summary>
public class RoomTransferHandler : RoomArrivalHandler<RoomItemTransferTagHolder>
{
    protected override int Priority => RoomSpawningPriorities.TRASFER_PRIORITY;

    protected override bool TryToSpawn(RoomItemTransferTagHolder mark) => RoomItemReceiver.TryToSpawn(mark);
}
