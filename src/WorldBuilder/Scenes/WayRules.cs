using Framework.Core;
using Framework.Core.Managers;

namespace WorldBuilder.Scenes;

/// <summary>
/// Each door leads to a room of its game, and what is carried through lies there on a mat for those who come from here.
/// Without one it would be gone from the hand and sent home.
/// </summary>
internal sealed class WayRules
{
    private readonly Dictionary<string, List<RoomNavigator>> _ways = [];
    private readonly HashSet<(string Room, string? From)> _mats = [];

    /// <summary>Takes note of a room, whose scenes have been built but not brought to life.</summary>
    public void Note(Room room, params Scene[] scenes)
    {
        _ways[room.Name] = [.. scenes.SelectMany(static scene => scene.GetAll<RoomNavigator>(includeInactive: true))];
        foreach (var mat in scenes.SelectMany(static scene => scene.GetAll<RoomSpawnPoint>(includeInactive: true))) _mats.Add((room.Name, mat.originalRoom?.Name));
    }

    /// <summary>Checks the ways between the rooms of one game.</summary>
    public IEnumerable<Fault> Check(ManagerRunner runner)
    {
        var rooms = runner.instanceManagers.Concat(runner.uniqueManagers).OfType<RoomManager>().SelectMany(static manager => manager.Rooms).OfType<Room>().ToList();
        return rooms.SelectMany(room => _ways.GetValueOrDefault(room.Name, []).SelectMany(way => Check(way, room, rooms)));
    }

    private IEnumerable<Fault> Check(RoomNavigator way, Room room, List<Room> rooms)
    {
        var isMenu = way is MainMenuNavigator;
        if (!isMenu && way.goToRoom is { } next && !rooms.Contains(next))
        {
            yield return new(way, $"\"{next.Name}\" is missing among the \"rooms\" in the \"game.json\" of this game, so nobody gets there");
            yield break;
        }

        if (way.Get<Zone>() is null) yield break;

        var targets = rooms.Where(to => isMenu ? to.RoomType is Room.RoomTypes.Default or Room.RoomTypes.Entrance : to == way.goToRoom);
        foreach (var target in targets.Where(target => _ways.ContainsKey(target.Name) && !_mats.Contains((target.Name, room.Name))))
        {
            var remedy = isMenu ? $"give it a \"{room.Name}-mat\"" : $"a door back brings one, whose \"originalRoom\" is \"{room.Name}\"";
            yield return new(way, $"\"{target.Name}\" has no mat for what is carried there from \"{room.Name}\": {remedy}");
        }
    }
}
