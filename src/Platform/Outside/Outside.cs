namespace Platform;

/// <summary>
/// All that a game talks to beyond its own window and saves. As it comes, each of them is a file on this computer; only
/// the trees move to a server, when the settings name one. Nothing is made before somebody asks for it.
/// </summary>
public sealed class Outside
{
    /// <summary>Stands in for the server's trees, in the folder that all games share.</summary>
    public const string RecordsFileName = "records.json";

    private readonly Storage _storage;
    private readonly CancellationTokenSource _end = new();
    private readonly DiskWork _disk = new();

    /// <summary>Nobody misses a picture that has not come, so the end of the game does not wait for these.</summary>
    private readonly DiskWork _pictures = new();

    private readonly ServerConnection? _server;
    private readonly ITreeSource _source;
    private readonly ShippedCatalogue _shipped;
    private Reachability? _reachability;

    internal Outside(Storage storage, string? world)
    {
        _shipped = new ShippedCatalogue(world is null ? null : Path.Combine(world, ShippedCatalogue.FolderName));
        _storage = storage;
        Settings = Settings.Read(storage.SettingsFile);
        if (Settings.Server is { } address)
        {
            var token = Environment.GetEnvironmentVariable(Settings.TokenVariable) is { Length: > 0 } given ? given : Settings.Token;
            if (token is not null && !Settings.CanBeToken(token)) Log.Warning("The server will not hear of this game: its token may only have plain letters, digits and signs.");
            _server = new ServerConnection(address, token, _end.Token);
        }

        _source = _server is null ? new LocalSource(new TreeFile(Path.Combine(storage.FamilyFolder, RecordsFileName), SafeFile.LargestRecord), _shipped, _disk) : new ServerSource(_server);
    }

    public Settings Settings { get; }

    /// <summary>Answers at once, and costs nothing to ask in every frame.</summary>
    public bool IsReachable => Settings.Network switch
    {
        NetworkSetting.Auto when _server is not null => (_reachability ??= new Reachability(_server, _end.Token)).HasAnswered,
        NetworkSetting.Off => false,
        _ => true,
    };

    /// <summary>Tells one origin of the catalogue from another: the server's address, or a hash of the shipped files.</summary>
    public string Source => Settings.Server?.AbsoluteUri ?? _shipped.Hash;

    public PictureStore Pictures => field ??= new PictureStore(_server, _shipped, _pictures, Settings.Network == NetworkSetting.Off, _end.Token);

    public IAnalytics Analytics { get => field ??= new AnalyticsFile(_storage.PersistentFolder, _disk); set; }

    public IAttribution Attribution { get => field ??= new AttributionFile(_storage.PersistentFolder, _disk); set; }

    public IPushMessages Push { get => field ??= new PushFolder(_storage.PersistentFolder, Settings.Push, _disk, _end.Token); set; }

    public IPermissions Permissions { get => field ??= new SetPermissions(Settings.Permission, _storage.PersistentFolder); set; }

    /// <summary>Puts to the player whether the game may do what it needs. The game draws that, in its own looks and words.</summary>
    public Action<Action<PermissionAnswer>>? PermissionQuestion { get; set; }

    /// <summary>The root of one of the trees.</summary>
    public TreeNode Tree(string name) => new TreeNode(_source, []).Child(name);

    /// <summary>Open requests are given up; what is on its way to the disk still gets there.</summary>
    internal void Close()
    {
        _end.Cancel();
        _disk.Finish();
        _server?.Dispose();
    }
}
