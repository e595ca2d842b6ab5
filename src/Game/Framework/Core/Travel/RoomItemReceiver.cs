using Framework.Utility;

namespace Framework.Core;

/// <summary>Takes what a <see cref="RoomItemSender"/> in a certain room has sent here.</summary>
public sealed class RoomItemReceiver : RoomItemTransfer
{
    private static readonly List<RoomItemReceiver> spawnPoints = [];

    /// <summary>The name of the room whose things come out here.</summary>
    public string originalRoomName = "";

    public ReceiveBehaviour receiveBehaviour;

    /// <summary>A thing that was put here falls to the ground; else it stays.</summary>
    public bool beginFall = true;

    public FrameworkEventTransform ItemSpawned = new();

    public event Action<Draggable>? OnItemSpawned;

    /// <summary>Gives a thing to the first receiver of its new room that is there for its old one.</summary>
    public static bool TryToSpawn(RoomItemTransferTagHolder mark)
    {
        if (spawnPoints.Find(point => point.originalRoomName == mark.originalRoomName && point.IsInRoomOf(mark)) is not { } found) return false;

        found.Spawn(mark);
        return true;
    }

    public void Spawn(RoomItemTransferTagHolder mark)
    {
        var item = mark.Get<Draggable>();
        if (receiveBehaviour == ReceiveBehaviour.AddToSocket) PutIntoSocket(mark.GameObject);
        else if (receiveBehaviour == ReceiveBehaviour.SetPosition) PutHere(mark.Transform, item);
        if (item is null) return;

        OnItemSpawned?.Invoke(item);
        ItemSpawned?.Invoke(item.Transform);
    }

    protected override void WhenCreated() => spawnPoints.Add(this);

    protected override void WhenDestroyed() => spawnPoints.Remove(this);

    private void PutIntoSocket(GameObject thing)
    {
        if (socket != null) socket.TryToReceive(thing);
        else Log.Warning($"{GetType()} ReceiveBehaviour set to AddToSocket but no socket defined!", this);
    }

    private void PutHere(Transform thing, Draggable? item)
    {
        thing.Position = Transform.Position;
        if (!beginFall) return;

        if (item is not null) item.BeginFall();
        else Log.Warning($"{GetType()} beginFall checked but no draggable!", this);
    }
}

/// <summary>What a receiver does with a thing.</summary>
public enum ReceiveBehaviour
{
    SetPosition = 0,
    AddToSocket = 1,

    /// <summary>Only its listeners act.</summary>
    Nothing = 2,
}
