/*
 * Turns the fields of one record into indented lines of text. PrintRecord puts the reader at the
 * record's first field; PrintFields then goes from key to key, looks each up in a table from
 * NamesOf and hands the payload to PrintValue, which chooses by type how to read it and comes back
 * to PrintFields for nested objects. A value without a known type goes to Guess. The one reader is
 * shared and moved throughout, so it must stand at a field's length when PrintValue is called.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace FastSerializer;

/// <summary>Prints field records, with the names and kinds that the code gives them.</summary>
internal sealed class FieldPrinter(SerializationReader reader, TextWriter output, Func<int, string> titleOf)
{
    private const int ShownElements = 20;
    private const int ShownBytes = 32;

    /// <summary>Whole numbers below this are taken for what they are; as floats they would be next to nothing.</summary>
    private const int LikelyNumber = 1 << 22;

    /// <summary>Fields that only hold the tree together, which is to be seen anyway.</summary>
    private static readonly HashSet<string> TreeFields = ["Place", "Children", "ChildObjects"];

    /// <summary>
    /// Filled by NamesOf on the first request for a type. The type alone is the key, so the first
    /// table found for it serves later calls too, whatever class of pairs they pass.
    /// </summary>
    private readonly Dictionary<Type, Dictionary<int, SavedFieldName>> _names = [];

    /// <summary>
    /// The record's Data must not be null. Each call sets the position itself, so a
    /// DamagedDataException caught here costs only the rest of this record.
    /// </summary>
    public void PrintRecord(ObjectStreamPrinter.Record record, string indent)
    {
        try
        {
            reader.SetPosition(record.FieldsStart);
            PrintFields(NamesOf(record.Data!), record.End, indent);
        }
        catch (DamagedDataException error)
        {
            output.WriteLine($"{indent}damaged from here on: {error.Message}");
        }
    }

    /// <summary>The numbers in a record's field of that name; none when it has no such field.</summary>
    public int[] FindNumbers(string name, ObjectStreamPrinter.Record record)
    {
        Dictionary<int, SavedFieldName> names = NamesOf(record.Data!);
        reader.SetPosition(record.FieldsStart);
        try
        {
            while (reader.InObject(record.End))
            {
                int key = reader.ReadInt();
                // The first field with the name is read as an array of ints, whatever its declared
                // type; a null array comes back empty.
                if (names.TryGetValue(key, out SavedFieldName field) && field.Name == name) return reader.ReadIntArrayField() ?? [];

                reader.IgnoreField();
            }
        }
        catch (DamagedDataException)
        {
            // Printing the record will say so.
        }

        return [];
    }

    private void PrintFields(Dictionary<int, SavedFieldName> names, int end, string indent)
    {
        while (reader.InObject(end))
        {
            int key = reader.ReadInt();
            // GetEndOfField leaves the reader at the field's length, which Guess and the read
            // methods expect to find first.
            int next = reader.GetEndOfField(end);
            if (!names.TryGetValue(key, out SavedFieldName field)) field = new SavedFieldName($"[{key:X8}]", null);

            if (!TreeFields.Contains(field.Name))
            {
                output.Write($"{indent}{field.Name}: ");
                PrintValue(field.Type, next, indent + "    ");
            }

            // A field of the tree was not read at all and a guessed one only in part, so the next
            // key is found from the end worked out above.
            reader.SetPosition(next);
        }
    }

    private void PrintValue(Type? type, int end, string indent)
    {
        // The order of the tests matters: a type with a reader method of its own is read by it
        // even if it is an array, and only what no other test claims is taken for a nested object.
        Type? element = ElementOf(type);
        if (type is null)
        {
            output.WriteLine(Guess(end));
        }
        else if (SerializationReader.GetReaderMethod(type) is { } read)
        {
            output.WriteLine(Text(read.Invoke(reader, null)));
        }
        else if (type.IsEnum)
        {
            output.WriteLine(Enum.ToObject(type, reader.ReadIntField()));
        }
        else if (element is { IsEnum: true })
        {
            output.WriteLine(Text(reader.ReadIntArrayField()?.Select(value => Enum.ToObject(element, value))));
        }
        else if (type.IsAssignableTo(typeof(Object)))
        {
            output.WriteLine(titleOf(reader.ReadIntField()));
        }
        else if (element is not null && element.IsAssignableTo(typeof(Object)))
        {
            output.WriteLine($"[{string.Join(", ", (reader.ReadIntArrayField() ?? []).Select(titleOf))}]");
        }
        else if (element is not null)
        {
            PrintElements(element, indent);
        }
        else
        {
            PrintNested(type, indent);
        }
    }

    private void PrintNested(Type type, string indent)
    {
        int end = reader.GetEndOfObject();
        output.WriteLine(end < 0 ? "null" : type.Name);
        if (end >= 0) PrintFields(NamesOf(type), end, indent);
    }

    private void PrintElements(Type element, string indent)
    {
        int end = reader.GetEndOfObject();
        if (end < 0)
        {
            output.WriteLine("null");
            return;
        }

        int count = reader.InObject(end) ? reader.ReadCount(sizeof(int), end) : 0;
        output.WriteLine($"{count} x {element.Name}");
        for (int i = 0; i < count; i++)
        {
            output.Write($"{indent}{i}: ");
            PrintNested(element, indent + "    ");
        }
    }

    private Dictionary<int, SavedFieldName> NamesOf(SerializationMappings.DeserializeData data)
    {
        // Kinds made by SavedKind carry their own tags and fields. For others, the class that
        // declares the deserialize method is where tag constants are looked for.
        if (data.DeserializeDelegate?.Target is SavedKind kind) return kind.Fields.ToDictionary(static field => field.Tag, static field => field.Field);

        return NamesOf(data.Type, data.DeserializeDelegate?.Method.DeclaringType);
    }

    /// <summary>The fields of a type with a generated pair; for others the tags that the class of their pair names.</summary>
    private Dictionary<int, SavedFieldName> NamesOf(Type type, Type? pairs = null)
    {
        if (_names.TryGetValue(type, out Dictionary<int, SavedFieldName>? names)) return names;

        names = SavedFieldNames.Of(type);
        // An AnimationCurve without a generated pair gets its names from AnimationCurveSerializer,
        // so tag 2 shows as WrapBefore. Constants tell no type, so such values end in Guess.
        if (names.Count == 0) names = SavedFieldNames.OfTags(pairs ?? GetType().Assembly.GetType($"{type.Name}Serializer") ?? type);
        _names.Add(type, names);
        return names;
    }

    /// <summary>Shows a payload of unknown kind as what its length suggests.</summary>
    private string Guess(int end)
    {
        int length = reader.ReadInt();
        ReadOnlySpan<byte> payload = reader.GetBuffer().AsSpan(reader.GetPosition(), end - reader.GetPosition());
        switch (length)
        {
            case -1:
                return "null";
            case 0:
                return "empty";
            case 1:
                return Text(payload[0]);
            // Comes before the case for 4, so an int whose four bytes are all printable, such as
            // 0x41424344, shows as the text "DCBA".
            case > 1 when payload.IndexOfAnyExceptInRange((byte)' ', (byte)'~') < 0:
                return Text(Encoding.ASCII.GetString(payload));
            case 4:
                return Word(BitConverter.ToInt32(payload));
            case 8 or 12 or 16:
                return $"[{string.Join(", ", MemoryMarshal.Cast<byte, int>(payload).ToArray().Select(Word))}]";
            default:
                string more = payload.Length > ShownBytes ? "…" : "";
                return $"{length} bytes {Convert.ToHexString(payload[..Math.Min(payload.Length, ShownBytes)])}{more}";
        }
    }

    /// <summary>
    /// The int 1065353216 is above LikelyNumber and shows as the float 1, while -1 stays -1.
    /// Widening to long keeps Math.Abs from throwing on int.MinValue.
    /// </summary>
    private static string Word(int word) =>
        Math.Abs((long)word) < LikelyNumber ? Text(word) : Text(BitConverter.Int32BitsToSingle(word));

    private static Type? ElementOf(Type? type) =>
        type is { IsArray: true } ? type.GetElementType()
        : type is { IsGenericType: true } && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    private static string Text(object? value)
    {
        switch (value)
        {
            case null:
                return "null";
            // Must precede IEnumerable, as a string is also a sequence of chars and would print as
            // a row of them.
            case string text:
                return $"\"{text.Replace("\n", "\\n")}\"";
            case IEnumerable values:
                return Row(values);
            default:
                return Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        }
    }

    private static string Row(IEnumerable values)
    {
        var row = new StringBuilder("[");
        int count = 0;
        foreach (object? value in values)
        {
            if (count < ShownElements) row.Append(count == 0 ? "" : ", ").Append(Text(value));
            count++;
        }

        if (count > ShownElements) row.Append(CultureInfo.InvariantCulture, $", … {count} in all");
        return row.Append(']').ToString();
    }
}
