using System.Collections;

namespace Platform;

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
