using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Custom;

/// <summary>Its places take only what is called a plate or a bowl. What stands in or on it takes what it always takes.</summary>
[SavedLast]
public sealed class Zorvi3PlateChecker : Behaviour
{
    protected override void WhenCreated()
    {
        var rack = GetAbove<Draggable>();
        foreach (var socket in GetAllBelow<Socket>())
        {
            if (socket.GetAbove<Draggable>() == rack) socket.shouldReceiveSocketHandler += Filter;
        }
    }

    private static bool Filter(SocketHandlerBase socketHandlerBase, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData) =>
        socketHandlerBase.Name.Contains("plate", StringComparison.OrdinalIgnoreCase) || socketHandlerBase.Name.Contains("bowl", StringComparison.OrdinalIgnoreCase);
}
