using Framework.Core.Managers;

namespace WorldBuilder.Scenes;

/// <summary>One template, scene or piece of data, as designers wrote it.</summary>
/// <param name="Path">
/// Its sort and its name: "templates/apple". Saves know it by this, so the folder that it lies in is no part of it.
/// </param>
/// <param name="Kind">What <see cref="BuiltText"/> calls it.</param>
/// <param name="Node">For data, the members alone.</param>
internal sealed record WorldText(string Path, string Kind, WorldNode Node)
{
    /// <summary>All that a world holds of them.</summary>
    public static List<WorldText> ReadAll(string world, GameFolders games)
    {
        var texts = new Dictionary<string, WorldText>();
        foreach (var text in ReadFiles(world, games).Concat(RoomFolders.Read(world)))
        {
            if (!texts.TryAdd(text.Path, text)) throw text.Node.Error($"\"{text.Path}\" stands in {texts[text.Path].Node.File} as well");
        }

        return [.. texts.Values];
    }

    /// <summary>It may be put together from several, as a room's scene is from its corners.</summary>
    public bool IsWrittenIn(string file) => Reaches(Node, file);

    private static bool Reaches(WorldNode node, string file) =>
        node.File == file
        || (node.IsList && node.Items.Any(item => Reaches(item, file)))
        || (node.IsObject && node.Members.Any(member => Reaches(member.Value, file)));

    private static IEnumerable<WorldText> ReadFiles(string world, GameFolders games)
    {
        foreach (var file in WorldFiles.Read(world, "texts"))
            yield return new("texts/" + Checked(file.Title, file.Node), BuiltText.Text, file.Node);

        foreach (var file in WorldFiles.Read(world, "templates"))
            foreach (var (name, template) in file.Node.Members)
                yield return new("templates/" + Checked(name, template), BuiltText.Template, template);

        foreach (var file in WorldFiles.Read(world, "data"))
        {
            foreach (var (name, node) in file.Node.Members)
            {
                var data = ReadData("data/" + Checked(name, node), node);
                if (data.Kind == typeof(RoomManager).FullName) yield return data with { Node = games.WithRooms(data.Node, file) };
                else if (data.Kind == typeof(GameInformations).FullName) yield return data with { Node = GameRules.Stamped(data.Node) };
                else yield return data;
            }
        }

        foreach (var file in WorldFiles.Read(world, "scene"))
            yield return new("scenes/" + Checked(file.Title, file.Node), BuiltText.Scene, file.Node);
    }

    private static WorldText ReadData(string path, WorldNode data)
    {
        if (data.Members is not [var (kind, members)]) throw data.Error("data is written as its kind with its members: { \"SocketTag\": { … } }");

        var type = TypeCatalog.FindWritten(kind, typeof(Object), members);
        var isData = !type.IsAbstract && type != typeof(GameObject) && !typeof(Component).IsAssignableFrom(type) && type.GetConstructor(Type.EmptyTypes) is not null;
        if (!isData) throw members.Error($"{type.Name} is nothing that data can be made of");
        return new(path, type.FullName!, members);
    }

    private static string Checked(string name, WorldNode place) =>
        name.AsSpan().IndexOfAny("/.#") < 0 && name != "" ? name : throw place.Error($"\"{name}\": a name is needed, without / . or #");
}
