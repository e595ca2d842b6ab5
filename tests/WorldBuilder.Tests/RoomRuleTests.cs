using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>Rooms that would lose things when they are saved, or whose doors are not clear, do not get into the game.</summary>
public sealed class RoomRuleTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData("", "", null)]
    [InlineData("""{ "name": "Shelf", "components": { "BoxCollider2D": {} } }""", "", "\"Shelf\" in scenes/attic-walls can hold things")]
    [InlineData("""{ "name": "Bell", "components": { "BoxCollider2D": { "IsTrigger": true } } }""", "", null)]
    [InlineData("", """ "Aa": { "Room": {} }, "BB": { "Room": {} }""", "the saves of \"BB\" and \"Aa\" would be one file")]
    [InlineData("", """ "cellar": { "Room": { "SaveHierarchy": "celar" } }""", "there is no scene \"celar\"")]
    public void RoomsKeepTheirThings(string onTheWall, string moreRooms, string? complaint)
    {
        _world.Write("rooms/attic/saved.json", "[]");
        _world.Write("rooms/attic/fixed.json", $"[{onTheWall}]");
        _world.Write("rooms/attic/room.json", "{}");
        _world.Write("rooms/data.json", $"{{ {moreRooms} }}");
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["attic"] }""");
        _world.Write("things/pictures.json", "{}");
        _world.BuildPictures();

        if (complaint is null) _world.BuildTexts();
        else Assert.Contains(complaint, Assert.Throws<WorldErrors>(_world.BuildTexts).Message);
    }
}
