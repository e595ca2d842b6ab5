using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// Somebody to play with: sits and sleeps where there is a place for it, bends the arm that holds something, shows
/// underwear where no clothes are, and keeps the ring of buttons in step with all that.
/// </summary>
// After its sockets, so that somebody who starts in bed is dressed before the body is hidden.
[RunOrder(1)]
public sealed partial class CharacterController : CharacterBase
{
    public const float HANDS_REACH_DISTANCE = 1;

    /// <summary>So near the middle of a pillow, a face lies on it.</summary>
    private const float PillowRadius = 0.6f;

    public SpriteRenderer? underwearTorso;
    public SpriteRenderer? underwearPelvis;
    public SpriteRenderer? underwearLegRight;
    public SpriteRenderer? underwearLegLeft;
    public Sprite? underwearLegStanding;
    public Sprite? underwearLegSitting;

    /// <summary>Left out, the underwear keeps the picture it has.</summary>
    public Sprite? underwearTorsoSprite;

    public Sprite? underwearPelvisSprite;

    /// <summary>The drawer lists this person.</summary>
    public bool showInMenu = true;

    [NotSaved]
    public IInput[] inputs = [];

    [NotSaved]
    public Transform? reachLeft;

    [NotSaved]
    public Transform? reachRight;

    /// <summary>Whether the mouth took things before it fell asleep.</summary>
    [Saved, SavedLast]
    private bool beforeSleepMouth;

    private Limbs? limbs;
    private DraggableSocketHandler? socketHandler;
    private ContextMenu? contextMenu;
    private CharacterFace? _face;
    private int emotionsInContextMenu;
    private bool _hasFeetIn;

    public bool isSleeping => state == CharacterState.Sleeping;

    public override void ChangeBodyState(CharacterState newState)
    {
        // First, since the face switches the menu off when it hears of sleep.
        if (newState == CharacterState.Sleeping && !isSleeping) contextMenu.OrNull()?.PutAway();

        base.ChangeBodyState(newState);
        if (contextMenu != null) contextMenu.Enabled = !isSleeping;

        var onLegs = state == CharacterState.Standing ? underwearLegStanding : underwearLegSitting;
        underwearLegRight.Show(onLegs);
        underwearLegLeft.Show(onLegs);
        torso.SetShown(!isSleeping);
        if (_hasFeetIn) ShowLegs(true);
    }

    /// <summary>Poses both arms by what the hands hold.</summary>
    public void SetHandsToDefault()
    {
        ChangeRightHandState(IsCarriedHigh(socketData.handRight.OrNull()?.elements.FirstOrDefault()));
        ChangeLeftHandState(IsCarriedHigh(socketData.handLeft.OrNull()?.elements.FirstOrDefault()));
    }

    public bool DraggableIsHeavy(SocketHandlerBase? item) =>
        item.OrNull() is DraggableSocketHandler handler && handler.HasTag(SocketTagValues.CHARACTER_HAND_HEAVY, includeDisabled: false) is not null;

    public bool IsSittingSocket(Socket socket) =>
        socket.HasTag(SocketTagValues.AREA_CHARACTER_SITTING) || socket.HasTag(SocketTagValues.AREA_CHARACTER_SITTING_BABY);

    public bool IsSleepingSocket(Socket socket) =>
        socket.HasTag(SocketTagValues.AREA_CHARACTER_SLEEPING) || socket.HasTag(SocketTagValues.AREA_CHARACTER_SLEEPING_BABY);

    public void ShowInMenu(bool shown) => showInMenu = shown;

    public void SetMenuActive(bool active)
    {
        // A prop may ask on its first frame, before this person has had one.
        contextMenu ??= GetBelow<ContextMenu>(includeInactive: true);
        if (contextMenu == null) return;

        if (active) contextMenu.Close();
        contextMenu.GameObject.SetActive(active);
    }

    public void LimbsSetActive(bool active, bool setToDefault)
    {
        if (limbs == null) return;

        if (setToDefault) limbs.SetToDefaults(capturePose: false);
        limbs.Enabled = active;
    }

    /// <summary>Does nothing: the hat socket tells the hair itself. Stored listeners may still name it.</summary>
    public void SetActiveSafeHair(bool active)
    {
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (Get<Shareable>() is not { } shareable) Log.Warning($"{GetType()} does not have Shareable component on it: {Name}", GameObject);
        else if (characterData != null) shareable.CharacterCategory = characterData.GetMenuCategory();

        limbs = GetBelow<Limbs>();
        InitUnderwear();

        // A bed asks for this before the first frame of whoever starts in it.
        socketHandler = Get<DraggableSocketHandler>();
        if (socketHandler is not null) socketHandler.overrideSnappingOffset += OverrideSnappingOffset;
        if (socketHandler is { InSocket: false }) LeaveLostPlace();
    }

    protected override void WhenEnabled() => ShowOwnUnderwear();

    protected override void WhenStarted()
    {
        base.WhenStarted();
        ManagerRunner.FindManagerRunner()?.RuntimeManagers.OfType<ICharacterMenus>().FirstOrDefault()?.SetupCharacterContextMenu(this);
        if (socketHandler == null)
        {
            Log.Error("SocketHandler not found on CharacterController!", this);
            return;
        }

        contextMenu = GetBelow<ContextMenu>(includeInactive: true);
        _face = GetBelow<CharacterFace>(includeInactive: true);
        emotionsInContextMenu = _face?.emotions.Length ?? 0;
        Subscribe(socketHandler!);
        TakeFirstPose(socketHandler.CurrentSocket);
        SetHandsToDefault();
        Socket_OutfitChange(null, null);
        ShowOwnUnderwear();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (socketHandler != null) Unsubscribe(socketHandler!);
    }

    protected override void SocketReceived_HandRight(Socket? socket, SocketHandlerBase? socketHandlerBase) => ChangeRightHandState(IsCarriedHigh(socketHandlerBase));

    protected override void SocketRemoved_HandRight(Socket? socket, SocketHandlerBase? socketHandlerBase) => ChangeRightHandState(false);

    protected override void SocketReceived_HandLeft(Socket? socket, SocketHandlerBase? socketHandlerBase) => ChangeLeftHandState(IsCarriedHigh(socketHandlerBase));

    protected override void SocketRemoved_HandLeft(Socket? socket, SocketHandlerBase? socketHandlerBase) => ChangeLeftHandState(false);

    /// <summary>Something heavy hangs from a straight arm.</summary>
    private bool IsCarriedHigh(SocketHandlerBase? item) => item != null && !DraggableIsHeavy(item);

    private bool ShouldHandReceive(SocketHandlerBase handler, ZoneEventData? zone, DraggableEventData? draggable) =>
        handler.Get<CharacterController>() is null && !(age == CharacterAge.Baby && DraggableIsHeavy(handler));

    /// <summary>With the hips; with the knees where people stand, as on a skateboard. On a pillow they are laid by the face.</summary>
    private bool IsHeldOver(Socket socket, ZoneEventData? zone, DraggableEventData? draggable) =>
        zone?.Zone.OrNull()?.zoneCollider.OrNull() is not { } area
        || area.Contains(PoseIn(socket) is null ? (Hips + (Vector2)Transform.Position) / 2 : Hips) || HasFaceOnFreePillow(socket);

    /// <summary>At the bedside of a sleeper the face is before the pillow, too: there people stand.</summary>
    private bool HasFaceOnFreePillow(Socket socket) =>
        socket.Count == 0 && IsSleepingSocket(socket) && _face != null && Vector2.Distance(_face.Transform.Position, PillowOf(socket)) < PillowRadius;

    /// <summary>The place to sleep lies where the chin belongs, right of the pillow: by 0.6 in most beds, by 1.1 in the wall bed.</summary>
    private static Vector2 PillowOf(Socket bed) => (Vector2)bed.Transform.Position + new Vector2(-0.85f, 0);

    private void Subscribe(DraggableSocketHandler handler)
    {
        handler.onReceivingBySocket += PutFeetIn;
        handler.onReceivedBySocket += ReceivedIntoSocket;
        handler.onRemovedFromSocket += RemovedFromSocket;
        handler.shouldBeReceivedBySocket += IsHeldOver;
        SetHandVeto(ShouldHandReceive, asked: true);
        if (handler.draggable.OrNull() is not { } draggable) return;

        draggable.onPointerTap += Tap;
        draggable.onPointerDown += PointerDown;
        draggable.onPointerMoved += PointerMoved;
    }

    private void Unsubscribe(DraggableSocketHandler handler)
    {
        handler.onReceivingBySocket -= PutFeetIn;
        handler.onReceivedBySocket -= ReceivedIntoSocket;
        handler.onRemovedFromSocket -= RemovedFromSocket;
        handler.shouldBeReceivedBySocket -= IsHeldOver;
        handler.overrideSnappingOffset -= OverrideSnappingOffset;
        SetHandVeto(ShouldHandReceive, asked: false);
        if (handler.draggable.OrNull() is not { } draggable) return;

        draggable.onPointerTap -= Tap;
        draggable.onPointerDown -= PointerDown;
        draggable.onPointerMoved -= PointerMoved;
    }

    /// <summary>Whoever was saved in a place has its pose already; whoever a designer put there takes it now.</summary>
    private void TakeFirstPose(Socket? socket)
    {
        if (socket is null) ChangeBodyState(CharacterState.Standing);
        else if (PoseIn(socket) is { } pose && pose != state) ReceivedIntoSocket(socket);
        else if (state != CharacterState.Sleeping) ChangeBodyState(state);
    }

    private CharacterState? PoseIn(Socket socket) =>
        IsSittingSocket(socket) ? CharacterState.Sitting : IsSleepingSocket(socket) ? CharacterState.Sleeping : null;

    /// <summary>On the way into a bed they are under the blanket already.</summary>
    private void PutFeetIn(Socket socket)
    {
        if (IsSleepingSocket(socket) && legRight is { GameObject.IsActive: true }) ShowLegs(false);
    }

    private void ShowLegs(bool shown)
    {
        _hasFeetIn = !shown;
        legRight.SetShown(shown);
        legLeft.SetShown(shown);
    }

    private void ReceivedIntoSocket(Socket socket)
    {
        contextMenu.OrNull()?.PutAway();
        if (PoseIn(socket) is not { } pose) return;

        if (pose == CharacterState.Sleeping)
        {
            socketData.handRight.OrNull()?.TryToRemoveAll(drop: true, supressErrors: false);
            socketData.handLeft.OrNull()?.TryToRemoveAll(drop: true, supressErrors: false);
            if (socketData.mouth.OrNull() is { } mouth)
            {
                mouth.TryToRemoveAll(drop: true, supressErrors: false);
                (beforeSleepMouth, mouth.Enabled) = (mouth.Enabled, false);
            }
        }

        ChangeBodyState(pose);
    }

    private void RemovedFromSocket(Socket socket)
    {
        if (PoseIn(socket) is null) return;

        // Snatched away on the way into a bed, nobody has slept.
        if (isSleeping && socketData.mouth != null) socketData.mouth.Enabled = beforeSleepMouth;
        ChangeBodyState(CharacterState.Standing);
    }

    /// <summary>Read from a file of its own, somebody comes without their seat, bed or stall, which cannot say that it is left.</summary>
    private void LeaveLostPlace()
    {
        if (isSleeping && socketData.mouth != null) socketData.mouth.Enabled = beforeSleepMouth;
        Transform.Find("Shadow")?.GameObject.SetActive(true);
    }

    /// <summary>It is the head that goes on the pillow, not the feet.</summary>
    private Vector2 OverrideSnappingOffset(Socket socket, Vector2 offset) =>
        head != null && IsSleepingSocket(socket) ? offset with { y = offset.y - head.Transform.LocalPosition.y } : offset;

    private void PointerDown(DownInputData inputData) => contextMenu.OrNull()?.Close();

    private void PointerMoved(DragInputData inputData)
    {
        contextMenu.OrNull()?.PutAway();
        if (!isSleeping) return;

        // A sleeper comes upright about the feet, which would swing the head away from the finger that has it.
        var grip = Transform.WorldToLocal(inputData.worldPosition - inputData.worldDelta);
        socketHandler!.draggable!.HandlePositionLockDown(Transform.Position + grip, inputData.pointerIndex);
    }

    private void Tap(UpInputData inputData) => SetHandsToDefault();
}

/// <summary>The manager that gives the ring of each person its pictures and sounds.</summary>
public interface ICharacterMenus
{
    /// <summary>The drawer has read everybody.</summary>
    event Action<List<CharacterController>>? CharactersLoaded;

    void SetupCharacterContextMenu(CharacterController character);
}
