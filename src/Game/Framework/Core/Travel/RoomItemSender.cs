using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Sends what its socket takes in to another room, where a <see cref="RoomItemReceiver"/> waits for it.</summary>
public sealed class RoomItemSender : RoomItemTransfer
{
    public string goToRoomName = "";

    /// <summary>Things leave as soon as they arrive; else when somebody calls <see cref="TranferItem"/>.</summary>
    public bool autoTransfer = true;

    /// <summary>Sends everything in the socket. Without a room to send it to, it stays.</summary>
    public void TranferItem()
    {
        if (socket.OrNull() is not { } from || roomManager?.CurrentRoom is not { } room) return;
        if (!room.RoomSaver.CanMoveTo(goToRoomName))
        {
            Log.Warning($"{GetType()} on {Name} cannot send anything to \"{goToRoomName}\".", this);
            return;
        }

        for (var i = from.Count - 1; i >= 0; i--)
        {
            // One that goes may take others with it.
            if (i >= from.Count || from.elements[i].OrNull() is not { } handler || !from.TryToRemove(handler, drop: false, supressErrors: true)) continue;

            handler.LeaveTrace();

            // In its own size, however large its holder is drawn or has made it.
            handler.Transform.SetParent(null);
            handler.Transform.LocalScale = Vector3.One;
            var mark = handler.GameObject.Add<RoomItemTransferTagHolder>();
            (mark.originalRoomName, mark.goToRoomName) = (room.Name, goToRoomName);
            room.RoomSaver.MoveGameObjectToRoom(handler.GameObject, goToRoomName);
        }
    }

    public void Socket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (autoTransfer) TranferItem();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (socket != null) socket.onReceivedHandlerBase += Socket_onReceivedHandlerBase;
    }

    protected override void WhenDestroyed()
    {
        if (socket != null) socket.onReceivedHandlerBase -= Socket_onReceivedHandlerBase;
    }
}
