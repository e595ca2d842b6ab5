namespace FastSerializer;

/// <summary>
/// The 64-bit numbers that stand for types in saves. The table of the game's and the platform's public types is
/// written by the save generator; it is filled in once, by the first question.
/// </summary>
public static partial class TypeExtensions
{
    private static readonly Lock Gate = new();
    private static readonly Dictionary<Type, long> TypeToId = new(2048);
    private static readonly LongDictionary<Type> IdToType = new(2048);
    private static volatile bool _initialized;

    /// <summary>The type's number, or 0 when it has none: only public classes, structs and enums do.</summary>
    public static long GetTypeID(this Type type)
    {
        Initialize();
        return TypeToId.GetValueOrDefault(type);
    }

    /// <summary>The type of that number, or null.</summary>
    public static Type? GetTypeFromID(this long typeID)
    {
        Initialize();
        return IdToType.TryGetValue(typeID, out Type? type) ? type : null;
    }

    /// <summary>The number of a type, given the module it is filed under and its full name ("+" before nested names).</summary>
    public static long HashType(string module, string fullName) =>
        (module.Replace("\\", "").Replace(".", "") + fullName).GetInt64Hash();

    /// <summary>Enters a type. Besides the generated table only tests have types of their own.</summary>
    internal static void Add(Type type, long id)
    {
        if (IdToType.TryGetValue(id, out Type? other) && other != type)
        {
            throw new InvalidOperationException($"{type} and {other} have the same type id.");
        }

        TypeToId[type] = id;
        IdToType.Insert(id, type);
    }

    /// <summary>Generated: one <see cref="Add"/> per public type.</summary>
    static partial void AddGameTypes();

    private static void Initialize()
    {
        if (_initialized) return;

        lock (Gate)
        {
            if (_initialized) return;

            AddGameTypes();
            _initialized = true;
        }
    }
}
