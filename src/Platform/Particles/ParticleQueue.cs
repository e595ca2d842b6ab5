namespace Platform;

/// <summary>The particle systems that have something to do.</summary>
internal sealed class ParticleQueue
{
    private readonly List<ParticleSystem> _busy = [];
    private int _made;

    /// <summary>No two effects of a stage are alike, but each stage shows the same ones.</summary>
    public Dice NewDice() => new(++_made);

    public void Add(ParticleSystem system)
    {
        if (system.IsQueued) return;

        system.IsQueued = true;
        _busy.Add(system);
    }

    /// <summary>Their turn in a frame, when everything stands where it will be seen.</summary>
    public void Run(float seconds)
    {
        var kept = 0;
        // What a stopped system starts joins at the end and has its first turn in the same go.
        for (var i = 0; i < _busy.Count; i++)
        {
            var system = _busy[i];
            if (Advance(system, seconds)) _busy[kept++] = system;
            else system.IsQueued = false;
        }

        _busy.RemoveRange(kept, _busy.Count - kept);
    }

    private static bool Advance(ParticleSystem system, float seconds)
    {
        try
        {
            return system.Advance(seconds);
        }
        catch (Exception error)
        {
            Log.Error(error, system);
            return false;
        }
    }
}
