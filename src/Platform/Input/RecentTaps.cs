namespace Platform;

/// <summary>
/// The taps that have just ended, of all fingers. Small hands tap twice where once would do, and mean the same thing both times.
/// </summary>
/// <typeparam name="T">What a tap was for.</typeparam>
public sealed class RecentTaps<T>
{
    private const double SecondsBetween = 0.4;

    /// <summary>In heights of the screen.</summary>
    private const float Reach = 0.14f;

    private readonly List<Tap> _taps = [];

    public void Add(Vector2 position, T meaning)
    {
        _taps.RemoveAll(static tap => tap.IsLongAgo);
        _taps.Add(new Tap(position, meaning, Stage.Current.Clock.Seconds));
    }

    /// <summary>Which of them a finger repeats that comes down now, at this place: the nearest.</summary>
    public bool TryFind(Vector2 position, out Tap repeated)
    {
        repeated = default;
        var nearest = Reach * Stage.Current.Screen.Height;
        var isFound = false;
        foreach (var tap in _taps)
        {
            if (tap.IsLongAgo || (position - tap.Position).Length is var distance && distance > nearest) continue;

            (repeated, nearest, isFound) = (tap, distance, true);
        }

        return isFound;
    }

    /// <param name="Position">On the screen, in pixels.</param>
    /// <param name="Meaning">What it was for.</param>
    /// <param name="Time">In seconds of the stage's clock.</param>
    public readonly record struct Tap(Vector2 Position, T Meaning, double Time)
    {
        internal bool IsLongAgo => Stage.Current.Clock.Seconds - Time >= SecondsBetween;
    }
}
