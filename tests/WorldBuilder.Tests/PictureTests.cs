/*
 * Writes picture recipes, builds them and reads the outcome back: colours at points of the
 * finished picture, sizes and pivots of its entry, or the mistake that stopped the build. The
 * drawing box.svg has a blue lid as shape 1 on the left and a red plate as shape 0 that shows on
 * the right, and the expected colours follow from that. Counts of made and kept pictures show what
 * the cache does between two builds.
 */
using Platform;
using WorldBuilder.Cache;
using WorldBuilder.Pictures;

namespace WorldBuilder.Tests;

public sealed class PictureTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// As drawn, the left is #0000ff and the right #ff0000. Turning the hue by 120 degrees moves
    /// blue to red and red to green; a tint multiplies, so blue under #80ff40 keeps 40 of ff and
    /// red keeps 80. In the last row a small second box, turned by 180, covers the left point and
    /// shows its red end there.
    /// </summary>
    [Theory]
    [InlineData("""{ "svg": "box.svg" }""", "#0000ff", "#ff0000")]
    [InlineData("""{ "svg": "box.svg", "recolour": { "red": "green" } }""", "#0000ff", "#00ff00")]
    [InlineData("""{ "svg": "box.svg", "recolour": "cold" }""", "#0000ff", "#0000ff")]
    [InlineData("""{ "svg": "box.svg", "recolour": { "hue": 120 } }""", "#ff0000", "#00ff00")]
    [InlineData("""{ "svg": "box.svg", "recolour": { "mix": "#ffffff", "amount": 1 } }""", "#ffffff", "#ffffff")]
    [InlineData("""{ "svg": "box.svg", "recolour": { "tint": "#80ff40" } }""", "#000040", "#800000")]
    [InlineData("""{ "svg": "box.svg", "drop": [1] }""", "#ff0000", "#ff0000")]
    [InlineData("""{ "svg": "box.svg", "clip": [20, 0, 20, 20] }""", "#ff0000", "#ff0000")]
    [InlineData("""{ "svg": "box.svg", "bites": [[30, 10, 8]] }""", "#0000ff", "clear")]
    [InlineData("""{ "svg": "box.svg", "bites": [[36, 10, 5]], "inside": "green" }""", "#0000ff", "#00ff00")]
    [InlineData("""{ "layers": [{ "svg": "box.svg", "mirrored": true }] }""", "#ff0000", "#0000ff")]
    [InlineData("""{ "layers": [{ "svg": "box.svg" }, { "svg": "box.svg", "size": 0.1, "at": [-0.08, 0], "turn": 180 }] }""", "#ff0000", "#ff0000")]
    public void ARecipeIsDrawnAsWritten(string recipe, string left, string right)
    {
        _world.Write("things/pictures.json", $"{{ \"thing\": {recipe} }}");
        _world.BuildPictures();
        Assert.Equal((left, right), (_world.Colour("thing", 0.25, 0.5), _world.Colour("thing", 0.75, 0.5)));
    }

    [Fact]
    public void PartsKeepTheirJointsAndComeInTheColoursTheyShow()
    {
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg", "parts": true, "variants": ["cold"] } }""");
        // The three are the plate, the lid and the cold plate; a picture with parts gives none
        // under its own name.
        Assert.Equal(3, _world.BuildPictures().Made); // A blue lid has nothing red to swap.

        Assert.Equal("#0000ff", _world.Colour("box-plate-cold", 0.5, 0.5));
        var lid = _world.Entry("box-lid");
        Assert.Equal([0, 0.1f], lid.Place!); // The drawing's middle, half way up.
        // 44 pixels are 40 of lid and 4 of clear edge; the pivot at 42 is 2 short of the full
        // width, where the lid meets the drawing's middle.
        Assert.Equal((44f, 22f), (lid.Width, MathF.Round(lid.Pivot[1] * lid.Height)));
        Assert.Equal(42, lid.Pivot[0] * lid.Width, 0.01);
    }

    [Theory]
    [InlineData("""{ "svg": "bax.svg" }""", "no drawing \"bax.svg\". Did you mean \"box.svg\"?")]
    [InlineData("""{ "svg": "box.svg", "part": "lit" }""", "no part \"lit\". Did you mean \"lid\"?")]
    [InlineData("""{ "svg": "box.svg", "recolor": {} }""", "no field \"recolor\" here. Did you mean \"recolour\"?")]
    [InlineData("""{ "svg": "box.svg", "recolour": { "red": "gren" } }""", "no colour \"gren\" in the palette. Did you mean \"green\"?")]
    [InlineData("""{ "svg": "box.svg", "recolour": "kold" }""", "no swap \"kold\" in the palette. Did you mean \"cold\"?")]
    [InlineData("""{ "svg": "box.svg", "part": "lid", "variants": ["cold"] }""", "\"cold\" would change nothing")]
    [InlineData("""{ "svg": "box.svg", "pivot": "botom" }""", "no pivot \"botom\". Did you mean \"bottom\"?")]
    [InlineData("""{ "svg": "box.svg", "keep": [2] }""", "no shape 2: this picture has the shapes 0 to 1")]
    [InlineData("""{ "svg": "box.svg", "size": 41 }""", "at most 40 units long")]
    [InlineData("""{ "picture": "othr" }""", "no picture \"othr\". Did you mean \"other\"?")]
    [InlineData("""{ "layers": [{ "picture": "thing" }] }""", "the picture \"thing\" is made from itself")]
    [InlineData("""{ "svg": "box.svg" """, "pictures.json:4")]
    public void AMistakeIsNamedWithItsPlace(string recipe, string message)
    {
        _world.Write("things/pictures.json", $"{{\n  \"other\": {{ \"svg\": \"box.svg\" }}, // fine\n  \"thing\": {recipe}\n}}");
        var error = Assert.Throws<WorldError>(() => _world.BuildPictures());
        Assert.Contains(message, error.Message);
        Assert.StartsWith("things/pictures.json:", error.Message);
        Assert.InRange(error.Line, 3, 4);
    }

    /// <summary>Whoever has misspelt something asks for the list of names.</summary>
    [Fact]
    public void AFileThatIsNoJsonHidesNoOther()
    {
        // "copy" needs a picture from the broken file: it is left out of the result but brings no
        // mistake of its own.
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg" }, "copy": { "picture": "crate" } }""");
        _world.Write("things/more.pictures.json", """{ "crate": { "svg": "box.svg" }""");
        var mistakes = new List<WorldError>();
        // Reads without building, as a build would throw, and here the mistakes are collected
        // beside the good pictures.
        var pictures = PictureRecipes.Read(_world.Folder, PictureSet.Read(WorldPackages.Fetch(_world.Folder, TextWriter.Null)), mistakes);
        Assert.Equal("box", Assert.Single(pictures).Name);
        Assert.Equal("things/more.pictures.json", Assert.Single(mistakes).File);
    }

    [Fact]
    public void OnlyChangedPicturesAreMadeAgain()
    {
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg" }, "lid": { "svg": "box.svg", "part": "lid" }, "old": { "svg": "box.svg" } }""");
        Assert.Equal(3, _world.BuildPictures().Made);
        Assert.Equal((0, 3), Counts(_world.BuildPictures()));

        // Another comment and another plate: the lid alone is as before.
        _world.Write("things/pictures.json", """{ /* new */ "box": { "svg": "box.svg" }, "lid": { "svg": "box.svg", "part": "lid" } }""");
        _world.Write("things/box.svg", File.ReadAllText(Path.Combine(_world.Output, "../world/things/box.svg")).Replace("#f00", "#0f0"));
        // The changed drawing makes the box anew although its recipe is the same; the lid does not
        // show the plate and is kept, and "old" counts in neither number.
        Assert.Equal((1, 1), Counts(_world.BuildPictures()));
        Assert.Equal("#00ff00", _world.Colour("box", 0.75, 0.5));
        Assert.False(File.Exists(Path.Combine(_world.Output, "pictures/old.png")));

        // A picture missing from the output is made again even if its sources have not changed.
        File.Delete(Path.Combine(_world.Output, "pictures/lid.png"));
        Assert.Equal((1, 1), Counts(_world.BuildPictures()));
    }

    /// <summary>
    /// The numbers of shapes cannot be looked up without the set, and the build must not fail for
    /// that.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData(""", "keep": [1, 3]""")]
    [InlineData(""", "drop": [0]""")]
    public void WithoutThePictureSetAPlainTileStandsIn(string shapes)
    {
        _world.Write("things/pictures.json", $$"""{ "apple": { "set": "red-apple", "size": 0.5{{shapes}} } }""");
        _world.BuildPictures();
        Assert.NotEqual("clear", _world.Colour("apple", 0.5, 0.5));
        Assert.Equal(104, _world.Entry("apple").Width); // 0.5 units at 200 pixels, and a clear edge.
    }

    private static (int Made, int Kept) Counts(Cache.BuildCache cache) => (cache.Made, cache.Kept);
}
