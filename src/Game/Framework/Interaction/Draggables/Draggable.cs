using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Something to pick up, carry about and put down: food, toys, tools, people. In a hand it follows the finger in front of
/// everything else; let go, it is taken by a socket, stays on a surface or falls until it lands on one.
/// </summary>
public sealed partial class Draggable : DraggableBase
{
    private int _finger;

    private Rigidbody2D? Body => draggableRigidbody2D.OrNull();

    /// <summary>The first finger has the item; others that touch it meanwhile are not heard.</summary>
    public override void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (!Enabled || (isInHand && pointerID != _finger)) return;

        _finger = pointerID;
        _roll.Kill();
        muteNextDropsound = false;
        isInHand = true;
        wasDragged = _wasHandedOver = false;
        lastPointerPosition = worldPosition;
        pointerDownTime = Time.Now;
        SendZoneEvents(worldPosition, pointerID, pointerIndex, isDrag: false, Vector2.Zero, this);
        OnPointerDown(worldPosition, pointerIndex);

        // A ring of buttons, open or folded, makes nobody wider.
        cameraMovementTriggerOffset = this.GetPhysicsBounds(static collider => collider.Get<Clickable>() is null || collider.Get<Draggable>() is not null).extents.x;
    }

    /// <summary>Remembers where it belongs, unless designers or an earlier visit have said so.</summary>
    protected override void WhenCreated()
    {
        if (originalParent is not { HasIdentifier: false }) return;

        SetOriginalParent(this.GetFirstComponentInParent<IHoldGameObject>(holder => holder.CanHold(GameObject)));
        _hadHome = originalParent.HasIdentifier;

        // What lies in a socket from the start must not sink until that notices, a frame later.
        if (originalParent.StoredComponent is Socket) StopBody(simulated: true);
        initialLocalPosition = Transform.LocalPosition;
        initialRotation = Transform.Rotation;
    }

    protected override void WhenDesigned()
    {
        if (draggableCollider == null) draggableCollider = this.GetComponentWhere<Collider2D>(static collider => collider.IsTrigger);
        if (supportCollider == null)
        {
            supportCollider = this.GetComponentWhere<Collider2D>(static collider => !collider.IsTrigger);
            if (supportCollider is BoxCollider2D foot) foot.Size = new Vector2(0.1f, 0.2f);
        }

        if (draggableRigidbody2D == null && (draggableRigidbody2D = Get<Rigidbody2D>()) is { } body)
        {
            body.Constraints |= BodyConstraints.FreezeRotation;
            body.Detection = CollisionDetection.Continuous;
        }

        if (sortingGroup == null) sortingGroup = Get<SortingGroup>();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (!FallOn()) SetInitialPlacement();

        // Used up while still in the room, only too small to be seen, when the last visit ended.
        CheckIfShouldRespawn();
        CallLater(nameof(FallWithoutGround), TimeToSettle);
    }

    protected override void WhenDisabled() => EndFall();

    protected override void WhenDestroyed()
    {
        ToggleRespawnListeners(add: false);
        base.WhenDestroyed();
    }
}
