/*
 * Writes a small world of text files, builds it and checks what a stage then loads from the
 * output, or what the build complains about. The constructor lays down one room, one template and
 * one game, and a test adds, replaces or deletes files before it builds. Build runs the pictures
 * first and the texts after them, then opens a stage on the output; the mistake cases call the two
 * steps themselves, as they expect the second to throw.
 */
using FastSerializer;
using Framework.Core;
using Framework.Core.Managers;
using Platform;
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>Files are found wherever they lie; rooms and games are folders.</summary>
public sealed class FolderTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public FolderTests()
    {
        _world.Write("things/pictures.json", """{ "box": { "svg": "box.svg" } }""");
        _world.Write("things/templates.json", """{ "crate": { "picture": "box", "components": { "FlatLightReceiver": {} } } }""");
        _world.Write("rooms/attic/room.json", "{}");
        _world.Write("rooms/attic/saved.json", """[ { "from": "crate" } ]""");
        _world.Write("games/home/start.scene.json", "[]");
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["start"], "rooms": ["attic"] }""");
        _world.Write("games/home/data.json", """{ "rooms": { "RoomManager": {} } }""");
    }

    public void Dispose() => _world.Dispose();

    [Fact]
    public void CornersJoinTheirRoomWithoutBeingListed()
    {
        // One corner is a name before the file's ending, the other a folder inside the room;
        // room.json stays empty, so neither is mentioned there.
        _world.Write("rooms/attic/nook.saved.json", """[ { "name": "Stool" } ]""");
        _world.Write("rooms/attic/roof/saved.json", """[ { "name": "Nest" } ]""");
        _world.Write("rooms/attic/roof/fixed.json", """[ { "name": "Beam" } ]""");

        using var stage = Build();
        var attic = stage.Resources.Get<Room>("attic")!;
        stage.Scenes.LoadLater(attic.SaveHierarchy.GetSceneName);
        stage.Scenes.LoadLater(attic.StaticHierarchy.GetSceneName);
        // The two loads are queued until a frame runs, and with WaitsForLoads set this one frame
        // must bring the roots in.
        stage.RunFrame(0.1f);

        // The order counts too: the room's own file first, then the nook, then the folder roof.
        Assert.Equal(["crate", "Stool", "Nest"], attic.SaveHierarchy.Find()!.Roots.Select(static root => root.Name));
        Assert.Equal(["Beam"], attic.StaticHierarchy.Find()!.Roots.Select(static root => root.Name));
    }

    [Fact]
    public void ASisterTakesOverTheRoomsAndAddsHerOwn()
    {
        _world.Write("rooms/cellar/room.json", "{}");
        // Home's rooms come first in her list and her own follow, while home's manager must stay
        // at the attic alone.
        _world.Write("games/sister/game.json", """{ "title": "Sister", "scenes": ["start"], "roomsOf": "home", "rooms": ["cellar"] }""");
        _world.Write("games/sister/data.json", """{ "her-rooms": { "RoomManager": {} } }""");

        using var stage = Build();

        Assert.Equal(["attic"], stage.Resources.Get<RoomManager>("rooms")!.Rooms.Select(static room => room!.Name));
        Assert.Equal(["attic", "cellar"], stage.Resources.Get<RoomManager>("her-rooms")!.Rooms.Select(static room => room!.Name));
    }

    [Fact]
    public void TidyingUpChangesNoNumber()
    {
        var before = Numbers();
        _world.Delete("things/pictures.json");
        _world.Delete("things/templates.json");
        // The path of a drawing counts from the file that names it, so the moved recipe has to
        // climb out of rooms/attic.
        _world.Write("rooms/attic/junk.pictures.json", """{ "box": { "svg": "../../things/box.svg" } }""");
        _world.Write("rooms/attic/junk/templates.json", """{ "crate": { "picture": "box", "components": { "FlatLightReceiver": {} } } }""");

        // Two empty lists would be equal as well and prove nothing.
        Assert.NotEmpty(before);
        Assert.Equal(before, Numbers());

        // Builds afresh at each call, so the second call sees the moved files.
        int[] Numbers()
        {
            using var stage = Build();
            return [.. stage.Resources.Get<ResourcesContainer>("containers/attic")!.Entries.Select(static entry => entry.Hash)];
        }
    }

    [Theory]
    [InlineData("things/toy.template.json", "{}", "Did you mean \"templates\"?")]
    [InlineData("things/toy.templates.json", """{ "crate": {} }""", "stands in things/templates.json as well")]
    [InlineData("things/saved.json", "[]", "belongs into the folder of a room")]
    [InlineData("rooms/attic/nook.saved.json", """[ { "from": "crat" } ]""", "Did you mean \"crate\"?")]
    [InlineData("rooms/attic/room.json", """{ "SaveHierarchy": "attic" }""", "leave out \"SaveHierarchy\"")]
    [InlineData("games/home/game.json", """{ "title": "Home", "scenes": ["start"], "rooms": ["atic"] }""", "Did you mean \"attic\"?")]
    [InlineData("games/home/game.json", """{ "title": "Home", "scenes": ["start"], "roomsOf": "home" }""", "take their rooms from each other")]
    public void AMistakeIsToldWithItsFileAtEveryBuild(string file, string text, string complaint)
    {
        _world.Write(file, text);
        _world.BuildPictures();

        // A failed build must not be remembered as done, or the second round would find nothing to
        // complain about.
        for (var build = 0; build < 2; build++)
        {
            var error = Assert.ThrowsAny<Exception>(_world.BuildTexts);
            Assert.True(error is WorldError or WorldErrors, error.ToString());
            Assert.StartsWith($"{file}:1: ", error.Message);
            Assert.Contains(complaint, error.Message);
        }
    }

    /// <summary>
    /// The caller disposes the stage. Texts come second because they look up the pictures by name.
    /// </summary>
    private Stage Build()
    {
        _world.BuildPictures();
        _world.BuildTexts();
        var stage = new Stage { WaitsForLoads = true };
        stage.Resources.Open(_world.Output);
        return stage;
    }
}
