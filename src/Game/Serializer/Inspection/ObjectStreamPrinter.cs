using System.Collections;
using System.Globalization;
using System.Text;

namespace FastSerializer;

/// <summary>Prints the records of one object stream, each with its fields.</summary>
internal sealed class ObjectStreamPrinter(SerializationReader reader, TextWriter output)
{
    private const int ShownElements = 20;
    private const int ShownBytes = 32;

    private readonly List<Record> _records = [];
    private readonly Dictionary<int, string> _titles = [];
    private readonly Dictionary<Type, Dictionary<int, SavedFieldName>> _names = [];

    /// <summary>Prints the stream that starts at the reader's position.</summary>
    public void Print()
    {
        int count = reader.ReadInt();
        output.WriteLine($"Counted objects: {count}");
        FindRecords();
        for (int i = 0; i < _records.Count; i++)
        {
            if (i == count) output.WriteLine("Sent here later:");
            PrintRecord(_records[i]);
        }
    }

    private void FindRecords()
    {
        SerializationMappings.Initialize();
        while (reader.InObject(reader.Length))
        {
            int identifier = reader.ReadInt();
            long typeId = reader.ReadLong();
            int end = reader.GetEndOfObject();
            var record = new Record(identifier, typeId, SerializationMappings.GetObjectDeserializer(typeId), reader.GetPosition(), end);
            _records.Add(record);
            _titles.TryAdd(identifier, TitleOf(record));
            reader.SetPosition(end);
        }
    }

    private string TitleOf(Record record)
    {
        if (record.Data is not { } data) return $"unknown type {record.TypeId}";

        string header = data.InstanceProvider.DescribeHeader(reader, out _);
        return header.Length == 0 ? data.Type.Name : $"{data.Type.Name} {header}";
    }

    private void PrintRecord(Record record)
    {
        if (record.Identifier == 0)
        {
            output.WriteLine("(removed)");
            return;
        }

        output.WriteLine($"#{record.Identifier} {_titles[record.Identifier]}");
        if (record.Data is not { } data) return;

        reader.SetPosition(record.Start);
        data.InstanceProvider.DescribeHeader(reader, out bool hasFields);
        if (!hasFields) return;

        try
        {
            PrintFields(NamesOf(data), record.End, "    ");
        }
        catch (DamagedDataException error)
        {
            output.WriteLine($"    damaged from here on: {error.Message}");
        }
    }

    private void PrintFields(Dictionary<int, SavedFieldName> names, int end, string indent)
    {
        while (reader.InObject(end))
        {
            int key = reader.ReadInt();
            int next = reader.GetEndOfField(end);
            if (!names.TryGetValue(key, out SavedFieldName field)) field = new SavedFieldName($"[{key:X8}]", null);

            output.Write($"{indent}{field.Name}: ");
            PrintValue(field.Type, next, indent + "    ");
            reader.SetPosition(next);
        }
    }

    private void PrintValue(Type? type, int end, string indent)
    {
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
            output.WriteLine(Reference(reader.ReadIntField()));
        }
        else if (element is not null && element.IsAssignableTo(typeof(Object)))
        {
            output.WriteLine($"[{string.Join(", ", (reader.ReadIntArrayField() ?? []).Select(Reference))}]");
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
        if (data.DeserializeDelegate?.Target is SavedKind kind) return kind.Fields.ToDictionary(static field => field.Tag, static field => field.Field);

        Dictionary<int, SavedFieldName> names = NamesOf(data.Type);
        return names.Count == 0 && data.DeserializeDelegate?.Method.DeclaringType is { } pairs ? SavedFieldNames.OfTags(pairs) : names;
    }

    private Dictionary<int, SavedFieldName> NamesOf(Type type)
    {
        if (!_names.TryGetValue(type, out Dictionary<int, SavedFieldName>? names))
        {
            names = SavedFieldNames.Of(type);
            _names.Add(type, names);
        }

        return names;
    }

    private string Reference(int identifier) =>
        identifier == 0 ? "none" : $"#{identifier} {_titles.GetValueOrDefault(identifier, "(not in this file)")}";

    /// <summary>Shows a payload of unknown kind as what its length suggests.</summary>
    private string Guess(int end)
    {
        int length = reader.ReadInt();
        ReadOnlySpan<byte> payload = reader.GetBuffer().AsSpan(reader.GetPosition(), end - reader.GetPosition());
        switch (length)
        {
            case -1:
                return "null";
            case 1:
                return Text(payload[0]);
            case 4 when Math.Abs((long)BitConverter.ToInt32(payload)) < 1 << 22:
                return Text(BitConverter.ToInt32(payload));
            case 4 or 8 or 12 or 16:
                return Text(payload.ToArray().Chunk(sizeof(float)).Select(word => BitConverter.ToSingle(word)));
            default:
                string more = payload.Length > ShownBytes ? "…" : "";
                return $"{length} bytes {Convert.ToHexString(payload[..Math.Min(payload.Length, ShownBytes)])}{more}";
        }
    }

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

    private readonly record struct Record(int Identifier, long TypeId, SerializationMappings.DeserializeData? Data, int Start, int End);
}
