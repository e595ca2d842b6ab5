/*
 * Walks a parsed world text and copies it through one shared JSON writer, changing only the names
 * of components. Write picks the entry by kind: a list of objects for a scene, one object for a
 * template, an unchanged copy for anything else. WriteObject and WriteObjects call each other down
 * through the children, so calls must follow the order of the output.
 */
using System.Text.Json;

namespace WorldBuilder.Scenes;

/// <summary>
/// Writes templates and scenes for the game to read: without comments and spaces, and with the full names of
/// components, so that nothing has to be searched for.
/// </summary>
internal sealed class CompactText : IDisposable
{
    private readonly Utf8JsonWriter _writer;

    private CompactText(Stream file) => _writer = new Utf8JsonWriter(file);

    public static void Write(WorldText text, Stream file)
    {
        // The writer buffers; disposing it flushes the rest to the stream, which stays open for
        // the caller.
        using var compact = new CompactText(file);
        if (text.Kind == BuiltText.Scene) compact.WriteObjects(text.Node);
        else if (text.Kind == BuiltText.Template) compact.WriteObject(text.Node);
        else text.Node.Write(compact._writer);
    }

    public void Dispose() => _writer.Dispose();

    private void WriteObjects(WorldNode objects)
    {
        if (objects.IsText)
        {
            objects.Write(_writer);
            return;
        }

        _writer.WriteStartArray();
        foreach (var thing in objects.Items) WriteObject(thing);
        _writer.WriteEndArray();
    }

    private void WriteObject(WorldNode thing) => WriteMembers(thing, static name => name, (name, value) =>
    {
        switch (name)
        {
            case "components":
                WriteMembers(value, FullName, (_, fields) => fields.Write(_writer));
                break;
            case "children":
                WriteObjects(value);
                break;
            case "change":
                // The keys are kept as written, but each value is treated as an object again, so
                // components inside it get their full names too.
                WriteMembers(value, static path => path, (_, changed) => WriteObject(changed));
                break;
            default:
                value.Write(_writer);
                break;
        }

        string FullName(string written)
        {
            // A name with a brace is passed on without a lookup.
            if (written.Contains('{')) return written;

            // Only the part before "#" is looked up, and the rest is put back: "Ledge#2" becomes
            // the full name of Ledge followed by "#2".
            var end = written.IndexOf('#') is var mark and >= 0 ? mark : written.Length;
            return TypeCatalog.FindWritten(written[..end], typeof(Component), value).FullName + written[end..];
        }
    });

    private void WriteMembers(WorldNode node, Func<string, string> rename, Action<string, WorldNode> write)
    {
        // A template's bare name, or the gap for a value.
        if (node.IsText)
        {
            node.Write(_writer);
            return;
        }

        _writer.WriteStartObject();
        foreach (var (name, value) in node.Members)
        {
            _writer.WritePropertyName(rename(name));
            write(name, value);
        }

        _writer.WriteEndObject();
    }
}
