using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using SaveGenerator.Model;
using SaveGenerator.Output;
using SaveGenerator.Rules;

namespace SaveGenerator;

/// <summary>
/// Writes the code that saves the game: a writer and a reader for every saved type, the tables that find types by
/// their saved ids, and the methods that stored listeners can call by name.
/// </summary>
[Generator(LanguageNames.CSharp)]
public sealed class SaveCodeGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // Where the compiler found the sources. What the build tells of its folder ends at a # or a semicolon and goes through links,
        // so types would have other numbers there, and players who move the game would lose their rooms.
        IncrementalValueProvider<string> projectFolder = context.CompilationProvider.Select(static (compilation, _) =>
            (compilation.Options.SourceReferenceResolver as SourceFileResolver)?.BaseDirectory ?? "");

        // Null until the project knows the save code at all.
        IncrementalValueProvider<string?> nameSpace = context.CompilationProvider.Select(static (compilation, _) =>
            PairClasses.Exist(compilation.Assembly) ? PairClasses.NamespaceOf(compilation.Assembly) : null);

        var declared = context.SyntaxProvider
            .CreateSyntaxProvider(
                static (node, _) => node is BaseTypeDeclarationSyntax or DelegateDeclarationSyntax,
                static (found, stop) => Read(found, stop))
            .Where(static found => found.Type is not null);

        IncrementalValuesProvider<TypeModel> types = declared
            .Select(static (found, _) => found.Type!)
            .Combine(projectFolder)
            .Select(static (pair, _) => WithModule(pair.Left, pair.Right));

        IncrementalValuesProvider<TypeModel> layer = context.CompilationProvider.SelectMany(static (compilation, _) =>
            LayerTypes.Of(compilation).Select(type => WithModule(type, "")));

        IncrementalValueProvider<EquatableArray<TypeEntry>> entries = Entries(types).Combine(Entries(layer))
            .Select(static (all, _) => new EquatableArray<TypeEntry>(
                all.Left.Concat(all.Right).OrderBy(entry => entry.FullName, StringComparer.Ordinal)));
        IncrementalValueProvider<EquatableArray<string>> twins = entries
            .Select(static (all, _) => new EquatableArray<string>(EqualTypes.Later(all)));

        IncrementalValueProvider<(string? Space, EquatableArray<string> Twins)> rest = nameSpace.Combine(twins);
        context.RegisterSourceOutput(types.Combine(rest), static (output, pair) => WriteType(output, pair.Left, pair.Right));
        context.RegisterSourceOutput(layer.Combine(rest), static (output, pair) => WriteType(output, pair.Left, pair.Right));
        context.RegisterSourceOutput(entries.Combine(rest), static (output, pair) =>
        {
            TypeEntry[] written = pair.Left.Where(entry => !pair.Right.Twins.Contains(entry.FullName)).ToArray();
            if (pair.Right.Space is { } space && written.Length > 0)
                output.AddSource("GeneratedTables.g.cs", TablesWriter.Write(written, space));
        });

        // Kept apart from the code: places move with every line typed above them.
        var places = declared.Select(static (found, _) => (found.Type!.Entry.FullName, found.Place)).Collect();
        context.RegisterSourceOutput(entries.Combine(places), static (output, pair) =>
        {
            foreach (Mistake mistake in EqualTypes.Find(pair.Left, pair.Right))
                output.ReportDiagnostic(mistake.ToDiagnostic());
        });
    }

    private static (TypeModel? Type, Place Place) Read(GeneratorSyntaxContext found, CancellationToken stop)
    {
        if (found.SemanticModel.GetDeclaredSymbol(found.Node, stop) is not INamedTypeSymbol type
            || !PairClasses.Exist(type.ContainingAssembly))
            return default;

        // A type in several parts is read once, at its first part.
        SyntaxReference first = type.DeclaringSyntaxReferences[0];
        bool isFirst = first.SyntaxTree == found.Node.SyntaxTree && first.Span == found.Node.Span;
        return isFirst ? (TypeModels.Of(type), Place.Of(type)) : default;
    }

    private static TypeModel WithModule(TypeModel type, string projectFolder) => type.Entry.Module.Length > 0
        ? type
        : type with { Entry = type.Entry with { Module = Modules.Of(type.Entry.SourceFile, projectFolder) } };

    private static IncrementalValueProvider<EquatableArray<TypeEntry>> Entries(IncrementalValuesProvider<TypeModel> types) =>
        types.Select(static (type, _) => type.Entry)
            .Where(static entry => entry.IsPublic)
            .Collect()
            .Select(static (entries, _) => new EquatableArray<TypeEntry>(entries));

    private static void WriteType(SourceProductionContext output, TypeModel type, (string? Space, EquatableArray<string> Twins) rest)
    {
        foreach (Mistake mistake in type.Mistakes)
            output.ReportDiagnostic(mistake.ToDiagnostic());

        bool isEmpty = type.Entry is { Pair: PairShape.None, HasMethods: false };
        if (rest.Space is { } space && !isEmpty && !rest.Twins.Contains(type.Entry.FullName))
            output.AddSource(type.Entry.FileName, TypeWriter.Write(type, space));
    }
}
