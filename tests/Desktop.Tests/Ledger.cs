using FastSerializer;
using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// Follows every thing in a folder of saves by the number that it has in all files. It opens no room, so it is quick enough
/// to be asked after each kill; whether the rooms open is for a <see cref="Census"/> to find.
/// </summary>
internal sealed class Ledger(string saves)
{
    private const int NoRoom = 0;

    private static readonly int s_destroyForever = Convert.ToInt32(
        SavedFieldTable.LinesOfType(typeof(Draggable)).Select(static line => line.Split('\t')).Single(static field => field[2] == nameof(Draggable.destroyForever))[3], 16);

    private readonly HashSet<int> _gone = [];

    /// <summary>As of the last check.</summary>
    public Dictionary<int, Thing> Things { get; private set; } = [];

    /// <summary>For each type, in bytes.</summary>
    public Dictionary<Type, int> LargestRecords { get; } = [];

    /// <summary>The folder that the games share.</summary>
    public static string? FamilyOf(string saves) => Path.GetDirectoryName(Directory.GetFiles(saves, SaveManager.CommonSaveFileName, SearchOption.AllDirectories).SingleOrDefault());

    /// <summary>What is wrong with the files as the next game will find them, and what has gone wrong since the last check.</summary>
    public List<string> Check()
    {
        var complaints = Directory.GetFiles(saves, "*.unreadable-*", SearchOption.AllDirectories).Select(static file => $"{file} was set aside.").ToList();
        if (FamilyOf(saves) is not { } family) return complaints;

        // A save that was cut off is finished here in a copy: the next game shall have that to do itself.
        using var copy = new CopiedFolder(family, static file => !file.Contains(SaveManager.IdentifierManagerFileName));
        var files = new FileSandbox(copy.Folder);
        files.Lock(TimeSpan.Zero)!.Dispose();

        GameSetup.Apply();
        SerializationMappings.Initialize();
        var now = new Dictionary<int, Thing>();
        var rooms = Path.Combine(copy.Folder, SaveManager.RoomsFolderName);
        HashSet<int> first = [.. files.List(rooms, SaveManager.InitialIdentifiersExtension).SelectMany(list => RoomLoadHandler.LoadInitialIdentifiers(list, files))];
        foreach (var thing in files.List(rooms, SaveManager.RoomExtension).Concat(files.List(rooms, SaveManager.RoomAppendedObjectsExtension)).SelectMany(file => ThingsIn(file, first)))
        {
            if (!now.TryAdd(thing.Id, thing)) complaints.Add($"There twice: {thing} and {now[thing.Id]}.");
            if (_gone.Remove(thing.Id)) complaints.Add($"Was gone and is back: {thing}.");
        }

        foreach (var thing in Things.Values.Where(thing => !now.ContainsKey(thing.Id)))
        {
            _gone.Add(thing.Id);
            if (!thing.IsMadeInPlay) complaints.Add($"Lost: {thing}.");
        }

        Things = now;
        complaints.AddRange(CheckPeople(files.List(Path.Combine(copy.Folder, SaveManager.SharableObjectsFolderName), SaveManager.SharablesExtension)));
        return complaints;
    }

    /// <summary>The drawer knows people by their own files, which must agree with those of the rooms.</summary>
    private IEnumerable<string> CheckPeople(string[] ownFiles)
    {
        var roomOf = ownFiles.Select(Open).Select(static header => (Room: header.ReadInt(), Id: header.ReadInt())).ToDictionary(static header => header.Id, static header => header.Room);
        foreach (var (id, room) in roomOf.Where(file => (Things.GetValueOrDefault(file.Key)?.Room ?? NoRoom) != file.Value)) yield return $"The file of #{id} names room {room}, against {Things.GetValueOrDefault(id)}.";
        foreach (var person in Things.Values.Where(thing => thing.IsPerson && !roomOf.ContainsKey(thing.Id))) yield return $"Has no file for the drawer: {person}.";
    }

    /// <param name="file">Of a room, or of what waits for one.</param>
    /// <param name="first">All that rooms had at their first saves.</param>
    private IEnumerable<Thing> ThingsIn(string file, HashSet<int> first)
    {
        var (names, things, people) = (new Dictionary<int, string>(), new List<(int Id, bool IsPassing)>(), new HashSet<int>());
        var reader = Open(file);
        if (file.EndsWith(SaveManager.RoomExtension, StringComparison.Ordinal)) reader.IgnoreField();
        for (reader.ReadInt(); reader.InObject(reader.Length);)
        {
            var (id, type, end) = (reader.ReadInt(), SerializationMappings.GetObjectDeserializer(reader.ReadLong())?.Type, reader.GetEndOfObject());

            // Behind a mark, an object has the number of its children and its name, and a component its object.
            if (id > 0 && type is not null && !reader.ReadBool())
            {
                LargestRecords[type] = Math.Max(LargestRecords.GetValueOrDefault(type), end - reader.GetPosition());
                if (type == typeof(GameObject)) (_, names[id]) = (reader.ReadInt(), reader.ReadStringField() ?? "");
                else if (type == typeof(Draggable)) things.Add((reader.ReadInt(), IsUsedUpForGood(reader, end)));
                else if (type == typeof(CharacterController)) people.Add(reader.ReadInt());
            }

            reader.SetPosition(end);
        }

        var room = int.Parse(Path.GetFileNameWithoutExtension(file));
        return from thing in things
               let isMade = thing.IsPassing || !first.Contains(thing.Id) || names[thing.Id].Contains(Object.CopyMark, StringComparison.Ordinal)
               select new Thing(thing.Id, names[thing.Id], room, people.Contains(thing.Id), isMade);
    }

    private static bool IsUsedUpForGood(SerializationReader reader, int end)
    {
        for (; reader.InObject(end); reader.IgnoreField())
        {
            if (reader.ReadInt() == s_destroyForever) return reader.ReadBoolField();
        }

        return false;
    }

    private static SerializationReader Open(string file)
    {
        var bytes = File.ReadAllBytes(file);
        return new SerializationReader(bytes, bytes.Length);
    }

    /// <param name="Room">As files name it.</param>
    /// <param name="IsMadeInPlay">Balloons from the stand and the second shoe of a pair come and go by right; but only once.</param>
    public sealed record Thing(int Id, string Name, int Room, bool IsPerson, bool IsMadeInPlay);
}
