using Framework.Core.Sockets;

namespace Framework.Extensions;

internal static class Mouths
{
    /// <summary>Food and drink know a mouth by its tag alone.</summary>
    public static bool IsMouth(this Socket socket) => socket.HasTag(nameof(SocketTagValues.CHARACTER_MOUTH), exactComparison: true);
}
