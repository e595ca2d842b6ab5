namespace Framework.Core;

/// <summary>Hears of a room.</summary>
public delegate void RoomLoadDelegate(Room room);

internal static class RoomEvents
{
    /// <summary>Tells all listeners, whoever of them fails: a room change must come to its end.</summary>
    public static void Tell(this RoomLoadDelegate? listeners, Room room) => Tell(listeners, listener => ((RoomLoadDelegate)listener)(room));

    /// <inheritdoc cref="Tell(RoomLoadDelegate?, Room)"/>
    public static void Tell(this Action? listeners) => Tell(listeners, static listener => ((Action)listener)());

    private static void Tell(Delegate? listeners, Action<Delegate> call)
    {
        foreach (var listener in listeners?.GetInvocationList() ?? [])
        {
            // One before it may have put an end to it.
            if (listener.Target is Object target && target == null) continue;

            try
            {
                call(listener);
            }
            catch (Exception error)
            {
                Log.Error(error);
            }
        }
    }
}
