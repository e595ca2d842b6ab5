using System.Globalization;

namespace Framework.Core.Managers;

/// <summary>
/// Knows the folder that the games of a family share, and keeps the two records in it: this game's own and the family's,
/// through which the games notice each other's saves and resets.
/// </summary>
[Manager(isUnique: false)]
public partial class SaveManager : ManagerBase
{
    public const string CommonSaveFileName = "CommonSave.json";
    public const string SAVE_KEY = "UsedTails";
    public const string IdentifierManagerFileName = "IdentifierManager.bin";
    public const string LockFileName = "LockFile.lock";
    public const string RoomExtension = ".room";
    public const string InitialIdentifiersExtension = ".ids";
    public const string SharablesExtension = ".share";
    public const string RoomAppendedObjectsExtension = ".append";
    public const string RoomsFolderName = "Rooms";
    public const string SharableObjectsFolderName = "SharableObjects";

    private static readonly string[] s_ownEndings = [RoomExtension, InitialIdentifiersExtension, SharablesExtension, RoomAppendedObjectsExtension];

    /// <summary>Names the folder inside the family's one; games with another version keep to themselves.</summary>
    public string SharingVersion = "0.0.1";

    /// <summary>The format of this game's saves. With a new one its rooms start afresh.</summary>
    public string BuildVersion = "0.0.1";

    public string UniqueSaveFileName = "GameData.json";
    public string GameName = "TempName";
    public string GameGroup = "TempGroup";

    /// <summary>Rooms stay as they were left.</summary>
    public bool saveEnabled;

    /// <summary>Every start begins with fresh rooms: for those who build them.</summary>
    public bool cleanSave;

    /// <summary>What the disk has refused: each is told once, until it works again.</summary>
    private readonly HashSet<string> _refused = [];

    private bool _haveAccessToSavePath = true;
    private string _sharingPath = "";

    public override int Order => ManagerOrder.SAVE_MANAGER;

    /// <summary>False when the shared folder may not be made. Then the game's own folder serves.</summary>
    public bool HaveAccessToSavePath => _haveAccessToSavePath;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        LeaveNewerSavesAlone();
        _sharingPath = Path.Combine(FrameworkDirectories.GetSharingPath(GameGroup), SharingVersion);
        try
        {
            Directory.CreateDirectory(_sharingPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // A full disk may have room again, and a folder be opened: then the next start looks for the rooms where they belong.
            _haveAccessToSavePath = error is IOException || Directory.Exists(Path.GetDirectoryName(_sharingPath)) || !Directory.Exists(Stage.Current.Storage.PersistentFolder);
            Log.Error($"{nameof(SaveManager)} Cannot create sharing directory. {error.Message}");
        }

        if (cleanSave) DeleteSaveFiles();
        LoadJsonFiles();
        Log.Info(
            $"##{nameof(SaveManager)} HandleAwake. Save enabled: {saveEnabled}. Reset save on close: {cleanSave} Share version: {SharingVersion} Build: {_commonJson.BuildVersion}");
    }

    /// <summary>An old copy of the game cannot read what a newer one has saved. It plays in another folder, which is gone afterwards.</summary>
    public void LeaveNewerSavesAlone()
    {
        var storage = Stage.Current.Storage;
        var family = Path.Combine(storage.GroupFolder(GameGroup), SharingVersion);
        if (!HasNewerRecord(family)) return;

        Log.Warning($"{family} has saves of a newer version of the game. They stay as they are, and this one saves nothing.");
        Stage.Current.Storage = storage.MakeStandIn();
    }

    /// <summary>The root of everything that is saved.</summary>
    public string GetSharingDirectory() => _haveAccessToSavePath ? _sharingPath : Stage.Current.Storage.PersistentFolder;

    public string GetGamePath() => MadeFolder(GameName);

    public string GetRoomsPath() => MadeFolder(RoomsFolderName);

    public string GetSharablesPath() => MadeFolder(SharableObjectsFolderName);

    public string GetRoomFilePath(int roomIdentifier) => Path.Combine(GetRoomsPath(), roomIdentifier + RoomExtension);

    public string GetInitialIdentifiersFilePath(int roomIdentifier) => Path.Combine(GetRoomsPath(), roomIdentifier + InitialIdentifiersExtension);

    public string GetSharableFilePath(int runtimeIdentifier) => Path.Combine(GetSharablesPath(), runtimeIdentifier + SharablesExtension);

    /// <summary>Whether this game or another one of the family has been here; so it is, too, when nobody may look.</summary>
    public bool HasSaves()
    {
        string[] own = [GameName, RoomsFolderName, SharableObjectsFolderName];
        try
        {
            return Directory.Exists(GetSharingDirectory())
                && (Directory.EnumerateFiles(GetRoomsPath(), "*" + RoomExtension).Any()
                    || Directory.EnumerateDirectories(GetSharingDirectory()).Any(folder => !own.Contains(Path.GetFileName(folder)) && Directory.EnumerateFiles(folder, "*.json").Any()));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return true;
        }
    }

    /// <summary>Whether that game of the family has left its record here.</summary>
    public bool HasBeenPlayed(string gameName) => File.Exists(Path.Combine(GetSharingDirectory(), gameName, UniqueSaveFileName));

    /// <summary>
    /// Deletes all rooms and shareable things of the family. Records stay, and so does whatever else lies there. The lock
    /// must be held, and the asset database closed.
    /// </summary>
    public void DeleteSaveFiles()
    {
        if (GameGroup.Length == 0) throw new InvalidOperationException("Without a group there is no telling whose files these are.");

        if (Directory.Exists(GetSharingDirectory()))
        {
            foreach (var folder in new[] { GetRoomsPath(), GetSharablesPath() })
            {
                foreach (var path in Directory.GetFiles(folder).Where(IsOfRoom)) DeleteFile(path);
            }
        }
        else
        {
            Log.Info($"##{nameof(SaveManager)} Can not delete save. Directory doesn't exist: {_sharingPath}");
        }

        LastLoadedRoom = "";
    }

    /// <summary>Whether it is one of the files that a reset deletes. They have numbers for names: what a cloud lays beside them after a conflict is none.</summary>
    internal static bool IsOfRoom(string path) =>
        s_ownEndings.Contains(Path.GetExtension(path)) && int.TryParse(Path.GetFileNameWithoutExtension(path), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _);

    private static void DeleteFile(string path)
    {
        Log.Info($"Deleted {path}");
        try
        {
            SafeFile.Insist(() => File.Delete(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Could not delete {path} {error.Message}");
        }
    }

    /// <summary>A path in the save folder, which is there afterwards unless the disk refuses.</summary>
    private string MadeFolder(string name)
    {
        var path = Path.Combine(GetSharingDirectory(), name);
        if (Directory.Exists(path)) return path;

        try
        {
            Directory.CreateDirectory(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (_refused.Add(path)) Log.Error($"{error.Message}  {error.Source}  {error.StackTrace}");
        }

        return path;
    }
}
