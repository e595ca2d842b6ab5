/*
 * Runs three benchmark classes together, then yields two figures from their times, one for drawing
 * and one for physics, particles and sound.
 */
namespace Bench;

/// <summary>What a very full frame costs the game's own thread.</summary>
internal sealed class StageFigures : IFigures
{
    public IEnumerable<Figure> Measure()
    {
        var time = new Benchmarks(typeof(DrawingBenchmark), typeof(PhysicsBenchmark), typeof(EffectsBenchmark));
        yield return new Figure(
            "a frame of 2,000 sprites, half of them moving, in 300 groups, until the card has its orders", "under 3 ms",
            $"{time[nameof(DrawingBenchmark.SortedAndInFewPieces)]:0.00} ms; {time[nameof(DrawingBenchmark.OneCallPerSprite)]:0.0} ms with a call for each sprite",
            Benchmarks.Cores);

        // The three parts are timed apart and only added here: 1.2, 0.9 and 0.4 ms are told as 2.5
        // ms, with the parts in brackets.
        var (bodies, particles, sounds) = (time[nameof(PhysicsBenchmark.Room)], time[nameof(EffectsBenchmark.Frame)], time[nameof(EffectsBenchmark.Mixing)]);
        yield return new Figure(
            "a frame of 300 bodies, 200 areas, 10,000 particles and 20 sounds", "under 3 ms",
            $"{bodies + particles + sounds:0.0} ms ({bodies:0.00} + {particles:0.00} + {sounds:0.00})", Benchmarks.Cores);
    }
}
