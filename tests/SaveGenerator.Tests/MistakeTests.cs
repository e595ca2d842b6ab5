using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace SaveGenerator.Tests;

/// <summary>Build errors point at the spot to mend, which the sources here put between brackets.</summary>
public sealed class MistakeTests
{
    // The project that declares this class counts as the game itself.
    private const string Game = "namespace FastSerializer { public abstract class GeneratedCode; } ";

    [Theory]
    [InlineData("SAVE001", "public class A : DataAsset { [SavedKey(7)] public float x; [SavedKey(7)] public int ⟦y⟧; }")]
    [InlineData("SAVE001", "public class A : B { public int same; } public class B : DataAsset { [Saved] private int ⟦same⟧; }")]
    [InlineData("SAVE002", "public class Lamp; public class ⟦lamp⟧;")]
    [InlineData("SAVE003", "public class A : DataAsset { [Saved] private Action? ⟦call⟧; }")]
    [InlineData("SAVE003", "public class A : DataAsset { [SavedLast] public Dictionary<int, int>? ⟦map⟧; }")]
    [InlineData("SAVE004", "[Serializable] public class ⟦A⟧(int size) { public int size = size; }")]
    [InlineData("SAVE005", Game + "internal class ⟦A⟧ : Behaviour;")]
    [InlineData("SAVE005", Game + "public class ⟦A⟧<T> : Behaviour;")]
    [InlineData("SAVE005", Game + "public class ⟦A⟧ : Behaviour { private A() { } }")]
    public void A_mistake_is_shown_where_it_is(string id, string marked)
    {
        int start = marked.IndexOf('⟦'), end = marked.IndexOf('⟧') - 1;
        string source = marked.Replace("⟦", "").Replace("⟧", "");

        Diagnostic mistake = Assert.Single(SmallProject.Mistakes(source));

        Assert.Equal((id, DiagnosticSeverity.Error), (mistake.Id, mistake.Severity));
        Assert.Equal(TextSpan.FromBounds(start, end), mistake.Location.SourceSpan);
        Assert.Equal("Source.cs", mistake.Location.GetLineSpan().Path);
    }

    [Theory]
    [InlineData("public class A : DataAsset { public Action? call; public int a; }")]
    [InlineData("internal class A : Behaviour;")]
    [InlineData(Game + "[NotSaved] internal class A : Behaviour;")]
    [InlineData(Game + "public abstract class A<T> : Behaviour;")]
    public void What_is_meant_so_is_no_mistake(string source) => Assert.Empty(SmallProject.Mistakes(source));
}
