/*
 * Measures the memory cost of the cross-promotion banner in two ways. GoToAndFro runs the real
 * program from a timed script of taps, once with few rounds and once with many, and compares the
 * peaks. ChangeBanners then swaps the banner repeatedly in a played world that stays in the menu,
 * and reads the held memory after two equal batches. RunUntil drives frames for both the first
 * wait and the swaps.
 */
using System.Diagnostics;
using HostedDatabaseREST;
using Services.CrossPromo.UI;

namespace Bench;

/// <summary>What the banner costs a main menu that is left open, and what it costs to follow it again and again.</summary>
internal sealed class FamilyFigures : IFigures
{
    private const int Changes = 200;
    private const int FewRounds = 5;
    private const int ManyRounds = 25;

    public IEnumerable<Figure> Measure()
    {
        var (few, many) = (GoToAndFro(FewRounds), GoToAndFro(ManyRounds));
        yield return new Figure(
            $"most memory in {FewRounds} rounds to the sister game and back, and in {ManyRounds}", "at most 300 MB, no growth", $"{few.PeakMegabytes:0} MB, then {many.PeakMegabytes:0} MB", many.Cores);

        using var world = new PlayedWorld();
        world.GoTo(world.Rooms.First(static room => room.Name == "menu"));
        var screens = UIScreenManager.Instance!;
        // The swaps below read the banner's Image and Sprite at once, so the first picture has to
        // be there and no download still under way.
        RunUntil(world, () => screens.SmallBanner!.IsLoaded && !StorageManager.Instance!.IsDownloading);

        // Tuple elements are evaluated from left to right, so the first batch also serves as
        // warm-up and baseline for the second.
        var (first, second) = (ChangeBanners(world, screens), ChangeBanners(world, screens));
        yield return new Figure($"memory in use after {Changes} changes of the banner, and after as many more", "no more", $"{first:0.0} MB, then {second:0.0} MB", 1);
    }

    /// <summary>With a look into a room of each game.</summary>
    private static RealProgram GoToAndFro(int rounds)
    {
        var saves = Directory.CreateTempSubdirectory("roomfolk-bench-");
        File.WriteAllText(Path.Combine(saves.FullName, Settings.FileName), """{ "scriptsOpen": true }""");
        // A round is two visits, since one banner tap leads to the sister game and the next one
        // back. Visits start 10 apart: the second has its taps at 12 and 19 and the escape at 16.
        // With 5 rounds the last banner tap comes at 99 and the quit at 102.
        var visits = Enumerable.Range(0, 2 * rounds).Select(static i => 10 * i).Select(static start => $"{start + 2} tap door-to-play\n{start + 6} key escape\n{start + 9} tap Banner\n");
        var run = new RealProgram(string.Concat(visits) + $"{20 * rounds + 2} quit", "--headless", "--data", saves.FullName);
        saves.Delete(recursive: true);
        return run;
    }

    private static double ChangeBanners(PlayedWorld world, UIScreenManager screens)
    {
        for (var i = 0; i < Changes; i++)
        {
            var before = screens.SmallBanner!.Image!.Sprite;
            screens.ChangeBanner();
            world.RunFrame(); // which lets go of the old picture
            // A change is recognised by a different Sprite object, not by its content, so the next
            // change begins only once the new picture is shown.
            RunUntil(world, () => !ReferenceEquals(screens.SmallBanner.Image.Sprite, before));
        }

        return HeldMemory.Megabytes();
    }

    private static void RunUntil(PlayedWorld world, Func<bool> condition)
    {
        // The condition is tested before each frame, so one that already holds runs no frame.
        // After a minute of real time the wait throws, so that a missing banner ends the run
        // instead of hanging it.
        for (var clock = Stopwatch.StartNew(); !condition(); world.RunFrame())
        {
            if (clock.Elapsed.TotalMinutes > 1) throw new InvalidOperationException("No banner has come.");
        }
    }
}
