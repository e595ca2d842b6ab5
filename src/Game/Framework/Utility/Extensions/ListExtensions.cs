namespace Framework.Utility;

public static class ListExtensions
{
    /// <summary>All elements of a sorted list that compare equal: the one found first, those below it, those above it.</summary>
    public static List<T> BinarySearchRange<T>(this List<T> list, T element, IComparer<T> comparer)
    {
        var range = new List<T>();
        var found = list.BinarySearch(element, comparer);
        if (found < 0) return range;

        range.Add(list[found]);
        for (var i = found - 1; i >= 0 && comparer.Compare(list[i], element) == 0; i--) range.Add(list[i]);
        for (var i = found + 1; i < list.Count && comparer.Compare(list[i], element) == 0; i++) range.Add(list[i]);
        return range;
    }

    /// <summary>Removes the elements of a sorted list that compare equal and that <paramref name="shouldRemove"/> accepts.</summary>
    public static void BinarySearchRemove<T>(
        this List<T> list, T element, IComparer<T> comparer, Predicate<T>? shouldRemove = null, bool breakAtFirst = false)
    {
        var found = list.BinarySearch(element, comparer);
        if (found < 0) return;

        var first = found;
        var last = found;
        while (first > 0 && comparer.Compare(list[first - 1], element) == 0) first--;
        while (last < list.Count - 1 && comparer.Compare(list[last + 1], element) == 0) last++;

        var at = first;
        for (var left = last - first + 1; left > 0; left--)
        {
            if (shouldRemove is not null && !shouldRemove(list[at]))
            {
                at++;
                continue;
            }

            list.RemoveAt(at);
            if (breakAtFirst) return;
        }
    }

    public static void Shuffle<T>(this IList<T> list) => Dice.Shared.Shuffle(list);

    /// <summary>The same seed and list give the same order.</summary>
    public static void Shuffle<T>(this IList<T> list, int seed) => new Dice(seed).Shuffle(list);
}

public static class DictionaryExtensions
{
    /// <summary>Fills two new arrays so that keys[i] and values[i] are one entry.</summary>
    public static void Serialize<K, V>(this IDictionary<K, V> dictionary, out K[] keys, out V[] values)
    {
        keys = [.. dictionary.Keys];
        values = [.. dictionary.Values];
    }
}
