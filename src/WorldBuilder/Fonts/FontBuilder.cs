using System.Text.Json;
using WorldBuilder.Cache;

namespace WorldBuilder.Fonts;

/// <summary>
/// Copies the fonts named in world/fonts.json and lists them in fonts.json, first choice first:
/// a letter is drawn by the first font that has it.
/// </summary>
public static class FontBuilder
{
    public static BuildCache Build(string world, WorldPackages packages, string output)
    {
        var cache = new BuildCache(output, "fonts", BuildCache.Makers);
        var fonts = new List<string>();
        foreach (var entry in ReadRecipe(world))
        {
            entry.AllowOnly("package", "file");
            var package = entry["package"]?.AsText() ?? throw entry.Error("\"package\" is missing");
            var file = entry["file"]?.AsText() ?? throw entry.Error("\"file\" is missing");
            if (packages.Find(package, file) is not { } source)
            {
                if (packages.Find(package, "package.json") is null) continue; // Not fetched: the system's font stands in.
                throw entry.Error($"the package {package} has no file \"{file}\"");
            }

            var target = "fonts/" + Path.GetFileName(file);
            cache.Make(target, source + new FileInfo(source).Length, path =>
            {
                File.Copy(source, path, overwrite: true);
                return "";
            });
            fonts.Add(target);
        }
        cache.Finish();
        File.WriteAllText(Path.Combine(output, "fonts.json"), JsonSerializer.Serialize(fonts));
        return cache;
    }

    /// <summary>What designers want, whether it could be fetched or not.</summary>
    internal static IEnumerable<WorldNode> ReadRecipe(string world)
    {
        var recipe = Path.Combine(world, "fonts.json");
        return File.Exists(recipe) ? WorldNode.Read(recipe, "fonts.json").Items : [];
    }
}
