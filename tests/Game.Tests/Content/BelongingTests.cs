/*
 * Plays small scenes in many rooms and checks where things end up: what was thrown away or used up
 * comes home, bags, seats and vehicles take what fits, and riders, pets and patients react to what
 * they get. A test starts a room, acts through inherited helpers such as Put, Hold, LetGo and
 * Press, lets game time pass with Game.Run, and then compares parents, positions, scales or the
 * name that Holds reports. The waits carry meaning: a return from a bin gets 32 seconds or more.
 * Hold keeps its thing in hand until LetGo or a played "up".
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;
using Framework.Utility;
using Game.Tests.Ui;

namespace Game.Tests.Content;

/// <summary>Things that belong together work together, wherever a child takes them.</summary>
public sealed class BelongingTests : MenuPlay
{
    private const string Bin = "pedal-bin/Inside";

    [Fact]
    public void A_touch_moves_no_picture_away_from_its_thing_and_feeds_nobody()
    {
        Start("workshop");
        var look = Game.Find("pale-dinosaur/Look");
        Game.LookAt("pale-dinosaur");
        // The finger goes down at 0 and up at 1 second. The offset of the picture is read at once
        // and half a second later, so a late movement would be noticed, too.
        Game.Play($"0 down {Game.At("pale-dinosaur")}\n1 up");
        Assert.Equal(Vector3.Zero, look.LocalPosition);
        Game.Run(0.5f);
        Assert.Equal(Vector3.Zero, look.LocalPosition);
        Hold("pale-dinosaur", "pale-dinosaur", up: -0.2f);
        LetGo();
        Assert.Equal("nothing", Holds("vat/Bath"));

        Start("kitchen");
        var sausage = Game.Find<Draggable>("sausage");
        // Taken from its parent and set right at Ben's mouth, the sausage could be bitten there.
        // The touch lasts only 0.1 seconds, and two seconds later it must still be full: a mere
        // touch does not feed.
        sausage.Transform.SetParent(null);
        sausage.ComeToRest();
        sausage.Transform.Position = Game.Find("ben" + Mouth).Position;
        sausage.PointerDown(sausage.Transform.Position, 0, 0);
        Game.Run(0.1f);
        sausage.PointerUp(sausage.Transform.Position, 0, 0, discarded: false);
        Game.Run(2);
        Assert.True(sausage.Get<FoodItem>()!.IsFull);
    }

    [Fact]
    public void A_kangaroo_that_is_picked_up_in_the_middle_of_its_hop_comes_down_to_where_it_is()
    {
        Start("workshop");
        Game.LookAt("kangaroo");
        // The tap ends after 0.06 seconds, and the kangaroo is grabbed 0.15 seconds later, while
        // it hops. Its first child must be back at local zero while it is held and also after it
        // is let go, or it would stay beside its own thing.
        Game.Play($"0 down {Game.At("kangaroo")}\n0.06 up");
        Game.Run(0.15f);
        Hold("kangaroo", "kangaroo", seconds: 1);
        Assert.Equal(Vector3.Zero, Game.Find("kangaroo").GetChild(0).LocalPosition);
        LetGo();
        Assert.Equal(Vector3.Zero, Game.Find("kangaroo").GetChild(0).LocalPosition);
    }

    [Fact]
    public void A_lamp_that_is_let_go_high_up_in_a_tall_window_is_in_sight_in_all_windows()
    {
        Start("sea-title", game: "merfolk");
        var lamp = Game.Find(Bring("jelly-lamp")).Get<Draggable>()!;
        // Twice as high as wide, this window lets the finger reach up to 9.5. The lamp's top must
        // then lie between 6 and the room's upper limit, with 0.01 for rounding.
        Game.Stage.Screen.Resize(500, 1000);
        Game.Run(0.5f);
        Vector2 grip = lamp.draggableCollider!.WorldBounds.center;
        lamp.PointerDown(grip, 1, 0);
        Game.Run(0.1f);
        // The same point is held twice with a short run between, so that the lamp has time to
        // follow the finger before it is let go there.
        lamp.PointerHold(new Vector2(grip.x, 9.5f), 1, 0);
        Game.Run(0.1f);
        lamp.PointerHold(new Vector2(grip.x, 9.5f), 1, 0);
        lamp.PointerUp(new Vector2(grip.x, 9.5f), 1, 0, discarded: false);
        Assert.InRange(lamp.GetHighestPoint, 6, Rooms.CurrentRoom!.UpperLimit + 0.01f);
    }

    [Fact]
    public void A_pot_comes_back_from_the_bin_with_its_spaghetti_as_they_were()
    {
        Start("kitchen");
        var (pot, spaghetti) = (Game.Find("pot").Position, Game.Find("spaghetti").Position);
        Put("pot", Bin);
        Game.Run(1);
        // The restart comes one second after the throw, while the pot is still away, so its way
        // home has to survive closing the game.
        Restart();
        Game.Run(32);
        Assert.Equal((pot, spaghetti, Vector3.One), (Game.Find("pot").Position, Game.Find("spaghetti").Position, Game.Find("spaghetti").WorldScale));

        Put("pot", Bin);
        // In the second round the handle is pressed twice, 0.3 seconds apart, with the pot in the
        // bin. Afterwards the spaghetti must be in the pot's own socket, not just near it.
        Press("pedal-bin/Handle");
        Game.Run(0.3f);
        Press("pedal-bin/Handle");
        Game.Run(32);
        Assert.Equal(("spaghetti", Vector3.One), (Holds("pot/Look/Body/Inside"), Game.Find("spaghetti").WorldScale));
    }

    [Fact]
    public void Apples_lie_beside_each_other_when_their_bowl_comes_back_from_the_bin()
    {
        Start("kitchen");
        var (apple, other) = (Game.Find("apple").Position, Game.Find("green-apple").Position);
        Hold("Apple bowl", Bin, up: -0.25f);
        LetGo();
        // Without this check the positions below would also be right if the bowl had never gone
        // into the bin.
        Assert.Equal("Apple bowl", Holds(Bin));
        Game.Run(34);
        // Both apples are measured against their own former places, so swapped apples fail just as
        // stacked ones do.
        Assert.InRange((Game.Find("apple").Position - apple).Length, 0, 0.02f);
        Assert.InRange((Game.Find("green-apple").Position - other).Length, 0, 0.02f);
    }

    [Theory]
    [InlineData("kitchen", Bin, "Spare plate", "Plate 2")]
    [InlineData("bedroom", "bin/Inside", "moon block", "heart block")]
    public void What_lies_beside_a_pile_comes_back_beside_it_and_what_lies_on_it_on_top(string room, string bin, string single, string piled)
    {
        Start(room);
        var (beside, above) = (Game.Find(single).Position, Game.Find(piled).Position);
        // The single thing goes in one second before the piled one, so the two returns are under
        // way together.
        Put(single, bin);
        Game.Run(1);
        Put(piled, bin);
        Game.Run(34);
        Assert.Equal(beside, Game.Find(single).Position);
        // The single thing must be exactly where it was. The piled one keeps its x within 0.01 but
        // may be up to one unit higher, because it may come down on top of the pile.
        Assert.Equal(above.x, Game.Find(piled).Position.x, 0.01f);
        Assert.InRange(Game.Find(piled).Position.y, above.y - 0.01f, above.y + 1);
    }

    [Fact]
    public void A_pot_in_the_bin_of_another_room_takes_its_spaghetti_home()
    {
        Start("kitchen");
        var (pot, spaghetti) = (Game.Find("pot").Position, Game.Find("spaghetti").Position);
        Put("pot", "tube-to-bedroom/Mouth");
        Game.Run(2);
        Game.GoTo("bedroom");
        Game.Run(3);
        Put("pot", "bin/Inside");
        Assert.Equal("pot", Holds("bin/Inside"));
        // Only five seconds pass in the bedroom. The other 45 pass in the kitchen, so the return
        // has to go on though the room with the bin is no longer the current one.
        Game.Run(5);
        Game.GoTo("kitchen");
        Game.Run(45);
        Assert.Equal((pot, spaghetti), (Game.Find("pot").Position, Game.Find("spaghetti").Position));
        Assert.Equal(1, Game.Find("spaghetti").WorldScale.x, 0.001f);
    }

    [Fact]
    public void What_was_used_up_in_a_thing_is_back_at_home_when_that_thing_has_been_carried_off()
    {
        Start("kitchen");
        // The homes are noted before anything moves. Then three things are used up in three ways,
        // by blending, eating and breaking, and what they were used up in or on is carried through
        // a door.
        var places = (Game.Find("apple").Position, Game.Find("lollipop").Position, Game.Find("Spare plate").Position);
        Take("apple", "door-to-street", "arrow-right", "door-to-cafe");
        Put("apple", "blender-cup");
        Press("blender/Button");
        // These six seconds let the blender finish before its cup leaves the room.
        Game.Run(6);
        Take("blender-cup", "door-to-square");

        // A shut bag lets nothing out.
        Game.GoTo("kitchen");
        Take("lollipop", "door-to-street", "door-to-bedroom");
        Hold("lollipop", "nana" + Mouth, seconds: 4);
        LetGo();
        Put("lollipop", "school-bag/Inside");
        Press("school-bag");
        Game.Run(21);
        Take("school-bag", "door-to-street");
        // Once the bag is in the street its socket must be empty, or the lollipop would be both in
        // the bag and back at home.
        Assert.Equal(0, Game.Find<Socket>("school-bag/Inside").Count);

        // It breaks on the skateboard.
        Game.GoTo("kitchen");
        Take("Spare plate", "door-to-street");
        Hold("Spare plate", "skateboard");
        // Let go two units above the skateboard's position, the plate has a height to fall from;
        // the six seconds cover the fall and the breaking.
        LetGo(Game.At("skateboard", right: -0.6f, up: 2));
        Game.Run(6);
        Take("skateboard", "door-to-bedroom");

        Game.GoTo("kitchen");
        // No time is run after the kitchen is entered, so the three things must be in place on
        // arrival and not some seconds later.
        Assert.Equal(places, (Game.Find("apple").Position, Game.Find("lollipop").Position, Game.Find("Spare plate").Position));

        void Take(string thing, params string[] doors) => Array.ForEach(doors, door => TakeThrough(thing, door));
    }

    /// <summary>It was in the next room, and could not be taken from its shelf while the bag was shut.</summary>
    [Fact]
    public void What_was_used_up_in_its_own_room_stays_there_when_the_bag_around_it_is_carried_off()
    {
        Start("bedroom");
        TakeThrough("school-bag", "door-to-street");
        TakeThrough("school-bag", "door-to-kitchen");
        Press("school-bag");
        // Noted in the kitchen, where the lollipop is at home and the bag is the guest. In the
        // test before, the lollipop was used up in another room; here it already is in its own
        // when the bag leaves.
        var place = Game.Find("lollipop").Position;
        Hold("lollipop", "ada" + Mouth, seconds: 4);
        LetGo();
        Put("lollipop", "school-bag/Inside");
        Press("school-bag");
        Game.Run(21);
        TakeThrough("school-bag", "door-to-street");
        Game.GoTo("kitchen");
        Game.Run(32);
        Assert.Equal(place, Game.Find("lollipop").Position);
    }

    /// <summary>The drawer reads people from files of their own.</summary>
    [Fact]
    public void What_was_used_up_in_the_cup_of_somebody_who_stays_behind_is_there_once()
    {
        const string Hand = "rosa/Body/Torso/Arm Right/Hand Right Socket";
        Start("living");
        Game.GoTo("kitchen");
        Array.ForEach(["door-to-street", "arrow-right", "door-to-cafe"], door => TakeThrough("apple", door));
        Put("apple", "blender-cup");
        Press("blender/Button");
        Game.Run(6);
        Choose("Babies");
        PullOut("rosa");
        Drawer.Close();
        Game.Run(1);
        Put("blender-cup", Hand);
        Assert.Equal("blender-cup", Holds(Hand));
        Game.GoTo("square");
        // Pulling Rosa out again on the square fetches her from the cafe, with the cup in her
        // hand. The apple used up in that cup must not come back both at home and with her.
        Choose("Babies");
        PullOut("rosa");
        Game.GoTo("kitchen");
        // Hidden things are counted as well, because something used up may still exist without
        // being shown. Assert.Single fails for no apple just as it does for two.
        Assert.Single(Stage.Current.Scenes.GetAll<Draggable>(includeInactive: true), static thing => thing.Name == "apple");
    }

    /// <summary>
    /// Three rounds, in each of which the pear is eaten from the table. First the Apple bowl is
    /// away and the pear comes back in the Second bowl; then the Second bowl has been to the street
    /// and back; at last both are away, and the pear has to appear without a bowl.
    /// </summary>
    [Fact]
    public void A_pear_grows_back_while_its_bowls_are_away()
    {
        Start("kitchen");
        Put("pear", "table/Top");
        TakeAway("Apple bowl", below: 0.25f); // or an apple comes
        Eat();
        Game.Run(32);
        // The search for the bowl starts at the pear's parent, since the pear is a Draggable
        // itself.
        Assert.Equal((true, "Second bowl"), (IsShown("pear"), Game.Find("pear").Parent!.GetAbove<Draggable>()!.Name));

        // This one comes back later than the pear is there.
        Put("pear", "table/Top");
        TakeThrough("Second bowl", "door-to-street");
        TakeThrough("Second bowl", "door-to-kitchen");
        Eat();
        Game.Run(32);
        Assert.Equal("Second bowl", Game.Find("pear").Parent!.GetAbove<Draggable>()?.Name);

        Put("pear", "table/Top");
        TakeAway("Second bowl", below: 0);
        Eat();
        Restart();
        // A restart alone must not bring the pear back; it still needs its time, which the 34
        // seconds below give it.
        Assert.False(IsShown("pear"));
        Game.Run(34);
        Assert.Equal((true, Vector3.One, Vector3.One), (IsShown("pear"), Game.Find("pear").WorldScale, Game.Find("pear/Look").WorldScale));
        Game.LookAt("pear");
        Game.KeepPicture("pear-without-bowl.png");

        void TakeAway(string bowl, float below)
        {
            // The offset is counted downwards here, so 0.25 becomes an up of -0.25. The bowl stays
            // in hand while going through the door, which is how it leaves the kitchen.
            Hold(bowl, "door-to-street/Way", up: -below);
            GoThrough("door-to-street");
            Assert.Equal("street", Rooms.CurrentRoom!.Name);
            Game.Find(bowl);
            Game.GoTo("kitchen");
        }

        void Eat()
        {
            Hold("pear", "ben" + Mouth, seconds: 4);
            LetGo();
            // Makes sure that the pear really was eaten; otherwise the later checks would be met
            // by a pear that had never gone.
            Assert.False(IsShown("pear"));
        }
    }

    [Theory]
    [InlineData("kitchen", "chef-hat", Bin)]
    [InlineData("kitchen", "cat-basket", Bin)]
    [InlineData("kitchen", "umbrella", Bin)]
    [InlineData("bedroom", "key", "bin/Inside")]
    [InlineData("garden", "pirate-hat", "Garden bin/Inside")]
    public void What_a_bin_opens_for_goes_in_and_comes_back_to_its_place(string room, string thing, string bin)
    {
        Start(room);
        // The place is noted before the throw and compared exactly after 32 seconds. The scale
        // must be one again, too, so that nothing comes home smaller than it left.
        var home = Game.Find(thing).Position;
        Put(thing, bin);
        Assert.Equal(thing, Holds(bin));
        Game.Run(32);
        Assert.Equal((home, Vector3.One), (Game.Find(thing).Position, Game.Find(thing).WorldScale));
    }

    [Fact]
    public void The_lid_stays_shut_for_a_cat()
    {
        Start("kitchen");
        Hold("cat", Bin);
        Assert.True(IsShown("pedal-bin/Shut lid"));
        // The counter-check: with the cat alone, the test would also pass if the lid never opened.
        // Neither is let go, as the lid answers to what is held over it.
        Hold("umbrella", Bin);
        Assert.False(IsShown("pedal-bin/Shut lid"));
    }

    [Fact]
    public void What_somebody_wears_instead_stays_on_when_the_old_thing_comes_back()
    {
        const string head = "coco/Body/Head/Hat Socket";
        Start("salon");
        var (old, other) = (Bring("cap"), Bring("crown", x: -3));
        Put(old, head);
        // Makes the head the cap's home, so the cap would return there from the bin. As the crown
        // sits there by then, the cap must be shown elsewhere, at a height between 0 and 2, and
        // must not push the crown off.
        Game.Find<Draggable>(old).SetOriginalParent(Game.Find<Socket>(head));
        Put(old, Bin);
        Put(other, head);
        Game.Run(32);
        Assert.Equal((other, true), (Holds(head), IsShown(old)));
        Assert.InRange(Game.Find(old).Position.y, 0, 2);
    }

    [Theory]
    [InlineData("ben", "star-shirt", "striped-shirt")]
    [InlineData("mia", "pleated-skirt", "jeans")]
    public void Clothes_come_back_from_the_bin_onto_their_owner_or_beside_whoever_wears_others_instead(string who, string garment, string other)
    {
        var wardrobe = who + "/Body/Torso/Torso Socket";
        Start("kitchen");
        ThrowAway();
        Restart();
        Game.Run(34);
        Assert.Same(Game.Find(wardrobe), Game.Find(garment).Parent);

        ThrowAway();
        // HoldMe puts the other garment straight into the socket without any touch, so the place
        // is taken when the old one returns.
        Game.Find<Socket>(wardrobe).HoldMe(Game.Find(Bring(other)).GameObject);
        Game.Run(34);
        // Between one and three units to either side of the owner: clearly not worn, but still
        // near enough to be found.
        Assert.InRange(MathF.Abs(Game.Find(garment).Position.x - Game.Find(who).Position.x), 1, 3);

        void ThrowAway()
        {
            // The garment has to leave the body and come down first, hence the 1.5 seconds, before
            // it can be carried to the bin like any other thing.
            Game.Find<SocketHandlerBase>(garment).DiscardFromCurrentSocket(drop: true);
            Game.Run(1.5f);
            Put(garment, Bin);
            Assert.Equal(garment, Holds(Bin));
        }
    }

    [Fact]
    public void An_apple_grows_back_in_its_bowl_though_somebody_holds_that()
    {
        Start("kitchen");
        Hold("Apple bowl", "ada/Body/Torso/Arm Left/Hand Left Socket", up: -0.25f);
        LetGo();
        Hold("apple", "ben" + Mouth, seconds: 4);
        LetGo();
        Assert.False(IsShown("apple"));
        Game.Run(34);
        // Follows both links: the apple lies in a place whose parent is the bowl, and the bowl's
        // own parent is still Ada's hand. An apple that grew back at the bowl's old place would
        // fail.
        Assert.Equal((true, "Apple bowl", "Hand Left Socket"), (IsShown("apple"), Game.Find("apple").Parent?.Parent?.Name, Game.Find("Apple bowl").Parent?.Name));
    }

    [Fact]
    public void Any_ball_goes_through_any_hoop()
    {
        const string net = "wall-hoop/Ring/Inside";
        Start("street");
        var baskets = 0;
        // Counts what the net receives; two different balls have to give exactly two baskets.
        Game.Find<Socket>(net).onReceivedHandlerBase += (_, _) => baskets++;
        foreach (var ball in (string[])["court-ball", "ball"]) Game.Carry(Bring(ball, Game.Find("hoop-ball").Position.x + 1), "wall-hoop", up: 2, wait: 2.5f);
        Assert.Equal(2, baskets);

        Start("park");
        foreach (var name in (string[])["hoop-ball", "ball"])
        {
            var ball = Game.Find<Draggable>(Bring(name, Game.Find("Hoop").Position.x));
            Hold(ball.Name, "Hoop/Board");
            Game.Play($"0 move {Game.At("Hoop/Board", up: 0.7f)}\n0.3 up");
            var wasInside = false;
            // Goes frame by frame, because the ball may be switched off for only a few of these 60
            // frames, and a single look at the end could miss that.
            for (var frame = 0; frame < 60; frame++)
            {
                Game.Run(Game.Frame);
                wasInside |= !ball.Enabled;
            }

            Assert.True(wasInside, name);
        }
    }

    [Fact]
    public void A_full_trolley_is_paid_piece_by_piece_also_after_a_pause_and_passes_the_gate()
    {
        Start("shop");
        string[] goods = ["Apple", "Peas", "Cereal"];
        foreach (var kind in goods)
        {
            // The goods are found through their places on the shelf and renamed, so that they can
            // be found by kind wherever they go afterwards.
            Game.Find(kind + " place").GetBelow<Draggable>()!.Name = kind;
            Put(kind, "trolley/Inside");
        }

        Hold("trolley", "checkout/Belt", up: -0.4f);
        Game.Play($"0 move {Game.At("checkout/Belt", up: 0.6f)}");
        Game.Run(0.3f);
        LetGo();
        Game.Run(2);
        // Two seconds after the trolley was let go, one of the three pieces has left it and two
        // remain. The pause thus falls into the middle of paying.
        Assert.Equal(2, Game.Find<Socket>("trolley/Inside").Count);
        Game.Play("0 pause\n0.1 resume\n6 move 0 0 9");
        Press("checkout/Till/Keys");
        // Three pieces at 0.49 make 1.47. The "C" format follows the current culture, so the
        // expected text has the currency and separator of the machine that runs the test.
        Assert.Equal((3 * 0.49f).ToString("C"), Game.Find<TextMesh>("checkout/Till/Total").Text);
        Assert.All(goods, kind => Assert.Equal(Vector3.One, Game.Find(kind).WorldScale));

        // The goods change over to another trolley, so the gate has to know the paid pieces
        // themselves and not the trolley that was at the checkout.
        foreach (var kind in goods) Put(kind, "Second trolley/Inside");
        Hold("Second trolley", "shop-gate/Field", seconds: 0.3f, up: -0.4f);
        Assert.False(Game.Find<Zorvi3ShopliftingAlarm>("shop-gate").IsSounding);
    }

    [Fact]
    public void The_gate_leaves_the_cup_of_the_cafe_alone()
    {
        Start("cafe");
        TakeThrough("blender-cup", "door-to-square");
        TakeThrough("blender-cup", "door-to-shop");
        // The cup was never paid for, but it does not come from the shop, so the gate must stay
        // silent.
        Hold("blender-cup", "shop-gate/Field", seconds: 0.3f);
        Assert.False(Game.Find<Zorvi3ShopliftingAlarm>("shop-gate").IsSounding);
    }

    [Theory]
    [InlineData("cooker/Oven")]
    [InlineData("Second counter/microwave")]
    public void Dough_becomes_a_pizza_in_any_oven(string oven)
    {
        Start("kitchen");
        var dough = Bring("pizza-dough");
        Press(oven + "/Door");
        // Holds answers "nothing" for an empty rack. Anything else is moved to the table first, so
        // that the dough finds the rack free.
        if (Holds(oven + "/Rack") is not "nothing" and var pie) Put(pie, "table/Top");
        Put(dough, oven + "/Rack");
        Press(oven + "/Door");
        // Only the path of the microwave ends with "wave"; it needs its button, while the cooker
        // bakes once its door is shut.
        if (oven.EndsWith("wave")) Press(oven + "/Button");
        Game.Run(10);
        Assert.Equal((true, Color.White), (IsShown(dough + "/Look/Baked"), Picture(dough + "/Look/pizzeria-board").Color));
    }

    [Fact]
    public void Who_gets_onto_the_board_on_the_ramp_sets_off_one_after_the_other()
    {
        const string deck = "skateboard/Deck";
        Start("park");
        Put("skateboard", "Ramp/Start");
        Game.Run(0.5f);
        Restart();
        // The same rider goes twice, which shows that the board can start again after a finished
        // ride.
        foreach (var rider in (string[])["zara", "zara"])
        {
            Put(rider, deck);
            Game.Run(1);
            // One second after boarding, the carrier has the board and the deck its rider. Six
            // seconds later the carrier must be free again, and the rider is then lifted off to
            // the top for the next round.
            Assert.Equal(("skateboard", rider), (Holds("Ramp/Start/Carrier"), Holds(deck)));
            Game.Run(6);
            Assert.Equal("nothing", Holds("Ramp/Start/Carrier"));
            Game.Carry(rider, "Ramp/Right top", up: 2.3f, wait: 1.5f);
            Assert.Equal("Right top", Game.Find(rider).Parent!.Name);
        }
    }

    [Fact]
    public void Who_is_on_the_ramp_when_the_game_pauses_stands_at_its_start_and_alone_on_the_board()
    {
        const string deck = "skateboard/Deck";
        Start("park");
        Put("skateboard", "Ramp/Start");
        Put("zara", deck);
        Game.Run(1.5f);
        // Zara has been on the board for 1.5 seconds, so the pause comes during her ride.
        // Afterwards the board must be back at the left top with her still on it, not stuck
        // halfway.
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(2);
        Assert.Equal(("Left top", "zara"), (Game.Find("skateboard").Parent!.Name, Holds(deck)));

        var second = Bring("ben", Game.Find("Ramp").Position.x - 6);
        Put(second, deck);
        Assert.Equal(("zara", false), (Holds(deck), Game.Find(second).IsChildOf(Game.Find("skateboard"))));
    }

    [Fact]
    public void Who_finds_a_skateboard_taken_stands_beside_its_rider()
    {
        const string deck = "skateboard/Deck";
        Start("park");
        PutFoot("zara", Game.Find(deck).Position);
        var second = Bring("ben", Game.Find(deck).Position.x - 4);
        PutFoot(second, Game.Find(deck).Position);
        Assert.Equal("zara", Holds(deck));
        // Ben must not take the deck from Zara. He ends 1.2 to 2.5 units beside her, far enough
        // not to cover her and still close by.
        Assert.InRange(MathF.Abs(Game.Find(second).Position.x - Game.Find("zara").Position.x), 1.2f, 2.5f);

        Put("skateboard", "Ramp/Start");
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(1);
        // The same once more with the board on the ramp and after a pause: neither the rider nor
        // the board's place may change.
        PutFoot(second, Game.Find(deck).Position);
        Assert.Equal(("zara", "Left top"), (Holds(deck), Game.Find("skateboard").Parent!.Name));
        Assert.InRange(MathF.Abs(Game.Find(second).Position.x - Game.Find("zara").Position.x), 1.2f, 2.5f);
    }

    /// <summary>It is let go over a floor, and what stands near covers a part of it.</summary>
    [Theory]
    [InlineData(25.65f, 2.1f, 1.96f)] // over the shed's own floor, on which a chest stands
    [InlineData(10.35f, 2.1f, 1.89f)] // before the flower's stem, but not before the bench, too
    public void What_is_let_go_moves_no_farther_than_it_must(float x, float y, float foot)
    {
        Start("garden");
        var basket = Bring("cat-basket", x - 4);
        PutFoot(basket, new Vector2(x, y));
        // Let go with its foot at 2.1, the basket may sink by about 0.14 to 1.96 in the first case
        // and by 0.21 to 1.89 in the second. The tolerance of 0.05 is smaller than both steps.
        Assert.Equal(foot, Game.Find<Draggable>(basket).GetLowestPoint, 0.05f);
    }

    [Fact]
    public void Each_of_two_boards_on_the_ramp_sets_off_with_its_rider()
    {
        Start("park");
        Put("skateboard", "Ramp/Start");
        Game.Run(1);
        var second = Bring("skateboard", Game.Find("Ramp").Position.x - 7);
        Put(second, "Ramp/Start");
        Game.Run(1);
        Restart();
        foreach (var board in (string[])["skateboard", second])
        {
            // Zara is put onto the deck directly, without a touch. The carrier must then take the
            // board that has the rider, though the other one is on the ramp as well.
            Game.Find<Socket>(board + "/Deck").TryToReceive(Game.Find("zara").GameObject);
            Game.Run(1);
            Assert.Equal(board, Holds("Ramp/Start/Carrier"));
            Game.Run(6);
            Game.Carry("zara", "Ramp/Right top", up: 2.3f, wait: 1.5f);
        }
    }

    [Theory]
    [InlineData("kitchen", "loving-teddy", "cat-basket/Cushion")]
    [InlineData("kitchen", "umbrella", "rail/At its upper edge")]
    [InlineData("clinic", "thermometer", "toni/Body/Head/Mouth Socket")]
    [InlineData("bedroom", "loving-teddy", "school-bag/Inside")]
    public void Things_go_where_their_pictures_belong(string room, string thing, string place)
    {
        Start(room);
        // Only the teddy has to be brought into its rooms; the other things are there from the
        // start.
        var name = thing == "loving-teddy" ? Bring(thing) : thing;
        Put(name, place);
        Assert.Equal(name, Holds(place));
    }

    [Theory]
    [InlineData("doctor-bag", "bandage")]
    [InlineData("packing-box", "plate")]
    [InlineData("shopping-bag", "plate")]
    [InlineData("school-bag", "clown-nose")]
    public void What_is_small_looks_out_of_its_bag_and_is_taken_there(string bag, string thing)
    {
        Start("salon");
        (bag, thing) = (Bring(bag, x: 5), Bring(thing, x: 7));
        Put(thing, bag);
        Assert.Equal(thing, Holds(bag + "/Inside"));
        // The finger goes down 0.06 below the upper edge of the thing's picture, the part that
        // looks out of the bag. Dragged two units aside, the thing must leave the bag instead of
        // moving along with it.
        var top = Picture(thing + "/Look").WorldBounds.Max.y - 0.06f;
        var place = new Vector2(Game.Find(thing).Position.x, top);
        Game.Play($"0 down {Game.At(place)}\n0.3 move {Game.At(place + new Vector2(2, 0))}\n0.5 up\n1 move 0 0 9");
        Assert.Equal("nothing", Holds(bag + "/Inside"));
    }

    [Fact]
    public void The_workshops_hat_leaves_the_eyes_free()
    {
        const string head = "nora/Body/Head/";
        Start("workshop");
        Put("pale-hat", head + "Hat Socket");
        Assert.Equal("pale-hat", Holds(head + "Hat Socket"));
        // Being in the socket is not enough, as the picture could still cover the eyes; therefore
        // the drawn bounds are compared with their height.
        Assert.True(Game.Find<Draggable>("pale-hat").CalculateBoundsFromRenderers().y > Game.Find(head + "Face/Eyes").Position.y);
    }

    [Fact]
    public void An_egg_falls_out_of_a_pan_that_is_hung_up()
    {
        Start("kitchen");
        Put("egg", "pan");
        Put("pan", "rail/At its upper edge");
        Game.Run(1);
        Assert.Equal(("pan", "nothing"), (Holds("rail/At its upper edge"), Holds("pan/Inside")));
        Restart();
        // Shows that the pan has not lost its use: once it is on the burner again, it takes the
        // egg as before.
        Put("pan", "cooker/Right burner/Place");
        Put("egg", "pan");
        Assert.Equal("egg", Holds("pan/Inside"));
    }

    [Theory]
    [InlineData("cooker/Left burner/Place", "pot", "kettle")]
    [InlineData("Second counter/juice-machine/Under red", "glass", "jug")]
    public void What_stood_there_makes_way_and_hides_nobody(string place, string first, string next)
    {
        Start("kitchen");
        Put(next, place);
        Game.Run(1);
        Assert.Equal(next, Holds(place));
        // What stood there must be at least 0.4 units aside, so that it is not hidden behind the
        // newcomer, and at most 2, so that it stays nearby.
        Assert.InRange(MathF.Abs(Game.Find(first).Position.x - Game.Find(next).Position.x), 0.4f, 2);
    }

    [Theory]
    [InlineData("workshop", "rabbit", "carrot")]
    [InlineData("kitchen", "cat", "fish")]
    [InlineData("park", "pond-duck", "bread")]
    public void A_pet_eats_what_is_held_before_it(string room, string pet, string food)
    {
        Start(room);
        // The park has to be given its bread, which is brought to where the duck is; the other two
        // foods already are in their rooms.
        var name = food == "bread" ? Bring(food, Game.Find(pet).Position.x) : food;
        Hold(name, pet + "/Muzzle", seconds: 5);
        LetGo();
        Assert.False(IsShown(name));
    }

    [Fact]
    public void What_goes_from_one_mouth_to_the_next_is_finished_there()
    {
        Start("kitchen");
        Game.Carry("ada/Body/Head/Touch", "ben/Body/Head/Touch", right: 0.8f);
        foreach (var name in (string[])["sausage", "milkshake"])
        {
            Hold(name, "ben" + Mouth);
            // The same finger moves on from Ben's mouth to Ada's without letting go, so eating has
            // to pass from one to the other in the middle of a meal.
            Game.Play($"0 move {Game.At("ada" + Mouth)}");
            Game.Run(5);
            // A drink is finished when it is empty, though its glass is still there; food is
            // finished when it is no longer shown. It is checked before LetGo, so it must happen
            // in the hand.
            Assert.True(Game.Find(name).Get<LiquidItem>() is { IsEmpty: true } || !IsShown(name), name);
            LetGo();
        }
    }

    [Fact]
    public void A_musician_stands_on_the_stage()
    {
        Start("cafe");
        Hold("jay/Body/Head/Touch", "Stage");
        // Jay is held by his head, so the finger has to be well above the stage for his feet to
        // come near the boards.
        Game.Play($"0 move {Game.At(Game.Find("Stage").Position + new Vector3(0, 2.7f))}");
        LetGo();
        Assert.True(Game.Find("jay").IsChildOf(Game.Find("Boards")));
    }

    [Fact]
    public void A_patient_drinks_the_syrup()
    {
        Start("clinic");
        Hold("syrup", "toni" + Mouth, seconds: 1);
        Assert.True(Game.Find<LiquidItem>("syrup").amount < 2.8f);
    }

    [Theory]
    [InlineData("living", "rocking-horse/Horse/Saddle")]
    [InlineData("living", "toilet/Place to sit")]
    [InlineData("street", "pickup/Driver's seat")]
    public void A_teddy_stays_on_the_seat_it_is_set_on(string room, string seat)
    {
        Start(room);
        var teddy = Bring("loving-teddy", Game.Find(seat).Position.x - 5);
        Hold(teddy, seat);
        // Let go 0.6 above the seat, the teddy has to come down onto it and become its child, so
        // that it moves along with whatever the seat belongs to.
        LetGo(Game.At(Game.Find(seat).Position + new Vector3(0, 0.6f)));
        Assert.True(Game.Find(teddy).IsChildOf(Game.Find(seat)));
    }

    /// <summary>Wherever it seems to lie in or on it: its foot is above one of the car's boards there, but not above the road behind.</summary>
    [Theory]
    [InlineData("toolbox", "pickup", -1.15f, 1.7f)]
    [InlineData("mug", "pickup", 0.2f, 1.8f)] // at the driver's back
    [InlineData("mug", "pickup", 1.5f, 1.8f)] // at the windscreen
    [InlineData("loving-teddy", "pickup", 0.85f, 2.2f)] // at the wheel
    [InlineData("mug", "bus", 0.2f, 1.6f)] // between two seats
    public void What_is_let_go_low_over_a_car_comes_along(string thing, string car, float right, float up)
    {
        Start("street");
        // The offsets count from the car's own position, so the cases still hold if the car is
        // placed elsewhere in the street.
        var place = Game.Find(car).Position + new Vector3(right, up);
        var name = Bring(thing, place.x - 6);
        Hold(name, car);
        LetGo(Game.At(place));
        Assert.True(Game.Find(name).IsChildOf(Game.Find(car)));
    }

    /// <summary>Its deck is a surface, too, and would hang there, hidden by the side of the bus.</summary>
    [Fact]
    public void A_skateboard_falls_past_the_end_of_a_seat()
    {
        Start("street");
        var board = Bring("skateboard", 36);
        PutFoot(board, new Vector2(41.55f, 2.3f));
        // The parent tells where the board came to rest: the floor, and neither the seat nor
        // another part of the bus.
        Assert.Equal("floor", Game.Find(board).Parent!.Name);
    }

    [Theory]
    [InlineData("mug", "", 0.8f)]
    [InlineData("ben", "/Body/Head/Touch", 2.2f)]
    public void What_is_held_before_the_wheels_of_a_car_stays_before_it(string thing, string grip, float height)
    {
        Start("street");
        var name = Bring(thing, -21);
        Hold(name + grip, "pickup");
        LetGo(Game.At(new Vector2(-26, height)));
        // A higher sorting order is drawn later and thus in front, so the car must not cover what
        // was let go before its wheels.
        Assert.True(Game.Find<SortingGroup>(name).SortingOrder > Game.Find<SortingGroup>("pickup").SortingOrder);
    }

    [Fact]
    public void A_shirt_held_to_a_sleeper_lies_on_the_blanket()
    {
        Start("bedroom");
        Put(Bring("ben", -9), "bed/Inside");
        var shirt = Bring("striped-shirt", -9);
        Hold(shirt, "bed");
        LetGo(Game.At("bed", 0.6f, 1.1f));
        // With "Top" as its parent, the shirt lies on the bed and has not been put on by the
        // sleeper.
        Assert.Equal("Top", Game.Find(shirt).Parent!.Name);
    }

    [Fact]
    public void The_next_one_gets_onto_the_swing_while_it_still_swings()
    {
        const string place = "garden-swing/Board/Place to sit";
        Start("garden");
        var middle = Game.Find(place).Position;
        var ben = Bring("ben", middle.x - 3);
        // The pause after each round grows from 0 in steps of 0.4 seconds, so Ben gets on at
        // different moments of the swinging. The middle was noted before the first ride, so he is
        // let go over the board's place at rest, wherever the board is just then.
        for (var pause = 0f; pause < 2; pause += 0.4f)
        {
            Hold(ben + "/Body/Head/Touch", "garden-swing");
            LetGo(Game.At(middle + new Vector3(0, 1.5f)));
            Assert.Equal(ben, Holds(place));

            Hold(ben + "/Body/Head/Touch", "garden-swing");
            LetGo(Game.At(new Vector2(middle.x - 3, 2)));
            Game.Run(pause);
        }
    }

    [Fact]
    public void Who_gets_on_while_another_board_runs_or_the_gate_is_shut_sets_off_afterwards()
    {
        Start("park");
        Put("skateboard", "Ramp/Start");
        Game.Run(1);
        var (second, friend) = (Bring("skateboard", Game.Find("Ramp").Position.x - 7), Bring("ben", Game.Find("Ramp").Position.x - 6));
        Put(second, "Ramp/Start");
        Game.Run(1);
        // The gate is shut before Zara gets on, so the carrier stays empty even after a second.
        // Opening it must be enough to set her off, without anybody touching the board again.
        Press("Ramp/Gate");
        Game.Find<Socket>("skateboard/Deck").TryToReceive(Game.Find("zara").GameObject);
        Game.Run(1);
        Assert.Equal("nothing", Holds("Ramp/Start/Carrier"));

        Press("Ramp/Gate");
        Game.Run(0.5f);
        Assert.Equal("skateboard", Holds("Ramp/Start/Carrier"));
        // Ben gets on while the first board is running. Six seconds later the carrier must have
        // fetched his board by itself, and eight seconds after that it must be free.
        Game.Find<Socket>(second + "/Deck").TryToReceive(Game.Find(friend).GameObject);
        Game.Run(6);
        Assert.Equal(second, Holds("Ramp/Start/Carrier"));
        Game.Run(8);
        Assert.Equal("nothing", Holds("Ramp/Start/Carrier"));
    }

    [Fact]
    public void A_teddy_rides_on_a_skateboard()
    {
        const string deck = "skateboard/Deck";
        Start("street");
        var teddy = Bring("loving-teddy", Game.Find(deck).Position.x + 2);
        Put(teddy, deck);
        var start = Game.Find(teddy).Position.x;
        Game.LookAt(deck);
        // The finger draws the board from 0.8 to -0.4, only 1.2 units, but the teddy must end more
        // than 1.5 units to the left. The board therefore has to roll on after it is let go, with
        // the teddy still on it.
        Game.Play($"0 down {Game.At("skateboard", 0.8f)}\n0.3 move {Game.At("skateboard", -0.4f, 0.3f)}\n0.6 up\n1 move 0 0 9");
        Game.KeepPicture("teddy-on-board.png");
        Assert.Equal(teddy, Holds(deck));
        Assert.True(Game.Find(teddy).Position.x < start - 1.5f);
    }

    /// <summary>Onto the bed, the bin or the shelves behind the head, where nothing of it would show.</summary>
    [Theory]
    [InlineData("apple", -12.4f, 0.7f)]
    [InlineData("mug", -17.5f, 0.7f)]
    [InlineData("torch", -3.9f, 1.5f)]
    public void What_is_let_go_at_a_face_falls_before_the_feet(string template, float x, float foot)
    {
        Start("bedroom");
        var somebody = Bring("ada", x + 3);
        PutFoot(somebody, new Vector2(x, foot));
        var thing = Bring(template, x + 3);
        Hold(thing, somebody + Mouth);
        LetGo();
        Game.Run(1);
        Game.KeepPicture($"{template}-before-feet.png");
        Assert.Equal("floor", Game.Find(thing).Parent!.Name);
        // What lies lower on the floor is nearer to the viewer, so a lowest point below hers puts
        // the thing before her feet and not behind them.
        Assert.True(Game.Find<Draggable>(thing).GetLowestPoint < Game.Find<Draggable>(somebody).GetLowestPoint);
    }

    /// <summary>Its deck is in the duckling's way there, and nothing to stand on.</summary>
    [Fact]
    public void A_skateboard_comes_down_past_a_duckling_and_rolls_on()
    {
        Start("street");
        Put("noa", "skateboard/Deck");
        var duckling = Game.Find("floor/duckling").Position;
        PutFoot("skateboard", new Vector2(duckling.x + 0.1f, duckling.y));
        Game.Run(1);
        var board = Game.Find<Draggable>("skateboard");
        Assert.Equal(("floor", false, "noa"), (board.Transform.Parent!.Name, board.IsFalling, Holds("skateboard/Deck")));
        // Let go only 0.1 to the right of the duckling, the board must get more than one unit past
        // it, so it has to roll after landing, and with its rider.
        Assert.True(board.Transform.Position.x > duckling.x + 1);
    }

    [Fact]
    public void What_lies_on_a_skateboard_falls_off_when_that_comes_into_a_hand()
    {
        const string hand = "noa/Body/Torso/Arm Left/Hand Left Socket";
        Start("street");
        var apple = Bring("apple", Game.Find("skateboard").Position.x + 2);
        // Reads the board's position anew at each call, so the second Load aims at the board where
        // it is held in the hand. There the deck must refuse the apple, which it took while the
        // board stood on the ground.
        void Load() => PutFoot(apple, Game.Find("skateboard").Position + new Vector3(0.2f, 0.35f));

        Load();
        Assert.True(Game.Find(apple).IsChildOf(Game.Find("skateboard")));
        Hold("skateboard", hand);
        LetGo();
        Assert.Equal(("skateboard", "floor"), (Holds(hand), Game.Find(apple).Parent!.Name));
        Load();
        Assert.Equal("floor", Game.Find(apple).Parent!.Name);
    }

    [Fact]
    public void No_skull_is_left_of_a_patient_whom_the_drawer_has_fetched()
    {
        Start("clinic");
        var patient = Rooms.CurrentRoom!.SaveScene!.GetAll<CharacterController>()[0].Name;
        Put(patient, "x-ray-booth/Chair/Place to sit");
        Press("x-ray-booth/Handle");
        Game.Run(1);
        Assert.True(Game.Find<Zorvi3XRayMachine>("x-ray-booth").skullOnDoor!.GameObject.IsActive);
        // Takes the patient out of the chair without a touch. No time is run before the next
        // check, so the skull must go at the very moment the chair is left.
        Game.Find<SocketHandlerBase>(patient).DiscardFromCurrentSocket(drop: true);
        Assert.False(Game.Find<Zorvi3XRayMachine>("x-ray-booth").skullOnDoor!.GameObject.IsActive);
    }

    [Theory]
    [InlineData("cap")]
    [InlineData("glasses")] // small in all that takes bags' things
    public void What_comes_by_mail_is_as_large_as_it_was(string template)
    {
        Start("street");
        var thing = Bring(template, Game.Find("mailbox-to-garden").Position.x + 2);
        foreach (var (mailbox, next) in new[] { ("mailbox-to-garden", "garden"), ("mailbox-to-street", "street") })
        {
            Put(thing, mailbox + "/Mouth");
            Game.Run(2);
            Game.GoTo(next);
            Game.Run(2);
            // Checked after both journeys, so a size lost on the way to the garden cannot be made
            // good unnoticed on the way back.
            Assert.Equal(1, Game.Find(thing).WorldScale.x, 0.001f);
        }
    }
}
