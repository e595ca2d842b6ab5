using Framework.Core;

namespace Game.Tests.Content;

/// <summary>A small hand on a mouse presses for long, and does not keep quite still.</summary>
public sealed class SlowTapTests() : RoomPlay("kitchen")
{
    private const float Tremble = 0.05f;

    [Theory]
    [InlineData(Tremble, 1, 1)]
    [InlineData(0.25f, 1, 0)]
    [InlineData(0.4f, 0, 0)]
    public void A_long_press_is_a_tap_unless_the_finger_has_slid_or_carried_the_thing(float wander, int button, int teddy)
    {
        var (onButton, onTeddy) = (0, 0);
        Game.Find<Clickable>("juice-machine/Red button").onPointerTap += _ => onButton++;
        Game.Find<Draggable>("teddy").onPointerTap += _ => onTeddy++;

        PressSlowly("juice-machine/Red button", wander);
        PressSlowly("teddy", wander);

        Assert.Equal((button, teddy), (onButton, onTeddy));
    }

    [Fact]
    public void A_button_that_answers_the_press_does_not_answer_the_release_too()
    {
        var taps = 0;
        Game.Find<Clickable>("sink/Basin/Tap").onPointerTap += _ => taps++;
        PressSlowly("sink/Basin/Tap", Tremble);
        Assert.Equal(1, taps);
    }

    /// <summary>The finger is back in its place when it lifts.</summary>
    private void PressSlowly(string thing, float wander)
    {
        Game.LookAt(thing);
        Game.Play($"0 down {Game.At(thing)}\n0.2 move {Game.At(thing, up: wander)}\n0.4 move {Game.At(thing)}\n0.6 up\n1 move 0 0 9");
    }
}
