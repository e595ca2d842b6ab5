/*
 * Decides whether the socket takes a thing and carries out the reception. HoldMe and the
 * TryToReceive overloads lead to one TryToReceive, which announces the attempt, asks CanReceive
 * and hands over to Receive. Receive makes room, lets the handler and listeners react, lists the
 * thing and sorts the contents. Arrival is a separate, later step: DispatchReceivedEvent reports
 * it, falling back on the handler that Receive remembered in _currentReceivingHandlerBase.
 */
namespace Framework.Core.Sockets;

/// <summary>Taking things in. Everybody concerned is told in a fixed order.</summary>
public partial class Socket
{
    /// <summary>
    /// Raised before CanReceive is asked, so also for things that are then refused.
    /// </summary>
    public event SocketHandlerBaseDelegate? onBeforeRecevingTry;

    public event SocketHandlerBaseDelegate? onAfterRecevingTry;

    /// <summary>
    /// Hands out the arrival data before ReceivedBySocket gets it, so a listener can still change
    /// how this one thing is placed.
    /// </summary>
    public event SocketReceivingHandlerBaseDelegate? onReceivingHandlerBase;

    /// <summary>The thing has arrived in its place.</summary>
    public event SocketHandlerBaseDelegate? onReceivedHandlerBase;

    /// <summary>
    /// Without zone data the collider test in CanReceive is left out; an object without a handler
    /// gives false.
    /// </summary>
    public virtual bool CanHold(GameObject go) =>
        go.Get<SocketHandlerBase>() is { } handler && CanReceive(handler, null, null, ReceivingSetting.DisableTweens);

    /// <summary>
    /// Looks only at the list: a thing received with addToElementList off is not found here.
    /// </summary>
    public virtual bool IsHoldingMe(GameObject go)
    {
        if (go.Get<SocketHandlerBase>() is { } handler) return elements.Contains(handler);

        Log.Warning($"{GetType().FullName}<b>{go.Name}</b> missing Socket Handler Base. Can't check IsHoldingMe().", this);
        return false;
    }

    public virtual void HoldMe(GameObject go) => HoldMe(go, null!);

    /// <summary>
    /// Without a setting the thing is put in place at once, unlike TryToReceive, where null keeps
    /// the socket's own duration. A refusal is not reported to the caller.
    /// </summary>
    public virtual void HoldMe(GameObject go, ReceivingSetting? receivingSetting)
    {
        if (go.Get<SocketHandlerBase>() is { } handler) TryToReceive(handler, null, null, receivingSetting ?? ReceivingSetting.DisableTweens);
        else Log.Warning($"{GetType().FullName}<b>{go.Name}</b> missing Socket Handler Base. Can't HoldMe(GameObject go).", this);
    }

    /// <summary>Whether it would take the thing, whatever the setting says.</summary>
    public virtual bool CanReceive(
        SocketHandlerBase socketHandlerBase, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData, ReceivingSetting? receivingSetting)
    {
        // A thing that is still in a socket is refused, so it has to be let go there first.
        if (!Enabled || !socketHandlerBase.Enabled || socketHandlerBase.InSocket) return false;
        // A limit of 0 takes nothing, even with discardOldestItem. A full socket passes only if it
        // may discard, and Receive then makes the room.
        if (maxAcceptedItems == 0 || (IsFull && !discardOldestItem)) return false;
        // One shared collider is enough. Calls from code bring no zone data and skip this, as do
        // sockets without colliders.
        if (zoneEventData is not null && colliders.Length > 0 && !zoneEventData.OverlapingColliders.AsSpan().ContainsAny(colliders)) return false;

        // A single false from a subscriber refuses the thing; its own handler is asked only if
        // none objected.
        return !shouldReceiveSocketHandler.AnyFalse(socketHandlerBase, zoneEventData, draggableEventData)
            && socketHandlerBase.ShouldBeReceivedBySocket(this, zoneEventData, draggableEventData);
    }

    public virtual bool TryToReceive(
        SocketHandlerBase socketHandlerBase, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData, ReceivingSetting? receivingSetting)
    {
        onBeforeRecevingTry?.Invoke(this, socketHandlerBase);
        socketHandlerBase.OnBeforeRecevingTry(this);
        var isReceived = CanReceive(socketHandlerBase, zoneEventData, draggableEventData, receivingSetting);
        if (isReceived)
        {
            // A thing that only hovers passes CanReceive, since it must be able to lean over the
            // socket, but is stopped here before anything is changed.
            if (socketHandlerBase.OnlyHoverAndDontReceive(this)) return false;

            isReceived = Receive(socketHandlerBase, zoneEventData, receivingSetting);
        }

        onAfterRecevingTry?.Invoke(this, socketHandlerBase);
        socketHandlerBase.OnAfterRecevingTry(this);
        return isReceived;
    }

    public virtual bool TryToReceive(
        GameObject go, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData, ReceivingSetting? receivingSetting)
    {
        if (go.Get<SocketHandlerBase>() is { } handler) return TryToReceive(handler, zoneEventData, draggableEventData, receivingSetting);

        Log.Warning($"{GetType().FullName} TryToReceive() <b>{go.Name}</b> missing SocketHandlerBase!", this);
        return false;
    }

    public virtual bool TryToReceive(GameObject go) => TryToReceive(go, null, null, null);

    public virtual bool TryToReceive(Transform t) => TryToReceive(t.GameObject);

    /// <summary>The thing has arrived. Things on the move call this themselves.</summary>
    public void DispatchReceivedEvent(SocketHandlerBase? handler)
    {
        // A missing or destroyed handler is replaced by the one received last.
        handler = handler.OrNull() ?? _currentReceivingHandlerBase.OrNull();
        if (handler is null) return;

        if (disableElements) SetSimulated(handler, false);
        onReceivedHandlerBase?.Invoke(this, handler);
        handlerReceived?.Invoke();

        // A listener may have sent it to another room.
        if (handler != null) SendReceiveRemoveTarget?.Invoke(handler.Transform);
    }

    /// <summary>The older, the further behind, but for what belongs before or behind the others.</summary>
    public virtual void UpdateSorting(List<SocketHandlerBase> elementList)
    {
        for (var i = 0; i < elementList.Count; i++)
        {
            // The list index plus the thing's own order: three things with orders 0, 5 and 0 get
            // 0, 6 and 2, so the middle one is in front. Destroyed entries and things without a
            // group are skipped but still use up an index.
            if (elementList[i].OrNull()?.Get<SortingGroup>() is { } group) group.SortingOrder = i + elementList[i].OrderIn(this);
        }
    }

    /// <summary>False when a listener has sent the thing away again before it was in.</summary>
    private bool Receive(SocketHandlerBase handler, ZoneEventData? zoneEventData, ReceivingSetting? setting)
    {
        // New things are appended, so the first in the list is the oldest; it is dropped in front
        // of the socket.
        if (setting?.ignoreMaxLimit != true && IsFull && discardOldestItem) TryToRemove(elements[0], drop: true, supressErrors: false);

        _currentReceivingHandlerBase = handler;
        var tellsOthers = setting?.sendElementEvent != false;
        if (tellsOthers) TellOthers(handler, static (other, handler) => other.SocketReceivingAction(handler));

        // Changes to the copy last for this reception only and leave the socket's settings as they
        // were.
        var arrival = receiveData.Duplicate();
        // A positive override wins over disableTweens: SkipFrame gives 0.01 seconds, DisableTweens
        // gives 0, and with neither the socket's own duration stays.
        if (setting is { overrideTweenDuration: > 0 }) arrival.snapDuration = setting.overrideTweenDuration;
        else if (setting is { disableTweens: true }) arrival.snapDuration = 0;

        // The handler must have made this its current socket by the end of this call, or IsComing
        // fails and the reception is given up.
        handler.ReceivingBySocket(this, zoneEventData, arrival);
        if (IsComing()) onReceivingHandlerBase?.Invoke(this, handler, arrival);
        if (IsComing()) handlerReceiving?.Invoke();
        if (IsComing()) SendReceiveRemoveTarget?.Invoke(handler.Transform);
        if (!IsComing()) return false;

        // Listed before ReceivedBySocket, so the handler already finds itself among the elements.
        if (setting?.addToElementList != false) elements.Add(handler);

        handler.ReceivedBySocket(this, zoneEventData, arrival);
        if (tellsOthers) TellOthers(handler, static (other, handler) => other.SocketReceivedAction(handler));
        UpdateSorting(elements);
        return true;

        // Checked again after each announcement, because a listener may have moved the thing
        // elsewhere or had it received here already; going on would then list it twice.
        bool IsComing() => ReferenceEquals(handler.CurrentSocket, this) && !elements.Contains(handler);
    }

    /// <summary>Tells all other things in the socket; they may leave it meanwhile.</summary>
    private void TellOthers(SocketHandlerBase handler, Action<SocketHandlerBase, SocketHandlerBase> tell)
    {
        // Loops over a copy because those told may change the list; the test below skips the ones
        // that have left or been destroyed since.
        foreach (var other in elements.ToArray())
        {
            if (!ReferenceEquals(other, handler) && other != null && elements.Contains(other)) tell(other, handler);
        }
    }
}
