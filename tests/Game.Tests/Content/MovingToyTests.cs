/*
 * Plays scenes with toys that move and checks where they come to rest, whom they carry and what
 * survives a restart. A test sets its scene up with Start, Put, Bring or Hold, then sends finger
 * scripts and lets game time pass, because nothing moves or falls until frames have run. A script
 * line holds a time, an action, a place and an optional finger number; a finger that is not lifted
 * keeps its hold into the next step. Where saving matters, Restart stands between the action and
 * the check, and things are looked up again by name afterwards. The helpers at the end hold the
 * openings and measurements that several tests share.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>What rolls, flies, trails, swims and slides.</summary>
public sealed class MovingToyTests() : RoomPlay("garden")
{
    private const string Nozzle = "garden-tap/Nozzle";
    private const string Head = "hugo/Body/Head/Touch";

    /// <summary>
    /// The sign of way mirrors the whole run, so one expected range serves both directions: a board
    /// that rolls left from -32 to -44 is measured as 44, 12 units from where it was set.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(1, 0)]
    [InlineData(1, 2.5f)]
    public void A_board_with_its_rider_stops_within_reach_whether_it_was_set_down_or_dropped(int way, float height)
    {
        GetOnTheBoard();
        Game.Find("skateboard").Position = new Vector3(32 * way, 1.2f);

        Push(way, height);
        // Four seconds let the board drop, if it was held high, and roll out before it is
        // measured.
        Game.Run(4);

        Assert.InRange(Game.Find("skateboard").Position.x * way, 43.5f, 44.3f);
        Assert.Equal("noa", Holds("skateboard/Deck"));
    }

    [Fact]
    public void Whoever_was_saved_rolling_to_the_right_gets_off_as_he_got_on()
    {
        // Pushing right and saving while the board still rolls leaves the turned board and its
        // seated rider to be restored together.
        GetOnTheBoard();
        Push(1, 0);
        Game.KeepPicture("skateboard.png");
        Restart();

        var place = Game.Find("skateboard").Position;
        Game.Run(0.5f);
        // The place is read right after loading and compared half a second later, so a board that
        // went on rolling would fail. The rider's Limbs are off as long as she sits.
        Assert.Equal((place, "noa", false), (Game.Find("skateboard").Position, Holds("skateboard/Deck"), Game.Find<Limbs>("noa/Body").Enabled));

        Game.LookAt("noa");
        Game.Drag("noa/Body/Head/Touch", 3, 0.5f);
        // World scale includes the scales of the parents, so a mirroring taken over from the board
        // would show here as something other than one.
        Assert.Equal((Vector3.One, true), (Game.Find("noa").WorldScale, Game.Find<Limbs>("noa/Body").Enabled));

        Game.Tap("skateboard");
        Assert.Equal(1, Game.Find("skateboard/Deck").LocalScale.x);
    }

    [Fact]
    public void Whoever_is_let_go_before_a_board_stands_there()
    {
        GetOnTheBoard();
        // The finger lets go 0.8 below the deck, which must not count as sitting down: the deck
        // stays empty and she stands within 0.2 of the board's middle.
        Game.Carry("noa", "skateboard/Deck", up: -0.8f);
        Assert.Equal("nothing", Holds("skateboard/Deck"));
        Assert.Equal(Game.Find("skateboard").Position.x, Game.Find("noa").Position.x, 0.2f);
    }

    /// <summary>
    /// From 0.3 the board is practically set down, from 1.5 it has to fall onto the seat; the wait
    /// of 1.5 seconds covers the longer drop.
    /// </summary>
    [Theory]
    [InlineData(0.3f)]
    [InlineData(1.5f)]
    public void A_board_stays_on_a_stool_whether_it_was_set_down_or_dropped(float height)
    {
        var board = Bring("skateboard", x: 6);
        Game.Carry(board, "dusty-flower/Seat", up: height, wait: 1.5f);

        Assert.Equal("Seat", Game.Find(board).Parent?.Name);
        Assert.Equal(0, Game.Find(board).LocalPosition.x, 0.1f);
    }

    [Fact]
    public void A_board_takes_its_rider_through_a_door()
    {
        GetOnTheBoard();
        Push(1, 0);
        Game.LookAt("skateboard");
        // There is no up line, so the finger still holds the board by one end when the door is
        // passed.
        Game.Play($"0 down {Game.At("skateboard", -0.8f)}\n0.1 move {Game.At("skateboard", -0.8f, 0.5f)}");
        GoThrough("door-to-living");
        Assert.Equal(("living", "noa"), (Rooms.CurrentRoom!.Name, Holds("skateboard/Deck")));

        Game.Run(3);
        // Getting off in the new room must leave her at full size, whatever scale she had on the
        // board.
        Game.Find<SocketHandlerBase>("noa").DiscardFromCurrentSocket(drop: true);
        Game.Run(1);
        Assert.Equal(Vector3.One, Game.Find("noa").WorldScale);
    }

    /// <summary>
    /// With 0 the game closes right after the finger lifts, with 0.4 while the board has had some
    /// time to fall.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.4f)]
    public void A_board_that_falls_when_the_game_is_closed_does_not_stay_on_a_toy_behind_it(float seconds)
    {
        Start("park");
        var toy = Bring("loving-teddy", x: -20);
        Game.Find(toy).Position = new Vector3(-20, 2);
        Game.Find<Draggable>(toy).SettleDown();
        Hold("skateboard", toy);
        // The script needs no down line, since Hold has already put a finger on the board. It
        // lifts the board to a height of 5, above the toy at 2, and lets go at 0.45.
        Game.Play($"0 move {Game.At(new Vector2(-20, 5))}\n0.4 move {Game.At(new Vector2(-20, 5))}\n0.45 up");
        Game.Run(seconds);
        Restart();
        Game.Run(1);
        // 0.35 is the height at which the board rests on the ground; on top of the toy it would be
        // higher.
        Assert.Equal(0.35f, Game.Find("skateboard").Position.y, 0.01f);
    }

    /// <summary>She hangs from a finger, with her hands at the height of the floor's edge.</summary>
    [Fact]
    public void A_board_that_is_pushed_out_of_a_low_hand_lands_on_the_floor()
    {
        Start("street");
        Put("skateboard", "noa/Body/Torso/Arm Left/Hand Left Socket");
        var toy = Bring("loving-teddy", Game.Find("noa").Position.x - 3);
        Game.LookAt("noa");
        var head = Game.Find("noa/Body/Head/Touch").Position;
        // Lowering the head by her own height plus 0.7 puts her origin at -0.7 wherever she
        // started: from 1.2 she goes down by 1.9.
        var low = Game.At(head - new Vector3(0, Game.Find("noa").Position.y + 0.7f));
        Game.Play($"0 down {Game.At(head)}\n0.4 move {low}\n0.8 move {low}");
        // The hand already holds the board, so giving it the toy pushes the board out at this low
        // place.
        Game.Find<Socket>("noa/Body/Torso/Arm Left/Hand Left Socket").HoldMe(Game.Find(toy).GameObject);
        Game.Run(1);
        Assert.Equal("floor", Game.Find("skateboard").Parent?.Name);
    }

    [Theory]
    [InlineData("pulled away")]
    [InlineData("no distance")]
    [InlineData("server switched off")]
    [InlineData("partner switched off")]
    [InlineData("quit")]
    public void A_rally_goes_on_until_something_ends_it_and_the_ball_can_be_served_again(string end)
    {
        // The players hold their rackets in opposite hands, lina as server with the red one and
        // hugo as partner with the blue one.
        Put("red racket", "lina/Body/Torso/Arm Right/Hand Right Socket");
        Put("blue racket", "hugo/Body/Torso/Arm Left/Hand Left Socket");
        Serve();
        Game.KeepPicture("rally.png");
        Game.Run(end == "pulled away" ? 60 : 2);
        // The ball's collider is off while it is in play, so this shows that the rally is still
        // going, after a whole minute in the case where a player is pulled away.
        Assert.False(Game.Find<Draggable>("shuttlecock").draggableCollider!.Enabled);

        // Only a case that starts with "server" picks lina; the other four pick hugo. He is looked
        // up before a possible restart, so after "quit" the variable still refers to the closed
        // game.
        var player = Game.Find(end.StartsWith("server") ? "lina" : "hugo").GameObject;
        if (end == "quit") Restart();
        else if (end == "no distance") PlayOnOneSpot();
        else if (end == "pulled away") Game.Play($"0 down {Game.At(Head)}\n3 move {Game.At(Head, -1.5f)}\n3.2 up");
        else player.SetActive(false);

        // Four seconds let the ball come down on the lawn. The player is then switched on again,
        // because the second serve needs both of them.
        Game.Run(4);
        if (player != null) player.SetActive(true);
        Assert.Equal("Lawn", Game.Find("shuttlecock").Parent?.Name);
        Serve();
    }

    [Fact]
    public void The_hose_waters_the_bed_while_its_jet_comes_down_there()
    {
        var plant = Game.Find("flower-bed/3/Look/Plant");
        Game.LookAt(Nozzle);
        Game.Play($"0 down {Game.At(Nozzle)}\n0.1 move {Game.At(Nozzle, 0.3f)}");
        Game.Run(0.4f);
        // A rotation other than the identity means that the plant is bending under the water.
        Assert.NotEqual(Quaternion.Identity, plant.LocalRotation);
    }

    [Fact]
    public void The_hose_reaches_no_further_than_it_is_long_and_hangs_calmly_after_a_restart()
    {
        Game.LookAt(Nozzle);
        // The finger goes 6 to the left and 1 up, about 6.1 away, yet the nozzle has to stay about
        // 4 from the hose's start. Finger 9 was never pressed, so its line merely prolongs the
        // script to 1.5 seconds.
        Game.Play($"0 down {Game.At(Nozzle)}\n0.6 move {Game.At(Nozzle, -6, 1)}\n1.5 move 0 0 9");
        Game.KeepPicture("hose.png");
        Assert.True(IsShown(Nozzle + "/Water"));
        Assert.InRange((Game.Find(Nozzle).Position - Game.Find("garden-tap/Hose").Position).Length, 3.9f, 4.1f);
        // The nozzle is still in the hand when the game closes, and has to be back on its hook
        // afterwards with the water off.
        Restart();

        Game.LookAt(Nozzle);
        Game.Run(5);
        Game.KeepPicture("hose-hanging.png");
        Assert.False(IsShown(Nozzle + "/Water"));
        Assert.True(IsOnItsHook());
        // A sleeping body is one the physics has stopped moving, so this fails if a link still
        // trembles after five seconds.
        Assert.All(Game.Find("garden-tap/Hose").GetAllBelow<Rigidbody2D>(), static link => Assert.True(link.IsSleeping));

        Game.Drag(Nozzle, -3, 0.5f);
        Game.Run(1);
        Game.KeepPicture("hose-lying.png");
        Assert.InRange(Game.Find(Nozzle).Position.y, 1.75f, 1.95f);

        // Let go 0.2 beside the hook, the nozzle has to snap onto it, since IsOnItsHook allows
        // only a thousandth.
        Game.Carry(Nozzle, "garden-tap/Hook", right: -0.2f);
        Assert.True(IsOnItsHook());
    }

    [Fact]
    public void A_skipping_rope_that_was_saved_in_the_air_comes_down_whole()
    {
        const string handle = "skipping-rope/Right handle";
        Game.LookAt(handle);
        // The handle is left hanging from the finger, so the game is saved with the rope in the
        // air.
        Game.Play($"0 down {Game.At(handle)}\n0.5 move {Game.At(handle, -1, 2.5f)}\n1.2 move 0 0 9");
        Game.KeepPicture("rope.png");
        Assert.True(Game.Find(handle).Position.y > 2);
        Restart();
        Game.Run(5);

        Assert.InRange(Game.Find(handle).Position.y, 0.4f, 0.6f);
        Assert.InRange(Game.Find(handle).Position.x - Game.Find("skipping-rope").Position.x, -3, 3);
        Assert.All(Game.Find("skipping-rope").GetAllBelow<Rigidbody2D>(), static link => Assert.True(link.IsSleeping));
        // Counts the drawn lines below the rope, so a piece lost or built twice while loading
        // would show.
        Assert.Equal(13, Game.Find("skipping-rope").GetAllBelow<LineRenderer>().Count);
    }

    [Fact]
    public void A_hose_has_at_least_one_link()
    {
        var tap = Platform.Object.Copy(Game.Find("garden-tap").GameObject, Rooms.CurrentRoom!.SaveScene!);
        var hose = tap.Transform.GetBelow<Hose>()!;
        var copied = hose.Transform.ChildCount;
        // Set before a frame has run on the copy. Although zero links are asked for, the hose must
        // gain exactly one child over what was copied.
        hose.Courners = 0;

        Game.Run(1);
        Assert.Equal(copied + 1, hose.Transform.ChildCount);
    }

    [Fact]
    public void Two_fingers_cannot_tear_the_rope_and_a_pause_takes_it_from_both()
    {
        var (left, right) = ("skipping-rope/Left handle", "skipping-rope/Right handle");
        Game.LookAt("skipping-rope");
        // Finger 0 pulls the left handle 3 to the left and finger 1 the right handle 3 to the
        // right, which asks for 6 units more than at the start. The handles must still end up at
        // most 3.5 apart.
        Game.Play($"0 down {Game.At(left)} 0\n0 down {Game.At(right)} 1\n0.5 move {Game.At(left, -3, 3)} 0\n0.5 move {Game.At(right, 3, 3)} 1\n1.2 move 0 0 9");
        Assert.True(Game.Find(left).Position.y > 2 && Game.Find(right).Position.y > 2);
        Assert.InRange((Game.Find(left).Position - Game.Find(right).Position).Length, 2, 3.5f);

        // After the pause and the lifted fingers, 3.6 seconds remain for both handles to fall to
        // the ground.
        Game.Play("0 pause\n0.2 resume\n0.4 up 0\n0.4 up 1\n4 move 0 0 9");
        Assert.All([left, right], handle => Assert.InRange(Game.Find(handle).Position.y, 0.4f, 0.6f));
    }

    [Fact]
    public void Something_to_tap_under_the_robot_shields_the_litter()
    {
        Start("living");
        // The shield gets the layer of the crumbs so that the robot's search can meet it, and
        // starting the robot with the shield as target spares the test a drive.
        var (robot, shield) = (Game.Find<VacumCleaner>("robot-cleaner"), new GameObject("Shield", Rooms.CurrentRoom!.SaveScene!) { Layer = Game.Find("crumbs").GameObject.Layer });
        (robot.target, robot.started) = (shield.Transform, true);
        shield.Transform.Position = new Vector3(0, 1);
        shield.Add<BoxCollider2D>().IsTrigger = true;
        shield.Add<Clickable>();
        Game.Run(0.1f);

        // Of things at one place, the robot meets the older first.
        var litter = Bring("litter");
        Assert.True(IsLeft());

        // With the shield's collider off, the same piece of litter is the first thing met and is
        // taken.
        shield.Get<BoxCollider2D>()!.Enabled = false;
        Assert.False(IsLeft());

        // Asking has an effect: it makes the robot suck once and gives it a second to finish, so
        // the two calls are two attempts on the same litter.
        bool IsLeft()
        {
            Game.Run(0.1f);
            robot.UpdateSucc();
            Game.Run(1);
            return IsShown(litter);
        }
    }

    [Fact]
    public void A_pace_of_nothing_takes_a_point_a_frame_and_a_slowing_time_of_nothing_ends_at_once()
    {
        Start("living");
        var (fish, frames) = (Game.Find<SmoothTransformMovement>("aquarium/Puffer"), 0);
        var hasEnded = false;
        fish.OnMovementEnded += () => hasEnded = true;
        fish.durationMultiplier = 0;

        fish.SpeedUpMovement(0);
        // The cap of 200 turns a movement that never ends into a failed range instead of a test
        // that hangs.
        for (; !hasEnded && frames < 200; frames++) Game.Stage.RunFrame(Game.Frame);
        Assert.InRange(frames, 74, 75);
    }

    [Fact]
    public void The_robot_runs_on_at_the_next_visit_and_takes_litter_but_no_toy()
    {
        string[] litter = ["crumbs", "fluff", "scrap of paper"];
        Start("living");
        // The doll lies exactly on a piece of litter, so the robot has to tell the two apart at
        // one spot.
        Game.Find("nesting-doll").Position = Game.Find("fluff").Position;
        Press("robot-cleaner");
        Game.KeepPicture("robot.png");
        Game.GoTo("closet");
        Game.GoTo("living");
        Game.Run(20);

        Assert.DoesNotContain(litter, IsShown);
        Assert.True(IsShown("nesting-doll"));

        Game.Find<VacumCleaner>("robot-cleaner").SetStarted(false);
        // Once the robot is switched off, 41 seconds are enough for the three pieces to be back.
        Game.Run(41);
        Assert.All(litter, piece => Assert.True(IsShown(piece)));
    }

    /// <summary>
    /// Without a table the crumbs stay on the floor and must be gone; on the table they must
    /// remain. The first case proves that the robot would have taken them.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("Side table/Top")]
    public void The_robot_leaves_alone_what_lies_on_a_table(string? table)
    {
        Start("living");
        Game.Find("toy-camera").GameObject.SetActive(false); // stands there
        if (table is not null) Put("crumbs", table);
        var robot = Game.Find<VacumCleaner>("robot-cleaner");
        (robot.target, robot.started) = (Game.Find("crumbs"), true);
        robot.UpdateSucc();
        Game.Run(1);
        Assert.Equal(table is not null, IsShown("crumbs"));
    }

    [Fact]
    public void A_rider_starts_the_robot_and_stops_it_by_getting_off_also_after_a_restart()
    {
        Start("living");
        // Rosa first leaves the place she starts in and stands 2 to the left of the robot, so that
        // it is her sitting down that starts it.
        Game.Find("rosa").Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        Game.Find("rosa").Position = Game.Find("robot-cleaner").Position + new Vector3(-2, 0);
        Put("rosa", "robot-cleaner/Place to sit");
        Assert.True(Game.Find<VacumCleaner>("robot-cleaner").started);
        Restart();

        // She is looked up again, because the restart has built the room anew with her on the
        // seat.
        Game.Find("rosa").Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        Assert.False(IsShown("robot-cleaner/Body/Awake"));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void A_tapped_fish_darts_off_slows_down_and_stays_behind_the_glass(int rate)
    {
        Rate = rate;
        Start("living");
        var (fish, water) = (Game.Find("aquarium/Puffer"), Picture("aquarium/aquarium-water").WorldBounds);

        fish.Get<Clickable>()!.PointerDown(fish.Position, 0, 0);
        // At least 0.8 in 0.3 seconds is more than 2.6 a second, while the last check expects
        // about 0.5 a second. The call between them only lets the fish slow down.
        Assert.InRange(Swum(0.3f), 0.8f, 2);
        Swum(3);
        Assert.InRange(Swum(4), 1.9f, 2.05f);

        // Adds up the way frame by frame, so turns count in full, and checks in each frame that
        // the fish is in the water. The same lengths must come out at both frame rates.
        float Swum(float seconds)
        {
            var way = 0f;
            for (var last = fish.Position; seconds > 0; seconds -= Game.Frame, last = fish.Position)
            {
                Game.Stage.RunFrame(Game.Frame);
                way += (fish.Position - last).Length;
                Assert.True(water.Contains(fish.Position));
            }

            return way;
        }
    }

    [Fact]
    public void A_magnet_stays_on_the_door_and_keeps_its_place_while_that_is_open()
    {
        const string magnet = "fridge/Fridge/Door/magnet-heart";
        Start("kitchen");
        Game.LookAt(magnet);
        var start = Game.Find(magnet).Position;
        // The finger presses beside the magnet's middle; the magnet must not jump to the finger.
        Game.Tap(magnet, 0.15f, 0.1f);
        Assert.Equal(0, (Game.Find(magnet).Position - start).Length, 0.001f);

        Game.Drag(magnet, 4, 0.3f);
        var place = Game.Find(magnet).Position;
        // A drag of 4 would carry the magnet past the door, so it has to stop at the door's right
        // edge.
        Assert.Equal(Game.Find("fridge/Fridge/Door/Upper right").Position.x, place.x, 0.001f);
        Game.KeepPicture("magnets.png");

        Game.Tap("fridge/Fridge", right: -0.4f);
        Assert.False(IsShown(magnet));
        // The game is saved with the door open and the magnet hidden. Only after the door is shut
        // again can its place be compared.
        Restart();
        Press("fridge/Fridge/fridge-door-open");

        Assert.True(IsShown(magnet));
        Assert.Equal(0, (Game.Find(magnet).Position - place).Length, 0.001f);
    }

    private void GetOnTheBoard()
    {
        Start("street");
        Put("noa", "skateboard/Deck");
    }

    /// <summary>
    /// The finger grabs the board 0.8 right of its middle and moves by way, which is distance and
    /// direction in one: for -1 it goes from 0.8 to -0.2. A height above zero lifts the board, so
    /// that it drops when the finger leaves.
    /// </summary>
    private void Push(int way, float height)
    {
        Game.LookAt("skateboard");
        Game.Play($"0 down {Game.At("skateboard", 0.8f)}\n0.3 move {Game.At("skateboard", 0.8f + way, height)}\n0.6 up\n1 move 0 0 9");
    }

    /// <summary>
    /// Needs the red racket in a player's hand. The ball's collider going off is the sign that the
    /// serve was taken up.
    /// </summary>
    private void Serve()
    {
        Put("shuttlecock", "red racket/Strings");
        Assert.False(Game.Find<Draggable>("shuttlecock").draggableCollider!.Enabled);
    }

    /// <summary>The next flight is from one point to the very same.</summary>
    private void PlayOnOneSpot()
    {
        var (red, blue) = (Game.Find<GameWithRacket>("red racket"), Game.Find<GameWithRacket>("blue racket"));
        var own = blue.ballSocket;
        // With both rackets sharing one ball socket, a flight starts where it ends. The blue
        // racket's own socket is put back after two seconds, so that the next serve has two ends
        // again.
        blue.ballSocket = red.ballSocket;
        Game.Run(2);
        blue.ballSocket = own;
    }

    private bool IsOnItsHook() => (Game.Find(Nozzle).Position - Game.Find("garden-tap/Hook").Position).Length < 0.001f;
}
