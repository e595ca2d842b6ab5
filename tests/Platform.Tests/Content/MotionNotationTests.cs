/*
 * Checks the short notations for particle settings: ranges, colours, curves and gradients. Read
 * puts the settings into a template with a ParticleSystem and returns that component, whose values
 * are compared or whose mistakes are counted.
 */
namespace Platform.Tests.Content;

public sealed class MotionNotationTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Ranges_curves_and_gradients_have_short_ways_to_write_them()
    {
        var steam = Read("""
            {
              "StartSize": 2, "StartSpeed": [1, 3], "StartColor": ["#ff0000", [0, 0, 1]],
              "SizeOverLife": [[1, 0], [0, 1], [0.5, 2]], "ColorOverLife": ["#ffffff", "#ff000000"]
            }
            """);
        Assert.Equal((new ParticleRange(2), new ParticleRange(1, 3)), (steam.StartSize, steam.StartSpeed));
        Assert.Equal(new ParticleColor(Color.Red, Color.Blue), steam.StartColor);
        // The keys were written out of order and must be sorted by time. At 0.25 the curve is
        // halfway between 1 and 2, which gives 1.5.
        Assert.Equal([1, 1.5f, 2, 1, 0], new[] { 0, 0.25f, 0.5f, 0.75f, 1 }.Select(steam.SizeOverLife!.Evaluate));
        Assert.Equal(new Color(1, 0.5f, 0.5f, 0.5f), steam.ColorOverLife!.Evaluate(0.5f));

        // Three plain numbers are one colour, whereas a list of two colours is a range.
        var rounds = Read("""{ "StartColor": [0, 0, 1], "SizeOverLife": { "Keys": [[0, 1, 0, 0], [1, 3, 0, 0]], "WrapAfter": "Loop" } }""");
        Assert.Equal(new ParticleColor(Color.Blue), rounds.StartColor);
        // With "Loop", 1.5 wraps to 0.5, midway between 1 and 3.
        Assert.Equal(2, rounds.SizeOverLife!.Evaluate(1.5f), 0.001f);
    }

    [Theory]
    [InlineData("""{ "StartSize": [1, 2, 3] }""")]
    [InlineData("""{ "StartColor": ["#ff0000", "#ff0000", "#ff0000"] }""")]
    [InlineData("""{ "SizeOverLife": [[0], [1, 2]] }""")]
    public void Wrong_ones_are_named_with_their_line(string settings)
    {
        var mistakes = new List<WorldError>();
        _stage.Resources.WhenMistaken = mistakes.Add;
        Read(settings);
        Assert.Equal(1, Assert.Single(mistakes).Line);
    }

    private ParticleSystem Read(string settings)
    {
        // A fresh name keeps a second Read in the same test from meeting the first template.
        var name = Guid.NewGuid().ToString();
        _stage.Resources.AddTemplate($"templates/{name}", WorldNode.Parse($$"""{ "components": { "ParticleSystem": {{settings}} } }""", "effects.json"));
        return _stage.Resources.Get<GameObject>(name)!.Get<ParticleSystem>()!;
    }
}
