/*
 * Starts the real program with timed scripts and checks how one game hands over to the other, and
 * how a second start takes over a folder from the first. Play runs a script to its end, while Run
 * keeps a program going beside the test, which follows it by its printed lines. The tests share
 * one temporary folder per test for scripts, saves and pictures. One test instead plays inside
 * this process, to see whether the garbage collector can free a finished game.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Framework.Core.Managers;

namespace Desktop.Tests;

/// <summary>The games take turns in one program, and programs take turns on one folder.</summary>
[Collection(nameof(Census))]
public sealed class TurnsTests : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(2);

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-turns-").FullName;

    public TurnsTests() => RealProgram.LetScriptsOpen(_folder);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void The_sister_is_a_tap_away_and_so_is_the_way_back()
    {
        // Once she has been played, a truck comes with her looks.
        Play("""
            2 tap Banner
            6 tap door-to-play
            10 look door-to-grotto
            10.6 tap door-to-grotto
            14 look Roomfolk book
            14.6 tap Roomfolk book
            20 tap door-to-play
            23 look skin-truck(Clone)
            24 key escape
            27 tap Banner
            31 tap Banner
            34 tap door-to-play
            37 look skin-truck(Clone)
            38 quit
            """, "--headless");

        Assert.Empty(Census.Check(_folder));
    }

    /// <summary>Whoever taps until the sister comes still does when she is there, and the way back lies on the same spot.</summary>
    [Fact]
    public void Who_taps_on_for_a_moment_stays_with_the_sister()
    {
        // Eight taps at 2.0, 2.3 and so on up to 4.1 seconds, on one fixed spot. Some land while
        // the games change and some after it. The invariant format keeps the decimal point
        // whatever the language of the machine.
        var taps = string.Concat(Enumerable.Range(0, 8).Select(static i => FormattableString.Invariant($"{2 + 0.3 * i} tap 573 324\n")));
        Play($"""
            {taps}
            5 look Coral lamp
            7 tap Banner
            10 look football
            10.5 quit
            """, "--headless");
    }

    [Fact]
    public void With_a_full_disk_the_player_stays_until_all_can_be_saved()
    {
        Complaints.Expect("Saving has to wait");
        // The script stops twice for the test: at 8 seconds with the kite still held, and at 18
        // seconds after the tap on the banner. The first stop lets the test block the saving, the
        // second lets it clear the way again.
        using var run = new Run(_folder, "run", """
            2 tap door-to-play
            6 look kite
            6.6 down kite
            6.8 move 320 120
            6.9 look door-to-kitchen
            8 wait
            8.2 move door-to-kitchen
            13 up
            13.5 key escape
            16 tap Banner
            18 look football
            18 wait
            19 tap Banner
            22 look Coral lamp
            23 tap Banner
            26 tap door-to-play
            30 look kite
            31 quit
            """);
        run.Await("Waiting.");

        // Folders in the place of new files: nothing can be written there.
        var inTheWay = Directory.GetFiles(_folder, "*.room", SearchOption.AllDirectories).Select(static file => Directory.CreateDirectory(file + ".next")).ToList();
        run.GoOn();
        // The order matters, because Await throws away the lines it passes. The next "Waiting." is
        // therefore the second stop, after the attempt to change games.
        run.Await(RealProgram.GoesOver);
        run.Await("Waiting.");
        // This Delete takes only empty folders, so the test would also fail if something had been
        // put into one of them.
        inTheWay.ForEach(static folder => folder.Delete());
        run.GoOn();
        Assert.True(run.Program.WaitForExit(s_patience));
        Assert.Equal(0, run.Program.ExitCode);
        Assert.Empty(Census.Check(_folder));
    }

    /// <summary>What a game has in memory goes with it, or a child that goes to and fro runs out of it.</summary>
    [Fact]
    public void Nothing_holds_on_to_a_game_whose_turn_is_over()
    {
        var runner = PlayWithAll();
        // The first collection finds what still has finalizers to run, the wait lets them run, and
        // the second collection frees what they had kept alive.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(runner.IsAlive);
    }

    [Fact]
    public void The_window_keeps_its_size_and_shows_one_game_after_the_other()
    {
        Assert.SkipUnless(ProgramTests.HasScreen, "There is no screen.");

        Play("""
            1.5 size 800 450
            2 picture town.png
            2.5 tap Banner
            5 picture sea.png
            5.5 tap Banner
            8 picture home.png
            8.5 quit
            """);

        var (town, sea, home) = (Picture("town"), Picture("sea"), Picture("home"));
        Assert.All([town, sea, home], static picture => Assert.Equal((800, 450), (picture.Width, picture.Height)));
        Assert.True(Pictures.Difference(town, sea) > 0.3);
        // The first and the last picture may differ a little, as things move in the town, but must
        // be far closer than the 0.3 that tells town and sea apart.
        Assert.True(Pictures.Difference(town, home) < 0.1);

        SkiaSharp.SKBitmap Picture(string name) => SkiaSharp.SKBitmap.Decode(Path.Combine(_folder, name + ".png"));
    }

    /// <summary>What it has saved last, the newer one has to find.</summary>
    [Theory]
    [InlineData("1 picture a.png", "Picture: ")]
    [InlineData("1 picture a.png\n1.1 pause", "Picture: ")]
    [InlineData("2 tap Banner", RealProgram.GoesOver)]
    [InlineData("2 tap Banner\n6 picture a.png", "Picture: ")]
    public void A_newer_start_waits_until_the_older_game_has_saved_and_ended(string script, string cue)
    {
        using var older = new Run(_folder, "older", script);
        // The newer one starts only after this line, so the older is caught at a known point: in
        // play, paused, on its way to the other game, or already there.
        older.Await(cue);
        using var newer = new Run(_folder, "newer", "0.5 picture b.png");
        newer.Await("Picture: ");
        // Asked without waiting: by the time the newer one has taken its picture, the older must
        // already be gone. Its own script would run on to 1e9 seconds, so it can only have ended
        // because of the newer start.
        Assert.True(older.Program.HasExited);
        Assert.Equal(0, older.Program.ExitCode);
        Assert.False(newer.Program.HasExited);
    }

    /// <summary>Which of them was the last, only the system knows.</summary>
    [Fact]
    public void Of_many_starts_at_once_a_single_one_plays()
    {
        var starts = Enumerable.Range(0, 4).Select(i => new Run(_folder, $"{i}", "")).ToList();
        Assert.True(SpinWait.SpinUntil(() => starts.Count(static start => start.Program.HasExited) == 3, s_patience));
        // Three have ended by now. The pause gives the last one time to end as well, which the
        // next line would notice.
        Thread.Sleep(1000);
        Assert.Single(starts, static start => !start.Program.HasExited);
        Assert.All(starts, static start => Assert.True(!start.Program.HasExited || start.Program.ExitCode == 0));
        starts.ForEach(static start => start.Dispose());
    }

    /// <summary>In milliseconds after the tap.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    [InlineData(200)]
    [InlineData(500)]
    public void Whoever_wants_to_end_the_program_between_two_games_is_heard(int moment)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nothing sends signals there.");
        using var run = new Run(_folder, "run", "2 tap Banner");
        run.Await(RealProgram.GoesOver);
        // Moves the signal to different points of the change: at 0 it comes right after the line
        // is printed, at 500 half a second later.
        Thread.Sleep(moment);
        RealProgram.End(run.Program, "TERM");
        Assert.Equal(0, run.Program.ExitCode);
    }

    /// <summary>On its own, so that nothing here holds on to it either.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference PlayWithAll()
    {
        using var game = new OpenGame(_folder, "roomfolk");
        using var display = new MemoryDisplay();
        var child = new WildChild(1) { LeavesItOpen = true, Stay = 2 };
        // Each round lets the child act first and then runs one frame; the loop ends when Step
        // returns false.
        for (var screen = new GameLoop(game.Stage, display, script: null); child.Step(screen);) game.Run(OpenGame.Frame);
        // Only a weak reference gets out. The game and the display are disposed on return, and no
        // local of the caller can keep the runner alive.
        return new WeakReference(ManagerRunner.FindManagerRunner());
    }

    private void Play(string script, params string[] options)
    {
        // Scripts are written for this window size, so fixed spots such as 573 324 depend on it.
        // The fixed seed goes in front of the script too.
        File.WriteAllText(Path.Combine(_folder, "script.txt"), "window 640 360\nseed 1\n" + script);
        RealProgram.Play(_folder, ["--script", "script.txt", "--data", _folder, .. options]);
    }

    /// <summary>A program that plays until somebody ends it.</summary>
    private sealed class Run : IDisposable
    {
        /// <summary>
        /// Filled by the program's output while the test takes from it, so it has to stand use from
        /// two threads. A null stands for the end of the output.
        /// </summary>
        private readonly BlockingCollection<string?> _printed = [];

        public Run(string folder, string name, string script)
        {
            // The last line keeps the program from running out of script during a test, even when
            // the script is empty. Each run needs its own name, or two would write the same file.
            File.WriteAllText(Path.Combine(folder, name + ".txt"), $"window 640 360\n{script}\n1e9 quit");
            Program = RealProgram.Start(folder, _printed.Add, ["--headless", "--script", name + ".txt", "--data", folder]);
        }

        public Process Program { get; }

        public void Await(string start)
        {
            // Lines up to the match are used up, so a later call sees only what is printed after
            // it. The patience counts anew for each line, and the end of the output fails at once
            // instead of waiting it out.
            while (_printed.TryTake(out var line, s_patience) && line is not null)
            {
                if (line.StartsWith(start, StringComparison.Ordinal)) return;
            }

            Assert.Fail($"The program never said \"{start}\".");
        }

        /// <summary>From a <c>wait</c> of the script.</summary>
        public void GoOn() => Program.StandardInput.WriteLine();

        public void Dispose()
        {
            // Needed because the script would go on almost for ever. The wait comes before the
            // folder is deleted, as a living program could still have files open there.
            Program.Kill();
            Program.WaitForExit();
            Program.Dispose();
        }
    }
}
