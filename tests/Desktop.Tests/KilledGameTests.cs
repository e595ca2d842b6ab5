using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>
/// Children pull plugs. The real program plays at random and is killed at any moment, again and again: no thing may get
/// lost, none may be there twice, and every room must open.
/// </summary>
[Collection(nameof(Census))]
public sealed class KilledGameTests : IDisposable
{
    /// <summary>Set to 200 for the long form.</summary>
    private const string RoundsVariable = "ROOMFOLK_KILLS";

    private static readonly TimeSpan s_longest = TimeSpan.FromMinutes(20);

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-kill-").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void Nothing_gets_lost_when_the_game_is_killed()
    {
        var rounds = int.TryParse(Environment.GetEnvironmentVariable(RoundsVariable), out var wanted) ? wanted : 10;
        var complaints = new List<string>();
        var before = Census.Take(_folder, complaints);
        Assert.NotEmpty(before);

        // Each start leads to the street, where it is a guest from a room that has not been visited since.
        using (var game = new CuedGame(_folder, "roomfolk", "bedroom", $"0 wait\n{CuedGame.Carry("loving-teddy", "door-to-street")}6 up\n7 look loving-teddy\n8 quit"))
        {
            game.Finish();
        }

        var dice = new Random(7);
        var clock = Stopwatch.StartNew();
        for (var round = 1; round <= rounds && clock.Elapsed < s_longest; round++)
        {
            PlayAndKill(dice, TimeSpan.FromMilliseconds(dice.Next(600, 3000)), byHangingUp: round % 3 == 0 && !OperatingSystem.IsWindows());
            var after = Census.Take(_folder, complaints);
            complaints.AddRange(Census.Compare(before, after));
            Assert.True(complaints.Count == 0, $"Round {round}: {string.Join('\n', complaints)}");
        }
    }

    [Fact]
    public void A_game_whose_terminal_is_closed_saves()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nothing sends that signal there.");
        var script = Path.Combine(_folder, "script.txt");
        File.WriteAllText(script, "0 wait\n1000000 quit");
        using var isPlaying = new ManualResetEventSlim();
        using var game = RealProgram.Start(_folder, null, _ => isPlaying.Set(), ["--headless", "--script", script, "--data", _folder, "--room", "closet"]);
        try
        {
            Assert.True(isPlaying.Wait(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken));

            var record = Directory.GetFiles(_folder, "CommonSave.json", SearchOption.AllDirectories).Single();
            var before = File.ReadAllText(record);
            game.StandardInput.WriteLine();
            HangUp(game);
            Assert.Equal(0, game.ExitCode);
            Assert.NotEqual(before, File.ReadAllText(record));
        }
        finally
        {
            game.Kill();
        }
    }

    private void PlayAndKill(Random dice, TimeSpan life, bool byHangingUp)
    {
        var script = Path.Combine(_folder, "script.txt");
        File.WriteAllText(script, RandomPlay.Write(dice, seconds: 600));
        using var game = RandomPlay.Start(script, _folder);
        if (!game.WaitForExit(life) && byHangingUp) HangUp(game);
        game.Kill();
        game.WaitForExit();
    }

    /// <summary>As the closing of its terminal does.</summary>
    private static void HangUp(Process game)
    {
        using var signal = Process.Start("sh", ["-c", $"kill -HUP {game.Id}"]);
        Assert.True(game.WaitForExit(TimeSpan.FromSeconds(30)), "The game did not end.");
    }
}
