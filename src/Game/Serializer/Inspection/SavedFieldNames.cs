using System.Globalization;
using System.Reflection;

namespace FastSerializer;

/// <summary>A saved field as a reader of files wants to see it.</summary>
/// <param name="Name">The name it has in the code.</param>
/// <param name="Type">What it holds; null when that is not known.</param>
internal readonly record struct SavedFieldName(string Name, Type? Type);

/// <summary>Finds out which field of a type a key stands for. Only tools ask, so looking at the code itself is fine.</summary>
internal static class SavedFieldNames
{
    private const BindingFlags OwnFields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Key to field, for a type with a generated pair.</summary>
    public static Dictionary<int, SavedFieldName> Of(Type type)
    {
        var names = new Dictionary<int, SavedFieldName>();
        foreach (string line in SavedFieldTable.LinesOfType(type))
        {
            string[] columns = line.Split('\t');
            int key = int.Parse(columns[3], NumberStyles.HexNumber, CultureInfo.InvariantCulture);
            names[key] = new SavedFieldName(columns[2], FindField(type, columns[2])?.FieldType);
        }

        return names;
    }

    /// <summary>Tag to name, for a kind whose pair is written by hand: its class names each tag by a constant.</summary>
    public static Dictionary<int, SavedFieldName> OfTags(Type pairs) =>
        pairs.GetFields(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public)
            .Where(field => field.IsLiteral && field.FieldType == typeof(int))
            .DistinctBy(field => field.GetRawConstantValue())
            .ToDictionary(field => (int)field.GetRawConstantValue()!, field => new SavedFieldName(field.Name, null));

    private static FieldInfo? FindField(Type type, string name)
    {
        for (Type? at = type; at is not null; at = at.BaseType)
        {
            if (at.GetField(name, OwnFields) is { } field) return field;
        }

        return null;
    }
}
