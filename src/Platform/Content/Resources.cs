namespace Platform;

/// <summary>
/// All that was made for the game beforehand: pictures, sounds, templates, data. A name or a path leads to the same thing
/// each time, so that things can be compared; a picture has one sprite, whoever asks for it and however often.
/// </summary>
public sealed class Resources
{
    private readonly Dictionary<string, Resource> _byPath = [];
    private readonly Dictionary<string, List<Resource>> _byName = [];
    private readonly Dictionary<string, Color> _colors = new() { ["white"] = Color.White, ["black"] = Color.Black, ["clear"] = Color.Clear };
    private Resource? _beingRead;
    private Task _fonts = Task.CompletedTask;

    internal Resources()
    {
    }

    /// <summary>The games of the family that this world holds.</summary>
    public IReadOnlyList<GameFile> Games { get; set; } = [];

    /// <summary>Colours that world files may call by name.</summary>
    public IReadOnlyDictionary<string, Color> Colors => _colors;

    /// <summary>Of all that there is, read or not.</summary>
    public IReadOnlyCollection<string> Paths => _byPath.Keys;

    /// <summary>
    /// Lets <see cref="FreeUnused"/> close the gaps in the heap when they have grown large. That stops every thread for a
    /// moment, so it is for a game that has its process to itself.
    /// </summary>
    public bool TidiesHeap { get; set; }

    /// <summary>Hears of mistakes in world files. Without a listener they go to the log, and the rest is loaded.</summary>
    public Action<WorldError>? WhenMistaken { get; set; }

    /// <summary>Of the built world, once it has been opened.</summary>
    public string? Folder { get; private set; }

    /// <summary>Hears, while a template, scene or piece of data is read, of all that it refers to.</summary>
    internal Action<Resource, Resource>? WhenUsed { get; set; }

    /// <summary>Hears of those among them that a field holds, unlike the templates that it is only built from.</summary>
    internal Action<Resource, Resource>? WhenHeld { get; set; }

    /// <summary>Makes known what the build step put into a folder. Nothing is read before it is needed.</summary>
    public void Open(string folder)
    {
        Folder = folder;
        var texts = Task.Run(() => BuiltWorld.ReadTexts(folder, this).ToList());
        OpenAssets(folder);
        foreach (var entry in texts.GetAwaiter().GetResult()) Add(entry);
        Games = BuiltWorld.ReadGames(folder);
    }

    /// <summary>All but what is made from texts: enough to check those.</summary>
    internal void OpenAssets(string folder)
    {
        foreach (var entry in BuiltWorld.ReadPictures(folder)) Add(entry);
        foreach (var entry in BuiltWorld.ReadSounds(folder)) Add(entry);
        OpenFonts(BuiltWorld.ReadFonts(folder));
        foreach (var (name, code) in BuiltWorld.ReadColors(folder)) AddColor(name, code);
    }

    /// <summary>Makes known a template that is not, or not yet, in a built world.</summary>
    public void AddTemplate(string path, WorldNode text) => Add(new TemplateResource(path, () => text, this));

    public void AddScene(string path, WorldNode text) => Add(new SceneResource(path, () => text));

    public void AddData(string path, Type kind, WorldNode text) => Add(new DataResource(path, kind.FullName!, () => text, this));

    public void AddText(string path, WorldNode text) => Add(new TextAssetResource(path, () => text));

    /// <summary>The thing of that name or path, or null, with a line in the log, when there is none.</summary>
    /// <param name="name">Its name, with its sort where that is needed to tell it from others: "pictures/apple".</param>
    public T? Get<T>(string name) where T : Object => (T?)Get(name, typeof(T));

    public Object? Get(string name, Type type)
    {
        TellApart(ref name, ref type);
        if (Find(name, type) is [var entry, ..]) return Read(entry, type);

        Log.Warning($"There is no {type.Name} \"{name}\".");
        return null;
    }

    public bool Has<T>(string name) where T : Object => Find(name, typeof(T)).Count > 0;

    /// <summary>The path that the asset came from; null for what was made otherwise.</summary>
    public string? PathOf(Object asset) => _byPath.Values.FirstOrDefault(entry => entry.Holds(asset))?.Path;

    /// <summary>Reads and unpacks on other threads; those with a higher priority first.</summary>
    public ResourceLoad<T> GetLater<T>(string name, int priority = 0) where T : Object
    {
        var entry = Find(name, typeof(T)).FirstOrDefault();
        if (entry is null) Log.Warning($"There is no {typeof(T).Name} \"{name}\".");
        return Stage.Current.Works.Add(new ResourceLoad<T>(this, entry, priority));
    }

    /// <summary>Gives back the memory of an asset. It stays the same thing and is read again when somebody needs it.</summary>
    public void Unload(Object asset)
    {
        foreach (var entry in _byPath.Values)
        {
            if (entry.Holds(asset)) entry.Release();
        }
    }

    /// <summary>
    /// Gives back what is kept only to be quick, and lets the runtime collect its garbage. Drawing itself drops pictures
    /// that no scene shows any more.
    /// </summary>
    public PendingWork FreeUnused()
    {
        foreach (var entry in _byPath.Values) entry.Release();
        return Stage.Current.Works.Add(new Collection(TidiesHeap));
    }

    internal void Add(Resource entry)
    {
        _byPath[entry.Path] = entry;
        if (!_byName.TryGetValue(entry.Name, out var same)) _byName[entry.Name] = same = [];
        same.RemoveAll(old => old.Path == entry.Path);
        same.Add(entry);
    }

    /// <summary>What a world file refers to; a name that fits nothing, or several things, is a mistake.</summary>
    internal Object? Get(string name, Type type, WorldNode place)
    {
        TellApart(ref name, ref type);
        var entry = Named(name, type, place);
        if (_beingRead is { } holder) WhenHeld?.Invoke(holder, entry);
        return ReadInner(entry, type) ?? throw place.Error($"\"{name}\" has no {type.Name}");
    }

    /// <summary>The template that a world file starts from; only to be copied, not to be kept.</summary>
    internal GameObject GetPattern(WorldNode from)
    {
        var entry = (TemplateResource)Named(from.AsText(), typeof(GameObject), from);
        return Reading(entry, entry.GetPattern);
    }

    /// <summary>What a world file names, without making it.</summary>
    internal Resource Named(string name, Type type, WorldNode place)
    {
        var found = Find(name, type);
        if (found.Count == 0)
        {
            var known = _byPath.Values.Where(entry => entry.Gives(type)).Select(entry => name.Contains('/') ? entry.Path : entry.Name);
            throw place.Error($"there is no {type.Name} \"{name}\".{NearestName.Hint(name, known)}");
        }

        if (found.Count > 1) throw place.Error($"several things are called \"{name}\": write one of {string.Join(", ", found.Select(static entry => $"\"{entry.Path}\""))}");

        if (_beingRead is { } user) WhenUsed?.Invoke(user, found[0]);
        return found[0];
    }

    internal void AddColor(string name, string code)
    {
        if (Color32.TryParse(code, out var color)) _colors[name] = color;
    }

    /// <summary>Where a part of a drawing belongs in the whole; null for other pictures.</summary>
    internal Vector2? PlaceOf(string picture) => Find(picture, typeof(Sprite)) is [PictureResource found, ..] ? found.Place : null;

    internal SceneResource? FindScene(string name)
    {
        if (_byPath.GetValueOrDefault(name) is SceneResource exact) return exact;
        return _byName.GetValueOrDefault(name[(name.LastIndexOf('/') + 1)..])?.OfType<SceneResource>().FirstOrDefault(entry => IsEndOf(entry.Path, name));
    }

    /// <summary>The entry with everything that it needs, directly or not.</summary>
    internal IReadOnlyList<Resource> WithNeeds(Resource entry)
    {
        var all = new List<Resource> { entry };
        var seen = new HashSet<Resource> { entry };
        for (var i = 0; i < all.Count; i++)
        {
            foreach (var path in all[i].Needs)
            {
                if (_byPath.TryGetValue(path, out var need) && seen.Add(need)) all.Add(need);
            }
        }

        return all;
    }

    internal void Report(WorldError mistake)
    {
        if (WhenMistaken is null) Log.Error(mistake);
        else WhenMistaken(mistake);

        foreach (var other in mistake.Others) Report(other);
    }

    internal Object? Read(Resource entry, Type type)
    {
        try
        {
            return ReadInner(entry, type);
        }
        catch (WorldError mistake)
        {
            Report(mistake);
            return null;
        }
    }

    /// <summary>Builds the objects of a scene.</summary>
    internal void Fill(Scene scene, SceneResource entry)
    {
        _fonts.Wait();
        _beingRead = entry;
        SceneReader.Fill(scene, entry.Node, this);
        _beingRead = null;
    }

    private Object? ReadInner(Resource entry, Type type) => Reading(entry, () => entry.Get(type));

    private T Reading<T>(Resource entry, Func<T> read)
    {
        var outer = _beingRead;
        _beingRead = entry;
        try
        {
            return read();
        }
        finally
        {
            _beingRead = outer;
        }
    }

    /// <summary>Fonts are large. They are read while other things are, and there when the first scene is built.</summary>
    private void OpenFonts(IReadOnlyList<FileResource<Font>> fonts)
    {
        if (fonts.Count == 0) return;

        foreach (var font in fonts) Add(font);
        _fonts = Task.Run(() =>
        {
            Parallel.ForEach(fonts, static font => font.Prepare());
            fonts[0].Asset.Fallbacks = [.. fonts.Skip(1).Select(static font => font.Asset)];
            Font.Default = fonts[0].Asset;
        });
    }

    /// <summary>
    /// Where any kind of asset may stand, "apple" is the sprite and "apple.png" the picture that it shows, "cup" a template
    /// and "cup:Game.Mug" a component of it.
    /// </summary>
    private static void TellApart(ref string name, ref Type type)
    {
        if (name.EndsWith(PictureResource.Ending, StringComparison.Ordinal))
        {
            name = name[..^PictureResource.Ending.Length];
            if (type == typeof(Object)) type = typeof(Texture2D);
        }
        else if (name.IndexOf(':') is > 0 and var mark)
        {
            if (TypeCatalog.Current.Find(name[(mark + 1)..]) is { } kind && type.IsAssignableFrom(kind)) type = kind;
            name = name[..mark];
        }
    }

    private List<Resource> Find(string name, Type type)
    {
        if (_byPath.TryGetValue(name, out var exact) && exact.Gives(type)) return [exact];

        var last = name[(name.LastIndexOf('/') + 1)..];
        return _byName.GetValueOrDefault(last)?.FindAll(entry => IsEndOf(entry.Path, name) && entry.Gives(type)) ?? [];
    }

    private static bool IsEndOf(string path, string name) =>
        path.EndsWith(name, StringComparison.Ordinal) && (path.Length == name.Length || path[path.Length - name.Length - 1] == '/');

    private sealed class Collection(bool tidies) : PendingWork
    {
        private const long MostBytesInGaps = 12 << 20;

        private readonly Task _collecting = Task.Run(() =>
        {
            // A collection in the background moves nothing, and so gives nothing back.
            if (tidies && GC.GetGCMemoryInfo().FragmentedBytes > MostBytesInGaps) GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            else GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        });

        internal override bool Advance() => _collecting.IsCompleted;
    }
}
