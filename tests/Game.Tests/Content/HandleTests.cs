/*
 * Drags handles in the workshop, the bedroom and the tower with a finger that stays down, and
 * measures how far the thing follows. Play performs timed finger steps, LetGo ends a hold, and
 * Restart checks that the result was saved. Two tests run at 30 and at 120 frames a second,
 * because the movement must not depend on the frame rate.
 */
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>What is moved by a held finger: the crane, its stick, the aeroplane and the tower's crank.</summary>
public sealed class HandleTests() : RoomPlay("workshop")
{
    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void The_trolley_pushes_the_view_along_and_stops_at_the_end_of_its_rail(int rate)
    {
        Rate = rate;
        var trolley = Game.Find("crane/Trolley");
        var height = trolley.Position.y;
        // The view starts 3 to the left of the trolley, and the finger then waits near the right
        // edge of the window, which makes the view move.
        Rooms.MoveCamera(trolley.Position.x - 3);
        Game.Play($"0 down {Game.At("crane/Trolley")}\n0.2 move 1270 300");

        var before = Camera.Main!.Transform.Position.x;
        // Half a frame short of a second keeps clear of the border between two frames, where
        // rounding could add or drop one.
        Game.Run(1 - Game.Frame / 2);
        Assert.Equal(4.8f, Camera.Main.Transform.Position.x - before, 0.05f);

        Game.Run(1);
        LetGo();
        // After another second the trolley must have stopped at the end of the rail, although the
        // finger still pulls, and must not have left its height.
        Assert.Equal(Game.Find("crane/Right end").Position.x, trolley.Position.x, 0.001f);
        Assert.Equal(height, trolley.Position.y, 0.001f);
        Assert.Equal(trolley.Position.x, Game.Find("sailboat").Position.x, 0.2f);
    }

    [Fact]
    public void The_stick_stays_in_its_dish_and_lowers_the_hook_which_takes_things()
    {
        Game.LookAt("control-desk");
        Game.Play($"0 down {Game.At("control-desk/Stick")}\n0.3 move {Game.At("control-desk/Middle", 3, 2)}\n1.6 move 0 0 9");
        // The finger is about 3.6 away from the middle, yet the stick stays at 0.45. It is
        // measured before LetGo, while the pull still lasts.
        Assert.Equal(0.45f, (Game.Find("control-desk/Stick").Position - Game.Find("control-desk/Middle").Position).Length, 0.001f);
        LetGo();
        Put("cargo", "crane/Trolley/Hook/Load");

        Restart();
        Assert.Equal("cargo", Holds("crane/Trolley/Hook/Load"));
        Assert.InRange(Game.Find("cargo").Position.y, 1.5f, 3);
    }

    [Fact]
    public void The_aeroplane_faces_its_way_and_stays_within_reach_where_it_was_left()
    {
        Game.GoTo("bedroom");
        Game.LookAt("Aeroplane");
        // Finger heights count downwards from the top of the window, so -400 is far above it; the
        // aeroplane must stop at 7.68.
        Game.Play($"0 down {Game.At("Aeroplane")}\n0.4 move 900 -400\n0.5 up");
        Restart();
        Assert.Equal(-1, Game.Find("Aeroplane").LocalScale.x);
        Assert.Equal(7.68f, Game.Find("Aeroplane").Position.y, 0.01f);
    }

    [Fact]
    public void A_tap_on_a_wing_of_the_aeroplane_neither_moves_nor_turns_it_and_it_is_carried_by_that_wing()
    {
        Game.GoTo("bedroom");
        Game.LookAt("Aeroplane");
        var (plane, place) = (Game.Find("Aeroplane"), Game.Find("Aeroplane").Position);
        Game.Play($"0 down {Game.At("Aeroplane", 0.5f, 0.2f)}\n0.3 up\n0.8 move 0 0 9");
        Assert.Equal((place, Vector3.One), (plane.Position, plane.LocalScale));

        // From (0.5, 0.2) to (-0.5, 1.2) the finger goes by (-1, 1), and the aeroplane must go by
        // just as much, without jumping to the finger.
        Game.Play($"0 down {Game.At("Aeroplane", 0.5f, 0.2f)}\n0.3 move {Game.At("Aeroplane", -0.5f, 1.2f)}\n0.5 up");
        Assert.Equal(0, (plane.Position - place - new Vector3(-1, 1)).Length, 0.02f);
    }

    /// <summary>The finger is heard of thirty times a second, however many frames there are.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void The_crank_winds_the_teddy_up_to_the_gallery(int rate)
    {
        Rate = rate;
        Game.GoTo("tower");
        Game.LookAt("hoist");
        var (basket, angle) = (Game.Find("hoist/Basket"), 2f);
        // A point on a circle of radius 0.7 around the crank. It reads the angle anew at each
        // call, so Wind only has to raise it.
        string Grip() => Game.At("hoist/Hall crank", 0.7f * MathF.Cos(angle), 0.7f * MathF.Sin(angle));
        void Wind(int steps)
        {
            // Five steps are 5 frames at 30 a second and 20 at 120, where the angle changes only
            // in every fourth.
            for (var frame = 0; frame < steps * rate / 30; frame++)
            {
                if (frame % (rate / 30) == 0) angle += 0.1f;
                Game.Play($"0 move {Grip()}");
            }
        }

        Game.Play($"0 down {Grip()}");
        Wind(5);
        // The first five steps are left out of the measurement. The next 30 turn the crank by 3
        // radians, which must lift the basket by 2.4.
        var before = basket.Position.y;
        Wind(30);
        Assert.Equal(2.4f, basket.Position.y - before, 0.01f);
        Wind(70);
        LetGo();

        Restart();
        // The rope is drawn to the basket again after loading, so its lower end must meet it.
        Assert.Equal(Game.Find("hoist/Basket").Position.y, Game.Find("hoist/Rope").Get<SpriteRenderer>()!.WorldBounds.Min.y, 0.03f);
        Rooms.MoveCamera(10, 12);
        Game.Drag("hoist/Basket/Inside/teddy", -3.5f, 1);
        Assert.Empty(Game.Find<Socket>("hoist/Basket/Inside").elements);
        Assert.Equal("Upper floor", Game.Find("teddy").Parent!.Name);
    }
}
