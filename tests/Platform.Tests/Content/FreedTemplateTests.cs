using System.Runtime.CompilerServices;

namespace Platform.Tests.Content;

public sealed class FreedTemplateTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>Hundreds of templates serve only to furnish a room. The stage has lists of these kinds.</summary>
    [Theory]
    [InlineData("BoxCollider2D")]
    [InlineData("Rigidbody2D")]
    [InlineData("HingeJoint2D")]
    [InlineData("Camera")]
    [InlineData("Canvas")]
    [InlineData("GridLayout")]
    public void The_stage_does_not_keep_a_template_that_nobody_holds(string kind)
    {
        var template = ReadTemplate($$"""{ "components": { "{{kind}}": {} } }""");

        // Another one takes its place.
        ReadTemplate("{}");
        GC.Collect();

        Assert.False(template.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference ReadTemplate(string text)
    {
        _stage.Resources.AddTemplate("templates/box", WorldNode.Parse(text, "box"));
        return new WeakReference(_stage.Resources.Get<GameObject>("box")!);
    }
}
