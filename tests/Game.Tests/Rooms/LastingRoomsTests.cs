using System.Diagnostics;
using Framework.Core;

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
        var inTheWay = game.Saves.GetRoomFilePath(game.Hall.RoomIdentifier) + ".next";
        Directory.CreateDirectory(inTheWay);
        game.Stage.Device.Pause();
        Assert.Equal(expected, game.Rooms.KeepPlayer());

        game.Stage.Device.Resume();
        Directory.Delete(inTheWay);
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
            File.WriteAllBytes(list, File.ReadAllBytes(list)[..^4]);
        }

        var ball = game.Thing("ball").GameObject;
        game.Rooms.CurrentRoom!.AddToDestroyList(game.Rooms.AssetDatabase.GetIdentifier(ball.InstanceId), ball);
        game.GoTo(game.Hall);
        var atHome = game.Things;
        game.GoTo(game.Attic);
        Assert.Equal(expected, $"{atHome}, {game.Things}");
    }

    /// <summary>As when a scanner has it.</summary>
    [Fact]
    public void A_room_that_a_reset_cannot_delete_keeps_its_pictures()
    {
        var game = Start();
        game.Thing("ball").any = game.Attic;
        game.GoTo(game.Attic);
        var file = game.Saves.GetRoomFilePath(game.Hall.RoomIdentifier);
        Assert.SkipUnless(OperatingSystem.IsLinux() && Mark(file, "+i"), "Nobody here can keep a file from being deleted.");
        Complaints.Expect("Could not delete");
        try
        {
            game.Rooms.ResetAllRooms();
            game.GoTo(game.Menu);
            game.Thing("sign").any = game.Menu;
            game.GoTo(game.Hall);
            Assert.Same(game.Attic, game.Thing("ball").any);
        }
        finally
        {
            Mark(file, "-i");
        }
    }

    private static bool Mark(string file, string mark)
    {
        using var process = Process.Start(new ProcessStartInfo("chattr", [mark, file]) { RedirectStandardError = true })!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }

    private string[] Files() => [.. Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Order().Select(static path => $"{path} {Convert.ToHexString(File.ReadAllBytes(path))}")];

    private SmallGame Start(string version = "1")
    {
        _game?.Dispose();
        _game = new SmallGame(_folder, version: version);
        _game.WaitFor(_game.Hall);
        return _game;
    }
}
