/*
 * Plays small scenes through a scripted finger and checks the frames in between as well as the
 * end. Script lines give a time in seconds, an action, a place on the screen and sometimes a
 * finger's number. Some tests hang a local Look on Game.Ran, which asserts after a frame has run
 * and keeps the last value for the next comparison. Others make a MotionWatch, which records what
 * is drawn from then on, and afterwards search its lines for a name. The order counts: set Rate,
 * go to the room and let things settle, begin to look, play, and stop looking before the scene
 * changes again.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;
using SkiaSharp;

namespace Game.Tests.Content;

/// <summary>What moves does so as a child expects, in each single frame.</summary>
public sealed class MotionTests() : RoomPlay("kitchen")
{
    /// <summary>Whoever lets a ball go there finds no basin and no board below.</summary>
    private static readonly Vector2 s_aboveCooker = new(-5.4f, 3.6f);

    [Theory]
    [InlineData("street", "capsule-machine", 2)]
    [InlineData("living", "fireplace", 0.8f)]
    [InlineData("park", "Tree", 4)]
    public void Sparkles_and_fluff_fly_in_front_of_what_releases_them_and_behind_what_is_nearer(string room, string thing, float up)
    {
        Game.GoTo(room);
        var place = (Vector2)Game.Find(thing).Position + new Vector2(0, up);
        // The apple stands at the same x as the burst, so there is something nearer to compare
        // with.
        var nearer = Bring("apple", place.x);
        Game.LookAt(place);
        Game.Play($"0 down {Game.At(place)}\n0.1 up");
        var all = StageRenderer.ListAll();
        // The list is in drawing order, so a higher index lies further in front. A system that
        // destroys itself when it stops is taken for the burst. Without one the index is -1, which
        // is never greater than a last index, so the next check fails.
        var burst = all.FindIndex(static one => one is ParticleRenderer && one.Get<ParticleSystem>() is { StopAction: ParticleStopAction.Destroy });
        Assert.True(burst > all.FindLastIndex(one => one.Transform.IsChildOf(Game.Find(thing))));
        Assert.True(burst < all.FindIndex(one => one.Transform.IsChildOf(Game.Find(nearer))));
    }

    /// <summary>At any number of frames a second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void A_ball_hops_lower_each_time_rolls_a_little_way_and_rests(int rate)
    {
        Rate = rate;
        var ball = Game.Find<Draggable>("football");
        Hold("football", "football", up: 0.1f);
        // The finger stays on one spot until 0.3 s, so the ball is let go from a hand at rest and
        // not thrown.
        Game.Play($"0 move {Game.At(s_aboveCooker)}\n0.3 move {Game.At(s_aboveCooker)}\n0.4 up");
        var (hops, wasRising, last) = (new List<float>(), false, ball.Transform.Position);
        for (var time = 0f; time < 4; time += Game.Frame)
        {
            Game.Run(Game.Frame);
            var place = ball.Transform.Position;
            // A frame at the same height changes neither wasRising nor last. With heights 1.0,
            // 1.2, 1.2, 1.1 the second 1.2 is passed over, and the top is still found at 1.1.
            if (place.y == last.y) continue;

            // The top of a hop is the last height before the first fall after a rise. The drop
            // from the hand does not count, as wasRising starts as false.
            if (wasRising && place.y < last.y) hops.Add(last.y);
            (wasRising, last) = (place.y > last.y, place);
        }

        Assert.InRange(hops.Count, 2, 4);
        // Sorting from high to low must change nothing, so no hop is higher than the one before
        // it.
        Assert.Equal(hops.OrderDescending(), hops);
        Assert.Equal(BodyType.Kinematic, ball.draggableRigidbody2D!.Type);
        // The resting place is noted before the restart, and the ball is then looked up again by
        // name to compare with what was saved.
        last = ball.Transform.Position;
        Restart();
        Game.Run(2);
        Assert.InRange((Game.Find("football").Position - last).Length, 0, 0.02f);
    }

    [Fact]
    public void A_ball_that_rolls_towards_the_end_of_a_room_stays_whole()
    {
        Game.GoTo("street");
        var (ball, end) = (Game.Find<Draggable>("hoop-ball"), Rooms.CurrentRoom!.LeftLimit);
        // The throws start at 0.6, 0.8, 1.0 and 1.2 units from the left limit, so the ball reaches
        // the end at different points of its hops and its roll.
        for (var place = end + 0.6f; place < end + 1.4f; place += 0.2f)
        {
            Game.LookAt("hoop-ball");
            // There is no "up" here: the finger keeps the ball while the view moves, and the next
            // script goes on with a move. The view has to be set before Game.At works out a place
            // on the screen.
            Game.Play($"0 down {Game.At("hoop-ball")}\n0.1 move {Game.At("hoop-ball", 0.1f, 0.3f)}");
            Game.LookAt(new Vector2(place, 3));
            // From 0.3 s to 0.5 s the hand goes 0.3 units to the left, about 1.5 units a second,
            // and lets go soon after, which sends the ball towards the end.
            Game.Play($"0 move {Game.At(new Vector2(place + 0.3f, 2.6f))}\n0.3 move {Game.At(new Vector2(place + 0.3f, 2.6f))}\n0.5 move {Game.At(new Vector2(place, 2.6f))}\n0.55 up");
            Game.Run(4);
            // The left rim of the ball may pass the limit by no more than 0.01.
            Assert.InRange(ball.draggableCollider!.WorldBounds.Min.x, end - 0.01f, end + 2);
        }
    }

    [Fact]
    public void Saved_in_the_middle_of_a_hop_or_a_roll_a_ball_lies_on_the_ground()
    {
        foreach (var seconds in (float[])[0.6f, 1, 1.6f, 2])
        {
            // Read again in each round, since the ball now lies where the round before left it.
            var floor = Game.Find("football").Position.y;
            Hold("football", "football", up: 0.1f);
            Game.Play($"0 move {Game.At(s_aboveCooker)}\n0.4 up");
            Game.Run(seconds);
            // Ends the game so many seconds after the ball was let go. The four times are spread
            // over its hops and its roll.
            Restart();
            Game.Run(3);
            var ball = Game.Find<Draggable>("football");
            Assert.Equal(BodyType.Kinematic, ball.draggableRigidbody2D!.Type);
            Assert.InRange(ball.Transform.Position.y, 0.3f, floor + 0.5f);
        }
    }

    /// <summary>On somebody with hair that a hat flattens.</summary>
    [Fact]
    public void There_is_one_hat_in_each_frame_and_the_hair_below_it_stays_flat()
    {
        Game.GoTo("closet");
        const string Head = "otto/Body/Head/Hat Socket";
        // Takes off whatever is worn, as a hat already there would disturb the count of hats.
        Game.Find<Framework.Core.Sockets.Socket>(Head).TryToRemoveAll(drop: true, supressErrors: true);
        Game.Run(1);
        var hair = Game.Find("otto/Body/Head").GetBelow<CharacterHair>()!;
        Hold("party-hat", Head);
        Game.Play($"0 move {Game.At(Head, 0.4f, 0.2f)}");
        Game.Run(0.3f);
        // Looking begins with the hat still held over the head, so the frames in which it passes
        // from hand to head are among those checked.
        Game.Ran += Look;
        Game.Play("0 up");
        Game.Run(0.5f);
        // Has to stop here, because the hair rises again in the next steps and Look would fail.
        Game.Ran -= Look;
        Assert.Equal("party-hat", Holds(Head));

        // Nor is anybody left with flat hair when the game ends with a hat over the head.
        Hold("party-hat", "otto/Body/Head", up: 0.2f);
        MoveTo("hat-rack");
        LetGo();
        // Carried away and let go elsewhere, the hat must give the hair its usual picture back
        // without a restart.
        Assert.Same(hair.normalSprite, hair.front!.Sprite);
        Hold("party-hat", Head);
        Restart();
        // The hair is looked up again, since the one found earlier belongs to the game before the
        // restart.
        hair = Game.Find("otto/Body/Head").GetBelow<CharacterHair>()!;
        Assert.Equal("nothing", Holds(Head));
        Assert.Same(hair.normalSprite, hair.front!.Sprite);

        void Look()
        {
            Assert.Same(hair.safeSprite, hair.front!.Sprite);
            // Fails with two hats as well as with none, so the hat in the hand and the one on the
            // head must change over within one frame.
            Assert.Single(StageRenderer.ListAll(), static one => one is SpriteRenderer { Sprite.Name: "wear-party-hat" });
        }
    }

    [Fact]
    public void A_hat_that_comes_to_a_sleeper_over_the_blanket_is_whole_in_each_frame()
    {
        Rate = 60;
        Game.GoTo("bedroom");
        const string Head = "nana/Body/Head/Hat Socket";
        // The sleeper is put to bed first, so that the blanket lies over her when the hat arrives.
        Game.Find<Framework.Core.Sockets.Socket>("bed/Inside").TryToReceive(Game.Find("nana"));
        var hat = Bring("party-hat", -11);
        var blanket = Picture("bed/Raised blanket");
        Game.LookAt(Head);
        Game.Ran += Look;
        Game.Play($"0 down {Game.At(hat)}\n0.2 move {Game.At(Head, 1.8f, 0.1f)}\n0.5 move {Game.At(Head, 0.2f, 0.1f)}\n0.8 up");
        Game.Ran -= Look;
        Assert.Equal(hat, Holds(Head));

        // Nor does it stay there when the game ends on its way.
        Game.Find<Framework.Core.Sockets.Socket>(Head).TryToRemoveAll(drop: true, supressErrors: true);
        Game.Run(1);
        Game.Find<Framework.Core.Sockets.Socket>(Head).TryToReceive(Game.Find(hat));
        Game.Run(Game.Frame);
        // After a single frame the hat is still on its way. This makes sure that the restart below
        // really interrupts it.
        Assert.True(Game.Find<SortingGroup>(hat).StandsAlone);
        Restart();
        Assert.False(Game.Find<SortingGroup>(hat).StandsAlone);
        Assert.Equal(SortingLayerExtensions.Interactive, Game.Find<SortingGroup>(hat).SortingLayer);

        void Look()
        {
            var all = StageRenderer.ListAll();
            var held = all.FindIndex(static one => one is SpriteRenderer { Sprite.Name: "wear-party-hat" });
            // The order matters where the two overlap, so other frames pass. A missing hat has
            // index -1, and reading the list there throws, so its absence cannot go unnoticed.
            if (all[held].WorldBounds.Overlaps(blanket.WorldBounds)) Assert.True(held > all.IndexOf(blanket));
        }
    }

    [Fact]
    public void A_hair_dryer_turns_over_to_a_head_and_back()
    {
        Rate = 60;
        Game.GoTo("salon");
        const string Head = "emil/Body/Head/Hat Socket";
        Game.LookAt(Head);
        var look = Game.Find("hair-dryer/Look");
        // M11 is the drawn width with its sign: about 1 as it lies, and below 0 when mirrored.
        var (width, leftmost) = (1f, 1f);
        Game.Play($"0 down {Game.At("hair-dryer")}\n0.4 move {Game.At(Head, 2.2f, 1)}");
        Game.Ran += Look;
        // Starts 2.2 units beside the head, comes close by 0.3 s, stays until 0.6 s and is back at
        // 0.9 s. The last 0.3 s leave it time to finish turning.
        Game.Play($"0 move {Game.At(Head, 2.2f, 1)}\n0.3 move {Game.At(Head, 0.4f, 0.5f)}\n0.6 move {Game.At(Head, 0.5f, 0.5f)}\n0.9 move {Game.At(Head, 2.2f, 1)}\n1.2 move {Game.At(Head, 2.2f, 1)}");
        Game.Ran -= Look;
        // Without this a dryer that never turns would pass, as its width would not change from
        // frame to frame either.
        Assert.True(leftmost < -0.5f);
        Assert.InRange(width, 1, 1.2f); // larger in a hand

        void Look()
        {
            var now = look.GetSeenPlace().M11;
            // A turn within one frame would go from about 1.1 to -1.1, a change of 2.2, far more
            // than the 0.8 allowed.
            Assert.Equal(width, now, 0.8f);
            (width, leftmost) = (now, MathF.Min(leftmost, now));
        }
    }

    [Theory]
    [InlineData("kitchen", "ada", "Right chair/Place to sit")]
    [InlineData("bedroom", "nana", "bed/Inside")]
    public void Whoever_is_picked_up_comes_to_the_finger_without_a_jump(string room, string who, string place)
    {
        Game.GoTo(room);
        Game.Find<Framework.Core.Sockets.Socket>(place).TryToReceive(Game.Find(who));
        // Sitting or lying down has to be over before the watch begins, or its movement would be
        // reported too.
        Game.Run(1);
        var head = who + "/Body/Head";
        Game.LookAt(head);
        using var watch = new MotionWatch(Game);
        Game.Play($"0 down {Game.At(head)}\n0.1 move {Game.At(head)}\n0.5 move {Game.At(head, 0.9f, 0.6f)}");
        // Makes sure that somebody was really lifted. Whoever stays seated does not jump either.
        Assert.Equal("nothing", Holds(place));
        Assert.DoesNotContain(watch.Describe(), line => line.Contains(head, StringComparison.Ordinal) && (line.Contains("jumps", StringComparison.Ordinal) || line.Contains("grows", StringComparison.Ordinal)));
    }

    /// <summary>At any number of frames a second.</summary>
    [Theory]
    [InlineData("kitchen", "sink/Lower drawer", "hedgehog", "counter-drawer")]
    [InlineData("kitchen", "umbrella", "umbrella")]
    [InlineData("bedroom", "school-bag", "school-bag")]
    [InlineData("street", "Parrot's window", "Friend")]
    [InlineData("living", "fireplace", "Blaze")]
    [InlineData("tower", "Treasure chest/Lid", "crown", "gem")]
    public void What_opens_comes_or_goes_at_a_tap_does_so_in_more_than_one_frame(string room, string thing, params string[] pictures)
    {
        foreach (var rate in (int[])[30, 60])
        {
            Rate = rate;
            // Starts the room anew for each rate, so the taps at 60 frames do not find what those
            // at 30 left behind.
            Start(room);
            Game.LookAt((Vector2)Game.Find(thing).Position);
            for (var taps = 0; taps < 2; taps++)
            {
                // A watch for each tap, ended with the round, keeps the frames of the two taps
                // apart.
                using var watch = new MotionWatch(Game);
                Game.Play($"0 down {Game.At(thing)}\n0.1 up");
                Game.Run(0.8f);
                // The words are looked for in the whole line, so they may match a part of the path
                // as well as the name of the sprite.
                Assert.DoesNotContain(watch.DescribeSwitches(), line => pictures.Any(picture => line.Contains(picture, StringComparison.Ordinal)));
            }
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void A_bin_swallows_things_little_by_little(int rate)
    {
        Rate = rate;
        Hold("football", "pedal-bin/Inside");
        using (var watch = new MotionWatch(Game))
        {
            Game.Play("0 up");
            Game.Run(0.25f);
            Assert.DoesNotContain(watch.Describe(), static line => line.Contains("football", StringComparison.Ordinal));
        }

        // It lies there small at once, for whoever saves or looks into it.
        var size = Game.Find("football").LocalScale;
        // LocalScale leaves out DrawnShift, through which the ball can still be drawn larger while
        // it shrinks.
        Assert.True(size.x < 1);
        Restart();
        // Being loaded inside the bin must not make the ball small a second time.
        Assert.Equal(size, Game.Find("football").LocalScale);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void What_is_fished_out_of_a_bin_comes_to_the_finger_without_a_jump(int rate)
    {
        Rate = rate;
        Start("bedroom");
        Put("loving-teddy", "bin/Inside");
        Game.LookAt("bin");
        Game.Run(0.5f);
        using var watch = new MotionWatch(Game);
        // The finger presses the handle and stays down until 0.6 s without an "up", so the teddy
        // is still in the hand when the next line asks.
        Game.Play($"0.1 down {Game.At("bin/Handle")}\n0.6 move {Game.At("bin/Handle")}");
        Assert.True(Game.Find<Draggable>("loving-teddy").IsInHand);
        Assert.DoesNotContain(watch.Describe(), static line => line.Contains("loving-teddy", StringComparison.Ordinal));
    }

    [Fact]
    public void What_goes_while_it_still_grows_shrinks_from_there()
    {
        var ball = Game.Find<Draggable>("football");
        ball.PopUp();
        Game.Run(0.06f);
        var size = ball.Transform.GetChild(0).DrawnShift!.Value.M11;
        // The ball must be caught halfway. At full size there would be nothing to carry over to
        // the trace.
        Assert.InRange(size, 0.1f, 0.9f);
        ball.DestroyMe(forever: true, scaleDown: false, deactivate: false);
        // No frame runs after DestroyMe, so the trace is seen at its very start, where it must
        // have the size the ball had just reached.
        Assert.All(Game.Find("Trace").GetAllBelow<SpriteRenderer>(), picture => Assert.Equal(size, picture.Transform.DrawnShift!.Value.M11));
    }

    /// <summary>Tapped twice in quick succession.</summary>
    [Theory]
    [InlineData("bedroom", "school-bag")]
    [InlineData("kitchen", "umbrella")]
    [InlineData("kitchen", "ada/Body/Head")]
    public void What_is_shut_while_it_still_opens_goes_back_from_there(string room, string thing)
    {
        Rate = 60;
        Start(room);
        Game.LookAt(thing);
        using var watch = new MotionWatch(Game);
        // The second tap comes 0.12 s after the first, from another finger, while the thing is
        // still opening.
        Game.Play($"0.1 down {Game.At(thing)} 1\n0.15 up 1\n0.22 down {Game.At(thing)} 2\n0.27 up 2");
        Game.Run(0.8f);
        // Compared with an empty list, so a failure shows the lines themselves.
        Assert.Equal([], watch.Describe().Where(line => line.Contains(thing, StringComparison.Ordinal)));
    }

    [Fact]
    public void Toast_rises_out_of_its_slot()
    {
        Rate = 60;
        Press("toaster");
        using var watch = new MotionWatch(Game);
        Game.Run(5);
        Assert.Equal("nothing", Holds("toaster/Slot"));
        Assert.DoesNotContain(watch.Describe(), static line => line.Contains("toast/Look jumps", StringComparison.Ordinal));
    }

    /// <summary>What is used up is gone at once. Only a trace of it shrinks, and no room is saved with one.</summary>
    [Fact]
    public void The_last_bite_shrinks_away()
    {
        // Begins before the sausage is held, so that the bites are among the recorded frames.
        using var watch = new MotionWatch(Game);
        Hold("sausage", "ada" + Mouth, 6);
        Assert.False(Game.Find("sausage").GameObject.IsActiveInHierarchy);
        // DescribeSwitches reports no vanishing when a new picture with the same sprite overlaps
        // the old one in that frame. The trace has to take over at once for this to hold.
        Assert.DoesNotContain(watch.DescribeSwitches(), static line => line.Contains("sausage", StringComparison.Ordinal) && line.Contains("vanishes", StringComparison.Ordinal));
        Assert.DoesNotContain(Rooms.CurrentRoom!.SaveScene!.GetAll<Transform>(includeInactive: true), static part => part.Name == "Trace");
    }

    [Fact]
    public void Whoever_has_a_tail_glides_into_the_hand()
    {
        Start("reef", game: "merfolk");
        var body = Game.Find("marina").GetChild(0);
        Game.LookAt("marina");
        var last = body.LocalPosition.y;
        // The body has to start well above its resting height, or there would be no glide to
        // measure.
        Assert.True(last > 0.4f);
        Game.Ran += Look;
        Game.Play($"0 down {Game.At("marina")}\n0.2 move {Game.At("marina", 0.4f)}\n1 move {Game.At("marina", 0.5f)}");
        Game.Ran -= Look;
        Assert.InRange(last, 0, 0.05f);

        void Look()
        {
            // In one frame the body may sink by 0.15 at most and rise by 0.05. From 0.4 down to
            // 0.05 it therefore needs at least three frames.
            Assert.InRange(last - body.LocalPosition.y, -0.05f, 0.15f);
            last = body.LocalPosition.y;
        }
    }

    /// <summary>The next tap after the one that closes it reaches the room, however soon.</summary>
    [Fact]
    public void A_pad_that_is_put_away_shrinks_and_is_in_nobodys_way()
    {
        Game.GoTo("park");
        var pad = Game.Find("Pad");
        var car = pad.Parent!;
        Game.LookAt(car.Position);
        // The tap on the car brings the pad. Finger 9 is never put down, so its move just lets
        // time pass until 0.6 s.
        Game.Play($"0 down {Game.At((Vector2)car.Position + new Vector2(0, 0.3f))}\n0.1 up\n0.6 move 0 0 9");
        Assert.True(pad.GameObject.IsActiveInHierarchy);
        // Noted while the pad is open, to ask later what a finger would touch there.
        var place = (Vector2)pad.Position;
        Game.Play("0 down 200 100\n0.05 up");
        Assert.False(pad.GameObject.IsActiveInHierarchy);
        Assert.True(CountTraces() > 4);
        // The pad is a child of the car, so this rules out both while the trace is still drawn on
        // that spot.
        Assert.False(ManagerRunner.FindManager<InputManager>()!.GetObjectAtPosition(place) is Component touched && touched.Transform.IsChildOf(car));
        Game.Run(0.4f);
        Assert.Equal(0, CountTraces());

        // Traces hang on the camera and not on the car. Their pictures are counted, as one trace
        // can hold several.
        static int CountTraces() => Camera.Main!.Transform.Children.Where(static child => child.Name == "Trace").Sum(static trace => trace.GetAllBelow<SpriteRenderer>().Count);
    }

    /// <summary>Lamps come on in the middle of dusk, and go out in the middle of dawn.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_room_flashes_at_dusk_or_dawn(bool isDawn)
    {
        Game.GoTo("shop");
        var sky = ManagerRunner.FindManager<EnvironmentManager>()!;
        sky.SetDayTime(isDawn);
        Game.Run(1.5f);
        // Both changes before the measured one get 1.5 s to finish, so the last starts from a
        // settled sky.
        sky.SetDayTime(!isDawn);
        Game.Run(1.5f);
        sky.SetDayTime(isDawn);
        var last = Brightness();
        for (var time = 0f; time < 1.2f; time += Game.Frame)
        {
            Game.Run(Game.Frame);
            var now = Brightness();
            // Brightness runs from 0 to 255, so a frame may differ from the one before by 6, or
            // about 2 percent.
            Assert.InRange(now - last, -6, 6);
            last = now;
        }

        static float Brightness()
        {
            // A tiny picture is enough for an average and keeps drawing in every frame cheap.
            using var picture = new SKBitmap(64, 36);
            using var canvas = new SKCanvas(picture);
            StageRenderer.Draw(canvas, picture.Width, picture.Height);
            return picture.Pixels.Average(static pixel => (pixel.Red + pixel.Green + pixel.Blue) / 3f);
        }
    }
}
