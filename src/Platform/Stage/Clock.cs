namespace Platform;

/// <summary>Game time. It starts above 0, so that 0 can mean "not running" in stored times.</summary>
public sealed class Clock
{
    /// <summary>A longer gap (a moved window, a sleeping computer) counts as this much, so that nothing jumps.</summary>
    public const float LongestFrame = 0.25f;

    /// <summary>The frame rate that content is tuned to: a step given per frame counts for this part of a second.</summary>
    public const float ReferenceRate = 30;

    /// <summary>Sums of frame lengths miss their mark by a hair; whoever waits for a time allows for it.</summary>
    public const double Tolerance = 1e-5;

    /// <summary>Seconds since the start, exact also after days.</summary>
    public double Seconds { get; private set; } = 1.0 / ReferenceRate;

    public float Now => (float)Seconds;

    /// <summary>How long this frame counts.</summary>
    public float Delta { get; private set; } = 1 / ReferenceRate;

    /// <summary>The same for what goes on while game time is slowed or stopped.</summary>
    public float UnscaledDelta { get; private set; } = 1 / ReferenceRate;

    public int Frame { get; private set; }

    /// <summary>How fast game time runs; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>How many reference frames this frame stands for.</summary>
    public float ReferenceFrames => Delta * ReferenceRate;

    internal void Advance(float seconds)
    {
        UnscaledDelta = Math.Clamp(seconds, 0, LongestFrame);
        Delta = UnscaledDelta * Scale;
        Seconds += Delta;
        Frame++;
    }
}

/// <summary>The clock of the present stage, in short.</summary>
public static class Time
{
    public static float Now => Stage.Current.Clock.Now;

    public static float Delta => Stage.Current.Clock.Delta;

    public static int Frame => Stage.Current.Clock.Frame;

    /// <inheritdoc cref="Clock.ReferenceFrames"/>
    public static float ReferenceFrames => Stage.Current.Clock.ReferenceFrames;
}
