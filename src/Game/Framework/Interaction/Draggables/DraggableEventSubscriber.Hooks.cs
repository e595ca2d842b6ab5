/*
 * Stands between the events of one item and the empty hooks that subclasses override. An event of
 * Owner or Handler calls its Listen method, which asks IsListening, calls the matching hook and
 * then clears forceNextEvent. WhenContactBegan goes the same way, but it is an override itself and
 * is not subscribed in WhenCreated. The listeners share the one flag, so whichever event comes
 * first uses it up. Where a listener is virtual, an override takes over the check and the clearing
 * as well, unless it calls the base.
 */
using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>The hooks, and the listeners that call them.</summary>
public abstract partial class DraggableEventSubscriber
{
    /// <summary>
    /// Asked anew at each event, so switching the behaviour on or off needs no change to the
    /// subscriptions. Switched off with the flag set, the first event passes and clears it; the
    /// second finds both false and stops.
    /// </summary>
    private bool IsListening => Enabled || forceNextEvent;

    protected virtual void OnPointerDown(DownInputData inputData)
    {
    }

    protected virtual void OnPointerUp(UpInputData inputData)
    {
    }

    protected virtual void OnPointerTap(UpInputData inputData)
    {
    }

    protected virtual void OnPointerHold(HoldInputData inputData)
    {
    }

    protected virtual void OnPointerDrag(DragInputData inputData)
    {
    }

    protected virtual void OnPointerMoved(DragInputData inputData)
    {
    }

    protected virtual void OnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnZoneDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    /// <summary>
    /// The hooks that get a socket or an anchor are fed by Handler. If that was null in WhenCreated
    /// they stay silent, even while the pointer and zone hooks work.
    /// </summary>
    protected virtual void OnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
    }

    protected virtual void OnSocketReceiving(Socket socket)
    {
    }

    protected virtual void OnSocketReceived(Socket socket)
    {
    }

    protected virtual void OnSocketRemove(Socket socket)
    {
    }

    protected virtual void OnSnappedToSocket(Transform anchor)
    {
    }

    protected virtual void OnGroundPlaced(PlacementCollider placement)
    {
    }

    /// <summary>
    /// The event hands over the item, but the hook does not pass it on; an override that needs it
    /// reads Owner.
    /// </summary>
    protected virtual void OnDroppedInAir()
    {
    }

    protected virtual void OnGroundDropped(Contact contact)
    {
    }

    protected virtual void ListenOnPointerDown(DownInputData inputData)
    {
        if (!IsListening) return;

        OnPointerDown(inputData);
        // Cleared only after the hook has returned. The first event that the hook itself sets off
        // here thus still passes on a forced turn, while a flag set inside the hook is wiped. If
        // the hook throws, the flag stays set.
        forceNextEvent = false;
    }

    protected virtual void ListenOnPointerUp(UpInputData inputData)
    {
        if (!IsListening) return;

        OnPointerUp(inputData);
        forceNextEvent = false;
    }

    private void ListenOnPointerTap(UpInputData inputData)
    {
        if (!IsListening) return;

        OnPointerTap(inputData);
        forceNextEvent = false;
    }

    /// <summary>
    /// A hold can be what uses up the flag: forced while switched off in order to hear a drop, it
    /// is gone after one hold, and the drop that follows is not heard.
    /// </summary>
    protected virtual void ListenOnPointerHold(HoldInputData inputData)
    {
        if (!IsListening) return;

        OnPointerHold(inputData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnPointerDrag(DragInputData inputData)
    {
        if (!IsListening) return;

        OnPointerDrag(inputData);
        forceNextEvent = false;
    }

    private void ListenOnPointerMoved(DragInputData inputData)
    {
        if (!IsListening) return;

        OnPointerMoved(inputData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnZoneEnter(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnZoneEnter(zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnZoneExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnZoneExit(zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnZoneStay(zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnZoneDrag(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnZoneDrag(zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    protected virtual void ListenOnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnZoneDrop(zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    /// <summary>
    /// Private, unlike the zone listeners: a subclass can fill the hook but cannot change the check
    /// before it.
    /// </summary>
    private void ListenOnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnSocketEnter(socket, zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    private void ListenOnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!IsListening) return;

        OnSocketExit(socket, zoneEventData, draggableEventData);
        forceNextEvent = false;
    }

    private void ListenOnSocketReceiving(Socket socket)
    {
        if (!IsListening) return;

        OnSocketReceiving(socket);
        forceNextEvent = false;
    }

    private void ListenOnSocketReceived(Socket socket)
    {
        if (!IsListening) return;

        OnSocketReceived(socket);
        forceNextEvent = false;
    }

    private void ListenOnSocketRemove(Socket socket)
    {
        if (!IsListening) return;

        OnSocketRemove(socket);
        forceNextEvent = false;
    }

    private void ListenOnSocketSnapped(Transform anchor)
    {
        if (!IsListening) return;

        OnSnappedToSocket(anchor);
        forceNextEvent = false;
    }

    private void ListenPlacedOnGround(PlacementCollider placement)
    {
        if (!IsListening) return;

        OnGroundPlaced(placement);
        forceNextEvent = false;
    }

    private void ListenDroppedInAir(DraggableBase draggable)
    {
        if (!IsListening) return;

        OnDroppedInAir();
        forceNextEvent = false;
    }

    /// <summary>
    /// Comes from the base class and not from the item's events, so WhenDestroyed has nothing to
    /// undo for it. What was touched is not checked here, so an override of the hook has to look at
    /// the contact itself. A subclass that overrides this method must call the base, or
    /// OnGroundDropped is no longer reached.
    /// </summary>
    protected override void WhenContactBegan(Contact contact)
    {
        if (!IsListening) return;

        OnGroundDropped(contact);
        forceNextEvent = false;
    }
}
