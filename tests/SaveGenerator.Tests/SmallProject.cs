/*
 * Compiles a few lines of source in memory, runs the generator on them and, for SavedFields, loads
 * the result into the test process. Compile, Parse and Generator are the parts; Mistakes and
 * SavedFields put them together. All syntax trees of a compilation must share one language
 * version, so Parse and Generator both use Latest.
 */
using System.Reflection;
using FastSerializer;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace SaveGenerator.Tests;

/// <summary>A project of a few lines, built on the game with the generator at work.</summary>
internal static class SmallProject
{
    private const string Usings = """
        global using System;
        global using System.Collections.Generic;
        global using Platform;
        global using Object = Platform.Object;
        """;

    /// <summary>
    /// The runtime lists here the assemblies the test process may load, which takes in the
    /// framework and the game beside it.
    /// </summary>
    private static readonly MetadataReference[] References =
        ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
        .Select(file => (MetadataReference)MetadataReference.CreateFromFile(file))
        .ToArray();

    /// <summary>
    /// Gives each compilation an assembly name of its own; the count is interlocked because test
    /// classes may run in parallel.
    /// </summary>
    private static int s_count;

    public static CSharpCompilation Compile(string source) => CSharpCompilation.Create(
        $"Small{Interlocked.Increment(ref s_count)}",
        [Parse(Usings, "Usings.cs"), Parse(source, "Source.cs")],
        References,
        new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true, nullableContextOptions: NullableContextOptions.Enable));

    public static SyntaxTree Parse(string source, string file) =>
        CSharpSyntaxTree.ParseText(source, new CSharpParseOptions(LanguageVersion.Latest), file);

    public static GeneratorDriver Generator() => CSharpGeneratorDriver.Create(
        [new SaveCodeGenerator().AsSourceGenerator()], parseOptions: new CSharpParseOptions(LanguageVersion.Latest));

    /// <summary>What the generator has to say about the source.</summary>
    public static IReadOnlyList<Diagnostic> Mistakes(string source)
    {
        Generator().RunGeneratorsAndUpdateCompilation(Compile(source), out _, out var mistakes);
        return mistakes;
    }

    /// <summary>The table of saved fields of the built project, without the positions.</summary>
    public static string[] SavedFields(string source)
    {
        Generator().RunGeneratorsAndUpdateCompilation(Compile(source), out Compilation whole, out _);
        Assert.Empty(whole.GetDiagnostics().Where(found => found.Severity == DiagnosticSeverity.Error));

        using var file = new MemoryStream();
        Assert.True(whole.Emit(file).Success);
        // Any public type will do, as it only leads to the module; a source without one fails
        // here.
        Type known = Assembly.Load(file.ToArray()).GetTypes().First(type => type.IsPublic);
        // Loading an assembly does not yet run its module initializers, so they are run before the
        // table is read.
        System.Runtime.CompilerServices.RuntimeHelpers.RunModuleConstructor(known.Module.ModuleHandle);
        return SavedFieldTable.LinesOfProject(known)
            .Select(line => line.Split('\t'))
            .Select(line => $"{line[0]}.{line[2]} {line[3]} {line[4]}")
            .ToArray();
    }
}
