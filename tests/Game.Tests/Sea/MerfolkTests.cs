/*
 * Plays the sea rooms through touches and restarts, and checks what becomes of tails, the fairy,
 * lamps, books and the anemone. Nearly all tests call Start, act through the drawer or by carrying
 * things, and often call Start again to see what was kept. The helpers at the end hold the longer
 * gestures: carrying through the door to the hall, parting the fairy from wim in town, and a pause
 * with its resume. Steps build on each other within a test, so their order matters.
 */
using Content.Common;
using Framework.Actions;
using Framework.Core.Managers;
using Framework.Extensions;
using Game.Tests.Ui;

namespace Game.Tests.Sea;

/// <summary>Tails, the fairy, the books and the anemone.</summary>
public sealed class MerfolkTests : MenuPlay
{
    private const string Merfolk = "merfolk";

    /// <summary>
    /// Looks the fairy up anew at each use and fails unless there is exactly one, hidden ones
    /// included. Each test that reads it therefore also checks that no second fairy has come about.
    /// </summary>
    private static GlimmerdelLumifay Glim => Assert.Single(Stage.Current.Scenes.GetAll<GlimmerdelLumifay>(includeInactive: true), static thing => thing.isLumifay);

    /// <summary>
    /// Being his child is not enough: wim himself has to be here too.
    /// </summary>
    private static bool RidesOnWim => Glim.Transform.IsChildOf(Person("wim").Transform) && IsHere("wim");

    [Fact]
    public void A_town_child_has_one_tail_under_the_sea_and_her_legs_in_town()
    {
        Start("kitchen");
        // Taken before she has been to the sea, as the measure for the last step, where both she
        // and wim must have the same legs, weight and drag again.
        var asInTown = BodyOf("mia");
        Start("reef", game: Merfolk);
        Choose("Girls");
        PullOut("mia", 700);
        Drawer.Close();
        Game.Run(2);
        // The name is kept to show that she gets the same tail back after sleeping, and not just
        // any.
        var tail = TailOf("mia").Name;
        Assert.False(Person("mia").LegLeft!.GameObject.IsActive);
        Assert.InRange(Person("mia").Transform.GetChild(0).LocalPosition.y, 0.4f, 0.7f);
        Game.Tap("mia");
        Game.KeepPicture("mia-with-a-tail.png");

        Game.Carry("mia", "Left seat/Place to sit");
        Assert.StartsWith("tail-sitting", TailOf("mia").mainRenderer!.Sprite!.Name);
        Game.Carry("mia", "bed/Inside");
        Start("reef", game: Merfolk);
        // The tail is hidden while she sleeps but still exists, so TailOf finds it. Pulling her
        // out of the bed by her head must show it again.
        Assert.True(Person("mia").isSleeping && !TailOf("mia").GameObject.IsActive);
        Game.LookAt("bed");
        Game.Drag("mia/Body/Head/Touch", right: -3, up: 0);
        Assert.Equal((tail, true), (TailOf("mia").Name, TailOf("mia").GameObject.IsActiveInHierarchy));

        // One is put away, and one is left afloat.
        Choose("Girls");
        PutAway("mia");
        Start("kitchen");
        foreach (var (who, category) in new[] { ("mia", "Girls"), ("wim", "Boys") })
        {
            Choose(category);
            PullOut(who);
            Assert.Empty(Person(who).GetAllBelow<CharacterFishTail>(includeInactive: true));
            Assert.Equal(asInTown, BodyOf(who));
        }
    }

    [Fact]
    public void With_tails_off_all_keep_their_legs_and_the_record_is_filled()
    {
        Start("sea-title", game: Merfolk);
        var tails = ManagerRunner.FindManager<OrlanneManager>()!;
        // Switched off on the title, before the reef is entered, so that the people there come in
        // without tails.
        tails.enableFishTails = false;
        Game.GoTo("reef");
        Assert.Empty(Stage.Current.Scenes.GetAll<CharacterFishTail>(includeInactive: true));
        Assert.True(Person("wim").LegLeft!.GameObject.IsActive);
        // Sorted, since a dictionary promises no order. The record names a tail for each of the
        // four although none is worn.
        Assert.Equal(["isla", "marina", "nilo", "wim"], tails.usedFishTails.Keys.Order());
        var chosen = tails.usedFishTails["nilo"];

        Start("reef", game: Merfolk);
        // The tail noted while tails were off is the one he wears after the restart.
        Assert.Equal(chosen, TailOf("nilo").Name);
        Assert.EndsWith("baby-tail", chosen);
    }

    [Fact]
    public void A_tail_cuts_off_a_wide_skirt()
    {
        Start("reef", game: Merfolk);
        var marina = Person("marina");
        var gown = Platform.Object.Copy(Stage.Current.Resources.Get<GameObject>("ball-gown")!.Transform, marina.Transform);
        Game.Run(0.1f);
        marina.socketData.outfit!.TryToReceive(gown.GameObject);
        // The gown has to come back from what was saved, with the tail, before the picture is
        // taken.
        Start("reef", game: Merfolk);

        var hem = Person("marina").Transform.GetChild(0).Position + new Vector3(-0.55f, 0.3f);
        var pixel = Camera.Main!.WorldToScreen(hem);
        using var picture = Game.TakePicture();
        // Heights on the screen count from the bottom and rows of the picture from the top, hence
        // the subtraction.
        var seen = picture.GetPixel((int)pixel.x, picture.Height - (int)pixel.y);
        // Makes sure that the gown, shirt and pants in one, is still worn. Without it the sand
        // would show anyway and the colour would prove nothing.
        Assert.Contains(Person("marina").Outfits, static worn => worn.isShirt && worn.isPants);
        Assert.True(seen.Red > seen.Blue, "The blue gown hides the sand.");
    }

    [Fact]
    public void The_fairy_can_be_carried_through_a_door_and_visits_the_town_with_her_friend()
    {
        Start("reef", game: Merfolk);
        TakeToHall("glim");
        Assert.Equal("tide-hall", Rooms.CurrentRoom!.Name);
        // Half the view is about 6.8 wide, so within 6 of its middle she is in sight and not left
        // at the door.
        Assert.InRange(Glim.Transform.Position.x - View.x, -6, 6);

        Game.GoTo("reef");
        // Going back to the reef is enough to bring her to wim; nobody puts her on him.
        Assert.True(RidesOnWim);
        Start("kitchen");
        Choose("Boys");
        PullOut("wim");
        Assert.True(RidesOnWim);
        Start("reef", game: Merfolk);
        Choose("Boys");
        PullOut("wim");
        Assert.True(RidesOnWim);
    }

    [Fact]
    public void A_lamp_hovers_in_its_place_from_the_start_and_wherever_it_is_carried()
    {
        Start("reef", game: Merfolk);
        Assert.Equal((-1.2f, 5.3f), Hovers("Golden lamp"));
        TakeToHall("Golden lamp");
        var place = Hovers("Golden lamp");
        Minimise();
        Start("tide-hall", game: Merfolk);
        Assert.Equal(place, Hovers("Golden lamp"));

        // Up and down take six seconds.
        (float X, float Y) Hovers(string name)
        {
            var lamp = Game.Find(name);
            var heights = new List<float>();
            // 65 steps of 0.1 make 6.5 seconds, a little more than one round of six, so both the
            // highest and the lowest point are met wherever the round begins.
            for (var i = 0; i < 65; i++)
            {
                Game.Run(0.1f);
                heights.Add(lamp.Position.y);
            }

            Assert.Equal(0.1f, heights.Max() - heights.Min(), 0.01f);
            // The lowest point stands for the place, because the height at any one moment depends
            // on where in its round the lamp is.
            return (MathF.Round(lamp.Position.x, 2), MathF.Round(heights.Min(), 2));
        }
    }

    [Fact]
    public void A_crown_and_the_pearl_swing_suit_somebody_with_a_tail()
    {
        Start("reef", game: Merfolk);
        Game.GoTo("pearl-garden");
        Choose("Boys");
        PullOut("wim", 1000);
        Drawer.Close();
        Game.Run(2);
        Game.Carry("pearl-crown-coral", "wim/Body/Head/Hat Socket");
        Game.Carry("wim", "Pearl swing/Board", up: 1.2f, wait: 2);
        // Starting again shows that both ties are kept: the crown on wim, and wim on the swing.
        Start("pearl-garden", game: Merfolk);
        Game.KeepPicture("pearl-swing.png");
        Assert.True(Game.Find("pearl-crown-coral").IsChildOf(Person("wim").Transform) && Person("wim").Transform.IsChildOf(Game.Find("Pearl swing")));
    }

    [Fact]
    public void There_is_always_one_fairy_and_she_finds_her_friend()
    {
        Start("reef", game: Merfolk);
        // Her place at the very start, used twice: after a pause with a restart, and at the end
        // after all rooms are reset.
        var place = Glim.Transform.Position;
        Minimise();
        Start("reef", game: Merfolk);
        Assert.True((Glim.Transform.Position - place).Length < 0.11f);

        TakeToHall("wim");
        Assert.True(Rooms.CurrentRoom!.Name == "tide-hall" && RidesOnWim);
        Game.KeepPicture("glim-rides.png");

        // Taken off him and left behind, she follows the player unseen, and so through a quit.
        Game.Drag("glim", right: 2, up: 0.5f);
        Assert.False(RidesOnWim);
        Choose("Boys");
        PutAway("wim");
        Game.GoTo("reef");
        Game.GoTo("grotto");
        Minimise();
        Start("grotto", game: Merfolk);
        // The view keeps within the room, so beyond its right limit she cannot be seen.
        Assert.True(Glim.Transform.Position.x > Rooms.CurrentRoom.RightLimit);
        Choose("Boys");
        PullOut("wim");
        Assert.True(RidesOnWim);

        Start("reef", game: Merfolk);
        Choose("Boys");
        PullOut("wim");
        // This time wim is not pulled out again: he was left in the reef, and she has to be on him
        // when it opens.
        Start("reef", game: Merfolk);
        Assert.True(RidesOnWim);
        Game.Drag("wim", right: -2, up: 0);
        // While he is dragged she keeps her place on him, measured from him and not from the room.
        Assert.Equal(Glim.ridingPlace.x, Glim.Transform.LocalPosition.x, 0.01);

        Rooms.ResetAllRooms();
        Game.GoTo("reef");
        Assert.True((Glim.Transform.Position - place).Length < 0.11f);
    }

    /// <summary>Taken off him in town, she would wait there in vain.</summary>
    [Theory]
    [InlineData("leaves", false)]
    [InlineData("leaves", true)]
    [InlineData("pauses", false)]
    [InlineData("pauses", true)]
    [InlineData("quits", false)]
    [InlineData("quits", true)]
    public void Her_friend_takes_the_fairy_home_from_town(string how, bool isPutAway)
    {
        TakeGlimOffWimInTown();
        Assert.False(RidesOnWim);
        if (isPutAway)
        {
            Choose("Boys");
            PutAway("wim");
        }

        // For "quits" neither line applies: the Start below comes straight after the fairy was
        // taken off, with no door and no pause before it.
        if (how == "leaves") Game.GoTo("street");
        if (how == "pauses") Minimise();
        Start("reef", game: Merfolk);
        Choose("Boys");
        PullOut("wim");
        Assert.True(RidesOnWim);
    }

    [Fact]
    public void The_fairy_is_as_large_as_before_when_she_is_carried_away_from_her_friend_in_town()
    {
        TakeGlimOffWimInTown();
        // The size in the world is compared, not the local scale, which may change with the
        // parent.
        var size = Glim.Transform.WorldScale.x;
        TakeThrough("glim", "door-to-street");
        Assert.Equal(("street", size), (Rooms.CurrentRoom!.Name, Glim.Transform.WorldScale.x));
    }

    [Fact]
    public void The_fairy_is_dyed_and_dressed_and_sits_and_sleeps()
    {
        Start("reef", game: Merfolk);
        Game.Carry("glim", "Lilac flower/Place");
        Game.Carry("glim", "Rainbow flower/Place");
        Game.Carry("glim", "Sponge/Place");
        Game.KeepPicture("glim-sits.png");
        // Carried to the sponge she sits, in the cockle she sleeps, and lifted out of it she
        // stands and flies. Each has its own object, of which the fitting one must be active.
        Assert.True(Glim.sitState!.GameObject.IsActive);
        Assert.Equal(("glim-petals", Glim.defaultColor), (Glim.standingDress!.Sprite!.Name, Glim.sittingDress!.Color));
        Assert.True(Glim.standingDress.Color.b > Glim.standingDress.Color.r);

        Game.Carry("glim", "Cockle/Place");
        Game.KeepPicture("glim-sleeps.png");
        Assert.True(Glim.sleepState!.GameObject.IsActive);
        Game.Drag("glim", right: 0, up: 2);
        Assert.True(Glim.standingState!.GameObject.IsActive && Glim.wasFlying);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_pause_shuts_the_big_book_and_gives_menus_and_touch_back(float secondsOpen)
    {
        Start("grotto", game: Merfolk);
        Game.Play($"0 down {Game.At("Small book")}\n0.1 up");
        // With 0 the pause comes 0.1 seconds after the tap is over, when the book is still to
        // open; with 1 it is open already. Both ways must end with the book shut.
        Game.Run(0.1f + secondsOpen);
        Assert.Equal(secondsOpen > 0, Game.Find("Big book").GameObject.IsActive);
        Minimise();
        // Minimise runs the game for 1.5 seconds after the resume, so an opening that was merely
        // put off would show here.
        Assert.False(Game.Find("Big book").GameObject.IsActive);
        Choose("Girls");
        // The drawer opens only if the book has given menus and touch back.
        Assert.True(Drawer.isOpen);
        Drawer.Close();
        Game.Run(1);

        Game.Tap("Small book");
        Game.Run(0.5f);
        Game.KeepPicture("big-book.png");
        Assert.True(Game.Find("Big book").GameObject.IsActive);
        Game.Tap("Merfolk book");
        Game.Run(2);
        // This tap shuts the big book and leaves the player in the grotto. The later tap on the
        // same book leads to the reef.
        Assert.Equal(("grotto", false), (Rooms.CurrentRoom!.Name, Game.Find("Big book").GameObject.IsActive));

        Game.Tap("Roomfolk book");
        Assert.Equal("roomfolk", Stage.Current.Device.Launcher.TakeWish());
        Game.Tap("Merfolk book");
        Game.Run(2);
        Assert.Equal(("reef", 0), (Rooms.CurrentRoom.Name, View.x));
    }

    [Fact]
    public void Quick_taps_at_night_send_one_wave_at_a_time_through_the_anemone_and_leave_its_colours()
    {
        Start("reef", game: Merfolk);
        // Compared as bytes, so that tiny differences between floats do not count as another
        // colour.
        Color32[] Colours() => [.. Game.Find("anemone/Crown").GetAllBelow<SpriteRenderer>().Select(static ring => (Color32)ring.Color)];
        var designed = Colours();
        Game.Tap("Sun pearl");
        Game.Run(3);
        Assert.False(ManagerRunner.FindManager<EnvironmentManager>()!.isDaytime);
        Game.KeepPicture("reef-at-night.png");

        Game.LookAt("anemone");
        var whitest = 0;
        // Counts the rings that differ from their designed colour each time the game has run and
        // keeps the highest count. A second wave under way would bring it to 2.
        Game.Ran += () => whitest = Math.Max(whitest, Colours().Zip(designed).Count(static ring => !ring.First.Equals(ring.Second)));
        // Ten taps, each 0.1 seconds long, are one second of drumming.
        for (var tap = 0; tap < 10; tap++) Game.Play($"0.07 down {Game.At("anemone")}\n0.1 up");
        Game.Run(2);
        Assert.Equal(1, whitest);
        Assert.Equal(designed, Colours());

        Game.Tap("anemone");
        // Now the game is left in the middle of a wave. The white of that moment must not be taken
        // for the ring's own colour after the restart.
        Assert.NotEqual(designed, Colours());
        Start("reef", game: Merfolk);
        Assert.Equal(designed, Colours());
    }

    [Fact]
    public void Each_ring_of_the_anemone_turns_white_also_when_its_tint_takes_its_time()
    {
        Start("reef", game: Merfolk);
        var tints = Game.Find("anemone/Crown").GetAllBelow<ActionSpriteTint>();
        var (designed, whitest) = (Blues(), Blues());
        foreach (var tint in tints) tint.SetDuration(0.1f);
        Game.LookAt("anemone");
        Game.Play($"0 down {Game.At("anemone")}\n0.1 up");
        for (var time = 0f; time < 2; time += Game.Frame)
        {
            Game.Run(Game.Frame);
            // Keeps the highest blue of each ring by itself, since they turn white one after
            // another.
            whitest = [.. whitest.Zip(Blues(), Math.Max)];
        }

        Assert.Equal(designed, Blues());
        // A ring counts when it came more than halfway from its own blue to 255: from 155 it has
        // to pass 205. Full white may fall between two frames and is not asked for.
        Assert.Equal(6, whitest.Zip(designed).Count(static ring => ring.First > (ring.Second + 255) / 2));

        int[] Blues() => [.. tints.Select(static tint => (int)((Color32)tint.Get<SpriteRenderer>()!.Color).b)];
    }

    [Theory]
    [InlineData(10)]
    [InlineData(15)]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    public void A_lamp_takes_three_taps_a_second_and_does_not_flicker_under_two_drumming_hands(int rate)
    {
        // Set before Start, so that the whole game runs at this rate.
        Rate = rate;
        Start("reef", game: Merfolk);
        Game.LookAt("Golden lamp");
        var lamp = Game.Find<Switch>("Golden lamp");
        var (place, wasOn, changes) = (Game.At("Golden lamp"), lamp.IsOn, 0);
        Game.Ran += () =>
        {
            if (lamp.IsOn != wasOn) changes++;
            wasOn = lamp.IsOn;
        };

        // Nine taps a third of a second apart, from 0 to 2.667, and each has to switch the lamp.
        // Invariant keeps the decimal point whatever the language of the machine.
        Game.Play(string.Join('\n', Enumerable.Range(0, 9).Select(tap => FormattableString.Invariant($"{tap / 3f:0.000} tap {place}"))));
        Assert.Equal(9, changes);

        // For two seconds, of which each may have three flashes.
        changes = 0;
        Game.Run(0.5f);
        // Fingers 1 and 2 take turns, each coming down as the other is lifted, 20 times in two
        // seconds.
        Game.Play(string.Join('\n', Enumerable.Range(0, 20).Select(tap => FormattableString.Invariant($"{tap / 10f:0.0} down {place} {tap % 2 + 1}\n{tap / 10f + 0.1f:0.0} up {tap % 2 + 1}"))));
        // A flash is on and off, two changes, so three a second for two seconds allow 12. At least
        // 6 are wanted, as the lamp must still answer.
        Assert.InRange(changes, 6, 12);
    }

    private static CharacterFishTail TailOf(string who) => Assert.Single(Person(who).GetAllBelow<CharacterFishTail>(includeInactive: true));

    /// <summary>
    /// Puts all that a tail changes on a body into one text, so that two moments can be compared at
    /// once and a difference can be read in the failed test.
    /// </summary>
    private static string BodyOf(string who)
    {
        var (person, body) = (Person(who), Person(who).Get<Rigidbody2D>()!);
        var pants = person.GetBelow<ContextMenu>(includeInactive: true)!.modules[CharacterFishTail.CHARACTER_OUTFIT_HIDE];
        return $"{person.LegLeft!.GameObject.IsActive} {body.GravityScale} {body.LinearDrag} {person.Transform.GetChild(0).LocalPosition} {pants.disabledTintUsage}";
    }

    private void TakeToHall(string thing)
    {
        // No "up" here: the finger keeps hold while the view is moved to the door, and lets go
        // there at 2 seconds. Finger 9 touches nothing and only makes the play last until 4.5.
        Game.Play($"0 down {Game.At(thing)}\n0.2 move {Game.At(thing, up: 0.4f)}");
        Game.LookAt("door-to-hall");
        Game.Play($"0 move {Game.At("door-to-hall/Way")}\n2 up\n4.5 move 0 0 9");
    }

    private void TakeGlimOffWimInTown()
    {
        // The sea comes first, so that the fairy is with wim before he is pulled out in town.
        Start("reef", game: Merfolk);
        Start("kitchen");
        Choose("Boys");
        PullOut("wim");
        Drawer.Close();
        Game.Run(1.5f);
        Game.Drag("glim", right: 2, up: 0.5f);
    }

    private void Minimise()
    {
        Stage.Current.Device.Pause();
        Stage.Current.Device.Resume();
        Game.Run(1.5f);
    }
}
