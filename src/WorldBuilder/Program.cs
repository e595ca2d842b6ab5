using System.Diagnostics;
using WorldBuilder.Cache;
using WorldBuilder.Fonts;
using WorldBuilder.Pictures;
using WorldBuilder.Scenes;
using WorldBuilder.Sounds;

namespace WorldBuilder;

/// <summary>Turns a world folder into what the game loads. Only what has changed is made again.</summary>
public static class Program
{
    private const string Usage = """
        worldbuilder --world DIR --out DIR
            makes the fonts, pictures, sounds, templates and scenes of a world
        worldbuilder --world DIR --out DIR --sheet FILE.png [NAME …]
            also draws pictures side by side, at playing size, to look at them.
            A name is a picture, a group, or the start of either; without names: all.
        """;

    public static int Main(string[] args)
    {
        if (!Options.TryRead(args, out var options))
        {
            Console.Error.WriteLine(Usage);
            return 2;
        }
        try
        {
            Build(options);
            return 0;
        }
        catch (Exception error) when (error is WorldError or WorldErrors)
        {
            Console.Error.WriteLine(error.Message);
            return 1;
        }
    }

    private static void Build(Options options)
    {
        var packages = WorldPackages.Fetch(options.World, Console.Out);
        Run("fonts", () => FontBuilder.Build(options.World, packages, options.Output));
        Run("pictures", () => PictureBuilder.Build(PictureRecipes.Read(options.World, PictureSet.Read(packages)), options.Output));
        if (options.Sheet is { } sheet) PictureSheet.Draw(options.Output, sheet, options.SheetNames);
        Run("sounds", () => SoundBuilder.Build(SoundRecipes.Read(options.World), options.Output));
        Run("scenes, templates and data", () => TextBuilder.Build(options.World, options.Output));
    }

    private static void Run(string what, Func<BuildCache> build)
    {
        var watch = Stopwatch.StartNew();
        var cache = build();
        Console.WriteLine($"{what}: {cache.Made} made, {cache.Kept} unchanged ({watch.Elapsed.TotalSeconds:0.0} s)");
    }

    private sealed record Options(string World, string Output, string? Sheet, string[] SheetNames)
    {
        public static bool TryRead(string[] args, out Options options)
        {
            var rest = new List<string>();
            var values = new Dictionary<string, string>();
            for (var i = 0; i < args.Length; i++)
            {
                if (!args[i].StartsWith("--")) rest.Add(args[i]);
                else if (i + 1 < args.Length) values[args[i]] = args[++i];
            }
            options = new(values.GetValueOrDefault("--world", ""), values.GetValueOrDefault("--out", ""),
                values.GetValueOrDefault("--sheet"), [.. rest]);
            return options.World != "" && options.Output != "" && (rest.Count == 0 || options.Sheet is not null);
        }
    }
}
