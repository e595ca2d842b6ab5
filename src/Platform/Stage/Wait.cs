namespace Platform;

/// <summary>What a routine may wait for.</summary>
public readonly struct Wait
{
    private readonly double _due;
    private readonly Func<bool>? _condition;

    private Wait(WaitKind kind, double due = 0, Func<bool>? condition = null)
    {
        Kind = kind;
        _due = due;
        _condition = condition;
    }

    /// <summary>Goes on once everything of this frame has been drawn.</summary>
    public static Wait FrameEnd => new(WaitKind.FrameEnd);

    public static Wait NextFrame => default;

    internal WaitKind Kind { get; }

    /// <summary>So much game time; 0 goes on in the next frame.</summary>
    public static Wait Seconds(float seconds) => new(WaitKind.Time, Stage.Current.Clock.Seconds + seconds);

    public static Wait Until(Func<bool> condition) => new(WaitKind.Condition, condition: condition);

    internal static Wait For(object? yielded) => yielded switch
    {
        null => NextFrame,
        Wait wait => wait,
        _ => ForEndOf(yielded),
    };

    /// <summary>Apart, because its closure is made on entry, also for a routine that only waits for the next frame.</summary>
    private static Wait ForEndOf(object yielded) => yielded switch
    {
        Routine routine => Until(() => !routine.IsRunning),
        Task task => Until(() => task.IsCompleted),
        PendingWork work => Until(() => work.IsDone),
        _ => throw new ArgumentException($"A routine cannot wait for a {yielded.GetType().Name}."),
    };

    internal bool IsOver(double now) => Kind switch
    {
        WaitKind.Time => now >= _due - Clock.Tolerance,
        WaitKind.Condition => _condition!(),
        WaitKind.FrameEnd => false,
        _ => true,
    };
}

internal enum WaitKind : byte
{
    Frame,
    Time,
    FrameEnd,
    Condition,
}
