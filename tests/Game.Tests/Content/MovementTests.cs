/*
 * Checks movements that are caught halfway: turned back, saved, or joined by a second finger. The
 * first tests call Toggle or Squash directly, run a few hundredths of a second and look at
 * DrawnShift, which changes how a part is drawn but not its Position, and is null again at rest.
 * The later ones hold or drag with a scripted finger, one of them under a MotionWatch. The times
 * are tied to how long a movement lasts, so a slower or faster one needs other numbers.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Game.Tests.Content;

/// <summary>Nothing jumps from one picture to the next, and nobody has to wait for it.</summary>
public sealed class MovementTests() : RoomPlay("kitchen")
{
    [Fact]
    public void A_door_turns_back_on_its_way_and_one_that_is_saved_there_stands_open()
    {
        const string shelf = "fridge/Upper shelf";
        Toggle();
        Assert.True(IsShown("fridge/Fridge/Door"));
        // The shelf already shows while the door is still turning, and must be hidden again once
        // the door is shut.
        Assert.True(IsShown(shelf));
        Toggle();
        Game.Run(0.4f);
        Assert.Equal((false, true, false), (Game.Find<Switch>("fridge/Fridge").IsOn, IsShown("fridge/Fridge/Door"), IsShown(shelf)));

        Toggle();
        Restart();
        // Saved 0.06 s after the toggle, the door comes back fully open, with no rest of the turn
        // left in DrawnShift.
        Assert.Equal((false, true, true), (IsShown("fridge/Fridge/Door"), IsShown("fridge/Fridge/fridge-door-open"), IsShown(shelf)));
        Assert.Null(Game.Find("fridge/Fridge/fridge-door-open").DrawnShift);

        void Toggle()
        {
            Game.Find<Switch>("fridge/Fridge").Toggle();
            // Shorter than the turn, so the door is still on its way when this returns.
            Game.Run(0.06f);
        }
    }

    [Fact]
    public void Treasure_rises_and_sinks_with_the_lid_over_it()
    {
        Game.GoTo("tower");
        var (lid, crown) = (Game.Find<Switch>("Treasure chest/Lid"), Game.Find("Treasure chest/Treasure/crown"));
        lid.Toggle();
        Assert.False(crown.GameObject.IsActiveInHierarchy);
        Game.Run(0.1f);
        // M22 is the share of its height at which the crown is drawn: after 0.1 s it is there, but
        // at no more than half.
        Assert.InRange(crown.DrawnShift!.Value.M22, 0.01f, 0.5f);
        Game.Run(0.4f);
        Assert.True(crown.GameObject.IsActiveInHierarchy);
        Assert.Null(crown.DrawnShift);

        lid.Toggle();
        Game.Run(0.07f);
        Assert.InRange(crown.DrawnShift!.Value.M22, 0.01f, 0.9f);
        Game.Run(0.2f);
        // The crown stays active while it sinks, and is switched off by 0.27 s after the lid was
        // toggled.
        Assert.False(crown.GameObject.IsActiveInHierarchy);
    }

    [Fact]
    public void What_is_in_and_on_a_bus_gives_way_with_it_and_stays_where_it_is()
    {
        Game.GoTo("street");
        Game.LookAt("bus");
        var (driver, seat, place) = (Game.Find("bus/Penguin"), Game.Find("bus/Rear seat"), Game.Find("bus/Rabbit").Position);
        Game.Find<Lively>("bus/Body").Squash();
        Game.Run(0.1f);
        Assert.NotNull(driver.DrawnShift);
        // The same shift for both means that driver and seat move as one with the body, while the
        // next line shows that the real places stay.
        Assert.Equal(driver.DrawnShift, seat.DrawnShift);
        Assert.Equal(place, Game.Find("bus/Rabbit").Position);

        Game.Run(0.6f);
        Assert.Null(driver.DrawnShift);
    }

    /// <summary>Another thing lies in the way, so it is still falling when the room is saved.</summary>
    [Fact]
    public void What_falls_when_the_game_ends_lands_among_the_others_on_the_next_visit()
    {
        var below = Bring("party-hat");
        Game.Find(below).Name = "below";
        Game.Find("below").Position = new Vector3(0, 1.3f);
        var thing = Bring("apple", 2);
        Hold(thing, "below");
        Restart();
        Game.Run(1);
        var (group, foot) = (Game.Find<SortingGroup>(thing), Game.Find<Draggable>(thing).supportCollider!.WorldBounds.Min.y);
        // The order must follow from where the foot has landed. One kept from the hand or the fall
        // would draw the apple wrongly among its neighbours.
        Assert.Equal((SortingLayerExtensions.Interactive, ComponentExtensions.GetOrderByY(foot)), (group.SortingLayer, group.SortingOrder));
    }

    /// <summary>By another finger, while it still sways from a tap.</summary>
    [Fact]
    public void Whoever_is_taken_off_a_bus_that_gives_way_does_not_jump()
    {
        Rate = 60;
        Game.GoTo("street");
        Game.Find<Socket>("bus/Rear seat").TryToReceive(Game.Find("noa"));
        Game.Run(1);
        Game.LookAt("bus");
        using var watch = new MotionWatch(Game);
        // Finger 1 taps the bus until 0.05 s, and finger 2 takes hold 0.01 s later, while the bus
        // still sways and its passenger is drawn shifted.
        Game.Play($"0 down {Game.At("bus", -2, -1)} 1\n0.05 up 1\n0.06 down {Game.At("noa/Body/Head", 0, 0.5f)} 2\n0.08 move {Game.At("noa/Body/Head", 0.1f, 0.6f)} 2\n0.5 move {Game.At("noa/Body/Head", 0.6f, 1)} 2");
        Assert.Equal("nothing", Holds("bus/Rear seat"));
        Assert.DoesNotContain(watch.Describe(), static line => line.Contains("noa/Body/Head jumps", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void The_end_of_a_room_gives_under_a_finger_and_springs_back_at_any_frame_rate(int rate)
    {
        Rate = rate;
        Game.LookAt("fridge");
        Assert.Equal(0, Give);

        Game.Play("0 down 300 690\n0.2 move 700 690\n0.4 move 700 690");
        // Dragged 400 to the right and held, the room is drawn 4.3 percent longer.
        Assert.Equal(0.043f, Give, 0.002f);
        Game.Play("0 up\n0.2 move 0 0 9");
        // After 0.2 s about a quarter of the stretch is left, 0.0108 of 0.043. That is 6 frames at
        // rate 30 and 12 at rate 60, and both must arrive at the same value.
        Assert.Equal(0.0108f, Give, 0.0015f);
        Game.Run(1);
        Assert.Equal(0, Give);
    }

    /// <summary>By so much the whole room is drawn longer.</summary>
    private static float Give => (Rooms.CurrentRoom!.SaveScene!.DrawnShift?.M11 ?? 1) - 1;
}
