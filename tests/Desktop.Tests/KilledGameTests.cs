namespace Desktop.Tests;

/// <summary>
/// Children pull plugs. A wild child plays both games, and the program is killed at any moment, again and again: no thing
/// may get lost, none may be there twice, and every room must open.
/// </summary>
[Collection(nameof(Census))]
public sealed class KilledGameTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>Then the saves begin anew, for first visits and gifts do not come again.</summary>
    private const int KillsOnOneFolder = 50;

    /// <summary>What a kill follows in turn, and within how many milliseconds. A save takes few. Null is the start of the program.</summary>
    private static readonly (string? Deed, int Within)[] s_moments =
    [
        (WildChild.TakesOut, 300), (WildChild.Leaves, 80), (WildChild.Carries, 200), (RealProgram.GoesOver, 1000), (WildChild.PutsAway, 300),
        (null, 1500), (WildChild.TakesGift, 200), (WildChild.Leaves, 80), (WildChild.ComesTo, 500),
    ];

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-kill-").FullName;
    private readonly List<string> _complaints = [];
    private readonly List<string> _kills = [];

    public void Dispose() => LongForm.TidyUp(_folder, output);

    [Fact]
    public void Nothing_gets_lost_when_the_game_is_killed()
    {
        var (kills, seed) = LongForm.Of("ROOMFOLK_KILLS") ?? new LongForm(10, 1);
        var dice = new Random(seed);
        for (var done = 0; done < kills; done += KillsOnOneFolder)
        {
            var saves = Directory.CreateDirectory(Path.Combine(_folder, $"{done}")).FullName;
            RealProgram.LetScriptsOpen(saves);
            var ledger = new Ledger(saves);
            for (var kill = done; kill < Math.Min(kills, done + KillsOnOneFolder); kill++)
            {
                PlayAndKill(saves, dice, kill);
                Note(kill, ledger.Check());
            }

            Note(done, Census.Check(saves));
            output.WriteLine($"{Math.Min(kills, done + KillsOnOneFolder)} kills.");
        }

        output.WriteLine(LongForm.Tally(_kills));
        Assert.True(_complaints.Count == 0, string.Join('\n', _complaints));
    }

    [Fact]
    public void A_game_whose_terminal_is_closed_saves()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nothing sends that signal there.");
        Assert.SkipWhen(RealProgram.Ignores("HUP"), "The tests were started to outlive their terminal, and so is the game.");
        var script = Path.Combine(_folder, "script.txt");
        File.WriteAllText(script, "0 wait\n1000000 quit");
        using var isPlaying = new ManualResetEventSlim();
        using var game = RealProgram.Start(_folder, _ => isPlaying.Set(), ["--headless", "--script", script, "--data", _folder, "--room", "closet"]);
        try
        {
            Assert.True(isPlaying.Wait(RealProgram.Patience, TestContext.Current.CancellationToken));

            var record = Directory.GetFiles(_folder, "CommonSave.json", SearchOption.AllDirectories).Single();
            var before = File.ReadAllText(record);
            game.StandardInput.WriteLine();
            RealProgram.End(game, "HUP");
            Assert.Equal(0, game.ExitCode);
            Assert.NotEqual(before, File.ReadAllText(record));
        }
        finally
        {
            game.Kill();
        }
    }

    private void PlayAndKill(string saves, Random dice, int kill)
    {
        var (game, moment) = (kill % 3 == 2 ? "merfolk" : "roomfolk", s_moments[kill % s_moments.Length]);
        using var child = new ChildAtPlay(saves, game, dice.Next(), start: kill);
        if (moment.Deed is not null)
        {
            // First it gets somewhere. What is waited for may not come soon, or never again.
            child.Await(WildChild.ComesTo);
            if (moment.Deed == RealProgram.GoesOver) child.Await(moment.Deed);
            else for (var left = 10; left > 0 && child.Await("")?.StartsWith(moment.Deed, StringComparison.Ordinal) == false;) left--;
        }

        Thread.Sleep(dice.Next(moment.Within));

        // A child who has closed the game by itself plays again; a game that has failed would do so for ever.
        if (child.HasEnded)
        {
            if (!child.HasFailed) PlayAndKill(saves, dice, kill);
            return;
        }

        child.Kill();
        var room = child.Deeds.LastOrDefault(static deed => deed.StartsWith(WildChild.ComesTo, StringComparison.Ordinal));
        _kills.Add($"in {room?[WildChild.ComesTo.Length..] ?? game + "'s start"}");
        if (child.Deeds.LastOrDefault() is { } last && last != room) _kills.Add($"after it {last}");
        if (Directory.EnumerateFiles(saves, "*", SearchOption.AllDirectories).Any(static file => Path.GetExtension(file) is ".next" or ".journal")) _kills.Add("with a save half written");
    }

    /// <summary>A long run goes on, and tells at once.</summary>
    private void Note(int kill, List<string> complaints)
    {
        foreach (var complaint in complaints.Select(complaint => $"Kill {kill}: {complaint}"))
        {
            _complaints.Add(complaint);
            output.WriteLine(complaint);
        }
    }
}
