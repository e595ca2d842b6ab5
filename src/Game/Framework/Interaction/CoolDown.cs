namespace Framework.Core;

/// <summary>The moment for which a thing that has answered a finger answers no other. It goes by the clock, however few frames there are.</summary>
internal struct CoolDown
{
    private double _end;
    private int? _finger;
    private double _endForFinger;

    public readonly bool IsOn => Now < _end;

    private static double Now => Stage.Current.Clock.Seconds;

    /// <summary>
    /// For a finger that comes down or lifts. Where a slow game shows the quick taps of a finger one after the other, it goes by when they
    /// were made: else a double tap would count as two slow ones.
    /// </summary>
    public readonly bool IsOnFor(int pointerID)
    {
        if (pointerID != _finger || Stage.Current.Input.MomentOf(pointerID) is not { } lastFrame) return IsOn;

        // It was some time in the frame after that. In doubt it was late, or slow taps would be lost.
        var moment = lastFrame + Math.Max(Stage.Current.Clock.Delta, 1 / Clock.ReferenceRate);
        return Math.Min(Now, moment) < _endForFinger;
    }

    /// <summary>
    /// A slow game hears late that the finger has lifted, and counts from where a smooth one would have heard. But in the frame of its
    /// answer a thing rests in any case, or two that tap each other would never end.
    /// </summary>
    /// <param name="seconds">How long.</param>
    /// <param name="pointerID">The finger, when the rest counts from where it lifted.</param>
    public void Start(float seconds, int? pointerID = null)
    {
        var lastDown = pointerID is { } finger ? Stage.Current.Input.MomentOf(finger) : null;
        _finger = pointerID;
        _endForFinger = Math.Min(Now, (lastDown ?? Now) + (1 / Clock.ReferenceRate)) + seconds - Clock.Tolerance;
        _end = Math.Max(_endForFinger, Now + Clock.Tolerance);
    }

    public void End() => this = default;
}
