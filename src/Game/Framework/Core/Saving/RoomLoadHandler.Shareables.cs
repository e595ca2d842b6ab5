using FastSerializer;
using Framework.Core.App;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Brings things with files of their own into the room.</summary>
public sealed partial class RoomLoadHandler
{
    /// <summary>The thing that another game left for rooms of that tag, or null.</summary>
    public GameObject? LoadShareable(ShareableRoomTag tag) => LoadLast(header => header.Category <= 0 && header.Tag == tag.Name);

    /// <summary>The character of that tag, or null.</summary>
    public GameObject? LoadCharacter(CharacterTag tag) => LoadLast(header => header.Category != ShareableFileHeader.NoCategory && header.Tag == tag.Name);

    /// <summary>All characters that are not on the stage yet, but for those whose own game is not installed.</summary>
    public List<GameObject> LoadCharacters()
    {
        List<GameObject> characters = [.. LoadCharactersOneByOne()];
        Log.Info($"## Loaded character objects: {characters.Count}");
        return characters;
    }

    /// <summary>
    /// The same, but each is built only when it is asked for, so that a routine can spread a crowd over several frames. It
    /// ends early when the room is left.
    /// </summary>
    public IEnumerable<GameObject> LoadCharactersOneByOne() => LoadEach(static header => header.Category >= 0).Where(StaysIfInstalled);

    /// <summary>The characters of one page of the menu, or the player's favourites of all pages.</summary>
    public List<GameObject> LoadCharactersForCategory(int category, bool loadFavorites) => [.. LoadEach(header => loadFavorites
        ? header.Favorite != 0
        : header.Category == category && category != ShareableFileHeader.NoCategory)];

    private IEnumerable<GameObject> LoadEach(Func<ShareableFileHeader, bool> isWanted) =>
        FindFiles(isWanted).Select(LoadShareableFile).OfType<GameObject>();

    /// <summary>Only the character itself can tell its game, so it is built first. Forgotten, it costs its file nothing.</summary>
    private bool StaysIfInstalled(GameObject character)
    {
        if (character.Get<AppStatusController>() is not { IsAppInstalled: false }) return true;

        var loaded = _roomSaver.LoadedShareableObjects;
        loaded.RemoveAt(loaded.GetCount() - 1);
        Object.DestroyNow(character);
        return false;
    }

    private GameObject? LoadLast(Func<ShareableFileHeader, bool> isWanted) =>
        FindFiles(isWanted).LastOrDefault() is { } last ? LoadShareableFile(last) : null;

    /// <summary>Looks at each file only when its turn has come, and finds no more once the room is not this game's to save.</summary>
    private IEnumerable<string> FindFiles(Func<ShareableFileHeader, bool> isWanted)
    {
        foreach (var path in _fileSandbox.List(_saveManager.GetSharablesPath(), SaveManager.SharablesExtension))
        {
            if (!_roomManager.MayWrite || _roomManager.CurrentRoom?.RoomIdentifier != _roomIdentifier) yield break;
            if (ReadHeader(path) is { } header && isWanted(header) && !_roomManager.AssetDatabase.ContainsObjectWithIdentifier(header.Root)) yield return path;
        }
    }

    internal ShareableFileHeader? ReadHeader(string path)
    {
        try
        {
            return _fileSandbox.ReadStart(path, ShareableFileHeader.LargestSize) is { } start ? ShareableFileHeader.Read(new SerializationReader(start, start.Length)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The room opens, and the others come, all the same.
            Log.Warning($"{path}: {error.Message}");
            return null;
        }
        catch (DamagedDataException error)
        {
            SetAside(path, error);
            return null;
        }
    }

    private GameObject? LoadShareableFile(string path)
    {
        var file = _fileSandbox.Read(path)!;
        var reader = new SerializationReader(file, file.Length);
        try
        {
            var header = ShareableFileHeader.Read(reader);
            var root = new DeserializationTree(reader, _roomManager.AssetDatabase)
                .LoadObject<GameObject>(out var loaded, RuntimePrefab.LoadComponentsWithoutUnlinked, header.Root);
            if (reader.HasSkipped) _fileSandbox.KeepCopy(path, file);
            if (root is null) return null;

            root.Get<Shareable>()?.Favorite = header.Favorite;
            _roomSaver.LoadedShareableObjects.Add(
                new LoadedShareableData(RoomSaver.GetIdentifiersOfGameObjects(loaded), root, header.WriterRoom, path, _fileSandbox));
            return root;
        }
        catch (DamagedDataException error)
        {
            // The others come all the same.
            SetAside(path, error);
            return null;
        }
    }

    private void SetAside(string path, DamagedDataException error)
    {
        Log.Error($"{path}: {error.Message}");
        _fileSandbox.SetAside(path);
    }
}
