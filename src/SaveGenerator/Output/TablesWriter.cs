/*
 * Builds the source of one class that answers questions about a type by its index in the given
 * list. That index is the sole link between the tables: the rows of numbers hold one entry for
 * each type, and the switches use the same positions as case labels, so they must be written from
 * one list in one order. Write lays out the class, WriteNumbers prints a row, and WriteLookup
 * turns a function into switches, where null means that the type has no answer.
 */
using System.Globalization;
using Microsoft.CodeAnalysis.Text;
using SaveGenerator.Model;
using SaveGenerator.Rules;

namespace SaveGenerator.Output;

/// <summary>
/// Writes the tables that find a type by its id or name, create it and register its pair. Naming a type makes the
/// runtime load it, and there are many hundreds: the answers stand in small methods, compiled when first asked.
/// </summary>
internal static class TablesWriter
{
    /// <summary>
    /// The same number groups the entries here and divides the index in the printed code. Index 35
    /// gives 35 / 16 = 2, so TypeAt asks TypeAt2, which covers 32 to 47.
    /// </summary>
    private const int BlockSize = 16;

    public static SourceText Write(IReadOnlyList<TypeEntry> types, string nameSpace)
    {
        var code = new CodeText(nameSpace);
        using (code.Open("internal sealed class GeneratedTables : global::FastSerializer.GeneratedCode"))
        {
            code.Line("[global::System.Runtime.CompilerServices.ModuleInitializer]");
            code.Line("internal static void Install() => Add(new GeneratedTables());");

            WriteNumbers(code, "TypeIds", types.Select(type => type.Id));
            // Hashes each name as if its type lay in the core module, whatever module it belongs
            // to.
            WriteNumbers(code, "StrayIds", types.Select(type => NameHash.Int64(Modules.Core + type.FullName)));
            WriteNumbers(code, "NameKeys", types.Select(type => type.NameKey));

            WriteLookup(code, types, "global::System.Type", "TypeAt", type => $"typeof({type.CodeName})");
            WriteLookup(code, types, "object", "CreateAt", type => type.CanBeCreated ? $"new {type.CodeName}()" : null);
            WriteLookup(code, types, "bool", "RegisterAt", Registration);
            WriteLookup(code, types, "global::System.ReadOnlySpan<byte>", "FieldsAt",
                type => type.HasFields ? $"{Names.PairClass}.FieldsOf_{type.SafeName}" : null);
            WriteLookup(code, types, "global::FastSerializer.CallableMethod[]", "MethodsAt",
                type => type.HasMethods ? $"{Names.PairClass}.MethodsOf_{type.SafeName}()" : null);
        }

        return code.ToSource();
    }

    private static string? Registration(TypeEntry type)
    {
        string pairs = Names.PairClass;
        // Types with another pair shape get no case, so RegisterAt answers false for them.
        return type.Pair == PairShape.Object
            ? $"Register({pairs}.SerializerFor_{type.SafeName}, {pairs}.DeserializerFor_{type.SafeName}, typeof({type.CodeName}))"
            : null;
    }

    private static void WriteNumbers(CodeText code, string name, IEnumerable<long> numbers)
    {
        code.Line();
        code.Line($"public override global::System.ReadOnlySpan<long> {name} =>");
        code.Line("[");
        // The invariant culture keeps the minus sign one that C# can parse, whatever the culture
        // of the build machine.
        foreach (long number in numbers)
            code.Line($"    {(number == long.MinValue ? "long.MinValue" : number.ToString(CultureInfo.InvariantCulture))},");
        code.Line("];");
    }

    /// <summary>A method that answers for the type at an index, in two steps; the default where there is no answer.</summary>
    private static void WriteLookup(
        CodeText code, IReadOnlyList<TypeEntry> types, string result, string name, Func<TypeEntry, string?> answer)
    {
        // Indexes are taken before the filter, so types without an answer leave gaps and do not
        // shift the others. The array keeps the groups for both loops below, so the function runs
        // once for each type.
        var blocks = types
            .Select((type, index) => (Index: index, Answer: answer(type)))
            .Where(entry => entry.Answer is not null)
            .GroupBy(entry => entry.Index / BlockSize)
            .ToArray();

        code.Line();
        using (code.Open($"public override {result} {name}(int index)"))
        using (code.Open($"switch (index / {BlockSize})"))
        {
            foreach (var block in blocks)
                code.Line($"case {block.Key}: return {name}{block.Key}(index);");
            code.Line("default: return default;");
        }

        foreach (var block in blocks)
        {
            code.Line();
            using (code.Open($"private static {result} {name}{block.Key}(int index)"))
            using (code.Open("switch (index)"))
            {
                foreach (var entry in block)
                    code.Line($"case {entry.Index}: return {entry.Answer};");
                code.Line("default: return default;");
            }
        }
    }
}
