namespace Platform;

/// <summary>Goes on on the game's thread when something else is over: never in the same frame, and no frame waits for it.</summary>
internal sealed class Afterwards(Func<bool> isOver) : PendingWork
{
    private readonly int _frame = Time.Frame;

    public static void Of(Task task, Action action) => Stage.Current.Works.Add(new Afterwards(() => task.IsCompleted)).WhenDone(action);

    public static void Of(float seconds, Action action)
    {
        var clock = Stage.Current.Clock;
        var end = clock.Seconds + seconds - Clock.Tolerance;
        Stage.Current.Works.Add(new Afterwards(() => clock.Seconds >= end)).WhenDone(action);
    }

    internal override bool Advance() => Time.Frame > _frame && isOver();
}
