using FastSerializer;
using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>
/// Changes the files of rooms that nobody is in. Such a file is the list of the room's roots, a counted object stream,
/// and behind it the records of things that were sent there later.
/// </summary>
internal static class RoomFiles
{
    /// <summary>Where things wait that were sent to a room before its first visit.</summary>
    /// <param name="room">Path of the room's file.</param>
    public static string WaitingFor(string room) => Path.ChangeExtension(room, SaveManager.RoomAppendedObjectsExtension);

    /// <summary>Takes things that were sent to other rooms out of the files they were in and appends them where they belong.</summary>
    public static void WorkIn(IReadOnlyList<MovedObject> moves, FileSandbox files)
    {
        foreach (var folder in moves.GroupBy(move => Path.GetDirectoryName(move.TargetRoom)!))
        {
            int[] identifiers = [.. folder.SelectMany(move => move.Identifiers)];
            RemoveFromAll(folder.Key, identifiers, files);
            foreach (var target in folder.GroupBy(move => move.TargetRoom)) Append(target.Key, [.. target], files);
        }

        foreach (var move in moves)
        {
            foreach (var path in move.OldShareableFiles) RoomSaver.DeleteIdentifiersFromShareableFile(path, move.Identifiers, files);
            foreach (var (path, bytes) in move.ShareableFiles) files.Write(path, bytes);
        }
    }

    /// <summary>Removes records from all rooms in a folder, also from what waits for rooms that were never visited.</summary>
    public static void RemoveFromAll(string folder, int[] identifiers, FileSandbox files)
    {
        foreach (var path in files.List(folder, SaveManager.RoomExtension)) Remove(path, identifiers, files);
        foreach (var path in files.List(folder, SaveManager.RoomAppendedObjectsExtension)) Remove(path, identifiers, files);
    }

    /// <summary>Removes records from one file. The list of roots stays: a root without a record simply does not come back.</summary>
    public static void Remove(string path, int[] identifiers, FileSandbox files)
    {
        if (files.Read(path) is not { } bytes) return;

        var reader = new SerializationReader([.. bytes], bytes.Length);
        try
        {
            var isRoom = path.EndsWith(SaveManager.RoomExtension, StringComparison.Ordinal);
            var hasChanged = isRoom
                ? RuntimePrefab.RemoveIdentifiersFromGameObjects(reader, identifiers, 0, identifiers.Length)
                : DeserializationTree.RemoveObjects(reader, identifiers, 0, identifiers.Length);
            if (hasChanged) files.Write(path, reader.GetBuffer());
        }
        catch (DamagedDataException error)
        {
            // What could be found is marked; the room sets the file aside when it is visited.
            Log.Error($"{path}: {error.Message}");
            files.Write(path, reader.GetBuffer());
        }
    }

    /// <summary>Whether a room's file has a record of that identifier. It is taken out of a copy.</summary>
    public static bool HasRecord(string room, int identifier, FileSandbox files)
    {
        if (files.Read(room) is not { } bytes) return false;

        try
        {
            return RuntimePrefab.RemoveIdentifiersFromGameObjects(new SerializationReader([.. bytes], bytes.Length), [identifier], 0, 1);
        }
        catch (DamagedDataException)
        {
            return false;
        }
    }

    private static void Append(string room, MovedObject[] moves, FileSandbox files)
    {
        var path = files.Exists(room) ? room : WaitingFor(room);
        using var content = new MemoryStream();
        if (files.Read(path) is { } present) content.Write(present);
        else content.Write(BitConverter.GetBytes(moves[0].Count));

        foreach (var move in moves) content.Write(move.Records);
        files.Write(path, content.ToArray());
    }
}
