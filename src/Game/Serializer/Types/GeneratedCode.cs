using static FastSerializer.SerializationMappings;

namespace FastSerializer;

/// <summary>
/// What the save generator found out about the types of one project. The game has one, and so has every project on
/// top of it with saved types of its own. Types go by their place in the tables; an answer is made when it is asked
/// for, since touching every type at the start would cost more than the rest of it.
/// </summary>
public abstract class GeneratedCode
{
    private static volatile GeneratedCode[] s_all = [];

    private readonly Lazy<Dictionary<long, int>> _byId;
    private readonly Lazy<Dictionary<long, int>> _byStrayId;
    private readonly Lazy<Dictionary<long, int>> _byName;

    protected GeneratedCode()
    {
        _byId = new(() => PlacesOf(TypeIds));
        _byStrayId = new(() => PlacesOf(StrayIds));
        _byName = new(() => PlacesOf(NameKeys));
    }

    public static IReadOnlyList<GeneratedCode> All => s_all;

    /// <summary>The numbers that stand for the types in saves.</summary>
    public abstract ReadOnlySpan<long> TypeIds { get; }

    /// <summary>
    /// The numbers that they have in some older rooms: a game that had been built in a folder with a # in its name filed all types
    /// under one module.
    /// </summary>
    public abstract ReadOnlySpan<long> StrayIds { get; }

    /// <summary>The hashes of the full names in lower case.</summary>
    public abstract ReadOnlySpan<long> NameKeys { get; }

    public abstract Type? TypeAt(int index);

    /// <summary>A new object of the type, or null when the type has no public constructor without parameters.</summary>
    public abstract object? CreateAt(int index);

    /// <summary>Registers the writer and reader of a component or data asset; false for any other type.</summary>
    public abstract bool RegisterAt(int index);

    /// <summary>The lines of the table of saved fields, in UTF-8.</summary>
    public abstract ReadOnlySpan<byte> FieldsAt(int index);

    /// <summary>The methods that stored listeners may call, without those of the base type.</summary>
    public abstract CallableMethod[]? MethodsAt(int index);

    /// <summary>The type's place, or -1.</summary>
    public int IndexOfId(long typeId) =>
        _byId.Value.TryGetValue(typeId, out int index) ? index : _byStrayId.Value.GetValueOrDefault(typeId, -1);

    /// <summary>The place of the type with that full name, in any case, or -1.</summary>
    public int IndexOfName(string fullName) =>
        _byName.Value.GetValueOrDefault(fullName.ToLowerInvariant().GetInt64Hash(), -1);

    /// <summary>Generated code enters itself when its project is loaded.</summary>
    protected static void Add(GeneratedCode code) => s_all = [.. s_all, code];

    protected static bool Register(ObjectSerializeDelegate write, ObjectDeserializeDelegate read, Type type)
    {
        SerializationMappings.Add(write, read, type);
        return true;
    }

    private static Dictionary<long, int> PlacesOf(ReadOnlySpan<long> numbers)
    {
        var places = new Dictionary<long, int>(numbers.Length);
        for (int i = 0; i < numbers.Length; i++) places.Add(numbers[i], i);
        return places;
    }
}
