namespace Platform;

/// <summary>What is to be destroyed at the end of this frame or later.</summary>
internal sealed class DestructionQueue
{
    private readonly List<(Object Thing, double Due)> _later = [];
    private List<Object> _now = [];
    private List<Object> _running = [];

    public void Add(Object thing) => _now.Add(thing);

    public void AddLater(Object thing, float delay) => _later.Add((thing, Stage.Current.Clock.Seconds + delay));

    public void Run()
    {
        for (var i = 0; i < _later.Count; i++)
        {
            var (thing, due) = _later[i];
            if (due > Stage.Current.Clock.Seconds) continue;

            _later.RemoveAt(i--);
            Object.Destroy(thing);
        }

        // Destroyed hooks may ask for more: that goes in the same frame.
        while (_now.Count > 0)
        {
            (_now, _running) = (_running, _now);
            foreach (var thing in _running) Object.DestroyNow(thing);
            _running.Clear();
        }
    }
}
