using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>Brings things with files of their own into the room.</summary>
public sealed partial class RoomLoadHandler
{
    /// <summary>The thing that another game left for rooms of that tag, or null.</summary>
    public GameObject? LoadShareable(ShareableRoomTag tag) => LoadLast(header => header.Category <= 0 && header.Tag == tag.Name);

    /// <summary>The character of that tag, or null.</summary>
    public GameObject? LoadCharacter(CharacterTag tag) => LoadLast(header => header.Category != ShareableFileHeader.NoCategory && header.Tag == tag.Name);

    /// <summary>All characters that are not on the stage yet.</summary>
    public List<GameObject> LoadCharacters()
    {
        var characters = LoadAll(static header => header.Category >= 0);
        Log.Info($"## Loaded character objects: {characters.Count}");
        return characters;
    }

    /// <summary>The characters of one page of the menu, or the player's favourites of all pages.</summary>
    public List<GameObject> LoadCharactersForCategory(int category, bool loadFavorites) => LoadAll(header => loadFavorites
        ? header.Favorite != 0
        : header.Category == category && category != ShareableFileHeader.NoCategory);

    private List<GameObject> LoadAll(Func<ShareableFileHeader, bool> isWanted) =>
        [.. FindFiles(isWanted).Select(LoadShareableFile).OfType<GameObject>()];

    private GameObject? LoadLast(Func<ShareableFileHeader, bool> isWanted) =>
        FindFiles(isWanted) is [.., var last] ? LoadShareableFile(last) : null;

    private List<string> FindFiles(Func<ShareableFileHeader, bool> isWanted)
    {
        var found = new List<string>();
        foreach (var path in _fileSandbox.List(_saveManager.GetSharablesPath(), SaveManager.SharablesExtension))
        {
            if (_fileSandbox.Read(path) is not { } file) continue;

            try
            {
                var header = ShareableFileHeader.Read(new SerializationReader(file, file.Length));
                if (!_roomManager.AssetDatabase.ContainsObjectWithIdentifier(header.Root) && isWanted(header)) found.Add(path);
            }
            catch (DamagedDataException error)
            {
                SetAside(path, error);
            }
        }

        return found;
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
            if (root is null) return null;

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
