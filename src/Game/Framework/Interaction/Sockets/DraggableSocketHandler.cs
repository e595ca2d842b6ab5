using Framework.Utility;

namespace Framework.Core.Sockets;

/// <summary>
/// Lets an item fit into sockets: which kinds, how it sits in them, how it gets there and out again.
/// </summary>
public partial class DraggableSocketHandler : SocketHandlerBase, IPutToRest
{
    private const float Nothing = 0.01f;

    public Draggable? draggable;

    /// <summary>The kinds of sockets the item fits, the most important first.</summary>
    public TagData[] tagData = [];

    /// <summary>The item leans towards sockets that allow it.</summary>
    public bool allowSnapPreview = true;

    /// <summary>The parts that lean; the first child always does.</summary>
    public SnapModule[] snapModules = [];

    /// <summary>Just arrived: it does not lean again before it has left.</summary>
    [Saved]
    private bool snapDisabled;

    public FrameworkEvent snappedToSocket = new();
    public FrameworkEvent unsnappedFromSocket = new();

    [Saved]
    protected Vector2 originalDraggableColliderSize;

    [Saved]
    protected Vector2 originalDraggableColliderOffset;

    [Saved]
    protected Vector2 originalSupportColliderOffset;

    [Saved]
    protected bool originalColliderChanged;

    /// <summary>Sizes for the main collider are radii.</summary>
    public bool originalColliderIsCircle;

    [NotSaved]
    public DraggableSnap snapper = new();

    /// <summary>Adjusts where the item sits in a socket.</summary>
    [NotSaved]
    public OverrideSnappingOffset? overrideSnappingOffset;


    public delegate Vector2 OverrideSnappingOffset(Socket socket, Vector2 offset);

    protected override void WhenCreated()
    {
        draggable = Get<Draggable>();
        if (draggable is not null)
        {
            draggable.onPointerDown += Draggable_OnPointerDown;
            draggable.onPointerUp += Draggable_OnPointerUp;
            draggable.onPointerDown += RememberPlace;
            draggable.onPointerUp += PutBack;
            draggable.onPointerDrag += Dragged;
            draggable.onDestroyed += Leave;
            draggable.shouldTryToDoPlacement += ShouldTryToDoPlacement;
            if (originalDraggableColliderSize.x < Nothing) RecordColliders(draggable);
        }

        snapper.OnLockEnd += OnSnapped;
        snapper.OnUnlock += OnUnSnapped;
        if (Transform.ChildCount > 0 && !Array.Exists(snapModules, module => ReferenceEquals(module.transform, Transform.GetChild(0))))
        {
            snapModules = snapModules.Add(new SnapModule(Transform.GetChild(0), 1));
        }
    }

    protected override void WhenDestroyed()
    {
        if (draggable != null)
        {
            draggable.onPointerDown -= Draggable_OnPointerDown;
            draggable.onPointerUp -= Draggable_OnPointerUp;
            draggable.onPointerDown -= RememberPlace;
            draggable.onPointerUp -= PutBack;
            draggable.onPointerDrag -= Dragged;
            draggable.onDestroyed -= Leave;
            draggable.shouldTryToDoPlacement -= ShouldTryToDoPlacement;
        }

        snapper.OnLockEnd -= OnSnapped;
        snapper.OnUnlock -= OnUnSnapped;

        // Whatever the socket says to it, there will be nothing left to hold.
        var socket = CurrentSocket;
        if (!GameObject.Scene.IsUnloading) DiscardFromCurrentSocket(drop: false);
        socket?.Forget(this);
        ForgetSocket();
    }

    protected virtual void Draggable_OnPointerDown(DownInputData inputData)
    {
    }

    protected virtual void Draggable_OnPointerUp(UpInputData inputData)
    {
    }

    /// <summary>A room is saved with the item in its place, not on the way there or in a hand that has to give it back.</summary>
    void IPutToRest.PutToRest()
    {
        EndArrival();
        PutBackAtOnce();
        snapper.UnlockAtOnce();
    }

    private void RecordColliders(Draggable item)
    {
        if (item.draggableCollider.OrNull() is { } main)
        {
            originalDraggableColliderSize = main switch
            {
                CircleCollider2D circle => new Vector2(circle.Radius, 0),
                BoxCollider2D box => box.Size,
                _ => originalDraggableColliderSize,
            };
            originalDraggableColliderOffset = main.Offset;
        }

        if (item.supportCollider != null) originalSupportColliderOffset = item.supportCollider.Offset;
    }
}
