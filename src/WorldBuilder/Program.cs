/*
 * Reads the command line, collects the recipes of a world and runs the builders one after another
 * into the output folder. Main turns the outcome into an exit code: 0 for done, 1 for errors in
 * the world, 2 for a command line that cannot be used. Build does the work in a fixed order, and
 * Options holds the arguments and decides which names a listing or a sheet includes.
 */
using System.Diagnostics;
using WorldBuilder.Cache;
using WorldBuilder.Catalogue;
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
        worldbuilder --world DIR --out DIR --list pictures|sounds|templates [NAME …]
            also prints what there is, by the folders and files that it stands in.
        A NAME is the start of a name, or a folder or file that holds some ("kitchen", "toys"); without names: all.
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
        catch (WorldError error)
        {
            // Wrapped in a list of one, so that a single error is printed in the same form as
            // collected ones.
            Console.Error.WriteLine(new WorldErrors([error]).Message);
            return 1;
        }
        catch (WorldErrors errors)
        {
            Console.Error.WriteLine(errors.Message);
            return 1;
        }
    }

    private static void Build(Options options)
    {
        var packages = WorldPackages.Fetch(options.World, Console.Out);
        // The readers add to this list instead of stopping at the first mistake, so one run can
        // report them together. Print goes through the templates before the list is checked, so
        // mistakes found there count too.
        var mistakes = new List<WorldError>();
        var pictures = PictureRecipes.Read(options.World, PictureSet.Read(packages), mistakes);
        var sounds = SoundRecipes.Read(options.World, mistakes);
        // Before anything can fail: whoever has misspelt a name looks for the right one.
        Print(options, options.List switch
        {
            "pictures" => pictures.Select(static picture => (picture.Group, picture.Name)),
            "sounds" => sounds.Select(static sound => (sound.Group, sound.Loop is null ? sound.Name : sound.Name + " (loop)")),
            "templates" => WorldFiles.Read(options.World, "templates", mistakes).SelectMany(static file => file.Node.Members.Select(template => (file.Group, template.Key))),
            _ => [],
        });
        if (mistakes.Count > 0) throw new WorldErrors(mistakes);

        Run("fonts", () => FontBuilder.Build(options.World, packages, options.Output));
        Run("licences", () => LicenceBuilder.Build(options.World, packages, options.Output));
        Run("pictures", () => PictureBuilder.Build(pictures, options.Output));
        // Has to follow the pictures step, whose results it reads back from the output folder.
        if (options.Sheet is { } sheet) PictureSheet.Draw(options.Output, sheet, pictures.Where(picture => options.Means(picture.Group, picture.Name)));
        Run("sounds", () => SoundBuilder.Build(sounds, options.Output));
        Run("scenes, templates and data", () => TextBuilder.Build(options.World, options.Output));
        Run("catalogue", () => CatalogueBuilder.Build(options.World, options.Output));
    }

    private static void Print(Options options, IEnumerable<(string Group, string Name)> all)
    {
        // Sorting the pairs orders by group and then by name, and GroupBy keeps that order.
        foreach (var group in all.Where(one => options.Means(one.Group, one.Name)).Order().GroupBy(static one => one.Group, static one => one.Name))
        {
            Console.WriteLine($"{group.Key}: {string.Join(", ", group)}\n");
        }
    }

    /// <summary>
    /// Takes the step as a function, so that the watch covers its whole work and the counts come
    /// from the cache it returns.
    /// </summary>
    private static void Run(string what, Func<BuildCache> build)
    {
        var watch = Stopwatch.StartNew();
        var cache = build();
        Console.WriteLine($"{what}: {cache.Made} made, {cache.Kept} unchanged ({watch.Elapsed.TotalSeconds:0.0} s)");
    }

    private sealed record Options(string World, string Output, string? Sheet, string? List, string[] Names)
    {
        /// <summary>
        /// A name matches by its start, a group only by whole path segments, which the added
        /// slashes ensure: "kitchen" finds the group "rooms/kitchen", while "kit" does not, though
        /// it finds a picture named "kitten".
        /// </summary>
        public bool Means(string group, string name) =>
            Names.Length == 0 || Names.Any(wanted => name.StartsWith(wanted, StringComparison.Ordinal) || $"/{group}/".Contains($"/{wanted}/"));

        /// <summary>
        /// Sets options even when it returns false; the caller must use them only after true.
        /// </summary>
        public static bool TryRead(string[] args, out Options options)
        {
            var rest = new List<string>();
            var values = new Dictionary<string, string>();
            for (var i = 0; i < args.Length; i++)
            {
                // An option takes the next argument as its value, and the step of i skips it:
                // "--list sounds bell" gives the value "sounds" and leaves "bell" as a name. A
                // repeated option keeps its last value.
                if (!args[i].StartsWith("--")) rest.Add(args[i]);
                else if (i + 1 < args.Length) values[args[i]] = args[++i];
            }
            options = new(values.GetValueOrDefault("--world", ""), values.GetValueOrDefault("--out", ""),
                values.GetValueOrDefault("--sheet"), values.GetValueOrDefault("--list"), [.. rest]);
            // Both folders are required, a list must be one of the three known kinds, and names
            // are accepted only with a sheet or a list to narrow down.
            return options.World != "" && options.Output != "" && options.List is null or "pictures" or "sounds" or "templates"
                && (rest.Count == 0 || (options.Sheet ?? options.List) is not null);
        }
    }
}
