namespace Platform;

/// <summary>
/// Calls an operation of a component by its name later on, once or again and again. They go on while the object is
/// inactive or the component off, and end with the component.
/// </summary>
public sealed class TimedCalls
{
    private readonly List<Entry> _entries = [];

    internal TimedCalls()
    {
    }

    public void Once(Component target, string operation, float delay) => Add(target, operation, delay, period: 0);

    public void Repeat(Component target, string operation, float first, float period) => Add(target, operation, first, MathF.Max(period, 1e-4f));

    /// <summary>Asked in every frame, so it makes no garbage.</summary>
    public bool IsPending(Component target, string? operation)
    {
        foreach (var entry in _entries)
        {
            if (entry.Concerns(target, operation)) return true;
        }

        return false;
    }

    public bool IsAnyPending(Component target) => IsPending(target, null);

    public void Cancel(Component target, string operation) => CancelFitting(target, operation);

    public void CancelAllOf(Component target) => CancelFitting(target, null);

    internal void Run()
    {
        var now = Stage.Current.Clock.Seconds + Clock.Tolerance;
        for (int i = 0, count = _entries.Count; i < count; i++)
        {
            // Looked up anew after each call, which may have cancelled it.
            while (_entries[i] is { IsOver: false } entry && entry.Due <= now)
            {
                _entries[i] = entry with { Due = entry.Due + entry.Period, IsOver = entry.Period <= 0 };
                Guarded.Call(entry.Target, entry.Call);
            }
        }

        _entries.RemoveAll(static entry => entry.IsOver);
    }

    private void Add(Component target, string operation, float delay, float period)
    {
        // Its calls have been ended, and nobody would end this one.
        if (target.IsDestroyed) return;

        if (NamedOperations.Find(target.GetType(), operation) is not { } call)
        {
            Log.Error($"{target.GetType().Name} has no operation \"{operation}\" to call later.", target);
            return;
        }

        // A call for "now" waits for its place in the frame, and one asked for while calls run waits for the next frame.
        _entries.Add(new Entry(target, operation, call, Stage.Current.Clock.Seconds + MathF.Max(delay, 0), period));
    }

    private void CancelFitting(Component target, string? name)
    {
        for (var i = 0; i < _entries.Count; i++)
        {
            if (_entries[i].Concerns(target, name)) _entries[i] = _entries[i] with { IsOver = true };
        }
    }

    /// <summary>A value, so that nobody makes garbage by blinking.</summary>
    private readonly record struct Entry(Component Target, string Operation, Action<Component> Call, double Due, float Period, bool IsOver = false)
    {
        public bool Concerns(Component component, string? name) =>
            !IsOver && ReferenceEquals(Target, component) && (name is null || name == Operation);
    }
}
