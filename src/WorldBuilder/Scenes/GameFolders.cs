using Framework.Core.Managers;

namespace WorldBuilder.Scenes;

/// <summary>A folder with a "game.json" is a game of that folder's name. That file has the one list of its rooms.</summary>
internal sealed class GameFolders(string world)
{
    public List<WorldFile> All { get; } = [.. WorldFiles.Read(world, "game")];

    /// <summary>Hands a room manager the rooms of the game in whose folder it stands.</summary>
    public WorldNode WithRooms(WorldNode manager, WorldFile file) =>
        All.Find(file.LiesBelow) is { } game ? manager.With(nameof(RoomManager.Rooms), manager.List(RoomsOf(game, []))) : manager;

    private IEnumerable<WorldNode> RoomsOf(WorldFile game, WorldFile[] heirs)
    {
        var own = game.Node["rooms"]?.Items ?? [];
        if (game.Node["roomsOf"] is not { } name) return own;
        if (heirs.Contains(game)) throw name.Error("these games take their rooms from each other");

        var sister = All.Find(other => other.FolderName == name.AsText())
            ?? throw name.Error($"there is no game \"{name.AsText()}\".{NearestName.Hint(name.AsText(), All.Select(static other => other.FolderName))}");
        return RoomsOf(sister, [.. heirs, game]).Concat(own).DistinctBy(static room => room.AsText());
    }
}
