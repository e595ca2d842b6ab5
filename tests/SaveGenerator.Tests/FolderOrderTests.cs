/*
 * Parses the game's sources, finds the folder row of each file and reports names whose symbol is
 * declared only in later rows. A first pass notes, for each type or extension method, the last row
 * that declares it; the second asks the semantic model only about names where that row lies after
 * the user's. The breaches are gathered and shown together at the end, while a file outside the
 * order fails at once in RowOf.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace SaveGenerator.Tests;

/// <summary>The game is one project, so that the generator sees all of it. No compiler keeps its folders apart, then: this does.</summary>
public sealed class FolderOrderTests
{
    /// <summary>Each may use those of its own row and above.</summary>
    private static readonly string[][] s_order =
    [
        ["Serializer"],
        ["Framework/Utility"],
        ["Framework/Core", "Framework/Interaction"],
        ["Framework/Logic"],
        ["Framework/Lighting"],
        ["Extensions/Characters"],
        ["Extensions/Items"],
        ["Ui"],
        ["Services"],
        ["Content/Common"],
        ["Content/Zorvi1"],
        ["Content/Zorvi2"],
        ["Content/Zorvi3"],
        ["GameSetup.cs"],
    ];

    [Fact]
    public void A_folder_of_the_game_uses_only_those_before_it()
    {
        var (files, stop) = (ReadGame(), TestContext.Current.CancellationToken);
        var game = SmallProject.Compile("global using System.Linq;").AddSyntaxTrees(files);
        // The highest row counts when a name is declared twice: with one in Framework/Utility and
        // one in Ui, a use in Framework/Logic must still be looked into.
        var lastRowOf = files.SelectMany(file => NamesGivenIn(file).Select(name => (Name: name, Row: RowOf(file))))
            .GroupBy(static given => given.Name)
            .ToDictionary(static same => same.Key, static same => same.Max(static given => given.Row));

        var breaches = new List<string>();
        foreach (var file in files)
        {
            var (row, meanings) = (RowOf(file), game.GetSemanticModel(file));

            // Asking the compiler takes long, so it is asked only about names that a later folder has.
            foreach (var name in file.GetRoot(stop).DescendantNodes().OfType<SimpleNameSyntax>().Where(name => lastRowOf.GetValueOrDefault(name.Identifier.Text) > row))
            {
                var meant = meanings.GetSymbolInfo(name, stop);
                // When a name does not bind cleanly, its first candidate serves instead.
                // Namespaces belong to no single folder and are passed over.
                if ((meant.Symbol ?? meant.CandidateSymbols.FirstOrDefault()) is not { Kind: not SymbolKind.Namespace } symbol) continue;

                // Symbols from referenced assemblies have no source tree and so no home here.
                var homes = symbol.Locations.Select(static place => place.SourceTree).OfType<SyntaxTree>().ToList();
                // One part of a partial type in an allowed row is enough.
                if (homes.Count > 0 && homes.TrueForAll(home => RowOf(home) > row)) breaches.Add($"{file.FilePath} uses {name} of {homes[0].FilePath}");
            }
        }

        Assert.True(breaches.Count == 0, string.Join('\n', breaches.Distinct()));
    }

    private static List<SyntaxTree> ReadGame()
    {
        // The tests run from a build folder, so the way to the sources leads upwards to the
        // solution file.
        var home = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(home.FullName, "Roomfolk.slnx"))) home = home.Parent!;

        var game = Path.Combine(home.FullName, "src", "Game");
        return
        [
            .. from file in Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories)
            let path = Path.GetRelativePath(game, file).Replace('\\', '/')
            where path.Split('/')[0] is not ("obj" or "bin")
            select SmallProject.Parse(File.ReadAllText(file), path),
        ];
    }

    private static int RowOf(SyntaxTree file)
    {
        // The added slash keeps Framework/Core from matching a folder that only starts so, and
        // lets GameSetup.cs match as a whole file name.
        var row = Array.FindIndex(s_order, folders => folders.Any(folder => $"{file.FilePath}/".StartsWith(folder + "/", StringComparison.Ordinal)));
        Assert.True(row >= 0, $"{file.FilePath} lies in no folder of the order.");
        return row;
    }

    /// <summary>The ways into a file: its types and its extension methods.</summary>
    private static IEnumerable<string> NamesGivenIn(SyntaxTree file) =>
        file.GetRoot().DescendantNodes(static node => node is not (BlockSyntax or ArrowExpressionClauseSyntax)).Select(static node => node switch
        {
            BaseTypeDeclarationSyntax type => type.Identifier.Text,
            DelegateDeclarationSyntax type => type.Identifier.Text,
            MethodDeclarationSyntax method when method.ParameterList.Parameters is [var first, ..] && first.Modifiers.Any(SyntaxKind.ThisKeyword) => method.Identifier.Text,
            _ => null,
        }).OfType<string>();
}
