using System.Collections.Concurrent;

namespace FastSerializer;

/// <summary>The 64-bit numbers that stand for types in saves.</summary>
public static class TypeExtensions
{
    private static readonly ConcurrentDictionary<Type, long> Ids = new();

    /// <summary>The type's number, or 0 when it has none: only the public types of the game and its layer do.</summary>
    public static long GetTypeID(this Type type) => Ids.GetOrAdd(type, static type =>
        TypeTable.Find(type) is { } place ? place.Code.TypeIds[place.Index] : 0);

    /// <summary>The type of that number, or null.</summary>
    public static Type? GetTypeFromID(this long typeID) =>
        TypeTable.FindId(typeID) is { } place ? place.Code.TypeAt(place.Index) : null;

    /// <summary>The number of a type, given the module it is filed under and its full name ("+" before nested names).</summary>
    public static long HashType(string module, string fullName) =>
        (module.Replace("\\", "").Replace(".", "") + fullName).GetInt64Hash();
}
