namespace Platform;

/// <summary>A scratch list that goes back to its pool when disposed.</summary>
internal readonly struct PooledList<T> : IDisposable
{
    [ThreadStatic]
    private static Stack<List<T>>? t_free;

    private PooledList(List<T> items) => Items = items;

    public List<T> Items { get; }

    public static PooledList<T> Rent() => new((t_free ??= new Stack<List<T>>()).TryPop(out var list) ? list : []);

    public void Dispose()
    {
        Items.Clear();
        t_free!.Push(Items);
    }
}
