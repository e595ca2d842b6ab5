using System.Diagnostics;
using System.Globalization;
using Framework;
using Framework.Core.Managers;

namespace Desktop.Tests;

/// <summary>
/// The whole game in the hands of a <see cref="WildChild"/>, who also closes and opens it: nothing may fail, get lost or
/// become slow.
/// </summary>
[Collection(nameof(Census))]
public sealed class LongPlayTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>Minutes and a seed for the long form, such as "10 3".</summary>
    private const string PlayVariable = "ROOMFOLK_PLAY";

    /// <summary>A folder for what was played, as touch scripts, and what was noticed.</summary>
    private const string ReportVariable = "ROOMFOLK_REPORT";

    private const double SlowFrame = 50;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-long-").FullName;
    private readonly List<string> _complaints = [];
    private readonly List<double> _frames = [];
    private string _place = "";

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void A_wild_child_breaks_nothing()
    {
        var wanted = (Environment.GetEnvironmentVariable(PlayVariable) ?? "0.5 1").Split(' ');
        var (seconds, seed) = (60 * double.Parse(wanted[0], CultureInfo.InvariantCulture), int.Parse(wanted[1], CultureInfo.InvariantCulture));
        var before = Census.Take(_folder, _complaints);

        Log.OnWritten += Note;
        try
        {
            var dice = new Random(seed);
            for (var start = 1; seconds > 0; start++) seconds -= PlayOnce(dice, seconds, $"{seed}-{start}");
        }
        finally
        {
            Log.OnWritten -= Note;
        }

        _place = "afterwards";
        var after = Census.Take(_folder, _complaints);
        _complaints.AddRange(Census.Compare(before, after));
        _frames.Sort();
        var median = _frames[_frames.Count / 2];
        output.WriteLine($"{_frames.Count} frames: {median:0.0} ms in the middle, {_frames[_frames.Count * 99 / 100]:0.0} at 99 %, {_frames[^1]:0.0} at most.");
        Assert.True(_complaints.Count == 0, string.Join('\n', _complaints));
        Assert.True(median < SlowFrame, $"A frame takes {median:0} ms.");
    }

    /// <summary>From the start of the game until the child closes it or has to go.</summary>
    private double PlayOnce(Random dice, double seconds, string name)
    {
        using var stage = new Stage { WaitsForLoads = true };
        using var display = new MemoryDisplay();
        GameSetup.Apply();
        stage.Screen.Resize(640, 360);
        stage.Resources.Open(WorldFolder.Find());
        stage.Scenes.StartGame("roomfolk");
        stage.Storage = new Storage(_folder, stage.Scenes.Game!.Name);
        var child = new WildChild(stage, dice, (width, height) => display.Resize(stage, width, height));
        var clock = new Stopwatch();
        while (child.Now < seconds && !stage.Device.IsQuitting)
        {
            child.Play();
            var rooms = ManagerRunner.FindManager<RoomManager>();
            var isPlaying = rooms is { IsChangingRoom: false, CurrentRoom: not null };
            if (isPlaying && ManagerRunner.FindManager<DailyGiftManager>()!.CheckPassedDay()) DailyGiftManager.SkipToday();
            _place = $"{name}, {child.Now:0.00} s, {rooms?.CurrentRoom?.Name}";
            clock.Restart();
            stage.RunFrame(WildChild.Frame, Draw);
            if (isPlaying) _frames.Add(clock.Elapsed.TotalMilliseconds);
        }

        stage.Device.Quit();
        stage.Device.Pause();
        if (Environment.GetEnvironmentVariable(ReportVariable) is { } folder) File.WriteAllText(Path.Combine(folder, $"play-{name}.txt"), child.Script);
        return child.Now;

        void Draw() => display.DrawFrame(stage);
    }

    private void Note(LogEntry entry)
    {
        if (entry.Level >= LogLevel.Warning) _complaints.Add($"{_place}: {entry.PlainText} {entry.Trace}");
    }
}
