using Desktop;

namespace Bench;

/// <summary>Memory: its peak while the program goes through all doors, and whether hours of play leave more and more objects behind.</summary>
internal sealed class TourFigures : IFigures
{
    private const int Rounds = 12;
    private const int Few = 3;

    public IEnumerable<Figure> Measure()
    {
        // With the same saves, so that the second game has the people of the first in its drawer.
        var saves = Directory.CreateTempSubdirectory("roomfolk-bench-");
        var tours = Array.ConvertAll(PlayedWorld.Games, game => new RealProgram("0 quit", "--headless", "--game", game, "--tour", "pictures", "--data", saves.FullName));
        saves.Delete(recursive: true);

        var peaks = string.Join(", ", PlayedWorld.Games.Zip(tours, static (game, tour) => $"{game} {tour.PeakMegabytes:0} MB"));
        var growth = string.Join(" and ", PlayedWorld.Games.Select(static game => $"{Growth(game):+0.0;-0.0} MB"));
        yield return new Figure(
            "most memory during a tour of both games", "at most 300 MB, no growth",
            $"{peaks}; in objects, from the first {Few} to the last {Few} of {Rounds} rounds of a child at play {growth}", tours[0].Cores);
    }

    /// <summary>A tour touches nothing and makes few sounds, so a wild child plays.</summary>
    private static double Growth(string game)
    {
        using var world = new PlayedWorld(game);
        using var display = new MemoryDisplay();
        var screen = new GameLoop(Stage.Current, display, script: null);
        var held = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            var child = new WildChild(round) { LeavesItOpen = true };
            while (child.Step(screen)) world.RunUnpainted();

            // All rounds end in one room, for some hold much more than others.
            world.GoTo(world.Rooms.First());
            held[round] = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
        }

        return held[^Few..].Average() - held[..Few].Average();
    }
}
