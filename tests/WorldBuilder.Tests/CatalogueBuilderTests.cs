/*
 * Builds a small world with one game, one picture and two catalogue files, and checks that
 * mistakes are refused and that the source hash follows the content. The constructor writes the
 * game and the picture and builds the pictures first, as the catalogue refers to both. Build then
 * writes the two catalogue texts, runs CatalogueBuilder and returns the hash file's text.
 */
using Platform;
using WorldBuilder.Catalogue;

namespace WorldBuilder.Tests;

/// <summary>What a game would pass over in its catalogue is a mistake in the shipped one.</summary>
public sealed class CatalogueBuilderTests : IDisposable
{
    private const string Main =
        """
        { "last_update": { "version": 1 },
          "games": { "zorvi": { "home": { "id": 2001, "bundle": "home" } } },
          "cross_promo": { "zorvi": { "home": { "priority": 1, "id": 2001, "texture_names": { "icon": "box.png", "banner": "box.png", "top_image": "box.png" } } } } }
        """;

    private const string Street = """{ "home": { "updated": "2031-03-01", "games": [{ "identifier": "home" }] } }""";

    private readonly SmallWorld _world = new();

    public CatalogueBuilderTests()
    {
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": [] }""");
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg" } }""");
        _world.BuildPictures();
    }

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// Each case puts a wrong text in place of a right one in both files, so the right text must
    /// occur in at least one of them, or nothing is thrown. The second case fits only the entry
    /// under cross_promo, which then has 2002 while the game keeps 2001.
    /// </summary>
    [Theory]
    [InlineData("\"version\": 1", "\"version\": 0", "the version is above 0")]
    [InlineData("1, \"id\": 2001", "1, \"id\": 2002", "each id stands once")]
    [InlineData("\"bundle\": \"home\"", "\"bundle\": \"hone\"", "Did you mean \"home\"?")]
    [InlineData("\"banner\": \"box.png\"", "\"banner\": \"../box.png\"", "there is no picture")]
    [InlineData("zorvi", "zorvy", "zorvy")]
    [InlineData("priority", "priorty", "priorty")]
    [InlineData("2031-03-01", "soon", "this is no date")]
    [InlineData("identifier", "name", "\"identifier\" is missing")]
    public void Mistakes_are_told(string right, string wrong, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<WorldError>(() => Build(Main.Replace(right, wrong), Street.Replace(right, wrong))).Message);

    [Fact]
    public void A_changed_picture_makes_it_another_source()
    {
        var first = Build(Main, Street);
        // The same input must give the same hash, or the last check would prove nothing.
        Assert.Equal(first, Build(Main, Street));

        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg", "recolour": "cold" } }""");
        _world.BuildPictures();
        Assert.NotEqual(first, Build(Main, Street));
    }

    private string Build(string main, string street)
    {
        _world.Write("catalogue/main.tree.json", main);
        _world.Write("catalogue/street.tree.json", street);
        CatalogueBuilder.Build(_world.Folder, _world.Output);
        return File.ReadAllText(Path.Combine(_world.Output, ShippedCatalogue.FolderName, ShippedCatalogue.HashFileName));
    }
}
