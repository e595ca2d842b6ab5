using FastSerializer;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Saves and loads one room. Its files bear the room's identifier: the room itself, the list of what belonged to it at
/// first, and what was sent to it before its first visit.
/// </summary>
public sealed partial class RoomSaver
{
    private static readonly TimeSpan s_pauseWhenSaving = TimeSpan.FromMilliseconds(5);
    private static readonly TimeSpan s_pauseWhenLoading = TimeSpan.FromMilliseconds(50);

    /// <summary>
    /// Asked for each thing that came without a place in the room: the thing, its runtime identifier, and whether it
    /// belonged to this room at first. Who finds a place for it answers true.
    /// </summary>
    public readonly Interogation<GameObject, int, bool> handledUnlinked = new();

    private readonly SaveManager _saveManager;
    private readonly RoomSaveHandler _roomSaveHandler;
    private readonly RoomLoadHandler _roomLoadHandler;
    private readonly RoomManager _roomManager;
    private readonly FileSandbox _fileSandbox;
    private readonly int _roomIdentifier;

    public RoomSaver(SaveManager saveManager, RoomManager roomManager, int roomIdentifier, FileSandbox fileSandbox)
    {
        _saveManager = saveManager;
        _roomManager = roomManager;
        _roomIdentifier = roomIdentifier;
        _fileSandbox = fileSandbox;
        _roomSaveHandler = new RoomSaveHandler(this, roomManager, saveManager, roomIdentifier, fileSandbox);
        _roomLoadHandler = new RoomLoadHandler(this, roomManager, saveManager, roomIdentifier, fileSandbox);
    }

    /// <summary>Characters and others that came into this room from files of their own.</summary>
    public SimpleList<LoadedShareableData> LoadedShareableObjects { get; } = new();

    /// <summary>The file whose things were put into the room and which the next save makes superfluous; else empty.</summary>
    public string LoadedUnlinked { get; set; } = "";

    public bool IsRoomSaved => _fileSandbox.Exists(_saveManager.GetRoomFilePath(_roomIdentifier));

    /// <summary>Things were sent here before the first visit, and have not been saved with the room yet.</summary>
    public bool AreThingsWaiting => _fileSandbox.Exists(RoomFiles.WaitingFor(_saveManager.GetRoomFilePath(_roomIdentifier)));

    /// <summary>
    /// Keeps the other games of the family out until the result is disposed. Null when that is impossible just now; saving
    /// goes on all the same and reaches the disk later.
    /// </summary>
    public IDisposable? Lock() => _fileSandbox.Lock(s_pauseWhenSaving);

    /// <summary>
    /// Gathers the room's files for the next commit. A failure is logged and leaves them as they were: the last save of
    /// the room still counts.
    /// </summary>
    public bool Save(Scene scene)
    {
        try
        {
            _roomSaveHandler.Save(scene);
            _sentToItself.ForEach(_fileSandbox.Keep);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
            return false;
        }
    }

    /// <summary>Puts on the disk what was gathered, by this room and all others.</summary>
    public bool Commit() => _fileSandbox.MoveFiles();

    /// <summary>Loads the room as it was left, or as designed on its first visit.</summary>
    /// <param name="original">The designed scene, whose name and path the room keeps.</param>
    /// <param name="completedLoad">Gets the finished scene; null when there is none.</param>
    public void Load(RuntimeSceneReference original, Action<Scene?> completedLoad)
    {
        using var held = _fileSandbox.Lock(s_pauseWhenLoading, () => Log.Info("## Waiting for save unlock!"));
        _sentToItself.Clear();

        // What is still on its way for lack of the lock must not come into the file after the room has been read.
        _fileSandbox.WorkInMoves();
        _roomLoadHandler.Load(original, completedLoad);
    }

    /// <summary>Loads the room as designed.</summary>
    public void LoadOriginalScene(RuntimeSceneReference original, Action<Scene?> completedLoad) =>
        _roomLoadHandler.LoadOriginalScene(original, completedLoad);

    /// <summary>Brings in what was sent here before the first visit.</summary>
    public void LoadUnlinked(Scene scene) => _roomLoadHandler.LoadUnlinked(scene);

    /// <summary>Forgets what was gathered, and what an ended game had written down.</summary>
    public void DeleteTempFiles() => _fileSandbox.DeleteTempFiles();

    /// <summary>Deletes the file of <see cref="LoadedUnlinked"/>, whose things are part of the room now.</summary>
    public void DeleteUnlinked()
    {
        if (LoadedUnlinked.Length > 0) _fileSandbox.Delete(LoadedUnlinked);
    }
}
