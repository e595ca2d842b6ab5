/*
 * Presses one clickable zone, the bell, with simulated fingers and checks which of its down, up
 * and tap events arrive and in what order. The constructor makes the bell's handlers write words
 * into the playground's list, and the tests read them back through Hear, which also empties the
 * list. xUnit builds a new instance for each case, so no touch or word carries over.
 */
using Framework.Core;

namespace Game.Tests.Interaction;

/// <summary>What counts as a tap where no world file says more.</summary>
public sealed class TapTests : IDisposable
{
    private readonly Playground _room = new();

    public TapTests()
    {
        var bell = _room.Zone("bell", 0, 3).GameObject.Add<Clickable>();
        (bell.clickableCollider, bell.sortingGroup) = (bell.Get<Collider2D>(), bell.Get<SortingGroup>());
        bell.onPointerDown += _ => _room.Heard.Add("down");
        bell.onPointerUp += _ => _room.Heard.Add("up");
        bell.onPointerTap += _ => _room.Heard.Add("tap");
    }

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData(4, "down, up, tap")]
    [InlineData(6, "down, up")]
    [InlineData(6, "down, up", 0.012f)]
    public void A_touch_is_a_tap_when_it_is_short_however_far_the_finger_goes(int frames, string heard, float restRadius = 0)
    {
        _room.Input.restRadius = restRadius;
        _room.Down(0, 3);
        // The moves run from 1 to frames - 1 and the lift comes at x = frames: 4 gives three
        // moves, 6 gives five.
        for (var i = 1; i < frames; i++) _room.Move(i, 3);
        _room.Up(frames, 3);
        Assert.Equal(heard, _room.Hear());
    }

    /// <summary>Four times a second; the bell rests for a moment after each answer. What follows the finger also hears when that goes.</summary>
    [Theory]
    [InlineData(false, "down, up, tap, down, up, tap, down, up, tap")]
    [InlineData(true, "down, up, tap, up, down, up, tap, up, down, up, tap")]
    public void Whoever_taps_fast_gets_an_answer_to_every_other_tap(bool followsFinger, string heard)
    {
        // The handler does nothing; having one is what makes the second and fourth touch yield a
        // lone "up".
        if (followsFinger) _room.Stage.Scenes.Get<Clickable>()!.onPointerHold += static _ => { };
        for (var i = 0; i < 5; i++)
        {
            _room.Down(0, 3);
            _room.Run(3);
            _room.Up(0, 3);
            _room.Run(3);
        }

        Assert.Equal(heard, _room.Hear());
    }

    [Fact]
    public void What_taps_itself_in_answer_does_so_once_a_frame_however_short_its_rest()
    {
        var bell = _room.Stage.Scenes.Get<Clickable>()!;
        bell.inputCoolDown = 0;
        // A tap that answers itself would call itself without end if the rest of zero were the
        // sole brake.
        bell.onPointerTap += _ => bell.SimulateTap();
        _room.Down(0, 3);
        _room.Up(0, 3);
        Assert.Equal("down, up, tap", _room.Hear());
    }

    [Fact]
    public void Only_the_finger_that_pressed_it_lets_it_go()
    {
        _room.Down(0, 3, finger: 1);
        _room.Down(0, 3, finger: 2);
        _room.Up(0, 3, finger: 2);
        Assert.Equal("down", _room.Hear());
        _room.Up(0, 3, finger: 1);
        Assert.Equal("up, tap", _room.Hear());
    }
}
