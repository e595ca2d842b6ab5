using Microsoft.CodeAnalysis.Text;
using SaveGenerator.Model;
using SaveGenerator.Rules;

namespace SaveGenerator.Output;

/// <summary>Writes the file of one type: its writer and reader, its lines in the table of saved fields, its callable methods.</summary>
internal static class TypeWriter
{
    public static SourceText Write(TypeModel type, string nameSpace)
    {
        var code = new CodeText(nameSpace);
        using (code.Open($"public static partial class {Names.PairClass}"))
        {
            if (type.Entry.Pair != PairShape.None)
                PairWriter.Write(code, type);
            if (type.Entry.HasFields)
                WriteFieldTable(code, type);
            if (type.Entry.HasMethods)
                MethodWriter.Write(code, type);
        }

        AccessorWriter.Write(code, type.Fields);
        return code.ToSource();
    }

    /// <summary>The lines that describe the saved fields, ready to print.</summary>
    private static void WriteFieldTable(CodeText code, TypeModel type)
    {
        code.Line();
        code.Line($"internal static global::System.ReadOnlySpan<byte> FieldsOf_{type.Entry.SafeName} =>");
        for (int i = 0; i < type.Fields.Count; i++)
        {
            FieldModel field = type.Fields[i];
            string line = string.Join(@"\t", type.Entry.FullName, i + 1, field.Name, $"{field.Key:X8}",
                field.Kind.Description + (field.JoinedLater ? "+" : ""));
            code.Line($@"    ""{line}\n""u8{(i == type.Fields.Count - 1 ? ";" : " +")}");
        }
    }
}
