using Framework.Core;
using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>What has to make room in the socket beside it hops off to one side or the other.</summary>
[SavedLast]
public class Toss : Behaviour
{
    public Vector2 Speed = new(2.4f, 3.6f);

    protected override void WhenStarted()
    {
        if (Get<Socket>() is { } socket) socket.onRemovedHandlerBase += Throw;
    }

    private void Throw(Socket socket, SocketHandlerBase? thing)
    {
        if (!Enabled || thing?.Get<Draggable>() is not { IsInHand: false, IsRespawning: false } item) return;
        if (item.draggableRigidbody2D is { Type: BodyType.Dynamic } body) body.Velocity = Speed with { x = Dice.Shared.Bool() ? Speed.x : -Speed.x };
    }
}
