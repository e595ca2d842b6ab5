namespace FastSerializer;

/// <summary>
/// Finds the public types of the game and its layer by name and creates objects of them, without a look at the
/// assemblies. Their saved numbers are the business of <see cref="TypeExtensions"/>.
/// </summary>
public static class TypeTable
{
    /// <summary>The type with that full name, in any case; nested types follow a "+".</summary>
    public static Type? FromName(string fullName) => FindName(fullName) is { } place ? place.Code.TypeAt(place.Index) : null;

    /// <summary>A new object of the type, or null when there is no such type or it cannot be created from nothing.</summary>
    public static object? Create(string fullName) => FindName(fullName) is { } place ? place.Code.CreateAt(place.Index) : null;

    /// <summary>The same for a type by its saved number.</summary>
    public static object? Create(long typeId) => FindId(typeId) is { } place ? place.Code.CreateAt(place.Index) : null;

    internal static Place? Find(Type type)
    {
        if (type.FullName is not { } name) return null;

        foreach (GeneratedCode code in GeneratedCode.All)
        {
            int index = code.IndexOfName(name);
            // Types of other projects may have the same name.
            if (index >= 0 && code.TypeAt(index) == type) return new Place(code, index);
        }

        return null;
    }

    internal static Place? FindId(long typeId) => Find(typeId, static (code, id) => code.IndexOfId(id));

    private static Place? FindName(string fullName) => Find(fullName, static (code, name) => code.IndexOfName(name));

    private static Place? Find<T>(T key, Func<GeneratedCode, T, int> search)
    {
        foreach (GeneratedCode code in GeneratedCode.All)
        {
            int index = search(code, key);
            if (index >= 0) return new Place(code, index);
        }

        return null;
    }

    internal readonly record struct Place(GeneratedCode Code, int Index);
}
