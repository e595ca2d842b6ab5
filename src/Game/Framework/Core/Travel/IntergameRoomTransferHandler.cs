using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>
/// Holds something that travels between the games of the family. On each visit it shows what another room has made of it
/// since.
/// </summary>
public class IntergameRoomTransferHandler : Component
{
    public ShareableRoomTag? shareable;

    private RoomManager? _roomManager;

    public void RoomManager_OnRoomLoaded(Room room)
    {
        if (room.RoomSaver.LoadShareable(shareable!) is not { } loaded)
        {
            Log.Warning($"{GetType()} Could not load shareable!", this);
            return;
        }

        if (Transform.ChildCount > 0) Destroy(Transform.GetChild(0).GameObject);

        // From here on it stands in the room and is saved with it.
        loaded.Transform.SetParent(Transform);
        loaded.Transform.LocalPosition = Vector3.Zero;
    }

    protected override void WhenStarted()
    {
        if (shareable == null)
        {
            Log.Warning($"{GetType()} No shareable set! Can not transfer items on {this}", this);
            return;
        }

        if (ManagerRunner.FindManagerRunner()?.FillManager(ref _roomManager) == true) _roomManager!.OnRoomLoaded += RoomManager_OnRoomLoaded;
        if (GetBelow<Shareable>(includeInactive: true) is { } content) content.shareableTag = shareable;
    }

    protected override void WhenDestroyed()
    {
        if (_roomManager is not null) _roomManager.OnRoomLoaded -= RoomManager_OnRoomLoaded;
    }
}
