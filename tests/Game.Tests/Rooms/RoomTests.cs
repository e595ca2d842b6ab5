/*
 * Walks the player between the hall, the attic and the menu and checks which things and notes are
 * found afterwards, with saves on a real disk. Start leaves the game in the hall; a test changes
 * things, goes elsewhere or quits, and then returns or starts anew on the same folder. Things
 * lists the names in the current room in order, a note standing for the name of the thing that has
 * it, so "chair mine" is the chair and the noted ball. Two game names, "one" and "two", on one
 * folder play sisters that share the rooms.
 */
using Framework.Core.Managers;

namespace Game.Tests.Rooms;

/// <summary>Rooms are found as they were left, whatever the player does in between.</summary>
public sealed class RoomTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame? _game;

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void A_room_is_found_as_it_was_left()
    {
        var game = Start();
        Assert.Equal("ball chair", game.Things);
        game.Thing("ball").Transform.Position = new Vector3(7, 1);
        Object.Destroy(game.Thing("chair").GameObject);
        game.Add("drawing");

        game.GoTo(game.Attic);
        Assert.Equal("chest", game.Things);
        game.GoTo(game.Hall);
        Assert.Equal("ball drawing", game.Things);

        game.Thing("ball").note = "red ball";
        game.Quit();
        game = Start();
        Assert.Equal("drawing red ball", game.Things);
        Assert.Equal(new Vector3(7, 1), game.Thing("red ball").Transform.Position);
    }

    /// <summary>
    /// Leaving the hall saves "saved"; "lost" is noted in the attic after that, and Start disposes
    /// the game without a quit, so the chest comes back without its note.
    /// </summary>
    [Fact]
    public void Killing_the_game_costs_only_the_play_since_the_last_save()
    {
        var game = Start();
        game.Thing("ball").note = "saved";
        game.GoTo(game.Attic);
        game.Thing("chest").note = "lost";

        game = Start();
        Assert.Equal("chair saved", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal("chest", game.Things);
    }

    [Fact]
    public void A_thing_sent_to_another_room_is_there_and_nowhere_else()
    {
        var game = Start();
        game.Welcome(game.Attic);
        game.Welcome(game.Hall);
        game.Send("ball", game.Attic);
        game.Send("chair", game.Attic);
        game.GoTo(game.Attic);
        Assert.Equal("ball chair chest", game.Things);

        game.Send("ball", game.Hall);
        game.GoTo(game.Hall);
        Assert.Equal("ball", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal("chair chest", game.Things);
    }

    /// <summary>
    /// The hall has not been opened with Welcome, so the chest sent there does not turn up in it.
    /// It is not lost either: the attic has it again.
    /// </summary>
    [Fact]
    public void What_nobody_takes_in_goes_home()
    {
        var game = Start();
        game.GoTo(game.Attic);
        game.Send("chest", game.Hall);
        game.GoTo(game.Hall);
        Assert.Equal("ball chair", game.Things);
        game.Welcome(game.Attic);
        game.GoTo(game.Attic);
        Assert.Equal("chest", game.Things);
    }

    [Fact]
    public void Nothing_leaves_for_a_room_that_is_not_there()
    {
        Complaints.Expect("cannot move ball");
        var game = Start();
        var saver = game.Hall.RoomSaver;
        Assert.False(saver.MoveGameObjectToRoom(game.Thing("ball").GameObject, "cellar"));
        Assert.False(saver.MoveGameObjectToRoom(game.Thing("ball").GameObject, game.Hall));
        Assert.Equal("ball chair", game.Things);
    }

    /// <summary>
    /// The pause has already saved the hall. If that counted for the coming change of rooms too,
    /// the note made after the resume would be lost.
    /// </summary>
    [Fact]
    public void After_a_pause_the_next_change_of_rooms_saves_again()
    {
        var game = Start();
        game.Stage.Device.Pause();
        game.Stage.Device.Resume();
        game.Thing("ball").note = "later";
        game.GoTo(game.Attic);
        game.GoTo(game.Hall);
        Assert.Equal("chair later", game.Things);
    }

    [Fact]
    public void A_later_wish_takes_the_place_of_a_waiting_one()
    {
        var game = Start();
        game.Rooms.GoToRoom(game.Attic);
        game.Run(1);
        // The wish for the attic is one run ahead; those for the hall and the menu follow it at
        // once, and the last of them is where the player ends up.
        game.Rooms.GoToRoom(game.Hall);
        game.Rooms.GoToRoom(game.Menu);
        game.WaitFor(game.Menu);
        Assert.Equal("sign", game.Things);
    }

    [Fact]
    public void Back_leads_to_the_menu_and_out()
    {
        var game = Start();
        game.Stage.Input.Post(InputEvent.Back);
        game.WaitFor(game.Menu);
        Assert.False(game.Stage.Device.IsQuitting);

        // Hammering would not lead out.
        game.Run(60);
        game.Stage.Input.Post(InputEvent.Back);
        game.Run(1);
        Assert.True(game.Stage.Device.IsQuitting);
    }

    [Fact]
    public void A_reset_gives_fresh_rooms_and_no_number_is_given_twice()
    {
        var game = Start();
        game.Thing("ball").note = "old";
        game.GoTo(game.Menu);
        // The newest thing has the highest number so far. If it were 40, the ball of the fresh
        // hall would need 41 or more, so the reset must not start the count again.
        var lastNumber = game.Rooms.AssetDatabase.GetIdentifier(game.Add("new").InstanceId);
        game.Rooms.ResetAllRooms();
        game.GoTo(game.Hall);
        Assert.Equal("ball chair", game.Things);
        Assert.True(game.Rooms.AssetDatabase.GetIdentifier(game.Thing("ball").InstanceId) > lastNumber);
    }

    [Fact]
    public void A_new_format_empties_the_rooms_of_all_games_once()
    {
        var game = Start();
        game.Thing("ball").note = "old";
        game.Quit();
        Assert.Equal("chair old", Start("two").Things);

        // What somebody notes before the rooms are ready must not hide the old version.
        _game!.Dispose();
        game = _game = new SmallGame(_folder, "two", version: "2", more: static () => [DataAsset.Create<Hasty>()]);
        game.WaitFor(game.Hall);
        Assert.Equal("ball chair", game.Things);
        game.Thing("ball").note = "new";
        game.Quit();
        // "one" comes to version 2 after "two" has emptied the rooms, and must not empty them a
        // second time.
        Assert.Equal("chair new", Start(version: "2").Things);
    }

    [Fact]
    public void The_first_start_of_a_sister_spares_the_rooms_of_others()
    {
        var game = Start();
        game.Thing("ball").note = "mine";
        game.Quit();
        Start("two").Quit();
        Assert.Equal("chair mine", Start().Things);
    }

    [Fact]
    public void A_spoilt_record_is_no_first_start()
    {
        Complaints.Expect("GameData.json could not be read");
        var game = Start();
        game.Thing("ball").note = "mine";
        game.Quit();
        // The record breaks off in the middle of a word, and the common record goes too. Their
        // loss alone must not make the game empty the rooms.
        File.WriteAllText(Path.Combine(Root, "one", "GameData.json"), "{ \"firstSt");
        File.Delete(Path.Combine(Root, "CommonSave.json"));
        Assert.Equal("chair mine", Start().Things);
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(0.9)]
    public void A_damaged_room_is_set_aside_or_used_as_far_as_it_goes(double cutAt)
    {
        Complaints.Expect($"{NameHash.Of32("hall")}.");
        Start().Quit();
        var file = RoomFile("hall");
        var bytes = File.ReadAllBytes(file);
        // Of 1000 bytes 100 or 900 stay. Whichever way the room is handled, a ball is there, from
        // the file or from a fresh hall, and the damaged file is kept under an "unreadable" name.
        File.WriteAllBytes(file, bytes[..(int)(bytes.Length * cutAt)]);
        var game = Start();
        Assert.Contains("ball", game.Things);
        Assert.Contains(Directory.GetFiles(Path.GetDirectoryName(file)!), path => path.Contains("unreadable"));
        game.GoTo(game.Attic);
        game.GoTo(game.Hall);
        Assert.Contains("ball", game.Things);
    }

    [Fact]
    public void Features_keep_small_records_beside_the_rooms()
    {
        var saves = Start().Saves;
        // An empty string means success, other text tells what went wrong. The file name is the
        // game's name and the record's together, "one" and "Bells".
        Assert.Equal("", saves.SaveCustom("Bells", new Bells { rung = 3 }));
        Assert.True(File.Exists(Path.Combine(Root, "oneBells.json")));
        Assert.Equal(3, saves.LoadCustom<Bells>("Bells")!.rung);
        Assert.NotEqual("", saves.LoadCustom("Whistles", new Bells()));
        // A name that leads out of the folder is refused.
        Assert.NotEqual("", saves.SaveCustom("/../../Bells", new Bells()));
    }

    [Fact]
    public void A_listener_that_fails_does_not_keep_a_room_from_being_saved()
    {
        var game = Start();
        Complaints.Expect(nameof(InvalidOperationException));
        game.Rooms.OnRoomBeforeSave += static _ => throw new InvalidOperationException();
        // A plain event call would stop at the first exception. This second listener shows that
        // the listeners are called one by one: it still notes its words on the ball, and they are
        // saved.
        game.Rooms.OnRoomBeforeSave += room => game.All().First().note = "told by " + room.Name;
        game.GoTo(game.Attic);
        game.GoTo(game.Hall);
        Assert.Equal("chair told by hall", game.Things);
    }

    private string Root => Path.Combine(_folder, "data", "family", "0.0.1");

    private string RoomFile(string room) => Path.Combine(Root, "Rooms", NameHash.Of32(room) + ".room");

    /// <summary>Starts the game anew; one that still runs is killed.</summary>
    private SmallGame Start(string name = "one", string version = "1")
    {
        _game?.Dispose();
        _game = new SmallGame(_folder, name, version);
        _game.WaitFor(_game.Hall);
        return _game;
    }

    /// <summary>
    /// Has the lowest Order there is, so it starts ahead of the others and sets a value in
    /// SaveManager before the rooms have dealt with the old version.
    /// </summary>
    private sealed class Hasty : ManagerBase
    {
        public override int Order => int.MinValue;

        public override void HandleStart(ManagerRunner runner) => runner.GetManager<SaveManager>()!.IsDaytime = false;
    }

    private sealed class Bells
    {
        public int rung;
    }
}
