using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Actions;

/// <summary>Points the actions among an event's listeners at the thing that the event is about.</summary>
internal static class ActionListeners
{
    /// <summary>Only the first action gets a new target. False when there is none, or the thing does not fit.</summary>
    public static bool PointAt(this FrameworkEvent wired, SocketHandlerBase? item, Func<bool> fits)
    {
        foreach (var listener in wired?.listeners ?? [])
        {
            if (listener?.targetObject.OrNull() is not ActionBase action) continue;
            if (item == null || !fits()) return false;

            action.target = item.Transform;
            return true;
        }

        return false;
    }
}
