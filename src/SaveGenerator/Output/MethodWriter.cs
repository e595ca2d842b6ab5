/*
 * Generates two functions for a type: MethodsOf_ returns a table with one entry per callable
 * method, and CallOf_ runs the method of a given number. Each entry carries the signature, the
 * shared CallOf_ function and its index in type.Methods. Both loops walk that same list, so entry
 * i and case i mean the same method; a filter or another order in just one of them would call the
 * wrong one.
 */
using SaveGenerator.Model;
using SaveGenerator.Rules;

namespace SaveGenerator.Output;

/// <summary>Writes the table of a type's callable methods and the switch that calls them.</summary>
internal static class MethodWriter
{
    private const string Callable = "global::FastSerializer.CallableMethod";

    public static void Write(CodeText code, TypeModel type)
    {
        string name = type.Entry.SafeName;
        code.Line();
        code.Line($"internal static {Callable}[] MethodsOf_{name}() =>");
        code.Line("[");
        for (int i = 0; i < type.Methods.Count; i++)
        {
            MethodModel method = type.Methods[i];
            string parameters = string.Join(", ", method.ParameterTypes.Select(parameter => $"typeof({parameter})"));
            code.Line($"    new(\"{method.Name}\", typeof({method.ReturnType}), [{parameters}], CallOf_{name}, {i}),");
        }

        code.Line("];");
        code.Line();

        using (code.Open($"private static object CallOf_{name}(int method, object target, object[] arguments)"))
        using (code.Open("switch (method)"))
        {
            for (int i = 0; i < type.Methods.Count; i++)
            {
                string call = Call(type.Entry, type.Methods[i]);
                // CallOf_ returns an object, so a call without a result needs its own return null.
                code.Line(type.Methods[i].ReturnsNothing ? $"case {i}: {call}; return null;" : $"case {i}: return {call};");
            }

            code.Line("default: throw new global::System.ArgumentOutOfRangeException(nameof(method));");
        }
    }

    private static string Call(TypeEntry type, MethodModel method)
    {
        // A static member is reached through its type, and target is then ignored.
        string target = method.IsStatic ? type.CodeName : $"(({type.CodeName})target)";
        var arguments = method.ParameterTypes.Select((parameter, i) => $"{Callable}.Argument<{parameter}>(arguments, {i})");
        // C# forbids calling a setter by its method name, so it becomes an assignment; Single
        // throws unless there is exactly one parameter.
        return method.SetProperty is { } property
            ? $"{target}.{Symbols.Identifier(property)} = {arguments.Single()}"
            : $"{target}.{Symbols.Identifier(method.Name)}({string.Join(", ", arguments)})";
    }
}
