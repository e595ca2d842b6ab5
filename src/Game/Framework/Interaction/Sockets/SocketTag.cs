namespace Framework.Core.Sockets;

/// <summary>A kind of socket: a plate, a hook, a left hand. Items name the kinds they fit.</summary>
public sealed class SocketTag : NamedTag
{
    public override string ToString() => Name;

    /// <summary>Without an exact comparison it is enough that the name, in small letters, contains the text.</summary>
    internal bool IsCalled(string name, bool exactComparison) =>
        exactComparison ? Name == name : Name.ToLowerInvariant().Contains(name, StringComparison.Ordinal);
}
