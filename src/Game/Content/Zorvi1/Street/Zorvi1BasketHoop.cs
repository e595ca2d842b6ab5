using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>A ball that comes into its trigger from above, or is put into its socket, sinks through the net and drops out.</summary>
[SavedLast]
public class Zorvi1BasketHoop : Behaviour, IPutToRest
{
    private const float NetDepth = 0.6f;

    /// <summary>A child, which moves down with the ball.</summary>
    public Socket? socket;

    /// <summary>Whole sinks a second.</summary>
    public float speed = 5;

    /// <summary>Part of a value in the ball's string holder, in any case.</summary>
    public string tagname = "";

    /// <summary>So far the ball's underside may be below the hoop.</summary>
    public float offsetY = 0.15f;

    /// <summary>So far its middle may be to the side.</summary>
    public float offsetX = 0.3f;

    private bool isAnim;

    public void PutToRest() => DropBall();

    protected override void WhenStarted()
    {
        SetDepth(0);
        socket.Watch(OnReceived, OnRemoved);
    }

    protected override void WhenDestroyed() => socket.StopListening(OnReceived, OnRemoved);

    protected override void WhenTriggerEntered(Collider2D other)
    {
        // A thing enters once for each of its colliders; the socket takes it only once.
        if (isAnim || other.Get<Draggable>() is not { } ball) return;
        if (ball.Get<DataHolderString>()?.ValueExists(tagname, contains: true) != true) return;
        var (hoop, bounds) = (Transform.Position, other.WorldBounds);
        if (hoop.y > bounds.Min.y + offsetY || MathF.Abs(hoop.x - bounds.center.x) > offsetX) return;
        ball.draggableRigidbody2D.OrNull()?.Velocity = Vector2.Zero;
        socket.OrNull()?.TryToReceive(ball.GameObject);
    }

    private void OnReceived(Socket net, SocketHandlerBase? ball)
    {
        if (!isAnim) StartRoutine(YMoveBall());
    }

    private void OnRemoved(Socket net, SocketHandlerBase? ball)
    {
        StopRoutines();
        SetDepth(0);
        isAnim = false;
    }

    private IEnumerator YMoveBall()
    {
        isAnim = true;
        var body = socket.FirstHeld()?.Get<Rigidbody2D>();
        body?.Type = BodyType.Kinematic;
        for (var way = 0f; way < 1;)
        {
            way = MathF.Min(way + Time.Delta * speed, 1);
            body.OrNull()?.Velocity = Vector2.Zero;
            SetDepth(way * NetDepth);
            yield return null;
        }

        DropBall();
    }

    private void DropBall()
    {
        if (!isAnim) return;

        // From below the net, or it would be caught again.
        SetDepth(NetDepth);
        if (socket.FirstHeld() is { } ball) socket!.TryToRemove(ball, drop: true, supressErrors: false);
        OnRemoved(socket!, null);
    }

    private void SetDepth(float depth) => socket.OrNull()?.Transform.LocalPosition = new Vector3(0, -depth, socket!.Transform.LocalPosition.z);
}
