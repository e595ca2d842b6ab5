/*
 * Checks in which frame the steps of a task queue run. Each step notes its name and the frame, and
 * Run moves the stage by frames of 0.125 seconds, a number that adds up without rounding.
 */
namespace Game.Tests.ServicesOfTheGame;

public sealed class TaskQueueTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly TaskManager _tasks = new GameObject().Add<TaskManager>();
    private readonly List<string> _done = [];

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void One_step_ends_in_a_frame_and_each_counts_its_own_time()
    {
        // Two frames make 0.25 seconds, so a runs in frame 3 and b in 4. The second wait counts
        // frames 5 and 6 for itself, and c follows in 7.
        _tasks.WaitFor(0.25f).Then(Note("a")).Then(Note("b")).ThenWaitUntil(static seconds => seconds >= 0.25f).Then(Note("c"));
        Run(10);

        Assert.Equal(["a 3", "b 4", "c 7"], _done);
    }

    [Fact]
    public void A_step_that_throws_ends_its_own_queue_alone()
    {
        Complaints.Expect("Meant to fail.");
        _tasks.WaitFor(0).Then(Note("other"));
        // The note comes first in the combined action, so bad is written before the throw.
        _tasks.WaitFor(0).Then(Note("bad") + (static () => throw new InvalidOperationException("Meant to fail."))).Then(Note("never"));
        Run(5);

        Assert.Equal(["bad 2", "other 2"], _done);
    }

    [Fact]
    public void A_step_may_stop_all_queues_and_start_another()
    {
        _tasks.WaitFor(0).Then(Note("never"));
        _tasks.WaitFor(0).Then(() =>
        {
            // The queue started later runs first within a frame, so this stops the first queue
            // before its note.
            _tasks.StopAllTaskQueues();
            _tasks.WaitFor(0).Then(Note("new"));
        }).Then(Note("never"));
        _tasks.WaitFor(0.5f).Then(Note("never"));
        Run(10);

        Assert.Equal(["new 4"], _done);
    }

    private Action Note(string what) => () => _done.Add($"{what} {Time.Frame}");

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++) _stage.RunFrame(0.125f);
    }
}
