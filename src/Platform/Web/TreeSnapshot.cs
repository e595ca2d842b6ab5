using System.Text.Json;

namespace Platform;

/// <summary>What a node held when it was asked. It may be anything: each way to look at it has an answer for "something else".</summary>
public sealed class TreeSnapshot
{
    private readonly JsonElement _value;

    private TreeSnapshot(JsonElement value) => _value = value;

    public string RawJson => _value.GetRawText();

    /// <summary>Of an object; any other value has none.</summary>
    public IReadOnlyList<string> Keys => [.. Members.Select(static member => member.Name)];

    /// <summary>The children of an object by their keys. Their <see cref="RawJson"/> turns them back into text.</summary>
    public IReadOnlyDictionary<string, TreeSnapshot> Children => Members.ToDictionary(static member => member.Name, static member => new TreeSnapshot(member.Value));

    public double? Number => _value.ValueKind == JsonValueKind.Number && _value.TryGetDouble(out var number) && double.IsFinite(number) ? number : null;

    public string? Text => _value.ValueKind == JsonValueKind.String ? _value.GetString() : null;

    private IEnumerable<JsonProperty> Members => _value.ValueKind == JsonValueKind.Object ? _value.EnumerateObject() : [];

    /// <exception cref="JsonException">It is no JSON, or none that could be read later on. The message quotes nothing of it.</exception>
    public static TreeSnapshot Parse(string json)
    {
        try
        {
            using var document = JsonDocument.Parse(json, TreeFile.ValueRules);
            // Half a character in a text passes the parser, and would fail whoever reads it.
            using (var nowhere = new Utf8JsonWriter(Stream.Null)) document.WriteTo(nowhere);
            return new TreeSnapshot(document.RootElement.Clone());
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or ArgumentException)
        {
            throw new JsonException("This is no JSON.");
        }
    }
}
