using Floats4 = System.Numerics.Vector4;

namespace Platform;

/// <summary>
/// The running tweens of a stage. They go by game time, on hidden objects too. For each part of a target there is one
/// tween: the last one started ends the older.
/// </summary>
public sealed class Tweens
{
    private readonly List<TweenState> _running = [];
    private readonly Stack<TweenState> _free = new();
    private long _serial;

    internal Tweens()
    {
    }

    /// <summary>Only waits: for its callbacks.</summary>
    public Tween Timer(float seconds) => StartNumber(null, 0, seconds, seconds, null);

    public void KillAll(bool complete = false) => KillWhere(static (_, _) => true, 0, complete);

    /// <summary>Those of one component: tweens that move an object belong to its transform.</summary>
    public void KillAllOf(Component target, bool complete = false)
    {
        // From the newest on, looked up anew each time, as callbacks may start and end others; what they start stays.
        var last = _serial;
        while (FirstOf(target, TweenedParts.None, last) is { } state)
        {
            last = state.Serial - 1;
            state.Kill(complete);
        }
    }

    /// <summary>Those of all objects that are in the scene now.</summary>
    public void KillAllOf(Scene scene, bool complete = false) =>
        KillWhere(static (state, scene) => ReferenceEquals(state.Target?.OwnerOrNull?.Scene, scene), scene, complete);

    internal Tween Start(Component target, TweenProperty property, in TweenCourse course, float seconds)
    {
        if (target is null || target.IsDestroyed)
        {
            Log.Warning("A tween was started on something that is not there.");
            return default;
        }

        var state = Take(target, property, course, seconds, null);
        while (FirstOf(target, property.Parts, state.Serial - 1) is { } older)
        {
            // Taps in quick succession punch a thing about its true size, not about what the last punch made of it.
            if (course.Way.ComesBack() && older.TryGetRest(property, out var rest)) state.KeepStart(rest);
            older.End(completed: false);
        }

        return new Tween(state);
    }

    internal Tween StartNumber(Component? owner, float from, float to, float seconds, Action<float>? change)
    {
        var course = new TweenCourse { From = new Floats4(from), To = new Floats4(to) };
        return new Tween(Take(owner, TweenProperty.Number, course, seconds, change));
    }

    /// <summary>The tweens' turn in a frame, right after the frame hooks.</summary>
    internal void Run()
    {
        Sweep();
        var now = Stage.Current.Clock.Seconds;
        for (int i = 0, count = _running.Count; i < count; i++)
        {
            if (!_running[i].IsLate) Advance(_running[i], now);
        }
    }

    /// <summary>The turn of late tweens, and of those that were started since and end in the same frame.</summary>
    internal void RunLate()
    {
        var now = Stage.Current.Clock.Seconds;
        for (int i = 0, count = _running.Count; i < count; i++)
        {
            var state = _running[i];
            if (state.IsLate || (state.IsFresh && state.IsDueAt(now))) Advance(state, now);
        }
    }

    /// <summary>Takes an ended tween off its target's list.</summary>
    internal void Leave(TweenState state)
    {
        if (state.Target is not { } target) return;

        ref var link = ref target.Tweens;
        while (link is not null && link != state) link = ref link.Next;
        if (link is not null) link = state.Next;
        state.Next = null;
    }

    private static void Advance(TweenState state, double now)
    {
        if (state.IsOver) return;

        if (state.HasLostTarget)
        {
            state.End(completed: false);
            return;
        }

        try
        {
            state.Advance(now);
        }
        catch (Exception error)
        {
            Log.Error(error, state.Target);
            state.End(completed: false);
        }
    }

    private TweenState Take(Component? target, TweenProperty property, in TweenCourse course, float seconds, Action<float>? change)
    {
        if (!_free.TryPop(out var state)) state = new TweenState();
        state.Course = course;
        state.Course.Seed = (int)++_serial;
        state.Start(_serial, target, property, seconds, change);
        if (target is not null)
        {
            state.Next = target.Tweens;
            target.Tweens = state;
        }

        _running.Add(state);
        return state;
    }

    /// <summary>The target's newest running tween up to a serial number that shares a part; without parts, any.</summary>
    private static TweenState? FirstOf(Component target, TweenedParts parts, long last)
    {
        for (var state = target.Tweens; state is not null; state = state.Next)
        {
            if (state.Serial <= last && (parts == TweenedParts.None || (state.Parts & parts) != 0)) return state;
        }

        return null;
    }

    private void KillWhere<T>(Func<TweenState, T, bool> fits, T what, bool complete)
    {
        for (int i = 0, count = _running.Count; i < count; i++)
        {
            if (!_running[i].IsOver && fits(_running[i], what)) _running[i].Kill(complete);
        }
    }

    /// <summary>Keeps the ended ones for later use; the others close up in their order.</summary>
    private void Sweep()
    {
        var to = 0;
        for (var i = 0; i < _running.Count; i++)
        {
            var state = _running[i];
            if (!state.IsOver)
            {
                _running[to++] = state;
                continue;
            }

            state.Clear();
            _free.Push(state);
        }

        _running.RemoveRange(to, _running.Count - to);
    }
}
