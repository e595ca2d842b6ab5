using System.Text;

namespace FastSerializer;

/// <summary>
/// The saved fields of all types as text, one line a field: full type name, position from 1, field name, key as eight
/// hexadecimal digits and kind, separated by tabs. A kind that ends in "+" joined the record after it was frozen.
/// </summary>
public static class SavedFieldTable
{
    /// <summary>The lines of the game's own types, in order of their names.</summary>
    public static IEnumerable<string> Lines() => LinesOfProject(typeof(SavedFieldTable));

    /// <summary>The lines of all types of the project that declares a type.</summary>
    public static IEnumerable<string> LinesOfProject(Type anyOfProject) =>
        from code in GeneratedCode.All
        where code.GetType().Assembly == anyOfProject.Assembly
        from index in Enumerable.Range(0, code.TypeIds.Length)
        from line in LinesAt(code, index)
        select line;

    /// <summary>The lines of one type; none for a type that is not saved.</summary>
    public static IEnumerable<string> LinesOfType(Type type) =>
        TypeTable.Find(type) is { } place ? LinesAt(place.Code, place.Index) : [];

    private static string[] LinesAt(GeneratedCode code, int index) =>
        Encoding.UTF8.GetString(code.FieldsAt(index)).Split('\n', StringSplitOptions.RemoveEmptyEntries);
}
