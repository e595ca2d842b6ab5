using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// Takes a skateboard with its rider through a run, step by step, by moving the socket that it is put into. Nobody can get onto a
/// board in there, so one without a rider, or after its run, is left standing on the ramp: whoever gets on sets off.
/// </summary>
public sealed class Zorvi2SkatingPlace : Behaviour, IPutToRest
{
    /// <summary>By then, the last board is out of the way.</summary>
    private const float SecondsBetween = 0.7f;

    /// <summary>A board covers so much of the start.</summary>
    private const float HalfBoard = 1;

    public List<TweenAnimation?> tweenAnimations = [];

    /// <summary>It waits at the place of its parent.</summary>
    public Socket? socket;

    public ActionAudioControl? actionAudioControl;

    private CharacterController? characterController;
    private Socket? _deck;

    /// <summary>Of all boards that stand on the ramp.</summary>
    private readonly List<Socket> _freeDecks = [];

    /// <summary>Those whose riders wait until another board is out of the way or the gate opens.</summary>
    private readonly List<Socket> _waitingDecks = [];

    private int stateIndex;
    private bool characterIsSitting;

    public void EnableSocket()
    {
        SetOpen(true);
        foreach (var board in GetAllBelow<Skateboard>())
        {
            AwaitRider(board);
            Await(board.GetBelow<Socket>());
        }

        SendNext();
    }

    public void DisableSocket()
    {
        socket!.TryToRemoveAll(drop: true, supressErrors: false);
        SetOpen(false);
    }

    /// <summary>Whoever is under way stands at the start again, as after a run.</summary>
    public void PutToRest()
    {
        if (socket!.GetBelow<Skateboard>() is null) return;

        socket.Transform.KillTweens();
        socket.Transform.ResetLocal();
        SetDown();
        SetOpen(true);
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (characterController.OrNull()?.Transform.IsChildOf(leaving.Transform) == true) SetCharacterSitting(false);
    }

    protected override void WhenStarted()
    {
        socket.Listen(Socket_onReceivedHandlerBase, Socket_onRemovedHandlerBase);
        socket.OrNull()?.shouldReceiveSocketHandler += IsSeenAtStart;
        if (socket.FirstHeld() is null) GetAllBelow<Skateboard>().ForEach(AwaitRider);
    }

    protected override void WhenDestroyed()
    {
        foreach (var deck in _freeDecks) deck.OrNull()?.onReceivedHandlerBase -= RiderCame;
    }

    private bool IsOpen => socket!.Get<Zone>()?.zoneCollider.OrNull()?.Enabled == true;

    private void SetOpen(bool open) => socket!.Get<Zone>()?.zoneCollider.OrNull()?.Enabled = open;

    /// <summary>Of two empty boards that wait there, one would hide the other. The second stays where it is let go.</summary>
    private bool IsSeenAtStart(SocketHandlerBase board, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData) =>
        board.GetBelow<CharacterController>() is not null
        || !_freeDecks.Exists(deck => deck != null && !deck.Transform.IsChildOf(board.Transform) && Vector2.Distance(deck.Transform.Position, socket!.Transform.Parent!.Position) <= HalfBoard);

    private void Socket_onReceivedHandlerBase(Socket start, SocketHandlerBase? received)
    {
        characterController = start.GetBelow<CharacterController>();
        if (characterController is null)
        {
            Log.Info("Failed getting the CharacterController!", this);
            SetDown();
            return;
        }

        if (received?.Get<Skateboard>() is not { } board || tweenAnimations.Count == 0) return;

        board.StartWheelRotation();
        board.ResetScale();
        _deck = board.GetBelow<Socket>();
        _deck?.onRemovedHandlerBase += RiderLeft;
        (stateIndex, characterIsSitting) = (0, false);
        CreateTween();
    }

    private void CreateTween()
    {
        if (tweenAnimations.ElementAtOrDefault(stateIndex++) is not { } step)
        {
            SetCharacterSitting(false);
            SetDown();
            return;
        }

        if (step.executeActionAudioControl) actionAudioControl.OrNull()?.Execute();
        SetCharacterSitting(step.characterSittingState);

        var carrier = socket!.Transform;
        carrier.TweenLocalMoveY(step.endPos.y, step.speed).Ease(step.curveY);
        carrier.TweenLocalTurn(step.rotation, step.speed).Ease(step.curveRotation);
        carrier.TweenLocalMoveX(step.endPos.x, step.speed).Ease(step.curveX).OnCompleted(CreateTween);
        carrier.LocalScale = new Vector3(carrier.LocalScale.x * (step.flipX ? -1 : 1), 1, 1);
    }

    private void SetDown()
    {
        if (socket.FirstHeld()?.Get<Draggable>() is not { } board || !socket!.TryToRemove(board, drop: false, supressErrors: false)) return;

        board.BeginFall();
        AwaitRider(board.Get<Skateboard>());
    }

    private void AwaitRider(Skateboard? board)
    {
        if (board?.GetBelow<Socket>() is not { } deck || _freeDecks.Contains(deck)) return;

        _freeDecks.Add(deck);
        deck.onReceivedHandlerBase += RiderCame;
    }

    private void RiderCame(Socket deck, SocketHandlerBase? rider)
    {
        if (deck.GetAbove<Skateboard>() is not { } board || !board.Transform.IsChildOf(Transform)) return;
        if (!IsOpen || !socket!.TryToReceive(board.GameObject)) Await(deck);
    }

    private void Await(Socket? deck)
    {
        if (deck is not null && !_waitingDecks.Contains(deck)) _waitingDecks.Add(deck);
    }

    private void SendNext()
    {
        _waitingDecks.RemoveAll(static deck => deck.OrNull().FirstHeld() is null);
        if (_waitingDecks.FirstOrDefault() is not { } next) return;

        _waitingDecks.Remove(next);
        RiderCame(next, null);
    }

    private void SetCharacterSitting(bool sit)
    {
        if (characterController == null || sit == characterIsSitting) return;

        characterController.ChangeBodyState(sit ? CharacterState.Sitting : CharacterState.Standing);
        characterIsSitting = sit;
    }

    private void RiderLeft(Socket deck, SocketHandlerBase? rider)
    {
        characterController.OrNull()?.ChangeBodyState(CharacterState.Standing);
        characterController = null;
    }

    private void Socket_onRemovedHandlerBase(Socket start, SocketHandlerBase? removed)
    {
        SetCharacterSitting(false);
        _deck?.onRemovedHandlerBase -= RiderLeft;
        (characterController, _deck) = (null, null);

        var carrier = start.Transform;
        if (removed.OrNull()?.Get<Skateboard>() is { } board)
        {
            // It stays where it was lifted, and takes no mirroring along.
            board.StopWheelRotatation();
            if (board.Transform.Parent == carrier) board.Transform.SetParent(null);
            (board.Transform.LocalRotation, board.Transform.LocalScale) = (Quaternion.Identity, Vector3.One);
        }

        carrier.KillTweens();
        carrier.ResetLocal();
        CallLater(nameof(SendNext), SecondsBetween);
    }

    /// <summary>One step of a run.</summary>
    [Serializable]
    public class TweenAnimation
    {
        /// <summary>The board turns round as the step begins.</summary>
        public bool flipX;

        /// <summary>The rider crouches.</summary>
        public bool characterSittingState;

        public bool executeActionAudioControl;
        public Vector2 endPos;
        public AnimationCurve? curveX = AnimationCurve.Linear(0, 0, 1, 1);
        public AnimationCurve? curveY = AnimationCurve.Linear(0, 0, 1, 1);

        /// <summary>How long the step takes, in seconds.</summary>
        public float speed;

        public float rotation;
        public AnimationCurve? curveRotation = AnimationCurve.Linear(0, 0, 1, 1);
    }
}
