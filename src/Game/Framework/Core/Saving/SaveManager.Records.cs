using System.Text;
using System.Text.Json;

namespace Framework.Core.Managers;

/// <summary>The records in the save folder: this game's own, the family's, and small ones of single features.</summary>
public partial class SaveManager
{
    private enum Reading
    {
        Done,
        Missing,
        Spoilt,
        Refused,
    }

    private readonly UniqueData _uniqueJson = new();
    private readonly CommonData _commonJson = new();

    /// <summary>Records that are there and may not be read. Until they can be, they are not written either.</summary>
    private readonly HashSet<string> _unread = [];

    private long _currentSaveIndex;
    private long _nextSaveIndex;
    private bool createdJsonFile;

    /// <summary>The files have the format of this game, and nobody needs the former version any more.</summary>
    private bool _isVersionKnown;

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
        set => ChangeCommonJson(record => record.GoToRoomName = value);
    }

    public bool IsDaytime
    {
        get => _commonJson.IsDayTime;
        set => ChangeCommonJson(record => record.IsDayTime = value);
    }

    public string[] BoughtSkinsJSON
    {
        get => _commonJson.skinTags;
        set => ChangeCommonJson(record => record.skinTags = value);
    }

    /// <summary>How often any game of the family has reset the rooms, as of the last room load.</summary>
    public long ResetCount => _commonJson.DeleteAllIndex;

    public string JsonBuildVersion => _commonJson.BuildVersion;

    /// <summary>
    /// The family last saved in an older format, or never. When its record is lost, this game's own one tells, and without both
    /// the rooms that lie there count as good.
    /// </summary>
    public bool ShouldDeleteSave
    {
        get
        {
            if (_isVersionKnown || _unread.Contains(CommonJsonPath)) return false;

            var saved = _commonJson.BuildVersion.Length > 0 ? _commonJson.BuildVersion : _uniqueJson.BuildVersion;
            return saved.Length > 0 ? saved != BuildVersion && !IsNewer(saved) : !HasSaves();
        }
    }

    /// <summary>Another version of the game has saved in the family's folder since this one did.</summary>
    public bool IsOvertaken => _isVersionKnown && ReadCommonJson() && _commonJson.BuildVersion.Length > 0 && _commonJson.BuildVersion != BuildVersion;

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
        set => ChangeCommonJson(record => record.JsonSharingVersion = value);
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

        // If the disk has refused it, this game would later take its own reset for a sister's.
        ReadCommonJson();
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
        if (_unread.Contains(CommonJsonPath)) throw new IOException($"{CommonJsonPath} cannot be read.");

        // Both count once they are on the disk.
        var (index, version) = (_commonJson.SaveIndex, _commonJson.BuildVersion);
        (_commonJson.SaveIndex, _commonJson.BuildVersion) = (_nextSaveIndex = index + 1, BuildVersion);
        files.Write(CommonJsonPath, Encoding.UTF8.GetBytes(Json.Write(_commonJson)));
        (_commonJson.SaveIndex, _commonJson.BuildVersion) = (index, version);
    }

    /// <summary>The save that was counted last is on the disk. One that was refused must not pass for a sister's.</summary>
    public void ConfirmSaveIndex()
    {
        _currentSaveIndex = _commonJson.SaveIndex = _nextSaveIndex;
        UpdateBuildVersion();

        // The disk may have refused this at the start, and the next start would then wipe what has just been saved.
        if (_uniqueJson.firstStart) FirstStart = false;
    }

    /// <summary>This game has seen all that the others have saved so far.</summary>
    public void AcceptSaveIndex()
    {
        LoadCommonJson();
        _currentSaveIndex = _commonJson.SaveIndex;
    }

    /// <summary>From now on the records name the format in which this game saves.</summary>
    public void UpdateBuildVersion()
    {
        _isVersionKnown = true;
        if (_uniqueJson.BuildVersion == BuildVersion) return;

        _uniqueJson.BuildVersion = BuildVersion;
        SaveUniqueJson();
    }

    /// <summary>Keeps a small record of some feature.</summary>
    /// <returns>What went wrong, or an empty text.</returns>
    public string SaveCustom(string key, object obj) => Try(() => SafeFile.Write(CustomPath(key), Json.Write(obj)));

    /// <summary>Overwrites what the record of that key has.</summary>
    /// <returns>What went wrong, or an empty text. A record that was never saved is such a mistake.</returns>
    public string LoadCustom(string key, object obj) => Try(() => Json.ReadInto(SafeFile.ReadText(CustomPath(key)) ?? throw new FileNotFoundException($"There is no {CustomPath(key)}."), obj));

    public T? LoadCustom<T>(string key) where T : class, new()
    {
        var record = new T();
        return LoadCustom(key, record).Length == 0 ? record : null;
    }

    /// <summary>Whether a record there, the family's or that of any game, names a newer format than this game's. None of them changes by that.</summary>
    private bool HasNewerRecord(string family)
    {
        var record = new CommonData();
        return FolderSearch.Find(family, (ref entry) => entry.FileName is CommonSaveFileName || entry.FileName.SequenceEqual(UniqueSaveFileName))
            .Exists(file => Try(() => Json.ReadInto(SafeFile.ReadText(file.FullName) ?? "", record)).Length == 0 && IsNewer(record.BuildVersion));
    }

    /// <summary>Versions are numbers, with or without dots. What is none is older than all of them.</summary>
    private bool IsNewer(string version) => Version.TryParse(version + ".0", out var other) && Version.TryParse(BuildVersion + ".0", out var own) && other > own;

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

    /// <summary>Keys come from code, but a name must never lead out of the folder.</summary>
    private string CustomPath(string key) => Storage.CachePath(GetSharingDirectory(), $"{GameName}{key}.json");

    private void LoadUniqueJson()
    {
        var reading = TryRead(UniqueJsonPath, _uniqueJson);
        if (reading == Reading.Missing) SaveUniqueJson();
        if (reading is Reading.Missing or Reading.Done) return;

        // Whoever has a record, even a spoilt one, has played before.
        _uniqueJson.firstStart = false;
        ReadCommonJson();
        UpdateResetIndex();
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

    /// <summary>Read afresh, or the counts of a sister's saves and resets would be written over.</summary>
    private void ChangeCommonJson(Action<CommonData> change)
    {
        ReadCommonJson();
        change(_commonJson);
        SaveCommonJson();
    }

    private void SaveCommonJson()
    {
        StampVersions();
        Write(CommonJsonPath, _commonJson);
    }

    private void StampVersions()
    {
        _commonJson.JsonSharingVersion = SharingVersion;
        if (_isVersionKnown) _commonJson.BuildVersion = BuildVersion;
    }

    /// <summary>False when there is no record.</summary>
    private bool ReadCommonJson() => TryRead(CommonJsonPath, _commonJson) is Reading.Done or Reading.Refused;

    /// <summary>An empty record counts as missing. One that is none is set aside.</summary>
    private Reading TryRead(string path, object record)
    {
        try
        {
            var text = SafeFile.ReadText(Sandbox?.PlaceOf(path) ?? path);
            _unread.Remove(path);
            if (string.IsNullOrEmpty(text)) return Reading.Missing;

            if (IsRecord(text, record)) return Reading.Done;

            SafeFile.SetAside(path);
            return Reading.Spoilt;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (_unread.Add(path)) Log.Warning($"{path} is left alone until it can be read. {error.Message}");
            return Reading.Refused;
        }
    }

    private static bool IsRecord(string text, object record)
    {
        try
        {
            Json.ReadInto(text, record);
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    private void Write(string path, object record)
    {
        if (_unread.Contains(path)) return;

        try
        {
            Sandbox?.MakeWayFor(path);
            SafeFile.Write(path, Json.Write(record));
            _refused.Remove(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The game goes on with what it knows.
            if (_refused.Add(path)) Log.Error($"{path} could not be written. {error.Message}");
        }
    }
}
