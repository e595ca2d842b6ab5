namespace WorldBuilder;

/// <summary>What designers write: JSON files, in one folder of the world for each kind of thing.</summary>
internal static class WorldFiles
{
    /// <summary>All files below a folder, always in the same order; paths start at the world and have no ending: "sounds/kitchen".</summary>
    public static IEnumerable<(string Path, WorldNode Node)> Read(string world, string folder)
    {
        var root = Path.Combine(world, folder);
        if (!Directory.Exists(root)) yield break;

        foreach (var file in Directory.EnumerateFiles(root, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var shown = Path.GetRelativePath(world, file).Replace('\\', '/');
            yield return (Path.ChangeExtension(shown, null), WorldNode.Read(file, shown));
        }
    }
}
