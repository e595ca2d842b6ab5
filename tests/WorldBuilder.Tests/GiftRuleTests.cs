/*
 * Builds a game with a ladder of seven daily gifts and a list of looks, and checks that the build
 * accepts it or names what is wrong. The cases vary what lies in the attic, which scene the gifts
 * are said to be in and whether the skins manager runs; the rest is written alike for all of them.
 */
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>Gifts that could not be given, and looks that could not be worn, do not get into the game.</summary>
public sealed class GiftRuleTests : IDisposable
{
    /// <summary>
    /// Bare fields without braces, so the same identifier can stand in a component and in a day's
    /// reference; that match is how a day finds its gift.
    /// </summary>
    private const string Id = """ "serializedGuid": "0123456789abcdef0123456789abcdef" """;
    private const string Look = $$"""{ "name": "Gift", "components": { "DailyGiftSkin": { {{Id}}, "skinTag": "starry" } } }""";
    private const string Toy = $$"""{ "name": "Ball", "components": { "DailyGiftDraggable": { {{Id}} } } }""";
    private const string Bed = """{ "name": "Bed", "components": { "Skin": { "skinTags": ["starry"] } } }""";

    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData($"{Look}, {Bed}", "attic", true, null)]
    [InlineData(Toy, "attic", false, null)]
    [InlineData(Bed, "attic", false, "the gift of day 1 is not in the scene \"attic\"")]
    [InlineData(Look, "cellar", true, "the saved scene of none of this game's rooms")]
    [InlineData(Toy, "attic", true, "\"Ball\", is no skin")]
    [InlineData($$"""{{Look}}, { "name": "Cot", "components": { "Skin": { "skinTags": ["dotted"] } } }""", "attic", true, "\"Cot\" lists the skin \"dotted\"")]
    [InlineData($"{Look}, {Bed}, {Bed}", "attic", true, "two things with skins are called \"Bed\"")]
    public void GiftsAndLooksAreWhereTheGameExpectsThem(string saved, string scene, bool hasSkins, string? complaint)
    {
        // All seven days point at one identifier, so a single gift in the room satisfies the whole
        // ladder, and a missing one is told for day 1.
        var days = Enumerable.Range(1, 7).Select(day => $$""" "day{{day}}": { "scene": "{{scene}}", "reference": { {{Id}} } }""");
        _world.Write("rooms/attic/saved.json", $"[{saved}]");
        _world.Write("rooms/attic/room.json", "{}");
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["game"], "rooms": ["attic"] }""");
        // The data of the skins manager is written in any case; being in this list is what
        // differs, and it turns the ball from a fine gift into one that "is no skin".
        _world.Write("games/home/game.scene.json", $$"""[{ "name": "Managers", "components": { "ManagerRunner": { "instanceManagers": ["rooms", "gifts"{{(hasSkins ? ", \"skins\"" : "")}}] } } }]""");
        _world.Write("games/home/data.json", $$"""
            {
              "rooms": { "RoomManager": {} }, "gifts": { "DailyGiftManager": { "data": "ladder" } }, "skins": { "SkinsManager": { "data": "looks" } },
              "ladder": { "DailyGiftManagerData": { {{string.Join(',', days)}} } },
              "looks": { "SkinsManagerData": { "skins": [{ "skinTag": "starry" }] } }, "starry": { "SkinTag": {} }, "dotted": { "SkinTag": {} }
            }
            """);
        _world.Write("things/pictures.json", "{}");
        _world.BuildPictures();

        if (complaint is null) _world.BuildTexts();
        else Assert.Contains(complaint, Assert.Throws<WorldErrors>(_world.BuildTexts).Message);
    }
}
