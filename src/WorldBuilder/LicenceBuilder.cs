using WorldBuilder.Cache;

namespace WorldBuilder;

/// <summary>
/// Copies the licence of each package that world/package.json names: whoever passes the world on has to pass these on. A font brings its
/// own; what a package lacks stands in world/licenses.
/// </summary>
public static class LicenceBuilder
{
    public static BuildCache Build(string world, WorldPackages packages, string output)
    {
        var cache = new BuildCache(output, "licenses", BuildCache.Makers);
        foreach (var (package, entry) in ReadPackages(world))
        {
            if (packages.Find(package, "package.json") is null) continue; // Not fetched: nothing of it is in this world.

            var target = $"licenses/{package.Split('/')[^1]}.txt";
            var source = packages.Find(package, "LICENSE_FONT") ?? Path.Combine(world, target);
            if (!File.Exists(source)) throw entry.Error($"the package {package} brings no licence to pass on: write it into \"{target}\"");

            var text = File.ReadAllText(source);
            cache.Make(target, text, path =>
            {
                File.WriteAllText(path, text);
                return "";
            });
        }
        cache.Finish();
        return cache;
    }

    private static IEnumerable<KeyValuePair<string, WorldNode>> ReadPackages(string world)
    {
        var list = Path.Combine(world, "package.json");
        return File.Exists(list) ? WorldNode.Read(list, "package.json")["dependencies"]?.Members ?? [] : [];
    }
}
