using FastSerializer;

namespace Game.Tests.Serializer;

/// <summary>
/// Holds the saved types against the frozen tables beside this file. Rooms of players and of sister games depend on
/// every name, key and order in them.
/// </summary>
public sealed class FrozenSaveFormatTests
{
    private const string Later = "+";

    /// <summary>Full type name, position from 1, field name, key, kind.</summary>
    private static readonly ILookup<string, string> FrozenFields = ReadTable("saved-fields.tsv").ToLookup(TypeOf);

    [Fact]
    public void Every_type_saves_the_frozen_fields_first()
    {
        ILookup<string, string> fields = SavedFieldTable.Lines().ToLookup(TypeOf);

        string[] differences = FrozenFields
            .SelectMany(type => Differences(type.ToArray(), fields[type.Key].ToArray()))
            .ToArray();

        Assert.True(differences.Length == 0,
            "Players have these fields in their rooms, in this order. Give each its old name, kind and place back, and mark a new one [SavedLast]:\n"
            + string.Join('\n', differences));
    }

    [Fact]
    public void Fields_beyond_the_frozen_ones_say_so()
    {
        string[] unmarked = SavedFieldTable.Lines()
            .Where(line => !FrozenFields.Contains(TypeOf(line)) && !line.EndsWith(Later, StringComparison.Ordinal))
            .ToArray();

        Assert.True(unmarked.Length == 0,
            "Mark these fields or their types [SavedLast], or [NotSaved] if they start anew on every visit:\n" + string.Join('\n', unmarked));
    }

    /// <summary>
    /// Full type name and the module that is part of its saved number. Enumerations are among them where a call that is
    /// wired in a room passes one on.
    /// </summary>
    [Fact]
    public void Every_type_has_its_frozen_number()
    {
        string[] moved = ReadTable("saved-types.tsv")
            .Select(line => line.Split('\t'))
            .Where(entry => TypeTable.FromName(entry[0])?.GetTypeID() != TypeExtensions.HashType(entry[1], entry[0]))
            .Select(entry => $"{entry[0]} must exist and belong to {entry[1]}, or players lose it: give it its name back, move its file or mark it [SavedModule(\"{entry[1]}\")]")
            .ToArray();

        Assert.True(moved.Length == 0, string.Join('\n', moved));
    }

    /// <summary>
    /// What came after the frozen fields may stand in any order, but players have it in their rooms as well. Only what
    /// is in a table is missed once it has another name, so all that is saved must be in one.
    /// </summary>
    [Fact]
    public void Later_types_and_fields_stay_too()
    {
        string[] found = SavedFieldTable.Lines().ToArray(), listed = ReadTable("saved-later-fields.tsv").ToArray();

        string complaints =
            Complaint("Players lose what their rooms keep in these fields. Give the field or its type the old name and kind back, or mark a renamed field "
                + "[SavedKey(0x...)] with the key in its line. Delete only lines of what players are meant to lose:",
                listed.ExceptBy(found.Select(KeyOf), KeyOf))
            + Complaint("Rooms of players will hold these types from now on. Unless one has only been renamed, add its line to saved-types.tsv:",
                UnlistedTypes())
            + Complaint("Rooms of players will keep these fields from now on. Unless one has only been renamed, add its line to saved-later-fields.tsv:",
                found.Where(line => line.EndsWith(Later, StringComparison.Ordinal)).ExceptBy(listed.Select(KeyOf), KeyOf).Select(WithoutPosition));

        Assert.True(complaints.Length == 0, complaints);
    }

    private static string Complaint(string advice, IEnumerable<string> lines) =>
        string.Join('\n', lines) is { Length: > 0 } all ? $"{advice}\n{all}\n" : "";

    /// <summary>The types whose objects are written under a number of their own, those of the layer among them.</summary>
    private static IEnumerable<string> UnlistedTypes()
    {
        SerializationMappings.Initialize();
        string[][] listed = ReadTable("saved-types.tsv").Select(line => line.Split('\t')).ToArray();

        return from type in typeof(TypeTable).Assembly.GetExportedTypes().Concat(typeof(Object).Assembly.GetExportedTypes())
            where SerializationMappings.GetObjectSerializer(type) is not null && !listed.Any(entry => entry[0] == type.FullName)
            let module = listed.Select(entry => entry[1]).FirstOrDefault(module => TypeExtensions.HashType(module, type.FullName!) == type.GetTypeID())
            select $"{type.FullName}\t{module ?? "(the module of its folder)"}";
    }

    /// <summary>What finds a field in a file. Its name is in the tables for those who read them.</summary>
    private static (string Type, string Key, string Kind) KeyOf(string line)
    {
        string[] columns = line.Split('\t');
        return (columns[0], columns[^2], columns[^1].TrimEnd('+'));
    }

    private static string WithoutPosition(string line)
    {
        string[] columns = line.Split('\t');
        return string.Join('\t', columns[0], columns[2], columns[3], columns[4].TrimEnd('+'));
    }

    private static IEnumerable<string> Differences(string[] frozen, string[] found)
    {
        for (int i = 0; i < Math.Max(frozen.Length, found.Length); i++)
        {
            string? expected = frozen.ElementAtOrDefault(i), actual = found.ElementAtOrDefault(i);
            if (expected is null && actual!.EndsWith(Later, StringComparison.Ordinal)) continue;
            if (expected == actual) continue;

            // What follows is only shifted.
            yield return $"{TypeOf(expected ?? actual!)}\n  frozen: {expected ?? "nothing more"}\n  found:  {actual ?? "nothing more"}";
            yield break;
        }
    }

    private static string TypeOf(string line) => line[..line.IndexOf('\t')];

    private static IEnumerable<string> ReadTable(string name)
    {
        using Stream table = typeof(FrozenSaveFormatTests).Assembly.GetManifestResourceStream(name)!;
        using var reader = new StreamReader(table);
        while (reader.ReadLine() is { } line) yield return line;
    }
}
