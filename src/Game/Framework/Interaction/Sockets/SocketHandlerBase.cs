using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>
/// The side of a thing that sockets deal with: which one holds it, what it allows, and everything it hears about its life
/// with sockets. The socket drives it; it never looks for sockets itself.
/// </summary>
public abstract class SocketHandlerBase : Behaviour
{
    /// <summary>May a socket take the thing?</summary>
    [NotSaved]
    public Interogation<Socket, ZoneEventData?, DraggableEventData?> shouldBeReceivedBySocket = new();

    /// <summary>May it be taken out again?</summary>
    [NotSaved]
    public Interogation<Socket> shouldBeRemovedFromSocket = new();

    public FrameworkSocketDelegate socketEnter = new();
    public FrameworkSocketDelegate socketExit = new();
    public FrameworkSocketDelegate socketReceiving = new();
    public FrameworkSocketDelegate socketReceived = new();
    public FrameworkSocketDelegate socketRemove = new();

    /// <summary>Gets the socket when the thing comes over it and when it leaves.</summary>
    public FrameworkEventTransform SendEnterExitTarget = new();

    /// <summary>Gets the socket when it takes the thing, has it, and lets it go.</summary>
    public FrameworkEventTransform SendReceiveRemoveTarget = new();

    [Saved]
    private Socket? _currentSocket;

    /// <summary>Tells of another thing in the same socket.</summary>
    public delegate void SocketEventDelegate(SocketHandlerBase socketHandlerBase);

    public delegate void SocketDelegate(Socket socket);

    public delegate void SocketFullEventDelegate(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData);

    public event SocketEventDelegate? onSocketRemovingAction;

    public event SocketEventDelegate? onSocketReceivingAction;

    public event SocketEventDelegate? onSocketRemovedAction;

    public event SocketEventDelegate? onSocketReceivedAction;

    public event SocketDelegate? onBeforeRecevingTry;

    public event SocketDelegate? onAfterRecevingTry;

    /// <summary>A socket has accepted the thing, which is now on its way there.</summary>
    public event SocketDelegate? onReceivingBySocket;

    /// <summary>The thing is in its place.</summary>
    public event SocketDelegate? onReceivedBySocket;

    public event SocketDelegate? onRemovedFromSocket;

    public event SocketFullEventDelegate? onOverSocketEnter;

    public event SocketFullEventDelegate? onOverSocketExit;

    public event SocketFullEventDelegate? onOverSocketStay;

    public event SocketFullEventDelegate? onOverSocketDrag;

    public Socket? CurrentSocket
    {
        get => _currentSocket.OrNull();
        set => _currentSocket = value;
    }

    public bool InSocket => _currentSocket != null;

    /// <summary>It may lean towards the socket but is never taken by it.</summary>
    public virtual bool OnlyHoverAndDontReceive(Socket socket) => false;

    /// <summary>How far it is drawn before what else is in the socket.</summary>
    internal virtual int OrderIn(Socket socket) => 0;

    public virtual bool ShouldBeReceivedBySocket(Socket socket, ZoneEventData? zoneData, DraggableEventData? draggableData) =>
        shouldBeReceivedBySocket.AllTrue(socket, zoneData, draggableData);

    public virtual bool ShouldBeRemovedFromSocket(Socket socket) => shouldBeRemovedFromSocket.AllTrue(socket);

    public virtual void ReceivingBySocket(Socket socket, ZoneEventData? zoneEventData, Socket.ReceiveData animationData)
    {
        _currentSocket = socket;
        SendReceiveRemoveTarget?.Invoke(socket.Transform);
        onReceivingBySocket?.Invoke(socket);
        socketReceiving?.Invoke(socket);
    }

    public virtual void ReceivedBySocket(Socket socket, ZoneEventData? zoneEventData, Socket.ReceiveData? animationData)
    {
        SendReceiveRemoveTarget?.Invoke(socket.Transform);
        onReceivedBySocket?.Invoke(socket);
        socketReceived?.Invoke(socket);
    }

    public virtual void SocketReceivingAction(SocketHandlerBase socketHandlerBase) => onSocketReceivingAction?.Invoke(socketHandlerBase);

    public virtual void SocketReceivedAction(SocketHandlerBase socketHandlerBase) => onSocketReceivedAction?.Invoke(socketHandlerBase);

    public virtual void RemovingFromSocket(Socket socket)
    {
    }

    public virtual void RemovedFromSocket(Socket socket, bool setNullParent)
    {
        SendReceiveRemoveTarget?.Invoke(socket.Transform);
        onRemovedFromSocket?.Invoke(socket);
        socketRemove?.Invoke(socket);
        _currentSocket = null;
    }

    public virtual void SocketRemovingAction(SocketHandlerBase socketHandlerBase) => onSocketRemovingAction?.Invoke(socketHandlerBase);

    public virtual void SocketRemovedAction(SocketHandlerBase socketHandlerBase) => onSocketRemovedAction?.Invoke(socketHandlerBase);

    public virtual void OnOverSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        SendEnterExitTarget?.Invoke(socket.Transform);
        onOverSocketEnter?.Invoke(socket, zoneEventData, draggableEventData);
        socketEnter?.Invoke(socket);
    }

    public virtual void OnOverSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        SendEnterExitTarget?.Invoke(socket.Transform);
        onOverSocketExit?.Invoke(socket, zoneEventData, draggableEventData);
        socketExit?.Invoke(socket);
    }

    public virtual void OnOverSocketStay(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData) =>
        onOverSocketStay?.Invoke(socket, zoneEventData, draggableEventData);

    public virtual void OnOverSocketDrag(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData) =>
        onOverSocketDrag?.Invoke(socket, zoneEventData, draggableEventData);

    /// <summary>Leaves the socket, and falls in front of it if asked to. False when the socket does not let it go.</summary>
    public abstract bool DiscardFromCurrentSocket(bool drop);

    public abstract void DropInFront(Zone? zone);

    public void OnBeforeRecevingTry(Socket socket) => onBeforeRecevingTry?.Invoke(socket);

    public void OnAfterRecevingTry(Socket socket) => onAfterRecevingTry?.Invoke(socket);

    /// <summary>Forgets the socket without a word: while a room goes, nobody is to hear of it.</summary>
    internal void ForgetSocket() => _currentSocket = null;

    [Serializable]
    public class FrameworkSocketDelegate : FrameworkEvent<Socket>;
}
