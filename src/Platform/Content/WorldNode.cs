/*
 * Reads JSON text into a tree of nodes and hands out their values, with every complaint thrown as
 * a WorldError that names the place. Parsing is a single pass forward: ReadValue calls itself for
 * nested lists and objects, while the reader and one line counter go along by reference. Accessors
 * check the kind of a node before they give its value. Other methods derive new nodes that take
 * over the place of the node they are called on, so that computed values can still be traced to
 * the file. Writing turns a tree back into JSON.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Platform;

/// <summary>
/// A value in a designer's file (JSON with comments) that remembers its line,
/// so that every complaint about it can name the place.
/// </summary>
public sealed class WorldNode
{
    private const string NeedsObject = "an object { … } is needed here";

    // Most nodes are a number or a text. They share these, which stay empty.
    private static readonly List<WorldNode> s_noItems = [];
    private static readonly List<KeyValuePair<string, WorldNode>> s_noMembers = [];

    /// <summary>
    /// Within this class, only the method that creates a node adds to its lists, before it hands
    /// the node out.
    /// </summary>
    private readonly List<WorldNode> _items;
    private readonly List<KeyValuePair<string, WorldNode>> _members;
    /// <summary>
    /// Unescaped content of a text, or a number as it was spelled; the other kinds are told by Kind
    /// alone.
    /// </summary>
    private readonly string _text;

    private WorldNode(string file, int line, JsonTokenType kind, string text)
    {
        (File, Line, Kind, _text) = (file, line, kind, text);
        // Kind has to be set before this, because IsList and IsObject read it. Adding to the list
        // of any other kind would change the one that all such nodes share.
        _items = IsList ? [] : s_noItems;
        _members = IsObject ? [] : s_noMembers;
    }

    public string File { get; }
    public int Line { get; }
    public JsonTokenType Kind { get; }

    public bool IsObject => Kind == JsonTokenType.StartObject;
    public bool IsList => Kind == JsonTokenType.StartArray;
    public bool IsText => Kind == JsonTokenType.String;
    public bool IsNumber => Kind == JsonTokenType.Number;
    public bool IsNull => Kind == JsonTokenType.Null;

    public IReadOnlyList<WorldNode> Items => IsList ? _items : throw Error("a list is needed here");
    public IReadOnlyList<KeyValuePair<string, WorldNode>> Members
        => IsObject ? _members : throw Error(NeedsObject);

    /// <summary>The member of that name, or null when it is left out.</summary>
    public WorldNode? this[string name]
    {
        get
        {
            // A member written as null comes back as a node with IsNull, so a null result here
            // means only that the name is absent.
            if (!IsObject) throw Error(NeedsObject);
            foreach (var (key, value) in _members)
                if (key == name) return value;
            return null;
        }
    }

    public string AsText() => IsText ? _text : throw Error("a text in quotes is needed here");

    /// <summary>
    /// Parsed anew at each call, and with a decimal point whatever the machine's region is.
    /// </summary>
    public double AsNumber()
        => IsNumber ? double.Parse(_text, System.Globalization.CultureInfo.InvariantCulture)
            : throw Error("a number is needed here");

    public bool AsFlag() => Kind switch
    {
        JsonTokenType.True => true,
        JsonTokenType.False => false,
        _ => throw Error("true or false is needed here"),
    };

    public double[] AsNumbers(int count)
    {
        // A wrong count is blamed on the list, but an item that is no number is blamed on its own
        // line.
        if (!IsList || _items.Count != count) throw Error($"a list of {count} numbers is needed here");
        return [.. _items.Select(item => item.AsNumber())];
    }

    /// <summary>A value written inside this text, such as an argument of a call: a number, a list, or else a text.</summary>
    public WorldNode Inner(string text)
    {
        text = text.Trim();
        // For example, "[1, [2, 3], 'a, b']" gives a number, a list of two numbers and the text
        // "a, b". The pattern needs both brackets, so a lone "[" becomes a text.
        if (text is ['[', .., ']'])
        {
            var list = new WorldNode(File, Line, JsonTokenType.StartArray, "");
            list._items.AddRange(SplitList(text[1..^1]).Select(Inner));
            return list;
        }

        // Quotes are still on at this point, so '5' and 'true' fit none of the first cases and
        // stay texts; only afterwards are the quotes cut off.
        var kind = text switch
        {
            "true" => JsonTokenType.True,
            "false" => JsonTokenType.False,
            "null" => JsonTokenType.Null,
            _ when double.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out _) => JsonTokenType.Number,
            _ => JsonTokenType.String,
        };
        return new WorldNode(File, Line, kind, text is ['\'', .., '\''] ? text[1..^1] : text);
    }

    /// <summary>A text that stands in this one's place.</summary>
    public WorldNode Text(string text) => new(File, Line, JsonTokenType.String, text);

    /// <summary>A list that stands in this one's place; its items keep their own.</summary>
    public WorldNode List(IEnumerable<WorldNode> items)
    {
        var list = new WorldNode(File, Line, JsonTokenType.StartArray, "");
        list._items.AddRange(items);
        return list;
    }

    /// <summary>An object that stands in this one's place; its members keep their own.</summary>
    public WorldNode Record(IEnumerable<KeyValuePair<string, WorldNode>> members)
    {
        var record = new WorldNode(File, Line, JsonTokenType.StartObject, "");
        record._members.AddRange(members);
        return record;
    }

    /// <summary>
    /// Names that the object lacks are ignored, and the remaining members keep their order.
    /// </summary>
    public WorldNode Without(params string[] names) => Record(Members.Where(member => !names.Contains(member.Key)));

    /// <summary>This object with one member more, which the build step knows by itself and designers leave out.</summary>
    public WorldNode With(string name, WorldNode value)
    {
        // The complaint points at the value the designer wrote, not at the object. The lookup also
        // throws when this is no object, so _members can be used directly below.
        if (this[name] is { } written) throw written.Error($"leave out \"{name}\": the build step fills it in");
        return Record([.. _members, new(name, value)]);
    }

    /// <summary>Splits at the commas that stand neither in brackets nor in single quotes.</summary>
    public static IEnumerable<string> SplitList(string text)
    {
        // "1,[2,3],'a,b'" gives "1", "[2,3]" and "'a,b'". Pieces are not trimmed here.
        var (start, depth, quoted) = (0, 0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\'') quoted = !quoted;
            // Brackets inside quotes must not change the depth, or later commas would be missed.
            if (quoted) continue;

            if (text[i] == '[') depth++;
            else if (text[i] == ']') depth--;
            else if (text[i] == ',' && depth == 0)
            {
                yield return text[start..i];
                start = i + 1;
            }
        }

        // A blank rest is dropped, so "" gives no pieces and "1," gives one. An empty piece
        // between two commas is kept.
        if (!string.IsNullOrWhiteSpace(text[start..])) yield return text[start..];
    }

    /// <summary>
    /// Only a missing member gives the fallback; one of another kind, null included, throws.
    /// </summary>
    public double NumberOr(string name, double otherwise) => this[name]?.AsNumber() ?? otherwise;

    /// <summary>Complains of the members whose names are none of these.</summary>
    public void AllowOnly(params IEnumerable<string> names)
    {
        // Gathers all unknown names before throwing, so a designer sees them in one go. The names
        // may be run through again for each member.
        List<WorldError>? mistakes = null;
        foreach (var (key, value) in Members)
            if (!names.Contains(key))
                (mistakes ??= []).Add(value.Error($"there is no field \"{key}\" here.{NearestName.Hint(key, names)}"));
        if (mistakes is not null) throw WorldError.Of(mistakes);
    }

    /// <summary>The value without comments and spaces: equal for equal content.</summary>
    public override string ToString()
    {
        using var stream = new MemoryStream();
        // The writer buffers, so it has to be disposed before the stream is read. This encoder
        // leaves letters such as "ü" readable.
        using (var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping })) Write(writer);
        // The buffer is usually longer than what was written, hence the explicit length.
        return Encoding.UTF8.GetString(stream.GetBuffer(), 0, (int)stream.Length);
    }

    public void Write(Utf8JsonWriter writer)
    {
        switch (Kind)
        {
            case JsonTokenType.StartObject:
                writer.WriteStartObject();
                foreach (var (name, value) in _members)
                {
                    writer.WritePropertyName(name);
                    value.Write(writer);
                }

                writer.WriteEndObject();
                break;
            case JsonTokenType.StartArray:
                writer.WriteStartArray();
                foreach (var item in _items) item.Write(writer);
                writer.WriteEndArray();
                break;
            case JsonTokenType.String:
                writer.WriteStringValue(_text);
                break;
            case JsonTokenType.Number:
                // Keeps the spelling, so 1 and 1.0 give different output.
                writer.WriteRawValue(_text);
                break;
            case JsonTokenType.Null:
                writer.WriteNullValue();
                break;
            // Only True and False are left here.
            default:
                writer.WriteBooleanValue(Kind == JsonTokenType.True);
                break;
        }
    }

    /// <summary>
    /// Builds the error without throwing it, so callers can also collect several.
    /// </summary>
    public WorldError Error(string message) => new(File, Line, message);

    /// <summary>Reads a file; <paramref name="shownAs"/> is the name that complaints give it.</summary>
    public static WorldNode Read(string path, string shownAs)
    {
        try
        {
            // The full name is needed because File alone means this class's property.
            return Parse(System.IO.File.ReadAllBytes(path), shownAs);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new WorldError(shownAs, 0, $"it cannot be read: {error.Message}");
        }
    }

    public static WorldNode Parse(string text, string shownAs) => Parse(Encoding.UTF8.GetBytes(text), shownAs);

    private static WorldNode Parse(ReadOnlySpan<byte> bytes, string shownAs)
    {
        // The JSON reader rejects a byte order mark.
        if (bytes.StartsWith((ReadOnlySpan<byte>)[0xEF, 0xBB, 0xBF])) bytes = bytes[3..];
        var reader = new Utf8JsonReader(bytes, new JsonReaderOptions
        {
            CommentHandling = JsonCommentHandling.Skip,
            AllowTrailingCommas = true,
        });
        // Must get the same slice as the reader, whose token offsets count from its start.
        var lines = new LineCounter(bytes);
        try
        {
            reader.Read();
            var node = ReadValue(ref reader, ref lines, shownAs);
            // Reading on to the end makes anything but comments after the first value an error.
            while (reader.Read()) { }
            return node;
        }
        catch (JsonException e)
        {
            // The exception's message ends with its own position, which is cut off because
            // WorldError tells the line. Its line numbers start at 0, so 4 becomes 5.
            var reason = e.Message.Split(" LineNumber:")[0];
            throw new WorldError(shownAs, (int)(e.LineNumber ?? 0) + 1, reason);
        }
    }

    /// <summary>
    /// Expects the reader on the first token of the value and leaves it on the last, which is the
    /// closing bracket for a list or object.
    /// </summary>
    private static WorldNode ReadValue(ref Utf8JsonReader reader, ref LineCounter lines, string file)
    {
        var text = reader.TokenType switch
        {
            JsonTokenType.String => reader.GetString()!,
            JsonTokenType.Number => Encoding.UTF8.GetString(reader.ValueSpan),
            _ => "",
        };
        // The line is taken before the children are read, since the counter cannot go back.
        var node = new WorldNode(file, lines.LineAt(reader.TokenStartIndex), reader.TokenType, text);
        if (node.IsList)
        {
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                node._items.Add(ReadValue(ref reader, ref lines, file));
        }
        else if (node.IsObject)
        {
            // Only the outermost object of a file has thousands of members.
            var names = reader.CurrentDepth == 0 ? new HashSet<string>() : null;
            while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
            {
                var name = reader.GetString()!;
                var line = lines.LineAt(reader.TokenStartIndex);
                // Small objects are searched member by member; the outermost uses the set, as
                // searching it for each new name would grow with the square of its size. The
                // complaint names the line of the second occurrence.
                if (names is null ? node[name] is not null : !names.Add(name))
                    throw new WorldError(file, line, $"\"{name}\" stands here twice");
                reader.Read();
                node._members.Add(new(name, ReadValue(ref reader, ref lines, file)));
            }
        }
        return node;
    }

    /// <summary>Counts line ends up to a token; tokens only move forward.</summary>
    private ref struct LineCounter(ReadOnlySpan<byte> bytes)
    {
        private readonly ReadOnlySpan<byte> _bytes = bytes;
        private int _position;
        private int _line = 1;

        public int LineAt(long position)
        {
            _line += _bytes[_position..(int)position].Count((byte)'\n');
            _position = (int)position;
            return _line;
        }
    }
}
