using Framework.Core;
using Framework.Core.Managers;

namespace WorldBuilder.Scenes;

/// <summary>What is carried through a door lies on a mat for those who come from there. Without one it would be gone from the hand and sent home.</summary>
internal sealed class MatRules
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
        return
            from room in rooms
            from way in _ways.GetValueOrDefault(room.Name, [])
            where way.Get<Zone>() is not null
            from target in way is MainMenuNavigator ? rooms.Where(static to => to.RoomType is Room.RoomTypes.Default or Room.RoomTypes.Entrance) : [way.goToRoom!]
            where target is not null && _ways.ContainsKey(target.Name) && !_mats.Contains((target.Name, room.Name))
            select new Fault(way, $"\"{target.Name}\" has no mat for what is carried there from \"{room.Name}\": {(way is MainMenuNavigator ? "give it a \"menu-mat\"" : $"a door back to \"{room.Name}\" brings one")}");
    }
}
