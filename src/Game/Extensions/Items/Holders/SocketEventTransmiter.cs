/*
 * Passes hover events down one level of nesting. It listens to the DraggableSocketHandler found
 * above it and, when that is over an outer socket, calls the matching OnOverSocket method on what
 * its own socket holds. Enter, exit, drag and stay take the same path through Pass and differ only
 * in the delegate they hand over. The elements are given the outer socket, not the one that holds
 * them.
 */
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// Tells what the socket beside it holds about the sockets that its thing is carried over: food on a plate hears of the mouth.
/// </summary>
public sealed class SocketEventTransmiter : Behaviour
{
    private DraggableSocketHandler? _draggableHandler;
    private Socket? _targetSocket;

    /// <summary>
    /// Has the element as an extra first argument, so the lambdas can be static and capture
    /// nothing.
    /// </summary>
    private delegate void Hover(SocketHandlerBase element, Socket socket, ZoneEventData zoneData, DraggableEventData data);

    protected override void WhenStarted()
    {
        (_draggableHandler, _targetSocket) = (GetAbove<DraggableSocketHandler>(), Get<Socket>());
        // With either one missing nothing is subscribed, and no hover is passed on. If both are
        // missing, only the handler is named.
        if (_draggableHandler is null || _targetSocket is null)
        {
            Log.Error(this + (_draggableHandler is null ? " Requires a DraggableSocketHandler!" : " Requires a Socket!"), this);
            return;
        }

        _draggableHandler.onOverSocketEnter += DraggableHandler_onOverSocketEnter;
        _draggableHandler.onOverSocketExit += DraggableHandler_onOverSocketExit;
        _draggableHandler.onOverSocketDrag += DraggableHandler_onOverSocketDrag;
        _draggableHandler.onOverSocketStay += DraggableHandler_onOverSocketStay;
    }

    protected override void WhenDestroyed()
    {
        // The handler may be here without a socket, in which case nothing was subscribed; removing
        // a listener that was not added does no harm.
        if (_draggableHandler == null) return;

        _draggableHandler.onOverSocketEnter -= DraggableHandler_onOverSocketEnter;
        _draggableHandler.onOverSocketExit -= DraggableHandler_onOverSocketExit;
        _draggableHandler.onOverSocketDrag -= DraggableHandler_onOverSocketDrag;
        _draggableHandler.onOverSocketStay -= DraggableHandler_onOverSocketStay;
    }

    private void DraggableHandler_onOverSocketEnter(Socket socket, ZoneEventData zoneData, DraggableEventData data) =>
        Pass(socket, zoneData, data, static (element, socket, zoneData, data) => element.OnOverSocketEnter(socket, zoneData, data));

    private void DraggableHandler_onOverSocketExit(Socket socket, ZoneEventData zoneData, DraggableEventData data) =>
        Pass(socket, zoneData, data, static (element, socket, zoneData, data) => element.OnOverSocketExit(socket, zoneData, data));

    private void DraggableHandler_onOverSocketDrag(Socket socket, ZoneEventData zoneData, DraggableEventData data) =>
        Pass(socket, zoneData, data, static (element, socket, zoneData, data) => element.OnOverSocketDrag(socket, zoneData, data));

    private void DraggableHandler_onOverSocketStay(Socket socket, ZoneEventData zoneData, DraggableEventData data) =>
        Pass(socket, zoneData, data, static (element, socket, zoneData, data) => element.OnOverSocketStay(socket, zoneData, data));

    private void Pass(Socket socket, ZoneEventData zoneData, DraggableEventData data, Hover tell)
    {
        if (!Enabled || _targetSocket == null) return;

        // Who hears of it may leave.
        using var elements = PooledList<SocketHandlerBase>.Rent();
        // The copy keeps the loop valid when an element's reaction changes the socket's own list.
        // With three pieces on a plate, the three are told even if the first one leaves.
        elements.Items.AddRange(_targetSocket.elements);
        foreach (var element in elements.Items)
        {
            // An element may be destroyed by the reaction of one before it.
            if (element != null) tell(element, socket, zoneData, data);
        }
    }
}
