using System.Text.RegularExpressions;

namespace Platform;

/// <summary>
/// The values of one use of a template or of data. A text names what it "takes", each with the value that holds unless
/// another is handed to it "with" the use, and writes "{colour}" wherever that belongs. They count for the whole line of
/// texts that start from each other, and the last word has whoever stands furthest out.
/// </summary>
internal sealed partial class HandedValues
{
    private readonly Dictionary<string, WorldNode> _values = [];
    private readonly HashSet<string> _beingFilled = [];

    private HandedValues(IEnumerable<WorldNode> line)
    {
        List<WorldError>? mistakes = null;
        foreach (var text in line)
        {
            foreach (var (name, value) in text["takes"]?.Members ?? []) _values[name] = value;
            foreach (var (name, value) in text["with"]?.Members ?? [])
            {
                if (_values.ContainsKey(name)) _values[name] = value;
                else (mistakes ??= []).Add(value.Error($"nothing takes \"{name}\" here.{Choice(name)}"));
            }
        }

        if (mistakes is not null) throw WorldError.Of(mistakes);
    }

    public static bool AreIn(WorldNode text) => (text["takes"] ?? text["with"]) is not null;

    /// <summary>A text after all that it starts from, the innermost first.</summary>
    public static List<WorldNode> LineOf(WorldNode text, Type kind, Resources resources)
    {
        var line = new List<WorldNode> { text };
        var seen = new HashSet<Resource>();
        while (line[0]["from"] is { } written)
        {
            // What it starts from may be a value too, of the texts further out.
            var from = WholeGap(written) is { } name ? line.Select(outer => outer["with"]?[name] ?? outer["takes"]?[name]).LastOrDefault(static value => value is not null) ?? written : written;
            var start = (TextResource)resources.Named(from.AsText(), kind, from);
            if (!seen.Add(start)) throw from.Error($"\"{start.Name}\" starts from itself");
            line.Insert(0, start.Node);
        }

        return line;
    }

    /// <summary>The texts of a line with the values in their places.</summary>
    public static List<WorldNode> Fill(List<WorldNode> line)
    {
        var values = new HandedValues(line);
        return line.ConvertAll(text => values.Filled(text.Without("takes", "with")));
    }

    [GeneratedRegex(@"\{([a-zA-Z][a-zA-Z0-9-]*)\}")]
    private static partial Regex Gap { get; }

    private WorldNode Filled(WorldNode node)
    {
        if (node.IsObject) return node.Record(node.Members.Select(member => KeyValuePair.Create(FilledText(member.Key, member.Value), Filled(member.Value))));
        if (node.IsList) return node.List(node.Items.SelectMany(FilledItems));
        if (WholeGap(node) is { } name) return ValueOf(name, node);
        if (!node.IsText || Gap.Match(node.AsText()) is not { Success: true } gap) return node;

        // What is named after nothing is nothing. A name that fits nothing was most likely misspelt where the value stands.
        var first = ValueOf(gap.Groups[1].Value, node);
        return first.IsNull ? first : first.Text(FilledText(node.AsText(), node));
    }

    /// <summary>In a list, a list gives its items and null gives none.</summary>
    private IEnumerable<WorldNode> FilledItems(WorldNode item)
    {
        var filled = Filled(item);
        if (WholeGap(item) is null) return [filled];
        return filled.IsList ? filled.Items : filled.IsNull ? [] : [filled];
    }

    private string FilledText(string text, WorldNode place) => Gap.Replace(text, gap => ValueOf(gap.Groups[1].Value, place) switch
    {
        { IsText: true } value => value.AsText(),
        { IsObject: false } value => value.ToString(),
        var value => throw value.Error($"\"{gap.Groups[1].Value}\" becomes part of a text, and an object cannot"),
    });

    private static string? WholeGap(WorldNode node) =>
        node.IsText && Gap.Match(node.AsText()) is { Success: true } gap && gap.Length == node.AsText().Length ? gap.Groups[1].Value : null;

    /// <summary>One value may be made of others.</summary>
    private WorldNode ValueOf(string name, WorldNode place)
    {
        if (!_values.TryGetValue(name, out var value)) throw place.Error($"there is no value \"{name}\" here.{Choice(name)}");
        if (!_beingFilled.Add(name)) throw value.Error($"the value \"{name}\" is made from itself");

        var filled = Filled(value);
        _beingFilled.Remove(name);
        return filled;
    }

    private string Choice(string name) => _values.Count == 0 ? "" : $"{NearestName.Hint(name, _values.Keys)} There are {string.Join(", ", _values.Keys)}.";
}
