using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Bench;

/// <summary>One run of the game as players get it, watched from outside.</summary>
internal sealed partial class RealProgram
{
    private const int GlanceMilliseconds = 20;

    private readonly List<(TimeSpan Time, TimeSpan Work)> _glances = [];

    /// <param name="script">A touch script.</param>
    /// <param name="options">The rest of the command line. Pictures go into a folder that vanishes.</param>
    public RealProgram(string script, params string[] options)
    {
        var folder = Directory.CreateTempSubdirectory("roomfolk-bench-");
        System.IO.File.WriteAllText(Path.Combine(folder.FullName, "script"), script);
        var clock = Stopwatch.StartNew();
        using var process = Process.Start(new ProcessStartInfo(File, ["--script", "script", .. options])
        {
            WorkingDirectory = folder.FullName,
            RedirectStandardOutput = true,
            // Sound is mixed as for a player, also on a machine without a loudspeaker.
            Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
        })!;
        var said = process.StandardOutput.ReadToEndAsync();
        while (!process.WaitForExit(GlanceMilliseconds)) Glance(process, clock.Elapsed);

        Said = said.Result;
        folder.Delete(recursive: true);
        if (process.ExitCode != 0) throw new InvalidOperationException($"The game failed with {string.Join(' ', options)}. {Said}");
    }

    public static string File { get; set; } = "";

    public string Said { get; }

    /// <summary>The most memory that it held at any moment, as the system has noted it.</summary>
    public double PeakMegabytes { get; private set; }

    public double Cores => _glances[^1].Work / _glances[^1].Time;

    /// <summary>From its own start, as it tells with --timings.</summary>
    public double SecondsToPlayable => double.Parse(PlayableAfter().Match(Said).Groups[1].Value, CultureInfo.InvariantCulture);

    /// <summary>How many cores worked during its last seconds.</summary>
    public double CoresAtEnd(double seconds)
    {
        var last = _glances[^1];
        var first = _glances.First(glance => glance.Time >= last.Time - TimeSpan.FromSeconds(seconds));
        return (last.Work - first.Work) / (last.Time - first.Time);
    }

    [GeneratedRegex(@"Playable after ([\d.]+) s")]
    private static partial Regex PlayableAfter();

    private void Glance(Process process, TimeSpan time)
    {
        try
        {
            process.Refresh();
            PeakMegabytes = Math.Max(PeakMegabytes, process.PeakWorkingSet64 / 1e6);
            _glances.Add((time, process.TotalProcessorTime));
        }
        catch (Exception error) when (error is InvalidOperationException or System.ComponentModel.Win32Exception)
        {
            // It has just ended.
        }
    }
}
