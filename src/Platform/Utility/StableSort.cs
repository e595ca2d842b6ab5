using System.Buffers;

namespace Platform;

/// <summary>
/// Sorting that keeps the order of equals and also ends well with comparisons that never answer "equal" or contradict
/// themselves, where the runtime's own sort may fail.
/// </summary>
public static class StableSort
{
    /// <summary>Runs up to this length are sorted by inserting.</summary>
    private const int ShortRun = 16;

    public static void SortStable<T>(this List<T> list, Comparison<T> compare) =>
        SortStable(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list), compare);

    public static void SortStable<T>(this Span<T> items, Comparison<T> compare)
    {
        for (var start = 0; start < items.Length; start += ShortRun) Insert(items.Slice(start, Math.Min(ShortRun, items.Length - start)), compare);
        if (items.Length <= ShortRun) return;

        var spare = ArrayPool<T>.Shared.Rent(items.Length);
        for (var run = ShortRun; run < items.Length; run *= 2)
        {
            for (var start = 0; start + run < items.Length; start += 2 * run)
            {
                Merge(items.Slice(start, Math.Min(2 * run, items.Length - start)), run, spare, compare);
            }
        }

        ArrayPool<T>.Shared.Return(spare, clearArray: true);
    }

    private static void Insert<T>(Span<T> items, Comparison<T> compare)
    {
        for (var i = 1; i < items.Length; i++)
        {
            var item = items[i];
            var place = i;
            for (; place > 0 && compare(items[place - 1], item) > 0; place--) items[place] = items[place - 1];
            items[place] = item;
        }
    }

    private static void Merge<T>(Span<T> items, int middle, Span<T> spare, Comparison<T> compare)
    {
        items[..middle].CopyTo(spare);
        var (left, right) = (0, middle);
        for (var i = 0; left < middle; i++)
        {
            items[i] = right < items.Length && compare(spare[left], items[right]) > 0 ? items[right++] : spare[left++];
        }
    }
}
