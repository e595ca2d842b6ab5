/*
 * Runs tweens on a fresh Stage, frame by frame, and checks where things stand and which callbacks
 * were heard. Tweens are started through a Transform or the stage's Tweens, set up by chained
 * calls and driven by RunFrame; Run turns seconds into whole frames. Callbacks write words into
 * one shared list, so its order is the order of events. Where a tween has to start inside a frame,
 * a small Starter behaviour starts it from its hook.
 */
using System.Collections;

namespace Platform.Tests.Motion;

public sealed class TweenTests : IDisposable
{
    private const float Frame = 1 / 30f;

    private readonly Stage _stage = new();
    private readonly List<string> _heard = [];

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    [InlineData(1f)]
    [InlineData(7.3f)]
    public void A_tween_and_a_wait_of_equal_length_end_in_the_same_frame_the_tween_first(float seconds)
    {
        // Tween and routine have to start in the same frame hook, or their ends could not be
        // compared.
        var host = new GameObject("host").Add<Starter>();
        host.Begin = () =>
        {
            host.Transform.TweenMoveX(1, seconds).OnCompleted(() => _heard.Add($"tween {_stage.Clock.Frame}"));
            host.StartRoutine(Waiting());
        };

        while (_heard.Count < 2) _stage.RunFrame(Frame);
        // The loop stops in the frame that brought the second word. Both words carrying the
        // current frame number proves one frame, and their order proves that the tween came first.
        Assert.Equal([$"tween {_stage.Clock.Frame}", $"wait {_stage.Clock.Frame}"], _heard);

        IEnumerator Waiting()
        {
            yield return Wait.Seconds(seconds);
            _heard.Add($"wait {_stage.Clock.Frame}");
        }
    }

    [Fact]
    public void The_start_value_is_read_when_the_delay_ends()
    {
        var thing = new GameObject("thing").Transform;
        var steps = 0;
        var tween = thing.TweenLocalMoveX(10, 1).Ease(Ease.Linear).Delay(0.5f).OnStep(() => steps++);
        // 12 frames, still within the delay of 15: no step may be heard yet.
        Run(0.4f);
        Assert.Equal(0, steps);
        Assert.Equal(0.5f, tween.InitialDelay);

        // Moved during the delay, so the tween has to run from 8 to 10. A second after the start,
        // half of it is done: x is 9, y is left alone, and Elapsed leaves the delay out.
        thing.LocalPosition = new Vector3(8, 5);
        Run(0.6f);
        Assert.Equal(9, thing.LocalPosition.x, 0.001f);
        Assert.Equal(5, thing.LocalPosition.y);
        Assert.Equal(0.5f, tween.Elapsed, 0.001f);
    }

    [Fact]
    public void Without_length_it_shows_its_end_and_completes_in_the_frame_it_was_started_in()
    {
        var thing = new GameObject("thing").Add<Starter>();
        // The second tween is started from the completion of the first and must still finish in
        // this same frame.
        thing.Begin = () => thing.Transform.TweenScale(3).OnCompleted(() =>
            thing.Transform.TweenMoveX(2).OnCompleted(() => _heard.Add("both")));
        _stage.RunFrame(Frame);

        Assert.Equal(["both"], _heard);
        Assert.Equal(3, thing.Transform.LocalScale.x);
        Assert.Equal(2, thing.Transform.Position.x);
    }

    [Fact]
    public void An_endless_chain_of_empty_tweens_does_not_freeze_the_frame()
    {
        var thing = new GameObject("thing").Transform;
        var rounds = 0;
        Again();
        Run(1);
        // Each completion starts the next tween, without end. 30 frames must bring at least one
        // round each, and 100 as the limit means that only a few rounds fit into a frame.
        Assert.InRange(rounds, 30, 100);

        void Again()
        {
            rounds++;
            thing.TweenMoveX(rounds).OnCompleted(Again);
        }
    }

    [Theory]
    [InlineData(false, "ended", 0.5f)]
    [InlineData(true, "step completed ended", 1f)]
    public void Killing_leaves_it_or_finishes_it(bool complete, string heard, float place)
    {
        var thing = new GameObject("thing").Transform;
        var tween = thing.TweenMoveX(1, 1).Ease(Ease.Linear);
        Run(0.5f);
        // Attached after half the way, so that the steps up to here are not heard.
        Listen(tween);
        tween.Kill(complete);
        // Once ended, a tween must not be ended again: this call and the next may add no word and
        // move nothing.
        tween.Kill(complete);
        thing.KillTweens(complete);
        Run(1);

        Assert.Equal(heard, string.Join(' ', _heard));
        Assert.Equal(place, thing.Position.x, 0.001f);
        Assert.False(tween.IsRunning);
    }

    [Fact]
    public void The_last_tween_of_a_part_ends_the_older_one_and_leaves_other_parts_alone()
    {
        var thing = new GameObject("thing").Transform;
        // Covers x and y alike. Either single-axis tween below claims a part of it, so it ends
        // inside that call without completing; the turn and the two separate axes do not collide.
        var whole = thing.TweenMove(new Vector3(5, 5), 1);
        var turn = thing.TweenTurn(90, 1);
        Listen(whole);
        var x = thing.TweenMoveX(1, 1);
        var y = thing.TweenLocalMoveY(2, 1);

        Assert.Equal(["ended"], _heard);
        Assert.Equal((false, true, true, true), (whole.IsRunning, turn.IsRunning, x.IsRunning, y.IsRunning));
        Run(1);
        Assert.Equal(new Vector3(1, 2), thing.Position);
    }

    [Fact]
    public void It_ends_without_completing_when_its_target_goes()
    {
        var thing = new GameObject("thing");
        var tween = thing.Transform.TweenMoveX(1, 0.1f);
        Listen(tween);
        Object.DestroyNow(thing);
        Assert.False(tween.IsRunning);
        // Longer than the tween, so it would have completed by now had it lived on.
        Run(0.2f);
        Assert.Equal(["ended"], _heard);
    }

    [Fact]
    public void A_room_takes_only_its_own_tweens_along()
    {
        var room = _stage.Scenes.Create("room");
        var chair = new GameObject("chair", room).Transform.TweenMoveX(1, 1);
        var menu = new GameObject("menu").Transform.TweenMoveX(1, 1);
        // A timer has no target and so belongs to no room; only KillAll reaches it.
        var timer = _stage.Tweens.Timer(1);
        _stage.Tweens.KillAllOf(room);
        Assert.Equal((false, true, true), (chair.IsRunning, menu.IsRunning, timer.IsRunning));

        _stage.Tweens.KillAll();
        Assert.Equal((false, false), (menu.IsRunning, timer.IsRunning));
    }

    [Fact]
    public void One_callback_that_fails_keeps_the_next_from_nothing()
    {
        // The exception is reported instead of leaving RunFrame, so its text is announced
        // beforehand.
        Complaints.Expect("broken");
        _stage.Tweens.Timer(0).OnCompleted(static () => throw new InvalidOperationException("broken")).OnCompleted(() => _heard.Add("second"));
        Run(0.1f);
        Assert.Equal(["second"], _heard);
    }

    [Fact]
    public void Callbacks_come_off_one_by_one_also_during_the_call()
    {
        var tween = _stage.Tweens.Timer(0);
        TweenCallback second = () => _heard.Add("second");
        tween.OnCompleted(() => tween.RemoveCompleted(second)).OnCompleted(second).OnCompleted(second).OnEnded(second);
        // Takes away one of the two entries. In the frame the first callback removes the other,
        // which is still called; with the ended callback that makes two words.
        tween.RemoveCompleted(second);
        Run(0.1f);
        // The raise under way still reaches it, and its place among the ended callbacks is another matter.
        Assert.Equal(["second", "second"], _heard);
    }

    [Fact]
    public void Old_handles_do_not_touch_the_tweens_that_came_after()
    {
        var thing = new GameObject("thing").Transform;
        var old = thing.TweenMoveX(1);
        Run(0.1f);
        var young = thing.TweenMoveX(2, 1);
        // The first tween completed a frame ago, so its handle must do nothing here. If it reached
        // the young tween, that one would stop, wait 9 seconds or say "wrong".
        old.Kill(complete: true);
        old.Delay(9).Loop().OnCompleted(() => _heard.Add("wrong"));
        Assert.True(young.IsRunning);
        Run(1.1f);
        Assert.Equal(2, thing.Position.x);
        Assert.Empty(_heard);
    }

    [Fact]
    public void A_curve_is_taken_as_it_is()
    {
        var thing = new GameObject("thing").Transform;
        // The curve value is the share of the way from 0 to 4: 0.5 gives 2, 2 gives 8, 0.25 gives
        // 1. The thing stays at 1 at the end, not at the target 4.
        var curve = new AnimationCurve(new Keyframe(0, 0.5f), new Keyframe(0.5f, 2), new Keyframe(1, 0.25f));
        thing.TweenMoveX(4, 1).Ease(curve);
        // A frame of no length shows the curve at time 0.
        _stage.RunFrame(0);
        Assert.Equal(2, thing.Position.x, 0.001f);
        Run(0.5f);
        Assert.Equal(8, thing.Position.x, 0.001f);
        Run(0.5f);
        Assert.Equal(1, thing.Position.x, 0.001f);
    }

    /// <summary>
    /// The last number is the angle at half time. Shortest goes from 350 to 10 through 360, so it
    /// is at 0. Full keeps both whole turns and is at -360. The adding modes count from the start:
    /// 30 - 180 = -150 and 30 + 30 = 60.
    /// </summary>
    [Theory]
    [InlineData(TurnMode.Shortest, 350, 10, 0)]
    [InlineData(TurnMode.Shortest, 0, -90, -45)]
    [InlineData(TurnMode.Full, 0, -720, -360)]
    [InlineData(TurnMode.AddLocally, 30, -360, -150)]
    [InlineData(TurnMode.AddInWorld, 30, 60, 60)]
    public void Turns_go_the_way_they_are_told(TurnMode mode, float from, float to, float halfWay)
    {
        var thing = new GameObject("thing").Transform;
        thing.EulerAngles = new Vector3(0, 0, from);
        thing.TweenTurn(to, 1, mode).Ease(Ease.Linear);
        Run(0.5f);
        // Compares rotations rather than numbers, as Euler angles may come back in another range.
        Assert.Equal(0, Quaternion.Angle(Quaternion.AboutZ(halfWay), thing.Rotation), 0.1f);
    }

    [Fact]
    public void Punches_in_quick_succession_leave_the_true_size()
    {
        var thing = new GameObject("thing").Transform;
        for (var tap = 0; tap < 5; tap++)
        {
            // Each punch begins while the one before still swings. Taking the swollen size as the
            // size at rest would add up an error with each tap.
            thing.PunchScale(new Vector3(0.5f, 0.5f), 1, 4);
            Run(0.15f);
            Assert.NotEqual(1, thing.LocalScale.x);
        }

        Run(1);
        Assert.Equal(Vector3.One, thing.LocalScale);
    }

    [Fact]
    public void A_punch_goes_on_from_where_a_thing_was_and_leaves_it_at_rest()
    {
        var thing = new GameObject("thing").Transform;
        thing.PunchScale(new Vector3(0.1f, 0.1f), 1, 4).From(new Vector3(0.5f, 0.5f, 1));
        // From takes effect inside the call, before any frame. The size to come to rest at is
        // still the 1 from before.
        Assert.Equal(0.5f, thing.LocalScale.x);
        Run(0.05f);
        Assert.InRange(thing.LocalScale.x, 0.5f, 0.8f);
        Run(1);
        Assert.Equal(Vector3.One, thing.LocalScale);
    }

    [Fact]
    public void Shakes_stay_in_reach_and_come_home()
    {
        var thing = new GameObject("thing").Transform;
        thing.LocalPosition = new Vector3(3, 4, 5);
        // Three rounds of 30 frames. The loop below stops one frame short of their end, so the
        // shake is still under way at each check.
        thing.ShakePosition(new Vector3(0, 0.5f), 1).Loop(3);
        thing.ShakeRotation(new Vector3(0, 0, 20), 1);
        var (low, high) = (4f, 4f);
        for (var i = 0; i < 89; i++)
        {
            _stage.RunFrame(Frame);
            Assert.Equal(3, thing.LocalPosition.x);
            (low, high) = (MathF.Min(low, thing.LocalPosition.y), MathF.Max(high, thing.LocalPosition.y));
        }

        // The outer bounds are the reach of 0.5 around height 4; the inner ones demand a visible
        // shake both ways.
        Assert.InRange(low, 3.5f, 3.95f);
        Assert.InRange(high, 4.05f, 4.5f);
        Run(0.1f);
        Assert.Equal(new Vector3(3, 4, 5), thing.LocalPosition);
        Assert.Equal(0, thing.LocalEulerAngles.z, 0.001f);
    }

    [Fact]
    public void Speed_sets_the_time_and_paths_and_jumps_arrive()
    {
        var thing = new GameObject("thing").Transform;
        // A way of 8 at speed 4 takes 2 seconds.
        var hook = thing.TweenMove(new Vector3(8, 0)).AtSpeed(4).Ease(Ease.Linear);
        Run(1);
        Assert.Equal(4, thing.Position.x, 0.001f);
        Run(1);
        Assert.False(hook.IsRunning);

        // The path is 3 up and 1 across. Half the time covers 2 of these 4 units, so y is 2; equal
        // time for each leg would give 3.
        thing.TweenLocalPath([new Vector3(8, 3), new Vector3(9, 3)], 1).Ease(Ease.Linear);
        Run(0.5f);
        Assert.Equal(2, thing.Position.y, 0.001f);
        Run(0.5f);
        Assert.Equal(new Vector3(9, 3), thing.Position);

        // Two jumps in 0.4 s on the spot: after 0.1 s the first is at its top, 0.2 above the
        // ground.
        thing.TweenLocalJump(new Vector3(9, 3), 0.2f, 2, 0.4f);
        Run(0.1f);
        Assert.Equal(3.2f, thing.Position.y, 0.001f);
        Run(0.3f);
        Assert.Equal(new Vector3(9, 3), thing.Position);
    }

    [Fact]
    public void Loops_go_on_from_a_given_time()
    {
        var thing = new GameObject("thing").Transform;
        // PlayFrom skips the delay: 0.1 s later the tween is at 0.5. Two more rounds lead to the
        // same place, while Elapsed goes on to 2.5.
        var tween = thing.TweenMoveX(1, 1).Ease(Ease.Linear).Loop().Delay(3).PlayFrom(0.4f);
        Run(0.1f);
        Assert.Equal(0.5f, thing.Position.x, 0.001f);
        Run(2);
        Assert.Equal(0.5f, thing.Position.x, 0.001f);
        Assert.Equal(2.5f, tween.Elapsed, 0.001f);
        // An endless loop has no end to jump to, so completing leaves the thing where it is.
        tween.Kill(complete: true);
        Assert.Equal(0.5f, thing.Position.x, 0.001f);
    }

    [Fact]
    public void Late_tweens_write_after_the_late_hooks_and_hidden_things_move_too()
    {
        var thing = new GameObject("thing").Transform;
        thing.GameObject.SetActive(false);
        var watcher = new GameObject("watcher").Add<Starter>();
        // Sits on a separate object, since the hidden one gets no hooks. It reads 0 because the
        // late tween writes only afterwards.
        watcher.Late = () => _heard.Add($"{thing.Position.x}");
        thing.TweenMoveX(1).Late();
        _stage.RunFrame(Frame);
        Assert.Equal(["0"], _heard);
        Assert.Equal(1, thing.Position.x);
    }

    [Fact]
    public void One_tween_per_thing_and_frame_leaves_no_garbage()
    {
        var things = Enumerable.Range(0, 50).Select(i => new GameObject($"{i}").Transform).ToArray();
        // Warms up first, so that buffers have grown and code is compiled before the measurement.
        for (var i = 0; i < 20; i++) Round();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++) Round();
        // Counts this thread only, so tests running beside it do not disturb the result.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Round()
        {
            // Moves the same part again, so each round ends 50 running tweens and starts 50 new
            // ones.
            foreach (var thing in things) thing.TweenMoveX(_stage.Clock.Frame, 0.2f).Ease(Ease.OutSine);
            _stage.RunFrame(Frame);
        }
    }

    [Fact]
    public void All_eases_lead_from_0_to_1()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            // Only the ends and the size of each step are bounded; an ease may overshoot on the
            // way.
            Assert.Equal(0, Eases.At(ease, 0), 0.002f);
            Assert.Equal(1, Eases.At(ease, 1), 0.002f);
            // No jumps on the way.
            for (var t = 0f; t < 1; t += 0.001f) Assert.InRange(Eases.At(ease, t + 0.001f) - Eases.At(ease, t), -0.05f, 0.05f);
        }
    }

    [Theory]
    [InlineData(false, "step step completed ended")]
    [InlineData(true, "step step completed ended")]
    public void A_step_may_complete_all_tweens_of_its_target(bool isLast, string story)
    {
        var thing = new GameObject("thing").Transform;
        // With a length of one frame, the first step already shows the end, so completing needs no
        // second step. Otherwise the first step is followed by one that jumps to the end.
        thing.TweenMoveX(4, isLast ? Frame : 1)
            .OnStep(() =>
            {
                _heard.Add("step");
                // Completes the tween from within its own step. The jump to the end raises a step
                // again and so comes back here, which must not start another round. It also
                // finishes the scale tween below.
                _stage.Tweens.KillAllOf(thing, complete: true);
            })
            .OnCompleted(() => _heard.Add("completed"))
            .OnEnded(() => _heard.Add("ended"));
        thing.TweenScale(2, 1);
        Run(0.5f);
        Assert.Equal(isLast ? story[5..] : story, string.Join(' ', _heard));
        Assert.Equal((4, 2), (thing.Position.x, thing.LocalScale.x));
    }

    private void Run(float seconds)
    {
        // Rounded before the cast, as the division may fall just below a whole number and a frame
        // would get lost. Run(0.5f) makes 15 frames.
        for (var left = (int)MathF.Round(seconds / Frame); left > 0; left--) _stage.RunFrame(Frame);
    }

    private void Listen(Tween tween) => tween
        .OnStep(() => _heard.Add("step"))
        .OnCompleted(() => _heard.Add("completed"))
        .OnEnded(() => _heard.Add("ended"));

    private class Starter : Behaviour
    {
        public Action? Begin;
        public Action? Late;

        protected override void WhenFrame()
        {
            // Begin runs in the first frame only. It is cleared after the call, so a Begin set
            // from within it would be lost.
            Begin?.Invoke();
            Begin = null;
        }

        protected override void WhenLateFrame() => Late?.Invoke();
    }
}
