using System.Text;

namespace FastSerializer;

/// <summary>
/// The saved fields of all types as text, one line a field: full type name, position from 1, field name, key as eight
/// hexadecimal digits and kind, separated by tabs. A kind that ends in "+" joined the record after it was frozen.
/// </summary>
public static class SavedFieldTable
{
    /// <summary>The lines of the game's own types, in order of their names.</summary>
    public static IEnumerable<string> Lines() => LinesOf(typeof(SavedFieldTable));

    /// <summary>The lines of all types of the project that declares a type.</summary>
    public static IEnumerable<string> LinesOf(Type anyOfProject)
    {
        foreach (GeneratedCode code in GeneratedCode.All.Where(code => code.GetType().Assembly == anyOfProject.Assembly))
        {
            for (int i = 0; i < code.TypeIds.Length; i++)
            {
                foreach (string line in Encoding.UTF8.GetString(code.FieldsAt(i)).Split('\n', StringSplitOptions.RemoveEmptyEntries))
                {
                    yield return line;
                }
            }
        }
    }
}
