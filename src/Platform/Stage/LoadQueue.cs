namespace Platform;

/// <summary>
/// Holds back the hooks of everything that is being built from data: a room, a template, a copy. While a load is open,
/// objects are only read and hung under their parents; when the outermost load closes, creation and enabling hooks run,
/// parents first.
/// </summary>
public sealed class LoadQueue
{
    private readonly List<Component> _waiting = [];
    private int _depth;
    private int _mark;

    internal LoadQueue()
    {
    }

    public bool IsOpen => _depth > 0;

    /// <summary>Opens a load; disposing the result closes it.</summary>
    public Scope Open()
    {
        if (_depth++ == 0) _mark++;
        return new Scope(this);
    }

    /// <summary>Remembers that the object came with the present load.</summary>
    internal void Note(GameObject thing)
    {
        if (IsOpen) thing.LoadMark = _mark;
    }

    /// <summary>Puts the hooks of a component off to the end of the load. False when no load is open.</summary>
    internal bool Postpone(Component component)
    {
        if (!IsOpen) return false;
        if (component.IsPending) return true;

        component.IsPending = true;
        _waiting.Add(component);
        return true;
    }

    private void Close()
    {
        if (--_depth > 0) return;

        using var ordered = PooledList<Component>.Rent();
        foreach (var component in _waiting)
        {
            // What a load made and took away again was never there.
            if (component is { IsPending: true, IsDestroyed: false }) CollectFrom(TopOfLoad(component.GameObject), ordered.Items);
        }

        _waiting.Clear();
        ordered.Items.SortStable(Component.ByRunOrder);
        foreach (var component in ordered.Items) component.Raise();
    }

    private GameObject TopOfLoad(GameObject thing)
    {
        while (thing.Transform.Parent is { } parent && parent.GameObject.LoadMark == _mark) thing = parent.GameObject;
        return thing;
    }

    private static void CollectFrom(GameObject thing, List<Component> ordered)
    {
        foreach (var component in thing.Components)
        {
            if (!component.IsPending) continue;

            component.IsPending = false;
            ordered.Add(component);
        }

        foreach (var child in thing.Transform.ChildList) CollectFrom(child.GameObject, ordered);
    }

    public readonly struct Scope : IDisposable
    {
        private readonly LoadQueue _queue;

        internal Scope(LoadQueue queue) => _queue = queue;

        public void Dispose() => _queue.Close();
    }
}
