namespace FastSerializer;

/// <summary>
/// A growing array whose buffer may be handed, with the count, to whoever takes an array and a length. Indices are not
/// checked against the count: callers bound their loops by <see cref="GetCount"/>.
/// </summary>
public class SimpleList<T>
{
    private const int DefaultCapacity = 64;

    private T[] _instances;
    private int _count;

    public SimpleList(int capacity = 0)
    {
        _instances = new T[capacity == 0 ? DefaultCapacity : capacity];
    }

    public int GetCount() => _count;

    /// <summary>The array itself, of which the first <see cref="GetCount"/> items count. Growing replaces it.</summary>
    public T[] GetBuffer() => _instances;

    public T GetAtIndex(int index) => _instances[index];

    public void SetAtIndex(int index, T data) => _instances[index] = data;

    public void Add(T data)
    {
        if (_count == _instances.Length) ExpandCapacity(_count * 2);

        _instances[_count++] = data;
    }

    public void AddArray(T[] array) => AddRange(array);

    /// <summary>Appends the first <paramref name="length"/> items, at least one.</summary>
    public void AddArray(T[] array, int length)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(length, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, array.Length);
        AddRange(array.AsSpan(0, length));
    }

    public void AddList(SimpleList<T> other) => AddRange(other._instances.AsSpan(0, other._count));

    /// <summary>Makes room for so many items in all.</summary>
    public void ExpandCapacity(int capacity)
    {
        if (_instances.Length < capacity) Array.Resize(ref _instances, capacity);
    }

    /// <summary>Takes the item out; the later ones move up.</summary>
    public void RemoveAt(int index)
    {
        _count--;
        Array.Copy(_instances, index + 1, _instances, index, _count - index);
        _instances[_count] = default!;
    }

    /// <summary>Forgets all items and keeps the array.</summary>
    public void Clear()
    {
        Array.Clear(_instances);
        _count = 0;
    }

    private void AddRange(ReadOnlySpan<T> items)
    {
        int count = _count + items.Length;
        if (count >= _instances.Length) ExpandCapacity(Math.Max(_instances.Length * 2, count));

        items.CopyTo(_instances.AsSpan(_count));
        _count = count;
    }
}

/// <summary>A <see cref="SimpleList{T}"/> of pairs, kept in two arrays.</summary>
public class SimpleList<T, T1>(int capacity = 0)
{
    private readonly SimpleList<T> _first = new(capacity);
    private readonly SimpleList<T1> _second = new(capacity);

    public int GetCount() => _first.GetCount();

    public T GetFirstAtIndex(int index) => _first.GetAtIndex(index);

    public T1 GetSecondAtIndex(int index) => _second.GetAtIndex(index);

    public void SetAtIndex(int index, T first, T1 second)
    {
        _first.SetAtIndex(index, first);
        _second.SetAtIndex(index, second);
    }

    public void Add(T first, T1 second)
    {
        _first.Add(first);
        _second.Add(second);
    }

    public void AddList(SimpleList<T, T1> other)
    {
        _first.AddList(other._first);
        _second.AddList(other._second);
    }

    public void RemoveAt(int index)
    {
        _first.RemoveAt(index);
        _second.RemoveAt(index);
    }

    public void Clear()
    {
        _first.Clear();
        _second.Clear();
    }
}
