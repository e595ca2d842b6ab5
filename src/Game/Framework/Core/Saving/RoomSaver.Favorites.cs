using FastSerializer;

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
        if (_roomLoadHandler.ReadHeader(path) is not { } header || _fileSandbox.Read(path) is not { } file) return;

        var writer = new SerializationWriter(ShareableFileHeader.LargestSize);
        (header with { Favorite = character.Favorite }).Write(writer);
        _fileSandbox.Write(path, [.. writer.GetBuffer().AsSpan(0, writer.Length), .. file.AsSpan(writer.Length)]);
    }

    /// <summary>The marks of those who live in this room, by their identifiers. To be read before its files are written anew.</summary>
    internal Dictionary<int, uint> ReadFavorites()
    {
        var marks = new Dictionary<int, uint>();
        foreach (var path in ShareableFiles())
        {
            if (_roomLoadHandler.ReadHeader(path) is { } header && header.WriterRoom == _roomIdentifier) marks[header.Root] = header.Favorite;
        }

        return marks;
    }

    internal void SetFavorites(Scene scene, Dictionary<int, uint> marks)
    {
        foreach (var thing in scene.GetAll<Shareable>(includeInactive: true))
        {
            if (marks.TryGetValue(_roomManager.AssetDatabase.GetIdentifier(thing.GameObject.InstanceId), out var mark)) thing.Favorite = mark;
        }
    }
}
