/*
 * Adds small components to objects on a fresh Stage and checks which hooks run, in what order and
 * at what moment. The Probe writes a word for each hook, timed call and routine step, so one
 * string tells its whole life. Created and enabled come inside the call that makes an object
 * active, started and the frame hooks only in RunFrame. Other tests cover destruction, delayed
 * calls and routines, and that an error in one piece leaves the rest running.
 */
using System.Collections;

namespace Platform.Tests.Objects;

public sealed class LifeCycleTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Hooks_run_inside_the_call_that_adds_to_an_active_object()
    {
        var probe = new GameObject("thing").Add<Probe>();

        Assert.Equal("created enabled", probe.Story);
        // Started waits for the first frame and comes right before the first frame hook.
        _stage.RunFrame(0.1f);
        Assert.Equal("created enabled started frame late", probe.Story);
    }

    [Fact]
    public void Hooks_of_an_inactive_object_wait_for_its_first_activation()
    {
        var shelf = new GameObject("shelf") { IsActive = false };
        var probe = new GameObject("jar", shelf.Transform).Add<Probe>();
        // Inactive in its own right, so activating the shelf does not reach it. Never created, it
        // hears nothing of its destruction either.
        var never = new GameObject("never", shelf.Transform) { IsActive = false }.Add<Probe>();
        _stage.RunFrame(0.1f);
        Assert.Equal("", probe.Story);

        shelf.SetActive(true);
        Assert.Equal("created enabled", probe.Story);
        shelf.SetActive(false);
        shelf.SetActive(true);
        Assert.Equal("created enabled disabled enabled", probe.Story);

        Object.DestroyNow(shelf);
        Assert.Equal("created enabled disabled enabled disabled destroyed", probe.Story);
        Assert.Equal("", never.Story);
    }

    [Fact]
    public void A_load_runs_hooks_parents_first_once_everything_is_hung_up()
    {
        var order = new List<string>();
        // While the load is open, creation hooks are held back; closing it runs them all.
        using (_stage.Loads.Open())
        {
            // Made before its parent, so the order in which things were made would put it first.
            var child = new GameObject("child");
            child.Add<Teller>().Tell = name => order.Add(name);
            var parent = new GameObject("parent");
            parent.Add<Teller>().Tell = name => order.Add(name);
            // Added after the Teller of the same object, yet runs before it because of its
            // RunOrder.
            parent.Add<Runner>().Tell = name => order.Add("runner");
            child.Transform.SetParent(parent.Transform);
            Assert.Empty(order);
        }

        Assert.Equal(["runner", "parent", "child"], order);
    }

    [Fact]
    public void A_destroyed_thing_counts_as_absent_everywhere()
    {
        var thing = new GameObject("thing");
        var probe = thing.Add<Probe>();
        // Through an interface, == compares plain references and misses the destruction; hence the
        // check by IsGone.
        IEnumerable asInterface = thing.Add<Listed>();
        var map = new Dictionary<Object, int> { [probe] = 1 };

        // Destroy only marks the thing. It counts as present, but leaving, until the frame has
        // run.
        Object.Destroy(thing);
        Assert.True(probe != null);
        Assert.True(probe.IsLeaving);
        _stage.RunFrame(0.1f);

        Assert.True(probe == null);
        Assert.True(asInterface.IsGone());
        Assert.Null(probe.OrNull());
        // A pattern looks at the reference alone, which is still there; == null asks whether the
        // thing lives.
        Assert.False(probe is null);
        Assert.Single(map.Keys);
        Assert.Throws<DestroyedObjectException>(() => probe.GameObject);
        // Destroying once more must pass silently, both ways.
        Object.Destroy(thing);
        Object.DestroyNow(thing);
    }

    [Fact]
    public void Activated_during_a_frame_hook_gets_its_first_frame_in_the_next()
    {
        var late = new GameObject("late") { IsActive = false };
        var probe = late.Add<Probe>();
        // Activates the other object from its frame hook. Created and enabled run at once, but the
        // frame under way has no room for a newcomer.
        new GameObject("switch").Add<Switch>().Target = late;

        _stage.RunFrame(0.1f);
        Assert.Equal("created enabled", probe.Story);
        _stage.RunFrame(0.1f);
        Assert.Equal("created enabled started frame late", probe.Story);
    }

    [Fact]
    public void The_hooks_of_the_others_go_on_when_one_thing_goes()
    {
        var first = new GameObject("first").Add<Probe>();
        var second = new GameObject("second").Add<Probe>();
        // Both have run once, so the second must not lose its turn when the one before it goes.
        _stage.RunFrame(0.1f);
        Object.DestroyNow(first.GameObject);
        _stage.RunFrame(0.1f);
        Assert.Equal("created enabled started frame late frame late", second.Story);
    }

    [Fact]
    public void An_error_in_a_hook_does_not_stop_the_others()
    {
        // The error is reported and does not come out of RunFrame. The broken one is added first,
        // so the probe would suffer if the frame broke off.
        Complaints.Expect("broken on purpose");
        new GameObject("broken").Add<Broken>();
        var probe = new GameObject("whole").Add<Probe>();
        _stage.RunFrame(0.1f);
        Assert.EndsWith("frame late", probe.Story);
    }

    [Fact]
    public void Timed_calls_go_on_while_the_object_is_inactive_and_end_with_it()
    {
        var probe = new GameObject("clock").Add<Probe>();
        probe.GameObject.SetActive(false);
        probe.CallLater("Ring", 0.2f);
        probe.CallRepeatedly("Tick", 0.1f, 0.1f);
        Assert.True(probe.IsCallPending("Ring"));

        for (var i = 0; i < 3; i++) _stage.RunFrame(0.1f);
        // The first frame brings a tick, the second both calls, with the ring first, the third a
        // tick again.
        Assert.Equal("created enabled disabled tick ring tick tick", probe.Story);

        Object.DestroyNow(probe.GameObject);
        var story = probe.Story;
        _stage.RunFrame(0.1f);
        Assert.Equal(story, probe.Story);
        // On a destroyed component this neither throws nor ever calls.
        probe.CallRepeatedly("Tick", 0, 0.1f);
        _stage.RunFrame(0.1f);
        Assert.Equal(story, probe.Story);
    }

    [Fact]
    public void A_transform_goes_only_with_its_object_and_keeps_nobody_from_going()
    {
        // The request to destroy the transform is refused with this complaint, and its object
        // stays. The second object, asked for in the same frame, must go all the same.
        Complaints.Expect("keeps its transform for life");
        var (first, second) = (new GameObject("first"), new GameObject("second"));
        Object.Destroy(first.Transform);
        Object.Destroy(second);
        _stage.RunFrame(0.1f);
        Assert.False(first.Transform.IsLeaving);
        Assert.True(second == null);
        Object.DestroyNow(first);
        Assert.True(first == null);
    }

    [Fact]
    public void The_first_part_of_a_routine_runs_inside_the_start_call()
    {
        var probe = new GameObject("thing").Add<Probe>();
        // Runs up to the first yield before the call returns.
        var routine = probe.StartRoutine(Story(probe));
        Assert.EndsWith("one", probe.Story);

        // Says "two" and begins the wait of 0.2 s, which takes two more frames. The rest then runs
        // after the frame hook and before the late one, as the last story shows.
        _stage.RunFrame(0.1f);
        Assert.Contains("two", probe.Story);
        _stage.RunFrame(0.1f);
        Assert.DoesNotContain("three", probe.Story);
        _stage.RunFrame(0.1f);
        Assert.EndsWith("three end late", probe.Story);
        Assert.False(routine.IsRunning);

        static IEnumerator Story(Probe probe)
        {
            probe.Say("one");
            yield return null;
            probe.Say("two");
            yield return Wait.Seconds(0.2f);
            probe.Say("three");
            // Ends all routines of its host, yet is heard out.
            probe.StopRoutines();
            probe.Say("end");
        }
    }

    [Theory]
    [InlineData("it ends")]
    [InlineData("it is stopped")]
    [InlineData("its thing is destroyed")]
    public void What_a_routine_does_last_may_fail_for_itself_alone(string when)
    {
        Complaints.Expect("broken on purpose");
        var host = new GameObject("host").Add<Probe>();
        var other = new GameObject("other").Add<Probe>();
        // Started before its neighbour on the same host, so its failure comes up while the
        // neighbour still has its last word to say.
        host.StartRoutine(Failing());
        host.StartRoutine(Waiting(host));
        other.StartRoutine(Waiting(other));
        // Stopping or destroying ends the routines at their yield, which runs their finally
        // blocks; otherwise the frame below resumes them and they end by themselves.
        if (when == "it is stopped") host.StopRoutines();
        if (when == "its thing is destroyed") Object.DestroyNow(host.GameObject);
        _stage.RunFrame(0.1f);

        Assert.Contains("over", host.Story);
        Assert.Contains("over", other.Story);
        Assert.Equal(when == "its thing is destroyed", host == null);

        static IEnumerator Failing()
        {
            try
            {
                yield return null;
            }
            finally
            {
                Throw();
            }
        }

        static IEnumerator Waiting(Probe probe)
        {
            try
            {
                yield return null;
            }
            finally
            {
                probe.Say("over");
            }
        }

        static void Throw() => throw new InvalidOperationException("broken on purpose");
    }

    public class Probe : Behaviour
    {
        private readonly List<string> _story = [];

        public string Story => string.Join(' ', _story);

        public void Say(string word) => _story.Add(word);

        protected override void WhenCreated() => Say("created");

        protected override void WhenEnabled() => Say("enabled");

        protected override void WhenStarted() => Say("started");

        protected override void WhenFrame() => Say("frame");

        protected override void WhenLateFrame() => Say("late");

        protected override void WhenDisabled() => Say("disabled");

        protected override void WhenDestroyed() => Say("destroyed");

        /// <summary>
        /// Called by name from a string, like Tick, so a new name has to be changed in the tests
        /// too.
        /// </summary>
        private void Ring() => Say("ring");

        private void Tick() => Say("tick");
    }

    public class Teller : Component
    {
        /// <summary>
        /// Assigned after Add returns, so the creation hook only finds it when a load holds that
        /// hook back.
        /// </summary>
        public Action<string>? Tell;

        protected override void WhenCreated() => Tell?.Invoke(Name);
    }

    [RunOrder(-1)]
    public class Runner : Teller;

    /// <summary>
    /// Exists to be held as an interface; nobody is meant to walk through it.
    /// </summary>
    public class Listed : Component, IEnumerable
    {
        public IEnumerator GetEnumerator() => throw new NotSupportedException();
    }

    public class Switch : Behaviour
    {
        public GameObject? Target;

        /// <summary>
        /// Runs in each frame, but activating an active object again brings no further hooks.
        /// </summary>
        protected override void WhenFrame() => Target?.SetActive(true);
    }

    public class Broken : Behaviour
    {
        protected override void WhenFrame() => throw new InvalidOperationException("broken on purpose");
    }
}
