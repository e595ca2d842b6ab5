using FastSerializer;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>Writes the files of one room.</summary>
public sealed class RoomSaveHandler
{
    private readonly RoomSaver _roomSaver;
    private readonly RoomManager _roomManager;
    private readonly SaveManager _saveManager;
    private readonly int _roomIdentifier;
    private readonly FileSandbox _fileSandbox;

    internal RoomSaveHandler(RoomSaver roomSaver, RoomManager roomManager, SaveManager saveManager, int roomIdentifier, FileSandbox fileSandbox)
    {
        _roomSaver = roomSaver;
        _roomManager = roomManager;
        _saveManager = saveManager;
        _roomIdentifier = roomIdentifier;
        _fileSandbox = fileSandbox;
    }

    private RuntimeAssetDatabase Database => _roomManager.AssetDatabase;

    /// <summary>Gathers all files of the room, or none when one fails.</summary>
    public void Save(Scene scene)
    {
        var stillForeign = new List<LoadedShareableData>();
        _fileSandbox.WriteTogether(() =>
        {
            var initialPath = _saveManager.GetInitialIdentifiersFilePath(_roomIdentifier);
            if (!_fileSandbox.Exists(initialPath)) SaveInitialIdentifiers(initialPath, scene.FindComponents<Component>());

            // Before its first save, files that name the room are of those who were sent here, or were in a file that is lost.
            if (_roomSaver.IsRoomSaved) _roomSaver.DeleteShareablesBelongingToRoom(_roomIdentifier);
            stillForeign = TakeOverLoadedShareables(scene);
            SaveShareables(scene.FindComponents<Shareable>());

            var writer = _roomManager.RoomWriter;
            writer.Clear();
            RuntimePrefab.SerializeGameObjects(writer, Database, [.. scene.Roots.Select(root => root.GameObject)]);
            _fileSandbox.Write(_saveManager.GetRoomFilePath(_roomIdentifier), writer.GetBuffer().AsSpan(0, writer.Length));
            _roomSaver.DeleteUnlinked();
        });

        _roomSaver.LoadedUnlinked = "";
        _roomSaver.LoadedShareableObjects.Clear();
        foreach (var loaded in stillForeign) _roomSaver.LoadedShareableObjects.Add(loaded);
    }

    /// <summary>Writes down what belongs to the room from the beginning. Things that turn up elsewhere find home by it.</summary>
    public void SaveInitialIdentifiers(string initialPath, SimpleList<Component> allComponents)
    {
        var identifiers = new List<int>(2 * allComponents.GetCount());
        foreach (var component in allComponents.GetBuffer().AsSpan(0, allComponents.GetCount()))
        {
            if (component is Transform) identifiers.Add(Database.GetIdentifier(component.GameObject.InstanceId));
            identifiers.Add(Database.GetIdentifier(component.InstanceId));
        }

        var writer = new SerializationWriter(sizeof(int) * identifiers.Count + 5);
        writer.WriteIntList(identifiers);
        _fileSandbox.Write(initialPath, writer.GetBuffer().AsSpan(0, writer.Length));
    }

    /// <summary>Gives each shareable thing a file of its own. One inside another travels with that one.</summary>
    public void SaveShareables(SimpleList<Shareable> shareables)
    {
        foreach (var (path, bytes) in FilesOf(shareables.GetBuffer()[..shareables.GetCount()], _roomIdentifier)) _fileSandbox.Write(path, bytes);
    }

    /// <summary>What the files of these things hold when they belong to that room.</summary>
    internal (string Path, byte[] Bytes)[] FilesOf(IReadOnlyList<Shareable> shareables, int room)
    {
        var files = new List<(string, byte[])>();
        var writer = new SerializationWriter(1024);
        foreach (var shareable in shareables)
        {
            if (shareable.ShareOptions is not (ShareableFlags.WriteToSharedFolder or ShareableFlags.Character)) continue;

            var outer = shareable.Transform.Parent?.GameObject.GetAbove<Shareable>(includeInactive: true);
            if (outer is not null && shareables.Contains(outer)) continue;

            var thing = shareable.GameObject;
            var header = new ShareableFileHeader(
                room,
                Database.GetIdentifier(thing.InstanceId),
                shareable.ShareOptions == ShareableFlags.Character ? shareable.CharacterCategory : ShareableFileHeader.NoCategory,
                shareable.Favorite,
                shareable.shareableTag is { } tag && tag != null ? tag.Name : ShareableFileHeader.NoTag);
            writer.Clear();
            header.Write(writer);
            new SerializationTree(writer, Database).WriteObject(thing, capacity: 64, writeObjectCount: true);
            files.Add((_saveManager.GetSharableFilePath(header.Root), writer.GetBuffer()[..writer.Length]));
        }

        return [.. files];
    }

    /// <summary>Makes what came from files of their own, and is staying here, the property of this room.</summary>
    /// <returns>Those of which something is still elsewhere.</returns>
    private List<LoadedShareableData> TakeOverLoadedShareables(Scene scene)
    {
        var stillForeign = new List<LoadedShareableData>();
        var loaded = _roomSaver.LoadedShareableObjects;
        for (var i = 0; i < loaded.GetCount(); i++)
        {
            if (!loaded.GetAtIndex(i).DeleteNewOwnedIdentifiers(_saveManager.GetRoomsPath(), scene, Database)) stillForeign.Add(loaded.GetAtIndex(i));
        }

        return stillForeign;
    }
}
