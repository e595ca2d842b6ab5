/*
 * Reports the saving and loading times of SavingBenchmark next to those of MemoryPack, all looked
 * up by method name in one Benchmarks run.
 */
namespace Bench;

/// <summary>Saving and loading rooms far fuller than ours.</summary>
internal sealed class SavingFigures : IFigures
{
    public IEnumerable<Figure> Measure()
    {
        var time = new Benchmarks(typeof(SavingBenchmark));
        yield return new Figure(
            "saving a room of 2,000 things with 6,000 components", "at most 3 x MemoryPack with the same data",
            $"{Compare(nameof(SavingBenchmark.WriteRoom), nameof(SavingBenchmark.WriteMemoryPack))}; into a new array "
            + Compare(nameof(SavingBenchmark.WriteRoomAnew), nameof(SavingBenchmark.WriteMemoryPackAnew)), Benchmarks.Cores);
        yield return new Figure(
            "loading it, with all things made and their hooks run", "under 15 ms",
            $"{Compare(nameof(SavingBenchmark.ReadRoom), nameof(SavingBenchmark.ReadMemoryPack))}, which makes no things", Benchmarks.Cores);

        // Both names must be methods of SavingBenchmark. Times of 6 ms and 2 ms read "6.0 ms, 3.0
        // x MemoryPack", so a factor below 1 means faster than MemoryPack.
        string Compare(string ours, string other) => $"{time[ours]:0.0} ms, {time[ours] / time[other]:0.0} x MemoryPack";
    }
}
