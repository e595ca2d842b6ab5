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

        var dice = new Random(7);
        var clock = Stopwatch.StartNew();
        for (var round = 1; round <= rounds && clock.Elapsed < s_longest; round++)
        {
            PlayAndKill(dice, TimeSpan.FromMilliseconds(dice.Next(600, 3000)));
            var after = Census.Take(_folder, complaints);
            complaints.AddRange(Census.Compare(before, after));
            Assert.True(complaints.Count == 0, $"Round {round}: {string.Join('\n', complaints)}");
        }
    }

    private void PlayAndKill(Random dice, TimeSpan life)
    {
        var script = Path.Combine(_folder, "script.txt");
        File.WriteAllText(script, RandomPlay.Write(dice, seconds: 600));
        using var game = RandomPlay.Start(script, _folder);
        if (!game.WaitForExit(life)) game.Kill();
        game.WaitForExit();
    }
}
