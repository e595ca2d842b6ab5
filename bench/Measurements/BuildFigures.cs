using System.Diagnostics;

namespace Bench;

/// <summary>How long ./play takes until a room can be played in, in a clone of the last commit. Packages come from this machine's caches.</summary>
internal sealed class BuildFigures : IFigures
{
    private readonly string _clone = Directory.CreateTempSubdirectory("roomfolk-bench-").FullName;

    public IEnumerable<Figure> Measure()
    {
        using (var git = Process.Start("git", ["clone", "--quiet", ".", _clone])) git.WaitForExit();
        File.WriteAllText(Path.Combine(_clone, "script"), "0.6 quit");

        var fresh = Play();
        var corner = PlayWith("world/rooms/bedroom/bed.saved.json", '[', """{ "from": "thing", "picture": "kite", "at": [-3, 1.2] },""");
        // Then everything is checked again, since anything may be built from it.
        var template = PlayWith("world/things/toys.templates.json", '{', """ "measured-kite": { "from": "thing", "picture": "kite" },""");
        Directory.Delete(_clone, recursive: true);
        yield return new Figure(
            "`./play` from a fresh clone; after one changed world file", "under 2 min; under 5 s",
            $"{fresh:0} s; {corner:0.0} s after a room's file, {template:0.0} s after a file of templates", Cores: null);
    }

    /// <summary>With one entry more at the beginning of a file's list.</summary>
    private double PlayWith(string file, char bracket, string entry)
    {
        var path = Path.Combine(_clone, file);
        var lines = File.ReadAllLines(path).ToList();
        lines.Insert(lines.IndexOf($"{bracket}") + 1, entry);
        File.WriteAllLines(path, lines);
        return Play();
    }

    private double Play()
    {
        var clock = Stopwatch.StartNew();
        using var play = Process.Start(new ProcessStartInfo(Path.Combine(_clone, "play"), ["--script", "script", "--timings"])
        {
            WorkingDirectory = _clone,
            RedirectStandardOutput = true,
            Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
        })!;
        while (play.StandardOutput.ReadLine() is { } line)
        {
            if (!line.StartsWith("Playable", StringComparison.Ordinal)) continue;

            var seconds = clock.Elapsed.TotalSeconds;
            play.WaitForExit();
            return seconds;
        }

        throw new InvalidOperationException("./play has not come to a room.");
    }
}
