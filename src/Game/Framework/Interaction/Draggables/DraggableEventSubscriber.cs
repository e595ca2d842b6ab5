/*
 * Ties a behaviour to the item and the socket handler found on or above it for as long as it
 * exists. WhenCreated looks both up through Owner and Handler and adds the listeners;
 * WhenDestroyed takes the same listeners off again. Subscribing does not depend on being switched
 * on, since each listener checks that when its event arrives. A subclass that overrides either
 * method must call the base.
 */
using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>
/// The base of behaviours that react to one item, on or above their own object: each moment of the item's life ends up
/// in an empty hook to override. While switched off they hear nothing, unless the next event is forced.
/// </summary>
public abstract partial class DraggableEventSubscriber : Behaviour
{
    /// <summary>Lets one event through while this is switched off.</summary>
    public bool forceNextEvent;

    private Draggable? _owner;
    private DraggableSocketHandler? _handler;

    public Draggable? Owner
    {
        // Searched for on first use and then kept. While nothing is found, each read searches
        // again. Inactive objects count, so a hidden item is found too.
        get => _owner != null ? _owner : _owner = GetAbove<Draggable>(includeInactive: true);
        // Moves no subscriptions. An owner chosen by hand has to be set before WhenCreated runs,
        // which then uses it instead of searching.
        set => _owner = value;
    }

    public DraggableSocketHandler? Handler
    {
        get => _handler != null ? _handler : _handler = GetAbove<DraggableSocketHandler>(includeInactive: true);
        set => _handler = value;
    }

    protected override void WhenCreated()
    {
        if (Owner is { } owner)
        {
            owner.onPointerDown += ListenOnPointerDown;
            owner.onPointerUp += ListenOnPointerUp;
            owner.onPointerTap += ListenOnPointerTap;
            owner.onPointerHold += ListenOnPointerHold;
            owner.onPointerDrag += ListenOnPointerDrag;
            owner.onPointerMoved += ListenOnPointerMoved;
            owner.onZoneEnter += ListenOnZoneEnter;
            owner.onZoneExit += ListenOnZoneExit;
            owner.onZoneStay += ListenOnZoneStay;
            owner.onZoneDrag += ListenOnZoneDrag;
            owner.onZoneDrop += ListenOnZoneDrop;
            owner.placedOnGround += ListenPlacedOnGround;
            owner.droppedInAir += ListenDroppedInAir;
        }

        // Independent of the item above: either may be missing, and the listeners of the other are
        // still added.
        if (Handler is { } handler)
        {
            handler.onOverSocketEnter += ListenOnSocketEnter;
            handler.onOverSocketExit += ListenOnSocketExit;
            handler.onReceivingBySocket += ListenOnSocketReceiving;
            handler.onReceivedBySocket += ListenOnSocketReceived;
            handler.onRemovedFromSocket += ListenOnSocketRemove;
            handler.onSnappedToSocket += ListenOnSocketSnapped;
        }
    }

    protected override void WhenDestroyed()
    {
        // Reads the field and not the property, so that no new search starts during destruction.
        // Removal matches by object and method, so this list must mirror the one in WhenCreated: a
        // listener added only there would stay attached to the item.
        if (_owner != null)
        {
            _owner.onPointerDown -= ListenOnPointerDown;
            _owner.onPointerUp -= ListenOnPointerUp;
            _owner.onPointerTap -= ListenOnPointerTap;
            _owner.onPointerHold -= ListenOnPointerHold;
            _owner.onPointerDrag -= ListenOnPointerDrag;
            _owner.onPointerMoved -= ListenOnPointerMoved;
            _owner.onZoneEnter -= ListenOnZoneEnter;
            _owner.onZoneExit -= ListenOnZoneExit;
            _owner.onZoneStay -= ListenOnZoneStay;
            _owner.onZoneDrag -= ListenOnZoneDrag;
            _owner.onZoneDrop -= ListenOnZoneDrop;
            _owner.placedOnGround -= ListenPlacedOnGround;
            _owner.droppedInAir -= ListenDroppedInAir;
        }

        if (_handler != null)
        {
            _handler.onOverSocketEnter -= ListenOnSocketEnter;
            _handler.onOverSocketExit -= ListenOnSocketExit;
            _handler.onReceivingBySocket -= ListenOnSocketReceiving;
            _handler.onReceivedBySocket -= ListenOnSocketReceived;
            _handler.onRemovedFromSocket -= ListenOnSocketRemove;
            _handler.onSnappedToSocket -= ListenOnSocketSnapped;
        }
    }
}
