/*
 * Lets a toy be dragged like other things until a tap hands it over to its remote. OpenRemote
 * takes it out of its socket and its parent, draws it in front and switches its dragging and
 * physics off. From then on the remote calls SetDirection, StartMoving and StopMoving, and
 * WhenFrame turns the last direction into steps that end at the limits of the room. When the
 * remote closes, it calls StopMoving and EnableDraggableComponent, and the toy falls and can be
 * dragged again.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;
using static Framework.Extensions.RemoteToyDirections;

namespace Framework.Extensions;

/// <summary>A toy that opens its remote when it is tapped, and then flies where that tells it. Its first child faces left.</summary>
public class RemoteControlledToy : Behaviour, IRemoteControlledToy, IPutToRest
{
    private const int OrderInFlight = 32000;
    private const float StepsPerSecond = 60;

    /// <summary>A finger that comes down on it so soon after its remote has closed is the one that closed it, or its second tap.</summary>
    private const float SecondsToLand = 0.5f;

    /// <summary>A step is its square: 0.25 makes 3.75 units a second.</summary>
    public float speed = 0.25f;

    /// <summary>It keeps so far from the walls, the ground and <see cref="maxY"/>.</summary>
    public float roomLimitOffset = 1;

    /// <summary>Degrees that it leans into its way.</summary>
    public float zRotationOnMove;

    public float maxY = 7.5f;
    public AudioClip? audioClip;
    public bool loopAudio = true;

    protected IRemoteControl? remoteControl;

    private Directions _currentDirection;
    private Draggable? _draggable;
    private RoomManager? _roomManager;
    /// <summary>
    /// Starts at minus infinity, so that the first touch is not taken for one that has just closed
    /// the remote.
    /// </summary>
    private float _closedAt = float.NegativeInfinity;
    private bool _isCaught;

    public bool IsMoving { get; private set; }

    public AudioController? AudioController { get; private set; }

    public virtual void StartMoving()
    {
        if (!Enabled) return;

        IsMoving = true;
        // The remote calls this again at each change of buttons; a sound that is already playing
        // goes on without a new start.
        PlayAudioClip();
    }

    public virtual void StopMoving()
    {
        // Takes back the lean that Face gave it. This works on a disabled toy too, unlike
        // StartMoving.
        Transform.LocalRotation = Quaternion.Identity;
        IsMoving = false;
        AudioController.StopIfPlaying();
    }

    public virtual void SetDirection(Directions direction) => _currentDirection = direction;

    public virtual Transform GetTransform() => Transform;

    public virtual void EnableDraggableComponent()
    {
        // Noted before the check for a draggable, as this call is how the toy learns that its
        // remote has closed.
        _closedAt = Time.Now;
        Get<SortingGroup>()?.SetInteractiveSortingLayer();
        if (_draggable.OrNull() is not { } thing) return;

        // A thing that is respawning keeps its physics off for now.
        thing.draggableRigidbody2D.OrNull()?.Simulated = !thing.IsRespawning;
        thing.Enabled = true;
        thing.BeginFall();
    }

    public virtual void DisableDraggableComponent()
    {
        if (_draggable.OrNull() is not { } thing) return;

        thing.ComeToRest();
        thing.draggableRigidbody2D.OrNull()?.Simulated = false;
        thing.Enabled = false;
    }

    public void PlayAudioClip()
    {
        if (Enabled) (AudioController ??= this.KeepSound(audioClip, loopAudio)).PlayUnlessPlaying();
    }

    public void StopAudioClip()
    {
        if (Enabled) AudioController.StopIfPlaying();
    }

    /// <summary>An open remote is no part of the room, and would not be saved.</summary>
    public void PutToRest()
    {
        CancelCall(nameof(OpenRemote));
        // Does nothing when the remote is already closed, so this may be called at any time.
        remoteControl.OrNull()?.Toggle(false);
    }

    protected override void WhenStarted()
    {
        _draggable = Get<Draggable>();
        _draggable?.onPointerDown += Draggable_onPointerDown;
        _draggable?.onPointerTap += OnPointerTap;
        _draggable?.onDestroyed += Draggable_onDestroyed;
        _roomManager = ManagerRunner.FindManager<RoomManager>();
        // Looks among inactive objects as well, since a remote hides by switching its object off.
        remoteControl = GetBelow<IRemoteControl>(includeInactive: true);
        if (remoteControl is null) Log.Warning($"{GetType().FullName} has no accessible remote. It will act as a simple draggable.", this);
        else remoteControl.Init();
    }

    protected override void WhenFrame()
    {
        if (!IsMoving) return;

        var way = _currentDirection switch
        {
            Directions.Left => Vector2.Left,
            Directions.Right => Vector2.Right,
            Directions.Up => Vector2.Up,
            _ => Vector2.Down,
        };
        // Up and down keep the look and the lean of the last way sideways.
        if (way.x != 0) Face(way.x);

        // With speed at 0.25 and 60 frames a second, one frame moves it by 0.25 * 0.25 = 0.0625
        // units. Slower frames make longer steps, so the pace stays the same.
        var next = (Vector2)Transform.Position + way * (Maths.Lerp(0, speed, speed) * Time.Delta * StepsPerSecond);
        // A step that would pass a limit is dropped whole, not shortened, so the toy halts up to
        // one step before it.
        if (_roomManager?.CurrentRoom is not { } room || !MayGoTo(next, room)) return;

        Transform.Position = next;
        ToyPad.Trail(Transform);
    }

    protected override void WhenDestroyed()
    {
        _draggable?.onPointerDown -= Draggable_onPointerDown;
        _draggable?.onPointerTap -= OnPointerTap;
        _draggable?.onDestroyed -= Draggable_onDestroyed;
        // A remote below the toy goes with it. One that hangs elsewhere would be left behind, so
        // it is destroyed by hand.
        if (remoteControl.OrNull()?.GetTransform() is { IsLeaving: false } remote && !remote.IsChildOf(Transform)) Destroy(remote.GameObject);
    }

    protected virtual void OnPointerTap(UpInputData inputData)
    {
        if (!_isCaught) OpenRemote();
    }

    /// <summary>
    /// Judged when the finger comes down, because the tap is told only later. With the remote
    /// closed at 10.0, a finger at 10.3 is caught and its tap opens nothing; one at 10.6 opens it
    /// again.
    /// </summary>
    private void Draggable_onPointerDown(DownInputData inputData) => _isCaught = Time.Now - _closedAt < SecondsToLand;

    private void OpenRemote()
    {
        if (!Enabled || remoteControl.OrNull() is not { } remote) return;
        // A toy that its socket will not let go stays there, and the remote stays shut.
        if (Get<SocketHandlerBase>() is { InSocket: true } handler && !handler.DiscardFromCurrentSocket(drop: false)) return;

        remote.Toggle(true);
        Get<SortingGroup>()?.SortingOrder = OrderInFlight;

        // The view trails behind it, so it crosses its remote.
        Get<SortingGroup>()?.SetOverlaySortingLayer();
        this.SetNullParent();
        DisableDraggableComponent();
    }

    private void Draggable_onDestroyed(Draggable thing)
    {
        // When the toy itself is leaving, WhenDestroyed sees to the remote.
        if (!IsLeaving) PutToRest();
    }

    private void Face(float side)
    {
        // Left is -1 and leans by plus the angle, right is 1 and leans by minus the angle.
        Transform.LocalRotation = Quaternion.AboutZ(-side * zRotationOnMove);
        if (Transform.ChildCount == 0) return;

        // The hop of the tap that opened the remote would turn it back.
        var look = Transform.GetChild(0);
        // The product is above zero only while the picture faces the wrong way: scale 1 looks
        // left, so with side 1 it must turn. Tweens are therefore ended at a turn and not in every
        // frame.
        if (look.LocalScale.x * side > 0) look.KillTweens(complete: true);
        look.LocalScale = new Vector3(-side, 1, 1);
    }

    /// <summary>
    /// Only the limit ahead is checked, so a toy that is already outside can still come back. With
    /// maxY 7.5 and an offset of 1, it climbs while the next y is below 6.5 and sinks while it is
    /// above 1.
    /// </summary>
    private bool MayGoTo(Vector2 next, Room room) => _currentDirection switch
    {
        Directions.Left => next.x > room.LeftLimit + roomLimitOffset,
        Directions.Right => next.x < room.RightLimit - roomLimitOffset,
        Directions.Up => next.y < maxY - roomLimitOffset,
        _ => next.y > roomLimitOffset,
    };
}
