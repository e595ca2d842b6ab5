using System.Collections;
using FastSerializer;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// One place of the game: a kitchen, a street, the main menu. What never changes stands in its static scene, all the
/// rest in its saved scene, which is written to the room's file when the player leaves and read from it on the next visit.
/// </summary>
public class Room : DataAsset
{
    private const int AtlasSize = 2048;

    /// <summary>In world units, as are the other three.</summary>
    public float LeftLimit;

    public float RightLimit;
    public float LowerLimit;
    public float UpperLimit = 7.65f;

    /// <summary>Where the view starts, from 0 at the left limit to 1 at the right one.</summary>
    public float CameraPositionInRoom = 0.5f;

    public MenuPreset menuPreset;
    public RoomTypes RoomType;
    public EnvironmentType environmentType;

    /// <summary>A finger on the background leaves the view where it is.</summary>
    public bool disableSlide;

    /// <summary>The view also goes up and down.</summary>
    public bool enableVerticalSlide;

    public RuntimeSceneReference SaveHierarchy = new();
    public RuntimeSceneReference StaticHierarchy = new();

    /// <summary>The list of all assets that the room's things can refer to.</summary>
    [ObjectPathType(typeof(ResourcesContainer))]
    public ObjectPath ContainerNoRef = new();

    private readonly OrderedDictionary<int, GameObject> _itemsToRestore = [];
    private SaveManager? _saveManager;
    private RoomManager? _roomManager;
    private RoomSaver? _roomSaver;
    private int _roomIdentifier;
    private Scene? _tempScene;

    public enum RoomTypes
    {
        Default = 0,
        MainMenu = 1,
        Entrance = 2,
        MiniGame = 3,
    }

    public event RoomLoadDelegate? OnRoomLoaded;

    /// <summary>The room is about to be written because the player leaves it.</summary>
    public event RoomLoadDelegate? OnBeforeSave;

    public event RoomLoadDelegate? OnRoomUnloaded;

    /// <summary>Names the room's files.</summary>
    public int RoomIdentifier => _roomIdentifier != 0 ? _roomIdentifier : _roomIdentifier = Name.GetInt32Hash();

    public bool IsLoaded { get; private set; }

    public bool IsLoading { get; private set; }

    /// <summary>The loaded saved scene, or null.</summary>
    public Scene? SaveScene => _tempScene is { IsValid: true, IsUnloading: false } ? _tempScene : null;

    public RoomSaver RoomSaver => _roomSaver ?? throw new InvalidOperationException($"The room {Name} has not been initialised.");

    /// <summary>Things that go back to their first rooms when the player leaves, by runtime identifier.</summary>
    public IReadOnlyDictionary<int, GameObject> ItemsToRestore => _itemsToRestore;

    private bool IsSaved => _roomManager!.MayWrite && SaveScene is not null;

    /// <summary>Makes the room ready for its first load in this run of the game.</summary>
    public void InitializeRoom(RoomManager roomManager, FileSandbox fileSandbox)
    {
        IsLoaded = IsLoading = false;
        _roomSaver = null;
        _tempScene = null;
        _itemsToRestore.Clear();
        if (roomManager.GetManagerRunner()?.FillManager(ref _saveManager) != true) throw new InvalidOperationException("You cannot have a Room without a SaveManager!");

        if (MathF.Abs(LeftLimit - RightLimit) < 0.001f) Log.Error($"LeftLimit equals RightLimit in the room {Name}", this);
        _roomManager = roomManager;
        _roomSaver = new RoomSaver(_saveManager!, roomManager, RoomIdentifier, fileSandbox);
    }

    /// <summary>Starts to load the room; <see cref="OnRoomLoaded"/> tells when it is there.</summary>
    public void Load()
    {
        if (IsLoaded) return;
        if (IsLoading) throw new InvalidOperationException("Please wait for room to load before calling load again");

        IsLoading = true;
        _saveManager!.LoadJsonFiles();
        if (!StaticHierarchy.IsAssigned || StaticHierarchy.Find() is not null) LoadSaveHierarchy();
        else Stage.Current.Scenes.LoadLater(StaticHierarchy.GetSceneName).WhenDone(LoadSaveHierarchy);
    }

    /// <summary>Saves the room if asked to, puts all that was gathered on the disk and takes the room off the stage.</summary>
    public void Unload(bool shouldSave = true, bool shouldRestore = true)
    {
        if (IsLoading) throw new InvalidOperationException("Please wait for room to load before calling unload.");
        if (!IsLoaded) return;

        if (StaticHierarchy.IsAssigned && StaticHierarchy.Find() is { } staticScene) Stage.Current.Scenes.UnloadLater(staticScene);
        if (shouldSave && IsSaved) OnBeforeSave.Tell(this);
        Write(withScene: shouldSave, shouldRestore);
        _itemsToRestore.Clear();
        RoomSaver.EmptyShareablesDictionary();
        if (SaveScene is { } scene) Stage.Current.Scenes.UnloadLater(scene);
        SpriteProvider.ClearCache();
        OnRoomUnloaded.Tell(this);
        IsLoaded = false;
    }

    /// <summary>
    /// Saves the room while the player stays in it, and all that still waits for the disk. A room that is still loading is
    /// not whole and is left alone.
    /// </summary>
    /// <remarks>What was used up goes home too: the game may end here, and nobody would remember it on the next visit.</remarks>
    public void Save() => Write(withScene: IsLoaded, shouldRestore: true);

    /// <summary>Has a thing sent back to its first room when the player leaves this one.</summary>
    public void AddToDestroyList(int runtimeId, GameObject thing) => _itemsToRestore.TryAdd(runtimeId, thing);

    public void RemoveFromDestroyList(int runtimeId) => _itemsToRestore.Remove(runtimeId);

    /// <summary>Nothing is written while the files are a sister's, or know better.</summary>
    private void Write(bool withScene, bool shouldRestore)
    {
        if (!_roomManager!.MayWrite) return;

        using var held = RoomSaver.Lock();
        if (withScene && SaveScene is { } scene)
        {
            // The first file of a room comes right after the last room's, and is no reason to forget a failure there.
            var hasWorked = RoomSaver.Save(scene);
            if (!hasWorked || !IsLoading) _roomManager.NoteSave(hasWorked);
        }

        if (shouldRestore) SendThingsHome();
        if (held is not null) RoomSaver.Commit();
    }

    private void SendThingsHome()
    {
        if (_itemsToRestore.Count == 0) return;

        Log.Info($"## Restore to initial room #:{_itemsToRestore.Count}");
        RoomSaver.RestoreToInitialRoom(_itemsToRestore);
        _itemsToRestore.Clear();
    }

    private void LoadSaveHierarchy()
    {
        if (!SaveHierarchy.IsAssigned)
        {
            Complete(null);
            return;
        }

        if (_roomManager!.IsWithoutDatabase)
        {
            _roomManager.GetManagerRunner()!.StartRoutine(LoadSaveHierarchyLater());
            return;
        }

        SpriteProvider.UniqueInstance.AtlassBuilder = new AtlassBuilder(AtlasSize, AtlasSize);
        if (_saveManager!.saveEnabled) RoomSaver.Load(SaveHierarchy, Complete);
        else RoomSaver.LoadOriginalScene(SaveHierarchy, Complete);
    }

    /// <summary>A pause came while the static scene was loading, and a sister still has the files.</summary>
    private IEnumerator LoadSaveHierarchyLater()
    {
        while (_roomManager!.IsWithoutDatabase) yield return null;
        LoadSaveHierarchy();
    }

    private void Complete(Scene? scene)
    {
        _tempScene = scene;

        // In time to unpack what will be in view.
        _roomManager!.PlaceCamera(this);
        _roomManager.GetManagerRunner()!.StartRoutine(CompleteLater());
    }

    private IEnumerator CompleteLater()
    {
        // The things of the room find their places in their first frames.
        yield return null;
        yield return null;
        if (IsSaved && RoomSaver.IsRoomSaved && !RoomSaver.AreThingsWaiting && _roomManager!.Unpacking is { } unpacking)
        {
            // Before anybody is read from his file.
            RoomSaver.ReleaseAbsentShareables(SaveScene!);
            foreach (var _ in unpacking(this)) yield return null;
        }

        while (_roomManager!.IsWithoutDatabase) yield return null;

        // From its first visit on, a room has a file.
        if (IsSaved && !RoomSaver.IsRoomSaved) Write(withScene: true, shouldRestore: true);
        IsLoading = false;
        IsLoaded = true;
        if (IsSaved) BringInOthers();
        SpriteProvider.UniqueInstance.AtlassBuilder?.Complete();
        SpriteProvider.UniqueInstance.AtlassBuilder = null;
        OnRoomLoaded.Tell(this);
    }

    /// <summary>Who and what comes from other files than the room's own. Whatever is wrong with those, the room opens.</summary>
    private void BringInOthers()
    {
        try
        {
            RoomSaver.LoadUnlinked(SaveScene!);
            RoomSaver.ReadFavorites(SaveScene!);
            RoomSaver.ReleaseAbsentShareables(SaveScene!);
        }
        catch (Exception error)
        {
            Log.Error(error, this);
        }
    }
}

/// <summary>Which light a room lies in.</summary>
public enum EnvironmentType
{
    Indoors = 0,
    Outdoors = 1,
    None = 2,
}
