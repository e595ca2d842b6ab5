using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Keeps the hair flat for as long as the socket beside it holds a hat.</summary>
[SavedLast, Needs(typeof(Socket))]
public class HairUnderHat : Component, IPutToRest
{
    /// <summary>So long a hat is still half on the head that it comes to or leaves.</summary>
    private const float HalfOn = 0.06f;

    /// <summary>Nobody is saved with flat hair and no hat.</summary>
    public void PutToRest()
    {
        CancelCall(nameof(Comb));
        Comb();
    }

    public void Comb() => Comb(Get<Socket>()!, null);

    protected override void WhenCreated()
    {
        var socket = Get<Socket>()!;
        socket.Listen(Comb, CombSoon);
        socket.onReceivingHandlerBase += (_, _, _) => CombSoon(socket, null);
    }

    // Whatever was held over the head when the room was saved is not there any more.
    protected override void WhenStarted() => Comb();

    private void CombSoon(Socket socket, SocketHandlerBase? hat)
    {
        CancelCall(nameof(Comb));
        CallLater(nameof(Comb), HalfOn);
    }

    // A preview may leave while a hat stays; and the hair may be another one by now, or hidden by a wig.
    private void Comb(Socket socket, SocketHandlerBase? hat) =>
        Transform.Parent?.Children.Select(static part => part.Get<CharacterHair>()).FirstOrDefault(static hair => hair is not null)?.SetSafeHair(HoldsHat(socket));

    /// <summary>A preview is on no list of the socket.</summary>
    private static bool HoldsHat(Socket socket) => socket.Transform.Children.Any(static child => child.Get<SocketHandlerBase>() is { InSocket: true });
}
