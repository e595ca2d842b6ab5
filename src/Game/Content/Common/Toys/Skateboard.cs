/*
 * Turns a board to the way it is pulled and rolls it along by itself once it lands on a surface.
 * Drag events feed Flip, which keeps the direction in goingLeft; landing events go to SetOff,
 * which notes the ground and starts StartMoving. That routine moves the board each frame until
 * IsAtTheEnd finds an edge, while a second one turns the wheels. StopRolling ends both, silences
 * the sound and forgets the ground, and must run before a new start. Whether the deck's socket
 * holds a rider decides which other sockets may take the board.
 */
using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// Let go on a surface, it rolls on the way it was last pulled, with whoever stands on it, until the surface or the room ends.
/// As drawn it faces left.
/// </summary>
public sealed class Skateboard : Behaviour, IMovesLook, IPutToRest
{
    /// <summary>
    /// A shorter way than this, measured from the last noted position, does not change the
    /// direction.
    /// </summary>
    private const float LeastPull = 0.1f;
    /// <summary>
    /// Kept from the room's limits and from the ends of a ground collider, but not from the rim of
    /// a placement.
    /// </summary>
    private const float EdgeMargin = 0.1f;
    private const float DegreesPerUnit = 100;
    private const float TimeToSettle = 0.5f;

    public AudioClip? sound;

    /// <summary>Units in a thirtieth of a second.</summary>
    public float speed = 0.05f;

    /// <summary>Its nose, below the first child: rolling ends when this leaves the surface.</summary>
    public Transform? detection;

    public Transform?[] wheels = [];

    /// <summary>The size of the first child while it faces left.</summary>
    public Vector3 mainScale;

    private AudioController? ac;
    private Transform? sprites;
    private Draggable? draggable;
    private Socket? socket;
    private DraggableSocketHandler? socketHandler;
    private BoxCollider2D? socketCollider;
    /// <summary>
    /// Holds things set down on the deck; it refuses them while the board itself is in a socket.
    /// </summary>
    private PlacementCollider? _cushion;
    private Vector2 previousPosition;
    private Vector3 socketScale = Vector3.One;
    /// <summary>
    /// Only Flip changes it. It starts as false, so a board that lands before any long enough pull
    /// rolls to the right.
    /// </summary>
    private bool goingLeft;
    private Routine? movingCoroutine;
    private Routine? wheelRotationCor;
    /// <summary>
    /// At most one of this and currentCollision is set, depending on how the board landed;
    /// IsAtTheEnd picks its test by that.
    /// </summary>
    private PlacementCollider? currentPlacement;
    private Contact? currentCollision;

    /// <summary>What its deck goes past in this fall.</summary>
    private readonly List<(Collider2D Foot, Collider2D Deck)> _passed = [];

    // A tilted nose would miss its surface, and a hop would leave the rider behind.
    LookParts IMovesLook.MovedParts => LookParts.Size | LookParts.Turn | (socket.FirstHeld() is null ? LookParts.None : LookParts.Place);

    public void StartWheelRotation()
    {
        StopWheelRotatation();
        wheelRotationCor = StartRoutine(WheelRotation());
    }

    public void StopWheelRotatation() => wheelRotationCor?.Stop();

    /// <summary>Faces left.</summary>
    public void ResetScale() => SetScales(mainScale, socketScale);

    /// <summary>The rider is saved with limbs that swing: he may turn up elsewhere without the board.</summary>
    public void PutToRest()
    {
        StopRolling();
        LetLimbsSwing(socket.FirstHeld(), true);
    }

    protected override void WhenStarted()
    {
        ac = this.KeepSound(sound, loops: true);
        sprites = Transform.GetChild(0);
        (draggable, socketHandler, socket) = (Get<Draggable>()!, Get<DraggableSocketHandler>()!, GetBelow<Socket>()!);
        socketCollider = socket.Get<BoxCollider2D>();
        _cushion = socket.GetBelow<PlacementCollider>();
        _cushion?.canHoldCollider += _ => !socketHandler.InSocket;

        // It may have been saved facing right.
        socketScale = socket.Transform.LocalScale with { x = MathF.Abs(socket.Transform.LocalScale.x) };

        draggable.onPointerDown += PointerDown;
        draggable.onPointerDrag += Dragging;
        draggable.placedOnGround += PlacedOnGround;
        draggable.fellDown += DroppedOnGround;
        draggable.inAirEnd += EndPassing;
        socketHandler.onReceivedBySocket += ReceivedBySocket;
        socketHandler.onRemovedFromSocket += RemovedFromSocket;
        socket.Listen(SocketReceived, SocketRemoved);
        StartRoutine(CheckFlip());

        // The board may already be in a hand or carry a rider when it starts, and no event tells
        // of that, so the matching state is set here by hand.
        socketCollider?.Enabled = !socketHandler.InSocket;
        if (socketHandler.CurrentSocket is { } hand && socket.FirstHeld() is null) ShedLoad(hand);
        SetTags(socket.FirstHeld() is null);
        LetLimbsSwing(socket.FirstHeld(), false);
    }

    protected override void WhenDisabled() => StopRolling();

    /// <summary>Others land on its deck. By what stands about below that it would hang in the air.</summary>
    protected override void WhenContactBegan(Contact contact)
    {
        // Only a fall counts, and only touches by a collider other than the one that is meant to
        // carry the board.
        if (draggable is not { IsFalling: true } || contact is not { Own: { } deck, Collider: { } foot } || ReferenceEquals(deck, draggable.supportCollider)) return;
        // Its own parts and things moved by physics still collide with the deck.
        if (foot.Transform.IsChildOf(Transform) || foot.Body is { Type: BodyType.Dynamic }) return;

        Stage.Current.Physics.Ignore(foot, deck);
        _passed.Add((foot, deck));
    }

    protected override void WhenDestroyed()
    {
        // Without a start nothing was subscribed, and these fields are still null.
        if (draggable is null || socketHandler is null) return;

        draggable.onPointerDown -= PointerDown;
        draggable.onPointerDrag -= Dragging;
        draggable.placedOnGround -= PlacedOnGround;
        draggable.fellDown -= DroppedOnGround;
        draggable.inAirEnd -= EndPassing;
        socketHandler.onReceivedBySocket -= ReceivedBySocket;
        socketHandler.onRemovedFromSocket -= RemovedFromSocket;
        socket.StopListening(SocketReceived, SocketRemoved);
    }

    private static void LetLimbsSwing(SocketHandlerBase? rider, bool swing) => rider.OrNull()?.GetBelow<Limbs>(includeInactive: true)?.Enabled = swing;

    /// <summary>
    /// Undoes each ignored pair when the fall is over; otherwise those things would pass through
    /// the deck from then on.
    /// </summary>
    private void EndPassing(DraggableBase board)
    {
        foreach (var (foot, deck) in _passed) Stage.Current.Physics.Ignore(foot, deck, false);
        _passed.Clear();
    }

    private static void Mirror(Transform thing) => thing.LocalScale = thing.LocalScale with { x = -thing.LocalScale.x };

    /// <summary>
    /// The board is turned left for the moment, but goingLeft stays, so after a mere tap it can
    /// still set off the way it went before.
    /// </summary>
    private void PointerDown(DownInputData inputData)
    {
        StopRolling();
        ResetScale();
        previousPosition = Transform.Position;
    }

    private void Dragging(DragInputData inputData) => Flip();

    private void PlacedOnGround(PlacementCollider placement) => SetOff(placement.GameObject, placement, null);

    private void DroppedOnGround(Contact collision, DraggableBase draggableBase) => SetOff(collision.GameObject, null, collision);

    private void ReceivedBySocket(Socket holder)
    {
        if (movingCoroutine is { IsRunning: true }) StopRolling();
        socketCollider?.Enabled = false;
        if (socket.FirstHeld() is null) ShedLoad(holder);
    }

    /// <summary>In somebody's hand it would take things along to wherever he goes.</summary>
    private void ShedLoad(Socket holder)
    {
        foreach (var thing in _cushion.OrNull()?.GetChildDraggables ?? [])
        {
            thing.SetNullParent();
            thing.Get<SocketHandlerBase>()?.DropInFront(holder.zone);
        }
    }

    private void RemovedFromSocket(Socket holder) => socketCollider?.Enabled = true;

    private void SocketReceived(Socket deck, SocketHandlerBase? rider)
    {
        SetTags(false);
        // The deck's own scale gives the direction, so a rider who brings a mirrored scale along
        // would face against the board.
        if (rider.OrNull()?.Transform is { LocalScale.x: < 0 } backwards) Mirror(backwards);
    }

    private void SocketRemoved(Socket deck, SocketHandlerBase? rider)
    {
        SetTags(true);
        LetLimbsSwing(rider, true);
        // A rider who leaves a board that faces right may still be mirrored in the world, and is
        // turned back here.
        if (rider.OrNull()?.Transform is { WorldScale.x: < 0 } mirrored) Mirror(mirrored);
    }

    /// <summary>With a rider it fits into no hand, shelf or bin.</summary>
    private void SetTags(bool active)
    {
        ReadOnlySpan<SocketTag?> tags =
            [SocketTagValues.CHARACTER_HAND_LEFT, SocketTagValues.CHARACTER_HAND_RIGHT, SocketTagValues.SHELF, SocketTagValues.SANITARY_TRASHCAN];
        foreach (var tag in tags)
        {
            if (tag is not null) socketHandler!.SetActiveTagData(tag, active);
        }
    }

    /// <summary>
    /// Catches a board that is moved during its first half second without being dragged, and turns
    /// it that way.
    /// </summary>
    private IEnumerator CheckFlip()
    {
        previousPosition = Transform.Position;
        yield return Wait.Seconds(TimeToSettle);
        Flip();
    }

    /// <summary>
    /// Small steps add up, as the old position stays until the pull is long enough: from x 2 to
    /// 1.95 nothing happens, at 1.88 the board turns left and 1.88 is noted.
    /// </summary>
    private void Flip()
    {
        Vector2 position = Transform.Position;
        if ((position - previousPosition).Length < LeastPull) return;

        (goingLeft, previousPosition) = (position.x < previousPosition.x, position);
        FaceTheWay();
    }

    private void FaceTheWay()
    {
        if (goingLeft) ResetScale();
        else SetScales(mainScale with { x = -1 }, mainScale with { x = -1 });
    }

    private void SetScales(Vector3 ofPictures, Vector3 ofSocket)
    {
        sprites?.LocalScale = ofPictures;
        socket?.Transform.LocalScale = ofSocket;
    }

    private void SetOff(GameObject? ground, PlacementCollider? placement, Contact? collision)
    {
        // This also clears the remembered ground, so it has to come before the new one is stored.
        StopRolling();
        if (ground is null || ground.Layer == GameLayers.NoRolling) return;

        (currentPlacement, currentCollision) = (placement, collision);
        movingCoroutine = StartRoutine(StartMoving());
    }

    private IEnumerator StartMoving()
    {
        // The pictures may still be gliding up to the surface, and the nose with them.
        sprites!.KillTweens(complete: true);
        // The nose sits below the mirrored pictures, so the board must face its way before the
        // first test for the end.
        FaceTheWay();
        ac.PlayUnlessPlaying();
        StartWheelRotation();
        for (var hasToMove = true; hasToMove;)
        {
            // The test comes before the step, and the step is still made when the end is found, so
            // the board moves once more and then stops.
            hasToMove = !IsAtTheEnd();
            // A speed of 0.05 gives 1.5 units a second at any frame rate. The turn of the board is
            // applied, so on a slope it rolls along the slope.
            Transform.Position += Transform.Rotation * new Vector3((goingLeft ? -speed : speed) * Time.ReferenceFrames, 0);
            yield return null;
        }

        StopRolling();
    }

    /// <summary>
    /// The room's limits come first. After a placement the nose must be inside its collider, after
    /// a contact between the ends of the ground's bounds. Ground that has vanished counts as the
    /// end.
    /// </summary>
    private bool IsAtTheEnd()
    {
        Vector2 nose = (detection.OrNull() ?? Transform).Position;
        if (draggable!.GetCurrentRoom is { } room && HasReached(nose.x, room.LeftLimit, room.RightLimit)) return true;
        if (currentCollision is not { } contact) return currentPlacement.OrNull()?.EventCollider?.Contains(nose) != true;

        return contact.Collider.OrNull()?.WorldBounds is not { } ground || HasReached(nose.x, ground.Min.x, ground.Max.x);
    }

    /// <summary>
    /// Only the side ahead matters: going left with a limit at -5, a nose at -4.95 is 0.05 away and
    /// has reached it, however near the right limit is.
    /// </summary>
    private bool HasReached(float x, float left, float right) => (goingLeft ? x - left : right - x) < EdgeMargin;

    private void StopRolling()
    {
        movingCoroutine?.Stop();
        StopWheelRotatation();
        ac.StopIfPlaying();
        (currentPlacement, currentCollision) = (null, null);
    }

    private IEnumerator WheelRotation()
    {
        for (Vector2 last = Transform.Position; ; last = Transform.Position)
        {
            // Waits until the frame's move has been made, so that the distance since the last turn
            // includes it.
            yield return Wait.FrameEnd;
            // 0.05 units turn a wheel by 5 degrees. A length has no sign, so the local turn has
            // the same sense in both directions.
            var turn = Quaternion.AboutZ(((Vector2)Transform.Position - last).Length * DegreesPerUnit);
            foreach (var wheel in wheels) wheel.OrNull()?.LocalRotation *= turn;
        }
    }
}
