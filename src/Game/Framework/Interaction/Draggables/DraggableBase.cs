using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// What everything that can be picked up has in common: its settings, its events and the zones it is over. Others permit
/// or forbid things through its chains of questions.
/// </summary>
public abstract partial class DraggableBase : Behaviour, IInput, IBlocker, IPutToRest
{
    /// <summary>Below so many seconds a touch is a tap.</summary>
    public const float TapBias = 0.15f;

    /// <summary>How far the view goes in one step when something is carried to its edge, before smoothing.</summary>
    protected const float cameraSpeed = 0.4f;

    protected const float minDropSoundVolume = 0.1f;
    protected const float respawnScaleDuration = 0.5f;

    /// <summary>Seconds from a freed place to the next try to come back.</summary>
    protected const float respawnAfterSocketAvailable = 10;

    public FrameworkEvent pointerDown = new();
    public FrameworkEvent pointerUp = new();
    public FrameworkEvent pointerTap = new();

    /// <summary>May it take the hold itself? Else the hold slides the view.</summary>
    [NotSaved]
    public Interogation<Vector2, int> shouldIgnoreBackground = new();

    [NotSaved]
    public Interogation<Vector2, int> shouldFollowPointer = new();

    /// <summary>May it be put down or fall when it is let go? Whoever has taken it says no.</summary>
    [NotSaved]
    public Interogation<Vector2, int, bool> shouldTryToDoPlacement = new();

    [NotSaved]
    public Interogation<IBlocker> shouldBlockInputBehind = new();

    [NotSaved]
    public Interogation<IReadOnlyList<IBlocker>> canBeBlocked = new();

    [NotSaved]
    public Interogation shouldUpdateSortingOrderInHand = new();

    /// <summary>What fingers touch and zones notice.</summary>
    [RequiredField]
    public Collider2D? draggableCollider;

    /// <summary>The small solid foot on which it stands.</summary>
    [RequiredField]
    public Collider2D? supportCollider;

    public Rigidbody2D? draggableRigidbody2D;

    [RequiredField]
    public SortingGroup? sortingGroup;

    /// <summary>How far it is lifted away from the finger, so that it can be seen.</summary>
    public float xOffsetInHand;

    public float yOffsetInHand;
    public DefaultDropSounds dropSound;
    public float dropSoundPitch = 1;
    public AudioClip? customDropSound;

    /// <summary>Seconds until a used-up item first tries to come back.</summary>
    public float respawnInterval = 30;

    /// <summary>It stays where it is let go.</summary>
    public bool ignoreGravity;

    public float inputCoolDown = 0.2f;

    /// <summary>Once used up, it never comes back.</summary>
    public bool destroyForever;

    public float gravityScale = 2;

    /// <summary>Comes to a dead stop on ground that has an effector, unless that is a running belt.</summary>
    public bool kinematicWhenDown = true;

    public Vector3 initialLocalPosition;
    public Quaternion initialRotation;

    /// <summary>Where it belongs and comes back to.</summary>
    [Saved, RComponentType(typeof(IHoldGameObject))]
    protected RComponent? originalParent = new();

    /// <summary>Where it may come back to instead, in this order.</summary>
    [RComponentType(typeof(IHoldGameObject))]
    public RComponent[] respawnParentsIdentifiers = [];

    [Saved]
    protected bool isRespawning;

    /// <summary>The next landing is silent, as the first one in a room always is.</summary>
    [NotSaved]
    public bool muteNextDropsound = true;

    protected Vector2 lastPointerPosition;
    protected bool isInHand;
    protected bool wasDragged;
    protected float pointerDownTime;
    protected Vector2 smoothedDelta;
    protected Routine? fallingCorutine;
    protected Collider2D[] ignoredColliders = [];
    protected Vector2 pointerDownOffset;
    protected Vector2 pointerHoldOffset;
    protected float offsetAnimationProgress;
    protected float startFallPosition;
    protected Tween offsetTweener;
    protected Tween rotateTweener;
    protected Tween scaleTweener;
    private protected CoolDown tapCoolingDown;
    protected RoomManager? roomManager;
    protected float cameraMovementTriggerOffset;

    public bool IsRespawning => isRespawning;

    /// <summary>The place it belongs to is here.</summary>
    public bool IsFromThisRoom => originalParent?.StoredComponent is not null;

    public Room? GetCurrentRoom => FindRoomManager()?.CurrentRoom;

    /// <summary>A finger is on it.</summary>
    public bool IsInHand => isInHand;

    /// <summary>The finger on it has moved it.</summary>
    public bool WasDragged => wasDragged;

    public float GetHighestPoint => draggableCollider!.WorldBounds.Max.y;

    /// <summary>The height of its foot.</summary>
    public float GetLowestPoint => Transform.Position.y + supportCollider!.Offset.y - supportCollider.WorldBounds.Size.y / 2;

    /// <summary>How much of the view its touch box takes.</summary>
    internal float TouchArea => draggableCollider.OrNull()?.WorldBounds.Size is { } size ? size.x * size.y : 0;

    /// <summary>Being carried about, with its body out of the game.</summary>
    internal bool IsCarried => isInHand && wasDragged;

    private protected bool IsInSocket => Get<SocketHandlerBase>() is { InSocket: true };

    public abstract void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex);

    public abstract void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded);

    public abstract void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex);

    public virtual bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) =>
        shouldIgnoreBackground.AllTrue(worldPosition, pointerIndex);

    public virtual SortingGroup GetSortingGroup() => sortingGroup!;

    public virtual Collider2D? GetCollider() => draggableCollider;

    public virtual bool CanBlock(IBlocker toBlock) => shouldBlockInputBehind.AllTrue(toBlock);

    public virtual bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockedBy) => canBeBlocked.AllTrue(blockedBy);

    public virtual bool IsValidBlocker() => Enabled;

    public void SetCollider(Collider2D collider) => draggableCollider = collider;

    /// <summary>Has another collider take over.</summary>
    public void SwapCollider(Collider2D collider)
    {
        if (draggableCollider != null) draggableCollider.Enabled = false;
        draggableCollider = collider;
        collider.Enabled = true;
    }

    public void ShowSprites() => SetSpritesActive(true);

    public void HideSprites() => SetSpritesActive(false);

    /// <summary>Makes a holder the place it comes back to.</summary>
    public void SetOriginalParent<T>(T? parent)
    {
        if (parent is not Component component) return;

        originalParent ??= new RComponent();
        originalParent.StoredComponent = component;
    }

    public virtual void BeginFall(Collider2D[]? collidersToIgnore)
    {
    }

    /// <summary>Fetched when first needed: hidden items may be asked to come back before their first frame.</summary>
    protected RoomManager? FindRoomManager()
    {
        if (roomManager == null) ManagerRunner.FindManagerRunner()?.FillManager(ref roomManager);
        return roomManager;
    }

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner() is null)
        {
            Log.Error($"{GetType().FullName} could not find room manager on <b>{Name}</b>. Find a framework dev!", this);
            return;
        }

        if (draggableRigidbody2D == null) return;

        draggableRigidbody2D.Constraints |= BodyConstraints.FreezeRotation;
        draggableRigidbody2D.GravityScale = gravityScale;
    }

    /// <summary>What hangs in the air without a body, in a hand for one, falls from there on the next visit. What rests in a shut drawer stays.</summary>
    public virtual void PutToRest()
    {
        if (isRespawning || (IsInSocket && !IsCarried) || draggableRigidbody2D.OrNull() is not { Simulated: false } body) return;

        body.Simulated = true;
        BeginFall(null);
    }

    private void SetSpritesActive(bool active)
    {
        foreach (var renderer in GetAllBelow<SpriteRenderer>(includeInactive: true)) renderer.GameObject.SetActive(active);
    }
}
