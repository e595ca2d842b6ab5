/*
 * Runs the real program as a player would and reads its figures from outside: the time of a first
 * start, the processor's share at rest, and the peak memory of a tour. Start can be called by
 * other classes with settings of their own. Each of its runs gets a new data folder, and the time
 * is taken from what the program prints.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>What the program itself takes, without a graphics card.</summary>
internal sealed partial class ProgramFigures : IFigures
{
    private const int Starts = 5;
    private const int RestingSeconds = 10;

    public IEnumerable<Figure> Measure()
    {
        yield return Start("from start to a room to play in, without a graphics card", "{}");

        // The first seconds go into compiling.
        var cores = new RealProgram($"{2 * RestingSeconds} quit", "--room", "kitchen").CoresAtEnd(RestingSeconds);
        // Cores are a fraction, so 0.12 is shown as 12 %.
        yield return new Figure("the kitchen at rest in a window, without a graphics card", "under a quarter of a core", $"{cores * 100:0} % of a core", cores);

        foreach (var game in (string[])["Roomfolk", "Merfolk"])
        {
            // The name is shown as it is written in the list, but the program gets it in lower
            // case.
            var tour = new RealProgram("0 quit", "--headless", "--game", game.ToLowerInvariant(), "--tour", "pictures", "--data", "saves");
            yield return new Figure($"memory at its peak on the tour through all doors of {game}, at 1280 x 720", "at most 300 MB", $"{tour.PeakMegabytes:0} MB", tour.Cores);
        }
    }

    /// <summary>The middle one of several first starts with these settings.</summary>
    public static Figure Start(string what, string settings)
    {
        // 5 / 2 is 2, the third of five in order of time. The cores come from that same run and
        // not from an average.
        var start = Enumerable.Range(0, Starts).Select(_ => StartOnce(settings)).OrderBy(TimeOfStart).ElementAt(Starts / 2);
        return new Figure(what, "under 1 s", $"{TimeOfStart(start):0.00} s", start.Cores);
    }

    private static RealProgram StartOnce(string settings)
    {
        // A new folder each time makes every run a first start, with nothing there but the
        // settings.
        var data = Directory.CreateTempSubdirectory("roomfolk-bench-");
        File.WriteAllText(Path.Combine(data.FullName, Settings.FileName), settings);
        var run = new RealProgram("1 quit", "--headless", "--timings", "--data", data.FullName);
        // The folder goes as soon as the constructor returns, so whatever is read from the run
        // afterwards must not depend on it.
        data.Delete(recursive: true);
        return run;
    }

    /// <summary>
    /// The dot is the decimal sign whatever the machine's language. If the program never printed
    /// the line, parsing throws, so no false time gets into the table.
    /// </summary>
    private static double TimeOfStart(RealProgram run) => double.Parse(PlayableAfter().Match(run.Said).Groups[1].Value, CultureInfo.InvariantCulture);

    /// <summary>
    /// From "Playable after 0.84 s" the group takes 0.84.
    /// </summary>
    [GeneratedRegex(@"Playable after ([\d.]+) s")]
    private static partial Regex PlayableAfter();
}
