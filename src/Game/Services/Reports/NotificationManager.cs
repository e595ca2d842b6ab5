/*
 * Listens for push tokens and messages, and asks for the permission to notify. Two paths meet
 * here: Initialize connects the push service, while WhenStarted waits for the manager runner and
 * then for the first loaded room. Only if that room is the main menu does RequestPermission
 * follow.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Services.Notification;

/// <summary>Asks once whether notifications may be shown, when the game begins in its main menu. Messages are only logged.</summary>
public class NotificationManager : BaseManager<NotificationManager>
{
    private RoomManager? _roomManager;
    private IPushMessages? _push;

    public override void Initialize()
    {
        base.Initialize();
        _push = Stage.Current.Outside.Push;
        _push.RegistersTokenByItself = false;
        _push.OnToken += OnTokenReceived;
        _push.OnMessage += OnMessageReceived;
        IsInitialized = true;
    }

    protected override void WhenStarted() => TaskManager.Instance!.WaitForManagerRunner().Then(() =>
    {
        _roomManager = ManagerRunner.FindManager<RoomManager>();
        _roomManager?.OnRoomLoaded += HandleRoomLoaded;
    });

    protected override void WhenDestroyed()
    {
        _push?.OnMessage -= OnMessageReceived;
        _push?.OnToken -= OnTokenReceived;
    }

    private void HandleRoomLoaded(Room room)
    {
        // Removed before the room is looked at, so only the first one counts: a game that opens
        // elsewhere does not ask when the main menu loads later.
        _roomManager!.OnRoomLoaded -= HandleRoomLoaded;
        if (room.RoomType == Room.RoomTypes.MainMenu) RequestPermission();
    }

    private void RequestPermission()
    {
        // ServicesManager calls Initialize only when push messaging is available. Without it _push
        // is still null, and this return keeps the request from using it.
        if (!IsInitialized) return;

        Log.Info(Tag + "Showing notification popup");
        if (ServicesManager.IsInternetConnectionAvailable) _push!.RequestPermission();
    }

    /// <summary>The token is a secret.</summary>
    private static void OnTokenReceived(string token) => Log.Info("Received Registration Token: ");

    private static void OnMessageReceived(string sender, string id)
    {
        Log.Info("Received a new message from: " + sender);
        Log.Info("Message ID: " + id);
    }
}
