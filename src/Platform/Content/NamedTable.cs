/*
 * Lays the rows of a world file over those a record already has, then stores the result as two new
 * arrays of equal length. Find pairs the two members, and Read gathers the starting rows with
 * RowsOf, from this table or from the one that Beside looks up.
 */
namespace Platform;

/// <summary>
/// A table that a class stores as two lists side by side, "pricesKeys" and "pricesValues". Designers write it as one:
/// "prices": { "apple": 2 }. Rows that it has already stay, and "from" begins with the rows of another table beside it.
/// </summary>
internal sealed record NamedTable(Member Keys, Member Values)
{
    private const string KeysEnding = "Keys";

    public static NamedTable? Find(TypeMembers members, string name) =>
        members.Find(name + KeysEnding) is { } keys && keys.Type == typeof(string[]) && members.Find(name + "Values") is { Type.IsArray: true } values
            ? new NamedTable(keys, values)
            : null;

    public static IEnumerable<string> NamesIn(TypeMembers members) => members.All
        .Where(static member => member.Name.EndsWith(KeysEnding, StringComparison.Ordinal))
        .Select(static member => member.Name[..^KeysEnding.Length])
        .Where(name => Find(members, name) is not null);

    public void Read(WorldNode node, object record, ValueReader reader)
    {
        var kind = Values.Type.GetElementType()!;
        // With "from", the other table's rows replace this one's own as the start. So "from"
        // cannot be the key of a row.
        var rows = (node["from"] is { } from ? Beside(record, from) : this).RowsOf(record);
        // A known key keeps its place and a new one goes last: apple 1, pear 3 with { "apple": 2,
        // "fig": 5 } becomes apple 2, pear 3, fig 5.
        foreach (var (name, value) in node.Without("from").Members) rows[name] = reader.Read(value, kind);

        var values = Array.CreateInstance(kind, rows.Count);
        for (var i = 0; i < rows.Count; i++) values.SetValue(rows.GetAt(i).Value, i);
        Keys.Set(record, rows.Keys.ToArray());
        Values.Set(record, values);
    }

    private NamedTable Beside(object record, WorldNode name)
    {
        var members = TypeMembers.Of(record.GetType());
        if (Find(members, name.AsText()) is not { } other) throw name.Error($"there is no table \"{name.AsText()}\".{NearestName.Hint(name.AsText(), NamesIn(members))}");
        // Values are copied over unconverted, so both arrays need the same type.
        return other.Values.Type == Values.Type ? other : throw name.Error($"\"{name.AsText()}\" has rows of another kind");
    }

    private OrderedDictionary<string, object?> RowsOf(object record)
    {
        var rows = new OrderedDictionary<string, object?>();
        if (Keys.Get(record) is not string[] keys || Values.Get(record) is not Array values) return rows;

        // Zip drops what the longer list has beyond the shorter; of duplicate keys the last value
        // counts.
        foreach (var (key, value) in keys.Zip(values.Cast<object?>())) rows[key] = value;
        return rows;
    }
}
