/*
 * Runs a candy machine from three inputs that may come in any order: a tap for the motor, a bag of
 * sugar tipped in a zone, and a stick put in a socket. Each handler records its part and starts
 * growth once the others are there. Growth is a tween on the candy's scale, and its completion
 * marks the candy as grown. Taking a grown candy out uses up the sugar, so the next one needs a
 * new bag.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>With sugar poured in, a stick in its socket and the motor running, the candy on the stick grows to its full size.</summary>
public sealed class Zorvi2CottonCandyMachine : Behaviour, IPutToRest
{
    private const string SugarBag = "candybag";
    /// <summary>
    /// A bag whose sprite animator stands at this index is not poured.
    /// </summary>
    private const int EmptyBag = 3;
    private const float TimeToGrow = 2;
    /// <summary>
    /// Growth ends at scale 1, so anything above this counts as full-grown.
    /// </summary>
    private const float GrownSize = 0.9f;
    private const int OrderBehind = 101;
    private const int OrderInFront = 103;

    public Clickable? buttonClickable;
    public bool isOn;

    /// <summary>The drum.</summary>
    public ActionBaseAnimator? emptyRotationAnimation;

    public Zone? sugarZone;
    public ParticleSystemEntity? psEntity;

    /// <summary>Its curves take the stick half round the drum, and their revert the other half.</summary>
    public Socket? candySocket;

    /// <summary>Only kept.</summary>
    public Vector2 defaultSocketPos;

    public AudioClip? pourSugar;
    public AudioClip? cottonCandyMachineMotor;
    public AudioClip? cottonCandyReady;

    private bool hasSugar;
    private bool isGrownCandy;

    /// <summary>Sugar that was poured into the running drum flies about as threads until a stick has gathered it.</summary>
    private bool _hasThreads;

    private SortingGroup? socketSortingGroup;
    private ActionTransformCurves? atc2;
    private AudioController? cottonCandyMachineMotorAC;
    /// <summary>
    /// The bag being listened to, kept so that its handler can be taken off again.
    /// </summary>
    private ActionTransformCurves? _pouringBag;
    private Tween _growth;

    private Draggable? Stick => candySocket.OrNull()?.GetBelow<Draggable>();

    private Transform? Candy => Stick?.Get<ActionSpriteAnimator>()?.target.OrNull();

    private bool HoldsGrownCandy => Candy is { LocalScale.x: > GrownSize };

    public void PutToRest() => _growth.Kill(complete: true);

    protected override void WhenStarted()
    {
        socketSortingGroup = candySocket!.Get<SortingGroup>();
        atc2 = candySocket.Get<ActionTransformCurves>();
        buttonClickable!.onPointerTap += HandleMachine;
        sugarZone!.onDraggableEnter += SugarZone_onDraggableEnter;
        sugarZone.onDraggableExit += SugarZone_onDraggableExit;
        candySocket.Listen(CandySocket_onReceivedHandlerBase, CandySocket_onRemovedHandlerBase);
        atc2?.curves.OnExecuteEnd += RotationExecuteEnded;
        atc2?.curves.OnRevertEnd += RotationRevertEnded;
        cottonCandyMachineMotorAC = this.KeepSound(cottonCandyMachineMotor, loops: true);

        // Read off the candy's scale, so that a stick already full at the start counts as grown
        // when it is taken out.
        isGrownCandy = HoldsGrownCandy;
        // Comes last, because starting the motor uses the sound and the curves fetched above.
        if (isOn) StartMotor();
    }

    protected override void WhenDestroyed()
    {
        atc2?.curves.OnExecuteEnd -= RotationExecuteEnded;
        atc2?.curves.OnRevertEnd -= RotationRevertEnded;
        WaitForPour(null);
    }

    private static bool IsSugarBag(Draggable item) => item.Get<DataHolderString>()?.GetValue() == SugarBag;

    private void HandleMachine(UpInputData data)
    {
        isOn = !isOn;
        if (isOn)
        {
            StartMotor();
            return;
        }

        cottonCandyMachineMotorAC.StopIfPlaying();
        emptyRotationAnimation.OrNull()?.ResetAnimation(updateVisualState: true);
        atc2?.Revert();
        // Growth goes on after the motor is switched off, and the threads stay with it;
        // HandleScaleEnded stops them then.
        if (!_growth.IsRunning) psEntity.OrNull()?.Stop();
    }

    private void StartMotor()
    {
        cottonCandyMachineMotorAC.PlayUnlessPlaying();
        emptyRotationAnimation.OrNull()?.Execute();
        if (_hasThreads) psEntity.OrNull()?.Play();
        if (candySocket!.Count > 0) BeginRotation();
    }

    private void BeginRotation()
    {
        if (hasSugar) BeginCandyGrow();
        atc2?.Execute();
    }

    private void BeginCandyGrow()
    {
        // A growth under way is not started again, so switching off and on does not restart its
        // two seconds.
        if (_growth.IsRunning || Stick is not { } stick || Candy is not { } candy) return;

        // The stick cannot be grabbed while its candy grows; the end of the tween turns the
        // collider on again.
        stick.draggableCollider!.Enabled = false;
        _growth = candy.TweenScale(1, TimeToGrow).OnCompleted(HandleScaleEnded).OnEnded(() => stick.draggableCollider.OrNull()?.Enabled = true);
    }

    private void HandleScaleEnded()
    {
        psEntity.OrNull()?.Stop();
        (_hasThreads, isGrownCandy) = (false, true);
        this.PlayEverywhere(cottonCandyReady);
    }

    private void RotationExecuteEnded() => Sort(OrderBehind);

    private void RotationRevertEnded()
    {
        Sort(OrderInFront);
        // Keeps the stick circling while the motor runs. Once it is off, the stick rests in front
        // of the drum.
        if (isOn) atc2!.Execute();
    }

    private void Sort(int order)
    {
        socketSortingGroup?.SetInteractiveSortingLayer();
        socketSortingGroup?.SortingOrder = order;
    }

    private void SugarZone_onDraggableEnter(ZoneEventData zoneEvent, DraggableEventData draggableEvent)
    {
        var bag = draggableEvent.draggable;
        // Refused while there is still sugar, so a second bag is not wasted.
        if (hasSugar || !IsSugarBag(bag) || bag.Get<ActionSpriteAnimator>() is null or { currentIndex: EmptyBag }) return;
        if (bag.Get<ActionTransformCurves>() is not { } tilt) return;

        WaitForPour(tilt);
        tilt.Execute();
        this.PlayEverywhere(pourSugar);
    }

    private void SugarZone_onDraggableExit(ZoneEventData zoneEvent, DraggableEventData draggableEvent)
    {
        if (IsSugarBag(draggableEvent.draggable)) draggableEvent.draggable.Get<ActionTransformCurves>()?.Revert();
    }

    private void WaitForPour(ActionTransformCurves? bag)
    {
        // Lets go of the earlier bag first, so at most one bag is listened to. Passing null only
        // lets go.
        _pouringBag?.curves.OnExecuteEnd -= HandleExecuteEnd;
        _pouringBag = bag;
        bag?.curves.OnExecuteEnd += HandleExecuteEnd;
    }

    private void HandleExecuteEnd()
    {
        // One pour counts once; the next bag has to be registered anew.
        WaitForPour(null);
        hasSugar = true;
        // Sugar poured with the motor off is only remembered. BeginRotation starts the growth
        // later, without threads.
        if (!isOn) return;

        _hasThreads = true;
        psEntity.OrNull()?.Play();
        BeginCandyGrow();
    }

    private void CandySocket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? stick)
    {
        // A stick that already carries full-grown candy is dropped from the socket again.
        if (HoldsGrownCandy) socket.TryToRemoveAll(drop: true, supressErrors: false);
        if (isOn) BeginRotation();
    }

    private void CandySocket_onRemovedHandlerBase(Socket socket, SocketHandlerBase? stick)
    {
        // A stick taken out ungrown leaves the sugar for the next one.
        if (isGrownCandy) hasSugar = isGrownCandy = false;
    }
}
