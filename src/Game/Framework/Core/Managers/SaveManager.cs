using System.Text;
using System.Text.Json;

namespace Framework.Core.Managers;

/// <summary>
/// Knows the folder that the games of a family share, and keeps the two records in it: this game's own and the family's,
/// through which the games notice each other's saves and resets.
/// </summary>
[Manager(isUnique: false)]
public class SaveManager : ManagerBase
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

    private readonly UniqueData _uniqueJson = new();
    private readonly CommonData _commonJson = new();
    private bool _haveAccessToSavePath = true;
    private string _sharingPath = "";
    private long _currentSaveIndex;
    private long _nextSaveIndex;
    private bool createdJsonFile;

    public override int Order => ManagerOrder.SAVE_MANAGER;

    /// <summary>False when the shared folder cannot be made. Then the game's own folder serves.</summary>
    public bool HaveAccessToSavePath => _haveAccessToSavePath;

    /// <summary>What is written to the shared folder on another thread, and must be waited for before the family's record changes.</summary>
    internal FileSandbox? Sandbox { get; set; }

    /// <summary>The last room that was not the main menu.</summary>
    public string LastLoadedRoom
    {
        get
        {
            LoadUniqueJson();
            return _uniqueJson.LastRoomName;
        }
        set
        {
            _uniqueJson.LastRoomName = value;
            SaveUniqueJson();
        }
    }

    /// <summary>No start of this game has been completed yet.</summary>
    public bool FirstStart
    {
        get
        {
            LoadUniqueJson();
            return _uniqueJson.firstStart;
        }
        set
        {
            _uniqueJson.firstStart = value;
            SaveUniqueJson();
        }
    }

    /// <summary>The room that the next game to start should open.</summary>
    public string GoToRoomNameJSON
    {
        get => _commonJson.GoToRoomName;
        set
        {
            _commonJson.GoToRoomName = value;
            SaveCommonJson();
        }
    }

    public bool IsDaytime
    {
        get => _commonJson.IsDayTime;
        set
        {
            _commonJson.IsDayTime = value;
            SaveCommonJson();
        }
    }

    public string[] BoughtSkinsJSON
    {
        get => _commonJson.skinTags;
        set
        {
            _commonJson.skinTags = value;
            SaveCommonJson();
        }
    }

    public string JsonBuildVersion => _commonJson.BuildVersion;

    /// <summary>This game last saved in another format. A sister's format says nothing about this game's rooms.</summary>
    public bool ShouldDeleteSave => _uniqueJson.BuildVersion.Length > 0 && _uniqueJson.BuildVersion != BuildVersion;

    public string JsonSharingVersion
    {
        get
        {
            if (createdJsonFile)
            {
                _commonJson.JsonSharingVersion = SharingVersion;
                SaveCommonJson();
            }

            LoadCommonJson();
            return _commonJson.JsonSharingVersion;
        }
        set
        {
            _commonJson.JsonSharingVersion = value;
            SaveCommonJson();
        }
    }

    /// <summary>Another game has saved since this one last did.</summary>
    public bool SaveFilesModified
    {
        get
        {
            LoadCommonJson();
            return _commonJson.SaveIndex != _currentSaveIndex;
        }
    }

    private string UniqueJsonPath => Path.Combine(GetGamePath(), UniqueSaveFileName);

    private string CommonJsonPath => Path.Combine(GetSharingDirectory(), CommonSaveFileName);

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        _sharingPath = Path.Combine(FrameworkDirectories.GetSharingPath(GameGroup), SharingVersion);
        try
        {
            Directory.CreateDirectory(_sharingPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            _haveAccessToSavePath = false;
            Log.Error($"{nameof(SaveManager)} Cannot create sharing directory. {error.Message}");
        }

        if (cleanSave) DeleteSaveFiles();
        LoadJsonFiles();
        Log.Info(
            $"##{nameof(SaveManager)} HandleAwake. Save enabled: {saveEnabled}. Reset save on close: {cleanSave} Share version: {SharingVersion} Build: {_commonJson.BuildVersion}");
    }

    /// <summary>The root of everything that is saved.</summary>
    public string GetSharingDirectory() => _haveAccessToSavePath ? _sharingPath : Stage.Current.Storage.PersistentFolder;

    public string GetGamePath() => MadeFolder(GameName);

    public string GetRoomsPath() => MadeFolder(RoomsFolderName);

    public string GetSharablesPath() => MadeFolder(SharableObjectsFolderName);

    public string GetRoomFilePath(int roomIdentifier) => Path.Combine(GetRoomsPath(), roomIdentifier + RoomExtension);

    public string GetInitialIdentifiersFilePath(int roomIdentifier) => Path.Combine(GetRoomsPath(), roomIdentifier + InitialIdentifiersExtension);

    public string GetSharableFilePath(int runtimeIdentifier) => Path.Combine(GetSharablesPath(), runtimeIdentifier + SharablesExtension);

    public void LoadJsonFiles()
    {
        LoadUniqueJson();
        LoadCommonJson();
    }

    public void SaveJsonFiles()
    {
        SaveUniqueJson();
        SaveCommonJson();
    }

    /// <summary>Takes note of the family's resets.</summary>
    public void UpdateResetIndex()
    {
        _uniqueJson.DeleteAllIndex = _commonJson.DeleteAllIndex;
        SaveUniqueJson();
    }

    /// <summary>Tells the other games that all saves were reset.</summary>
    public void IncrementResetIndex()
    {
        LoadCommonJson();
        _commonJson.DeleteAllIndex++;
        SaveCommonJson();
        UpdateResetIndex();
    }

    /// <summary>Another game has reset the saves since this one last took note.</summary>
    public bool GamesReseted()
    {
        LoadJsonFiles();
        return _uniqueJson.DeleteAllIndex != _commonJson.DeleteAllIndex;
    }

    /// <summary>Counts one more save in the record that goes to the disk together with the saved rooms.</summary>
    public void UpdateSaveIndex(FileSandbox files)
    {
        ReadCommonJson();
        _nextSaveIndex = ++_commonJson.SaveIndex;
        StampVersions();
        files.Write(CommonJsonPath, Encoding.UTF8.GetBytes(Json.Write(_commonJson)));
    }

    /// <summary>The save that was counted last is on the disk. One that was refused must not pass for a sister's.</summary>
    public void ConfirmSaveIndex() => _currentSaveIndex = _nextSaveIndex;

    /// <summary>This game has seen all that the others have saved so far.</summary>
    public void AcceptSaveIndex()
    {
        LoadCommonJson();
        _currentSaveIndex = _commonJson.SaveIndex;
    }

    /// <summary>Remembers the format in which this game saves.</summary>
    public void UpdateBuildVersion()
    {
        if (_uniqueJson.BuildVersion == BuildVersion) return;

        _uniqueJson.BuildVersion = BuildVersion;
        SaveUniqueJson();
    }

    /// <summary>Whether another game of the family has been here.</summary>
    public bool HasSisterGames()
    {
        string[] own = [GameName, RoomsFolderName, SharableObjectsFolderName];
        return Directory.EnumerateDirectories(GetSharingDirectory())
            .Any(folder => !own.Contains(Path.GetFileName(folder)) && Directory.EnumerateFiles(folder, "*.json").Any());
    }

    /// <summary>Keeps a small record of some feature.</summary>
    /// <returns>What went wrong, or an empty text.</returns>
    public string SaveCustom(string key, object obj) => Try(() => SafeFile.Write(CustomPath(key), Json.Write(obj)));

    /// <summary>Overwrites what the record of that key has.</summary>
    /// <returns>What went wrong, or an empty text. A record that was never saved is such a mistake.</returns>
    public string LoadCustom(string key, object obj) => Try(() => Json.ReadInto(File.ReadAllText(CustomPath(key)), obj));

    public T? LoadCustom<T>(string key) where T : class, new()
    {
        var record = new T();
        return LoadCustom(key, record).Length == 0 ? record : null;
    }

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
                foreach (var path in Directory.GetFiles(folder).Where(path => s_ownEndings.Contains(Path.GetExtension(path)))) DeleteFile(path);
            }
        }
        else
        {
            Log.Info($"##{nameof(SaveManager)} Can not delete save. Directory doesn't exist: {_sharingPath}");
        }

        LastLoadedRoom = "";
    }

    private static void DeleteFile(string path)
    {
        Log.Info($"Deleted {path}");
        try
        {
            File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Could not delete {path} {error.Message}");
        }
    }

    private static string Try(Action action)
    {
        try
        {
            action();
            return "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or ArgumentException)
        {
            return error.Message;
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
            Log.Error($"{error.Message}  {error.Source}  {error.StackTrace}");
        }

        return path;
    }

    /// <summary>Keys come from code, but a name must never lead out of the folder.</summary>
    private string CustomPath(string key) => Storage.CachePath(GetSharingDirectory(), $"{GameName}{key}.json");

    private void LoadUniqueJson()
    {
        if (!File.Exists(UniqueJsonPath))
        {
            SaveUniqueJson();
        }
        else if (!TryRead(UniqueJsonPath, _uniqueJson))
        {
            // Whoever has a record, even a spoilt one, has played before.
            _uniqueJson.firstStart = false;
            ReadCommonJson();
            UpdateResetIndex();
        }
    }

    private void SaveUniqueJson() => Write(UniqueJsonPath, _uniqueJson);

    private void LoadCommonJson()
    {
        if (ReadCommonJson()) return;

        // Otherwise the sisters would see a reset in a count that began anew.
        _commonJson.DeleteAllIndex = Math.Max(_commonJson.DeleteAllIndex, _uniqueJson.DeleteAllIndex);
        Write(CommonJsonPath, _commonJson);
        createdJsonFile = true;
    }

    private void SaveCommonJson()
    {
        StampVersions();
        Write(CommonJsonPath, _commonJson);
    }

    private void StampVersions()
    {
        _commonJson.JsonSharingVersion = SharingVersion;
        _commonJson.BuildVersion = BuildVersion;
    }

    /// <summary>False when there is no record that can be read.</summary>
    private bool ReadCommonJson()
    {
        Sandbox?.Settle();
        return File.Exists(CommonJsonPath) && TryRead(CommonJsonPath, _commonJson);
    }

    /// <summary>Sets a record aside that is none. An empty one changes nothing.</summary>
    private static bool TryRead(string path, object record)
    {
        var text = File.ReadAllText(path);
        if (text.Length == 0) return true;

        try
        {
            Json.ReadInto(text, record);
            return true;
        }
        catch (JsonException)
        {
            SafeFile.SetAside(path);
            return false;
        }
    }

    private void Write(string path, object record)
    {
        Sandbox?.Settle();
        try
        {
            SafeFile.Write(path, Json.Write(record));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The game goes on with what it knows.
            Log.Error($"{path} could not be written. {error.Message}");
        }
    }
}
