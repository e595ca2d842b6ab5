namespace Desktop.Tests;

/// <summary>
/// Two real programs on one folder. One is minimised on its way through a door with the teddy, the other carries something
/// else out of the same room, and both are closed and minimised at each step of what follows: every thing exists once.
/// </summary>
[Collection(nameof(Census))]
public sealed class HandOverTests : IDisposable
{
    /// <summary>Set it to have each way of coming back follow each moment.</summary>
    private const string LongFormVariable = "ROOMFOLK_HANDOVERS";

    /// <summary>In frames: before the door, behind the falling curtain, each frame between the two rooms, and arrived.</summary>
    private static readonly int[] s_moments = [75, 105, .. Enumerable.Range(FirstOfChange, 10), 170];

    private const int FirstOfChange = 109;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-hand-over-").FullName;
    private readonly SharedTown _town = new();

    private enum Return
    {
        MinimisedWhileWaiting,
        ClosedWhileWaiting,
        MinimisedAtOnce,
        ClosedAtOnce,
    }

    public void Dispose()
    {
        _town.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Every_thing_exists_once()
    {
        var ways = Enum.GetValues<Return>();
        (int Frame, Return Way)[] cases = Environment.GetEnvironmentVariable(LongFormVariable) is null
            ? [.. s_moments.Where(static (_, i) => i % 2 == 0).Select((frame, i) => (frame, ways[i % ways.Length]))]
            : [.. from frame in s_moments from way in ways select (frame, way)];

        Parallel.ForEach(cases, new ParallelOptions { MaxDegreeOfParallelism = 2 }, one => HandOver(FolderOf(one), one.Frame, one.Way));
        foreach (var one in cases)
        {
            var complaints = Census.Check(FolderOf(one));
            Assert.True(complaints.Count == 0, $"{one}: {string.Join('\n', complaints)}");
        }
    }

    private void HandOver(string saves, int frame, Return way)
    {
        var comeback = way switch
        {
            Return.MinimisedWhileWaiting => "10 resume\n11 pause\n11 wait\n12 resume\n16 quit",
            Return.ClosedWhileWaiting => "10 resume\n11 quit",
            Return.MinimisedAtOnce => "10 resume\n10.1 pause\n10.1 wait\n12 resume\n16 quit",
            _ => "10 resume\n10.1 quit",
        };
        var leaving = FormattableString.Invariant($"{frame / 30.0:0.000}");
        using var first = new CuedGame(saves, "roomfolk", "bedroom", $"{CuedGame.Carry("loving-teddy", "door-to-street")}{leaving} pause\n{leaving} wait\n{comeback}");

        // It comes to its stop only if the first game has let go of the files.
        var isWaitedFor = way is Return.MinimisedWhileWaiting or Return.ClosedWhileWaiting;
        var stop = isWaitedFor ? "7 wait" : "7 pause\n7 wait\n8 resume";
        using var second = new CuedGame(saves, "merfolk", "bedroom", $"{CuedGame.Carry("magic-wand", "door-to-street")}6 up\n{stop}\n12 quit", "--world", _town.Folder);

        if (way is Return.MinimisedWhileWaiting or Return.MinimisedAtOnce)
        {
            first.GoOn();
            second.Finish();
            first.Finish();
        }
        else
        {
            first.Finish();
            second.Finish();
        }
    }

    private string FolderOf((int Frame, Return Way) one) => Directory.CreateDirectory(Path.Combine(_folder, $"{one.Frame}-{one.Way}")).FullName;
}
