/*
 * Measures the real game in two ways and gives each result as a Figure. Start runs the program
 * itself several times and reads the time it prints, while Rooms measures a PlayedWorld in this
 * process. The order in Rooms matters: its first walk finds the fullest room, which the next three
 * figures use, and the memory rounds count on that walk having been made. Rooms is an iterator, so
 * each measurement happens when its figure is asked for.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Framework.Core;

namespace Bench;

/// <summary>What the real game takes in its real rooms.</summary>
internal static partial class WorldFigures
{
    private const int Starts = 5;
    private const int Frames = 1000;
    private const int Saves = 50;
    private const int Visits = 10;
    private const int Rounds = 4;

    /// <summary>Starts the program itself, as ./play has built it.</summary>
    public static Figure Start(string program)
    {
        var script = Path.GetTempFileName();
        File.WriteAllText(script, "window 1280 720\n1 quit");
        // ToList runs all starts now, while the script still exists.
        var times = Enumerable.Range(0, Starts).Select(_ => TimeOfStart(program, script)).ToList();
        File.Delete(script);
        return new Figure("from start to a room to play in, without a graphics card", "under 1.5 s", $"{Median(times):0.00} s");
    }

    public static IEnumerable<Figure> Rooms()
    {
        using var world = new PlayedWorld();

        // The first round makes every room's saves and finds the fullest one.
        var fullest = world.Rooms.First();
        var things = 0;
        foreach (var room in world.Rooms)
        {
            world.GoTo(room);
            var count = room.SaveScene!.GetAll<Transform>(includeInactive: true).Count;
            // A tie keeps the room found earlier.
            if (count > things) (fullest, things) = (room, count);
        }

        world.GoTo(fullest);
        // Kept as a list because the median and the slowest must come from the same frames.
        var frames = Enumerable.Range(0, Frames).Select(_ => world.RunFrame().TotalMilliseconds).ToList();
        yield return new Figure(
            $"a frame of the fullest room (the {fullest.Name}, {things} objects), painted without a graphics card", "under 33 ms",
            $"{Median(frames):0.0} ms; the slowest of {Frames:N0}: {frames.Max():0.0} ms");

        var saves = Enumerable.Range(0, Saves).Select(_ => Time(fullest.Save)).ToList();
        yield return new Figure("saving that room", "", $"{Median(saves):0.0} ms");

        var loads = Enumerable.Range(0, Visits).Select(_ => TimeOfLoading(world, fullest)).ToList();
        yield return new Figure("loading it, until it can be played in", "", $"{Median(loads):0} ms");

        // The walk above was the first round, so memory[0] comes after round 2 and, with Rounds at
        // 4, the last entry after round 5.
        var memory = Enumerable.Range(0, Rounds).Select(_ => MemoryAfterRound(world)).ToList();
        yield return new Figure(
            "memory after going through all rooms twice", "no growth from then on",
            $"{memory[0]:0} MB; after {Rounds + 1} rounds {memory[^1]:0} MB");
    }

    /// <summary>
    /// With an even count this is the upper of the two middle values: of 50 saves, the 26th
    /// smallest. An empty sequence throws.
    /// </summary>
    internal static double Median(IEnumerable<double> values) => values.Order().ElementAt(values.Count() / 2);

    private static double TimeOfStart(string program, string script)
    {
        using var process = Process.Start(new ProcessStartInfo(program, ["--headless", "--timings", "--script", script]) { RedirectStandardOutput = true })!;
        // Read to the end before waiting, because a full pipe would block the program and it would
        // never exit.
        var said = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        // Without a match the group is empty and Parse throws.
        return double.Parse(PlayableAfter().Match(said).Groups[1].Value, CultureInfo.InvariantCulture);
    }

    private static double TimeOfLoading(PlayedWorld world, Room room)
    {
        // The room may be open already, so the world leaves it first, before the handlers could
        // time that trip.
        world.GoTo(world.Rooms.First(other => other != room));
        var (start, time) = (0L, 0.0);
        world.Manager.OnBeforeRoomLoaded += Begin;
        world.Manager.OnRoomLoaded += End;
        world.GoTo(room);
        world.Manager.OnBeforeRoomLoaded -= Begin;
        world.Manager.OnRoomLoaded -= End;
        return time;

        void Begin(Room _) => start = Stopwatch.GetTimestamp();

        void End(Room _) => time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>In megabytes: all that the process holds, pictures included.</summary>
    private static double MemoryAfterRound(PlayedWorld world)
    {
        foreach (var room in world.Rooms) world.GoTo(room);
        // An object with a finalizer is freed only by a collection after the finalizer has run, so
        // one pass is not enough.
        for (var i = 0; i < 3; i++)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }
        return Environment.WorkingSet / 1e6;
    }

    private static double Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    [GeneratedRegex(@"Playable after ([\d.]+) s")]
    private static partial Regex PlayableAfter();
}

/// <summary>A line of the README's table.</summary>
internal sealed record Figure(string What, string Wanted, string Measured);
