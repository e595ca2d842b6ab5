using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Uses up whatever its socket takes in, with all that hangs on it: a mouth, a rubbish bin.</summary>
public class SocketDestroyOnReceive : Behaviour
{
    /// <summary>Left out, the first one on the object or below it.</summary>
    public Socket? socket;

    /// <summary>Things never come back.</summary>
    public bool destroyForever;

    /// <summary>Also hidden things inside.</summary>
    public bool destroyInactiveChildren = true;

    /// <summary>All at once, not one by one.</summary>
    public bool destroyInstant = true;

    public float childrenDestroyInterval = 0.5f;

    /// <summary>Gets each item just before.</summary>
    public FrameworkEventTransform ItemBeforeDestroyed = new();

    /// <summary>What is still to go, one by one.</summary>
    [Saved]
    private Draggable?[] draggables = [];

    public event Action<Draggable>? OnItemBeforeDestroyed;

    public void DestroyItem(Draggable draggable)
    {
        socket.OrNull()?.TryToRemove(draggable, drop: false, supressErrors: true);
        draggable.SetNullParent();
        DispatchDestroyEvents(draggable);
        draggable.DestroyMe(destroyForever, scaleDown: true, deactivate: true);
    }

    protected virtual void Socket_ReceivingHandler(Socket socket, SocketHandlerBase socketHandlerBase, Socket.ReceiveData receiveData)
    {
    }

    protected virtual void Socket_ReceivedHandler(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase is null) return;

        var received = socketHandlerBase.GetAllBelow<Draggable>(destroyInactiveChildren);
        if (received.Count == 0) return;

        if (destroyInstant)
        {
            received.ForEach(DestroyItem);
            return;
        }

        // What comes while others are still waiting joins them.
        var isUnderWay = draggables.Length > 0;
        draggables = [.. draggables, .. received];
        if (!isUnderWay) StartRoutine(IE_DestroyChildren());
    }

    protected virtual void DispatchDestroyEvents(Draggable draggable)
    {
        OnItemBeforeDestroyed?.Invoke(draggable);
        ItemBeforeDestroyed?.Invoke(draggable.Transform);
    }

    protected virtual IEnumerator IE_DestroyChildren()
    {
        while (draggables.Length > 0)
        {
            yield return Wait.Seconds(childrenDestroyInterval);

            var next = draggables[0];
            draggables = draggables[1..];
            if (next != null && IsStillHere(next!)) DestroyItem(next!);
        }
    }

    /// <summary>Nobody has snatched it back. What came in a basket that is gone already waits hidden in that.</summary>
    private bool IsStillHere(Draggable item) => item.IsChildOf(socket!) || item.Transform.Parent is { GameObject.IsActiveInHierarchy: false };

    protected override void WhenStarted()
    {
        if (socket == null) socket = GetBelow<Socket>();
        if (socket == null)
        {
            Log.Error($"{GetType()} missing socket component on {Name}", this);
            return;
        }

        socket.onReceivingHandlerBase += Socket_ReceivingHandler;
        socket.onReceivedHandlerBase += Socket_ReceivedHandler;
        if (draggables.Length > 0) StartRoutine(IE_DestroyChildren());
    }

    protected override void WhenDestroyed()
    {
        if (socket == null) return;

        socket.onReceivingHandlerBase -= Socket_ReceivingHandler;
        socket.onReceivedHandlerBase -= Socket_ReceivedHandler;
    }
}
