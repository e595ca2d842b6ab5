/*
 * Checks when the delays of an EventDelayer run out and in which order an EventSequencer takes its
 * steps. Wait turns seconds into frames of the Playground, at 30 a second. Show builds a sequencer
 * whose steps write their numbers into the Playground's list, so the order can be read from there.
 */
using Framework.Extensions;
using Game.Tests.Interaction;

namespace Game.Tests.Logic;

/// <summary>Alarms and sequences.</summary>
public sealed class TimingTests : IDisposable
{
    private readonly Playground _play = new();

    public void Dispose() => _play.Dispose();

    [Fact]
    public void A_wait_can_be_started_over_stopped_and_shortened()
    {
        var clock = new GameObject("clock").Add<EventDelayer>();
        clock.modules = [new() { delay = 3 }, new() { delay = 1, enabled = false }];
        clock.StartDelay(1);
        clock.StartDelay(0);
        Wait(2);
        // Four seconds pass in all, more than the delay of three, but the new start after two
        // leaves one second to go.
        clock.StartDelay(0);
        Wait(2);
        Assert.Equal([true, false], clock.modules.Select(module => module.active));
        clock.StopDelay(0);
        Assert.False(clock.modules[0].active);

        // Takes two seconds off the three, so the alarm is still waiting after 0.9 seconds and
        // done after 1.1.
        clock.StartDelayExtra(0, 2, 2);
        Wait(0.9f);
        Assert.True(clock.modules[0].active);
        Wait(0.2f);
        Assert.False(clock.modules[0].active);
    }

    [Fact]
    public void What_an_alarm_is_for_goes_when_it_rings()
    {
        var bubble = new GameObject("bubble");
        var picture = bubble.Add<SpriteRenderer>();
        var clock = bubble.Add<EventDelayer>();
        clock.modules = [new() { destroy = true, component = picture }, new(bubble.Transform, "bursts") { delay = 1 }];
        clock.StartDelay(0);
        clock.StartDelay(1);
        Wait(0.5f);
        // Compared with == because a destroyed component counts as null there, although the
        // variable still holds a reference. Only the picture goes at first; the bubble lasts until
        // its own second is over.
        Assert.True(picture == null);
        Assert.True(bubble != null);
        Wait(1);
        Assert.True(bubble == null);
    }

    [Fact]
    public void An_alarm_goes_with_the_thing_it_belongs_to()
    {
        var item = _play.Item("egg", 0, 0, floats: true);
        var clock = new GameObject("clock", item.Transform).Add<EventDelayer>();
        clock.modules = [new() { delay = 1 }];
        _play.Run(2);
        clock.StartDelay(0);
        item.DestroyMe(forever: true, scaleDown: false, deactivate: true);
        // No frame has run since the item was destroyed, so the wait of its child has to end
        // within that call.
        Assert.False(clock.modules[0].active);
    }

    [Theory]
    [InlineData(EventSequencer.EndBehaviour.Stop, "0 1 2", 2)]
    [InlineData(EventSequencer.EndBehaviour.RewindAndStop, "0 1 2", 0)]
    [InlineData(EventSequencer.EndBehaviour.RewindAndPlay, "0 1 2 0 1 2 0", 0)]
    public void A_show_ends_as_it_is_meant_to(EventSequencer.EndBehaviour end, string steps, int current)
    {
        var show = Show(3);
        show.endBehaviour = end;
        show.Play(true);
        Wait(7);
        Assert.Equal(steps, string.Join(' ', _play.Heard));
        // A show that rewinds and plays is still running after its seven steps in seven seconds,
        // so it has no final state to compare.
        if (end != EventSequencer.EndBehaviour.RewindAndPlay) Assert.Equal((current, false), (show.current, show.isPlaying));
    }

    [Fact]
    public void Steps_can_jump_and_shift()
    {
        var show = Show(5);
        // Used by both kinds of end: Shift goes on by 2 and Jump goes to step 2. So 0 leads to 2,
        // 2 to 4, and 4 back to 2; the disabled step 3 is never reached.
        show.endValue = 2;
        show.modules[0].endBehaviour = EventSequencer.Module.EndBehaviour.Shift;
        show.modules[2].endBehaviour = EventSequencer.Module.EndBehaviour.Shift;
        show.modules[4].endBehaviour = EventSequencer.Module.EndBehaviour.Jump;
        show.modules[3].enabled = false;
        show.Play(true);
        Wait(5);
        Assert.StartsWith("0 2 4 2 4", string.Join(' ', _play.Heard), StringComparison.Ordinal);
    }

    [Fact]
    public void A_show_that_plays_is_started_over_and_not_twice()
    {
        var show = Show(3);
        show.Play(true);
        Wait(0.5f);
        show.Stop(false);
        Wait(2);
        Assert.Empty(_play.Heard);
        show.Play(false);
        Wait(0.5f);
        show.Play(false);
        // 1.3 seconds after the first Play but only 0.8 after the second: had that not started
        // over, step 0 would have been heard. At 2.1 seconds 0 and 1 are there, once each.
        Wait(0.8f);
        Assert.Empty(_play.Heard);
        Wait(1.3f);
        Assert.Equal("0, 1", _play.Hear());
    }

    /// <summary>Switched off or without any delay, steps must not hold up the game.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    public void A_round_without_waits_lets_the_game_go_on(float delay)
    {
        var show = Show(2);
        show.endBehaviour = EventSequencer.EndBehaviour.RewindAndPlay;
        show.modules[0].enabled = show.modules[1].enabled = false;
        // Starts with no step enabled and then gets one without a wait. If a round could repeat
        // endlessly within one frame, Run would never return.
        show.Play(true);
        show.modules[0].enabled = true;
        show.modules[0].startDelay = delay;
        _play.Run(10);
        Assert.NotEmpty(_play.Heard);
    }

    private EventSequencer Show(int steps)
    {
        var show = new GameObject("show").Add<EventSequencer>();
        show.modules = [.. Enumerable.Range(0, steps).Select(Step)];
        // One frame, so that the sequencer is ready before a test plays it.
        _play.Run(1);
        return show;

        EventSequencer.Module Step(int number)
        {
            var step = new EventSequencer.Module { startDelay = 1 };
            step.onEvents += () => _play.Heard.Add(number.ToString());
            return step;
        }
    }

    private void Wait(float seconds) => _play.Run((int)MathF.Round(seconds * 30));
}
