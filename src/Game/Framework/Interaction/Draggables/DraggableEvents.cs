/*
 * Passes the events of the item on the same object on to FrameworkEvent fields, without their
 * arguments. WhenCreated finds the item and ties one field to each event; from then on each event
 * runs through Tell, which invokes the field only while this behaviour is switched on.
 */
using Framework.Utility;

namespace Framework.Core;

/// <summary>Lets designers wire something to any moment in the life of the item beside it.</summary>
public sealed class DraggableEvents : Behaviour
{
    /// <summary>
    /// Down, up and tap have no field here; DraggableBase carries its own for those.
    /// </summary>
    public FrameworkEvent pointerHold = new();
    public FrameworkEvent pointerDrag = new();
    public FrameworkEvent pointerMoved = new();
    public FrameworkEvent zoneDrag = new();
    public FrameworkEvent zoneDrop = new();
    public FrameworkEvent zoneEnter = new();
    public FrameworkEvent zoneExit = new();
    public FrameworkEvent zoneStay = new();
    public FrameworkEvent fell = new();
    public FrameworkEvent placed = new();
    public FrameworkEvent droppedInAir = new();
    public FrameworkEvent inAir = new();
    public FrameworkEvent inAirEnd = new();
    public FrameworkEvent destroyed = new();
    public FrameworkEvent respawned = new();

    private Draggable? _draggable;

    // Not on the first frame: what was loaded used up has none before it comes back.
    protected override void WhenCreated()
    {
        _draggable = Get<Draggable>();
        if (_draggable is null)
        {
            // Without an item nothing is subscribed, so none of the fields is ever invoked from
            // here.
            Log.Error($"{GetType().Name} requires a draggable. Object: {Name}", this);
            return;
        }

        // The field is read when the event arrives and not now, so an event object assigned later
        // is the one invoked.
        _draggable.onPointerHold += _ => Tell(pointerHold);
        _draggable.onPointerDrag += _ => Tell(pointerDrag);
        _draggable.onPointerMoved += _ => Tell(pointerMoved);
        _draggable.onZoneDrag += (_, _) => Tell(zoneDrag);
        _draggable.onZoneDrop += (_, _) => Tell(zoneDrop);
        _draggable.onZoneEnter += (_, _) => Tell(zoneEnter);
        _draggable.onZoneExit += (_, _) => Tell(zoneExit);
        _draggable.onZoneStay += (_, _) => Tell(zoneStay);
        _draggable.fellDown += (_, _) => Tell(fell);
        _draggable.placedOnGround += _ => Tell(placed);
        _draggable.droppedInAir += _ => Tell(droppedInAir);
        _draggable.inAir += _ => Tell(inAir);
        _draggable.inAirEnd += _ => Tell(inAirEnd);
        _draggable.onDestroyed += _ => Tell(destroyed);
        _draggable.onRespawned += _ => Tell(respawned);
    }

    private void Tell(FrameworkEvent? moment)
    {
        // Checked at each event: what happens while this is switched off is dropped and not made
        // up for later. A field set to null is skipped.
        if (Enabled) moment?.Invoke();
    }
}
