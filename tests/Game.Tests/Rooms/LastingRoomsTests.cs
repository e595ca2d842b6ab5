/*
 * Plays whole games in a temporary folder while something stands in the way of their saves: files
 * of a newer version, a directory where a file should go, a copied or shortened list, or files
 * that cannot be changed. Start replaces the running game with a new one on the same folder, and
 * the tests read Things, Trouble and KeepPlayer to see what was kept. Hold marks a file through
 * Mark and hands back a HeldFile that takes the mark off again when disposed. Changing rooms,
 * pausing and quitting are moments of saving, so what a test wants kept has to come before one of
 * them.
 */
using System.Diagnostics;
using Framework.Core;
using Framework.Core.Managers;

namespace Game.Tests.Rooms;

/// <summary>Neither an old copy of the game nor a cloud or a scanner that meddles with the folder takes rooms or things away.</summary>
public sealed class LastingRoomsTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private SmallGame? _game;

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Versions compare part by part as numbers: as text "10" would come before "2", and "1.10"
    /// before "1.9", and the newer saves would pass for old ones.
    /// </summary>
    [Theory]
    [InlineData("2", "10")]
    [InlineData("1.9", "1.10")]
    public void An_old_copy_of_the_game_plays_beside_newer_saves_and_leaves_them_alone(string older, string newer)
    {
        var game = Start(newer);
        game.Thing("ball").note = "mine";
        game.Stage.Storage.Preferences.Set("coins", 3);
        game.GoTo(game.Attic);
        game.Quit();
        var files = Files();

        Complaints.Expect("has saves of a newer version of the game");
        game = Start(older);
        Assert.Equal((SaveTrouble.DiskRefuses, "ball chair"), (game.Rooms.Trouble, game.Things));
        game.Thing("ball").note = "played";
        game.Stage.Storage.Preferences.Set("coins", 1);
        game.GoTo(game.Attic);
        game.Rooms.ResetAllRooms();
        game.GoTo(game.Hall);
        game.Quit();
        Assert.Equal(files, Files());
        Assert.Equal("chair mine", Start(newer).Things);
    }

    /// <summary>What an old copy has played is gone afterwards in any case.</summary>
    [Theory]
    [InlineData("2", true)]
    [InlineData("1", false)]
    public void Only_what_the_disk_is_to_keep_keeps_the_player_from_a_sister(string version, bool expected)
    {
        Start("2").Quit();
        if (!expected) Complaints.Expect("has saves of a newer version of the game");
        Complaints.Expect("Saving has to wait");
        var game = Start(version);
        // A directory of that name keeps the new room file from being written at all, unlike a
        // held room file, beside which the new one can still lie.
        var inTheWay = game.Saves.GetRoomFilePath(game.Hall.RoomIdentifier) + ".next";
        Directory.CreateDirectory(inTheWay);
        game.Stage.Device.Pause();
        // The game of version 2 still has a save to bring to the disk, so the player is kept; that
        // of version 1 stands beside newer saves and has nothing to bring there.
        Assert.Equal(expected, game.Rooms.KeepPlayer());

        game.Stage.Device.Resume();
        Directory.Delete(inTheWay);
        game.Stage.Device.Pause();
        Assert.False(game.Rooms.KeepPlayer());
    }

    /// <summary>It lies beside that file, and the sister reads it there.</summary>
    [Fact]
    public void What_waits_for_a_file_in_use_keeps_nobody_from_a_sister()
    {
        Complaints.Expect("Saving has to wait");
        var game = Start();
        using var file = Hold(game.Saves.GetRoomFilePath(game.Hall.RoomIdentifier));
        game.Thing("ball").note = "mine";
        game.Stage.Device.Pause();
        Assert.Equal((SaveTrouble.DiskRefuses, false), (game.Rooms.Trouble, game.Rooms.KeepPlayer()));
    }

    [Fact]
    public void Where_nobody_may_write_nobody_is_kept_from_a_sister()
    {
        Complaints.Expect("Saving has to wait");
        var game = Start();
        var database = Path.Combine(game.Saves.GetSharingDirectory(), SaveManager.IdentifierManagerFileName);
        game.Quit();
        // Both are held after the first game has quit, so that just the second one meets the
        // hindrance. The marks go when the method ends, before Dispose deletes the folder.
        using var file = Hold(database);
        using var folder = Hold(game.Saves.GetRoomsPath());

        game = Start();
        game.Thing("ball").note = "mine";
        game.Stage.Device.Pause();
        Assert.False(game.Rooms.KeepPlayer());
    }

    /// <summary>Where nothing tells whose it is, it stays.</summary>
    [Theory]
    [InlineData("a copy of its list", "ball chair, chest")]
    [InlineData("half its list", "chair, ball chest")]
    public void What_is_sent_home_is_found_again_though_there_is(string harm, string expected)
    {
        var game = Start();
        game.Welcome(game.Attic);
        game.Send("ball", game.Attic);
        game.GoTo(game.Attic);
        var list = game.Saves.GetInitialIdentifiersFilePath(game.Hall.RoomIdentifier);
        if (harm == "a copy of its list")
        {
            File.Copy(list, Path.ChangeExtension(list, null) + " (conflicted copy).ids");
        }
        else
        {
            Complaints.Expect(Path.GetFileName(list));
            Complaints.Expect("Unlinked object dosen't have original game:ball");
            // Without its last four bytes the list no longer tells that the ball belongs to the
            // hall, so the ball stays in the attic.
            File.WriteAllBytes(list, File.ReadAllBytes(list)[..^4]);
        }

        var ball = game.Thing("ball").GameObject;
        game.Rooms.CurrentRoom!.AddToDestroyList(game.Rooms.AssetDatabase.GetIdentifier(ball.InstanceId), ball);
        game.GoTo(game.Hall);
        var atHome = game.Things;
        game.GoTo(game.Attic);
        Assert.Equal(expected, $"{atHome}, {game.Things}");
    }

    /// <summary>A backup has it in hand while the player leaves, and for a part of the next visit.</summary>
    [Theory]
    [InlineData("attic")]
    [InlineData("record")]
    public void What_was_carried_to_another_room_is_there_though_a_file_was_in_use(string held)
    {
        Complaints.Expect("Saving has to wait");
        var game = Start();
        game.GoTo(game.Attic);
        game.GoTo(game.Hall);
        // The attic's file or the common record is held from before the ball leaves until the
        // second game is back in the hall. The earlier visit to the attic has already saved that
        // room once.
        using (Hold(held == "attic" ? game.Saves.GetRoomFilePath(game.Attic.RoomIdentifier) : Path.Combine(game.Saves.GetSharingDirectory(), SaveManager.CommonSaveFileName)))
        {
            game.Send("ball", game.Attic);
            game.Quit();

            game = Start();
            game.Welcome(game.Attic);
            game.GoTo(game.Attic);
            Assert.Equal("ball chest", game.Things);
            game.Stage.Device.Pause();
            game.Stage.Device.Resume();
            // The unfinished save must not pass for somebody else's at the return from the pause
            // and send the player to a room anew.
            Assert.Null(game.Rooms.NextRoom);
            game.Thing("ball").note = "mine";
            game.GoTo(game.Hall);
        }

        game.Saves.IsDaytime = false;
        game.Quit();
        game = Start();
        Assert.Equal((false, "chair"), (game.Saves.IsDaytime, game.Things));
        game.GoTo(game.Attic);
        Assert.Equal("chest mine", game.Things);
    }

    /// <summary>As when a scanner has it. The ball has left the hall, whose new room has another one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_room_that_a_reset_cannot_delete_is_as_new_all_the_same(bool isKilled)
    {
        var game = Start();
        game.Welcome(game.Attic);
        game.Send("ball", game.Attic);
        game.GoTo(game.Attic);
        // A sign of the old attic: if its undeletable file were read after the reset, this
        // reference would still be there instead of null.
        game.Thing("chest").any = game.Hall;
        game.GoTo(game.Hall);
        Complaints.Expect("Could not delete");
        Complaints.Expect("Saving has to wait");
        using (Hold(game.Saves.GetRoomFilePath(game.Attic.RoomIdentifier)))
        using (Hold(game.Saves.GetInitialIdentifiersFilePath(game.Attic.RoomIdentifier)))
        {
            game.Rooms.ResetAllRooms();
            // Start disposes the running game without quitting, so the new one has to learn of the
            // reset from the disk.
            if (isKilled) game = Start();
            else game.GoTo(game.Hall);
            Assert.Equal("ball chair", game.Things);
            game.GoTo(game.Attic);
            Assert.Equal(("chest", null), (game.Things, game.Thing("chest").any));
            game.Thing("chest").any = game.Menu;
        }

        game.Quit();
        game = Start();
        Assert.Equal("ball chair", game.Things);
        game.GoTo(game.Attic);
        Assert.Equal("chest", game.Things);
        Assert.Same(game.Menu, game.Thing("chest").any);
    }

    [Fact]
    public void Whoever_has_reset_the_rooms_while_their_record_was_in_use_is_not_sent_away_for_it()
    {
        Complaints.Expect("could not be written");
        Complaints.Expect("Saving has to wait");
        var game = Start();
        using (Hold(Path.Combine(game.Saves.GetSharingDirectory(), SaveManager.CommonSaveFileName)))
        {
            game.Rooms.ResetAllRooms();
            game.GoTo(game.Hall);
        }

        game.Stage.Device.Pause();
        game.Stage.Device.Resume();
        Assert.Null(game.Rooms.NextRoom);
    }

    /// <summary>Keeps a file from being changed and deleted until the result is disposed.</summary>
    private static HeldFile Hold(string file)
    {
        // On Linux chattr +i makes a file unchangeable, which needs special rights and a file
        // system that knows the mark. Elsewhere the test is skipped, and && keeps chattr from
        // being started at all on other systems.
        Assert.SkipUnless(OperatingSystem.IsLinux() && Mark(file, "+i"), "Nobody here can keep a file from being deleted.");
        return new HeldFile(file);
    }

    private static bool Mark(string file, string mark)
    {
        using var process = Process.Start(new ProcessStartInfo("chattr", [mark, file]) { RedirectStandardError = true })!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    /// <summary>
    /// Sorted, so that two lists can be compared entry by entry; a file added, removed or altered
    /// by one byte makes them differ.
    /// </summary>
    private string[] Files() => [.. Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Order().Select(static path => $"{path} {Convert.ToHexString(File.ReadAllBytes(path))}")];

    /// <summary>
    /// Dispose without Quit is as good as killing the game: play since the last save is lost. The
    /// new game is returned once it stands in the hall.
    /// </summary>
    private SmallGame Start(string version = "1")
    {
        _game?.Dispose();
        _game = new SmallGame(_folder, version: version);
        _game.WaitFor(_game.Hall);
        return _game;
    }

    private sealed class HeldFile(string file) : IDisposable
    {
        public void Dispose() => Mark(file, "-i");
    }
}
