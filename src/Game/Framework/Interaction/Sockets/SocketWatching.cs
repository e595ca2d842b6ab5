namespace Framework.Core.Sockets;

/// <summary>For props that follow what lies in a socket of theirs, which designers may have left out.</summary>
public static class SocketWatching
{
    /// <summary>The oldest thing in it. A restored socket raises no events, so props ask on their first frame.</summary>
    public static SocketHandlerBase? FirstHeld(this Socket? socket) => socket.OrNull()?.elements.Find(static element => element != null);

    /// <summary>For a prop's first frame: listens from now on, and hears at once of all that lies there already.</summary>
    public static void Watch(this Socket? socket, Socket.SocketHandlerBaseDelegate received, Socket.SocketHandlerBaseDelegate removed)
    {
        if (socket.OrNull() is not { } watched) return;

        watched.TakeStock();
        watched.Listen(received, removed);
        foreach (var held in watched.elements.FindAll(static element => element != null)) received(watched, held);
    }

    /// <summary>Once, however often it is asked.</summary>
    public static void Listen(this Socket? socket, Socket.SocketHandlerBaseDelegate received, Socket.SocketHandlerBaseDelegate removed)
    {
        socket.StopListening(received, removed);
        socket?.onReceivedHandlerBase += received;
        socket?.onRemovedHandlerBase += removed;
    }

    public static void StopListening(this Socket? socket, Socket.SocketHandlerBaseDelegate received, Socket.SocketHandlerBaseDelegate removed)
    {
        socket?.onReceivedHandlerBase -= received;
        socket?.onRemovedHandlerBase -= removed;
    }
}
