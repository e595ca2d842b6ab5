namespace Desktop.Tests;

/// <summary>
/// Both games in the hands of a <see cref="WildChild"/>, who also closes and opens them: nothing may fail, get lost or out
/// of reach, or keep growing.
/// </summary>
[Collection(nameof(Census))]
public sealed class LongPlayTests(ITestOutputHelper output) : IDisposable
{
    private static readonly string[] s_mustDo = [WildChild.TakesGift, WildChild.TakesOut, WildChild.PutsAway];

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-long-").FullName;
    private readonly List<string> _complaints = [];
    private readonly List<string> _deeds = [];
    private readonly Growth _growth = new();

    public void Dispose() => LongForm.TidyUp(_folder, output);

    [Fact]
    public void A_wild_child_breaks_nothing()
    {
        // Rounds through all rooms of both games, each of some ten minutes of play.
        var form = LongForm.Of("ROOMFOLK_PLAY");
        var (rounds, seed) = form ?? new LongForm(1, 1);
        var ledger = new Ledger(_folder);

        // Chance may have it miss the drawer or the gift in one short round, but not in three.
        for (var round = 0; round < rounds || (round < 3 && s_mustDo.Except(_deeds).Any()); round++)
        {
            foreach (var game in OpenGame.Family)
            {
                Play(game, 1000 * seed + round, round, stay: form is null ? 6 : 25);
                _complaints.AddRange(ledger.Check());
            }

            _growth.Watch(ledger);

            // A later round could bring back within reach what this one has left out of it.
            _complaints.AddRange(Census.Check(_folder).Select(complaint => $"After round {round}: {complaint}"));
        }

        output.WriteLine($"{LongForm.Tally(_deeds)}\n{_growth}");
        _complaints.AddRange(_growth.Complaints);
        Assert.True(_complaints.Count == 0, string.Join('\n', _complaints));
        Assert.Empty(s_mustDo.Except(_deeds));
    }

    private void Play(string name, int seed, int round, float stay)
    {
        Dice.Shared = new Dice(seed);
        using var game = new OpenGame(_folder, name);
        using var display = new MemoryDisplay();
        game.Stage.Calendar.Now = new DateTime(2031, 3, 1).AddDays(30 * round);
        var child = new WildChild(seed) { Stay = stay };
        var loop = new GameLoop(game.Stage, display, TouchScript.Parse("0 quit")) { Hurries = true, StaysInGame = true, Guide = child };
        child.OnDeed += _deeds.Add;
        loop.OnShown += _growth.Watch;
        loop.Run();
        var visits = OpenGame.Rooms.Rooms.Where(static room => room != OpenGame.Rooms.StartRoom).Select(static room => WildChild.ComesTo + room!.Name);
        _complaints.AddRange(visits.Except(_deeds).Select(static deed => $"The child never {deed}."));
    }
}
