using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Reads the files of one room.</summary>
public sealed partial class RoomLoadHandler
{
    private readonly RoomSaver _roomSaver;
    private readonly RoomManager _roomManager;
    private readonly SaveManager _saveManager;
    private readonly int _roomIdentifier;
    private readonly FileSandbox _fileSandbox;

    internal RoomLoadHandler(RoomSaver roomSaver, RoomManager roomManager, SaveManager saveManager, int roomIdentifier, FileSandbox fileSandbox)
    {
        _roomSaver = roomSaver;
        _roomManager = roomManager;
        _saveManager = saveManager;
        _roomIdentifier = roomIdentifier;
        _fileSandbox = fileSandbox;
    }

    /// <summary>What belonged to a room from the beginning; nothing when the file is missing or cannot be read.</summary>
    public static int[] LoadInitialIdentifiers(string path, FileSandbox fileSandbox)
    {
        if (fileSandbox.Read(path) is not { } bytes) return [];

        try
        {
            return new SerializationReader(bytes, bytes.Length).ReadIntArrayField() ?? [];
        }
        catch (DamagedDataException error)
        {
            // The next save of the room writes another one.
            Log.Error($"{path}: {error.Message}");
            fileSandbox.SetAside(path);
            return [];
        }
    }

    public void Load(RuntimeSceneReference original, Action<Scene?> completedLoad)
    {
        var path = _saveManager.GetRoomFilePath(_roomIdentifier);
        if (_fileSandbox.Read(path) is not { } file)
        {
            LoadOriginalScene(original, completedLoad);
            return;
        }

        if (LoadSaveHierarchyFromSave(file, path, original) is { } scene)
        {
            completedLoad(scene);
            return;
        }

        // The list first: a list without its room would take the new things of the designed room for strangers.
        _fileSandbox.SetAside(_saveManager.GetInitialIdentifiersFilePath(_roomIdentifier));
        _fileSandbox.SetAside(path);
        LoadOriginalScene(original, completedLoad);
    }

    public void LoadOriginalScene(RuntimeSceneReference original, Action<Scene?> completedLoad)
    {
        var load = Stage.Current.Scenes.LoadLater(original.GetSceneName);
        load.WhenDone(() => completedLoad(load.Scene));
    }

    /// <summary>Builds what was sent here before the first visit inside the room, and finds places for it.</summary>
    public void LoadUnlinked(Scene scene)
    {
        var path = RoomFiles.WaitingFor(_saveManager.GetRoomFilePath(_roomIdentifier));
        if (_fileSandbox.Read(path) is not { } file) return;

        var unlinked = new SimpleList<GameObject>();
        var reader = new SerializationReader(file, file.Length);
        try
        {
            using (new ActiveScene(scene))
            {
                var components = new RuntimePrefab.ComponentLoader(unlinked, loadComponentsInitially: false);
                new DeserializationTree(reader, _roomManager.AssetDatabase).LoadObjects<GameObject>(out _, components.LoadComponents, []);
            }
        }
        catch (DamagedDataException error)
        {
            Log.Error($"{path}: {error.Message}");
            _fileSandbox.SetAside(path);
            return;
        }

        if (reader.HasSkipped) _fileSandbox.KeepCopy(path, file);
        _roomSaver.LoadedUnlinked = path;
        _roomSaver.HandleUnlinkedObjects(unlinked);
    }

    /// <summary>The scene as it was left; null when the file is damaged as a whole.</summary>
    private Scene? LoadSaveHierarchyFromSave(byte[] file, string path, RuntimeSceneReference original)
    {
        var scene = Stage.Current.Scenes.Create(original.GetSceneName, original.GetScenePath);
        var unlinked = new SimpleList<GameObject>(1);
        var reader = new SerializationReader(file, file.Length);
        try
        {
            using (new ActiveScene(scene))
            {
                RuntimePrefab.DeserializeGameObjects(reader, _roomManager.AssetDatabase, out _, unlinked);
            }
        }
        catch (Exception error)
        {
            // Whatever is wrong with it, the player gets a room.
            Log.Error(error is DamagedDataException ? $"{path}: {error.Message}" : $"{path}: {error}");
            Stage.Current.Scenes.Unload(scene);
            return null;
        }

        if (reader.HasSkipped) _fileSandbox.KeepCopy(path, file);
        _roomSaver.HandleUnlinkedObjects(unlinked);
        return scene;
    }

    /// <summary>New things are born in the given scene until this is disposed.</summary>
    private readonly struct ActiveScene : IDisposable
    {
        private readonly Scene _before;

        public ActiveScene(Scene scene)
        {
            _before = Stage.Current.Scenes.Active;
            Stage.Current.Scenes.Active = scene;
        }

        public void Dispose()
        {
            if (_before.IsValid) Stage.Current.Scenes.Active = _before;
        }
    }
}
