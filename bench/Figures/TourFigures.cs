namespace Bench;

/// <summary>Memory: its peak while the program goes through all doors, and whether round after round leaves more behind.</summary>
internal sealed class TourFigures : IFigures
{
    private const int WarmRounds = 2;
    private const int Rounds = 4;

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
            $"{peaks}; from round {WarmRounds} to round {Rounds} through all rooms {growth}", tours[0].Cores);
    }

    private static double Growth(string game)
    {
        using var world = new PlayedWorld(game);
        var held = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            foreach (var room in world.Rooms) world.GoTo(room);
            held[round] = HeldMemory.Megabytes();
        }

        return held[^1] - held[WarmRounds - 1];
    }
}
