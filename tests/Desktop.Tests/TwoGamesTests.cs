using System.Collections.Concurrent;
using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>
/// Two games of the family on one folder, each with a wild child. Only one can have the files; the other waits until it is
/// minimised or closed.
/// </summary>
[Collection(nameof(Census))]
public sealed class TwoGamesTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>However slow the machine is, they play on for these; but not beyond so many starts of each.</summary>
    private const int LeastTurns = 6, MostStartsForThem = 12;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-two-").FullName;
    private readonly ConcurrentQueue<(string Game, string Deed)> _deeds = [];

    private int Turns => _deeds.Zip(_deeds.Skip(1)).Count(static pair => pair.First.Game != pair.Second.Game);

    public void Dispose() => LongForm.TidyUp(_folder, output);

    [Fact]
    public async Task Sisters_take_turns_and_lose_nothing()
    {
        var (seconds, seed) = LongForm.Of("ROOMFOLK_SISTERS") ?? new LongForm(0, 1);
        using var town = new SharedTown();
        await Task.WhenAll(OpenGame.Family.Select((game, i) => Task.Run(() => Play(game, new Random(2 * seed + i), TimeSpan.FromSeconds(seconds), town))));

        output.WriteLine($"{Turns} turns.\n{LongForm.Tally(_deeds.Select(static deed => $"{deed.Game} {deed.Deed}"))}");
        var complaints = Census.Check(_folder);
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
        Assert.True(Turns >= LeastTurns, $"The games took only {Turns} turns.");
    }

    /// <summary>Starts the game again and again until the time is over. The sister has her own rooms and the town's in turn.</summary>
    private void Play(string game, Random dice, TimeSpan length, SharedTown town)
    {
        var clock = Stopwatch.StartNew();
        for (var start = 0; clock.Elapsed < length || (Turns < LeastTurns && start < MostStartsForThem); start++)
        {
            using var child = new ChildAtPlay(_folder, game, dice.Next(), start, "--world", start % 2 == 0 ? WorldFolder.Find() : town.Folder);
            for (var left = dice.Next(3, 10 + Math.Min(5 * start, 40)); left > 0 && child.Await("") is { } deed; left--) _deeds.Enqueue((game, deed));
            child.Close();
        }
    }
}
