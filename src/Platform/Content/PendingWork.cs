namespace Platform;

/// <summary>Something that takes several frames: a load, an unload. A routine may yield it to wait for its end.</summary>
public abstract class PendingWork
{
    private Action? _whenDone;

    public bool IsDone { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    /// <summary>Called at the end, on the stage's thread; at once when that is past.</summary>
    public void WhenDone(Action action)
    {
        if (IsDone) action();
        else _whenDone += action;
    }

    /// <summary>Called each frame until it answers true.</summary>
    internal abstract bool Advance();

    internal void Finish()
    {
        IsDone = true;
        foreach (var action in _whenDone?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action)action)();
            }
            catch (Exception error)
            {
                Log.Error(error);
            }
        }
    }
}

/// <summary>The work of a stage that goes on beside its frames, brought to its end between two of them.</summary>
internal sealed class PendingWorks
{
    private readonly List<PendingWork> _works = [];

    /// <summary>Frames wait for other threads, so that each run of a script sees the same.</summary>
    public bool Waits { get; set; }

    public T Add<T>(T work) where T : PendingWork
    {
        _works.Add(work);
        return work;
    }

    public void Run()
    {
        for (var i = 0; i < _works.Count; i++)
        {
            var work = _works[i];
            if (!IsOver(work)) continue;

            _works.RemoveAt(i--);
            work.Finish();
        }
    }

    public bool HasEnded(Task task)
    {
        if (Waits) task.Wait();
        return task.IsCompleted;
    }

    private static bool IsOver(PendingWork work)
    {
        try
        {
            return work.Advance();
        }
        catch (Exception error)
        {
            // Whoever waits for it must not wait forever.
            Log.Error(error);
            return true;
        }
    }
}
