/*
 * Copies the given items into an array and compares it by content, item by item and in order,
 * which gives the records that hold such a list equality by value.
 */
using System.Collections;

namespace SaveGenerator.Model;

/// <summary>A fixed list that is equal to another one with equal items, so that unchanged models are recognised.</summary>
internal readonly struct EquatableArray<T>(IEnumerable<T> items) : IEquatable<EquatableArray<T>>, IReadOnlyList<T>
    where T : IEquatable<T>
{
    private readonly T[]? _items = items.ToArray();

    /// <summary>
    /// A default struct never ran the constructor and has a null array; it counts as empty and
    /// equals an empty list.
    /// </summary>
    private T[] Items => _items ?? [];

    public int Count => Items.Length;

    public T this[int index] => Items[index];

    public bool Equals(EquatableArray<T> other) => Items.AsSpan().SequenceEqual(other.Items);

    public override bool Equals(object? obj) => obj is EquatableArray<T> other && Equals(other);

    public override int GetHashCode()
    {
        // Items with the hashes 1 and 2 give (2 * 31 + 1) * 31 + 2 = 1955.
        int hash = Count;
        foreach (T item in Items)
            hash = unchecked(hash * 31 + item.GetHashCode());
        return hash;
    }

    public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)Items).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
