using Framework.Utility;

namespace Framework.Core;

/// <summary>Where things appear that the player carries in from a certain room: usually beside the door to it.</summary>
public class RoomSpawnPoint : Component
{
    private static readonly List<RoomSpawnPoint> spawnPoints = [];

    /// <summary>The room behind the door.</summary>
    public Room? originalRoom;

    /// <summary>Things fall to the ground from here; else they stay.</summary>
    public bool beginFall = true;

    public FrameworkEventTransform ItemSpawned = new();

    public event Action<Draggable>? OnItemSpawned;

    /// <summary>Gives a thing to the first spawn point of its new room that is there for its old one.</summary>
    public static bool TryToSpawn(GoToSpawnPoint mark)
    {
        if (mark.spawnFromRoom.OrNull() is not { } from) return false;
        if (spawnPoints.Find(point => point.originalRoom.OrNull()?.RoomIdentifier == from.RoomIdentifier && point.IsInRoomOf(mark)) is not { } found) return false;

        found.Spawn(mark);
        return true;
    }

    public virtual void Spawn(GoToSpawnPoint mark)
    {
        mark.Transform.Position = Transform.Position;
        if (mark.Get<Draggable>() is not { } item) return;

        if (beginFall) item.BeginFall();
        OnItemSpawned?.Invoke(item);
        ItemSpawned?.Invoke(item.Transform);
    }

    protected override void WhenCreated() => spawnPoints.Add(this);

    protected override void WhenDestroyed() => spawnPoints.Remove(this);
}
