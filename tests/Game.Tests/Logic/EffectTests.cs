/*
 * Checks effects that run over several frames: movement, curves, rotation, scale, tint, particles
 * and sound. A test gives a module a command with Execute or Revert, lets frames pass with the
 * playground's Run, and then looks at the thing and at what was heard. Listen writes each start
 * and end into the playground's Heard list, and Hear returns the words since the last call, so the
 * order of the words is the order of the events. A frame lasts 1/30 s, so a duration of 0.1 s
 * takes three frames and the usual Run(5) leaves some to spare.
 */
using System.Collections;
using Framework.ActionModules;
using Framework.Actions;
using Game.Tests.Interaction;

namespace Game.Tests.Logic;

/// <summary>Effects that take their time: where they lead, when they tell that they end, and what interrupts them.</summary>
public sealed class EffectTests : IDisposable
{
    private readonly Playground _play = new();
    /// <summary>
    /// Initialisers run from top to bottom, so the playground exists before this object is made.
    /// Keep the two fields in this order.
    /// </summary>
    private readonly Transform _thing = new GameObject("thing").Transform;

    public void Dispose() => _play.Dispose();

    /// <summary>
    /// Only a negative value stands for "the same as on the way there"; a zero is a real delay of
    /// zero and stays.
    /// </summary>
    [Theory]
    [InlineData(1, 0.5f, -1, 0.5f)]
    [InlineData(1, 0.5f, 0, 0)]
    public void A_negative_delay_of_the_way_back_takes_that_of_the_way_there(float duration, float inDelay, float outDelay, float expected) =>
        Assert.Equal(expected, new ActionBasicProperty(duration, inDelay, outDelay).outDelay);

    [Fact]
    public void Passed_time_is_cut_off_in_the_order_in_which_it_passes()
    {
        var there = new ActionBasicProperty(2, 1, 1);
        var back = new ActionBasicProperty(2, 1, 1);
        // The way there spends its delay first: 1.5 s use up the 1 s of inDelay and then 0.5 s of
        // the duration, which leaves 1.5. The outDelay is not touched.
        there.CutExecuteDuration(1.5f);
        back.CutRevertDuration(4);
        Assert.Equal((0, 1.5f, 1), (there.inDelay, there.duration, there.outDelay));
        // 4 s are as much as 1 + 2 + 1, so nothing is left of the way back.
        Assert.Equal(0, back.totalDuration);
    }

    [Fact]
    public void Growing_ways_lead_further_each_time()
    {
        var module = new ActionModuleTransformPosition { offset = new Vector2(1, 0), difference = new Vector2(1, 0), animationType = ActionModule.AnimateType.Accumulative };
        // The goal is reckoned from the place of rest, not from where the last way ended: 1, then
        // 1 + 1, then 1 + 2. Adding the grown offset to the current place would give 3 on the
        // second round.
        Assert.Equal([1, 2, 3], Enumerable.Range(0, 3).Select(_ => Play(() => module.Execute(_thing, 0.1f, 0)).x));
        // Revert gets no transform and works on the one from the last Execute. It leads all the
        // way home, not just one step back.
        Assert.Equal(0, Play(() => module.Revert(null, 0.1f, 0)).x);
        // Going back takes one step off the count, so the next way leads to 3 again, neither to 4
        // nor to 1.
        Assert.Equal(3, Play(() => module.Execute(_thing, 0.1f, 0)).x);

        Vector3 Play(Action command)
        {
            command();
            _play.Run(5);
            return _thing.LocalPosition;
        }
    }

    [Fact]
    public void What_hops_and_sways_does_not_climb_under_a_quick_finger()
    {
        // The curve starts and ends at 0, so a full run leaves the thing where it was; value only
        // sets how far the peak at half time reaches.
        var hop = new AnimationCurve(new Keyframe(0, 0), new Keyframe(0.5f, 1), new Keyframe(1, 0));
        var module = new ActionModuleTransformCurves { modules =
        [
            new() { type = ActionModuleTransformCurves.AnimationType.LocalPosition, value = new Vector2(0, 2), curveExecute = { curveY = hop } },
            new() { type = ActionModuleTransformCurves.AnimationType.LocalRotation, value = new Vector2(30, 0), curveExecute = { curveX = hop } },
        ] };
        _thing.LocalPosition = new Vector3(0, 1);
        for (var tap = 0; tap < 3; tap++)
        {
            var height = _thing.LocalPosition.y;
            module.Execute(_thing, 1, 0);
            _play.Run(1);
            // A new tap comes after ten of the thirty frames, in mid-air. The hop has to go on
            // from the present height, so the first frame may not jump by more than 0.35.
            Assert.Equal(height, _thing.LocalPosition.y, 0.35f);
            _play.Run(9);
            // The limit of 3 is the rest height 1 plus the hop of 2. Were each tap to take the
            // present height for its ground, the thing would climb past it.
            Assert.InRange(_thing.LocalPosition.y, 1.5f, 3);
        }

        _play.Run(60);
        Assert.Equal((new Vector3(0, 1), 0), (_thing.LocalPosition, MathF.Round(_thing.EulerAngles.z, 2)));
    }

    [Fact]
    public void Turns_go_clockwise()
    {
        new ActionModuleTransformRotation().Execute(_thing, 0.1f, 0);
        _play.Run(5);
        // Angles are read from 0 to 360, so a quarter turn clockwise, -90, shows as 270.
        Assert.Equal(270, _thing.EulerAngles.z, 0.01f);
    }

    [Fact]
    public void A_command_tells_its_start_and_its_end_and_a_replaced_one_only_its_start()
    {
        var module = Listen(new ActionModuleTransformPosition { offset = new Vector2(4, 0) });
        Assert.Equal(-1, module.tweenProgress);
        module.Execute(_thing, 0.2f, 0.2f);
        _play.Run(6);
        // After six frames, 0.2 s, no more than the delay has passed, and yet there is progress:
        // waiting counts as part of the way.
        Assert.Equal(1 / 3f, module.tweenProgress, 0.02f);
        module.Revert(null, 0.1f, 0);
        _play.Run(5);
        // The Revert cuts the way there short, so "is there" is missing between "there" and
        // "back".
        Assert.Equal("there, back, is back", _play.Hear());
        Assert.Equal(-1, module.tweenProgress);

        // The flag silences one round and is then used up: of the two commands below only the
        // second is heard.
        module.noEventsNextRound = true;
        module.Execute(_thing, 0.1f, 0);
        _play.Run(5);
        module.Execute(_thing, 0.1f, 0);
        _play.Run(5);
        Assert.Equal("there, is there", _play.Hear());
    }

    /// <summary>The end of a swing may start the next one.</summary>
    [Fact]
    public void An_end_can_start_the_same_effect_again()
    {
        var module = Listen(new ActionModuleTransformPosition { offset = new Vector2(1, 0) });
        // These handlers are added after those of Listen and run after them, so "is there" is
        // written down before the "back" that it sets off.
        module.OnExecuteEnd += () => module.Revert(null, 0.1f, 0);
        module.OnRevertEnd += () => module.Execute(_thing, 0.1f, 0);
        module.Execute(_thing, 0.1f, 0);
        _play.Run(14);
        Assert.StartsWith("there, is there, back, is back, there, is there, back", _play.Hear(), StringComparison.Ordinal);
        // The handler starts a new way while the old one is still ending. That ending must not
        // wipe out the state of the new one, or progress would be -1 here.
        Assert.True(module.tweenProgress >= 0);
    }

    [Fact]
    public void What_another_effect_takes_over_is_at_rest()
    {
        var up = Listen(new ActionModuleTransformPosition { offset = new Vector2(0, 5) });
        var down = new ActionModuleTransformPosition { offset = new Vector2(0, -5) };
        up.Execute(_thing, 1, 0);
        _play.Run(5);
        down.Execute(_thing, 1, 0);
        // A start time of 0 marks a module at rest. Both modules move the same transform, so the
        // second command stops the first at once, without a frame in between and without an end
        // being told.
        Assert.Equal(0, up.tweenStartTime);
        _play.Run(40);
        Assert.Equal("there", _play.Hear());
        // The first effect had already lifted the thing a little, but the second still measures
        // its offset from the place of rest and ends at exactly -5.
        Assert.Equal(-5, _thing.LocalPosition.y);
    }

    [Fact]
    public void Parts_of_one_effect_speak_with_one_voice()
    {
        var module = Listen(new ActionModuleTransform { doPosition = true, doScale = true });
        // The scale part is listened to as well, so any event of its own would show up as a second
        // "there" or "is there".
        Listen(module.Scale);
        (module.Position.offset, module.Scale.scale) = (new Vector2(1, 2), new Vector3(2, 5, 7));
        module.Execute(_thing, 0.1f, 0);
        _play.Run(5);
        Assert.Equal("there, is there", _play.Hear());
        // The default scale type takes x for all three axes, so 5 and 7 have no effect.
        Assert.Equal((new Vector3(1, 2), new Vector3(2, 2, 2)), (_thing.LocalPosition, _thing.LocalScale));

        module.Revert(null, 1, 0);
        _play.Run(5);
        module.Halt(finish: true);
        Assert.Equal(0, module.tweenStartTime);
        Assert.Equal(0, module.Position.tweenStartTime);
        // Halting ends the way back where it is, between 1 and 0, even with finish set, and no "is
        // back" is told.
        Assert.True(_thing.LocalPosition.x is > 0 and < 1);
        Assert.Equal("back", _play.Hear());
    }

    /// <summary>
    /// Pairs of a module that finds nothing to do on the bare thing and the complaint it raises, or
    /// null if it stays silent. Each call builds new modules, so the two theories do not share
    /// their event handlers.
    /// </summary>
    public static TheoryData<ActionModule, string?> Idle() => new()
    {
        { new ActionModuleTransform(), "No transform action selected" },
        { new ActionModuleTransform { doScale = true, scale = new ActionModuleTransformScale { scaleType = ActionModule.ScaleType.DynamicSize } }, null },
        { new ActionModuleTransformScale { scaleType = ActionModule.ScaleType.UniformWidthSize }, null },
        { new ActionModuleTransformCurves { modules = [new ActionModuleTransformCurves.Module { enabled = false }] }, null },
        { new ActionModuleSpriteTint(), "Something went wrong with Framework.ActionModules.ActionModuleSpriteTint" },
        { new ActionModuleParticleSystemControl(), null },
    };

    [Theory]
    [MemberData(nameof(Idle), DisableDiscoveryEnumeration = true)]
    public void A_command_with_nothing_to_change_ends_at_once(ActionModule module, string? complaint)
    {
        if (complaint is not null) Complaints.Expect(complaint);
        Listen(module).Execute(_thing, 1, 0);
        // No frame has run: both start and end are told within Execute itself, although the
        // command asked for a full second.
        Assert.Equal("there, is there", _play.Hear());
        Assert.Equal(0, module.tweenStartTime);
    }

    /// <summary>A light show goes on when somebody has taken its lamps away.</summary>
    [Theory]
    [MemberData(nameof(Idle), DisableDiscoveryEnumeration = true)]
    public void A_round_of_commands_with_nothing_to_change_lets_the_game_go_on(ActionModule module, string? complaint)
    {
        if (complaint is not null) Complaints.Expect(complaint);
        Listen(module);
        // Each end gives the next command, and none of them takes time. If all of them ended
        // within the call, the handlers would call each other until the stack overflowed, so the
        // chain has to be spread over frames for Run to return.
        module.OnExecuteEnd += () => module.Revert(null, 0, 0);
        module.OnRevertEnd += () => module.Execute(_thing, 0, 0);
        module.Execute(_thing, 0, 0);
        _play.Run(5);
        Assert.StartsWith("there, is there, back, is back, there, is there, back", _play.Hear(), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(ActionModule.SizingType.ShrinkAndStretch, 4, 2)]
    [InlineData(ActionModule.SizingType.ShrinkOnly, 4, 1)]
    [InlineData(ActionModule.SizingType.ShrinkOnly, 1, 0.5f)]
    [InlineData(ActionModule.SizingType.StretchOnly, 1, 1)]
    public void A_thing_gets_a_width_in_the_room(ActionModule.SizingType sizing, float width, float expected)
    {
        // At 200 pixels the picture is 2 units wide at scale 1, so a width of 4 needs scale 2 and
        // a width of 1 needs 0.5. ShrinkOnly and StretchOnly leave the scale at 1 when the change
        // would go the other way.
        _thing.GameObject.Add<SpriteRenderer>().Sprite = Sprite.Create(new Texture2D(200, 200), new Rect(0, 0, 200, 200), new Vector2(0.5f, 0.5f));
        new ActionModuleTransformScale { scaleType = ActionModule.ScaleType.UniformWidthSize, sizeType = sizing, scale = new Vector3(width, 0) }.Execute(_thing, 0, 0);
        _play.Run(2);
        Assert.Equal(expected, _thing.LocalScale.x, 0.01f);
    }

    [Theory]
    [InlineData(ActionModuleSpriteTint.Mode.ColorAndAlpha, "(0, 1, 0, 0.5)")]
    [InlineData(ActionModuleSpriteTint.Mode.ColorOnly, "(0, 1, 0, 1)")]
    [InlineData(ActionModuleSpriteTint.Mode.AlphaOnly, "(1, 0, 0, 0.5)")]
    public void Tints_blend_what_they_are_asked_to(ActionModuleSpriteTint.Mode mode, string expected)
    {
        var first = Picture(_thing);
        var second = Picture(new GameObject("part", _thing).Transform);
        // The pictures start out red and opaque, so each mode shows which channels it leaves
        // alone. With recursive set, the child's picture must change along with the thing's own.
        new ActionModuleSpriteTint(new Color(0, 1, 0, 0.5f), Color.White, recursive: true) { mode = mode }.Execute(_thing, 0.1f, 0);
        _play.Run(5);
        Assert.Equal([expected, expected], [first.Color.ToString(), second.Color.ToString()]);

        static SpriteRenderer Picture(Transform on)
        {
            var picture = on.GameObject.Add<SpriteRenderer>();
            picture.Color = new Color(1, 0, 0);
            return picture;
        }
    }

    [Fact]
    public void A_tint_finds_a_picture_that_came_after_its_first_command()
    {
        var tint = new ActionModuleSpriteTint();
        Complaints.Expect("ActionModuleSpriteTint Execute");
        tint.Execute(_thing, 0, 0);
        var picture = _thing.GameObject.Add<SpriteRenderer>();
        // The failed search of the first command must not be remembered: this one has to look for
        // the picture again.
        tint.Execute(_thing, 0, 0);
        _play.Run(2);
        Assert.Equal(tint.executeValue, picture.Color);
    }

    /// <summary>As for a ripple.</summary>
    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(0.02f, 0, 1)]
    [InlineData(0.02f, 0.2f, 1)]
    [InlineData(0.3f, 0, 0.9f)]
    [InlineData(3, 0, 0.1f)]
    public void A_tint_that_is_told_anew_in_each_frame_follows_as_fast_as_it_can(float duration, float delay, float least)
    {
        var picture = _thing.GameObject.Add<SpriteRenderer>();
        picture.Color = Color.Black;
        var tint = new ActionModuleSpriteTint { executeValue = Color.White };
        picture.StartRoutine(TellInEachFrame());
        _play.Run(12);
        // Twelve frames are 0.4 s. A duration of 3 s gets about 0.13 of the way, within 0.1 to
        // 0.3. If each command began its delay anew, the 0.2 s would never pass and the picture
        // would stay black.
        Assert.InRange(picture.Color.r, least, least + 0.2f);

        IEnumerator TellInEachFrame()
        {
            while (true)
            {
                tint.Execute(_thing, duration, delay);
                yield return null;
            }
        }
    }

    [Fact]
    public void Particles_flow_after_their_delay_unless_they_are_called_back()
    {
        var particles = _thing.GameObject.Add<ParticleSystem>();
        particles.PlaysWhenEnabled = false;
        particles.Stop();
        var module = Listen(new ActionModuleParticleSystemControl());
        module.Execute(_thing, 0, 0.2f);
        // The delay of 0.2 s is six frames, so three are too few and the nine after the next Run
        // are enough.
        _play.Run(3);
        Assert.False(particles.IsPlaying);
        _play.Run(6);
        Assert.True(particles.IsPlaying);
        module.Revert(_thing, 0, 0);
        _play.Run(2);
        Assert.False(particles.IsEmitting);
        Assert.Equal("there, is there, back, is back", _play.Hear());
    }

    [Fact]
    public void A_sound_that_starts_over_ends_once_and_later()
    {
        var action = _thing.GameObject.Add<ActionAudioControl>();
        // 44100 samples at 44100 a second make one second, or 30 frames.
        action.control.clip = new AudioClip("beep", 44100, 1, 44100);
        action.control.is3D = false;
        _play.Run(1);
        Listen(action.control);
        action.Execute();
        _play.Run(15);
        action.Execute();
        _play.Run(20);
        // 35 frames have passed since the first command but only 20 since the second. The end of
        // the first round must not switch off the sound that has started over.
        Assert.True(action.isOn);
        _play.Run(15);
        Assert.Equal("there, there, is there", _play.Hear());
        Assert.False(action.isOn);
    }

    /// <summary>Though its end is told after its first round, which a late start has not even begun.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_loop_stays_on_until_it_is_reverted(float delay)
    {
        var action = _thing.GameObject.Add<ActionAudioControl>();
        (action.control.clip, action.control.loop, action.control.delay) = (new AudioClip("hum", 44100, 1, 44100), true, delay);
        _play.Run(1);
        Listen(action.control);
        action.Execute();
        // 40 frames are 1.33 s: longer than the clip of one second, but shorter than the delay of
        // two.
        _play.Run(40);
        Assert.Equal(("there, is there", true), (_play.Hear(), action.isOn));
        action.Revert();
        Assert.False(action.isOn);
    }

    /// <summary>
    /// Writes "there" for Execute and "back" for Revert. It returns the module so that a test can
    /// create and listen to it in one expression.
    /// </summary>
    private T Listen<T>(T module) where T : ActionModule
    {
        module.OnExecuteStart += () => _play.Heard.Add("there");
        module.OnExecuteEnd += () => _play.Heard.Add("is there");
        module.OnRevertStart += () => _play.Heard.Add("back");
        module.OnRevertEnd += () => _play.Heard.Add("is back");
        return module;
    }
}
