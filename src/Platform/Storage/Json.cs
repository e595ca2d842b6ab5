using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Platform;

/// <summary>
/// Plain records as JSON: their public fields, in declared order, base classes first. Fields marked as not saved stay out;
/// others marked as saved come in. Records may hold numbers, texts, enums (as numbers), other records, arrays and lists.
/// </summary>
public static class Json
{
    /// <summary>Records that hold each other end here.</summary>
    private const int DeepestRecord = 10;

    private static readonly ConcurrentDictionary<Type, FieldInfo[]> s_fields = new();

    /// <summary>How a person would like to read it.</summary>
    internal static JsonSerializerOptions Indented { get; } = new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>A missing text is written as an empty one, a missing record as a new one, a missing list as an empty one.</summary>
    public static string Write(object record, bool indented = false)
    {
        using var stream = new MemoryStream();
        using (var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = indented, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            Write(writer, record, record.GetType(), depth: 0);
        }

        return Encoding.UTF8.GetString(stream.GetBuffer(), 0, (int)stream.Length);
    }

    /// <exception cref="JsonException">The text is no JSON, or holds something else than what was asked for.</exception>
    public static T Read<T>(string text)
    {
        using var json = JsonDocument.Parse(text);
        return Read(json.RootElement, typeof(T), null, depth: 0) is T value ? value : throw new JsonException($"This is no {typeof(T).Name}.");
    }

    /// <summary>Changes the members that the text has, and leaves the others as they are.</summary>
    /// <exception cref="JsonException">The text is no JSON object; the record is unchanged.</exception>
    public static void ReadInto(string text, object record)
    {
        using var json = JsonDocument.Parse(text);
        if (json.RootElement.ValueKind != JsonValueKind.Object) throw new JsonException("A record starts with a brace.");

        Read(json.RootElement, record.GetType(), record, depth: 0);
    }

    private static void Write(Utf8JsonWriter writer, object? value, Type type, int depth)
    {
        if (type == typeof(string))
        {
            writer.WriteStringValue((string?)value ?? "");
        }
        else if (type.IsEnum)
        {
            JsonSerializer.Serialize(writer, Convert.ChangeType(value, Enum.GetUnderlyingType(type)));
        }
        else if (type.IsPrimitive)
        {
            // JSON has no word for the others.
            var isNumber = value switch { float f => float.IsFinite(f), double d => double.IsFinite(d), _ => true };
            JsonSerializer.Serialize(writer, isNumber ? value : 0, isNumber ? type : typeof(int));
        }
        else if (MemberKinds.ElementOf(type) is { } element)
        {
            writer.WriteStartArray();
            foreach (var item in (IEnumerable?)value ?? Array.Empty<object>()) Write(writer, item, element, depth + 1);
            writer.WriteEndArray();
        }
        else
        {
            WriteRecord(writer, value ?? Activator.CreateInstance(type)!, type, depth);
        }
    }

    private static void WriteRecord(Utf8JsonWriter writer, object record, Type type, int depth)
    {
        StoreHooks.Before(record);
        writer.WriteStartObject();
        foreach (var field in FieldsOf(type))
        {
            if (depth >= DeepestRecord && IsRecord(field.FieldType)) continue;

            writer.WritePropertyName(field.Name);
            Write(writer, field.GetValue(record), field.FieldType, depth + 1);
        }

        writer.WriteEndObject();
    }

    /// <summary>What the JSON says, or what was there before when it says nothing of that kind.</summary>
    private static object? Read(JsonElement json, Type type, object? present, int depth)
    {
        if (type == typeof(string)) return json.ValueKind switch { JsonValueKind.String => json.GetString(), JsonValueKind.Null => "", _ => present };
        if (type.IsEnum) return Read(json, Enum.GetUnderlyingType(type), null, depth) is { } number ? Enum.ToObject(type, number) : present;
        if (type.IsPrimitive) return ReadPrimitive(json, type) ?? present;
        if (MemberKinds.ElementOf(type) is { } element) return json.ValueKind == JsonValueKind.Array ? ReadList(json, type, element, depth) : present;
        if (json.ValueKind != JsonValueKind.Object || depth > DeepestRecord) return present;

        var record = present ?? Activator.CreateInstance(type)!;
        foreach (var field in FieldsOf(type))
        {
            if (json.TryGetProperty(field.Name, out var member)) field.SetValue(record, Read(member, field.FieldType, field.GetValue(record), depth + 1));
        }

        StoreHooks.After(record);
        return record;
    }

    private static object? ReadPrimitive(JsonElement json, Type type)
    {
        // Asked first: a text from outside can hold thousands of wrong kinds, and an exception for each would stop the game.
        var isItsKind = json.ValueKind switch
        {
            JsonValueKind.True or JsonValueKind.False => type == typeof(bool),
            JsonValueKind.String => type == typeof(char),
            var kind => kind == JsonValueKind.Number && type != typeof(bool),
        };
        try
        {
            return isItsKind ? json.Deserialize(type) : null;
        }
        catch (JsonException)
        {
            return null; // A number that does not fit.
        }
    }

    private static object ReadList(JsonElement json, Type type, Type element, int depth)
    {
        var array = Array.CreateInstance(element, json.GetArrayLength());
        var index = 0;
        foreach (var item in json.EnumerateArray()) array.SetValue(Read(item, element, null, depth + 1), index++);
        return type.IsArray ? array : Activator.CreateInstance(type, array)!;
    }

    private static bool IsRecord(Type type) => !type.IsPrimitive && !type.IsEnum && type != typeof(string);

    private static FieldInfo[] FieldsOf(Type type) => s_fields.GetOrAdd(type, static type =>
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var line = new Stack<Type>();
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType) line.Push(at);
        return [.. line.SelectMany(at => at.GetFields(own).Where(IsKept).OrderBy(field => field.MetadataToken))];
    });

    private static bool IsKept(FieldInfo field) =>
        (field.IsPublic ? !field.IsDefined(typeof(NonSerializedAttribute)) && !field.IsDefined(typeof(NotSavedAttribute)) : field.IsDefined(typeof(SavedAttribute))) &&
        !field.IsInitOnly &&
        CanBeWritten(field.FieldType);

    private static bool CanBeWritten(Type type) =>
        MemberKinds.ElementOf(type) is { } element
            ? CanBeWritten(element)
            : !typeof(Object).IsAssignableFrom(type) && !typeof(Delegate).IsAssignableFrom(type) && type is { IsAbstract: false, IsInterface: false, IsPointer: false } && type != typeof(object);
}
