namespace Framework.Core.Sockets;

/// <summary>A kind of socket: a plate, a hook, a left hand. Items name the kinds they fit.</summary>
public sealed class SocketTag : NamedTag
{
    public override string ToString() => Name;
}
