/*
 * Plays the shop from the shelves over scale, till and packing table to the gate, and also the
 * race track, the plate rack and the wall with its cheque. Take gives the good on offer a name of
 * its own, by which the later steps find it, and PutOnBelt brings it to the till. Count and Text
 * read the outcome from the current room. Many tests restart midway, which saves, quits and loads;
 * components found before that belong to the old game and must be found again. The waits let
 * belts, boxes and cars finish before the checks.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class ShopTests() : RoomPlay("shop")
{
    private const string Box = "packing-box(Clone)";
    private const string Tag = "show-wall/Set 1/bed-racing/Tag";

    private bool Chimes => Game.Find<Zorvi3ShopliftingAlarm>("shop-gate").IsSounding;

    [Fact]
    public void A_shelf_waits_while_six_of_its_kind_lie_about_and_goes_on_when_one_is_gone()
    {
        // Asks the stage anew at each call, since Restart replaces the tins.
        List<Draggable> Tins() => Game.Stage.Scenes.GetAll<Draggable>().FindAll(static thing => thing.Name == "shop-peas(Clone)");
        Game.LookAt("Peas place");
        // Drags six tins to places 90 pixels apart, from 200 to 650 across the screen. The nearly
        // two seconds after each let the shelf set out the next.
        for (var i = 0; i < 6; i++) Game.Play($"0 down {Game.At("Peas place/shop-peas(Clone)")}\n0.3 move {200 + 90 * i} 660\n0.6 up\n2.5 move 0 0 9");
        Restart();
        Game.Run(2);
        // Six lie about, so there must be no seventh on the shelf.
        Assert.Equal(6, Tins().Count);

        Tins()[0].DestroyMe(forever: true, scaleDown: false, deactivate: true);
        Game.Run(2);
        // One has gone and there are six again, so the shelf has set out a new one.
        Assert.Equal(6, Tins().Count);
    }

    [Fact]
    public void Goods_are_weighed_paid_packed_and_carried_out_in_silence()
    {
        string[] goods = [Take("Apple"), Take("Cereal"), Take("Peas")];
        Put("Apple", "fruit-stand/Platform/Tray");
        var weight = Text("fruit-stand/Weight");
        Assert.Equal(4, weight.Length);

        // The apple lies on the tray while the game quits, and the scale has to show the same
        // weight after loading.
        Restart();
        Game.Run(0.3f);
        Assert.Equal(weight, Text("fruit-stand/Weight"));

        // Set down on the belt, and dropped on it from two heights.
        for (var i = 0; i < goods.Length; i++) PutOnBelt(goods[i], up: 0.15f + i * 0.4f);
        Game.Run(3);
        // The goods were let go at 0.15, 0.55 and 0.95 above the belt. With the apple gone from
        // the tray, the sign is blank and the platform back at its height.
        Assert.Equal("", Text("fruit-stand/Weight"));
        Assert.Equal(4.35f, Game.Find("fruit-stand/Platform").Position.y, 0.01f);
        Assert.Equal(1, Game.Find("checkout/Till/Display").ChildCount);
        Assert.True(Game.Find("Apple").SiblingIndex > Game.Find("Cereal").SiblingIndex);

        Press("checkout/Till/Keys");
        // Three goods at 0.49 make 1.47, written in the currency format of the current culture.
        Assert.Equal((3 * 0.49f).ToString("C"), Text("checkout/Till/Total"));
        Game.Run(0.35f);
        Game.Run(1.2f);
        Assert.Equal(1, Count("receipt(Clone)"));

        // What lies in front goes first, so that the finger does not get a thing that covers the
        // wanted one.
        foreach (var thing in goods.OrderByDescending(name => Game.Find(name).SiblingIndex)) Put(thing, "packing-table/Goods");
        Press("packing-table/Pack");
        Game.Run(2.5f);
        Assert.Equal(3, Game.Find<Socket>(Box + "/Inside").Count);
        // Places are rounded to quarters of a unit: -0.5, 0 and 0.5 become -2, 0 and 2. Three
        // different numbers mean that the goods lie side by side in the box.
        Assert.Equal(3, goods.DistinctBy(name => MathF.Round(Game.Find(name).LocalPosition.x * 4)).Count());

        Hold(Box, "shop-gate/Field", up: -0.3f);
        Assert.False(Chimes);
        // The box is still held from the gate, so no new grip is needed.
        GoThrough("door-to-square");
        Assert.Equal("square", Rooms.CurrentRoom!.Name);
        foreach (var door in (string[])["arrow-left", "door-to-kitchen"])
        {
            // By its foot: higher up, the finger gets what is in it.
            Hold(Box, door + "/Way", up: -0.3f);
            GoThrough(door);
        }

        Assert.Equal("kitchen", Rooms.CurrentRoom.Name);
        var inside = Game.Find<Socket>(Box + "/Inside");
        Game.LookAt(Box);
        // Pulls the last thing in the box out to the side and lets go beyond it, which leaves two
        // of the three.
        Game.Play($"0 down {Game.At(inside.elements[^1].Name, up: 0.15f)}\n0.4 move {Game.At(Box, 2.5f, 1)}\n0.6 up\n1.5 move 0 0 9");
        Assert.Equal(2, inside.Count);
    }

    [Fact]
    public void The_next_customer_does_not_pay_for_the_last_one()
    {
        foreach (var thing in (string[])["Apple", "Peas"])
        {
            PutOnBelt(Take(thing), up: 0.15f);
            Game.Run(3);
            Press("checkout/Till/Keys");
            // A till that still counted the apple would ask 0.98 from the second customer.
            Assert.Equal(0.49f.ToString("C"), Text("checkout/Till/Total"));
            Game.Run(2);
        }
    }

    /// <summary>A long one is written smaller where the shop asks for it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_total_keeps_its_size(bool asDesigned)
    {
        // The false case takes the length that a new till has by default, the true case the one
        // set in the shop.
        var till = Game.Find<Zorvi3CashRegister>("checkout/Till");
        (till.itemPrice, till.priceLength) = (123.45f, asDesigned ? till.priceLength : new Zorvi3CashRegister().priceLength);
        // A start at half size tells a text that was left alone from one that was set to full
        // size.
        till.priceText!.Transform.LocalScale = Vector3.One * 0.5f;
        PutOnBelt(Take("Apple"), up: 0.15f);
        Game.Run(3);
        Press("checkout/Till/Keys");
        // With the shop's setting the scale is five divided by the number of characters: seven of
        // them give about 0.71. Without it, the 0.5 from above must remain.
        Assert.Equal(asDesigned ? 5f / Text("checkout/Till/Total").Length : 0.5f, till.priceText.Transform.LocalScale.x);
    }

    [Fact]
    public void A_scale_begins_where_its_platform_stands()
    {
        Game.LookAt("fruit-stand");
        var platform = new GameObject("platform").Transform;
        platform.Position = new Vector3(0, 3);
        // Nothing lies on this scale, so its first frames must leave the platform at 3 and not
        // pull it elsewhere.
        new GameObject("scale").Add<Zorvi3WeighingScale>().moveThis = platform;
        Game.Run(0.3f);
        Assert.Equal(3, platform.Position.y);
    }

    [Theory]
    [InlineData("Red bag", "/Inside", -0.5f)]
    [InlineData("trolley", "/Inside", -0.5f)]
    [InlineData("milo", "/Body/Torso/Arm Right/Hand Right Socket", 0)]
    public void The_gate_chimes_for_what_is_carried_unpaid_and_is_quiet_after_a_restart(string carrier, string place, float grip)
    {
        Put(Take("Peas"), carrier + place);
        Assert.Equal("Peas", Holds(carrier + place));
        // A grip of -0.5 takes the carrier below its middle, so that the finger gets it and not
        // the peas inside.
        Hold(carrier, "shop-gate/Field", seconds: 0.4f, up: grip);
        Assert.True(Chimes);
        // The carrier has to be out of the gate before the restart, or the gate would have a
        // reason to chime after loading.
        MoveTo("packing-table/Pack");
        LetGo();

        Restart();
        Game.Run(0.5f);
        Assert.Null(Picture("shop-gate/Lamp").Sprite);
        Hold(carrier, "shop-gate/Field", up: grip);
        // The peas are still unpaid after loading, so the gate must notice them again.
        Assert.True(Chimes);
    }

    /// <summary>The café's blender takes the cup's mark for its own and says no in it. Whoever brings that owes nothing here.</summary>
    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0.49f)]
    public void A_mark_that_says_no_is_unpaid_unless_the_shop_asks_for_blank_ones(bool asDesigned, float price)
    {
        // Gate and till each have this setting, and both must change for the second case.
        if (!asDesigned) Game.Find<Zorvi3ShopliftingAlarm>("shop-gate").onlyBlankMarks = Game.Find<Zorvi3CashRegister>("checkout/Till").onlyBlankMarks = false;
        // Writes a plain no into slot 0, which differs from a slot that holds nothing.
        foreach (var thing in (string[])["Apple", "Peas"]) Game.Find<DataHolderBool>(Take(thing)).AddValue(false, 0);
        PutOnBelt("Apple", up: 0.15f);
        Game.Run(3);
        Assert.Equal(1, Game.Find("checkout/Till/Display").ChildCount);
        Press("checkout/Till/Keys");
        // As designed, a no is not a blank mark and the apple costs nothing. With the setting off,
        // it counts as unpaid and costs 0.49.
        Assert.Equal(price.ToString("C"), Text("checkout/Till/Total"));

        Hold("Peas", "shop-gate/Field");
        Assert.Equal(!asDesigned, Chimes);
    }

    [Fact]
    public void Quitting_in_the_middle_loses_and_doubles_nothing()
    {
        Press("packing-table/Pack");
        Game.Run(1);
        // An empty table must give no box.
        Assert.Equal(0, Count(Box));

        Put(Take("Apple"), "packing-table/Goods");
        Restart();
        Press("packing-table/Pack");
        // Quits directly after the press, in the middle of packing.
        Restart();
        Game.Run(1);
        // One box with the apple in it, and one more apple under its template's name, the next on
        // offer. A lost or doubled apple would change one of these.
        Assert.Equal((1, "Apple", 1), (Count(Box), Holds(Box + "/Inside"), Count("shop-apple(Clone)")));

        PutOnBelt(Take("Peas"), up: 0.3f);
        Restart();
        Game.Run(3);
        // The peas got their mark although the game quit while they were on the belt, and before
        // the keys were pressed.
        Assert.True(Game.Find<DataHolderBool>("Peas").GetValue(0));
        Press("checkout/Till/Keys");
        Restart();
        // Quitting right after payment leaves one receipt, a blank total and, as checked next,
        // keys that can be pressed again.
        Assert.Equal((1, ""), (Count("receipt(Clone)"), Text("checkout/Till/Total")));
        Assert.True(Game.Find<BoxCollider2D>("checkout/Till/Keys").Enabled);

        Put("Red car", "race-track/Start");
        Game.Run(0.9f);
        Restart();
        Game.Run(1.5f);
        // The race was cut off after 0.9 seconds. The car must not keep a size or a turn from the
        // middle of it, and the lights must be out.
        Assert.Equal((Vector3.One, 0f), (Game.Find("Red car").LocalScale, Game.Find("Red car").EulerAngles.z));
        Assert.DoesNotContain(Game.Find("race-track/Lights").GetAllBelow<SpriteRenderer>(), light => light.Sprite != null);

        Put("Red car", "race-track/Start");
        Game.Run(4.2f);
        Assert.Equal(-4.06f, Game.Find("Red car").LocalPosition.y, 0.01f);
        Put("Blue car", "race-track/Start");
        // The red car has finished its run, so the start must take the next one.
        Assert.Equal("Blue car", Holds("race-track/Start"));
    }

    [Theory]
    [InlineData("garden", "toy-car")]
    [InlineData("garden", "tractor")]
    [InlineData("workshop", "pale-car")]
    [InlineData("bedroom", "toy-bus")]
    [InlineData("living", "toy-train")]
    public void Toy_cars_from_all_over_town_race(string room, string car)
    {
        Start(room);
        var toy = Game.Find(car).GameObject;
        // The toy is moved by the room saver and not carried through a door, so it is told here
        // which room it comes from.
        toy.Add<GoToSpawnPoint>().spawnFromRoom = Rooms.Rooms.First(static one => one!.Name == "square");
        Rooms.CurrentRoom!.RoomSaver.MoveGameObjectToRoom(toy, "shop");
        Game.GoTo("shop");
        Put(car, "race-track/Start");
        Game.KeepPicture(car + "-races.png");
        Game.Run(4.2f);
        // The height is compared without tolerance, so all these cars must end at the very same
        // place, still held by the start.
        Assert.Equal((car, -4.063f), (Holds("race-track/Start"), Game.Find(car).LocalPosition.y));
    }

    [Fact]
    public void What_the_box_has_no_room_for_stays_and_a_box_is_not_packed_again()
    {
        foreach (var kind in (string[])["Apple", "Pear", "Banana", "Peas", "Jam", "Honey", "Cheese"]) Put(Take(kind), "packing-table/Goods");
        Press("packing-table/Pack");
        Game.Run(3);
        // The box takes six of the seven. Cheese was put down last and stays on the table top.
        Assert.Equal((6, "Top"), (Game.Find<Socket>(Box + "/Inside").Count, Game.Find("Cheese").Parent!.Name));

        Hold(Box, "packing-table/Goods", up: -0.3f);
        LetGo();
        Press("packing-table/Pack");
        Game.Run(1);
        // Still one box, and nothing held by the table: the full box was not accepted as goods.
        Assert.Equal((1, "nothing"), (Count(Box), Holds("packing-table/Goods")));
    }

    [Fact]
    public void What_is_added_while_it_packs_goes_into_the_next_box_and_a_bag_on_the_table_is_filled()
    {
        var (apple, pear) = (Take("Apple"), Take("Pear"));
        Hold(apple, "packing-table/Goods");
        // Lets the apple go to the right of the middle, where a box would come to stand.
        LetGo(Game.At("packing-table/Goods", right: 1.4f));
        Press("packing-table/Pack");
        Hold(pear, "packing-table/Goods", seconds: 0.3f);
        LetGo(Game.At("packing-table/Goods", right: 1.4f)); // where the apple was, and the box would go
        Game.Run(2);
        // The pear came after the press, so it is not in the first box but still waits on the
        // table.
        Assert.Equal((1, pear), (Count(Box), Holds("packing-table/Goods")));
        // More than one unit apart means that the box did not settle on the pear.
        Assert.True(Game.Find(pear).Position.x - Game.Find(Box).Position.x > 1);
        Press("packing-table/Pack");
        Game.Run(2.5f);
        Assert.Equal((2, "nothing"), (Count(Box), Holds("packing-table/Goods")));

        Hold("Red bag", "packing-table/Goods", up: -0.5f);
        LetGo(Game.At("packing-table/Goods", right: 1.4f));
        Hold(Take("Jam"), "packing-table/Goods");
        // On its way into the bag the jam passes over the table's own place, which must not keep
        // it.
        MoveTo("Red bag/Inside");
        LetGo();
        Assert.Equal("Jam", Holds("Red bag/Inside"));
    }

    [Fact]
    public void What_is_let_go_above_a_packed_box_goes_into_it_or_comes_down_before_it()
    {
        Put(Take("Apple"), "packing-table/Goods");
        Press("packing-table/Pack");
        Game.Run(3);
        // From 0.8 above the box the peas fall into it. From 1.1 the jam misses it and lands on
        // the table top.
        foreach (var (kind, up, place) in ((string, float, string)[])[("Peas", 0.8f, "Inside"), ("Jam", 1.1f, "Top")])
        {
            Hold(Take(kind), Box);
            LetGo(Game.At(Box, up: up));
            Game.Run(0.5f);
            Assert.Equal(place, Game.Find(kind).Parent!.Name);
        }

        // The higher index puts the jam in front of the box, where it can be seen and taken.
        Assert.True(Game.Find("Jam").SiblingIndex > Game.Find(Box).SiblingIndex);
    }

    [Theory]
    [InlineData("Left")]
    [InlineData("Right")]
    public void Who_pushes_the_trolley_shows_the_whole_face(string side)
    {
        var hand = $"milo/Body/Torso/Arm {side}/Hand {side} Socket";
        // Milo is first stood at a known place on the floor, so that the hand is where the trolley
        // can be hung on it.
        PutFoot("milo", new Vector2(13, 0.5f));
        Put("trolley", hand);
        Restart();
        Assert.Equal("trolley", Holds(hand));
        // The upper edge of the trolley must stay below the mouth, also after a restart.
        Assert.True(Picture("trolley/Look").WorldBounds.Max.y < Game.Find("milo" + Mouth).Position.y);
    }

    [Fact]
    public void A_tap_shuffles_the_posters()
    {
        // Sprites are listed in the order of their renderers, so posters that only change places
        // already make the lists differ.
        var before = Game.Find("poster-window").GetAllBelow<SpriteRenderer>().ConvertAll(poster => poster.Sprite);
        Press("poster-window");
        Assert.NotEqual(before, Game.Find("poster-window").GetAllBelow<SpriteRenderer>().ConvertAll(poster => poster.Sprite));
    }

    [Fact]
    public void The_wall_skips_what_has_no_button_and_sells_nothing_twice()
    {
        var wall = Game.Find<DailySkinChanger>("show-wall");
        (wall.overideSet, wall.skins[0].buybutton, wall.skins[8].isDelivered) = (7, null, true);
        Complaints.Expect("ITEM[0] has no transform set");
        // The values set above have to come through the save, for the wall is set up anew after
        // this.
        Restart();
        Press("show-wall/Set 3/bed-stars/Tag");
        // A skin that was delivered shows a dash and opens no cheque; its neighbour in the same
        // set still does.
        Assert.Equal((false, "-"), (IsShown("cheque"), Text("show-wall/Set 3/bed-stars/Tag/Sign/pricetag")));
        Press("show-wall/Set 3/carpet-track/Tag");
        Assert.True(IsShown("cheque"));
    }

    [Fact]
    public void The_table_is_cleared_and_the_rack_takes_dishes()
    {
        Hold("Red bag", "packing-table");
        Game.Play($"0 move {Game.At("packing-table", up: 1.7f)}\n0.4 move {Game.At("packing-table", up: 1.7f)}\n0.5 up\n1.5 move 0 0 9");
        Assert.Equal("Top", Game.Find("Red bag").Parent!.Name);
        Press("packing-table/Clear");
        Game.Run(1);
        Assert.Equal("floor", Game.Find("Red bag").Parent!.Name);

        Put(Take("Apple"), "packing-table/Goods");
        Press("packing-table/Clear");
        Press("packing-table/Pack");
        Game.Run(1);
        // Clear was pressed just before Pack, so there is nothing to pack and no box may appear.
        Assert.Equal((0, "floor"), (Count(Box), Game.Find("Apple").Parent!.Name));

        // Under this name the plate must be refused, while the bowl, under its own, is taken.
        Game.Find("plate").Name = "saucer";
        Put("saucer", "plate-rack/Lower right");
        Assert.Equal("nothing", Holds("plate-rack/Lower right"));
        Put("bowl", "plate-rack/Lower right");
        Assert.Equal("bowl", Holds("plate-rack/Lower right"));
        Restart();
        Put(Take("Jam"), "Red bag/Inside"); // which stands on the rack
        Assert.Equal("Jam", Holds("Red bag/Inside"));

        // A rack that can be carried.
        Game.Find("Red bag").GameObject.Add<Zorvi3PlateChecker>();
        Put(Take("Peas"), "Red bag/Inside");
        // The one thing inside is the jam from before: the new checker has refused the peas. The
        // bowl then makes two.
        Assert.Equal(1, Game.Find<Socket>("Red bag/Inside").Count);
        Put("bowl", "Red bag/Inside");
        Assert.Equal(2, Game.Find<Socket>("Red bag/Inside").Count);

        Game.LookAt("checkout/Microphone");
        // The finger rests for three seconds, and the sound is checked after it has lifted.
        Game.Play($"0 down {Game.At("checkout/Microphone")}\n3 move {Game.At("checkout/Microphone")}");
        LetGo();
        Assert.True(Game.Find<AudioSource>("checkout/Microphone").IsPlaying);
    }

    [Theory]
    [InlineData(1024, 576, false)]
    [InlineData(800, 600, true)]
    public void A_signed_cheque_turns_the_tag_and_a_closed_one_does_not(int width, int height, bool handRests)
    {
        Game.Stage.Screen.Resize(width, height);
        Press(Tag);
        Game.Run(2);
        Game.Tap("cheque/Close");
        Game.Run(2);
        // A cheque closed without a stroke buys nothing, so the tag still shows its sign.
        Assert.Equal((false, true), (IsShown("cheque"), IsShown(Tag + "/Sign")));

        Press(Tag);
        var (from, to) = (new Vector2(width * 0.4f, height / 2f), new Vector2(width * 0.7f, height / 2f));
        // Finger 7 stays down to the end, like a hand resting on the screen, and must not disturb
        // the stroke of finger 1.
        if (handRests) Game.Stage.Input.Post(InputEvent.Down(7, new Vector2(width * 0.8f, height * 0.2f)));
        Game.Run(0.1f);
        foreach (var touch in (InputEvent[])[InputEvent.Down(1, from), InputEvent.Move(1, to), InputEvent.Up(1, to)])
        {
            Game.Stage.Input.Post(touch);
            // Each touch gets time of its own, so that down, move and up do not fall into one
            // frame.
            Game.Run(0.1f);
        }

        using var view = Game.TakePicture();
        // Dark five pixels before the end of the stroke and light five pixels behind it: the ink
        // ends where the finger did, on both screen sizes.
        Assert.InRange(view.GetPixel((int)to.x - 5, height / 2).Red, 0, 80);
        Assert.InRange(view.GetPixel((int)to.x + 5, height / 2).Red, 200, 255);
        Game.Run(1.6f);
        Assert.Equal((false, true), (IsShown("cheque"), IsShown(Tag + "/Parcel")));

        Restart();
        // The parcel is not kept over a restart; the tag is back at its sign.
        Assert.True(IsShown(Tag + "/Sign"));
    }

    [Fact]
    public void There_is_ink_on_the_cheque_alone_and_the_back_key_puts_it_away()
    {
        Press(Tag);
        using var before = Game.TakePicture();
        // The stroke runs nearly across the whole screen, from 60 to 1220, far beyond both edges
        // of the cheque.
        Game.Play("0 down 60 360\n0.8 move 1220 400\n0.9 move 1220 400");
        using var after = Game.TakePicture();
        Game.KeepPicture("cheque-signed.png");
        // Compares one row of pixels, at half height between the ends of the stroke. Changes may
        // lie only between 240 and 1040, although the finger went farther.
        var inked = Enumerable.Range(0, 1280).Where(x => before.GetPixel(x, 380) != after.GetPixel(x, 380)).ToList();
        Assert.True(inked.Count > 0 && inked[0] > 240 && inked[^1] < 1040);

        // The key comes 0.1 seconds after the finger lifts, before the stroke counts as a
        // signature. It closes the cheque only; the player stays in the shop.
        Game.Play("0 up\n0.1 key escape");
        Game.Run(2);
        Assert.Equal((false, true, "shop"), (IsShown("cheque"), IsShown(Tag + "/Sign"), Rooms.CurrentRoom!.Name));
    }

    [Fact]
    public void The_wall_moves_on_one_set_with_each_new_day()
    {
        // A second start on the same day stays at set 1. Five days later, across the turn of the
        // year, the wall is one set further and not five.
        foreach (var (day, set) in ((string, int)[])[("2031-12-30", 1), ("2031-12-30", 1), ("2032-01-04", 2)])
        {
            Start("shop", now: day + " 10:00");
            // The list must hold just this one number, so the other two sets are hidden.
            Assert.Equal([set], Enumerable.Range(1, 3).Where(i => IsShown($"show-wall/Set {i}")));
        }

        Press("show-wall/Set 2/fridge-sea/Tag");
        Assert.Equal((true, "9"), (IsShown("cheque"), Game.Find<TextLabel>("cheque/Paper/Price").Text));
    }

    [Fact]
    public void There_are_tags_only_while_the_sister_is_installed()
    {
        var wall = Game.Find<DailySkinChanger>("show-wall");
        var sister = wall.androidBundle;
        wall.androidBundle = "a game that is not there";
        Restart();
        Assert.False(IsShown(Tag));

        // The wall is found again because the one above belonged to the game before the restart.
        Game.Find<DailySkinChanger>("show-wall").androidBundle = sister;
        Restart();
        Assert.True(IsShown(Tag));
    }

    private static int Count(string name) => Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Count(thing => thing.Name == name);

    private string Text(string path) => Game.Find<TextMesh>(path).Text;

    /// <summary>Names what is on offer, to tell it from the next one.</summary>
    private string Take(string kind) => Game.Find(kind + " place").GetBelow<Draggable>()!.Name = kind;

    private void PutOnBelt(string thing, float up)
    {
        Hold(thing, "checkout/Belt");
        // The finger goes 0.15 higher than asked, so 0.55 is held at 0.7. The short run lets the
        // thing catch up before it is let go.
        Game.Play($"0 move {Game.At("checkout/Belt", up: up + 0.15f)}");
        Game.Run(0.2f);
        LetGo();
    }
}
