namespace Platform;

/// <summary>A tap that has just ended. Small hands tap twice where once would do, and mean the same thing both times.</summary>
/// <param name="Position">On the screen, in pixels.</param>
/// <param name="Time">In seconds of the stage's clock.</param>
public readonly record struct LastTap(Vector2 Position, double Time)
{
    private const double SecondsBetween = 0.4;

    /// <summary>In heights of the screen.</summary>
    private const float Reach = 0.14f;

    /// <summary>Whether a finger that comes down now, at this place, taps for the second time.</summary>
    public bool IsRepeatedAt(Vector2 position) =>
        Time > 0 && Stage.Current.Clock.Seconds - Time < SecondsBetween && (position - Position).Length < Reach * Stage.Current.Screen.Height;
}
