namespace Platform;

/// <summary>The folders of one game and what it keeps in them. Sister games share the folder above theirs.</summary>
/// <remarks>
/// <c>root/data/game/files</c> belongs to one game, <c>root/data/group/version</c> to a family, and <c>root/cache/game</c>
/// may be emptied at any time.
/// </remarks>
public sealed class Storage
{
    private const string ChoicesFileName = "choices.json";

    private readonly string _root;
    private bool _isTemporary;

    /// <param name="root">Holds the folders of all games.</param>
    /// <param name="game">The game's name, which becomes a folder's.</param>
    public Storage(string root, string game)
    {
        _root = Path.GetFullPath(root);
        SettingsFile = Path.Combine(_root, Settings.FileName);
        FamilyFolder = Path.Combine(_root, "data");
        PersistentFolder = Path.Combine(PathIn(FamilyFolder, game), "files");
        CacheFolder = PathIn(CachesIn(_root), game);
        foreach (var folder in new[] { FamilyFolder, CachesIn(_root) })
        {
            Strays.SetAside(folder);
            SafeFile.ClearUp(folder);
        }

        MakeRoot(_root);
        try
        {
            Directory.CreateDirectory(PersistentFolder);
            Directory.CreateDirectory(CacheFolder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A game can be played without them. Whoever wants to write there meets the same refusal.
            Log.Warning($"The game's folders cannot be made: {error.Message}");
        }

        Preferences = new Preferences(Path.Combine(PersistentFolder, "preferences.json"));
    }

    /// <summary>The usual root: a folder of the player's account. It need not exist yet.</summary>
    public static string UserRoot => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "roomfolk");

    public string Root => _root;

    /// <summary>Holds a folder for each game and each family of games.</summary>
    public string FamilyFolder { get; }

    /// <summary>Where a grown-up may leave <see cref="Settings"/> for all games.</summary>
    public string SettingsFile { get; private init; }

    public string PersistentFolder { get; }

    /// <summary>Possibly on another volume than the rest: <see cref="SafeFile.Replace"/> minds that.</summary>
    public string CacheFolder { get; }

    public Preferences Preferences { get; }

    /// <summary>It has taken the place of the player's folder, and is gone after the game.</summary>
    public bool IsStandIn { get; private init; }

    /// <summary>
    /// What the player has chosen for all games, as it stands on the disk just now: a sister may have changed it. No reset
    /// forgets it.
    /// </summary>
    public Preferences ReadChoices() => new(Path.Combine(FamilyFolder, ChoicesFileName));

    /// <summary>
    /// Comes before anything is written there. Homes may be open to others, so a new folder is the player's alone; on Windows each home is.
    /// </summary>
    public static void MakeRoot(string root)
    {
        if (OperatingSystem.IsWindows() || Directory.Exists(root)) return;

        try
        {
            Directory.CreateDirectory(root, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Whoever wants to write there meets the same refusal.
        }
    }

    /// <summary>The folder above the caches of all games. It need not exist yet.</summary>
    public static string CachesIn(string root) => Path.Combine(Path.GetFullPath(root), "cache");

    /// <summary>The folder that the games of a family share. It need not exist yet.</summary>
    /// <exception cref="ArgumentException">The name is empty or cannot be a folder's.</exception>
    public string GroupFolder(string group) => PathIn(FamilyFolder, group);

    /// <summary>
    /// The path of a file whose name came from outside, such as a server. It always lies directly in the folder.
    /// </summary>
    /// <exception cref="ArgumentException">The name could lead elsewhere, or some system would not take it.</exception>
    public static string CachePath(string folder, string name) => PathIn(folder, name);

    /// <summary>Whether <see cref="CachePath"/> takes it.</summary>
    public static bool IsFileName(string name) => FileName.WhyRefused(name) is null;

    /// <summary>For a game that may change nothing here: another place, which knows the settings and what the player has chosen.</summary>
    public Storage MakeStandIn()
    {
        var standIn = new Storage(TemporaryRoot(), "game") { _isTemporary = true, IsStandIn = true, SettingsFile = SettingsFile };
        try
        {
            foreach (var name in (string[])[ChoicesFileName, DeviceId.FileName])
            {
                if (SafeFile.Read(Path.Combine(FamilyFolder, name)) is { } bytes) SafeFile.Write(Path.Combine(standIn.FamilyFolder, name), bytes);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The game goes on as if nothing had been chosen: {error.Message}");
        }

        return standIn;
    }

    /// <summary>For tests and for tools: a place of its own that is gone afterwards.</summary>
    internal static Storage Temporary() => new(TemporaryRoot(), "game") { _isTemporary = true };

    internal void Close()
    {
        if (!_isTemporary)
        {
            Preferences.Flush();
            return;
        }

        try
        {
            Directory.Delete(_root, recursive: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Somebody has tidied up, or looks at a file just now. What is left only takes up room.
        }
    }

    private static string TemporaryRoot() => Path.Combine(Path.GetTempPath(), $"roomfolk-{Guid.NewGuid():N}");

    private static string PathIn(string folder, string name)
    {
        if (FileName.WhyRefused(name) is { } reason) throw new ArgumentException($"\"{name}\" cannot name a file: {reason}.", nameof(name));

        var path = Path.GetFullPath(Path.Combine(folder, name));
        var parent = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        return Path.GetDirectoryName(path) == parent ? path : throw new ArgumentException($"\"{name}\" leads out of its folder.", nameof(name));
    }
}
