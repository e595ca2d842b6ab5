namespace Bench;

/// <summary>From the start of the program, in a window, until the curtain begins to rise on the first room.</summary>
internal sealed class StartFigures : IFigures
{
    private const int Starts = 5;

    public IEnumerable<Figure> Measure()
    {
        var (first, usual) = (Time("{}", isFirst: true), Time("{}", isFirst: false));
        yield return new Figure("start to a room to play in", "under 1 s", $"{usual.Seconds:0.00} s; the very first time {first.Seconds:0.00} s", usual.Cores);
    }

    /// <summary>The middle one of several starts with these settings.</summary>
    /// <param name="isFirst">Each finds no saves. Otherwise the game has been started before.</param>
    public static (double Seconds, double Cores) Time(string settings, bool isFirst)
    {
        var folder = Directory.CreateTempSubdirectory("roomfolk-bench-");
        if (!isFirst) Start(0);
        var middle = Enumerable.Range(0, Starts).Select(i => Start(isFirst ? i : 0)).OrderBy(static run => run.SecondsToPlayable).ElementAt(Starts / 2);
        folder.Delete(recursive: true);
        return (middle.SecondsToPlayable, middle.Cores);

        RealProgram Start(int player)
        {
            var data = folder.CreateSubdirectory($"player-{player}").FullName;
            File.WriteAllText(Path.Combine(data, Settings.FileName), settings);
            return new RealProgram("0.6 quit", "--timings", "--data", data);
        }
    }
}
