/*
 * Plays the props of the street, square, garden and tower with scripted fingers and checks how
 * they move, what they hold and what a restart keeps. Tests begin in the street unless they open
 * another room with Start or GoTo. Many read a prop right after an action, run the game for a set
 * time and read it again. After a Restart they look props up anew by path, so helpers that search
 * on each call are used on both sides of it.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;

namespace Game.Tests.Content;

public sealed class OutdoorPropTests() : RoomPlay("street")
{
    private const string Net = "wall-hoop/Ring/Inside";
    private const string Leaves = "ladybird-patch/Leaves";

    /// <summary>
    /// Searches on each read, so after a restart it yields the ladybirds of the new scene.
    /// </summary>
    private Transform[] Ladybirds => [.. Game.Find(Leaves).GetAllBelow<Zorvi1Movement>().Select(static one => one.Transform)];

    [Fact]
    public void A_flicked_ball_and_a_dropped_one_go_through_the_hoop()
    {
        var baskets = 0;
        // Counts what the net's socket receives. The handler hangs on this socket object, so the
        // count is read for the last time before the restart.
        Game.Find<Socket>(Net).onReceivedHandlerBase += (_, _) => baskets++;
        Game.LookAt("wall-hoop");
        // The flick rises 3.5 units in the last tenth of a second and lets go at its end without a
        // pause, so the ball leaves the finger at speed.
        Game.Play($"0 down {Game.At("hoop-ball")}\n0.2 move {Game.At("wall-hoop", up: -4.4f)}\n0.3 move {Game.At("wall-hoop", up: -0.9f)}\n0.3 up");
        Game.Run(3);
        Assert.Equal(1, baskets);

        Game.Carry("hoop-ball", "wall-hoop", up: 2, wait: 2.5f);
        Assert.Equal(2, baskets);

        // The game ends while it sinks.
        Hold("hoop-ball", Net);
        Game.Play("0 up");
        // Short enough to stop while the ball is still in the net: it has been counted but not yet
        // let out.
        Game.Run(0.2f);
        Assert.Equal((3, "hoop-ball"), (baskets, Holds(Net)));
        Restart();
        Game.Run(1);
        // The socket itself moves down with the ball, so it must be empty and also back at height
        // 0.
        Assert.Equal(("nothing", 0), (Holds(Net), Game.Find(Net).LocalPosition.y));
        Assert.True(Game.Find("hoop-ball").Position.y < 3);
    }

    [Fact]
    public void A_ball_over_the_hoop_goes_in_or_jumps_off_the_rim()
    {
        var baskets = 0;
        Game.Find<Socket>(Net).onReceivedHandlerBase += (_, _) => baskets++;
        // Offsets from the hoop's middle: up to 0.7 to either side the ball goes in, at 0.9 it
        // misses.
        foreach (var (right, scores) in new[] { (-0.9f, false), (-0.7f, true), (-0.5f, true), (0.55f, true), (0.7f, true), (0.9f, false) })
        {
            // The one handler serves all passes, so the count has to begin at zero for each.
            baskets = 0;
            Game.Carry("hoop-ball", "wall-hoop", right, up: 2, wait: 3);
            var aside = MathF.Abs(Game.Find("hoop-ball").Position.x - Game.Find("wall-hoop").Position.x);
            // A miss must also end more than 1.2 to the side; a ball that hangs on the rim or
            // drops straight down fails.
            Assert.True(scores ? baskets == 1 : baskets == 0 && aside > 1.2f, $"from {right}: {baskets} baskets, {aside} aside");
        }
    }

    [Theory]
    [InlineData("Salon house")]
    [InlineData("fair-crank")]
    [InlineData("Park gate")]
    [InlineData("Road works")]
    public void The_sun_of_the_square_stands_between_the_houses(string place)
    {
        Game.GoTo("square");
        // The tap is made with the view at each place in turn, since the sun must be within reach
        // from there; the moon four seconds later proves the hit.
        Game.LookAt(place);
        Game.Run(0.1f);
        Game.Tap("sun");
        Game.Run(4);
        Assert.True(IsShown("Moon"));
    }

    [Fact]
    public void The_hat_sign_is_home_again_after_a_restart()
    {
        var home = Game.Find("Hat sign/Hat").LocalPosition.x;
        Press("Hat sign/Hat");
        // The third argument is a tolerance: the hat must have moved by more than 0.5, and be home
        // within 0.01 after the restart.
        Assert.NotEqual(home, Game.Find("Hat sign/Hat").LocalPosition.x, 0.5f);
        Restart();
        Assert.Equal(home, Game.Find("Hat sign/Hat").LocalPosition.x, 0.01f);
    }

    [Fact]
    public void Each_press_has_the_lamps_of_the_road_works_blink_another_way()
    {
        Start("square");
        var (left, right) = (Picture("Road works/Left"), Picture("Road works/Right"));
        // One row for each press, in order, as each press moves the lamps on to their next way.
        // The first value says whether both lamps are lit together, null leaves that unchecked;
        // the second is the number of changes expected in 2.5 seconds.
        foreach (var (together, blinks) in new (bool?, int)[] { (false, 8), (true, 3), (true, 8), (null, 0), (false, 3) })
        {
            Press("Road works");
            if (blinks == 3) Game.Run(3); // the first way begins late
            var changes = 0;
            // Goes frame by frame, so that no change of the left lamp falls between two looks.
            for (var time = 0f; time < 2.5f; time += Game.Frame)
            {
                var was = left.Enabled;
                Game.Run(Game.Frame);
                if (left.Enabled != was) changes++;
                if (together is not null) Assert.Equal(together, left.Enabled == right.Enabled);
            }

            // Allows one change more or less, as the count may begin anywhere in a blink: 8 passes
            // with 7 to 9. With 0 the range is -1 to 0, so a single change fails.
            Assert.InRange(changes, blinks - 1, blinks == 0 ? 0 : blinks + 1);
        }
    }

    [Fact]
    public void A_ball_taken_out_of_the_net_stays_in_the_hand()
    {
        Game.Find<Zorvi1BasketHoop>("wall-hoop/Ring").speed = 0.5f;
        Put("hoop-ball", Net);
        // Takes the ball where it is, without carrying it off, so that only the grip can keep it
        // from sinking on with the net.
        Hold("hoop-ball", "hoop-ball");
        Game.Run(2);
        Assert.Equal((true, 0), (Game.Find<Draggable>("hoop-ball").IsInHand, Game.Find(Net).LocalPosition.y));
    }

    [Fact]
    public void The_pressed_doorbell_lights_up_and_none_stays_lit()
    {
        int Lit() => Game.Find<Zorvi1Doorbell>("Doorbells").nameLights.Count(static plate => plate!.IsActive);
        // No frame passes between the six rings, so several plates are lit at once and all of them
        // must go out.
        for (var ring = 0; ring < 6; ring++) Game.Find<Zorvi1Doorbell>("Doorbells").Execute();
        Assert.True(Lit() > 1);
        Game.Run(0.6f);
        Assert.Equal(0, Lit());

        Game.LookAt("Doorbells");
        foreach (var animal in (string[])["cat", "hen"])
        {
            Game.Play($"0 down {Game.At("Doorbells/" + animal)}\n0.1 up");
            Assert.Equal((1, true), (Lit(), IsShown($"Doorbells/{animal}/Plate")));
            // Only after the cat is there time for the plate to go out; the hen's is still lit
            // when the restart comes.
            if (animal is "cat") Game.Run(0.6f);
        }

        Restart();
        Assert.Equal(0, Lit());
    }

    [Fact]
    public void Each_letter_slot_holds_one()
    {
        // The restart is the loop's step, so it follows both rounds of thirty. Sixty letters are
        // spawned in all, and six may be there.
        for (var visit = 0; visit < 2; visit++, Restart())
        {
            for (var post = 0; post < 30; post++)
            {
                Game.Find<Zorvi1LetterSpawner>("Letter slots").Spawn();
                Game.Run(0.2f);
            }
        }

        Game.LookAt("Letter slots");
        Game.KeepPicture("letters.png");
        Assert.Equal(6, Game.Find("Letter slots").GetAllBelow<Draggable>().Count);
    }

    [Fact]
    public void The_billboard_shows_one_picture_and_goes_on_after_a_restart()
    {
        Start("square");
        int Shown() => Game.Find<Zorvi1Bilboard>("Billboard").theAds.Count(static ad => ad!.IsActiveAndEnabled);
        Press("Billboard");
        Game.Run(9);
        Restart();
        Assert.Equal(1, Shown());
        Press("Billboard");
        Assert.Equal(0, Shown());
    }

    [Fact]
    public void Tortoise_and_ladybirds_find_back_to_their_ground_and_stay_there()
    {
        Start("garden");
        Press("mowing-tortoise");
        // Puts one ladybird off its patch before the restart, so it has a way back to find.
        Ladybirds[0].Position += new Vector3(4, 0);
        Restart();
        Game.Run(300);

        Transform[] all = [Game.Find("mowing-tortoise"), .. Ladybirds];
        var before = all.Select(static one => one.Position).ToList();
        Game.Run(4);
        Assert.All(all, (one, i) => Assert.NotEqual(before[i], one.Position));
        // The tortoise comes first in the list and belongs on the lawn; the others belong on the
        // leaves.
        Assert.All(all, (one, i) => Assert.True(Game.Find<Collider2D>(i == 0 ? "Mown lawn" : Leaves).Contains(one.Position)));
    }

    [Fact]
    public void Ladybirds_flee_a_finger_and_come_to_a_strawberry()
    {
        Start("garden");
        Game.LookAt(Leaves);

        // Wherever chance has led them: this one has room to flee, and no other is under the finger.
        foreach (var one in Ladybirds) one.LocalPosition = new Vector3(one.Name == "3" ? 0.5f : -1.2f, 0);
        var before = Game.Find(Leaves + "/3").Position.x;
        // The finger comes down 0.2 to its right, so it has to flee to the left.
        Game.Play($"0 down {Game.At(Leaves + "/3", right: 0.2f)}\n0.25 up");
        Game.Run(0.45f);
        Assert.True(Game.Find(Leaves + "/3").Position.x < before - 0.45f);

        Hold("garden strawberry", "ladybird-patch", seconds: 6);
        var bait = Game.Find("garden strawberry").Position;
        // The cast drops the depth, leaving only the distance on the screen's plane.
        Assert.All(Ladybirds, one => Assert.InRange(((Vector2)(one.Position - bait)).Length, 0, 0.4f));

        LetGo();
        Assert.True(Game.Find<SortingGroup>("ladybird-patch/Bait").SortingOrder > Picture(Leaves).SortingOrder, "it lies on the leaves");
        Game.KeepPicture("ladybirds.png");
    }

    [Theory]
    [InlineData(30)]
    [InlineData(4)]
    public void The_view_comes_down_from_the_stars_on_the_first_visit_only(int rate)
    {
        // At 4 frames a second the steps are long, and the descent must still end in the right
        // place.
        Rate = rate;
        Start("street");
        Assert.True(HighestViewInTower() > 16);
        // Sets two targets at once: sideways the start of the view, in height the camera's
        // orthographic size.
        Assert.Equal(0, (new Vector2(Rooms.StartOfView, Camera.Main!.OrthographicSize) - (Vector2)Camera.Main.Transform.Position).Length, 0.01f);
        Assert.False(Rooms.CurrentRoom!.disableSlide);
        // Opens the street again, yet the visit to the tower still counts as the second.
        Start("street");
        Assert.True(HighestViewInTower() < 4);
    }

    [Fact]
    public void Darts_stick_and_the_blind_comes_down()
    {
        Start("tower");
        Put("mint dart", "felt-target/Hits");
        foreach (var (dart, side) in new[] { ("pink dart", -1), ("lilac dart", 1) })
        {
            // The finger rests from 0.2 to 0.3, then flings the dart 2 units inwards and 3.2 up in
            // a tenth of a second. The side mirrors the throw.
            Game.Play($"0 down {Game.At(dart)}\n0.2 move {Game.At("felt-target", side * 3.3f, -4.4f)}\n0.3 move {Game.At("felt-target", side * 3.3f, -4.4f)}\n0.4 move {Game.At("felt-target", side * 1.3f, -1.2f)}\n0.4 up");
            Game.Run(2);
        }

        Game.LookAt("Roller blind");
        Game.Drag("Roller blind/Ring", right: 0, up: -1.2f);
        Restart();
        // One socket holds all three darts, the placed one and both thrown ones, also after the
        // restart.
        Assert.Equal(3, Game.Find<Socket>("felt-target/Hits").Count);
        Assert.Equal("roller-blind-h3", Picture("Roller blind/Cloth").Sprite!.Name);
    }

    /// <summary>
    /// Enters the tower and looks at the camera after each frame for eight seconds, because the
    /// peak is passed on the way and cannot be read at the end.
    /// </summary>
    private float HighestViewInTower()
    {
        Rooms.GoToRoom("tower");
        var highest = 0f;
        for (var time = 0f; time < 8; time += Game.Frame)
        {
            Game.Run(Game.Frame);
            highest = MathF.Max(highest, Camera.Main!.Transform.Position.y);
        }

        return highest;
    }
}
