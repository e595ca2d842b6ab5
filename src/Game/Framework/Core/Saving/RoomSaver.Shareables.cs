using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Things with files of their own, which all games of the family can bring into their rooms.</summary>
public sealed partial class RoomSaver
{
    /// <inheritdoc cref="RoomLoadHandler.LoadShareable"/>
    public GameObject? LoadShareable(ShareableRoomTag tag) => _roomLoadHandler.LoadShareable(tag);

    /// <inheritdoc cref="RoomLoadHandler.LoadCharacters"/>
    public List<GameObject> LoadCharacters() => _roomLoadHandler.LoadCharacters();

    /// <inheritdoc cref="RoomLoadHandler.LoadCharactersOneByOne"/>
    public IEnumerable<GameObject> LoadCharactersOneByOne() => _roomLoadHandler.LoadCharactersOneByOne();

    /// <inheritdoc cref="RoomLoadHandler.LoadCharactersForCategory"/>
    public List<GameObject> LoadCharactersForCategory(int category, bool loadFavorites) =>
        _roomLoadHandler.LoadCharactersForCategory(category, loadFavorites);

    /// <summary>Takes what was loaded from such files, and not kept by the room, off the stage.</summary>
    public void EmptyShareablesDictionary()
    {
        for (var i = 0; i < LoadedShareableObjects.GetCount(); i++) Object.DestroyNow(LoadedShareableObjects.GetAtIndex(i).RootGameObject);
        LoadedShareableObjects.Clear();
    }

    /// <summary>Deletes the files that a room wrote.</summary>
    public void DeleteShareablesBelongingToRoom(int roomIdentifier)
    {
        foreach (var path in ShareableFiles())
        {
            if (_fileSandbox.ReadStart(path, sizeof(int)) is { Length: sizeof(int) } start && BitConverter.ToInt32(start) == roomIdentifier) _fileSandbox.Delete(path);
        }
    }

    /// <summary>
    /// Whoever should have come with the room and has not, for its file was damaged, belongs to no room from now on. So
    /// the next save leaves his own file alone, and the drawer has him.
    /// </summary>
    internal void ReleaseAbsentShareables(Scene scene)
    {
        var present = ShareablesIn(scene);
        foreach (var (path, header) in FilesWrittenBy(_roomIdentifier))
        {
            if (!present.ContainsKey(header.Root)) ReplaceHeader(path, header with { WriterRoom = ShareableFileHeader.NoRoom });
        }
    }

    /// <summary>Deletes the file of one thing and forgets where the thing came from.</summary>
    public void DeleteShareableFile(GameObject thing)
    {
        var path = _saveManager.GetSharableFilePath(_roomManager.AssetDatabase.GetIdentifier(thing.InstanceId));
        _fileSandbox.Delete(path);
        for (var i = 0; i < LoadedShareableObjects.GetCount(); i++)
        {
            if (LoadedShareableObjects.GetAtIndex(i).OriginalFile != path) continue;

            LoadedShareableObjects.RemoveAt(i);
            return;
        }
    }

    /// <summary>Takes records out of one such file; without its root the whole file goes.</summary>
    public static void DeleteIdentifiersFromShareableFile(string path, int[] identifiers, FileSandbox fileSandbox)
    {
        if (fileSandbox.Read(path) is not { } file) return;

        var reader = new SerializationReader([.. file], file.Length);
        try
        {
            if (identifiers.Contains(ShareableFileHeader.Read(reader).Root))
            {
                fileSandbox.Delete(path);
                Log.Info($"### Deleted the root we should delete the whole object: {path}");
            }
            else if (DeserializationTree.RemoveObjects(reader, identifiers, 0, identifiers.Length))
            {
                fileSandbox.Write(path, reader.GetBuffer());
            }
        }
        catch (DamagedDataException error)
        {
            Log.Error($"{path}: {error.Message}");
            fileSandbox.SetAside(path);
        }
    }

    public void DeleteIdentifiersFromShareableFiles(int[] identifiers)
    {
        foreach (var path in ShareableFiles()) DeleteIdentifiersFromShareableFile(path, identifiers, _fileSandbox);
    }

    /// <summary>The scene objects and components that a load has made.</summary>
    public static SimpleList<Object> GetIdentifiersOfGameObjects(IntDictionary<ObjectDeserializeData> loaded)
    {
        var count = loaded.GetValues(out var records);
        var found = new SimpleList<Object>(count);
        foreach (var record in records.AsSpan(0, count))
        {
            if (record.WasDeserializedAndNotNull && record.GetDeserialized is GameObject or Component) found.Add(record.GetDeserialized);
        }

        return found;
    }

    private IEnumerable<(string Path, ShareableFileHeader Header)> FilesWrittenBy(int room)
    {
        foreach (var path in ShareableFiles())
        {
            if (_roomLoadHandler.ReadHeader(path) is { } header && header.WriterRoom == room) yield return (path, header);
        }
    }

    private void ReplaceHeader(string path, ShareableFileHeader header)
    {
        if (_fileSandbox.Read(path) is not { } file) return;

        var writer = new SerializationWriter(ShareableFileHeader.LargestSize);
        header.Write(writer);
        _fileSandbox.Write(path, [.. writer.GetBuffer().AsSpan(0, writer.Length), .. file.AsSpan(writer.Length)]);
    }

    /// <summary>By their identifiers.</summary>
    private Dictionary<int, Shareable> ShareablesIn(Scene scene)
    {
        var found = new Dictionary<int, Shareable>();
        foreach (var thing in scene.GetAll<Shareable>(includeInactive: true)) found[_roomManager.AssetDatabase.GetIdentifier(thing.GameObject.InstanceId)] = thing;
        return found;
    }

    private string[] ShareableFiles() => _fileSandbox.List(_saveManager.GetSharablesPath(), SaveManager.SharablesExtension);
}
