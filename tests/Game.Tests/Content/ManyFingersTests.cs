/*
 * Plays scripts with one or two fingers against doors, switches, toys and the view, and checks
 * which of them wins the touch. A number at the end of a script line tells the fingers apart, and
 * a finger stays down from one Play to the next until an "up" lifts it. Slide builds the common
 * script of a rest, a sideways move and a lift. The view moves against the finger: sliding to the
 * right makes the camera's x smaller. RoomPlay starts in the street, and tests for other rooms go
 * there first.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Fingers that slip and slide, come twice or come again: none spoils what another one does, nor loses a thing.</summary>
public sealed class ManyFingersTests() : RoomPlay("street")
{
    private const string Door = "door-to-kitchen/Way";

    /// <summary>A rest, then so many pixels sideways on a screen 720 high, in so many seconds.</summary>
    [Theory]
    [InlineData(0, 0, 0.1f, true)]
    [InlineData(0.8f, 0, 0.1f, true)]
    [InlineData(0, 20, 0.1f, true)]
    [InlineData(0, 20, 0.6f, true)]
    [InlineData(0, 40, 0.1f, false)]
    [InlineData(0, 60, 0.6f, false)]
    [InlineData(0, 400, 0.4f, false)]
    [InlineData(0, 400, 1.5f, false)]
    [InlineData(0.8f, 400, 0.4f, false)]
    public void A_finger_that_slides_over_a_door_slides_the_view_and_one_that_slips_goes_in(float rest, int way, float seconds, bool goesIn)
    {
        Game.LookAt(Door);
        Slide(Door, way, seconds, rest);
        // Shortly after the finger lifts the change of rooms may still be under way, so a next
        // room counts as much as having arrived in the kitchen.
        Assert.Equal(goesIn, Rooms.NextRoom is not null || Rooms.CurrentRoom!.Name == "kitchen");
        if (goesIn) return;

        Game.Run(1);
        // The view must have followed the finger by more than a 200th of a unit for each pixel:
        // over 0.2 for 40 pixels, over 2 for 400.
        Assert.True(Game.Find("door-to-kitchen").Position.x - Camera.Main!.Transform.Position.x > way / 200f);
        Assert.False(IsShown("door-to-kitchen/Frame/door-leaf-open"));
        // A press after the slide must still open the door, so the slide may not leave it blocked.
        Press(Door);
        Game.Run(2);
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);
    }

    /// <summary>The way back is right under the finger.</summary>
    [Fact]
    public void Who_hammers_on_a_door_goes_through_once()
    {
        Game.LookAt(Door);
        var place = Game.At(Door);
        // Seven taps, 0.2 seconds apart, all on the same point of the screen. If a later tap also
        // reached the door that leads back, the player would not end in the kitchen.
        for (var i = 0; i < 7; i++) Game.Play($"0 tap {place}\n0.2 move 0 0 9");
        Game.Run(4);
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);
    }

    [Theory]
    [InlineData("street-corner/Door")]
    [InlineData("street-corner/window-curtain/Drawn")]
    [InlineData("street-lamp")]
    [InlineData("hydrant")]
    [InlineData("bus")]
    public void A_finger_that_slides_over_what_a_tap_opens_or_sends_off_only_slides_the_view(string thing)
    {
        var place = Game.Find(thing).Position;
        Game.LookAt(thing);
        // This is null for a thing with no switch at or above it. Then only its position can tell
        // whether it was set off.
        var isOn = Game.Find(thing).GetAbove<Switch>();
        var (view, before) = (Camera.Main!.Transform.Position.x, isOn?.IsOn);
        // The finger slides right for things right of zero and left for the others, so the view
        // moves towards the middle and not against an end of the street.
        Slide(thing, place.x > 0 ? 300 : -300, 0.4f);
        Assert.True(MathF.Abs(view - Camera.Main.Transform.Position.x) > 1.5f);
        Assert.Equal((place, before), (Game.Find(thing).Position, isOn?.IsOn));

        Press(thing);
        // The same thing must answer to a real press, or the check before would also pass for
        // something that never reacts.
        Assert.NotEqual((place, before), (Game.Find(thing).Position, isOn?.IsOn));
    }

    /// <summary>What is pumped, turned or held keeps the finger.</summary>
    [Theory]
    [InlineData("windmill", true)]
    [InlineData("jukebox", true)]
    [InlineData("balloon-pump", false)]
    [InlineData("crane/Trolley", false)]
    public void A_finger_that_slides_over_a_large_toy_slides_the_view_as_well(string toy, bool slides)
    {
        Game.GoTo("workshop");
        Game.LookAt(toy);
        var view = Camera.Main!.Transform.Position.x;
        Slide(toy, -300, 0.4f);
        // Sliding 300 pixels to the left takes the view right by more than 1.5, unless the toy has
        // kept the finger.
        Assert.Equal(slides, Camera.Main.Transform.Position.x > view + 1.5f);
    }

    /// <summary>The other one taps while the first is still down, or both do at once.</summary>
    [Theory]
    [InlineData("garden", "fountain", -0.7f)] // a duck swims in its middle
    [InlineData("street", "street-lamp", 0)]
    public void Two_fingers_press_a_switch_once(string room, string thing, float up)
    {
        if (room != "street") Game.GoTo(room);
        Game.LookAt(thing);
        var isOn = Game.Find<Switch>(thing);
        // The second finger comes down together with the first, 0.05 seconds later or 0.3 seconds
        // later, and always lifts 0.02 seconds before the first. If both were counted, the switch
        // would be back where it was and the check would fail.
        foreach (var second in (float[])[0, 0.05f, 0.3f])
        {
            var before = isOn.IsOn;
            Game.Play(FormattableString.Invariant($"0 down {Game.At(thing, up: up)} 1\n{second} down {Game.At(thing, up: up)} 2\n{second + 0.1f} up 2\n{second + 0.12f} up 1"));
            Game.Run(0.5f);
            Assert.NotEqual(before, isOn.IsOn);
        }
    }

    /// <summary>Above the rim of the bin, which leaves cats alone.</summary>
    [Theory]
    [InlineData(0.4f)]
    [InlineData(1)]
    [InlineData(1.6f)]
    public void The_cat_that_is_let_go_over_the_bin_is_not_sucked_into_the_tube_beside_it(float up)
    {
        Game.GoTo("kitchen");
        Game.Carry("cat", "pedal-bin/Inside", up: up, wait: 2);
        Assert.InRange(Game.Find("cat").Position.x, 15.5f, 17.5f);

        // The tube must still take the cat when it is let go at the mouth itself. Find throws once
        // the cat is no longer in this room.
        Game.Carry("cat", "tube-to-bedroom/Mouth", wait: 2);
        Assert.Throws<KeyNotFoundException>(() => Game.Find("cat"));
    }

    [Fact]
    public void The_sun_shines_as_long_as_one_of_two_things_is_held_into_the_window()
    {
        Game.GoTo("kitchen");
        Game.LookAt("Window/Sun");
        var sun = Game.At("Window/Sun");
        // Fish and egg both reach the sun at 0.3 seconds. Then finger 1 takes the fish away while
        // finger 2 keeps the egg there, so the light may not go out with the first thing that
        // leaves.
        Game.Play($"0 down {Game.At("fish")} 1\n0 down {Game.At("egg")} 2\n0.3 move {sun} 1\n0.3 move {sun} 2\n0.4 move {sun} 1\n0.8 move 1200 600 1\n1 move 0 0 9");
        Assert.True(IsShown("Window/Sun/Light"));
        Game.Play("0 up 2\n0.3 move 0 0 9");
        Assert.False(IsShown("Window/Sun/Light"));
    }

    /// <summary>Seconds after it was let go there.</summary>
    [Theory]
    [InlineData(0.04f)]
    [InlineData(0.1f)]
    public void What_is_touched_while_the_tube_takes_it_goes_when_the_finger_lifts(float later)
    {
        Game.GoTo("kitchen");
        Hold("cat", "tube-to-bedroom/Mouth");
        // Hold leaves its finger down, so the script begins by lifting it. The same finger then
        // touches the mouth again while the cat is on its way, and rests there for 0.6 seconds.
        Game.Play(FormattableString.Invariant($"0 up\n{later} down {Game.At("tube-to-bedroom/Mouth")}\n{later + 0.6f} up"));
        Game.Run(2);
        Assert.Throws<KeyNotFoundException>(() => Game.Find("cat"));
    }

    /// <summary>Tapped while the view still glides, it stays where it is.</summary>
    [Fact]
    public void A_toy_that_is_held_still_comes_along_only_when_the_other_hand_slides_the_view()
    {
        const string toy = "hoop-ball";
        Game.LookAt(toy);
        // The view is kept as a transform and read anew each time, whereas the toy's place is a
        // number from before the first touch.
        var (view, place) = (Camera.Main!.Transform, Game.Find(toy).Position.x);
        Game.Play("0 down 600 40 1\n0.2 move 700 40 1\n0.2 up 1");
        var from = view.Position.x;
        // Finger 1 has just flicked the view, which is still gliding when finger 2 taps the toy.
        // The view has to move on by 0.5 to 5 while the toy stays exactly where it was.
        Game.Play($"0 down {Game.At(toy)} 2\n0.3 up 2");
        Assert.InRange(from - view.Position.x, 0.5f, 5);
        Assert.Equal(place, Game.Find(toy).Position.x);

        Game.Run(1);
        from = view.Position.x;
        Game.Play($"0 down {Game.At(toy)} 2\n0.1 down 600 40 1\n0.5 move 800 40 1\n0.6 move 800 40 1");
        Assert.InRange(from - view.Position.x, 1.5f, 2.2f);
        // The held toy has to travel as far as the view does, so it stays under the finger that
        // holds it.
        Assert.Equal(view.Position.x - from, Game.Find(toy).Position.x - place, 0.1f);

        // After a flick the view glides on, and the toy with it.
        Game.Play("0 move 600 40 1\n0.2 move 400 40 1\n0.2 up 1\n1.2 move 0 0 9");
        Assert.Equal(view.Position.x - from, Game.Find(toy).Position.x - place, 0.1f);
    }

    /// <summary>It trembles. Of two fingers that both slide, the first has the view.</summary>
    [Theory]
    [InlineData(0, 2.1f)]
    [InlineData(-200, -2.1f)]
    public void A_palm_that_rests_on_the_wall_keeps_no_finger_from_sliding_the_view(int way, float slid)
    {
        Game.LookAt(Door);
        var view = Camera.Main!.Transform;
        var from = view.Position.x;
        // With a way of 0, finger 1 only trembles by a pixel or two, so the 200 pixels of finger 2
        // move the view by 2.1. With -200, finger 1 slides from 500 to 300 and has the view: it
        // goes 2.1 the other way, and finger 2 adds nothing.
        Game.Play($"""
            0 down 500 40 1
            0.2 move {500 + (way / 5)} 42 1
            0.2 down 700 40 2
            0.4 move {501 + (way / 2)} 40 1
            0.7 move 900 40 2
            0.7 move {500 + way} 42 1
            0.8 move 900 40 2
            """);
        Assert.Equal(slid, from - view.Position.x, 0.25f);
    }

    private void Slide(string path, int way, float seconds, float rest = 0)
    {
        // At gives the place as text, two whole numbers with a space between, which have to be
        // numbers before the way can be added.
        var from = Array.ConvertAll(Game.At(path).Split(' '), int.Parse);
        var end = rest + seconds;
        Game.Play(FormattableString.Invariant($"0 down {from[0]} {from[1]}\n{rest} move {from[0]} {from[1]}\n{end} move {from[0] + way} {from[1]}\n{end} up"));
        // Gives the view or the door time to react before the caller checks.
        Game.Run(0.4f);
    }
}
