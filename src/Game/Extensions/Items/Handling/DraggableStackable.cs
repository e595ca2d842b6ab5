using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Lets things of one kind be piled up. A pile is a chain: each thing hangs on the one below it, so whoever takes one takes
/// all above it along.
/// </summary>
public partial class DraggableStackable : Behaviour, IPutToRest
{
    private const int NoLimit = -1;

    /// <summary>Only things with the same one go on each other.</summary>
    [RequiredField]
    public KeyTag? KeyTag;

    public bool canStack = true;
    public bool canStackOnTopOfThis = true;

    /// <summary>It joins only piles that are lower than this; -1 for any.</summary>
    public int stackLimit = NoLimit;

    public AudioClip? stackingSound;

    /// <summary>How high it lies above the thing below.</summary>
    public float stackHeightOffset = 0.3f;

    /// <summary>The height of its touch box while it lies on another.</summary>
    public float stackCollidersOffset = 0.1f;

    /// <summary>Colours the thing that it would be put on, if that has this set too.</summary>
    public bool addTint;

    public Color stackTopColor = new(0, 1, 0);

    /// <summary>Holds the thing that lies on this one.</summary>
    public GameObject? stack;

    /// <summary>The pile that a new room begins with, from the bottom up.</summary>
    public List<DraggableStackable> editorStack = [];

    private Draggable? _draggable;

    [Saved]
    private DraggableStackable? _stackableParent;

    /// <summary>It has been part of a pile, below or above, since it was last carried alone.</summary>
    [Saved]
    private bool _inStack;

    [Saved]
    private Vector2 _originalColliderOffset;

    [Saved]
    private int _stackSize = 1;

    [Saved]
    private bool _firstStart = true;

    /// <summary>Its touch box has been moved for a pile.</summary>
    [Saved, SavedLast]
    private bool _colliderMoved;

    public bool HasItemInStack => GetItemInStack is not null;

    /// <summary>The thing that lies directly on this one.</summary>
    public DraggableStackable? GetItemInStack => stack.OrNull()?.GetBelow<DraggableStackable>();

    /// <summary>All above it.</summary>
    public DraggableStackable[] GetStackbales => [.. stack.OrNull()?.GetAllBelow<DraggableStackable>(includeInactive: true) ?? []];

    /// <summary>Itself and all below it.</summary>
    private int Height => 1 + (_stackableParent.OrNull()?.Height ?? 0);

    /// <summary>Those of the things above it come first in a pile that was saved.</summary>
    private Socket? OwnSocket =>
        GetAllBelow<Socket>(includeInactive: true).Find(place => ReferenceEquals(place.GetAbove<DraggableStackable>(includeInactive: true), this));

    private Collider2D? TouchBox => _draggable.OrNull()?.draggableCollider.OrNull();

    /// <summary>Piles up what designers have listed, and makes the place under the pile the home of all.</summary>
    public virtual void BuildStack()
    {
        var holder = GetAbove<PlacementCollider>() ?? (Component?)GetAbove<Socket>();
        var pile = editorStack.FindAll(static item => item != null);
        for (var i = pile.Count - 1; i > 0; i--)
        {
            pile[i].LieOn(pile[i - 1]);
            pile[i]._draggable?.SetOriginalParent(holder);
        }
    }

    public virtual void AddToStack(DraggableStackable parent)
    {
        if (LieOn(parent)) PlaySound();
    }

    public virtual bool ShouldGoIntoStack(DraggableStackable stackTopItem) =>
        (stackLimit == NoLimit || stackTopItem.Height < stackLimit)
        && !stackTopItem.HasItemInStack
        && stackTopItem.KeyTag == KeyTag
        && stackTopItem.canStackOnTopOfThis
        && canStack
        && stackTopItem.GetBelow<Socket>() is not { Count: > 0 }
        && stackTopItem._draggable is not { IsFalling: true } // a hand has just let go of it for this one
        && !IsShutIn(stackTopItem);

    /// <summary>From now on it is a thing by itself.</summary>
    public void ResetProperties()
    {
        (_stackSize, _inStack, canStackOnTopOfThis) = (1, false, true);
        if (_colliderMoved && TouchBox is { } box) box.Offset = _originalColliderOffset;

        _colliderMoved = false;
        LeaveParent();
        ToggleChildrenSockets(true);
    }

    public void ToggleChildrenSockets(bool enable)
    {
        foreach (var socket in GetAllBelow<Socket>(includeInactive: true)) socket.Enabled = enable;
    }

    public void PlaySound() => this.PlayHere(stackingSound);

    public void ToggleEvents(bool add)
    {
        if (_draggable.OrNull() is not { } item) return;

        var socket = OwnSocket;
        var handler = Get<SocketHandlerBase>();
        item.onZoneEnter -= Draggable_OnZoneEnter;
        item.onZoneExit -= Draggable_OnZoneExit;
        item.onZoneDrop -= Draggable_OnZoneDrop;
        item.onPointerMoved -= Draggable_OnPointerMoved;
        item.shouldTryToDoPlacement -= FindsNoPile;
        item.onDestroyed -= Draggable_OnDestroyed;
        item.onRespawned -= DraggableStackable_OnRespawned;
        if (handler is not null) handler.shouldBeReceivedBySocket -= IsFree;
        if (socket is not null) socket.shouldReceiveSocketHandler -= IsUncovered;

        ListenToParent(add);
        if (!add) return;

        item.onZoneEnter += Draggable_OnZoneEnter;
        item.onZoneExit += Draggable_OnZoneExit;
        item.onZoneDrop += Draggable_OnZoneDrop;
        item.onPointerMoved += Draggable_OnPointerMoved;
        item.shouldTryToDoPlacement += FindsNoPile;
        item.onDestroyed += Draggable_OnDestroyed;
        item.onRespawned += DraggableStackable_OnRespawned;
        if (handler is not null) handler.shouldBeReceivedBySocket += IsFree;
        if (socket is not null) socket.shouldReceiveSocketHandler += IsUncovered;
    }

    protected override void WhenCreated()
    {
        _draggable = Get<Draggable>();
        if (_draggable is null)
        {
            Log.Error($"{GetType().FullName} missing draggable on {GameObject}", this);
        }
        else if (KeyTag is null)
        {
            Log.Error($"{GetType().FullName} needs a unique KeyTag: {GameObject}", this);
            StandDown();
        }
        else
        {
            ToggleEvents(true);
        }
    }

    protected override void WhenStarted()
    {
        if (_firstStart) BuildStack();

        _firstStart = false;
    }

    protected override void WhenDestroyed()
    {
        ResetTints();
        ToggleEvents(false);
    }

    /// <summary>It has lost its support, and falls.</summary>
    protected virtual void DraggableStackableParent_OnDestroyed(Draggable below)
    {
        this.SetNullParent();

        // What it lay on may have shrunk to nothing by now.
        Transform.LocalScale = Vector3.One;
        Transform.LocalRotation = Quaternion.Identity;
        Transform.Position = below.Transform.Position + new Vector3(0, stackHeightOffset);
        ResetProperties();
        _draggable!.BeginFall();
    }

    protected virtual void Draggable_OnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (FindTop(zoneEventData) is { } top) AddToStack(ReachesOver(zoneEventData.Zone!, top) ?? top);
    }

    /// <summary>A part of a pile that is carried off stays a pile, and joins no other.</summary>
    protected virtual void Draggable_OnPointerMoved(DragInputData inputData)
    {
        if (!Enabled) return;

        if (HasItemInStack)
        {
            LeaveParent();
        }
        else if (_inStack)
        {
            if (_stackableParent != null) _stackableParent._stackSize--;

            ResetProperties();
        }

        _draggable!.ignoreGravity = false;
    }

    /// <summary>It comes back on top of its like, if there are any right where it belongs. Beside others it lies as it did.</summary>
    protected virtual void DraggableStackable_OnRespawned(Draggable item)
    {
        ResetProperties();
        if (Transform.Parent?.GetAllBelow<DraggableStackable>().FindLast(IsCompany) is { } top)
        {
            if (ShouldGoIntoStack(top)) AddToStack(top);
        }
        else if (Get<DraggableSocketHandler>() is { CurrentSocket: { } socket } handler && socket.receiveData.snapTransform != null)
        {
            Transform.LocalPosition = handler.GetSnappingOffset(socket.receiveData, null, null);
        }

        bool IsCompany(DraggableStackable other) =>
            other.KeyTag == KeyTag && !other.IsChildOf(this) && MathF.Abs(other.Transform.Position.x - Transform.Position.x) < TouchBox?.WorldBounds.extents.x;
    }

    /// <summary>Through its shut door, an oven shows plates, but takes none.</summary>
    private bool IsShutIn(DraggableStackable pile)
    {
        if (pile.GetAbove<Socket>()?.zone.OrNull() is not { zoneCollider: { } area } place) return false;

        var (blockers, _) = IBlockerExtensions.PointCastForBlockers(area.WorldBounds.center, LayerMask.All);
        return !IBlockerExtensions.GetSortedBlockers<Zone>(Array.FindAll(blockers, one => one is not Component thing || !thing.IsChildOf(this))).Contains(place);
    }

    /// <summary>The top of the pile that a zone belongs to, if this may go there.</summary>
    private DraggableStackable? FindTop(ZoneEventData zoneEventData) =>
        Enabled && !_inStack && zoneEventData.Zone.OrNull() is { Enabled: true } zone && zone.Get<DraggableStackable>() is { } pile
            ? pile.GetAllBelow<DraggableStackable>().Find(ShouldGoIntoStack)
            : null;

    /// <summary>The low pile before or beside a higher one, if it is held above that and only reaches into the other.</summary>
    private DraggableStackable? ReachesOver(Zone zone, DraggableStackable top) =>
        zone.zoneCollider.OrNull()?.Contains(TouchBox!.WorldBounds.center) == false && FindTopBelow() is { } low
        && low.FindOutermostGroup() is { } front && top.FindOutermostGroup() is { } back && !back.IsInFront(front)
            ? low
            : null;

    /// <summary>Of all piles that it is close above, the one that it meets first on its way down.</summary>
    private DraggableStackable? FindTopBelow() =>
        GameObject.Scene.GetAll<DraggableStackable>().FindAll(IsCloseAbove).MaxBy(static top => top.TouchBox!.WorldBounds.Max.y);

    /// <summary>No higher than it is tall, not beside it, not on a board between them, and not behind somebody's head.</summary>
    private bool IsCloseAbove(DraggableStackable top) =>
        TouchBox?.WorldBounds is { } own && top.TouchBox?.WorldBounds is { } other
        && own.Min.y >= other.Max.y && own.Min.y - other.Max.y < own.Size.y && MathF.Abs(own.center.x - other.center.x) <= other.extents.x
        && top.Get<Zone>() is { Enabled: true } && ShouldGoIntoStack(top) && !HasBoardBetween(own, other)
        && !_draggable!.IsBehindSomebody(top, own.Min.y - other.Max.y);

    private bool HasBoardBetween(Bounds own, Bounds below) =>
        GameObject.Scene.GetAll<PlacementCollider>().Exists(board =>
            board.Ground is { IsActiveAndEnabled: true, WorldBounds: var edge } && edge.Max.y >= below.Max.y && edge.Max.y <= own.Min.y
            && edge.Min.x <= own.center.x && edge.Max.x >= own.center.x);

    private bool LieOn(DraggableStackable parent)
    {
        if (!Enabled || _draggable.OrNull() is not { } item || parent.IsChildOf(this)) return false;
        if (Get<SocketHandlerBase>()?.DiscardFromCurrentSocket(drop: false) == false) return false;

        LeaveParent();
        _stackableParent = parent;
        ListenToParent(true);
        item.ComeToRest();
        item.ignoreGravity = true;
        Transform.KillTweens();
        Transform.SetParent(parent.GetOrMakeStack());
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (new Vector3(0, stackHeightOffset), Quaternion.Identity, Vector3.One);
        if (TouchBox is { } box)
        {
            if (!_colliderMoved) _originalColliderOffset = box.Offset;

            (box.Offset, _colliderMoved) = (new Vector2(0, stackCollidersOffset), true);
        }

        _stackSize = ++parent._stackSize;
        (parent._inStack, parent.canStackOnTopOfThis, _inStack) = (true, false, true);
        ToggleChildrenSockets(false);
        return true;
    }

    /// <summary>It hangs on the look, so that the pile hops and swings with the lowest.</summary>
    private Transform GetOrMakeStack()
    {
        if (stack != null) return stack.Transform;

        var look = Transform.ChildCount > 0 ? Transform.GetChild(0) : Transform;
        look.KillTweens(complete: true);
        stack = new GameObject("Stack", Transform);
        stack.Transform.SetParent(look);
        stack.Transform.LocalPosition = Vector3.Zero;
        return stack.Transform;
    }

    private void LeaveParent()
    {
        if (_stackableParent is null) return;

        ListenToParent(false);
        if (_stackableParent != null)
        {
            _stackableParent.canStackOnTopOfThis = true;

            // The lowest may come from a higher pile, in which it took nothing.
            if (_stackableParent._stackableParent == null) _stackableParent.OwnSocket?.Enabled = true;
        }

        _stackableParent = null;
        _draggable!.ignoreGravity = false;
    }

    private void ListenToParent(bool listen)
    {
        if (_stackableParent.OrNull()?.Get<Draggable>() is not { } below) return;

        below.onDestroyed -= DraggableStackableParent_OnDestroyed;
        if (listen) below.onDestroyed += DraggableStackableParent_OnDestroyed;
    }

    /// <summary>Let go close above a pile, whose zone ends at its top, it comes down on that and on nothing else.</summary>
    private bool FindsNoPile(Vector2 worldPosition, int pointerIndex, bool discarded)
    {
        if (!Enabled || _inStack || discarded || !_draggable!.WasDragged || Get<SocketHandlerBase>() is { InSocket: true }) return true;
        if (FindTopBelow() is not { } top) return true;

        var before = Transform.Position;
        AddToStack(top);
        _draggable.GlideFrom(before);
        return false;
    }

    /// <summary>It must not wait inside a pile that may be carried out of the room.</summary>
    private void Draggable_OnDestroyed(Draggable item)
    {
        if (_stackableParent.OrNull() is { } below && this.IsChildOf(below)) this.SetNullParent();

        LeaveParent();
    }

    /// <summary>What has just been put on a pile is not taken by a socket that it was let go over as well.</summary>
    private bool IsFree(Socket socket, ZoneEventData? zoneData, DraggableEventData? draggableData) => _stackableParent == null;

    /// <summary>Nothing is served on the lowest plate of a pile.</summary>
    private bool IsUncovered(SocketHandlerBase handler, ZoneEventData? zoneData, DraggableEventData? draggableData) => !HasItemInStack;
}
