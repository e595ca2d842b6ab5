using Framework.Core;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class ParkTests() : RoomPlay("park")
{
    private float HookFromWater => ((Vector2)Game.Find("fishing-rod/Look/Hook").Position - Game.Find<Zorvi2FishingRod>("Jetty/Seat").hookTarget).Length;

    [Fact]
    public void Only_a_seated_angler_casts_and_does_so_again_after_a_restart()
    {
        Assert.Empty(Complaints(() =>
        {
            Seat("zara", "Jetty/Seat", wait: 1);
            Put("zara/Body/Head", "Left ring");
            Seat("remy", "Jetty/Seat", wait: 0.2f);
            Hold("remy/Body/Head", "Yellow bed", seconds: 2);
            LetGo();
        }));
        Assert.Equal(0, (Game.Find("fishing-rod/Look/Tip").Position - Game.Find("fishing-rod/Look/Hook").Position).Length, 0.001f);

        Seat("remy", "Jetty/Seat", wait: 2);
        Assert.Equal(0, HookFromWater, 0.01f);
        Restart();
        Game.Run(2);
        Assert.Equal(0, HookFromWater, 0.01f);
        Assert.Equal(2.5f, Picture("fishing-rod/Look/Tip/Line").WorldBounds.Min.y, 0.1f);
    }

    [Fact]
    public void Each_tune_shows_calm_jets_high_jets_and_four_colours()
    {
        for (var tune = 0; tune < 3; tune++)
        {
            Press("Fountain/Frog");
            if (tune == 1) Restart();
            var (speeds, colours) = (new List<float>(), new HashSet<Color>());
            for (var look = 0; look < 80; look++)
            {
                Game.Run(0.15f);
                speeds.Add(Game.Find<ParticleSystem>("Fountain/Jet 1").StartSpeed.max);
                colours.Add(Picture("Fountain/Lamp 1").Color);
            }

            Assert.Contains(4, speeds);
            Assert.InRange(speeds.Max(), 7, 11);
            Assert.InRange(colours.Count(static colour => colour.a > 0), 4, 8);
        }

        Press("Fountain/Frog");
        Assert.False(Game.Find<AudioSource>("Fountain").IsPlaying);
    }

    [Fact]
    public void A_run_that_was_cut_short_leaves_the_ramp_as_it_was()
    {
        Seat("zara", "skateboard/Deck", wait: 0.5f, up: 2);
        Put("skateboard", "Ramp/Start");
        Game.Run(0.5f);
        var carrier = Game.Find("Ramp/Start/Carrier");
        Assert.Equal(-1, carrier.LocalScale.x);

        Press("Ramp/Gate");
        Assert.Equal((Vector3.Zero, Vector3.One), (carrier.LocalPosition, carrier.LocalScale));
        Assert.Equal(Vector3.One, Game.Find("skateboard").LocalScale);
        Assert.Equal(CharacterState.Standing, Game.Find<CharacterController>("zara").state);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void The_car_is_as_quick_at_every_rate_and_a_tap_on_it_closes_the_pad(int rate)
    {
        Rate = rate;
        Game.LookAt("Toy car");
        Game.Tap("Toy car", up: 0.4f);
        var (car, start) = (Game.Find<Zorvi2StaticRemoteControlledToy>("Toy car"), Game.Find("Toy car").Position.x);
        var arrow = Camera.Main!.GetBelow<Zorvi2StaticRemoteController>()!.right!;

        for (var frame = 0; frame < rate; frame++)
        {
            arrow.PointerHold(arrow.Transform.Position, 0, 0);
            Game.Run(Game.Frame);
        }

        Assert.Equal(car.speed * car.speed * 30, car.Transform.Position.x - start, 0.1f);
        Game.Run(2);
        Game.Tap("Toy car", up: 0.4f);
        Assert.False(car.isPlaying);
        Assert.False(IsShown("Toy car/Pad"));
    }

    [Fact]
    public void Balls_that_pass_the_hoop_together_or_are_left_in_it_can_be_picked_up()
    {
        var (first, second) = (Game.Find<Draggable>("First ball"), Game.Find<Draggable>("Second ball"));
        foreach (var (ball, height) in new[] { (first, 0.5f), (second, 0.8f) })
        {
            ball.Transform.Position = Game.Find("Hoop/Board").Position + Vector3.Up * height;
            ball.BeginFall();
        }

        Game.Run(2);
        Assert.All([first, second], static ball => Assert.True(ball.Enabled && ball.Transform.Position.y < 1.5f));

        Hold("First ball", "Hoop/Board");
        Game.Play("0 up");
        for (var frame = 0; frame < 30 && first.Enabled; frame++) Game.Run(Game.Frame);
        Assert.False(first.Enabled);
        Restart();
        Game.Run(2);
        Hold("First ball", "Toy car");
        Assert.True(Game.Find<Draggable>("First ball").IsInHand);
    }

    [Fact]
    public void Visits_add_nothing_to_the_park_and_the_bees_dust_a_face()
    {
        List<int> counts = [];
        for (var visit = 0; visit < 5; visit++)
        {
            Game.Run(0.5f);
            counts.Add(Rooms.CurrentRoom!.SaveScene!.GetAll<ParticleSystem>(includeInactive: true).Count);
            Press("Hive/Skep");
            Restart();
        }

        Assert.Single(counts.Distinct());
        Press("Hive/Skep");
        Game.Run(5);
        Assert.Equal(Game.Find<Zorvi2BeeHive>("Hive").color.b, Picture("remy/Body/Head/Face").Color.b, 0.01f);
    }

    private void Seat(string person, string place, float wait, float up = 1.2f)
    {
        Hold(person + "/Body/Head", place);
        Game.Play($"0 move {Game.At(place, up: up)}\n0.1 up");
        Game.Run(wait);
    }
}
