using Framework.Core;

namespace WorldBuilder.Scenes;

/// <summary>
/// A folder with a "room.json" is a room of that folder's name. All "saved" files in it and below it make up its saved
/// scene, all "fixed" ones the scene that never changes.
/// </summary>
internal static class RoomFolders
{
    public static IEnumerable<WorldText> Read(string world)
    {
        var rooms = WorldFiles.Read(world, "room").ToList();
        var saved = ReadCorners(world, "saved", rooms);
        var @fixed = ReadCorners(world, "fixed", rooms);
        foreach (var room in rooms)
        {
            var (name, settings) = (room.FolderName, room.Node);
            if (saved[room].Any())
            {
                yield return Scene(name, saved[room]);
                settings = settings.With(nameof(Room.SaveHierarchy), settings.Text(name));
            }

            if (@fixed[room].Any())
            {
                yield return Scene(name + "-walls", @fixed[room]);
                settings = settings.With(nameof(Room.StaticHierarchy), settings.Text(name + "-walls"));
            }

            // A room that saves nothing still needs a list of assets.
            var listed = saved[room].Any() ? name : name + "-walls";
            var container = WorldNode.Parse($$"""{ "_objectPath": "Resources/{{listed}}" }""", room.Path);
            yield return new("data/" + name, typeof(Room).FullName!, settings.With(nameof(Room.ContainerNoRef), container));
        }
    }

    /// <summary>The file without a title comes first, with floors and walls.</summary>
    private static ILookup<WorldFile, WorldNode> ReadCorners(string world, string kind, List<WorldFile> rooms) =>
        WorldFiles.Read(world, kind).OrderBy(static file => file.Group, StringComparer.Ordinal).ToLookup(
            file => rooms.Find(file.LiesBelow) ?? throw file.Node.Error("this belongs into the folder of a room, which has a \"room.json\""),
            static file => file.Node);

    private static WorldText Scene(string name, IEnumerable<WorldNode> corners) =>
        new("scenes/" + name, BuiltText.Scene, corners.First().List(corners.SelectMany(static corner => corner.Items)));
}
