/*
 * Turns the zone's enter, stay, drag, exit and drop calls into hover events for the socket's
 * listeners and for the handlers on the dragged thing. The shared state is the draggables
 * dictionary: a thing gets its entry once CanReceive accepts it, on entering or during a later
 * stay, and drag calls count only while it has one. EndHover closes a hover after an exit, a
 * refused stay or a switch-off. A drop goes on to TryToReceive and leaves the entry alone.
 */
namespace Framework.Core.Sockets;

/// <summary>What the socket hears from its zone about things that are held over it.</summary>
public partial class Socket
{
    /// <summary>The things that hover as welcome ones, with what was last heard of them.</summary>
    private readonly Dictionary<Draggable, (ZoneEventData Zone, DraggableEventData Drag)> draggables = [];

    public event SocketHandlerFullEventDelegate? onEnteringOverSocket;

    public event SocketHandlerFullEventDelegate? onStayingOverSocket;

    public event SocketHandlerFullEventDelegate? onDraggingOverSocket;

    /// <summary>
    /// Also raised without a zone exit, when a stay finds the thing no longer welcome or when
    /// EndHovers runs.
    /// </summary>
    public event SocketHandlerFullEventDelegate? onExitingFromSocket;

    public virtual void OnDraggableEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        using var handlers = draggableEventData.draggable.RentAll<SocketHandlerBase>();
        foreach (var handler in handlers.Items)
        {
            // Entries are kept per draggable, not per handler: once one handler is accepted, the
            // thing's remaining handlers are skipped here.
            if (draggables.ContainsKey(draggableEventData.draggable) || !CanReceive(handler, zoneEventData, draggableEventData, null)) continue;

            onEnteringOverSocket?.Invoke(this, handler, zoneEventData, draggableEventData);
            draggableEnter?.Invoke();
            SendEnterExitTarget?.Invoke(handler.Transform);
            handler.OnOverSocketEnter(this, zoneEventData, draggableEventData);
            // Stored only after everybody has been told, so IsAwaiting is still false for
            // listeners during this entry.
            draggables[draggableEventData.draggable] = (zoneEventData, draggableEventData);
        }
    }

    public virtual void OnDraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        using var handlers = draggableEventData.draggable.RentAll<SocketHandlerBase>();
        foreach (var handler in handlers.Items)
        {
            // A thing that was never welcome has no entry and leaves unannounced.
            if (draggables.ContainsKey(draggableEventData.draggable)) EndHover(handler, zoneEventData, draggableEventData);
        }
    }

    public virtual void OnDraggableStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        var draggable = draggableEventData.draggable;
        using var handlers = draggable.RentAll<SocketHandlerBase>();
        foreach (var handler in handlers.Items)
        {
            // Asked anew at each stay because the answer can change under a resting thing, for
            // example when the socket fills up and does not discard its oldest item.
            if (!CanReceive(handler, zoneEventData, draggableEventData, null))
            {
                if (draggables.ContainsKey(draggable)) EndHover(handler, zoneEventData, draggableEventData);
                continue;
            }

            // It has become welcome while it was already here.
            if (!draggables.ContainsKey(draggable))
            {
                onEnteringOverSocket?.Invoke(this, handler, zoneEventData, draggableEventData);
                handler.OnOverSocketEnter(this, zoneEventData, draggableEventData);
            }

            // Keeps the latest event data, which EndHovers hands out when no exit call supplies
            // any.
            draggables[draggable] = (zoneEventData, draggableEventData);
            onStayingOverSocket?.Invoke(this, handler, zoneEventData, draggableEventData);
            draggableStay?.Invoke();
            handler.OnOverSocketStay(this, zoneEventData, draggableEventData);
        }
    }

    public virtual void OnDraggableDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        using var handlers = draggableEventData.draggable.RentAll<SocketHandlerBase>();
        foreach (var handler in handlers.Items)
        {
            // A drag neither starts nor ends a hover; a thing that has become unwelcome is passed
            // over here and its hover is ended by the next stay.
            if (!draggables.ContainsKey(draggableEventData.draggable) || !CanReceive(handler, zoneEventData, draggableEventData, null)) continue;

            onDraggingOverSocket?.Invoke(this, handler, zoneEventData, draggableEventData);
            draggableDrag?.Invoke();
            handler.OnOverSocketDrag(this, zoneEventData, draggableEventData);
        }
    }

    /// <summary>The first handler of the item that can be taken is.</summary>
    public virtual void OnDraggableDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!Enabled) return;

        using var handlers = draggableEventData.draggable.RentAll<SocketHandlerBase>();
        foreach (var handler in handlers.Items)
        {
            // Without a setting the socket's own snap duration applies and the others in it are
            // told.
            if (TryToReceive(handler, zoneEventData, draggableEventData, null)) return;
        }
    }

    /// <summary>It is held over this, and would be taken.</summary>
    internal bool IsAwaiting(Draggable item) => draggables.ContainsKey(item);

    /// <summary>
    /// Tells the listeners first and removes the entry last, so IsAwaiting still answers true while
    /// they run.
    /// </summary>
    private void EndHover(SocketHandlerBase handler, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        onExitingFromSocket?.Invoke(this, handler, zoneEventData, draggableEventData);
        draggableExit?.Invoke();
        SendEnterExitTarget?.Invoke(handler.Transform);
        handler.OnOverSocketExit(this, zoneEventData, draggableEventData);
        draggables.Remove(draggableEventData.draggable);
    }

    /// <summary>The socket or its zone has been switched off, so no exit will come.</summary>
    private void EndHovers()
    {
        if (draggables.Count == 0 || GameObject.Scene.IsUnloading) return;

        // Loops over a copy, since EndHover removes entries and its listeners may cause further
        // changes.
        foreach (var (draggable, (zoneEventData, draggableEventData)) in draggables.ToArray())
        {
            // A draggable that has been destroyed or has no handler cannot be told; its entry goes
            // with the Clear below.
            if (draggable.OrNull()?.Get<SocketHandlerBase>() is { } handler) EndHover(handler, zoneEventData, draggableEventData);
        }

        draggables.Clear();
    }
}
