/*
 * Posts raw input events to a fresh Stage, runs frames and checks what its input state shows after
 * each one. Post only queues an event; the next RunFrame takes it up, so each test posts first,
 * runs a frame and then reads touches, pointer or keys. Events of one finger may need several
 * frames, since a touch has just one phase a frame, while different fingers change side by side.
 * The test framework makes a new instance for each case, so no queue or clock is shared between
 * cases.
 */
using static Platform.InputEvent;

namespace Platform.Tests.Input;

public sealed class InputStateTests : IDisposable
{
    private static readonly Vector2 A = new(10, 20);
    private static readonly Vector2 B = new(30, 40);

    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>What happened between two frames, and how the touch shows in the frames after it.</summary>
    public static TheoryData<string, InputEvent[], string> Stories => new()
    {
        { "a click shorter than a frame", [Down(-1, A), Up(-1, A)], "Began (10, 20) | Ended (10, 20) | -" },
        { "a flick", [Down(-1, A), Move(-1, B), Up(-1, B)], "Began (10, 20) | Moved (30, 40) | Ended (30, 40) | -" },
        { "many small moves count as one", [Down(-1, A), Move(-1, B), Move(-1, A), Move(-1, B)], "Began (10, 20) | Moved (30, 40) | Stationary (30, 40) | Stationary (30, 40)" },
        { "a double click", [Down(-1, A), Up(-1, A), Down(-1, B), Up(-1, B)], "Began (10, 20) | Ended (10, 20) | Began (30, 40) | Ended (30, 40) | -" },
        { "a release that got lost", [Down(-1, A), Down(-1, B)], "Began (10, 20) | Cancelled (10, 20) | Began (30, 40) | Stationary (30, 40)" },
        { "a lost pointer", [Down(-1, A), Cancel(-1)], "Began (10, 20) | Cancelled (10, 20) | -" },
        { "moves and releases of nothing", [Move(3, A), Up(3, A), Cancel(3)], "- | -" },
    };

    [Theory]
    [MemberData(nameof(Stories))]
    public void A_touch_shows_one_phase_a_frame(string story, InputEvent[] events, string frames)
    {
        // The story is there to name the case in the test results; the discard counts as its use.
        _ = story;
        // The whole story is posted before the first frame, so the input state itself has to
        // spread it: Down and Up of one touch take two frames.
        foreach (var input in events) _stage.Input.Post(input);

        // Select is lazy: the frames run only while string.Join below walks the sequence, one for
        // each expected part. "- | -" therefore runs two frames. Walking it a second time would
        // run more frames.
        var seen = frames.Split(" | ").Select(_ =>
        {
            _stage.RunFrame(0.1f);
            // The pattern matches exactly one touch, so none at all, or two at once, reads as "-".
            return _stage.Input.Touches is [var touch] ? $"{touch.Phase} {touch.Position}" : "-";
        });
        Assert.Equal(frames, string.Join(" | ", seen));
    }

    /// <summary>Both taps were over before the first frame, and wait their turn in the next four.</summary>
    [Fact]
    public void However_long_a_tap_waits_it_tells_when_the_finger_came_and_went()
    {
        // The clock stands still until RunFrame, so all four events carry this moment. The last
        // one shows after 0.4 s of frames and must still report it.
        var start = _stage.Clock.Seconds;
        foreach (var input in (InputEvent[])[Down(1, A), Up(1, A), Down(1, A), Up(1, A)]) _stage.Input.Post(input);

        for (var frame = 0; frame < 4; frame++)
        {
            _stage.RunFrame(0.1f);
            Assert.Equal(start, _stage.Input.MomentOf(1));
        }
    }

    [Fact]
    public void Ten_fingers_stay_apart_and_in_order()
    {
        // Fingers do not wait for one another: ten Down events show in a single frame.
        for (var finger = 0; finger < 10; finger++) _stage.Input.Post(Down(finger, new Vector2(finger, 0)));
        _stage.RunFrame(0.1f);
        Assert.Equal(Enumerable.Range(0, 10), _stage.Input.Touches.Select(touch => touch.Id));

        _stage.Input.Post(Up(4, A));
        _stage.Input.Post(Move(7, B));
        _stage.RunFrame(0.1f);
        // First letters of the phases: S for Stationary, E for Ended, M for Moved. Fingers are
        // listed by the order they came in, so the letters at index 4 and 7 belong to fingers 4
        // and 7.
        Assert.Equal("SSSSESSMSS", string.Concat(_stage.Input.Touches.Select(touch => touch.Phase.ToString()[0])));

        _stage.Input.CancelAll();
        _stage.RunFrame(0.1f);
        Assert.All(_stage.Input.Touches, touch => Assert.Equal(TouchPhase.Cancelled, touch.Phase));
        _stage.RunFrame(0.1f);
        Assert.Empty(_stage.Input.Touches);
    }

    [Fact]
    public void The_primary_pointer_is_the_first_finger_until_it_lets_go()
    {
        var input = _stage.Input;
        // A move without a press still carries the pointer along, but does not count as down.
        input.Post(Move(Touch.Mouse, A));
        _stage.RunFrame(0.1f);
        Assert.Equal((A, false), (input.PointerPosition, input.IsPointerDown));

        input.Post(Down(0, B));
        // Comes in the same frame at another place; the position must stay B, that of the finger
        // posted first.
        input.Post(Down(1, A));
        _stage.RunFrame(0.1f);
        Assert.Equal((B, true, true), (input.PointerPosition, input.IsPointerDown, input.PointerWentDown));

        // Finger 1 stays down from here on, so the pointer must read as up although a touch is
        // still present.
        input.Post(Up(0, B));
        _stage.RunFrame(0.1f);
        Assert.Equal((false, true), (input.IsPointerDown, input.PointerWentUp));

        // The second finger does not take over halfway.
        _stage.RunFrame(0.1f);
        Assert.Equal((false, false, false), (input.IsPointerDown, input.PointerWentDown, input.PointerWentUp));
    }

    [Fact]
    public void Keys_count_for_the_frame_in_which_they_went_down()
    {
        _stage.Input.Post(Back);
        _stage.Input.Post(SpaceDown);
        _stage.RunFrame(0.1f);
        Assert.Equal((true, true, true), (_stage.Input.BackPressed, _stage.Input.SpacePressed, _stage.Input.IsSpaceDown));

        _stage.Input.Post(SpaceDown); // The system repeats held keys.
        _stage.RunFrame(0.1f);
        // Pressed flags last one frame, while IsSpaceDown holds on. The repeated SpaceDown is no
        // new press because the key was already down.
        Assert.Equal((false, false, true), (_stage.Input.BackPressed, _stage.Input.SpacePressed, _stage.Input.IsSpaceDown));
    }
}
