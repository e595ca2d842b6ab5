using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>A list of plain values that are written in place; clearing it keeps the memory.</summary>
internal sealed class GrowingList<T> where T : struct
{
    private T[] _items = new T[64];

    public int Count { get; private set; }

    public ref T Last => ref _items[Count - 1];

    public Span<T> Items => _items.AsSpan(0, Count);

    public ref T this[int index] => ref _items[index];

    public ref T Add()
    {
        if (Count == _items.Length) Array.Resize(ref _items, Count * 2);
        return ref _items[Count++];
    }

    public void Clear()
    {
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>()) Items.Clear();
        Count = 0;
    }
}
