/*
 * Plays with fingers, as a player would: Hold picks a thing up, Tap and GoThrough use a door,
 * PutIntoChute drops something into the chute that leads from the hall to the attic. Each touch is
 * posted by Touch, which also runs a frame, and Arrive lifts the carrying fingers only when the
 * new room is open. Furnish writes the objects that this needs, and their places must agree with
 * the numbers in the tests. Most results are the notes found in one room and then in the other, so
 * that a thing lost or doubled shows.
 */
using Framework.Core;
using Framework.Core.Clones;
using Framework.Core.Sockets;

namespace Game.Tests.Rooms;

/// <summary>Things come along through doors and down chutes, and are always in exactly one room.</summary>
public sealed class TravelTests : IDisposable
{
    /// <summary>Where things appear in the hall and in the attic.</summary>
    private const float BesideTheDoor = 8;

    /// <summary>
    /// The notes in sorted order, as Things gives them: ball and chair come with the small game,
    /// apple and pear from Furnish.
    /// </summary>
    private const string InHall = "apple ball chair pear";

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
        // The fingers stay down until Arrive, so both things are still held while the rooms
        // change.
        Hold("apple", finger: 1);
        Hold("pear", finger: 2);
        GoThrough("door", game.Attic);
        Assert.Equal("apple chest pear", game.Things);
        // A second for things to drop from where they appear. They end up beside the door, lying
        // on the floor and without the component that brought them there.
        game.Run(30);
        var apple = game.Thing("apple").Transform;
        Assert.Equal(BesideTheDoor, apple.Position.x, 0.1f);
        Assert.Equal("floor", apple.Parent!.Name);
        Assert.Empty(game.Attic.SaveScene!.GetAll<GoToSpawnPoint>(includeInactive: true));

        game.Quit();
        // A new game, so apple and pear are now read from disk. This time only the pear is held,
        // and the apple stays behind.
        game = Start(game.Attic.Name);
        Assert.Equal("apple chest pear", game.Things);
        Hold("pear");
        GoThrough("door", game.Hall);
        Assert.Equal("ball chair pear", game.Things);
    }

    [Fact]
    public void What_the_player_held_but_used_up_does_not_keep_the_rest_back()
    {
        var game = Start();
        Hold("apple", finger: 1);
        Hold("pear", finger: 2);
        var apple = game.Thing("apple").Get<Draggable>()!;
        // Letting go destroys the apple, so of the two things that set off only one can arrive.
        // Waiting for both would keep the pear back.
        apple.onPointerUp += _ => Object.Destroy(apple.GameObject);
        GoThrough("door", game.Attic);
        Assert.Equal("chest pear", game.Things);
    }

    [Fact]
    public void Nothing_comes_along_into_a_menu()
    {
        var game = Start();
        // With this preset the attic counts as a menu: the apple stays in the hall and is found
        // there once, on the way back.
        game.Attic.menuPreset = MenuPreset.ResetOnly;
        Hold("apple");
        GoThrough("door", game.Attic);
        Assert.Equal("chest", game.Things);
        GoThrough("door", game.Hall);
        Assert.Equal(InHall, game.Things);
    }

    /// <summary>The first time it leads to the room it stands in.</summary>
    [Fact]
    public void A_door_that_led_nowhere_can_be_tapped_again()
    {
        Complaints.Expect("door room to load is null");
        var game = Start();
        var way = game.Stage.Scenes.FindObject("door")!.Get<RoomNavigator>()!;
        var target = way.goToRoom;
        // First no room at all, then the hall, in which the door stands. Neither starts a change
        // of rooms, so the door has to recover by itself.
        foreach (var nowhere in (Room?[])[null, game.Hall])
        {
            way.goToRoom = nowhere;
            Tap("door");
            // The tap switches the door off at once, and within a second it can be tapped again.
            Assert.False(way.Get<Clickable>()!.Enabled);
            game.Run(30);
            Assert.True(way.Get<Clickable>()!.Enabled);
        }

        way.goToRoom = target;
        GoThrough("door", game.Attic);
        GoThrough("door", game.Hall);
        GoThrough("door", game.Attic);
    }

    [Fact]
    public void What_is_held_in_a_door_for_a_second_goes_through_and_less_does_not()
    {
        var game = Start();
        Hold("apple");
        Touch(InputEvent.Move(1, OnScreen(new Vector3(9, 4))));
        // With the frame that Touch runs this makes 21, or 0.7 seconds, which is too short.
        game.Run(20);
        Touch(InputEvent.Move(1, OnScreen(new Vector3(5, 3))));
        // Longer than a second, but outside the door, so the time must not go on counting there.
        game.Run(40);
        Assert.False(game.Rooms.IsChangingRoom);

        Touch(InputEvent.Move(1, OnScreen(new Vector3(9, 4))));
        Arrive(game.Attic);
        Assert.Equal("apple chest", game.Things);
    }

    [Fact]
    public void Something_that_only_passes_the_door_does_not_keep_another_thing_from_going_through()
    {
        var game = Start();
        Hold("apple", finger: 1);
        Hold("pear", finger: 2);
        Touch(InputEvent.Move(1, OnScreen(new Vector3(9, 4))));
        Touch(InputEvent.Move(2, OnScreen(new Vector3(9, 4))));
        // The pear leaves the door but stays in the hand. The apple alone opens the way, and the
        // pear comes along because it is held.
        Touch(InputEvent.Move(2, OnScreen(new Vector3(5, 3))));
        Arrive(game.Attic);
        Assert.Equal("apple chest pear", game.Things);
    }

    [Fact]
    public void A_chute_delivers_to_rooms_old_and_new()
    {
        var game = Start();
        // The attic has never been opened so far, so both things wait for a room without saved
        // state.
        PutIntoChute("apple");
        PutIntoChute("pear");
        Assert.Equal("ball chair", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal("apple chest pear", game.Things);
        // The flap that takes in what comes from the hall hangs at 3, so everything but the chest
        // must have come out there.
        Assert.All(game.All().Where(static thing => thing.note != "chest"), static thing => Assert.Equal(3, thing.Transform.Position.x, 0.1f));

        Hold("apple");
        GoThrough("door", game.Hall);
        // The second round goes to a room that has been saved before. The apple must come out
        // again beside the pear, and no mark of the journey may be left on anything.
        PutIntoChute("apple");
        game.GoTo(game.Attic);
        Assert.Equal("apple chest pear", game.Things);
        Assert.Empty(game.Attic.SaveScene!.GetAll<RoomItemTransferTagHolder>(includeInactive: true));
    }

    [Fact]
    public void What_was_on_its_way_into_the_chute_when_the_game_ended_arrives_all_the_same()
    {
        var game = Start();
        // No further frames: the apple has been dropped into the chute, but not yet sent.
        PutIntoChute("apple", frames: 0);
        Assert.Equal(InHall, game.Things);
        // Pausing saves while the apple still stands in the hall. Start then kills the game, so
        // the next one has only this state, and still the apple must be in the attic and nowhere
        // else.
        game.Stage.Device.Pause();
        game = Start();
        Assert.Equal("ball chair pear", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal("apple chest", game.Things);
    }

    [Theory]
    [InlineData("door", "apple")]
    [InlineData("door", "chair")]
    [InlineData("chute", "apple")]
    [InlineData("chute", "chair")]
    [InlineData("code", "apple")]
    public void Whatever_leaves_a_room_is_put_to_rest_first(string way, string tiltedBy)
    {
        var game = Start();
        // Only matters when the apple is sent by code, as no flap takes it in then.
        game.Welcome(game.Attic);
        var leaf = new GameObject("leaf", game.Thing("apple").Transform).Transform;
        // The one who tilts the leaf is either the apple, which travels with it, or the chair,
        // which stays behind. Both ways the leaf must arrive upright.
        game.Thing(tiltedBy).GameObject.Add<Wobbly>().Tilt(leaf);
        var ball = game.Thing("ball");
        // The ball tilts itself and stays in the hall until the player leaves.
        ball.GameObject.Add<Wobbly>().Tilt(ball.Transform);
        if (way == "door") Hold("apple");
        else if (way == "chute") PutIntoChute("apple");
        else game.Send("apple", game.Attic);

        // Play goes on for those who stay.
        Assert.NotEqual(Quaternion.Identity, ball.Transform.LocalRotation);
        GoThrough("door", game.Attic);
        // The leaf is the apple's only child.
        Assert.Equal(Quaternion.Identity, game.Thing("apple").Transform.GetChild(0).LocalRotation);
        GoThrough("door", game.Hall);
        Assert.Equal(Quaternion.Identity, game.Thing("ball").Transform.LocalRotation);
    }

    [Fact]
    public void A_chute_to_nowhere_keeps_what_it_got()
    {
        Complaints.Expect("cannot send anything to \"cellar\"");
        var game = Start();
        // No room has this name, so the apple has to stay in the socket, still part of the hall.
        game.Stage.Scenes.FindObject("chute")!.Get<RoomItemSender>()!.goToRoomName = "cellar";
        PutIntoChute("apple");
        Assert.Equal(InHall, game.Things);
        Assert.True(game.Thing("apple").Get<DraggableSocketHandler>()!.InSocket);
    }

    [Fact]
    public void Of_several_copies_of_a_character_the_one_saved_last_stays()
    {
        var game = Start();
        // The hall is saved when it is left, and the attic with the new doll after it, so the new
        // doll is the later copy.
        AddDoll("old doll");
        game.GoTo(game.Attic);
        AddDoll("new doll");
        game.GoTo(game.Hall);
        // The new doll comes from its file and the old one stands in the room, so the handler gets
        // one copy of each kind.
        var clones = game.Hall.RoomSaver.LoadCharacters().Select(static doll => doll.Get<ShareableClone>()!).Append(game.Thing("old doll").Get<ShareableClone>()!);
        new ClonesHandler([.. clones], game.Rooms).HandleClones();

        game.GoTo(game.Attic);
        Assert.Equal("chest new doll", game.Things);
        game.GoTo(game.Hall);
        Assert.Equal(InHall, game.Things);
    }

    /// <summary>The copy in the room that the player is not in would come back from that room's file.</summary>
    [Fact]
    public void An_older_copy_leaves_the_room_it_stands_in_too()
    {
        var game = Start();
        AddDoll("old doll");
        game.GoTo(game.Attic);
        AddDoll("new doll");
        // Saved without leaving, so the new doll is still in the room when the old one is fetched
        // from its file.
        game.Attic.Save();
        game.Run(2);
        var clones = game.Attic.RoomSaver.LoadCharacters().Select(static doll => doll.Get<ShareableClone>()!).Append(game.Thing("new doll").Get<ShareableClone>()!);
        // Makes the doll in the open room the latest copy beyond doubt.
        game.Thing("new doll").Get<ShareableClone>()!.UpdateLastSaved();
        new ClonesHandler([.. clones], game.Rooms).HandleClones();
        Assert.Equal("chest new doll", game.Things);
        // Reads the hall's own file, from which the old doll has to be gone as well.
        game.GoTo(game.Hall);
        Assert.Equal(InHall, game.Things);
    }

    [Fact]
    public void A_shelf_shared_by_two_rooms_shows_what_the_other_one_had_last()
    {
        var game = Start();
        AddSharedShelf("cake");
        game.GoTo(game.Attic);
        AddSharedShelf("pie");
        game.GoTo(game.Hall);
        // The cake was put on the shelf first and the pie later in the attic, so the pie has
        // replaced it here.
        Assert.Equal("apple ball chair pear pie shelf", game.Things);
        game.Thing("pie").note = "half a pie";

        game.GoTo(game.Attic);
        Assert.Equal("chest half a pie shelf", game.Things);
        Assert.Equal("shelf", game.Thing("half a pie").Transform.Parent!.Name);
        // The menu has no such shelf. Going through it must not lose what the attic had last.
        game.GoTo(game.Menu);
        game.GoTo(game.Hall);
        Assert.Equal("apple ball chair half a pie pear shelf", game.Things);
    }

    /// <summary>A child without a plan, and a plug that is pulled now and then.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_happens_each_thing_is_in_exactly_one_room(int seed)
    {
        // A fixed seed gives the same play on each run. One more or one fewer draw changes all
        // that follows.
        var dice = new Random(seed);
        var game = Start();
        for (var step = 0; step < 25; step++)
        {
            // Only apple and pear can be dragged; ball, chair and chest never move.
            var things = game.All().Where(static thing => thing.Get<Draggable>() is not null).Select(static thing => thing.note).ToArray();
            dice.Shuffle(things);
            switch (dice.Next(5))
            {
                // Away from the hall, or with nothing to drag, this case falls through to the
                // default, the door.
                case 0 when things.Length > 0 && game.Rooms.CurrentRoom == game.Hall:
                    PutIntoChute(things[0]);
                    break;
                case 1:
                    game.Stage.Device.Pause();
                    game.Stage.Device.Resume();
                    game.Run(5);
                    break;
                case 2:
                    // Up to nine frames, and then Start kills the game without a quit, perhaps
                    // with something still in the chute.
                    game.Run(dice.Next(10));
                    game = Start();
                    break;
                default:
                    // The dice are thrown again at each check of the loop, but never give more
                    // than 2, so only fingers 1 and 2 are used, the ones that Arrive lifts.
                    for (var finger = 0; finger < Math.Min(things.Length, dice.Next(3)); finger++) Hold(things[finger], finger + 1);
                    GoThrough("door", game.Rooms.CurrentRoom == game.Hall ? game.Attic : game.Hall);
                    break;
            }
        }

        // The notes of this room are kept before the other one is opened. Together they must give
        // each of the five things once.
        var all = game.Things.Split(' ');
        GoThrough("door", game.Rooms.CurrentRoom == game.Hall ? game.Attic : game.Hall);
        Assert.Equal("apple ball chair chest pear", string.Join(' ', game.Things.Split(' ').Concat(all).Order()));
    }

    private void AddDoll(string note)
    {
        var doll = _game!.Add(note).GameObject;
        // Each doll gets a tag object of its own, so it is the shared name "doll" that makes two
        // of them copies of one character.
        var tag = DataAsset.Create<CharacterTag>();
        tag.Name = "doll";
        var shareable = doll.Add<Shareable>();
        (shareable.ShareOptions, shareable.shareableTag) = (ShareableFlags.Character, tag);
        doll.Add<CharacterClone>().characterTag = tag;
    }

    private void AddSharedShelf(string content)
    {
        var shelf = _game!.Add("shelf");
        // As with the dolls, two shelves belong together by the name of the tag, not by the
        // object.
        var tag = DataAsset.Create<ShareableRoomTag>();
        tag.Name = "dessert";
        shelf.GameObject.Add<IntergameRoomTransferHandler>().shareable = tag;
        var dessert = _game.Add(content);
        dessert.Transform.SetParent(shelf.Transform);
        dessert.GameObject.Add<Shareable>();
        _game.Run(1);
    }

    private void PutIntoChute(string note, int frames = 15)
    {
        // The place is that of the chute in Furnish. Half a second is enough for the chute to send
        // the thing off; with 0 only the frames of the touches pass.
        Hold(note);
        var chute = OnScreen(new Vector3(6, 5));
        Touch(InputEvent.Move(1, chute));
        Touch(InputEvent.Up(1, chute));
        _game!.Run(frames);
    }

    private void Hold(string note, int finger = 1)
    {
        // Each at a place of its own, so that mostly no other one lies in front of it.
        var place = _game!.Thing(note).Transform.Position = new Vector3(note == "apple" ? 2 : 4, 3);
        // Down and then a short way on, so that it becomes a drag and not a tap. The finger is
        // left down, and lifting it is up to PutIntoChute or Arrive.
        Touch(InputEvent.Down(finger, OnScreen(place)));
        Touch(InputEvent.Move(finger, OnScreen(place + new Vector3(0.2f, 0.5f))));
    }

    private void GoThrough(string door, Room target)
    {
        Tap(door);
        Arrive(target);
    }

    private void Arrive(Room target)
    {
        _game!.WaitFor(target);
        // Only now, since letting go earlier would drop the things in the old room. Both fingers
        // are lifted, whether or not they were down.
        Touch(InputEvent.Up(1, Vector2.Zero));
        Touch(InputEvent.Up(2, Vector2.Zero));
    }

    private void Tap(string name)
    {
        // Looked up by name each time, as both rooms have a door of their own.
        var place = OnScreen(_game!.Stage.Scenes.FindObject(name)!.Transform.Position);
        // Finger 9 is kept for tapping, so that 1 and 2 can go on holding.
        Touch(InputEvent.Down(9, place));
        Touch(InputEvent.Up(9, place));
    }

    private void Touch(InputEvent input)
    {
        _game!.Stage.Input.Post(input);
        // One frame for each event, so that down, move and up are not seen all at once.
        _game.Run(1);
    }

    private static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place);

    private SmallGame Start(string room = "hall")
    {
        _game?.Dispose();
        _game = new SmallGame(_folder, furniture: Furnish);
        // Takes whichever room the game opens, and goes on from there only if another than the
        // hall is wanted.
        _game.RunUntil(() => _game.Rooms.CurrentRoom is { } current && !_game.Rooms.IsChangingRoom);
        if (room != _game.Hall.Name) _game.GoTo(_game.Rooms.FindRoom(room)!);

        // Things carried beyond its edge would take the view along.
        _game.Rooms.MoveCamera(0);
        return _game;
    }

    /// <summary>
    /// Names and places are used by the tests: the chute at (6, 5), the door at (9, 4), the flap at
    /// 3. The menu gets nothing, which leaves its scene as it is.
    /// </summary>
    private static string Furnish(string room) => room switch
    {
        "hall" => $$"""
            {{Floor}}, {{Item("apple", 2)}}, {{Item("pear", 4)}}, {{Door("attic")}},
            { "name": "chute", "at": [6, 5], "components": {
                "BoxCollider2D": { "IsTrigger": true }, "SortingGroup": {}, "Zone": {}, "Socket": { "tags": ["parcel"] }, "RoomItemSender": { "goToRoomName": "attic", "socket": "." } } }
            """,
        "attic" => $$"""
            {{Floor}}, {{Door("hall")}}, { "name": "flap", "at": [3, 2], "components": { "RoomItemReceiver": { "originalRoomName": "hall" } } }
            """,
        _ => "",
    };

    /// <summary>
    /// Its middle is at 20 and it is 40 wide, so it reaches from 0 to 40, the right limit of each
    /// room.
    /// </summary>
    private const string Floor = """
        { "name": "floor", "at": [20, 0], "components": { "BoxCollider2D": { "Size": [40, 1] }, "SurfaceEffector2D": { "Speed": 0 }, "PlacementCollider": {} } }
        """;

    /// <summary>
    /// The door leads to the given room, and the mat is where things from that same room appear. So
    /// the hall has a door to the attic, and the attic one to the hall.
    /// </summary>
    private static string Door(string to) => $$"""
        { "name": "door", "at": [9, 4], "components": {
            "BoxCollider2D": { "IsTrigger": true }, "SortingGroup": {}, "Zone": {}, "Clickable": {}, "RoomNavigator": { "goToRoom": "{{to}}" } } },
        { "name": "mat", "at": [{{BesideTheDoor}}, 2], "components": { "RoomSpawnPoint": { "originalRoom": "{{to}}" } } }
        """;

    /// <summary>
    /// The first collider is a trigger, and the second, 0.4 lower, is not marked as one; "#2" gives
    /// it a key of its own. The tag "parcel" is what the chute's socket asks for. Callers give
    /// whole numbers for x, which print alike in every culture.
    /// </summary>
    private static string Item(string name, float x) => $$"""
        { "name": "{{name}}", "at": [{{x}}, 1], "components": {
            "BoxCollider2D": { "IsTrigger": true }, "BoxCollider2D#2": { "Offset": [0, -0.4] }, "Rigidbody2D": {}, "SortingGroup": {},
            "Draggable": { "dropSound": "None" }, "DraggableSocketHandler": { "tagData": [{ "tag": "parcel" }] }, "Wired": { "note": "{{name}}" } } }
        """;
}
