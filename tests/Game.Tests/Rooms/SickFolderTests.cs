/*
 * Plays a small game on a save folder that is spoilt in between: a file stands in its way, one of
 * its files is held open, it is moved away, its records are deleted, or its rooms come from
 * another version. The usual path is Start, a new note for the ball, leaving the room or Quit so
 * that the note is saved, then the damage and another visit or Start, after which Things tells
 * which state counts. The games of one test share one folder, so what a later game knows of an
 * earlier one it has read from there.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Game.Tests.Rooms;

/// <summary>Whatever state the save folder is in, there is a room to play in, and what was saved counts again once it is well.</summary>
public sealed class SickFolderTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame? _game;

    /// <summary>
    /// Made of the group that SmallGame gives its saves and of the sharing version. The preferences
    /// lie outside, in a folder named after the game.
    /// </summary>
    private string Root => Path.Combine(_folder, "data", "family", "0.0.1");

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Where_no_folder_can_be_made_play_stays_in_memory_until_one_can()
    {
        var inTheWay = Path.Combine(_folder, "data");
        // A plain file with the name of the data folder, so that no folder can be made there.
        File.WriteAllText(inTheWay, "");
        Complaints.Expect(_folder);
        var game = Start();
        game.Thing("ball").note = "played";
        game.GoTo(game.Attic);
        Assert.Equal(SaveTrouble.DiskRefuses, game.Rooms.Trouble);
        game.GoTo(game.Hall);
        // The note has outlived a change of rooms, though nothing could be written.
        Assert.Equal("chair played", game.Things);

        File.Delete(inTheWay);
        game.GoTo(game.Attic);
        Assert.Equal(SaveTrouble.None, game.Rooms.Trouble);
        // The new game has only the disk to read from, so the hall must have been written after
        // the way was clear, although the player left it before.
        Assert.Equal("chair played", Start().Things);
    }

    /// <summary>A file, and what a player finds who has called the ball "mine" before and "new" while the file could not be read.</summary>
    [Theory]
    [InlineData("hall.room", "ball chair", "chair mine")]
    [InlineData("hall.ids", "chair mine", "chair mine")]
    [InlineData("CommonSave.json", "chair mine", "chair new")]
    [InlineData("one/GameData.json", "chair mine", "chair new")]
    [InlineData("../../one/files/preferences.json", "chair mine", "chair new")]
    public void A_file_that_may_not_be_read_stays_whole_and_counts_again(string file, string meanwhile, string afterwards)
    {
        var game = Start();
        game.Stage.Storage.Preferences.Set("coins", 3);
        game.Thing("ball").note = "mine";
        game.GoTo(game.Attic);
        // Everything is on disk from here on, with the ball called "mine" and three coins.
        game.Quit();

        var path = Path.Combine(Root, file);
        // Files of a room are named by the hash of its name: "hall.ids" becomes Rooms, the hash of
        // "hall", and ".ids".
        if (file.StartsWith("hall")) path = Path.Combine(Root, "Rooms", NameHash.Of32("hall") + Path.GetExtension(file));
        var before = File.ReadAllBytes(path);
        Complaints.Expect(Path.GetFileName(path));
        // FileShare.None keeps the game from opening the file while this stream lives.
        using (var held = new FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            game = Start();
            Assert.Equal(meanwhile, game.Things);
            // Without its room file the hall starts as the world has it, so the ball is still
            // called "ball"; in the other cases the saved note is there.
            game.Thing(meanwhile.Contains("mine") ? "mine" : "ball").note = "new";
            game.GoTo(game.Attic);
            game.GoTo(game.Hall);
            Assert.Equal("chair new", game.Things);
            game.Stage.Storage.Preferences.Set("days", 1);
            game.Stage.Storage.Preferences.Flush();
            held.Position = 0;
            // Asks for one byte more than there was, so that a file that has grown is noticed as
            // well. ReadBytes simply returns less at the end of the stream.
            Assert.Equal(before, new BinaryReader(held).ReadBytes(before.Length + 1));
        }

        game.GoTo(game.Attic);
        game.GoTo(game.Hall);
        // The file is free again. For the two files of the hall the saved "mine" wins over the
        // "new" of the meantime; for the others "new" was written and stays.
        Assert.Equal(afterwards, game.Things);
        game.Quit();
        game = Start();
        Assert.Equal(afterwards, game.Things);
        // The coins are from before and the days from while the file was held, so neither may
        // overwrite the other, even where the preferences were the file.
        Assert.Equal((3, 1), (game.Stage.Storage.Preferences.GetInt("coins"), game.Stage.Storage.Preferences.GetInt("days")));
        // A file that is merely held is not damaged, so none may be set aside.
        Assert.Empty(Directory.GetFiles(_folder, "*.unreadable-*", SearchOption.AllDirectories));
    }

    /// <summary>Windows lets nobody take away a folder with open files, but for the whole disk.</summary>
    [Fact]
    public void A_folder_that_goes_while_it_is_open_and_comes_back_has_all_that_was_left_there()
    {
        if (OperatingSystem.IsWindows()) return;

        var game = Start();
        game.Thing("ball").note = "mine";
        game.GoTo(game.Attic);
        var data = Path.Combine(_folder, "data");
        Directory.Move(data, data + ".away");
        File.WriteAllText(data, "");
        Complaints.Expect(_folder);
        game.GoTo(game.Hall);
        // The hall's file is out of reach, so the room starts as the world has it.
        Assert.Equal("ball chair", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal(SaveTrouble.DiskRefuses, game.Rooms.Trouble);

        File.Delete(data);
        Directory.Move(data + ".away", data);
        game.GoTo(game.Hall);
        // The folder that has come back wins over the untouched hall that was played in the
        // meantime.
        Assert.Equal("chair mine", game.Things);
        game.Thing("mine").note = "still mine";
        game.Quit();
        Assert.Equal("chair still mine", Start().Things);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    public void A_lost_record_costs_no_room(string? record)
    {
        var game = Start();
        game.Thing("ball").note = "mine";
        // No room has been left, so it is Quit that saves the note.
        game.Quit();
        foreach (var path in Directory.GetFiles(Root, "*.json", SearchOption.AllDirectories))
        {
            File.Delete(path);
            // The empty record stands for a file that exists but has nothing in it; with null
            // there is no file at all.
            if (record is not null) File.WriteAllText(path, record);
        }

        Assert.Equal("chair mine", Start().Things);
    }

    [Theory]
    [InlineData("0.0.1", false)]
    [InlineData("0.0.2", true)]
    public void Without_records_only_a_clean_folder_is_to_be_cleared(string folder, bool expected)
    {
        // The game goes on running, as HandleAwake below needs its runner. It has used 0.0.1, so
        // that folder must be kept even without records, while 0.0.2 has never been used.
        Start();
        foreach (var path in Directory.GetFiles(Root, "*.json", SearchOption.AllDirectories)) File.Delete(path);
        var saves = DataAsset.Create<SaveManager>();
        (saves.GameGroup, saves.SharingVersion) = ("family", folder);
        saves.HandleAwake(ManagerRunner.FindManagerRunner()!);

        Assert.Equal(expected, saves.ShouldDeleteSave);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rooms_in_an_old_format_go_as_soon_as_they_can(bool isClosedMeanwhile)
    {
        var game = Start();
        game.Thing("ball").note = "old";
        game.GoTo(game.Attic);
        game.Quit();

        // Nothing can be written there, so the disk refuses the whole commit.
        var inTheWay = Path.Combine(Root, "CommonSave.json.next");
        Directory.CreateDirectory(inTheWay);
        Complaints.Expect("Saving has to wait");
        // Another version of the saves, so the ball called "old" must not come back, even while
        // the old files cannot be removed.
        game = Start("2");
        Assert.Equal("ball chair", game.Things);
        game.GoTo(game.Attic);
        game.Saves.IsDaytime = false;
        // Closed here, the game has had no chance to write, and the next one meets the old rooms
        // again. Otherwise the same game has to finish the work by itself.
        if (isClosedMeanwhile) game.Quit();
        Directory.Delete(inTheWay);
        if (isClosedMeanwhile) game = Start("2");
        game.GoTo(game.Menu);
        game.GoTo(game.Hall);
        Assert.Equal("ball chair", game.Things);
        game.Thing("ball").note = "new";
        game.Quit();
        Assert.Equal("chair new", Start("2").Things);
    }

    [Fact]
    public void A_manager_that_cannot_begin_leaves_the_others_their_work()
    {
        Complaints.Expect(nameof(InvalidOperationException));
        // Not by Start, which has no way to pass further managers.
        _game = new SmallGame(_folder, more: static () => [DataAsset.Create<Clumsy>()]);
        // Joins after the constructor has run its first frame, so it hears only what is raised
        // later.
        _game.Rooms.OnRoomsInitialized += static () => throw new InvalidOperationException();
        _game.WaitFor(_game.Hall);
    }

    /// <summary>Starts the game anew; one that still runs is killed.</summary>
    private SmallGame Start(string version = "1")
    {
        // Callers have to go on with the game returned here, since the one they held is disposed
        // of.
        _game?.Dispose();
        _game = new SmallGame(_folder, version: version);
        _game.WaitFor(_game.Hall);
        return _game;
    }

    /// <summary>
    /// Fails both when it wakes and when it starts, so that neither round may stop at the first
    /// exception.
    /// </summary>
    private sealed class Clumsy : ManagerBase
    {
        public override int Order => int.MinValue;

        public override void HandleAwake(ManagerRunner runner) => throw new InvalidOperationException();

        public override void HandleStart(ManagerRunner runner) => throw new InvalidOperationException();
    }
}
