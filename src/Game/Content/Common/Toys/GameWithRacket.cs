using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A racket. In a hand it takes a ball and plays it to the nearest other one in a hand, to and fro until one of the two is moved.
/// The whole rally runs on the racket that served.
/// </summary>
public class GameWithRacket : Behaviour, IPutToRest
{
    /// <summary>A racket that has moved less still hits the ball.</summary>
    private const float Reach = 0.1f;

    public DraggableSocketHandler? draggableSocketHandler;

    /// <summary>The sockets that count as hands.</summary>
    public SocketTag?[] socketTags = [];

    public bool inHandSocket;
    public Socket? ballSocket;

    /// <summary>Units a second, along the straight line.</summary>
    public float ballSpeed = 1;

    /// <summary>The ball's height above that line, from the start at 0 to the end at 1.</summary>
    public AnimationCurve yCurve = AnimationCurve.Linear(0, 0, 1, 1);

    public float maxRacketsDistance = 7;
    public float minRacketsDistance = 2;
    public AudioClip? onHitSound;

    private AudioController? ac;

    /// <summary>The ball that it has served, for as long as that flies.</summary>
    private Draggable? ballDraggable;

    private GameWithRacket? closestRacket;

    private Vector2 Strings => ballSocket!.Transform.Position;

    /// <summary>Where its player stands, however his arm swings.</summary>
    private Vector2? Stand => inHandSocket ? Transform.Parent?.GetAbove<Draggable>()?.Transform.Position : null;

    public void PutToRest()
    {
        // A ball on its way to the strings would else be served after this.
        (ballSocket.FirstHeld() as IPutToRest)?.PutToRest();
        BreakOff();
    }

    public void LetGoOf(GameObject leaving)
    {
        if (closestRacket.OrNull()?.Transform.IsChildOf(leaving.Transform) == true || ballDraggable.OrNull()?.GameObject == leaving) BreakOff();
    }

    protected override void WhenStarted()
    {
        ac = this.KeepSound(onHitSound, loops: false);
        if (draggableSocketHandler == null) draggableSocketHandler = Get<DraggableSocketHandler>();
        if (ballSocket == null)
        {
            Log.Error("This will work only with a Socket for the ball", this);
            return;
        }

        draggableSocketHandler!.onReceivedBySocket += DraggableSocketHandler_onReceivedBySocket;
        draggableSocketHandler.onRemovedFromSocket += DraggableSocketHandler_onRemovedFromSocket;
        ballSocket.onReceivedHandlerBase += BallSocket_onReceivedHandlerBase;

        var isHeld = draggableSocketHandler.CurrentSocket?.HasTag(socketTags) == true;
        if (isHeld != inHandSocket) SetReady(isHeld);
    }

    protected override void WhenDisabled()
    {
        if (!GameObject.Scene.IsUnloading) BreakOff();
    }

    protected override void WhenDestroyed()
    {
        draggableSocketHandler?.onReceivedBySocket -= DraggableSocketHandler_onReceivedBySocket;
        draggableSocketHandler?.onRemovedFromSocket -= DraggableSocketHandler_onRemovedFromSocket;
        ballSocket?.onReceivedHandlerBase -= BallSocket_onReceivedHandlerBase;
    }

    private void DraggableSocketHandler_onReceivedBySocket(Socket socket)
    {
        if (socket.HasTag(socketTags)) SetReady(true);
    }

    private void DraggableSocketHandler_onRemovedFromSocket(Socket socket)
    {
        if (socket.HasTag(socketTags)) SetReady(false);
    }

    private void SetReady(bool isReady)
    {
        inHandSocket = isReady;
        ballSocket!.zone.OrNull()?.zoneCollider.OrNull()?.Enabled = isReady;
    }

    private void BallSocket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        // One ball at a time.
        BreakOff();
        FindClosestInHandRacketInScene();
        if (closestRacket is null || socketHandlerBase?.Get<Draggable>() is not { } ball)
        {
            socket.TryToRemoveAll(drop: true, supressErrors: false);
            return;
        }

        socket.TryToRemoveAll(drop: false, supressErrors: false);
        ball.SetNullParent();
        (ball.Transform.LocalScale, ball.Transform.LocalRotation) = (Vector3.One, Quaternion.Identity);
        ball.sortingGroup.OrNull()?.SetDraggableSortingLayer();
        ball.draggableCollider!.Enabled = false;
        ballDraggable = ball;
        StartRoutine(MoveBallToNextRacket(this, closestRacket));
    }

    /// <summary>Only the first that is found has to stand at a good distance; any nearer one then takes its place.</summary>
    private void FindClosestInHandRacketInScene()
    {
        closestRacket = null;
        foreach (var other in Stage.Current.Scenes.GetAll<GameWithRacket>())
        {
            if (other == this || !other.inHandSocket || other.ballSocket == null) continue;

            var way = WayTo(other);
            var isBetter = closestRacket is null
                ? MathF.Abs(way.x) < maxRacketsDistance && MathF.Abs(way.x) > minRacketsDistance
                : way.Length < WayTo(closestRacket).Length;
            if (isBetter) closestRacket = other;
        }
    }

    private Vector2 WayTo(GameWithRacket other) => other.Transform.Position - Transform.Position;

    private IEnumerator MoveBallToNextRacket(GameWithRacket startRacket, GameWithRacket endRacket)
    {
        for (var ball = ballDraggable!; ; (startRacket, endRacket) = (endRacket, startRacket))
        {
            ac.OrNull()?.Play();
            var (from, to, stand) = (startRacket.Strings, endRacket.Strings, endRacket.Stand);
            var (distance, goesRight) = ((to - from).Length, to.x > from.x);
            ball.GetBelow<SpriteRenderer>()?.FlipX = !goesRight;
            for (var flown = 0f; flown < distance; flown += Time.Delta * ballSpeed)
            {
                ball.Transform.Position = Vector2.Lerp(from, to, flown / distance) + new Vector2(0, yCurve.Evaluate(flown / distance));
                yield return null;
                if (ball != null && closestRacket.OrNull() is { IsActiveAndEnabled: true }) continue;

                BreakOff();
                yield break;
            }

            ball.Transform.Position = to;
            if (distance > 0 && ((endRacket.Strings - to).Length < Reach || (endRacket.Stand - stand)?.Length < Reach)) continue;

            DropBall(goesRight ? ballSpeed / 2 : -ballSpeed / 2);
            yield break;
        }
    }

    private void BreakOff()
    {
        StopRoutines();
        ballDraggable.OrNull()?.GetBelow<SpriteRenderer>()?.FlipX = false;
        DropBall(0);
    }

    private void DropBall(float push)
    {
        var ball = ballDraggable.OrNull();
        ballDraggable = null;
        if (ball is null) return;

        ball.draggableCollider!.Enabled = true;
        ball.sortingGroup.OrNull()?.SetInteractiveSortingLayer();
        ball.BeginFall();
        ball.draggableRigidbody2D.OrNull()?.AddForce(new Vector2(push, 0), ForceMode.Impulse);
    }
}
