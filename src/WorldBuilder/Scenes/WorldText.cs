namespace WorldBuilder.Scenes;

/// <summary>One template, scene or piece of data, as designers wrote it.</summary>
/// <param name="Path">From the world folder: "templates/food/apple".</param>
/// <param name="Kind">What <see cref="BuiltText"/> calls it.</param>
/// <param name="Node">For data, the members alone.</param>
internal sealed record WorldText(string Path, string Kind, WorldNode Node)
{
    /// <summary>Everything in the folders "texts", "templates", "data" and "scenes" of a world.</summary>
    public static IEnumerable<WorldText> ReadAll(string world)
    {
        foreach (var (path, node) in WorldFiles.Read(world, "texts"))
            yield return new(path, BuiltText.Text, node);

        foreach (var (path, node) in WorldFiles.Read(world, "templates"))
            foreach (var (name, template) in node.Members)
                yield return new($"{path}/{Checked(name, template)}", BuiltText.Template, template);

        foreach (var (path, node) in WorldFiles.Read(world, "data"))
            foreach (var (name, data) in node.Members)
                yield return ReadData($"{path}/{Checked(name, data)}", data);

        foreach (var (path, node) in WorldFiles.Read(world, "scenes"))
            yield return new(path, BuiltText.Scene, node);
    }

    private static WorldText ReadData(string path, WorldNode data)
    {
        if (data.Members is not [var (kind, members)]) throw data.Error("data is written as its kind with its members: { \"Room\": { … } }");

        var type = TypeCatalog.FindWritten(kind, typeof(Object), members);
        var isData = !type.IsAbstract && type != typeof(GameObject) && !typeof(Component).IsAssignableFrom(type) && type.GetConstructor(Type.EmptyTypes) is not null;
        if (!isData) throw members.Error($"{type.Name} is nothing that data can be made of");
        return new(path, type.FullName!, members);
    }

    private static string Checked(string name, WorldNode place) =>
        name.AsSpan().IndexOfAny("/.#") < 0 && name != "" ? name : throw place.Error($"\"{name}\": names have no / . or #");
}
