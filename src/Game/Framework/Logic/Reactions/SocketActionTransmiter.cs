/*
 * Passes a socket's events on to listeners wired here, once the first action among them has the
 * item as its target. It subscribes at the start and unsubscribes when destroyed, while Enabled
 * and the tags are checked anew at each event.
 */
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Actions;

/// <summary>Lets one action work on whatever a socket takes or lets go.</summary>
public sealed class SocketActionTransmiter : Behaviour
{
    public Socket? socket;

    /// <summary>When there are any, the socket must have one of them.</summary>
    public SocketTag[] tags = [];

    public FrameworkEvent OnSocketReceiving = new();
    public FrameworkEvent OnSocketReceived = new();
    public FrameworkEvent OnSocketRemoved = new();

    protected override void WhenStarted()
    {
        // Kept in the field, because Tell and WhenDestroyed use it later; another socket put there
        // after this would not be listened to.
        if (socket == null) socket = Get<Socket>();
        if (socket == null)
        {
            Log.Error($"{GetType().FullName} required socket missing from {Name}", this);
            return;
        }

        socket.onReceivingHandlerBase += TellReceiving;
        socket.onReceivedHandlerBase += TellReceived;
        socket.onRemovedHandlerBase += TellRemoved;
    }

    protected override void WhenDestroyed()
    {
        if (socket == null) return;

        socket.onReceivingHandlerBase -= TellReceiving;
        socket.onReceivedHandlerBase -= TellReceived;
        socket.onRemovedHandlerBase -= TellRemoved;
    }

    private void TellReceiving(Socket socket, SocketHandlerBase item, Socket.ReceiveData data) => Tell(OnSocketReceiving, item);

    private void TellReceived(Socket socket, SocketHandlerBase? item) => Tell(OnSocketReceived, item);

    private void TellRemoved(Socket socket, SocketHandlerBase? item) => Tell(OnSocketRemoved, item);

    private void Tell(FrameworkEvent wired, SocketHandlerBase? item)
    {
        // The target must be set before Invoke, as the action works on it. Without an item, a
        // matching tag or an action among the listeners, PointAt gives false and no listener is
        // called.
        if (Enabled && wired.PointAt(item, () => tags.Length == 0 || socket!.HasTag(tags))) wired.Invoke();
    }
}
