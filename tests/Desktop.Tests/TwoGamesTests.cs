using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>
/// Two games of the family on one folder. Only one can have the files; the other waits until it is minimised or closed.
/// </summary>
[Collection(nameof(Census))]
public sealed class TwoGamesTests : IDisposable
{
    private static readonly TimeSpan s_length = TimeSpan.FromMinutes(1);

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-two-").FullName;
    private readonly SharedTown _town = new();

    public void Dispose()
    {
        _town.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task Sisters_take_turns_and_lose_nothing()
    {
        var complaints = new List<string>();
        var before = Census.Take(_folder, complaints);

        var starts = await Task.WhenAll(Play("roomfolk", seed: 1), Play("merfolk", seed: 2));
        Assert.All(starts, static count => Assert.True(count > 3, $"One game came to play only {count} times."));

        var after = Census.Take(_folder, complaints);
        complaints.AddRange(Census.Compare(before, after));
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    /// <summary>Starts the game again and again until the minute is over.</summary>
    /// <returns>How often it has played to its end.</returns>
    private Task<int> Play(string game, int seed) => Task.Run(() =>
    {
        var dice = new Random(seed);
        var clock = Stopwatch.StartNew();
        var count = 0;
        while (clock.Elapsed < s_length)
        {
            var script = Path.Combine(_folder, game + ".txt");
            File.WriteAllText(script, RandomPlay.Write(dice, seconds: dice.Next(10, 60)));
            using var process = RandomPlay.Start(script, _folder, "--game", game, "--world", _town.Folder);
            if (!process.WaitForExit(TimeSpan.FromSeconds(30)))
            {
                process.Kill(entireProcessTree: true);
                throw new TimeoutException($"{game} did not come to its end.");
            }

            Assert.Equal(0, process.ExitCode);
            count++;
        }

        return count;
    });
}
