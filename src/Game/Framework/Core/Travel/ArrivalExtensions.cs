using Framework.Core.Managers;

namespace Framework.Core;

internal static class ArrivalExtensions
{
    /// <summary>
    /// Whether a place lies in the room that a thing has come into. The room left a moment ago may still be there, and so
    /// are its places.
    /// </summary>
    public static bool IsInRoomOf(this Component place, Component thing)
    {
        var scene = place.GameObject.Scene;
        if (scene == thing.GameObject.Scene) return true;

        var room = ManagerRunner.FindManager<RoomManager>()?.CurrentRoom;
        return room is { StaticHierarchy.IsAssigned: true } && scene == room.StaticHierarchy.Find();
    }
}
