/*
 * Feeds small sources to the generator and checks both sides of its rules: a mistake must be
 * reported once, as an error, on the exact name, and permitted code must bring no report. The
 * wrong sources mark that name with brackets, which are cut out before compiling and give the
 * expected span. Mistakes shows only what the generator reports; the test of permitted code also
 * compiles the generated code together with the source, because errors there would come from the
 * compiler.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace SaveGenerator.Tests;

/// <summary>Build errors point at the spot to mend, which the sources here put between brackets.</summary>
public sealed class MistakeTests
{
    // The project that declares this class counts as the game itself.
    private const string Game = "namespace FastSerializer { public abstract class GeneratedCode; } ";

    /// <summary>
    /// SAVE001 is a key used twice, also across a base class; SAVE002 a pair of names that differ
    /// only in case, or Tea.Pot beside Tea_Pot. SAVE003 is a field marked for saving whose type
    /// cannot be saved, SAVE004 a serializable class that cannot be made without arguments or
    /// required values. SAVE005 stands here only with Game in front: a Behaviour that is internal,
    /// generic, or has a private constructor or a required member.
    /// </summary>
    [Theory]
    [InlineData("SAVE001", "public class A : DataAsset { [SavedKey(7)] public float x; [SavedKey(7)] public int ⟦y⟧; }")]
    [InlineData("SAVE001", "public class A : B { public int same; } public class B : DataAsset { [Saved] private int ⟦same⟧; }")]
    [InlineData("SAVE002", "public class Lamp; public class ⟦lamp⟧;")]
    [InlineData("SAVE002", "public class Tea : Behaviour { public class Pot : Behaviour; } public class ⟦Tea_Pot⟧ : Behaviour;")]
    [InlineData("SAVE002", "public class Lamp : Behaviour; public class ⟦lamp⟧ : Behaviour;")]
    [InlineData("SAVE003", "public class A : DataAsset { [Saved] private Action? ⟦call⟧; }")]
    [InlineData("SAVE003", "public class A : DataAsset { [SavedLast] public Dictionary<int, int>? ⟦map⟧; }")]
    [InlineData("SAVE004", "[Serializable] public class ⟦A⟧(int size) { public int size = size; }")]
    [InlineData("SAVE004", "[Serializable] public class ⟦A⟧ { public required int size; }")]
    [InlineData("SAVE005", Game + "public class ⟦A⟧ : Behaviour { public required int size; }")]
    [InlineData("SAVE005", Game + "internal class ⟦A⟧ : Behaviour;")]
    [InlineData("SAVE005", Game + "public class ⟦A⟧<T> : Behaviour;")]
    [InlineData("SAVE005", Game + "public class ⟦A⟧ : Behaviour { private A() { } }")]
    public void A_mistake_is_shown_where_it_is(string id, string marked)
    {
        // The closing bracket moves back by one when the opening one is cut out. In the third
        // source they stand at 32 and 37, which gives 32 to 36, the four letters of lamp.
        int start = marked.IndexOf('⟦'), end = marked.IndexOf('⟧') - 1;
        string source = marked.Replace("⟦", "").Replace("⟧", "");

        // A second report for the same mistake would fail here too.
        Diagnostic mistake = Assert.Single(SmallProject.Mistakes(source));

        Assert.Equal((id, DiagnosticSeverity.Error), (mistake.Id, mistake.Severity));
        Assert.Equal(TextSpan.FromBounds(start, end), mistake.Location.SourceSpan);
        Assert.Equal("Source.cs", mistake.Location.GetLineSpan().Path);
    }

    /// <summary>Whatever the language allows in the game's own code, no error may arise in code that nobody wrote.</summary>
    [Theory]
    [InlineData("public static class Extras { extension(GameObject thing) { public int Weight => 1; public void Weigh() { } } }")]
    [InlineData("public class A : Behaviour { public int this[int index] { get => 0; set { } } }")]
    [InlineData("public struct A { public required int x; } public class B : DataAsset { public A a; }")]
    [InlineData("public class A { public required int X { get; init; } }")]
    [InlineData("[Serializable] public class A { [System.Diagnostics.CodeAnalysis.SetsRequiredMembers] public A() { } public required int x; }")]
    [InlineData("public class A : Behaviour { public void Take(dynamic thing) { } public dynamic? Give() => null; }")]
    [InlineData("public class A : Behaviour { [Obsolete(\"gone\", true)] public int Old { get; set; } [Obsolete(\"gone\", true)] public int older; }")]
    [InlineData("[Obsolete(\"gone\", true)] public class A : Behaviour; [Obsolete(\"gone\", true)] public enum B { None }")]
    [InlineData("public class A : Behaviour { public int speed; } public class B : A { public new int speed() => 3; }")]
    [InlineData("public class A : Behaviour { public int @class; public volatile int value; public readonly int instance; public int tree, key, next, writer, reader, at, end; }")]
    [InlineData("public class A : Behaviour { public (int a, string? b) Pair { get; set; } public void Take(params int[] all) { } public void Take(int? one, nint two = 0) { } }")]
    [InlineData("public class A : Behaviour { public int Target { private get; set; } public static int Shared { get; set; } public int Later { get; private set; } }")]
    [InlineData("public partial class A : Behaviour { public partial int X { get; set; } } public partial class A { public partial int X { get => 0; set { } } }")]
    [InlineData("public class A : Behaviour { public void operator +=(int more) { } public static A operator +(A a, int more) => a; }")]
    [InlineData("namespace System2 { public class Platform : Behaviour { public List<Platform>? others; } } public class Systems : Behaviour { public struct Platform { public int x; } public Platform place; }")]
    [InlineData("public record class A : IDisposable { public int x; public void Dispose() { } } [Serializable] public record class B { public int x; } [Serializable] public record struct C(int X) { public int y; }")]
    public void What_the_compiler_takes_still_builds(string source)
    {
        var end = TestContext.Current.CancellationToken;
        // The updated compilation holds the source and the generated code. Naming a member that is
        // [Obsolete] with true is a compiler error in ordinary code, for instance, so generated
        // code that did so would show up below.
        SmallProject.Generator().RunGeneratorsAndUpdateCompilation(SmallProject.Compile(source), out Compilation whole, out var mistakes, end);
        Assert.Empty(mistakes);
        // Warnings are let through.
        Assert.Empty(whole.GetDiagnostics(end).Where(found => found.Severity == DiagnosticSeverity.Error));
    }

    /// <summary>
    /// An unmarked Action is left out quietly, while [Saved] on it is SAVE003. An internal
    /// Behaviour is a mistake only in the game itself, and there [NotSaved] excuses it, as abstract
    /// does a generic one.
    /// </summary>
    [Theory]
    [InlineData("public class A : DataAsset { public Action? call; public int a; }")]
    [InlineData("internal class A : Behaviour;")]
    [InlineData(Game + "[NotSaved] internal class A : Behaviour;")]
    [InlineData(Game + "public abstract class A<T> : Behaviour;")]
    public void What_is_meant_so_is_no_mistake(string source) => Assert.Empty(SmallProject.Mistakes(source));
}
