namespace Framework.Core.Sockets;

/// <summary>Letting things go.</summary>
public partial class Socket
{
    public event SocketHandlerBaseDelegate? onRemovedHandlerBase;

    public virtual bool CanRemove(SocketHandlerBase socketHandlerBase) =>
        Enabled && !shouldRemoveSocketHandler.AnyFalse(socketHandlerBase) && socketHandlerBase.ShouldBeRemovedFromSocket(this);

    /// <param name="socketHandlerBase">What is to leave.</param>
    /// <param name="drop">It falls in front of the socket.</param>
    /// <param name="supressErrors">Asking for something that is not here is no mistake.</param>
    public virtual bool TryToRemove(SocketHandlerBase socketHandlerBase, bool drop, bool supressErrors)
    {
        // What was taken in without being counted is held all the same.
        if (!elements.Contains(socketHandlerBase) && !ReferenceEquals(socketHandlerBase.CurrentSocket, this))
        {
            return supressErrors ? false : throw new InvalidOperationException($"The item you are trying to remove {socketHandlerBase.Name} is not in the socket list!");
        }

        if (!CanRemove(socketHandlerBase)) return false;

        Evict(socketHandlerBase, drop);
        return true;
    }

    public virtual bool TryToRemove(GameObject go, bool drop, bool supressErrors)
    {
        if (go.Get<SocketHandlerBase>() is { } handler) return TryToRemove(handler, drop, supressErrors);

        Log.Warning($"{GetType().FullName}TryToRemove() <b>{go.Name}</b> missing {typeof(DraggableSocketHandler).FullName}", this);
        return false;
    }

    public virtual bool TryToRemove(Draggable draggable, bool drop, bool supressErrors) => TryToRemove(draggable.GameObject, drop, supressErrors);

    /// <summary>Removes one of its things; if one is refused, another. Null when none can go.</summary>
    public virtual SocketHandlerBase? TryToRemove(RemoveItemOptions options, bool drop, bool supressErrors, bool skipChecks)
    {
        if (skipChecks)
        {
            var picked = Pick(elements, options);
            if (picked is not null) Remove(picked, drop);
            return picked;
        }

        var candidates = elements.ToList();
        while (Pick(candidates, options) is { } candidate)
        {
            if (TryToRemove(candidate, drop, supressErrors)) return candidate;

            candidates.Remove(candidate);
        }

        return null;
    }

    /// <summary>True when the socket is empty afterwards.</summary>
    public virtual bool TryToRemoveAll(bool drop, bool supressErrors)
    {
        for (var i = elements.Count - 1; i >= 0; i--)
        {
            if (i < elements.Count) TryToRemove(elements[i], drop, supressErrors);
        }

        return elements.Count == 0;
    }

    /// <summary>Tells that something has left, even when it is not known what.</summary>
    public void DispatchRemovedEvent(SocketHandlerBase? handler)
    {
        handler = handler.OrNull() ?? _currentReceivingHandlerBase.OrNull();
        if (handler is not null)
        {
            if (disableElements) SetSimulated(handler, true);
            onRemovedHandlerBase?.Invoke(this, handler);
            SendReceiveRemoveTarget?.Invoke(handler.Transform);
        }

        handlerRemoved?.Invoke();
    }

    /// <summary>Removes a thing without asking anybody, also from a socket that is shut: its holder is about to vanish.</summary>
    internal void Evict(SocketHandlerBase handler, bool drop)
    {
        handler.RemovingFromSocket(this);
        Remove(handler, drop);
    }

    /// <summary>Strikes a thing off the list without a word: while a room goes, nobody is to hear of it.</summary>
    internal void Forget(SocketHandlerBase handler) => elements.Remove(handler);

    private SocketHandlerBase? Pick(List<SocketHandlerBase> candidates, RemoveItemOptions options)
    {
        if (candidates.Count == 0) return null;

        return options switch
        {
            RemoveItemOptions.First => candidates[0],
            RemoveItemOptions.Last => candidates[^1],
            RemoveItemOptions.Random => Dice.Shared.Pick(candidates),
            _ => throw new InvalidOperationException($"{GetType().FullName}Invalid receive option: {(int)options}"),
        };
    }

    private void Remove(SocketHandlerBase handler, bool drop)
    {
        TellOthers(handler, static (other, handler) => other.SocketRemovingAction(handler));
        elements.Remove(handler);
        WakeBody(handler);
        handler.RemovedFromSocket(this, drop);
        TellOthers(handler, static (other, handler) => other.SocketRemovedAction(handler));
        if (drop) handler.DropInFront(zone.OrNull());
        DispatchRemovedEvent(handler);
    }

    /// <summary>What leaves a socket that is switched off takes part in physics again at once.</summary>
    private void WakeBody(SocketHandlerBase handler)
    {
        if (handler.Get<Rigidbody2D>() is { } body && nonsimulatedElements.Remove(body)) SetSimulated(handler, true);
    }
}
