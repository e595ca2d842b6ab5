using System.Collections;

namespace Platform;

/// <summary>
/// Work that goes on over several frames, written as an enumerator. It may yield null to go on in the next frame, a
/// <see cref="Wait"/>, another routine, or an enumerator to run first.
/// </summary>
public sealed class Routine
{
    // An enumerator that yields another one waits for it; the innermost stands last.
    private readonly Stack<IEnumerator> _steps = new();
    private bool _isStepping;

    internal Routine(Component host, IEnumerator steps)
    {
        Host = host;
        Operation = steps;
        _steps.Push(steps);
    }

    public Component Host { get; }

    public bool IsRunning { get; private set; } = true;

    internal IEnumerator Operation { get; }

    internal Wait Waiting { get; private set; }

    internal bool WaitsForFrameEnd => IsRunning && Waiting.Kind == WaitKind.FrameEnd;

    public void Stop()
    {
        if (!IsRunning) return;

        IsRunning = false;
        // One that stops itself is still inside its enumerator and ends there.
        if (!_isStepping) DisposeSteps();
    }

    internal void Step()
    {
        if (_isStepping) return;

        _isStepping = true;
        try
        {
            while (_steps.TryPeek(out var steps))
            {
                if (!steps.MoveNext())
                {
                    (_steps.Pop() as IDisposable)?.Dispose();
                    if (_steps.Count == 0) IsRunning = false;
                    continue;
                }

                if (!IsRunning) break;

                if (steps.Current is IEnumerator inner)
                {
                    _steps.Push(inner);
                    continue;
                }

                Waiting = Wait.For(steps.Current);
                return;
            }
        }
        catch (Exception error)
        {
            IsRunning = false;
            Log.Error(error, Host);
        }
        finally
        {
            _isStepping = false;
            if (!IsRunning) DisposeSteps();
        }
    }

    private void DisposeSteps()
    {
        while (_steps.TryPop(out var steps)) (steps as IDisposable)?.Dispose();
    }
}

internal enum WaitKind : byte
{
    Frame,
    Time,
    FrameEnd,
    Condition,
}

/// <summary>What a routine may wait for.</summary>
public readonly struct Wait
{
    private readonly double _due;
    private readonly Func<bool>? _condition;

    private Wait(WaitKind kind, double due = 0, Func<bool>? condition = null)
    {
        Kind = kind;
        _due = due;
        _condition = condition;
    }

    /// <summary>Goes on once everything of this frame has been drawn.</summary>
    public static Wait FrameEnd => new(WaitKind.FrameEnd);

    public static Wait NextFrame => default;

    internal WaitKind Kind { get; }

    /// <summary>So much game time; 0 goes on in the next frame.</summary>
    public static Wait Seconds(float seconds) => new(WaitKind.Time, Stage.Current.Clock.Seconds + seconds);

    public static Wait Until(Func<bool> condition) => new(WaitKind.Condition, condition: condition);

    internal static Wait For(object? yielded) => yielded switch
    {
        null => NextFrame,
        Wait wait => wait,
        _ => ForEndOf(yielded),
    };

    /// <summary>Apart, because its closure is made on entry, also for a routine that only waits for the next frame.</summary>
    private static Wait ForEndOf(object yielded) => yielded switch
    {
        Routine routine => Until(() => !routine.IsRunning),
        Task task => Until(() => task.IsCompleted),
        PendingWork work => Until(() => work.IsDone),
        _ => throw new ArgumentException($"A routine cannot wait for a {yielded.GetType().Name}."),
    };

    internal bool IsOver(double now) => Kind switch
    {
        WaitKind.Time => now >= _due - Clock.Tolerance,
        WaitKind.Condition => _condition!(),
        WaitKind.FrameEnd => false,
        _ => true,
    };
}

/// <summary>Runs the routines of a stage in the order they were started.</summary>
public sealed class Routines
{
    private readonly List<Routine> _routines = [];

    internal Routines()
    {
    }

    /// <summary>
    /// Starts a routine; its first part runs inside the call. None starts on an inactive object: that gives a routine
    /// that has already ended.
    /// </summary>
    public Routine Start(Component host, IEnumerator steps)
    {
        var routine = new Routine(host, steps);
        if (!host.GameObject.IsActiveInHierarchy)
        {
            Log.Warning($"{host.Name} is inactive and cannot start a routine.", host);
            routine.Stop();
            return routine;
        }

        // Known before it runs, so that it can be stopped from within.
        _routines.Add(routine);
        routine.Step();
        return routine;
    }

    /// <summary>Stops the routines of a component that run this very operation.</summary>
    public void Stop(Component host, IEnumerator operation)
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (_routines[i].Host == host && _routines[i].Operation == operation) _routines[i].Stop();
        }
    }

    public void StopAllOf(Component host)
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (ReferenceEquals(_routines[i].Host, host)) _routines[i].Stop();
        }
    }

    internal void StopAllOf(GameObject owner)
    {
        for (var i = 0; i < _routines.Count; i++)
        {
            if (ReferenceEquals(_routines[i].Host.OwnerOrNull, owner)) _routines[i].Stop();
        }
    }

    internal void Run()
    {
        _routines.RemoveAll(static routine => !routine.IsRunning);
        var now = Stage.Current.Clock.Seconds;
        // Those started meanwhile have already had their part of this frame.
        for (int i = 0, count = _routines.Count; i < count; i++)
        {
            var routine = _routines[i];
            if (routine.IsRunning && IsDue(routine, now)) routine.Step();
        }
    }

    internal void RunFrameEnds()
    {
        for (int i = 0, count = _routines.Count; i < count; i++)
        {
            if (_routines[i].WaitsForFrameEnd) _routines[i].Step();
        }
    }

    private static bool IsDue(Routine routine, double now)
    {
        try
        {
            return routine.Waiting.IsOver(now);
        }
        catch (Exception error)
        {
            Log.Error(error, routine.Host);
            routine.Stop();
            return false;
        }
    }
}
