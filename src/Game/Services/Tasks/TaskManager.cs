using System.Runtime.CompilerServices;
using Framework.Core.Managers;

/// <summary>Does the services' waiting: it takes each running queue one frame further, and keeps finished ones for the next wait.</summary>
[NotSaved]
public class TaskManager : Behaviour
{
    private static readonly ConditionalWeakTable<Stage, TaskManager> s_instances = [];

    private readonly Stack<TaskQueue> queueCache = new();
    private readonly List<TaskQueue> queues = [];

    public static TaskManager? Instance => s_instances.TryGetValue(Stage.Current, out var first) ? first : null;

    public TaskQueue WaitFor(float seconds) => Start().ThenWaitFor(seconds);

    public TaskQueue WaitUntil(UntilTaskPredicate condition) => Start().ThenWaitUntil(condition);

    /// <summary>Until the game scene has taken the place of the boot scene.</summary>
    public TaskQueue WaitForManagerRunner() => WaitUntil(static _ => ManagerRunner.FindManagerRunner() is not null);

    /// <summary>They are put away by the next walk, so that none is handed out again while one of its steps still runs.</summary>
    public void StopAllTaskQueues()
    {
        foreach (var queue in queues) queue.Stop();
    }

    protected override void WhenCreated()
    {
        GameObject.KeepAcrossScenes();
        s_instances.TryAdd(Stage.Current, this);
    }

    protected override void WhenFrame()
    {
        // From the end, so that a queue which a step starts has its first turn in the next frame.
        for (var i = queues.Count - 1; i >= 0; i--)
        {
            var queue = queues[i];
            queue.Update();
            if (!queue.IsComplete) continue;

            queues.RemoveAt(i);
            queueCache.Push(queue);
        }
    }

    private TaskQueue Start()
    {
        var queue = queueCache.TryPop(out var idle) ? idle : new TaskQueue();
        queues.Add(queue);
        return queue;
    }
}
