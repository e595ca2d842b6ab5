using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>The sockets below it take only what is called a plate or a bowl.</summary>
[SavedLast]
public sealed class Zorvi3PlateChecker : Behaviour
{
    protected override void WhenCreated()
    {
        foreach (var socket in GetAllBelow<Socket>()) socket.shouldReceiveSocketHandler += Filter;
    }

    private static bool Filter(SocketHandlerBase socketHandlerBase, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData) =>
        socketHandlerBase.Name.Contains("plate", StringComparison.OrdinalIgnoreCase) || socketHandlerBase.Name.Contains("bowl", StringComparison.OrdinalIgnoreCase);
}
