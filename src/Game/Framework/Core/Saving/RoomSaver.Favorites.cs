namespace Framework.Core;

/// <summary>
/// Marks on characters. One can be marked from any room, so the header of its own file knows best: the file of its room, and
/// the records behind the header, learn of it at the next save of that room.
/// </summary>
public sealed partial class RoomSaver
{
    /// <summary>Gathers a character's mark for the next commit, whichever room it lives in.</summary>
    public void KeepFavorite(Shareable character)
    {
        if (!_roomManager.MayWrite) return;

        var path = _saveManager.GetSharableFilePath(_roomManager.AssetDatabase.GetIdentifier(character.GameObject.InstanceId));
        if (_roomLoadHandler.ReadHeader(path) is { } header) ReplaceHeader(path, header with { Favorite = character.Favorite });
    }

    /// <summary>Gives those who live in this room the marks that their files have.</summary>
    internal void ReadFavorites(Scene scene)
    {
        var residents = ShareablesIn(scene);
        foreach (var (_, header) in FilesWrittenBy(_roomIdentifier)) residents.GetValueOrDefault(header.Root)?.Favorite = header.Favorite;
    }
}
