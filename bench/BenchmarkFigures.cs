/*
 * Runs five benchmark classes through BenchmarkDotNet and words their medians as lines of the
 * table. All makes the one instance, whose constructor flattens the summaries into a single list
 * of reports; Time then looks a median up by method name, and Compare sets two of them against
 * each other. A benchmark without a result ends the enumeration with an exception from Time.
 */
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Loggers;
using BenchmarkDotNet.Reports;
using BenchmarkDotNet.Running;

namespace Bench;

/// <summary>The benchmarks of this project in a few words, with the ratios to what they are compared with.</summary>
internal sealed class BenchmarkFigures
{
    private readonly BenchmarkReport[] _reports;

    /// <summary>
    /// Reports of different classes end up in one list and Time takes the first with a matching
    /// name, so method names must differ between the classes.
    /// </summary>
    private BenchmarkFigures(IEnumerable<Summary> summaries) => _reports = [.. summaries.SelectMany(static summary => summary.Reports)];

    /// <summary>
    /// An iterator: nothing is measured until the caller asks for the first figure, and that first
    /// step runs all five classes.
    /// </summary>
    public static IEnumerable<Figure> All()
    {
        var quietly = ManualConfig.CreateEmpty().AddLogger(NullLogger.Instance);
        var of = new BenchmarkFigures(BenchmarkRunner.Run(
            [typeof(DrawingBenchmark), typeof(PhysicsBenchmark), typeof(EffectsBenchmark), typeof(SavingBenchmark), typeof(RoomChangeBenchmark)], quietly));

        yield return new Figure(
            "a frame of 2,000 sprites, half of them moving, in 300 groups", "under 3 ms of one core",
            $"{of.Time(nameof(DrawingBenchmark.SortedAndInFewPieces)):0.00} ms; {of.Time(nameof(DrawingBenchmark.OneCallPerSprite)):0.0} ms with a call for each sprite");

        // Three separate medians are added up: 0.80, 1.10 and 0.30 ms are shown as 2.2 ms with the
        // parts behind it.
        var (bodies, particles, sounds) = (of.Time(nameof(PhysicsBenchmark.Room)), of.Time(nameof(EffectsBenchmark.Frame)), of.Time(nameof(EffectsBenchmark.Mixing)));
        yield return new Figure(
            "a frame of 300 bodies, 200 areas, 10,000 particles and 20 sounds", "under 3 ms of one core",
            $"{bodies + particles + sounds:0.0} ms ({bodies:0.00} + {particles:0.00} + {sounds:0.00})");

        yield return new Figure(
            "saving a room of 2,000 things with 6,000 components", "at most 3 x MemoryPack with the same data",
            $"{of.Compare(nameof(SavingBenchmark.WriteRoom), nameof(SavingBenchmark.WriteMemoryPack))}; into a new array "
            + of.Compare(nameof(SavingBenchmark.WriteRoomAnew), nameof(SavingBenchmark.WriteMemoryPackAnew)));
        yield return new Figure(
            "loading it, with all things made and their hooks run", "under 15 ms",
            $"{of.Compare(nameof(SavingBenchmark.ReadRoom), nameof(SavingBenchmark.ReadMemoryPack))}, which makes no things");

        // Time gives milliseconds, so 350 becomes 0.35 s.
        yield return new Figure(
            "between two rooms of 1,000 things, saving one and loading the other, at 30 frames a second", "under 0.4 s",
            $"{of.Time(nameof(RoomChangeBenchmark.GoToTheOtherRoom)) / 1000:0.00} s");
    }

    /// <summary>
    /// With 6 ms for ours and 2.5 ms for the other, this gives "6.0 ms, 2.4 x MemoryPack".
    /// </summary>
    private string Compare(string ours, string other) => $"{Time(ours):0.0} ms, {Time(ours) / Time(other):0.0} x MemoryPack";

    /// <summary>The median in milliseconds.</summary>
    private double Time(string benchmark) =>
        _reports.FirstOrDefault(report => report.BenchmarkCase.Descriptor.WorkloadMethod.Name == benchmark)?.ResultStatistics?.Median / 1e6
        ?? throw new InvalidOperationException($"{benchmark} could not be measured. Run it alone to see why.");
}
