/*
 * Turns the dragging of a bottle over sockets into a pour. Entering a tagged socket remembers the
 * receiver beside it and starts a turn of the picture, whose completion foams that receiver and
 * schedules the turn back. Leaving the socket, lifting the finger, coming to rest and the cooldown
 * all lead to RotateBack. These steps share the tween, the tilt flag and the remembered receiver.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A bottle that tilts over certain sockets, and has whoever is beside them foam.</summary>
public class Shampoo : Behaviour, IPutToRest, IMovesLook
{
    /// <summary>Otherwise the foam comes at once.</summary>
    public bool rotate = true;

    public float rotationDuration = 0.3f;
    public float rotationAngle = 45;

    /// <summary>Seconds that it stays tilted.</summary>
    public float rotatedCooldown = 1;

    /// <summary>What its foam looks like.</summary>
    public ParticleSystemEntity? particleSystemEntity;

    public SocketTag?[] socketTags = [];
    public FrameworkEvent animationStart = new();
    public FrameworkEvent animationEnd = new();
    public FrameworkEvent shampooAdded = new();

    private DraggableSocketHandler? _handler;
    private Draggable? _draggable;
    private IShampooInteractor? _shampooInteractor;
    private Tween _turn;
    private bool _isTilted;

    public event Action? onAnimationStart;

    public event Action? onAnimationEnd;

    public event Action? onShampooAdded;

    /// <summary>
    /// RotateBack clears the flag before the picture has turned back, so a running tween has to
    /// count as well.
    /// </summary>
    LookParts IMovesLook.MovedParts => _isTilted || _turn.IsRunning ? LookParts.Turn : LookParts.None;

    private Transform? Look => Transform.ChildCount > 0 ? Transform.GetChild(0) : null;

    public virtual void StartControllerParticles()
    {
        _shampooInteractor.OrNull()?.PlayShampooParticles(particleSystemEntity.OrNull());
        EventPair.Raise(onShampooAdded, shampooAdded);
    }

    public void PutToRest()
    {
        // RotateBack first swaps a tilt for the turn to 0, so completing the tween sets the bottle
        // upright at once instead of finishing the tilt and pouring.
        RotateBack();
        _turn.Kill(complete: true);
    }

    protected override void WhenStarted()
    {
        (_handler, _draggable) = (Get<DraggableSocketHandler>(), Get<Draggable>());
        _handler?.onOverSocketEnter += Handler_onOverSocketEnter;
        _handler?.onOverSocketExit += Handler_onOverSocketExit;
        _handler?.shouldBeReceivedBySocket += Handler_onShouldBeReceivedBySocket;
        _draggable?.onPointerUp += Draggable_onPointerUp;
    }

    protected override void WhenDestroyed()
    {
        _handler?.onOverSocketEnter -= Handler_onOverSocketEnter;
        _handler?.onOverSocketExit -= Handler_onOverSocketExit;
        _handler?.shouldBeReceivedBySocket -= Handler_onShouldBeReceivedBySocket;
        _draggable?.onPointerUp -= Draggable_onPointerUp;
    }

    /// <summary>A shelf takes the bottle, whatever those who sit next to it wear on their heads.</summary>
    protected virtual bool Handler_onShouldBeReceivedBySocket(Socket socket, ZoneEventData? zoneData, DraggableEventData? draggableData) =>
        !socket.HasTag(socketTags) || (ReceiverBeside(socket)?.CanApplyShampoo() ?? true);

    protected virtual void Handler_onOverSocketEnter(Socket socket, ZoneEventData zoneData, DraggableEventData draggableData)
    {
        if (!socket.HasTag(socketTags)) return;

        _shampooInteractor = ReceiverBeside(socket);
        // With the default angle of 45, a socket at x 2 and a bottle at x 3 give a turn to +45; at
        // equal x the direction is -1. Without a child to turn, it pours at once.
        if (rotate && Look is { } look) Tilt(look, socket.Transform.Position.x < Transform.Position.x ? 1 : -1);
        else StartControllerParticles();
    }

    protected virtual void Handler_onOverSocketExit(Socket socket, ZoneEventData zoneData, DraggableEventData draggableData)
    {
        // It may be over the next head already.
        if (!socket.HasTag(socketTags) || !ReferenceEquals(ReceiverBeside(socket), _shampooInteractor)) return;

        _shampooInteractor = null;
        RotateBack();
    }

    /// <summary>
    /// The search starts at the socket's parent, so the receiver need not be below the socket
    /// itself; without a parent there is none.
    /// </summary>
    private static IShampooInteractor? ReceiverBeside(Socket socket) => socket.Transform.Parent?.GetBelow<IShampooInteractor>();

    private void Draggable_onPointerUp(UpInputData inputData) => RotateBack();

    private void Tilt(Transform look, int direction)
    {
        // A turn back still pending from an earlier pour would otherwise cut this tilt short.
        CancelCall(nameof(RotateBack));
        _turn.Kill();
        _isTilted = true;
        _turn = look.TweenLocalTurn(direction * rotationAngle, rotationDuration).OnCompleted(Pour);
        EventPair.Raise(onAnimationStart, animationStart);
    }

    private void Pour()
    {
        EventPair.Raise(onAnimationEnd, animationEnd);
        StartControllerParticles();
        // Counted from the end of the tilt: with the defaults the turn back starts about 1.3
        // seconds after entering, 0.3 plus 1.
        CallLater(nameof(RotateBack), rotatedCooldown);
    }

    private void RotateBack()
    {
        // Several triggers may call this for one tilt; only the first acts, so the turn back is
        // not restarted.
        if (!_isTilted) return;

        CancelCall(nameof(RotateBack));
        _turn.Kill();
        _isTilted = false;
        _turn = Look?.TweenLocalTurn(0f, rotationDuration) ?? default;
    }
}
