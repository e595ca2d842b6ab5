/*
 * Lets other code listen while an item is touched, dragged, dropped and used up. C# allows an
 * event to be raised only inside the class that declares it, so Draggable, which derives from this
 * one, goes through the protected methods here. They call the listeners at once, in the order they
 * subscribed, and do nothing when there are none. An override that leaves out the base call
 * silences its event. Zone events are raised by the methods that also tell the zone.
 */
namespace Framework.Core;

/// <summary>The moments of an item's life, and where they are told: designers' listeners first, then code.</summary>
public abstract partial class DraggableBase
{
    /// <summary>
    /// SendZoneEvents fills one and the same DraggableEventData anew at each look around, so a
    /// listener that needs its values later must copy them.
    /// </summary>
    public delegate void DraggableDelegate(ZoneEventData zoneEventData, DraggableEventData draggableEventData);

    public delegate void DownInputDelegate(DownInputData inputData);

    public delegate void UpInputDelegate(UpInputData inputData);

    public delegate void HoldInputDelegate(HoldInputData inputData);

    public delegate void DragInputDelegate(DragInputData inputData);

    public delegate void LifeCycleDelegate(Draggable draggable);

    public delegate int BonusOrderDelegate();

    public delegate void PlacedOnGroundDelegate(PlacementCollider placement);

    public delegate void CollisionDelegate(Contact collision, DraggableBase draggableBase);

    public delegate void Delegate(DraggableBase draggable);

    /// <summary>
    /// Takes the place of the cast with the item's own collider. While one is set, NearestFirst
    /// leaves zones in the order they were entered.
    /// </summary>
    public delegate BlockerHits ZoneCastDelegate(
        Vector2 worldPosition, int pointerID, int pointerIndex, bool isDrag, Vector2 delta, int layerMask);

    /// <summary>
    /// Raised after the zone itself was told, but before the record joins zones, so
    /// IsHeldToSomebody does not count it yet.
    /// </summary>
    public event DraggableDelegate? onZoneEnter;

    /// <summary>
    /// The record is still among zones here; it is taken out once the listeners are done.
    /// </summary>
    public event DraggableDelegate? onZoneExit;

    public event DraggableDelegate? onZoneDrag;

    public event DraggableDelegate? onZoneStay;

    /// <summary>
    /// Raised before the zone hears of the drop. If a listener destroys the zone, it is not told.
    /// </summary>
    public event DraggableDelegate? onZoneDrop;

    public event DownInputDelegate? onPointerDown;

    public event UpInputDelegate? onPointerUp;

    public event HoldInputDelegate? onPointerHold;

    public event DragInputDelegate? onPointerDrag;

    /// <summary>The first movement since it was touched.</summary>
    public event DragInputDelegate? onPointerMoved;

    public event UpInputDelegate? onPointerTap;

    /// <summary>It is used up: gone for good, or hidden until it comes back.</summary>
    public event LifeCycleDelegate? onDestroyed;

    public event LifeCycleDelegate? onRespawned;

    /// <summary>Lifts it further to the front while it is held; the last listener counts.</summary>
    public event BonusOrderDelegate? bonusOrderWhenHeld;

    public event PlacedOnGroundDelegate? placedOnGround;

    public event CollisionDelegate? fellDown;

    /// <summary>Let go with nothing to stand on.</summary>
    public event Delegate? droppedInAir;

    /// <summary>It has been found out where it will land.</summary>
    public event Delegate? inAir;

    public event Delegate? inAirEnd;

    /// <summary>Looks for zones in the item's place.</summary>
    public event ZoneCastDelegate? zoneCastOverride;

    /// <summary>
    /// On a touch, Draggable sends the zone events first, so listeners here find the zones already
    /// up to date.
    /// </summary>
    protected virtual void OnPointerDown(Vector2 worldPosition, int pointerIndex)
    {
        pointerDown?.Invoke();
        onPointerDown?.Invoke(new DownInputData(worldPosition, pointerIndex, this));
    }

    protected virtual void OnPointerUp(Vector2 worldPosition, int pointerIndex, bool isTap, bool discarded)
    {
        pointerUp?.Invoke();
        onPointerUp?.Invoke(new UpInputData(worldPosition, pointerIndex, isTap, discarded, this));
    }

    protected virtual void OnPointerHold(Vector2 worldPosition, int pointerIndex) =>
        onPointerHold?.Invoke(new HoldInputData(worldPosition, pointerIndex, this));

    protected virtual void OnPointerMoved(Vector2 worldPosition, int pointerIndex, Vector2 delta) =>
        onPointerMoved?.Invoke(new DragInputData(worldPosition, delta, pointerIndex, this));

    protected virtual void OnPointerDrag(Vector2 worldPosition, int pointerIndex, Vector2 delta) =>
        onPointerDrag?.Invoke(new DragInputData(worldPosition, delta, pointerIndex, this));

    protected virtual void OnPointerTap(Vector2 worldPosition, int pointerIndex) =>
        onPointerTap?.Invoke(new UpInputData(worldPosition, pointerIndex, isTap: true, discarded: false, this));

    protected virtual void PlacedOnGround(PlacementCollider placement) => placedOnGround?.Invoke(placement);

    protected virtual void InAir() => inAir?.Invoke(this);

    protected virtual void InAirEnd() => inAirEnd?.Invoke(this);

    protected virtual void DroppedInAir() => droppedInAir?.Invoke(this);

    protected virtual void FellDown(Contact collision) => fellDown?.Invoke(collision, this);

    protected virtual void OnDestroyed(Draggable draggable) => onDestroyed?.Invoke(draggable);

    protected virtual void OnRespawned(Draggable draggable) => onRespawned?.Invoke(draggable);

    /// <summary>
    /// Each listener runs, but a C# delegate returns only the last result: 5 and then 2 give 2, not
    /// 7. Without listeners it is 0.
    /// </summary>
    protected virtual int BonusOrderWhenHeld() => bonusOrderWhenHeld?.Invoke() ?? 0;
}
