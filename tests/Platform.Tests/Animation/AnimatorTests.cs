/*
 * An Animator plays clips on a small box with a lid, frame by frame, and the tests look at what
 * moved, which state is current and which operations were called. Make builds the box with a
 * Listener beside the Animator, and Run advances the Stage in steps of a thirtieth of a second.
 * The clips made by hand are one second long or have no length at all. Several cases are broken
 * deliberately, to show that a missing object, state or operation brings a complaint and the rest
 * plays on.
 */
namespace Platform.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void The_first_state_starts_by_itself_and_moves_what_its_tracks_name()
    {
        // One track names a child that is not there; it must not keep the others from playing.
        Complaints.Expect("no \"gone\" that its animation moves");
        var (animator, _) = Make(new AnimatorState
        {
            Name = "open",
            Clip = new AnimationClip
            {
                Tracks =
                [
                    Track("", AnimatedProperty.X, 2, 4),
                    Track("lid", AnimatedProperty.Rotation, 0, 90),
                    Track("lid", AnimatedProperty.Alpha, 1, 0),
                    Track("gone", AnimatedProperty.X, 0, 1),
                ],
                SpriteTracks = [new SpriteTrack { Path = "lid", Sprites = [Picture("a"), Picture("b")], Rate = 2 }],
            },
        });
        var lid = animator.Transform.GetChild(0);
        // Nothing has run yet: giving the animator its controller already puts the object at the
        // start of the first clip.
        Assert.Equal(2, animator.Transform.LocalPosition.x);
        // Halfway through the second, x is 2 + (4 - 2) * 0.5 = 3 and the lid has turned 45 of 90
        // degrees. At two sprites a second, the second one is just due.
        Run(0.5f);
        Assert.Equal(3, animator.Transform.LocalPosition.x, 0.01f);
        Assert.Equal(45, lid.LocalEulerAngles.z, 0.1f);
        Assert.Equal(0.5f, lid.Get<SpriteRenderer>()!.Color.a, 0.01f);
        Assert.Equal("b", lid.Get<SpriteRenderer>()!.Sprite!.Name);
        // This runs half a second past the end, and the last value holds.
        Run(1);
        Assert.Equal(4, animator.Transform.LocalPosition.x);

        // Once it has played, the object is free to go elsewhere.
        animator.Transform.LocalPosition = new Vector3(9, 0);
        Run(0.5f);
        Assert.Equal(9, animator.Transform.LocalPosition.x);
        // Switching the object off and on starts the state afresh, so the clip takes the position
        // over again.
        animator.GameObject.SetActive(false);
        animator.GameObject.SetActive(true);
        Assert.Equal(2, animator.Transform.LocalPosition.x);
    }

    [Theory]
    [InlineData(false, "begin say 7 end")]
    [InlineData(true, "begin say 7 end begin say 7 end begin say 7")]
    public void Each_call_is_made_once_a_round_the_last_one_too(bool loops, string heard)
    {
        Complaints.Expect("the operation \"Unheard\"");
        var (_, listener) = Make(new AnimatorState
        {
            Clip = new AnimationClip
            {
                Loops = loops,
                Calls =
                [
                    new AnimationCall { Operation = "Begin" },
                    new AnimationCall { Operation = "Say", Time = 0.5f, Number = 7 },
                    new AnimationCall { Operation = "End", Time = 1 },
                    new AnimationCall { Operation = "Unheard", Time = 1 },
                ],
            },
        });
        // Looping, 2.8 seconds are two full rounds and 0.8 of a third, which gets past "say" at
        // 0.5 but not to "end" at 1. Without looping, the call at the very end must still be made.
        Run(2.8f);
        Assert.Equal(heard, string.Join(' ', listener.Heard));
    }

    [Fact]
    public void Triggers_are_used_up_and_parameters_go_on_holding()
    {
        Complaints.Expect("no animation \"nowhere\"");
        var (animator, _) = Make(State("rest"), State("left", next: "rest"), State("right"));
        animator.Controller!.Transitions =
        [
            new AnimatorTransition { From = "rest", To = "left", Parameter = "Start" },
            new AnimatorTransition { To = "right", Parameter = "speed", Test = AnimatorTest.Above, Value = 2 },
            new AnimatorTransition { From = "right", To = "rest", Parameter = "speed", Test = AnimatorTest.Below, Value = 2 },
        ];
        // The transition uses the trigger up. If it stayed set, "rest" would lead straight back to
        // "left" after the clip.
        animator.SetTrigger("Start");
        Run(0.1f);
        Assert.Equal("left", animator.State);
        Run(1);
        Assert.Equal("rest", animator.State);

        animator.SetNumber("speed", 3);
        // The transition to "right" names no state to come from. It goes on holding while speed is
        // 3, and the state must simply stay.
        Run(0.5f);
        Assert.Equal("right", animator.State);
        animator.SetNumber("speed", 1);
        Run(0.1f);
        Assert.Equal("rest", animator.State);
        animator.Play("left");
        // An unknown name brings a complaint and leaves the current state alone.
        animator.Play("nowhere");
        Assert.Equal("left", animator.State);
    }

    [Fact]
    public void Circles_without_length_and_missing_pieces_do_not_freeze_the_frame()
    {
        Complaints.Expect("no animation \"lost\"");
        var empty = new AnimationClip();
        // The first two states have no length and lead to each other, so following them until time
        // is used up would never end the frame. The third leads to a state that does not exist,
        // and the last has no clip.
        var (animator, listener) = Make(
            new AnimatorState { Name = "a", Clip = empty, Next = "b" },
            new AnimatorState { Name = "b", Clip = new AnimationClip { Loops = true, Calls = [new AnimationCall { Operation = "Begin" }] }, Next = "a" },
            new AnimatorState { Name = "c", Clip = empty, Next = "lost" },
            new AnimatorState { Name = "d" });
        Run(0.2f);
        // 0.2 seconds are six frames, so at most ten calls a frame are accepted.
        Assert.InRange(listener.Heard.Count, 1, 60);
        animator.Controller!.Transitions = [new AnimatorTransition { To = "lost", Parameter = "x", Test = AnimatorTest.Equal }];
        animator.Play("c");
        Run(0.2f);
        // From here on, the animator has to live through a state without a clip, a speed that is
        // not a number, a controller without states and none at all.
        animator.Play("d");
        animator.Speed = float.NaN;
        Run(0.2f);
        animator.Controller = new AnimatorController();
        Run(0.2f);
        animator.Controller = null;
        Run(0.2f);
        Assert.Equal("", animator.State);
    }

    [Fact]
    public void A_call_may_end_the_object()
    {
        // Both calls are due at the same moment. The first destroys the object, so the second must
        // not be made.
        var (animator, listener) = Make(new AnimatorState
        {
            Clip = new AnimationClip { Calls = [new AnimationCall { Operation = "Leave", Time = 0.1f }, new AnimationCall { Operation = "Begin", Time = 0.1f }] },
        });
        Run(0.5f);
        // The variable still holds the object; it is the == operator that treats a destroyed one
        // as null.
        Assert.True(animator == null);
        Assert.Empty(listener.Heard);
    }

    [Theory]
    [InlineData(AnimatorUpdate.Normal, 0)]
    [InlineData(AnimatorUpdate.Unscaled, 0.5f)]
    public void Only_unscaled_ones_go_on_while_time_stands(AnimatorUpdate mode, float place)
    {
        var (animator, _) = Make(new AnimatorState { Clip = new AnimationClip { Tracks = [Track("", AnimatedProperty.Y, 0, 1)] } });
        animator.UpdateMode = mode;
        // Scaled time stands still, so only the animator on unscaled time covers its half second.
        _stage.Clock.Scale = 0;
        Run(0.5f);
        Assert.Equal(place, animator.Transform.LocalPosition.y, 0.01f);
    }

    private static (Animator, Listener) Make(params AnimatorState[] states)
    {
        var thing = new GameObject("box");
        new GameObject("lid", thing.Transform).Add<SpriteRenderer>();
        var listener = thing.Add<Listener>();
        var animator = thing.Add<Animator>();
        // Comes last because it starts the first state at once, and by then the lid and the
        // listener must be there.
        animator.Controller = new AnimatorController { States = states };
        return (animator, listener);
    }

    private static AnimatorState State(string name, string next = "") => new()
    {
        Name = name,
        Next = next,
        Clip = new AnimationClip { Tracks = [Track("", AnimatedProperty.Scale, 1, 2)] },
    };

    /// <summary>
    /// The line runs over one second, so at time t the value is from + (to - from) * t.
    /// </summary>
    private static AnimationTrack Track(string path, AnimatedProperty property, float from, float to) =>
        new() { Path = path, Property = property, Curve = AnimationCurve.Linear(0, from, 1, to) };

    private static Sprite Picture(string name) => Sprite.Create(new Texture2D(2, 2), new Rect(0, 0, 2, 2), Vector2.Zero, name: name);

    private void Run(float seconds)
    {
        // Rounding gives whole frames despite float error: 0.5 seconds are 15 frames and 2.8 are
        // 84.
        for (var i = (int)MathF.Round(seconds * 30); i > 0; i--) _stage.RunFrame(1 / 30f);
    }

    /// <summary>
    /// Its methods are public, protected and private, because an operation is found by name
    /// whatever its access.
    /// </summary>
    private class Listener : Component
    {
        public readonly List<string> Heard = [];

        public void Say(int number) => Heard.Add($"say {number}");

        protected void End() => Heard.Add("end");

        private void Begin() => Heard.Add("begin");

        private void Leave() => Object.DestroyNow(GameObject);
    }
}
