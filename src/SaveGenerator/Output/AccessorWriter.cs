/*
 * Generates a file-local helper class for each type that declares fields out of direct reach, with
 * one extern method per field that returns a ref to it. Write emits these helpers, and Call spells
 * the expression that uses one. Both build the class and method names in the same way and must
 * change together. Since the result is a ref, the text from Call can be read or assigned to.
 */
using SaveGenerator.Model;
using SaveGenerator.Rules;

namespace SaveGenerator.Output;

/// <summary>Writes compile-time accessors for private and read-only fields: direct access, no look-up by name.</summary>
internal static class AccessorWriter
{
    private const string Mark = "global::System.Runtime.CompilerServices.UnsafeAccessor";

    /// <summary>One helper class per declaring class, seen by the file of this type alone.</summary>
    public static void Write(CodeText code, IEnumerable<FieldModel> fields)
    {
        // Inherited fields may have other owners, and the runtime looks for a field only in the
        // exact type of the first parameter.
        foreach (var owner in fields.Where(field => field.Accessor is not null).GroupBy(field => field.Accessor!.OwnerSafeName))
        {
            FieldAccessor first = owner.First().Accessor!;
            code.Line();
            using var helper = code.Open($"file static class {ClassName(first)}{first.TypeParameters}{first.Constraints}");
            foreach (FieldModel field in owner)
            {
                FieldAccessor accessor = field.Accessor!;
                // The runtime wants a struct by ref; Call adds the same word to the argument.
                string instance = (accessor.OwnerIsStruct ? "ref " : "") + accessor.Owner;
                code.Line($"[{Mark}({Mark}Kind.Field, Name = \"{field.Name}\")]");
                code.Line($"public static extern ref {accessor.FieldType} {Symbols.Identifier(field.Name)}({instance} instance);");
            }
        }
    }

    public static string Call(FieldAccessor accessor, string field, string instance) =>
        $"{ClassName(accessor)}{accessor.TypeArguments}.{Symbols.Identifier(field)}({(accessor.OwnerIsStruct ? "ref " : "")}{instance})";

    private static string ClassName(FieldAccessor accessor) => "FieldsIn_" + accessor.OwnerSafeName;
}
