namespace Platform;

/// <summary>A scratch list that goes back to its pool when disposed.</summary>
public readonly struct PooledList<T> : IDisposable
{
    [ThreadStatic]
    private static Stack<List<T>>? t_free;

    private PooledList(List<T> items) => Items = items;

    public List<T> Items { get; }

    public static PooledList<T> Rent() => new((t_free ??= new Stack<List<T>>()).TryPop(out var list) ? list : []);

    /// <summary>The items as an array: the given one if it holds just these, so that an answer which stays makes no garbage.</summary>
    public T[] ToArray(T[]? known)
    {
        var isSame = known is not null && known.Length == Items.Count;
        for (var i = 0; isSame && i < Items.Count; i++) isSame = EqualityComparer<T>.Default.Equals(known![i], Items[i]);
        return isSame ? known! : [.. Items];
    }

    public void Dispose()
    {
        Items.Clear();
        t_free!.Push(Items);
    }
}
