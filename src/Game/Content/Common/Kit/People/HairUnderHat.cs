using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Keeps the hair flat for as long as the socket beside it holds a hat.</summary>
[SavedLast, Needs(typeof(Socket))]
public class HairUnderHat : Component
{
    protected override void WhenCreated() => Get<Socket>().Listen(Comb, Comb);

    // A preview may leave while a hat stays; and the hair may be another one by now, or hidden by a wig.
    private void Comb(Socket socket, SocketHandlerBase? hat) =>
        Transform.Parent?.Children.Select(static part => part.Get<CharacterHair>()).FirstOrDefault(static hair => hair is not null)?.SetSafeHair(HoldsHat(socket));

    /// <summary>A preview is on no list of the socket.</summary>
    private static bool HoldsHat(Socket socket) => socket.Transform.Children.Any(static child => child.Get<SocketHandlerBase>() is { InSocket: true });
}
