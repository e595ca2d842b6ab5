namespace Platform;

/// <summary>An asset on its way: read and unpacked on other threads.</summary>
public sealed class ResourceLoad<T> : PendingWork where T : Object
{
    private readonly Resources _resources;
    private readonly Resource? _entry;
    private readonly Task _reading;

    internal ResourceLoad(Resources resources, Resource? entry, int priority)
    {
        _resources = resources;
        _entry = entry;
        _reading = entry is null ? Task.CompletedTask : Preparation.Start(resources.WithNeeds(entry), priority);
    }

    /// <summary>Null until it is done, and when there is no such thing.</summary>
    public T? Result { get; private set; }

    internal override bool Advance()
    {
        if (!Stage.Current.Works.HasEnded(_reading)) return false;

        if (_entry is not null) Result = (T?)_resources.Read(_entry, typeof(T));
        return true;
    }
}

/// <summary>Reads many things on all cores. Urgent ones overtake those that wait for their turn.</summary>
internal static class Preparation
{
    private static readonly PriorityQueue<Action, int> s_waiting = new();

    public static Task Start(IReadOnlyList<Resource> entries, int priority, Action? whenOneIsDone = null)
    {
        var left = entries.Count;
        var done = new TaskCompletionSource();
        lock (s_waiting)
        {
            foreach (var entry in entries) s_waiting.Enqueue(() => Prepare(entry), -priority);
        }

        for (var i = 0; i < entries.Count; i++) ThreadPool.UnsafeQueueUserWorkItem(static _ => RunNext(), null);
        return done.Task;

        void Prepare(Resource entry)
        {
            try
            {
                entry.Prepare();
            }
            catch (Exception)
            {
                // Whoever asks for the thing itself meets the same error, and knows what for.
            }

            whenOneIsDone?.Invoke();
            if (Interlocked.Decrement(ref left) == 0) done.SetResult();
        }
    }

    private static void RunNext()
    {
        Action next;
        lock (s_waiting) next = s_waiting.Dequeue();
        next();
    }
}
