using Framework.Core;
using Framework.Core.Sockets;

namespace Game.Tests.Rooms;

/// <summary>Things come along through doors and down chutes, and are always in exactly one room.</summary>
public sealed class TravelTests : IDisposable
{
    /// <summary>Where things appear in the hall and in the attic.</summary>
    private const float BesideTheDoor = 8;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame? _game;

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void What_the_player_holds_comes_along()
    {
        var game = Start();
        Hold("apple", finger: 1);
        Hold("pear", finger: 2);
        GoThrough("door", game.Attic);
        Assert.Equal("apple chest pear", game.Things);
        game.Run(30);
        var apple = game.Thing("apple").Transform;
        Assert.Equal(BesideTheDoor, apple.Position.x, 0.1f);
        Assert.Equal("floor", apple.Parent!.Name);
        Assert.Empty(game.Attic.SaveScene!.GetAll<GoToSpawnPoint>(includeInactive: true));

        game.Quit();
        game = Start(game.Attic.Name);
        Assert.Equal("apple chest pear", game.Things);
        Hold("pear");
        GoThrough("door", game.Hall);
        Assert.Equal("ball chair pear", game.Things);
    }

    private void Hold(string note, int finger = 1)
    {
        var place = _game!.Thing(note).Transform.Position;
        Touch(InputEvent.Down(finger, OnScreen(place)));
        Touch(InputEvent.Move(finger, OnScreen(place + new Vector3(0.2f, 0.5f))));
        Assert.True(_game.Thing(note).Get<Draggable>()!.WasDragged);
    }

    private void GoThrough(string door, Room target)
    {
        Tap(door);
        _game!.RunUntil(() => _game.Rooms.CurrentRoom == target && !_game.Rooms.IsChangingRoom);
    }

    private void Tap(string name)
    {
        var place = OnScreen(_game!.Stage.Scenes.FindObject(name)!.Transform.Position);
        Touch(InputEvent.Down(9, place));
        Touch(InputEvent.Up(9, place));
    }

    private void Touch(InputEvent input)
    {
        _game!.Stage.Input.Post(input);
        _game.Run(1);
    }

    private static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place);

    private SmallGame Start(string room = "hall")
    {
        _game?.Dispose();
        _game = new SmallGame(_folder, furniture: Furnish);
        _game.RunUntil(() => _game.Rooms.CurrentRoom is { } current && !_game.Rooms.IsChangingRoom);
        if (room != _game.Hall.Name) _game.GoTo(_game.Rooms.FindRoom(room)!);
        return _game;
    }

    private static string Furnish(string room) => room switch
    {
        "hall" => $$"""
            {{Floor}}, {{Item("apple", 2)}}, {{Item("pear", 4)}}, {{Door("attic")}},
            { "name": "chute", "at": [6, 5], "components": {
                "BoxCollider2D": { "IsTrigger": true }, "SortingGroup": {}, "Zone": {}, "Socket": {}, "RoomItemSender": { "goToRoomName": "attic", "socket": "." } } }
            """,
        "attic" => $$"""
            {{Floor}}, {{Door("hall")}}, { "name": "flap", "at": [3, 2], "components": { "RoomItemReceiver": { "originalRoomName": "hall" } } }
            """,
        _ => "",
    };

    private const string Floor = """
        { "name": "floor", "at": [20, 0], "components": { "BoxCollider2D": { "Size": [40, 1] }, "SurfaceEffector2D": { "Speed": 0 }, "PlacementCollider": {} } }
        """;

    private static string Door(string to) => $$"""
        { "name": "door", "at": [9, 4], "components": {
            "BoxCollider2D": { "IsTrigger": true }, "SortingGroup": {}, "Zone": {}, "Clickable": {}, "RoomNavigator": { "goToRoom": "{{to}}" } } },
        { "name": "mat", "at": [{{BesideTheDoor}}, 2], "components": { "RoomSpawnPoint": { "originalRoom": "{{to}}" } } }
        """;

    private static string Item(string name, float x) => $$"""
        { "name": "{{name}}", "at": [{{x}}, 1], "components": {
            "BoxCollider2D": { "IsTrigger": true }, "BoxCollider2D#2": { "Offset": [0, -0.4] }, "Rigidbody2D": {}, "SortingGroup": {},
            "Draggable": { "dropSound": "None" }, "DraggableSocketHandler": {}, "Wired": { "note": "{{name}}" } } }
        """;
}
