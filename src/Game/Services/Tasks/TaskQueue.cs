/// <param name="elapsedTime">For how many seconds it has been asked, this frame included.</param>
/// <returns>Whether the wait is over.</returns>
public delegate bool UntilTaskPredicate(float elapsedTime);

/// <summary>
/// Waits and actions, one after the other and at most one in a frame. It serves again when it is done, so it is extended
/// only in the expression that started it.
/// </summary>
public class TaskQueue
{
    private readonly Queue<Step> steps = new();
    private float _timer;
    private int _stops;

    internal TaskQueue()
    {
    }

    private enum StepType
    {
        Action = 0,
        TimeWait = 1,
        ConditionWait = 2,
    }

    public bool IsComplete => steps.Count == 0;

    public TaskQueue Then(Action action) => Add(new Step(StepType.Action, Action: action));

    public TaskQueue ThenWaitFor(float seconds) => Add(new Step(StepType.TimeWait, Length: seconds));

    public TaskQueue ThenWaitUntil(UntilTaskPredicate condition) => Add(new Step(StepType.ConditionWait, Condition: condition));

    /// <summary>Drops all that is still to come; also from inside a step.</summary>
    public void Stop()
    {
        steps.Clear();
        _timer = 0;
        _stops++;
    }

    internal void Update()
    {
        if (!steps.TryPeek(out var step)) return;

        var stops = _stops;
        _timer += Time.Delta;
        if (!Run(step) || stops != _stops) return;

        steps.Dequeue();
        _timer = 0;
    }

    private TaskQueue Add(Step step)
    {
        steps.Enqueue(step);
        return this;
    }

    private bool Run(in Step step)
    {
        try
        {
            step.Action?.Invoke();
            return step.Type switch
            {
                StepType.TimeWait => _timer >= step.Length,
                StepType.ConditionWait => step.Condition!(_timer),
                _ => true,
            };
        }
        catch (Exception error)
        {
            // What follows counts on this step, and the next frame would only fail again.
            Log.Error(error);
            Stop();
            return false;
        }
    }

    /// <summary>A value, so that the queue's own array is all the pool that steps need.</summary>
    private readonly record struct Step(StepType Type, Action? Action = null, float Length = 0, UntilTaskPredicate? Condition = null);
}
