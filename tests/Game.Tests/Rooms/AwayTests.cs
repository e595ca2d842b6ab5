/*
 * Closes, pauses and disturbs a SmallGame at awkward moments and checks that things and notes are
 * neither lost nor doubled, nor written over another game's files. Tests act as the sister game
 * themselves: they hold the asset file open, change the common record or delete room files while
 * the game is paused. A folder in the place of a file stands for a disk that refuses. Results are
 * read through Things, a sorted list in which a note takes the place of a thing's name, or by
 * comparing the files byte for byte.
 */
using System.Text.Json.Nodes;
using Framework.Core;

namespace Game.Tests.Rooms;

/// <summary>The player goes away at any moment; the disk and sister games do what they like meanwhile.</summary>
public sealed class AwayTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame _game;

    /// <summary>
    /// Every test begins with a game that has already arrived in the hall.
    /// </summary>
    public AwayTests() => _game = Start();

    /// <summary>
    /// Has to be the path that SmallGame itself saves to, or the tests would change files that the
    /// game never reads.
    /// </summary>
    private string Root => Path.Combine(_folder, "data", "family", "0.0.1");

    private string AssetFile => Path.Combine(Root, "IdentifierManager.bin");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>From the touch on the door to the first frames in the next room.</summary>
    public static TheoryData<int> Moments => [.. Enumerable.Range(0, 10)];

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_game_can_be_closed_at_any_moment_of_a_room_change(int frames)
    {
        _game.Welcome(_game.Attic);
        _game.Thing("ball").note = "mine";
        // The chair is on its way when the game closes. Whatever the frame, it must turn up in the
        // attic and no longer in the hall.
        _game.Send("chair", _game.Attic);
        _game.Rooms.GoToRoom(_game.Attic);
        _game.Run(frames);
        _game.Quit();

        _game = Start();
        _game.Welcome(_game.Attic);
        // "mine" is the ball, listed by its note.
        Assert.Equal("mine", _game.Things);
        _game.GoTo(_game.Attic);
        Assert.Equal("chair chest", _game.Things);
    }

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_pause_in_a_room_change_only_holds_it_up(int frames)
    {
        _game.Rooms.GoToRoom(_game.Attic);
        _game.Run(frames);
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        _game.WaitFor(_game.Attic);
        Assert.Equal("chest", _game.Things);
        _game.GoTo(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
    }

    [Fact]
    public void What_a_full_disk_refuses_is_saved_later()
    {
        // Announced before the trouble begins, as the complaint is part of what should happen.
        Complaints.Expect("Saving has to wait");
        // A folder in the place of a new file: nothing can be written there.
        var inTheWay = Path.Combine(Root, "Rooms", NameHash.Of32("hall") + ".room.next");
        Directory.CreateDirectory(inTheWay);
        _game.Thing("ball").note = "first";
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
        Assert.Equal(_game.Hall, _game.Rooms.CurrentRoom);

        // Changed after the failed save. Both notes have to survive the trip to the attic although
        // the hall cannot be written, and reach the disk when the game quits with the way clear.
        _game.Thing("chair").note = "second";
        _game.GoTo(_game.Attic);
        _game.GoTo(_game.Hall);
        Assert.Equal("first second", _game.Things);

        Directory.Delete(inTheWay);
        _game.Quit();
        _game = Start();
        Assert.Equal("first second", _game.Things);
    }

    [Theory]
    [InlineData("SaveIndex")]
    [InlineData("DeleteAllIndex")]
    public void After_a_sister_has_saved_or_reset_the_files_count(string counter)
    {
        _game.Stage.Device.Pause();
        // The pause comes first, so that the game has saved before the record moves on by one, as
        // if a sister had saved or reset in between.
        ChangeRecord(record => record[counter] = record[counter]!.GetValue<long>() + 1);
        File.Copy(RoomFile("hall"), RoomFile("hall") + ".theirs");

        // Changed after the sister's turn, so this note has to be lost: the files win, and the
        // copy shows that the room file was left as it was.
        _game.Thing("ball").note = "overtaken";
        _game.Stage.Device.Resume();
        _game.WaitFor(_game.Menu);
        Assert.Equal(File.ReadAllBytes(RoomFile("hall") + ".theirs"), File.ReadAllBytes(RoomFile("hall")));
        _game.GoTo(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
    }

    /// <summary>Its next save would have the new version throw all rooms away once more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_old_window_closes_without_a_save_when_another_version_has_the_files(bool isInRoomChange)
    {
        if (isInRoomChange) _game.Rooms.GoToRoom(_game.Attic);
        _game.Stage.Device.Pause();
        ChangeRecord(static record => record["BuildVersion"] = "2");
        // Taken after the change to the record, so that any difference later on is the old game's
        // doing.
        var files = Files();

        _game.Thing("ball").note = "overtaken";
        _game.Stage.Device.Resume();
        Assert.True(_game.Stage.Device.IsQuitting);
        // Neither another frame nor the quitting itself may write anything.
        _game.Run(1);
        _game.Quit();
        Assert.Equal(files, Files());
        // Not through Start, which has no way to give a version. The new game has to find the hall
        // as it was before the overtaken note.
        _game = new SmallGame(_folder, version: "2");
        _game.WaitFor(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
    }

    [Fact]
    public void The_main_menu_too_is_loaded_anew_after_a_reset_by_a_sister()
    {
        _game.GoTo(_game.Menu);
        _game.Thing("sign").note = "overtaken";
        _game.Stage.Device.Pause();
        ChangeRecord(static record => record["DeleteAllIndex"] = 99);
        File.Delete(RoomFile("menu"));

        _game.Stage.Device.Resume();
        // The menu is already the current room, so waiting for it alone could end before it is
        // loaded anew. The plain name "sign" shows that the overtaken note is gone.
        _game.RunUntil(() => _game.Rooms.CurrentRoom == _game.Menu && !_game.Rooms.IsChangingRoom && _game.Things == "sign");
    }

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_sister_can_have_the_files_at_any_moment_of_a_room_change(int frames)
    {
        _game.Rooms.GoToRoom(_game.Attic);
        _game.Run(frames);
        _game.Stage.Device.Pause();
        // While the sister holds this file, the game must not write, not even at a second pause.
        // Once it is free, the room change has to finish by itself.
        using (TakeAssetFile())
        {
            var files = Files();
            _game.Stage.Device.Resume();
            _game.Run(20);
            _game.Stage.Device.Pause();
            _game.Stage.Device.Resume();
            _game.Run(20);
            Assert.Equal(files, Files());
        }

        _game.WaitFor(_game.Attic);
        Assert.Equal("chest", _game.Things);
        _game.Run(10);
        // Shows that saving works again after the sister has gone.
        _game.Thing("chest").note = "mine";
        _game.GoTo(_game.Hall);
        _game.GoTo(_game.Attic);
        Assert.Equal("mine", _game.Things);
    }

    [Fact]
    public void Who_is_asked_to_close_a_sister_can_also_leave_with_the_back_key()
    {
        _game.Quit();
        using var sister = TakeAssetFile();
        // Not through Start, which would wait for a hall that cannot be reached while the sister
        // has the file.
        _game = new SmallGame(_folder);
        foreach (var seconds in new[] { 1, 4 })
        {
            _game.Run(seconds * 30);
            _game.Stage.Input.Post(InputEvent.Back);
            _game.Run(1);
            // The back key may close the game only while the player is told of the other one. By
            // the second press, about five seconds in, that has to be the case.
            Assert.Equal(_game.Rooms.Trouble == SaveTrouble.OtherGameIsOpen, _game.Stage.Device.IsQuitting);
        }

        Assert.True(_game.Stage.Device.IsQuitting);
    }

    [Theory]
    [InlineData("SaveIndex", true)]
    [InlineData("SaveIndex", false)]
    [InlineData("DeleteAllIndex", true)]
    [InlineData("DeleteAllIndex", false)]
    public void A_room_that_a_sister_has_overtaken_is_not_saved_by_the_next_pause(string counter, bool isSisterStillOpen)
    {
        _game.Stage.Device.Pause();
        ChangeRecord(record => record[counter] = 99);
        _game.Thing("ball").note = "overtaken";

        // A using statement accepts null and then has nothing to dispose, so one block serves both
        // cases.
        using (isSisterStillOpen ? TakeAssetFile() : null)
        {
            var files = Files();
            _game.Stage.Device.Resume();
            // No frame runs between the two, so the game has had no time to load the sister's
            // state and must not save its own over it.
            _game.Stage.Device.Pause();
            Assert.Equal(files, Files());
        }

        // Opening with no time to wait works only if the paused game has let go of the file.
        TakeAssetFile().Dispose();
        _game.Stage.Device.Resume();
        _game.WaitFor(_game.Menu);
        _game.GoTo(_game.Hall);
        Assert.Equal("ball chair", _game.Things);
    }

    [Fact]
    public void What_is_played_from_a_first_start_on_a_full_disk_stays_and_is_saved_later()
    {
        Complaints.Expect("Saving has to wait");
        // Quits first, so that the game has no files open in the folder that is deleted next.
        _game.Quit();
        Directory.Delete(Path.Combine(_folder, "data"), recursive: true);

        // A folder in its place: the file can be made as little as on a full disk.
        Directory.CreateDirectory(AssetFile);
        _game = Start();
        _game.Welcome(_game.Attic);
        // A reference to an asset, which has to lead to the same attic after the restart even
        // though the asset file could not be written when it was set.
        _game.Thing("ball").any = _game.Attic;
        _game.Send("chair", _game.Attic);
        _game.GoTo(_game.Attic);
        Assert.Equal((SaveTrouble.DiskRefuses, "chair chest"), (_game.Rooms.Trouble, _game.Things));
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();

        // With the way clear, the next room change has to save what was played so far and end the
        // trouble.
        Directory.Delete(AssetFile);
        _game.GoTo(_game.Hall);
        Assert.Equal((SaveTrouble.None, "ball"), (_game.Rooms.Trouble, _game.Things));
        _game.Quit();
        _game = Start();
        Assert.Same(_game.Attic, _game.Thing("ball").any);
        _game.GoTo(_game.Attic);
        Assert.Equal("chair chest", _game.Things);
    }

    [Fact]
    public void What_is_played_without_a_look_into_the_asset_file_does_not_spoil_older_saves()
    {
        Complaints.Expect("Saving has to wait");
        _game.Thing("ball").note = "saved";
        _game.Quit();
        // The game now starts without knowing which numbers are already given out, and the asset
        // added below gets one that the hidden file already uses.
        File.Move(AssetFile, AssetFile + ".away");
        Directory.CreateDirectory(AssetFile);
        _game = Start();
        _game.Add("with a number that is taken");
        _game.GoTo(_game.Attic);

        Directory.Delete(AssetFile);
        File.Move(AssetFile + ".away", AssetFile);
        _game.GoTo(_game.Hall);
        // With the old file back, the note from before has to be read as it was.
        Assert.Equal("chair saved", _game.Things);
    }

    [Fact]
    public void A_store_hook_that_throws_does_not_keep_its_room_from_being_saved()
    {
        Complaints.Expect(nameof(InvalidOperationException));
        _game.Thing("ball").GameObject.Add<Grumpy>();
        _game.Thing("ball").note = "mine";
        _game.GoTo(_game.Attic);
        _game.GoTo(_game.Hall);
        Assert.Equal("chair mine", _game.Things);
    }

    [Fact]
    public void The_player_is_told_of_a_room_that_could_not_be_written()
    {
        Complaints.Expect(RoomFile("hall"));
        // Leaving the hall has to save it, which fails while its file is held open here. The file
        // is free again after this line, so the next time the hall is left the trouble ends.
        using (File.Open(RoomFile("hall"), FileMode.Open, FileAccess.Write, FileShare.None)) _game.GoTo(_game.Attic);
        Assert.Equal(SaveTrouble.DiskRefuses, _game.Rooms.Trouble);

        _game.GoTo(_game.Hall);
        _game.GoTo(_game.Attic);
        Assert.Equal(SaveTrouble.None, _game.Rooms.Trouble);
    }

    /// <summary>
    /// Does not wait for the file, so a test fails at once if the game still holds it.
    /// </summary>
    private FileStream TakeAssetFile() => ExclusiveFile.Open(AssetFile, TimeSpan.Zero);

    /// <summary>All that sisters share, but for the file that only one can open.</summary>
    private string[] Files() => [.. Directory.GetFiles(Path.Combine(Root, "Rooms")).Append(Path.Combine(Root, "CommonSave.json")).Order()
        .Select(static path => $"{path} {Convert.ToHexString(File.ReadAllBytes(path))}")];

    /// <summary>The family's, as another game of it would.</summary>
    private void ChangeRecord(Action<JsonNode> change)
    {
        // Reads the record and writes it back whole, so that only the changed entry differs. The
        // game should be paused or closed meanwhile.
        var path = Path.Combine(Root, "CommonSave.json");
        var record = JsonNode.Parse(File.ReadAllText(path))!;
        change(record);
        File.WriteAllText(path, record.ToJsonString());
    }

    /// <summary>
    /// Room files are named by a hash of the room's name, so the name has to be spelled as the game
    /// has it.
    /// </summary>
    private string RoomFile(string room) => Path.Combine(Root, "Rooms", NameHash.Of32(room) + ".room");

    /// <summary>
    /// Returns only once the hall is there, so it suits games that can get at their files or play
    /// on without them, but not one that a sister keeps waiting.
    /// </summary>
    private SmallGame Start()
    {
        var game = new SmallGame(_folder);
        game.WaitFor(game.Hall);
        return game;
    }
}

/// <summary>Does not want to be saved.</summary>
public class Grumpy : Component, IStoreHooks
{
    public void OnBeforeSerialize() => throw new InvalidOperationException();

    public void OnAfterDeserialize()
    {
    }
}
