using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Catches darts that fly into its trigger. Darts are what the limiter of its socket names.</summary>
[SavedLast]
public class Zorvi1Dartboard : Behaviour
{
    /// <summary>It takes what flies to the left. Else it takes what flies to the right, and only beyond the socket's middle.</summary>
    public bool leftSide;

    public Socket? socket;
    public SocketLimiter? limiter;

    protected override void WhenTriggerEntered(Collider2D other)
    {
        // A thing enters once for each of its colliders; the socket takes it only once.
        if (socket == null || other.Get<Draggable>() is not { IsRespawning: false } dart) return;
        var speed = dart.draggableRigidbody2D.OrNull()?.Velocity.x ?? 0;
        var comesRight = leftSide ? speed < 0 : speed > 0 && dart.Transform.Position.x > socket.Transform.Position.x;
        if (!comesRight || dart.Get<DataHolderString>() is not { } marks) return;
        if (Array.Exists(limiter.OrNull()?.stringList ?? [], marks.ValueExists)) socket.TryToReceive(dart.GameObject);
    }
}
