/*
 * Runs the generator over a small source, edits that source, runs it again and compares the two
 * sets of generated files. The second run must go through the driver that the first one returned,
 * since a driver is immutable and only the returned one remembers earlier results. Files maps each
 * hint name to its text, and texts are compared by reference, so a file written again with equal
 * words counts as changed.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;

namespace SaveGenerator.Tests;

/// <summary>While somebody types, only the code of the type under the cursor is written again.</summary>
public sealed class EditTests
{
    private const string Source = """
        public class Lamp : Behaviour { public int watts; public void Light() { } }
        public class Chair : Behaviour { public int legs; }
        public class Table : Behaviour { public Chair[]? chairs; }
        """;

    [Theory]
    [InlineData("{ }", "{ GameObject.SetActive(true); }")]
    [InlineData("public class Lamp", "// A comment that moves all below it\npublic class Lamp")]
    [InlineData("public int legs;", "public int legs; public int arms;", "Chair.g.cs")]
    [InlineData("Light()", "Light(int brightness)", "Lamp.g.cs")]
    [InlineData("class Table", "class Desk", "Desk.g.cs", "GeneratedTables.g.cs")]
    public void An_edit_writes_again_what_depends_on_it(string old, string edited, params string[] expected)
    {
        CSharpCompilation before = SmallProject.Compile(Source);
        GeneratorDriver driver = SmallProject.Generator().RunGenerators(before, TestContext.Current.CancellationToken);
        Dictionary<string, SourceText> written = Files(driver);

        // Compile puts Source.cs last, after the usings.
        CSharpCompilation after = before.ReplaceSyntaxTree(
            before.SyntaxTrees.Last(), SmallProject.Parse(Source.Replace(old, edited), "Source.cs"));
        driver = driver.RunGenerators(after, TestContext.Current.CancellationToken);

        // What was not written again is still the very same text.
        string[] changed = Files(driver)
            .Where(file => written.GetValueOrDefault(file.Key) != file.Value)
            .Select(file => file.Key)
            .Order()
            .ToArray();
        // A new file has no earlier text and counts as changed; one that vanished, like that of
        // Table, is not looked for.
        Assert.Equal(expected, changed);
    }

    private static Dictionary<string, SourceText> Files(GeneratorDriver driver) =>
        driver.GetRunResult().Results.Single().GeneratedSources.ToDictionary(file => file.HintName, file => file.SourceText);
}
