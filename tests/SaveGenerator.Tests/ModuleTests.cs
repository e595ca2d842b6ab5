using System.Globalization;
using FastSerializer;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace SaveGenerator.Tests;

public sealed class ModuleTests
{
    /// <summary>Players may rename the folder that they have built the game in, and want their rooms back.</summary>
    [Fact]
    public void A_type_has_its_number_wherever_the_game_is_built()
    {
        string home = Path.GetFullPath("Mia's C# games, old; new");
        CSharpCompilation project = SmallProject.Compile("");
        project = project
            .WithOptions(project.Options.WithSourceReferenceResolver(new SourceFileResolver([], home)))
            .AddSyntaxTrees(SmallProject.Parse("public class Lamp : Behaviour;", Path.Combine(home, "Content", "Common", "Lamp.cs")));

        GeneratorDriverRunResult written = SmallProject.Generator().RunGenerators(project, TestContext.Current.CancellationToken).GetRunResult();

        string tables = written.GeneratedTrees.Single(file => file.FilePath.EndsWith("GeneratedTables.g.cs")).ToString();
        Assert.Contains(TypeExtensions.HashType("_Common", "Lamp").ToString(), tables);
    }

    /// <summary>Some regions have a minus sign of their own, which is none to the compiler.</summary>
    [Fact]
    public void A_type_with_a_negative_number_is_built_in_any_language()
    {
        Assert.True(TypeExtensions.HashType("Core", "StreetLantern") < 0);
        CultureInfo before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("sv-SE");
        try
        {
            Assert.NotEmpty(SmallProject.SavedFields("public class StreetLantern : Behaviour;"));
        }
        finally
        {
            CultureInfo.CurrentCulture = before;
        }
    }
}
