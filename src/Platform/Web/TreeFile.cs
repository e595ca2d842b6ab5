using System.Text.Json;
using System.Text.Json.Nodes;

namespace Platform;

/// <summary>
/// A tree of JSON in one file, which is replaced whole at each change. It is read anew each time, since sister games share
/// it. For one thread at a time.
/// </summary>
/// <param name="file">A spoilt one is set aside.</param>
/// <param name="most">In bytes: a larger one counts as spoilt.</param>
public sealed class TreeFile(string file, int most = int.MaxValue)
{
    /// <summary>In bytes: what a request or an answer may hold.</summary>
    public const int LargestValue = 1_000_000;

    /// <summary>Shallow enough that the file can still be read with such a value deep in it.</summary>
    internal static readonly JsonDocumentOptions ValueRules = new() { MaxDepth = 32, AllowDuplicateProperties = false };

    /// <summary>"null" where there is nothing.</summary>
    public string Get(IReadOnlyList<string> path) => TextOf(Find(Read(), path));

    /// <summary>Hands over the children of a node one by one, and then takes them out.</summary>
    public void MoveOut(IReadOnlyList<string> path, Action<string, string> take)
    {
        var root = Read();
        if (Find(root, path) is not JsonObject { Count: > 0 } children) return;

        foreach (var (key, value) in children) take(key, TextOf(value));
        children.Clear();
        SafeFile.Write(file, root.ToJsonString(Json.Indented));
    }

    /// <summary>Puts the value in the place of what was there.</summary>
    /// <exception cref="JsonException">It is no JSON.</exception>
    /// <exception cref="InvalidDataException">It is too large.</exception>
    public string Set(IReadOnlyList<string> path, string json)
    {
        var (root, value) = (Read(), Parse(json));
        Reach(root, path.SkipLast(1))[path[^1]] = value;
        Write(root, value);
        return TextOf(value);
    }

    /// <summary>Sets the children that the object has, and leaves the others.</summary>
    /// <exception cref="JsonException">It is no JSON object.</exception>
    /// <exception cref="InvalidDataException">The node would become too large.</exception>
    public string Update(IReadOnlyList<string> path, string json)
    {
        var (root, changes) = (Read(), Parse(json) as JsonObject ?? throw new JsonException("An update is an object."));
        var node = Reach(root, path);
        foreach (var (key, value) in changes) node[key] = value?.DeepClone();
        Write(root, node);
        return TextOf(changes);
    }

    private static JsonNode? Find(JsonObject root, IReadOnlyList<string> path) => path.Aggregate<string, JsonNode?>(root, static (node, key) => (node as JsonObject)?[key]);

    private static JsonNode? Parse(string json) => JsonNode.Parse(TreeSnapshot.Parse(json).RawJson);

    private static string TextOf(JsonNode? node) => node?.ToJsonString() ?? "null";

    /// <summary>Whatever stands in the way and is no object becomes one.</summary>
    private static JsonObject Reach(JsonObject node, IEnumerable<string> path)
    {
        foreach (var key in path) node = node[key] as JsonObject ?? (JsonObject)(node[key] = new JsonObject());
        return node;
    }

    private JsonObject Read()
    {
        if (SafeFile.ReadText(file, most) is not { } text) return [];

        try
        {
            if (JsonNode.Parse(text, null, new JsonDocumentOptions { AllowDuplicateProperties = false }) is JsonObject root) return root;
        }
        catch (JsonException)
        {
        }

        SafeFile.SetAside(file);
        return [];
    }

    private void Write(JsonObject root, JsonNode? changed)
    {
        // Updates add up, escapes lengthen an answer, and indentation makes a deep list many times as large as it came.
        if (Math.Max(TextOf(changed).Length, changed?.ToJsonString(Json.Indented).Length ?? 0) > LargestValue) throw new InvalidDataException("The value is too large.");

        SafeFile.Write(file, root.ToJsonString(Json.Indented));
    }
}
