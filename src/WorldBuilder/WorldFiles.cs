namespace WorldBuilder;

/// <summary>
/// What designers write: JSON files in any folder of the world. The last word of a file's name tells what it holds:
/// "templates.json", "stove.templates.json".
/// </summary>
internal static class WorldFiles
{
    public const string Palette = "palette.json";

    private static readonly string[] s_kinds = ["game", "room", "saved", "fixed", "scene", "templates", "data", "pictures", "sounds", "texts", "tree"];
    private static readonly string[] s_singleFiles = [Palette, "fonts.json", "package.json", "package-lock.json"];

    /// <summary>All files of a kind, always in the same order.</summary>
    public static IEnumerable<WorldFile> Read(string world, string kind) =>
        from path in Find(world, "*.json")
        where KindOf(path) == kind
        select new WorldFile(path, WorldNode.Read(Path.Combine(world, path), path));

    /// <summary>The same, but for those that are no JSON.</summary>
    public static IEnumerable<WorldFile> Read(string world, string kind, List<WorldError> mistakes)
    {
        foreach (var path in Find(world, "*.json").Where(path => KindOf(path) == kind))
        {
            WorldNode node;
            try
            {
                node = WorldNode.Read(Path.Combine(world, path), path);
            }
            catch (WorldError mistake)
            {
                mistakes.Add(mistake);
                continue;
            }

            yield return new WorldFile(path, node);
        }
    }

    /// <summary>A file whose name tells no kind would be left out without a word.</summary>
    public static IEnumerable<WorldError> FindStrays(string world) =>
        from path in Find(world, "*.json").Except(s_singleFiles)
        where !s_kinds.Contains(KindOf(path))
        select new WorldError(path, 1, $"a file's name ends in what it holds: {string.Join(", ", s_kinds)}.{NearestName.Hint(KindOf(path), s_kinds)}");

    /// <summary>Paths from the world folder, without what was fetched.</summary>
    public static IEnumerable<string> Find(string world, string pattern) => Directory.EnumerateDirectories(world)
        .Where(static folder => Path.GetFileName(folder) != "node_modules")
        .SelectMany(folder => Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories))
        .Concat(Directory.EnumerateFiles(world, pattern))
        .Select(file => Shown(world, file))
        .Order(StringComparer.Ordinal);

    public static string Shown(string world, string file) => Path.GetRelativePath(world, file).Replace('\\', '/');

    private static string KindOf(string path) => Path.GetFileNameWithoutExtension(path).Split('.')[^1];
}

/// <param name="Path">From the world folder: "rooms/kitchen/stove.templates.json".</param>
internal sealed record WorldFile(string Path, WorldNode Node)
{
    /// <summary>"rooms/kitchen"</summary>
    public string Folder => Path[..Math.Max(0, Path.LastIndexOf('/'))];

    /// <summary>"kitchen"</summary>
    public string FolderName => Folder.Split('/')[^1];

    /// <summary>What stands before the kind, "stove"; empty when nothing does.</summary>
    public string Title => string.Join('.', Path.Split('/')[^1].Split('.')[..^2]);

    /// <summary>What lists show its contents under: "rooms/kitchen/stove".</summary>
    public string Group => $"{Folder}/{Title}".Trim('/');

    public bool LiesBelow(WorldFile other) => Path.StartsWith(other.Folder + "/", StringComparison.Ordinal);
}
