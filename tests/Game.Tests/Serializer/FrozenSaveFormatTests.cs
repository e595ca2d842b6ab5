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

        Assert.True(differences.Length == 0, string.Join('\n', differences));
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

    /// <summary>Full type name and the module that is part of its saved number.</summary>
    [Fact]
    public void Every_type_has_its_frozen_number()
    {
        string[] moved = ReadTable("saved-types.tsv")
            .Select(line => line.Split('\t'))
            .Where(entry => TypeTable.FromName(entry[0])?.GetTypeID() != TypeExtensions.HashType(entry[1], entry[0]))
            .Select(entry => $"{entry[0]} must exist and belong to {entry[1]}: move its file or mark it [SavedModule(\"{entry[1]}\")]")
            .ToArray();

        Assert.True(moved.Length == 0, string.Join('\n', moved));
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
