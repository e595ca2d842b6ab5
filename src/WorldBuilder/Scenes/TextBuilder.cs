/*
 * Turns the written world into the files that the game loads. BuildAll registers all texts as
 * resources, builds each through the cache, and then runs the wider checks, each only while no
 * mistake is known. While things are built, the resources report what uses or holds what; these
 * needs are kept in the cache and later decide which assets are listed for each scene. The lists
 * of texts and games are written last, and only when nothing was wrong.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using FastSerializer;
using Framework;
using Framework.Core;
using LanguageLocalization.Core;
using WorldBuilder.Cache;
using WorldBuilder.Fonts;
using WorldBuilder.Pictures;

namespace WorldBuilder.Scenes;

/// <summary>
/// Checks templates, data, scenes and games by building them as the game would, only without bringing them to life, and
/// writes what the game loads. All mistakes are told at once.
/// </summary>
public sealed class TextBuilder
{
    /// <summary>In the cache's list of a text's needs, it stands before those that a field holds.</summary>
    private const char HeldMark = '=';

    /// <summary>
    /// The web defaults write property names in camel case, but leave the keys of dictionaries,
    /// such as the paths of texts, as they are.
    /// </summary>
    private static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web) { WriteIndented = true };

    private readonly string _output;
    private readonly BuildCache _cache;
    private readonly Resources _resources = Stage.Current.Resources;
    /// <summary>
    /// Shared by all steps of BuildAll. A single entry keeps the later checks from running and ends
    /// the build with WorldErrors.
    /// </summary>
    private readonly List<WorldError> _mistakes = [];
    /// <summary>
    /// Filled by the callbacks of the resources while a text is built, with held paths marked. It
    /// stays empty for a text that the cache did not have to make again; _built and _held are
    /// complete in both cases.
    /// </summary>
    private readonly Dictionary<string, SortedSet<string>> _needs = [];
    private readonly Dictionary<string, string[]> _held = [];
    private readonly SortedDictionary<string, BuiltText> _built = new(StringComparer.Ordinal);

    private TextBuilder(string output)
    {
        _output = output;
        Directory.CreateDirectory(output);
        _cache = new BuildCache(output, "texts");
    }

    /// <summary>
    /// The stage has to be opened before the builder is made, because the builder's _resources are
    /// taken from the current stage.
    /// </summary>
    public static BuildCache Build(string world, string output)
    {
        GameSetup.Apply();
        using var stage = new Stage();
        var builder = new TextBuilder(output);
        builder.BuildAll(world);
        return builder._cache;
    }

    private void BuildAll(string world)
    {
        Write(BuiltWorld.Colors, ReadColors(world));
        _resources.OpenAssets(_output);
        // A template with a mistake tells of it again wherever it is used.
        _resources.WhenMistaken = mistake =>
        {
            if (!_mistakes.Exists(known => known.Message == mistake.Message)) _mistakes.Add(mistake);
        };
        // Both callbacks must be set before the first text is built, or its needs would be missing
        // from the cache.
        _resources.WhenUsed = (user, used) => NeedsOf(user.Path).Add(used.Path);
        _resources.WhenHeld = (holder, held) => NeedsOf(holder.Path).Add(HeldMark + held.Path);

        _mistakes.AddRange(WorldFiles.FindStrays(world));
        var gameFolders = new GameFolders(world);
        var texts = WorldText.ReadAll(world, gameFolders);
        // All texts are registered before any is built, since one may refer to another that comes
        // later in the list.
        foreach (var text in texts) _resources.Add(new BuiltText(text.Kind, []).MakeResource(text.Path, () => text.Node, _resources));

        // Has to follow the registration above, because the shape includes the paths of all
        // resources.
        var shape = ShapeOf(texts);
        foreach (var text in texts) Build(text, shape);
        var games = gameFolders.All.Select(game => ReadGame(game.FolderName, game.Node)).ToList();
        var textRules = new TextRules(texts);
        // From here on each check relies on what the earlier ones found whole, for instance that
        // every scene a game names exists.
        if (_mistakes.Count == 0) CheckRooms(texts, gameFolders, textRules);
        if (_mistakes.Count == 0) CheckWhatIsMadeInPlay(texts, textRules);
        if (_mistakes.Count == 0) CheckLanguages(world, texts, textRules);
        if (_mistakes.Count == 0) _mistakes.AddRange(gameFolders.All.SelectMany(new GameRules(_resources, texts).Check));
        if (_mistakes.Count > 0) throw new WorldErrors(_mistakes);

        ListForSaves(shape);
        _cache.Finish();
        Write(BuiltWorld.Texts, _built);
        Write(BuiltWorld.Games, games);
    }

    /// <summary>
    /// Builds one text, or takes its needs from the cache when neither the text nor the shape has
    /// changed. Either way the needs come back as lines, from which _built and _held are filled.
    /// </summary>
    private void Build(WorldText text, string shape)
    {
        try
        {
            var needs = _cache.Make(text.Path + ".json", text.Node + shape, file =>
            {
                Check(text);
                using var stream = File.Create(file);
                CompactText.Write(text, stream);
                return string.Join('\n', NeedsOf(text.Path));
            });
            // "data/a" and "=templates/b" on two lines become the need "data/a" and the held path
            // "templates/b". Empty lines are removed first, so a text without needs gives none and
            // line[0] always exists.
            var lines = needs.Split('\n', StringSplitOptions.RemoveEmptyEntries).ToLookup(static line => line[0] == HeldMark);
            _built[text.Path] = new BuiltText(text.Kind, [.. lines[false]]);
            _held[text.Path] = [.. lines[true].Select(static line => line[1..])];
        }
        catch (WorldError mistake)
        {
            // Reported instead of thrown on, so that the remaining texts are still built and tell
            // their own mistakes.
            _resources.Report(mistake);
        }
    }

    private void CheckRooms(List<WorldText> texts, GameFolders games, TextRules textRules)
    {
        var rules = new RoomRules(_resources, textRules);
        // One RoomRules serves all rooms and games, because it remembers what it has seen.
        // AddRange reads each result to its end, so every room is noted before the first game is
        // checked.
        foreach (var text in texts.Where(static text => text.Kind == typeof(Room).FullName)) _mistakes.AddRange(rules.Check(text.Path, text.Node));
        foreach (var game in games.All) _mistakes.AddRange(rules.CheckGame(game.Node));
    }

    /// <summary>Templates that others only start from may leave things open; those that a field holds come to life as they are.</summary>
    private void CheckWhatIsMadeInPlay(List<WorldText> texts, TextRules textRules)
    {
        // The paths that any text holds in a field, whichever text that is.
        var held = _held.Values.SelectMany(static paths => paths).ToHashSet();
        foreach (var text in texts.Where(text => text.Kind == BuiltText.Template && held.Contains(text.Path)))
        {
            var components = _resources.Get<GameObject>(text.Path)!.GetAllBelow<Component>(includeInactive: true);
            _mistakes.AddRange(RoomRules.CheckParts(components, textRules).Select(fault => text.Node.Error(fault.Text)));
        }
    }

    private void CheckLanguages(string world, List<WorldText> texts, TextRules rules)
    {
        var fonts = BuiltWorld.ReadFonts(_output).Select(static font => font.Asset).ToList();
        if (FontBuilder.ReadRecipe(world).Count() != fonts.Count) fonts.Clear(); // Where some could not be fetched, the letters may be in those.

        foreach (var text in texts.Where(static text => text.Kind == typeof(Localization).FullName))
        {
            var spoken = _resources.Get<Localization>(text.Path)!;
            _mistakes.AddRange(rules.CheckFiles(text, spoken).Concat(rules.CheckLetters(spoken, fonts)));
        }
    }

    /// <summary>What saving needs to know of the world, as data beside the designers' own.</summary>
    private void ListForSaves(string shape)
    {
        MakeData("data/" + nameof(RuntimeShaderUtilities), typeof(RuntimeShaderUtilities), needs: [], shape, ShaderTable.Write);
        var assets = new RoomAssets(_resources);
        // Comes before the containers are written, so that two names with the same hash stop the
        // build even if no scene needs them.
        assets.CheckAllNames();
        // The list is a copy, because MakeData adds to _built inside the loop, and that would
        // break off a running enumeration.
        foreach (var scene in _built.Where(static text => text.Value.Kind == BuiltText.Scene).Select(static text => text.Key).ToList())
        {
            // The game makes every listed template and keeps it for good. Those that things are only built from need no such life.
            var needs = NeededBy(scene);
            // Counts what the scene holds itself and what anything it needs holds.
            var held = needs.Append(scene).SelectMany(path => _held.GetValueOrDefault(path, [])).ToHashSet();
            // Pictures, data and the like always stay. A template stays only if it is held: one
            // that a thing in the scene merely starts from is left out.
            string[] listed = [.. needs.Where(path => !ShippedAssets.IsTemplate(path) || held.Contains(path))];
            MakeData("data/containers/" + Path.GetFileName(scene), typeof(ResourcesContainer), listed, shape, file => assets.Write(listed, file));
        }
    }

    private void MakeData(string path, Type kind, string[] needs, string shape, Action<Utf8JsonWriter> write)
    {
        // The needs and the shape stand for the content here, so the file is made again when
        // either changes. The needs are known already, so nothing is returned for the cache to
        // keep.
        _cache.Make(path + ".json", string.Join('\n', needs) + shape, file =>
        {
            using var stream = File.Create(file);
            using var writer = new Utf8JsonWriter(stream);
            write(writer);
            return "";
        });
        _built[path] = new BuiltText(kind.FullName!, needs);
    }

    /// <summary>Everything that a text needs, directly or not.</summary>
    private string[] NeededBy(string path)
    {
        var all = new SortedSet<string>(StringComparer.Ordinal);
        var open = new Stack<string>([path]);
        while (open.TryPop(out var at))
        {
            // A path that was not built from a text has no needs of its own, but is still listed.
            foreach (var need in _built.TryGetValue(at, out var text) ? text.Needs : [])
            {
                // Add is false for a path that was met before, so texts that need each other in a
                // circle do not keep this going.
                if (all.Add(need)) open.Push(need);
            }
        }

        return [.. all];
    }

    /// <summary>
    /// Builds the text once to bring out its mistakes and to record its needs. The scene exists,
    /// since all texts were registered before.
    /// </summary>
    private void Check(WorldText text)
    {
        if (text.Kind == BuiltText.Scene)
        {
            var scene = new Scene(text.Path, text.Path) { IsLive = false };
            _resources.Fill(scene, _resources.FindScene(text.Path)!);
        }
        else
        {
            _resources.Get(text.Path, text.Kind == BuiltText.Template ? typeof(GameObject) : typeof(Object));
        }

        // Not written down as built, so that the next run tells of it again.
        if (_mistakes.Find(mistake => text.IsWrittenIn(mistake.File)) is { } known) throw known;
    }

    /// <summary>
    /// Two hex digits each for red, green, blue and alpha: 255, 128, 0, 255 becomes "#ff8000ff".
    /// </summary>
    private static Dictionary<string, string> ReadColors(string world) =>
        Palette.Read(world).Colours.ToDictionary(static entry => entry.Key, static entry => $"#{entry.Value.Red:x2}{entry.Value.Green:x2}{entry.Value.Blue:x2}{entry.Value.Alpha:x2}");

    /// <summary>
    /// An unknown scene is added to the mistakes and the rest goes on, while a game without
    /// "scenes" or "title" throws.
    /// </summary>
    private GameFile ReadGame(string name, WorldNode node)
    {
        node.AllowOnly("title", "information", "scenes", "rooms", "roomsOf");
        var scenes = node["scenes"]?.Items ?? throw node.Error("a game needs \"scenes\"");
        foreach (var scene in scenes)
        {
            if (_resources.FindScene(scene.AsText()) is not null) continue;

            var known = _resources.Paths.Where(static path => path.StartsWith("scenes/", StringComparison.Ordinal)).Select(Path.GetFileName);
            _mistakes.Add(scene.Error($"there is no scene \"{scene.AsText()}\".{NearestName.Hint(scene.AsText(), known!)}"));
        }

        return new GameFile
        {
            Name = name,
            Title = node["title"]?.AsText() ?? throw node.Error("a game needs a \"title\""),
            Information = node["information"]?.AsText() ?? "",
            Scenes = [.. scenes.Select(static scene => scene.AsText())],
        };
    }

    /// <summary>
    /// What a text may rely on beside itself: which things there are, how templates are built, and the classes of the
    /// game. When any of this changes, all texts are checked again.
    /// </summary>
    private string ShapeOf(List<WorldText> texts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        // Sorted, so that the order of registration does not change the hash. The line break keeps
        // the paths "ab", "c" apart from "a", "bc".
        foreach (var path in _resources.Paths.Order(StringComparer.Ordinal)) hash.AppendData(Encoding.UTF8.GetBytes(path + "\n"));
        var data = texts.FindAll(static text => text.Kind is not (BuiltText.Template or BuiltText.Scene or BuiltText.Text) && text.Node.IsObject);
        // The data that other data starts from, by path: a "from" that ends in "lamp" means
        // "data/lamp". Texts without one give null, which matches no path.
        var starts = data.Select(static text => text.Node["from"] is { IsText: true } from ? "data/" + Path.GetFileName(from.AsText()) : null).ToHashSet();
        // Only these are hashed in full, since their content goes into other texts. A change to
        // any other text alters just its own key in Build, and only that text is made again.
        foreach (var text in texts.Where(text => text.Kind == BuiltText.Template || starts.Contains(text.Path))) hash.AppendData(Encoding.UTF8.GetBytes(text.Node.ToString()));
        // The version id of a module changes with its compiled code, so new game classes make
        // every text be checked again.
        foreach (var code in new[] { typeof(Object), typeof(GameSetup) }) hash.AppendData(code.Module.ModuleVersionId.ToByteArray());
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>
    /// Makes the set when it is first asked for, so a text that uses nothing gives an empty list
    /// and not an error.
    /// </summary>
    private SortedSet<string> NeedsOf(string path) => _needs.TryGetValue(path, out var needs) ? needs : _needs[path] = new SortedSet<string>(StringComparer.Ordinal);

    private void Write<T>(string list, T content) => File.WriteAllText(Path.Combine(_output, list), JsonSerializer.Serialize(content, s_json));
}
