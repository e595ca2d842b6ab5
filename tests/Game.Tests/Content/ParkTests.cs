/*
 * Plays the park's props, animals and people with scripted fingers and checks each over time,
 * often across a Restart or a walk out and back. Seat puts a person on a place, while Hold and
 * LetGo split a carry in two so that a test can act in between. Things that are brief or left to
 * chance are sampled in loops of short Game.Run steps. After a restart or return, tests mostly
 * find their objects anew by path.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class ParkTests() : RoomPlay("park")
{
    /// <summary>
    /// Distance on the plane between the hook and the point the seat wants it at; near 0 means the
    /// line is cast. It searches on each read, so it also holds after a restart.
    /// </summary>
    private float HookFromWater => ((Vector2)Game.Find("fishing-rod/Look/Hook").Position - Game.Find<Zorvi2FishingRod>("Jetty/Seat").hookTarget).Length;

    [Fact]
    public void Only_a_seated_angler_casts_and_does_so_again_on_each_visit()
    {
        Seat("zara", "Jetty/Seat", wait: 1);
        Put("zara/Body/Head", "Left ring");
        // Remy sits for just 0.2 seconds before he is lifted off again, so a cast that has barely
        // begun must be called off.
        Seat("remy", "Jetty/Seat", wait: 0.2f);
        Hold("remy/Body/Head", "Yellow bed", seconds: 2);
        LetGo();
        // Hook and tip in one place mean that the line is drawn in.
        Assert.Equal(0, (Game.Find("fishing-rod/Look/Tip").Position - Game.Find("fishing-rod/Look/Hook").Position).Length, 0.001f);

        Seat("remy", "Jetty/Seat", wait: 2);
        Assert.Equal(0, HookFromWater, 0.01f);
        GoOutAndReturn();
        Game.Run(1);
        Assert.Equal(0, HookFromWater, 0.01f);
        Restart();
        Game.Run(2);
        Assert.Equal(0, HookFromWater, 0.01f);
        Assert.Equal(2.5f, Picture("fishing-rod/Look/Tip/Line").WorldBounds.Min.y, 0.1f);
    }

    [Theory]
    [InlineData("Left")]
    [InlineData("Right")]
    public void Who_sits_by_the_water_already_casts_when_given_the_rod(string side)
    {
        var hand = $"zara/Body/Torso/Arm {side}/Hand {side} Socket";
        // She sits first and gets the rod afterwards; taking the rod has to start the cast as
        // sitting down does with the rod in its place.
        Seat("zara", "Jetty/Seat", wait: 1);
        Hold("fishing-rod", hand, up: 0.15f);
        LetGo(Game.At(hand, right: 0.6f, up: 0.6f)); // its handle into the hand
        Assert.Equal("fishing-rod", Holds(hand));
        Game.Run(2);
        Game.KeepPicture($"angler-{side}.png");
        Assert.Equal(0, HookFromWater, 0.01f);
        Restart();
        Game.Run(2);
        Assert.Equal(0, HookFromWater, 0.01f);
        // Takes the rod out of her hand, which must draw the line in again.
        Hold("fishing-rod", "Yellow bed", up: side == "Left" ? 0 : 0.15f);
        Assert.Equal(0, (Game.Find("fishing-rod/Look/Tip").Position - Game.Find("fishing-rod/Look/Hook").Position).Length, 0.001f);
    }

    [Fact]
    public void Each_tune_shows_calm_jets_high_jets_and_four_colours()
    {
        for (var tune = 0; tune < 3; tune++)
        {
            Press("Fountain/Frog");
            // Restarts in the middle of the second tune, which must play on with the same jets and
            // colours.
            if (tune == 1) Restart();
            var (speeds, colours) = (new List<float>(), new HashSet<Color>());
            // 80 looks 0.15 seconds apart cover 12 seconds of the tune.
            for (var look = 0; look < 80; look++)
            {
                Game.Run(0.15f);
                speeds.Add(Game.Find<ParticleSystem>("Fountain/Jet 1").StartSpeed.max);
                colours.Add(Picture("Fountain/Lamp 1").Color);
            }

            // Calm jets have a top speed of exactly 4, high ones peak between 7 and 11; each tune
            // must show both.
            Assert.Contains(4, speeds);
            Assert.InRange(speeds.Max(), 7, 11);
            // The set keeps each colour once, and those with no alpha are left out because the
            // lamp is then dark.
            Assert.InRange(colours.Count(static colour => colour.a > 0), 4, 8);
        }

        // The fourth press, after three tunes, turns the music off.
        Press("Fountain/Frog");
        Assert.False(Game.Find<AudioSource>("Fountain").IsPlaying);
    }

    [Fact]
    public void The_fountain_s_lamps_are_coloured_also_where_no_light_falls()
    {
        // Without renderers the receivers can colour nothing, so the lamp's picture must get its
        // colour from ChangeColor itself.
        foreach (var receiver in Game.Find("Fountain").GetAllBelow<FlatLightReceiver>()) receiver.renderers = [];
        var fountain = Game.Find<Zorvi2FountainMusic>("Fountain");
        fountain.ChangeColor(3);
        Assert.Equal((fountain.colors[3], fountain.colors[3]), (Picture("Fountain/Lamp 1").Color, Game.Find<FlatLightSource>("Fountain/Lamp 1").color));
    }

    [Fact]
    public void After_a_board_was_lifted_off_in_mid_run_the_next_run_looks_like_the_first()
    {
        // Sets the board on the ramp and notes the rider's place, facing and state at 0.2, 0.4,
        // 0.6 and 0.8 seconds. A negative world scale means she is mirrored.
        List<(Vector3 Place, bool IsMirrored, CharacterState State)> StartRun()
        {
            Hold("skateboard", "Ramp/Start");
            LetGo();
            List<(Vector3, bool, CharacterState)> looks = [];
            for (var look = 0; look < 4; look++)
            {
                Game.Run(0.2f);
                var rider = Game.Find<CharacterController>("zara");
                looks.Add((rider.Transform.Position, rider.Transform.WorldScale.x < 0, rider.state));
            }

            return looks;
        }

        Seat("zara", "skateboard/Deck", wait: 0.5f);
        var first = StartRun();
        // Comes right after the last look, 0.8 seconds into the run, and lifts the board away
        // under its rider.
        Game.Play($"0 down {Game.At("skateboard", right: 0.7f)}\n0.1 move {Game.At("skateboard", up: 1)}");
        Assert.True(Game.Find<Draggable>("skateboard").IsInHand);
        Assert.Equal(CharacterState.Standing, Game.Find<CharacterController>("zara").state);
        MoveTo("Toy car");
        LetGo();
        Game.Run(3);

        // Calling StartRun here makes the second run, with the rider who was seated once at the
        // beginning. The looks are compared pair by pair.
        Assert.All(first.Zip(StartRun()), static looks =>
        {
            Assert.Equal(0, (looks.First.Place - looks.Second.Place).Length, 0.01f);
            Assert.Equal((looks.First.IsMirrored, looks.First.State), (looks.Second.IsMirrored, looks.Second.State));
        });
    }

    [Fact]
    public void The_gate_ends_a_run_and_keeps_the_ramp_shut_over_a_restart()
    {
        Seat("zara", "skateboard/Deck", wait: 0.5f);
        Put("skateboard", "Ramp/Start");
        Press("Ramp/Gate");
        Assert.Equal("nothing", Holds("Ramp/Start/Carrier"));
        // The run changes the board's scale, so ending it early must set the scale back.
        Assert.Equal(Vector3.One, Game.Find("skateboard").LocalScale);

        Restart();
        Put("skateboard", "Ramp/Start");
        // The gate was shut before the restart, so a board on the start must not be taken up by
        // the carrier.
        Assert.Equal("nothing", Holds("Ramp/Start/Carrier"));
        GoOutAndReturn();
        Press("Ramp/Gate"); // whoever stands there sets off
        Assert.Equal("skateboard", Holds("Ramp/Start/Carrier"));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void The_car_reaches_its_limit_in_the_same_time_at_every_rate_and_a_tap_on_it_closes_the_pad(int rate)
    {
        Rate = rate;
        var car = Game.Find<Zorvi2StaticRemoteControlledToy>("Toy car");
        // Leaves the car right of the middle, so that the view has to move on when it drives.
        Rooms.MoveCamera(car.Transform.Position.x - 2);
        Game.Tap("Toy car");
        var view = Camera.Main!.Transform.Position.x;
        var arrow = Camera.Main.WorldToScreen(Camera.Main.GetBelow<Zorvi2StaticRemoteController>()!.right!.Transform.Position);

        // The script counts height from the top of the screen and the camera from the bottom,
        // hence the subtraction. There is no "up", so the finger stays on the arrow during the
        // loop below.
        Game.Play(FormattableString.Invariant($"0 down {arrow.x:0} {Game.Stage.Screen.Height - arrow.y:0}"));
        var seconds = 0f;
        // Adds up frame times until the car is within 0.1 of its limit. The cap of 3 seconds ends
        // the loop if it never gets there, and the next assertion then fails.
        for (; seconds < 3 && car.Transform.Position.x < car.limitCollider!.WorldBounds.Max.x - 0.1f; seconds += Game.Frame) Game.Run(Game.Frame);
        Assert.Equal(1.6f, seconds, 0.07f);
        Assert.True(Camera.Main.Transform.Position.x > view + 1);

        Game.Play("1 up\n2 move 0 0 9");
        Game.Tap("Toy car");
        Assert.False(car.isPlaying);
        Assert.False(IsShown("Toy car/Pad"));

        // Opens the pad once more, so that leaving the room has to close it.
        Game.Tap("Toy car");
        GoOutAndReturn();
        Assert.False(IsShown("Toy car/Pad"));
        Press("Toy car");
        Assert.True(Game.Find<Zorvi2StaticRemoteControlledToy>("Toy car").isPlaying);
    }

    [Fact]
    public void A_ball_that_meets_the_rim_anywhere_drops_through_the_net_and_is_heard()
    {
        // A part without an audio controller counts as silent.
        bool Sounds(string part) => Game.Find<ActionAudioControl>(part).control.AudioController is { IsPlaying: true };

        var ball = Game.Find<Draggable>("First ball");
        foreach (var right in (float[])[-0.8f, -0.4f, 0, 0.6f, 0.8f])
        {
            Hold("First ball", "Hoop/Board");
            Game.Play($"0 move {Game.At("Hoop/Board", right, up: 0.7f)}\n0.3 up");
            var (wasInside, board, ground) = (false, false, false);
            // Each flag stays set once it was true in any frame, because the ball is disabled only
            // while it is in the net and the sounds are short.
            for (var frame = 0; frame < 60; frame++)
            {
                Game.Run(Game.Frame);
                wasInside |= !ball.Enabled;
                board |= Sounds("Hoop/Board");
                ground |= Sounds("Hoop/Ground");
            }

            // The last value asks for the ball to be enabled again, or nobody could pick it up.
            Assert.Equal((true, true, true, true), (wasInside, board, ground, ball.Enabled));
            Assert.InRange((ball.Transform.Position - Game.Find("Hoop/Ground").Position).Length, 0, 2.5f);
        }
    }

    [Fact]
    public void Balls_that_pass_the_hoop_together_or_are_left_in_it_can_be_picked_up()
    {
        var (first, second) = (Game.Find<Draggable>("First ball"), Game.Find<Draggable>("Second ball"));
        // Both balls start on the same line, 0.3 apart in height, so the second arrives while the
        // first is in the net.
        foreach (var (ball, height) in new[] { (first, 0.5f), (second, 0.8f) })
        {
            ball.Transform.Position = Game.Find("Hoop/Board").Position + Vector3.Up * height;
            ball.BeginFall();
        }

        Game.Run(2);
        Assert.All([first, second], static ball => Assert.True(ball.Enabled && ball.Transform.Position.y < 1.5f));

        Hold("First ball", "Hoop/Board");
        Game.Play("0 up");
        // Stops at the first frame in which the ball is in the net, so that the room is left at
        // just that moment.
        for (var frame = 0; frame < 30 && first.Enabled; frame++) Game.Run(Game.Frame);
        Assert.False(first.Enabled);
        GoOutAndReturn();
        Game.Run(2);
        Hold("First ball", "Toy car");
        Assert.True(Game.Find<Draggable>("First ball").IsInHand);
    }

    [Fact]
    public void Visits_add_nothing_to_the_park_and_the_bees_dust_a_face_until_a_flannel_wipes_it()
    {
        List<int> counts = [];
        for (var visit = 0; visit < 5; visit++)
        {
            Press("Hive/Skep");
            GoOutAndReturn();
            // Inactive objects count too, as leftovers of a visit might be switched off. All five
            // counts must be equal.
            counts.Add(Rooms.CurrentRoom!.SaveScene!.GetAll<Transform>(includeInactive: true).Count);
        }

        Assert.Single(counts.Distinct());
        Press("Hive/Skep");
        Game.Run(5);
        // Compares the blue channel only; the dust's alpha is checked after the return.
        Assert.Equal(Game.Find<Zorvi2BeeHive>("Hive").color.b, Picture("remy/Body/Head/Face").Color.b, 0.01f);

        GoOutAndReturn();
        Assert.True(Picture("remy/Body/Head/Face").Color.a > 0.1f);
        // The flannel is brought in 2.5 to the right of him, so it touches his face only once it
        // is held there.
        Hold(Bring("flannel", Game.Find("remy").Position.x + 2.5f), "remy" + Mouth, seconds: 1);
        Assert.Equal(0, Picture("remy/Body/Head/Face").Color.a);
    }

    [Fact]
    public void Bees_whose_person_is_carried_off_fly_home_and_dust_nobody()
    {
        // Taken before the bees set out, to show later that they did not dust him.
        var face = Picture("remy/Body/Head/Face").Color;
        Press("Hive/Skep");
        TakeThrough("remy/Body/Head", "door-to-square");
        Assert.Equal(("square", face), (Rooms.CurrentRoom!.Name, Picture("remy/Body/Head/Face").Color));

        TakeThrough("remy/Body/Head", "door-to-park");
        Assert.Equal("park", Rooms.CurrentRoom.Name);
        // The swarm must be back at its place in the hive, and the skep's collider on again so
        // that it can be pressed.
        Assert.Equal(Vector3.Zero, Game.Find("Hive/Swarm").LocalPosition);
        Assert.True(Game.Find<Collider2D>("Hive/Skep").Enabled);
    }

    [Fact]
    public void The_bird_changes_its_perch_at_each_touch_also_when_the_game_ends_in_its_flight()
    {
        for (var touch = 0; touch < 6; touch++)
        {
            var perch = Game.Find("Bird").Parent!.Name;
            Game.LookAt("Bird");
            Game.Play($"0 down {Game.At("Bird")}\n0.1 up");
            // Touches 1 and 4 are followed by a restart while the bird is still in the air; the
            // other four flights run to their end.
            if (touch % 3 == 1) Restart();
            Game.Run(3);

            var (bird, wing) = (Game.Find("Bird"), Game.Find("Bird/Wing").LocalRotation);
            Assert.NotEqual(perch, bird.Parent!.Name);
            Assert.Equal(0, bird.LocalPosition.Length, 0.01f);
            Game.Run(0.1f);
            // The wing must not turn within a tenth of a second: a landed bird no longer flaps.
            Assert.Equal(wing, Game.Find("Bird/Wing").LocalRotation);
        }
    }

    [Fact]
    public void The_butterfly_rests_from_one_tap_to_the_next()
    {
        Press("Butterfly/Wings");
        Game.Run(5);
        var flower = Game.Find("Butterfly/Wings").Position;
        // After five seconds it has settled, and for three more its position must not change at
        // all.
        Game.Run(3);
        Assert.Equal(flower, Game.Find("Butterfly/Wings").Position);

        Press("Butterfly/Wings");
        Assert.NotEqual(flower, Game.Find("Butterfly/Wings").Position);
    }

    [Theory]
    [InlineData("zara/Body/Head", "Left ring/Place", 1.2f)]
    [InlineData("pond-boat", "Water", 0)]
    public void The_swan_flees_from_what_floats_in_its_way(string thing, string place, float up)
    {
        Hold(thing, place);
        Game.Play($"0 move {Game.At(place, up: up)}\n0.1 up");
        var (swan, speed) = (Game.Find("Swan"), 0f);
        // Chance decides when the swan comes near, so it is watched for up to 60 seconds in steps
        // of half a second. A step of 0.6 units is a speed of 1.2 and ends the loop.
        for (var look = 0; look < 120 && speed < 1; look++)
        {
            var before = swan.Position.x;
            Game.Run(0.5f);
            speed = MathF.Abs(swan.Position.x - before) / 0.5f;
        }

        // The thing must still be in its place, or the swan had nothing to flee from.
        Assert.NotEqual("nothing", Holds(place));
        Assert.InRange(speed, 1, 1.5f);
    }

    [Fact]
    public void The_swan_does_not_stay_where_somebody_is_in_its_way_out()
    {
        var swan = Game.Find("Swan");
        // Stops the swan's own course, so that it stays where the test puts it, close to zara.
        swan.KillTweens();
        Game.Find("zara").Position = new Vector3(-10.9f, 0.35f);
        swan.Position = new Vector3(-11.2f, 3.5f);
        // A way of 0.01 at a speed of 0.01 lasts one second; what the swan does at the end of it
        // is what counts.
        swan.TweenMove(swan.Position + new Vector3(0.01f, 0)).AtSpeed(0.01f);
        Game.Run(4);
        Assert.True(swan.Position.x > -9, $"{swan.Position}");
    }

    [Theory]
    [InlineData(-11, 2.6f, "Water")]
    [InlineData(-6.5f, 3.7f, "Water")]
    [InlineData(-3.5f, 3, "Water")]
    [InlineData(-8, 3.4f, "Cushion")]
    [InlineData(-5.5f, 2.5f, "Hand Left Socket")]
    [InlineData(-6.5f, 1.5f, "floor")]
    [InlineData(-12.5f, 3.2f, "Planks")]
    public void The_toy_boat_floats_wherever_it_is_let_go_on_the_pond_but_not_in_a_ring_a_hand_or_at_the_bank(float x, float y, string place)
    {
        Hold("pond-boat", "Water");
        Game.Play($"0 move {Game.At(new Vector2(x, y))}\n0.5 up\n1.5 move 0 0 9");
        Restart();
        var boat = Game.Find("pond-boat");
        // The parent's name tells where the boat came to rest. The place is rounded to the nearest
        // half, so -11.2 becomes -22 halves and passes as -11.
        Assert.Equal((place, x), (boat.Parent!.Name, MathF.Round(boat.Position.x * 2) / 2));
        var ripples = Rooms.CurrentRoom!.SaveScene!.Roots.Where(static root => root.Name.StartsWith("Ripple of ")).ToList();
        // Ripples are roots of the scene and not children of the boat, so their position is
        // compared as well: two lie right at it on the water, none elsewhere.
        Assert.Equal(place == "Water" ? 2 : 0, ripples.Count(root => root.Name == "Ripple of pond-boat" && root.Position == boat.Position));
        // The duck's ripples must be the same in each case, wherever the boat went.
        Assert.Equal(4, ripples.Count(static root => root.Name == "Ripple of pond-duck"));
    }

    [Fact]
    public void A_swimmer_has_ripples_and_no_ring_of_moods_until_she_is_lifted_out()
    {
        int Ripples() => Rooms.CurrentRoom!.SaveScene!.Roots.Count(static root => root.Name == "Ripple of zara");
        // Searches inactive objects too, since the ring would not be found while it is hidden.
        bool HasRing() => Game.Find("zara").GetBelow<ContextMenu>(includeInactive: true)!.GameObject.IsActive;

        Seat("zara", "Left ring/Place", wait: 0.5f);
        GoOutAndReturn();
        Assert.Equal(2, Ripples());
        Assert.False(HasRing());

        Put("zara/Body/Head", "Yellow bed");
        Assert.Equal(0, Ripples());
        Assert.True(HasRing());
    }

    /// <summary>
    /// A person is carried by the head, so the finger goes 1.2 above the place to bring the body
    /// onto it before letting go. The wait is in seconds; a short one leaves the person there
    /// before what sitting sets off is done.
    /// </summary>
    private void Seat(string person, string place, float wait, float up = 1.2f)
    {
        Hold(person + "/Body/Head", place);
        Game.Play($"0 move {Game.At(place, up: up)}\n0.1 up");
        Game.Run(wait);
    }
}
