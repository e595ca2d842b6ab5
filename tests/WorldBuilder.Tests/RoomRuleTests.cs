/*
 * Builds one room, the attic, around a few pieces of JSON and checks that the build passes or
 * tells the expected complaint. Tests write their extra files first and then call Build, which
 * writes what is fixed and what is saved, the game and a picture, and runs both build steps. A
 * complaint of null stands for a room that must be accepted, so neighbouring cases mark where a
 * rule begins to bite.
 */
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>Rooms that would lose things when they are saved, or whose doors are not clear, do not get into the game.</summary>
public sealed class RoomRuleTests : IDisposable
{
    /// <summary>
    /// A list of components without its braces, so a case can add others to it. As it stands it
    /// breaks no rule.
    /// </summary>
    private const string Bin = """ "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "Zone": {}, "Socket": {} """;

    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// A solid collider on the wall could hold things, whereas the trigger of the bell cannot. A
    /// poster is lit when the wall above it has the FlatLightReceiver, but that does not help the
    /// hat, which can be carried.
    /// </summary>
    [Theory]
    [InlineData("", "", null)]
    [InlineData("""{ "name": "Shelf", "components": { "BoxCollider2D": {} } }""", "", "\"Shelf\" in scenes/attic-walls can hold things")]
    [InlineData("""{ "name": "Bell", "components": { "BoxCollider2D": { "IsTrigger": true } } }""", "", null)]
    [InlineData("""{ "name": "Poster", "components": { "SpriteRenderer": {} } }""", "", "\"Poster\" takes no light")]
    [InlineData("""{ "name": "Wall", "components": { "FlatLightReceiver": {} }, "children": [ { "name": "Poster", "components": { "SpriteRenderer": {} } } ] }""", "", null)]
    [InlineData("""{ "name": "Wall", "components": { "FlatLightReceiver": {} }, "children": [ { "name": "Hat", "components": { "Draggable": {} } } ] }""", "", "\"Hat\" can be carried and needs")]
    [InlineData("", """ "Aa": { "Room": {} }, "BB": { "Room": {} }""", "the saves of \"BB\" and \"Aa\" would be one file")]
    [InlineData("", """ "cellar": { "Room": { "SaveHierarchy": "celar" } }""", "there is no scene \"celar\"")]
    public void RoomsKeepTheirThings(string onTheWall, string moreRooms, string? complaint)
    {
        // These rooms are given as data, beside the attic with its folder. With no more rooms the
        // file holds an empty object.
        _world.Write("rooms/data.json", $"{{ {moreRooms} }}");
        Build(onTheWall, saved: "", complaint);
    }

    /// <summary>The door's area reaches from x -1 to 1 and from y 2 to 6.</summary>
    [Theory]
    [InlineData("1.4, 2.2", Bin, "\"Thing\" reaches into the area of \"Door\"")]
    [InlineData("1.6, 2.2", Bin, null)]
    [InlineData("0, 6.6", Bin, null)]
    [InlineData("2.4, 4", """ "Ledge": { "Size": [3, 0.1] } """, "\"Thing\" reaches into the area of \"Door\"")]
    [InlineData("2.6, 4", """ "Ledge": { "Size": [3, 0.1] } """, null)]
    [InlineData("0, 4", """ "BoxCollider2D": { "IsTrigger": true, "Size": [3, 0.2] }, "PlacementCollider": {} """, "reaches into")]
    [InlineData("0, 2.4", """ "Ledge": { "Size": [20, 1.75] } """, null)]
    [InlineData("1.5, 1", """ "RoomSpawnPoint": {} """, "\"Thing\" lies in front of \"Door\"")]
    [InlineData("-2, 1", """ "RoomSpawnPoint": {} """, null)]
    public void DoorsAreKeptClear(string place, string components, string? complaint)
    {
        // A box at x 1.4 that is 1 wide begins at 0.9 and cuts into the door's area, which ends at
        // 1; at 1.6 it begins at 1.1 and is clear. The same goes for a ledge 3 wide: at 2.4 it
        // begins at 0.9, at 2.6 at 1.1. At y 6.6 the box begins at 6.1, above the upper end of 6.
        const string door = """
            { "name": "Door", "at": [0, 4],
              "components": { "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true, "Size": [2, 4] }, "Zone": {}, "RoomNavigator": {} } }
            """;
        // The door is fixed and the thing is saved, so the rule has to compare two scenes with
        // each other.
        Build(door, $$"""{ "name": "Thing", "at": [{{place}}], "components": { {{components}} } }""", complaint);
    }

    /// <summary>A room is written in many files.</summary>
    [Fact]
    public void AMistakeIsToldWhereItIsWritten()
    {
        _world.Write("rooms/attic/chimney.fixed.json", """
            [
              { "name": "Poster" },
              { "name": "Door", "children": [ { "name": "Way", "at": [0, 4], "components": { "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true, "Size": [2, 4] }, "Zone": {}, "RoomNavigator": {} } } ] }
            ]
            """);
        _world.Write("rooms/attic/shelves.saved.json", """[ { "name": "Shelf", "at": [0, 4], "components": { "Ledge": { "Size": [3, 0.1] } } } ]""");
        // Both builds meet the same mistake, as the chimney and the shelves stay where they are:
        // the first checks the door's place, the second the shelf's in brackets.
        Build(onTheWall: """{ "name": "Wall" }""", saved: "", "chimney.fixed.json:3: \"Shelf\" reaches into the area of \"Door/Way\"");
        Build(onTheWall: """{ "name": "Wall" }""", saved: "", "(\"Shelf\" stands in rooms/attic/shelves.saved.json:1)");
    }

    /// <summary>The attic has a door to the cellar.</summary>
    [Theory]
    [InlineData("attic", "cellar", null)]
    [InlineData("attic", "attic", "rooms/attic/fixed.json:1: \"cellar\" is missing among the \"rooms\"")]
    [InlineData("cellar", "cellar", "rooms/attic/fixed.json:1: \"cellar\" has no mat for what is carried there from \"attic\": a door back brings one, whose \"originalRoom\" is \"attic\"")]
    public void ADoorLeadsToARoomOfTheGameAndAMat(string matFor, string listed, string? complaint)
    {
        // Both rooms exist as folders in all three cases; what changes is whether the game lists
        // the cellar and for whom its mat lies.
        _world.Write("rooms/cellar/room.json", "{}");
        _world.Write("rooms/cellar/saved.json", """[ { "name": "Box" } ]""");
        // The mat serves those who come from the room it names, so one for "cellar" is no use to
        // somebody from the attic.
        _world.Write("rooms/cellar/fixed.json", $$"""[ { "name": "Mat", "components": { "RoomSpawnPoint": { "originalRoom": "{{matFor}}" } } } ]""");
        _world.Write("games/home/data.json", """{ "rooms": { "RoomManager": {} } }""");
        _world.Write("games/home/house.scene.json", """[ { "name": "Managers", "components": { "ManagerRunner": { "instanceManagers": ["rooms"] } } } ]""");
        Build(
            """{ "name": "Door", "components": { "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "Zone": {}, "RoomNavigator": { "goToRoom": "cellar" } } }""",
            saved: "", complaint, game: $$"""{ "title": "Home", "scenes": ["house"], "rooms": ["attic", "{{listed}}"] }""");
    }

    /// <summary>The floor reaches from x -5 to 5, and so far down as its row says.</summary>
    [Theory]
    [InlineData("0, 3", 2, null)]
    [InlineData("0, 1", 2, null)]
    [InlineData("6, 3", 2, "\"Ball\" has no floor in view below its place, 6, 3")]
    [InlineData("0, 3", 0, "\"Ball\" has no floor in view")]
    [InlineData("0, 1", 4, "\"Ball\" has no floor in view")]
    [InlineData("0, 3], \"size\": [2, 1", 2, "\"Ball\" would lose its \"size\" in the first hand that lifts it")]
    public void ThingsStayAsTheyAreAndWhereTheyAreSeen(string place, float height, string? complaint) => Build(
        onTheWall: "",
        $$"""
        { "name": "Floor", "at": [0, {{height}}], "components": { "Ledge": { "Size": [10, 1.75] } } },
        { "name": "Ball", "at": [{{place}}],
          "components": { "FlatLightReceiver": {}, "SortingGroup": {}, "CircleCollider2D": {}, "BoxCollider2D": { "IsTrigger": true }, "Rigidbody2D": {}, "Draggable": {} } }
        """,
        complaint);

    /// <summary>The door is 4 wide and 2 high, with its middle at [0, 2].</summary>
    [Theory]
    [InlineData("0, 1.9", 12, "\"Door/Way\" is wholly behind other furniture")]
    [InlineData("0, 2.1", 12, null)]
    [InlineData("1, 1.9", 12, null)]
    [InlineData("0, 1.9", 0, null)]
    public void DoorsAreInSight(string place, float size, string? complaint) => Build(
        """
        { "name": "Door", "picture": "box", "at": [0, 2], "size": 10, "components": { "Furniture": {} },
          "children": [ {
            "name": "Way", "at": [0, 2],
            "components": { "BoxCollider2D": { "IsTrigger": true }, "Clickable": { "sortingGroup": ".." }, "Zone": { "sortingGroup": ".." }, "RoomNavigator": {} } } ] }
        """,
        $$"""{ "name": "Wardrobe", "picture": "box", "at": [{{place}}], "size": {{size}}, "components": { "Furniture": {} } }""",
        complaint);

    /// <summary>
    /// The lamps are fixed and the switch is saved, so the identifier links two scenes. The second
    /// case differs from the first in the last two digits alone, and the third names nothing; both
    /// must be told, or the switch would do nothing in the game.
    /// </summary>
    [Theory]
    [InlineData("00112233445566778899aabbccddeeff", null)]
    [InlineData("00112233445566778899aabbccddee00", "row 1 of the light switch \"Switch\" names no object")]
    [InlineData("", "row 1 of the light switch \"Switch\" names no object")]
    public void ALightSwitchFindsItsRows(string identifier, string? complaint) => Build(
        """{ "name": "Lamps", "components": { "ObjectIdentity": { "serializedGuid": "00112233445566778899aabbccddeeff" } } }""",
        $$"""
        { "name": "Switch", "components": {
          "DynamicGetReference": { "crossSceneReference": { "serializedGuid": "{{identifier}}" } }, "Lightswitch": { "lights": [{ "lights": "." }] } } }
        """,
        complaint);

    /// <summary>
    /// A Zone takes its sorting group from the same object when none is wired, so the first case
    /// passes and the second, without a SortingGroup, is told. In the last case the thing itself is
    /// complete, and the complaint is about the template that it names.
    /// </summary>
    [Theory]
    [InlineData(Bin, null)]
    [InlineData(""" "BoxCollider2D": { "IsTrigger": true }, "Zone": {} """, "the Zone of \"Thing\" needs its \"sortingGroup\"")]
    [InlineData(""" "SortingGroup": {}, "Draggable": {} """, "the Draggable of \"Thing\" needs its \"supportCollider\"")]
    [InlineData(Bin + """, "Zorvi1FlowerBush": { "flowerToGenerate": "bell" } """, "the Clickable of \"bell\" needs its \"clickableCollider\"")]
    public void WhatAComponentNeedsIsFilledIn(string components, string? complaint)
    {
        // The template lacks a collider in all the cases, yet the first one passes: a template is
        // judged when something in the room refers to it.
        _world.Write("things/templates.json", """{ "bell": { "components": { "SortingGroup": {}, "Clickable": {} } } }""");
        Build(onTheWall: "", $$"""{ "name": "Thing", "components": { {{components}} } }""", complaint);
    }

    /// <summary>
    /// Size 1 changes nothing, so there is nothing to lose. With ignoreGravity the hat needs no
    /// floor below it, and none is written here.
    /// </summary>
    [Theory]
    [InlineData("1", null)]
    [InlineData("1.2", "\"Hat\" would lose its \"size\" in the first hand")]
    public void WhatIsCarriedHasTheSizeOfItsPicture(string size, string? complaint) => Build(
        onTheWall: "",
        $$"""
        { "name": "Hat", "size": {{size}}, "components": {
          "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "BoxCollider2D#2": {}, "Rigidbody2D": {}, "FlatLightReceiver": {}, "Draggable": { "ignoreGravity": true } } }
        """,
        complaint);

    /// <summary>
    /// The hat is the one that passes with size 1 above; the added component alone makes it wrong.
    /// </summary>
    [Theory]
    [InlineData(""" "Touchable": {} """, "no tap comes to a \"Touchable\" beside its \"Draggable\": wire \"Draggable.pointerTap\" instead")]
    [InlineData(""" "Clickable": { "clickableCollider": "." } """, "no tap comes to a \"Clickable\"")]
    [InlineData(""" "Lively": {} """, "belongs on its \"Look\"")]
    public void WhatIsCarriedHasNothingThatIsMadeForFurniture(string component, string complaint) => Build(
        onTheWall: "",
        $$"""
        { "name": "Hat", "components": {
          "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "BoxCollider2D#2": {}, "Rigidbody2D": {}, "FlatLightReceiver": {}, "Draggable": { "ignoreGravity": true }, {{component}} } }
        """,
        complaint);

    /// <summary>
    /// Writes the same five files at each call, over whatever a test has put there, so extra files
    /// need other names. The pictures are built before the texts, which look them up. The first two
    /// arguments are the insides of JSON lists, so an empty string gives an empty list.
    /// </summary>
    private void Build(string onTheWall, string saved, string? complaint, string game = """{ "title": "Home", "scenes": ["attic"] }""")
    {
        _world.Write("rooms/attic/saved.json", $"[{saved}]");
        _world.Write("rooms/attic/fixed.json", $"[{onTheWall}]");
        _world.Write("rooms/attic/room.json", "{}");
        _world.Write("games/home/game.json", game);
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg" } }""");
        _world.BuildPictures();

        if (complaint is null) _world.BuildTexts();
        else Assert.Contains(complaint, Assert.Throws<WorldErrors>(_world.BuildTexts).Message);
    }
}
