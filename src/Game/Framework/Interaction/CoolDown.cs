namespace Framework.Core;

/// <summary>The moment for which a thing that has answered a finger answers no other. It goes by the clock, however few frames there are.</summary>
internal struct CoolDown
{
    private double _end;

    public readonly bool IsOn => Stage.Current.Clock.Seconds < _end;

    /// <summary>
    /// A slow game hears late that the finger has lifted, and counts from where a smooth one would have heard. But in the frame of its
    /// answer a thing rests in any case, or two that tap each other would never end.
    /// </summary>
    /// <param name="seconds">How long.</param>
    /// <param name="pointerID">The finger, when the rest counts from where it lifted.</param>
    public void Start(float seconds, int? pointerID = null)
    {
        var now = Stage.Current.Clock.Seconds;
        var lastDown = pointerID is { } finger ? Stage.Current.Input.Find(finger)?.LastDown : null;
        var begin = Math.Min(now, (lastDown ?? now) + (1 / Clock.ReferenceRate));
        _end = Math.Max(begin + seconds - Clock.Tolerance, now + Clock.Tolerance);
    }

    public void End() => _end = 0;
}
