/*
 * Plays the bedroom and checks how its bin, bag, basket, toy box and blocks take things in, show
 * or hide them and give them back. The bin tests fill it by hand, often through
 * ThrowInTeddyAndTheKitchensBall, and read it with AssertOnTop. They then restart or change rooms
 * and run the clock past the bin's waiting time, 31 seconds or more. The block tests hold a block,
 * let it go at an exact point and look at its new parent.
 */
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;
using Game.Tests.Content;

namespace Game.Tests.Items;

/// <summary>The bedroom's bin, school bag, toy box and the place under the bed.</summary>
public sealed class TidyingTests() : RoomPlay("bedroom")
{
    private const string Bin = "bin/Inside";
    private const string InBag = "school-bag/Inside";

    [Fact]
    public void What_is_thrown_away_shows_small_in_its_turn_and_can_be_fished_out()
    {
        ThrowInTeddyAndTheKitchensBall();
        AssertOnTop("football");

        // Dragging from the bin's handle pulls out the topmost thing, here the ball, and the teddy
        // below it becomes the one shown.
        Hold("bin/Handle", "magic-wand");
        LetGo();
        AssertOnTop("loving-teddy");
        Game.Run(2); // the ball hops on
        // Measured after the ball has come to rest, so the later comparison sees just what the
        // room change did to it.
        var place = Game.Find("football").Position;

        Game.GoTo("street");
        Game.GoTo("bedroom");
        Assert.True(IsShown("football"));
        Assert.InRange((Game.Find("football").Position - place).Length, 0, 0.1f);
        Assert.Equal(1, Game.Find("football").WorldScale.x, 0.01f);
        AssertOnTop("loving-teddy");

        // A tap is too short to carry it anywhere.
        Press("bin/Handle");
        Game.Run(35);
        Assert.Equal("nothing", Holds(Bin));
        // With the waiting time over, the teddy has left the bin and is back in the room at an
        // ordinary height.
        Assert.InRange(Game.Find("loving-teddy").Position.y, 0, 2.7f);
    }

    [Fact]
    public void What_is_left_in_the_bin_turns_up_at_home_also_after_two_pauses()
    {
        var home = Game.Find("loving-teddy").Position;
        Game.Play("0 pause\n0.1 resume\n0.5 move 0 0 9");
        ThrowInTeddyAndTheKitchensBall();
        // Two pauses in a row while things wait in the bin. Neither may empty it early or upset
        // the return that is checked below.
        Game.Play("0 pause\n0.1 resume\n0.5 pause\n0.6 resume\n1 move 0 0 9");
        AssertOnTop("loving-teddy");

        Restart();
        Game.Run(31);
        Assert.InRange((Game.Find("loving-teddy").Position - home).Length, 0, 0.1f);
        Assert.Equal(1, Game.Find("loving-teddy").WorldScale.x, 0.01f);
        // The ball's home is the kitchen, so it must not turn up in the bedroom. It is looked for
        // there after another 31 seconds.
        Assert.Throws<KeyNotFoundException>(() => Game.Find("football"));

        Game.GoTo("kitchen");
        Game.Run(31);
        Assert.True(IsShown("football"));
        Assert.InRange(Game.Find("football").Position.x, -19, 19);
        Assert.Equal(1, Game.Find("football").WorldScale.x, 0.01f);
    }

    [Fact]
    public void A_shut_bag_in_the_bin_gives_back_what_it_held()
    {
        // The crayon's own place, noted before it goes into the bag. It has to return there and
        // not stay in the bag that comes back with it.
        var home = Game.Find("wax-crayon").Position;
        Put("wax-crayon", InBag);
        Hold("school-bag", Bin, up: -0.2f);
        LetGo();
        AssertOnTop("school-bag");
        Assert.False(IsShown("wax-crayon"));

        Restart();
        Game.Run(31);
        Assert.True(IsShown("wax-crayon") && IsShown("school-bag"));
        Assert.InRange((Game.Find("wax-crayon").Position - home).Length, 0, 0.1f);
        Assert.Equal("nothing", Holds(InBag));
    }

    [Fact]
    public void What_is_pulled_out_of_the_bin_by_its_top_stops_waiting_too()
    {
        Hold("school-bag", Bin, up: -0.2f);
        LetGo();
        Restart();
        Game.LookAt("bin");
        // Grips the bag itself, 0.41 above the bin's inside, instead of using the handle.
        Game.Play($"0 down {Game.At(Bin, up: 0.41f)}\n0.5 move {Game.At("magic-wand", up: 0.5f)}\n0.7 up");
        Assert.Equal("nothing", Holds(Bin));

        Game.Run(31);
        // The bag still lies within 1 of the wand after the bin's waiting time, so pulling it out
        // has cancelled its trip home.
        Assert.InRange(Game.Find("school-bag").Position.x - Game.Find("magic-wand").Position.x, -1, 1);
    }

    [Theory]
    [InlineData(0.1f, 1.35f, true)]
    [InlineData(-0.65f, 0, false)]
    public void A_block_comes_down_on_the_tower_that_it_is_let_go_above_and_stays_beside_it(float right, float up, bool isOn)
    {
        Hold("peak block", "star block");
        Game.Play($"0 move {Game.At("star block", right, up)}\n0.5 up\n1.5 move 0 0 9");
        Assert.Equal(isOn, Game.Find("peak block").IsChildOf(Game.Find("star block")));
        // On the tower the block is centred, so the 0.1 to the right is lost. Beside it, the
        // offset of -0.65 at which it was let go is kept.
        Assert.Equal(isOn ? 0 : right, Game.Find("peak block").Position.x - Game.Find("star block").Position.x, 0.02f);
    }

    [Theory]
    [InlineData("bedside-table/Top", -10, 2.2f, 3.5f, "bedside-table/Top")]
    [InlineData("star block", 8, 0.9f, 1.85f, "peak block")]
    public void Before_a_table_or_a_higher_tower_a_block_comes_down_on_what_is_right_below_it(string near, float x, float foot, float up, string expected)
    {
        Hold("moon block", near);
        // Builds the obstacle first: the moon block goes to (x, foot) and the peak block on top of
        // it. The dot block is then let go at (x, up) and must find the expected support.
        LetGo(Game.At(new Vector2(x, foot)));
        Put("peak block", "moon block");
        Hold("dot block", near);
        LetGo(Game.At(new Vector2(x, up)));
        Assert.True(Game.Find("dot block").IsChildOf(Game.Find(expected)));
    }

    [Fact]
    public void Beside_a_higher_tower_a_block_comes_down_on_the_low_one_right_below_it()
    {
        Hold("dot block", "star block");
        LetGo(Game.At(new Vector2(8.55f, 3.2f)));
        Assert.True(Game.Find("dot block").IsChildOf(Game.Find("peak block")));
    }

    [Fact]
    public void A_block_that_is_let_go_at_a_face_does_not_land_on_one_behind_the_head()
    {
        Start("square");
        // The first block stands further up at 1.9 and bruno at 0.45, both at x 28, so his head
        // covers the block. The second block is let go 1 above the first one's foot and must end
        // on the floor.
        PutFoot("First block", new Vector2(28, 1.9f));
        PutFoot("bruno", new Vector2(28, 0.45f));
        Hold("Second block", "First block");
        Game.Play($"0 move {Game.At(new Vector2(28, 2.9f))}\n0.5 up\n1.5 move 0 0 9");
        Assert.Equal("floor", Game.Find("Second block").Parent!.Name);
    }

    [Fact]
    public void The_bag_holds_three_small_things_and_brings_them_along()
    {
        Put("helicopter", InBag);
        Assert.Equal("nothing", Holds(InBag));

        // The bag has refused the helicopter, so it is put out of the way before the bag is
        // filled.
        Put("helicopter", "bed/Inside");
        foreach (var thing in new[] { "wax-crayon", "moon block", "dot block" }) Put(thing, InBag);

        Assert.Equal(90, Game.Find("wax-crayon").LocalEulerAngles.z, 0.5f);
        var rest = Game.Find("moon block").LocalPosition.y;
        // The bag already has its three things. A fourth is refused, and the moon block inside
        // gives a short hop.
        Hold("peak block", InBag);
        Game.Play("0 up");
        var highest = rest;
        for (var frame = 0; frame < 30; frame++)
        {
            // The hop is over quickly, so the height is sampled frame by frame for 30 frames. The
            // block must rise by 0.1 to 0.25 and end where it began.
            Game.Run(Game.Frame);
            highest = MathF.Max(highest, Game.Find("moon block").LocalPosition.y);
        }

        Assert.InRange(highest - rest, 0.1f, 0.25f);
        Assert.Equal(rest, Game.Find("moon block").LocalPosition.y, 0.001f);
        Put("peak block", "toy-box");

        Hold("school-bag", "nana", up: -0.2f);
        // A bag that is carried hides what is in it. After two doors and a restart a press shows
        // all three things again, in the order they went in.
        Assert.False(IsShown("wax-crayon"));
        GoThrough("door-to-street");
        TakeThrough("school-bag", "arrow-left");
        Restart();
        Assert.Equal("garden", Rooms.CurrentRoom!.Name);
        Press("school-bag");
        Assert.Equal(["wax-crayon", "moon block", "dot block"], Game.Find<Socket>(InBag).elements.Where(held => IsShown(held.Name)).Select(static held => held.Name));

        Game.Play($"0 down {Game.At("dot block", up: 0.15f)}\n0.5 move {Game.At("dot block", -2)}\n0.7 up");
        Assert.Equal(2, Game.Find<Socket>(InBag).Count);
    }

    [Fact]
    public void A_basket_hides_its_things_under_the_bed_and_spills_them_into_the_toy_box()
    {
        Hold("toy basket", "under-the-bed/Dark", up: -0.25f);
        LetGo();
        Assert.False(IsShown("duckling"));

        Restart();
        Hold("toy basket", "bookcase", up: -0.25f);
        // Lifting the basket out from under the bed shows its things again, also when the game was
        // restarted in between.
        Assert.True(IsShown("duckling"));

        MoveTo("toy-box/Rim");
        LetGo();
        Game.Run(1);
        Assert.Equal("nothing", Holds("toy basket/Inside"));
        // The duckling leaves the basket and becomes a child of the toy box's "Bottom".
        Assert.Equal("Bottom", Game.Find("duckling").Parent!.Name);
    }

    [Fact]
    public void A_structure_is_kept_with_its_room()
    {
        var structure = Game.Find("toy-box").GameObject.Add<StructureBase>();
        (structure.version, structure.data) = (3, DataAsset.Create<StructureData>());
        structure.data.modules = [new() { name = "lid", sibling = 2, comps = [new() { type = "Lively", json = "{}" }] }];

        Restart();
        // Looked up anew, because the component added above belongs to the room as it was before
        // the restart.
        structure = Game.Find<StructureBase>("toy-box");
        var lid = Assert.Single(structure.data!.modules);
        Assert.Equal((3, "lid", 2, "{}"), (structure.version, lid.name, lid.sibling, Assert.Single(lid.comps).json));
    }

    [Fact]
    public void Conditions_know_how_a_thing_is_handled()
    {
        string[] conditions = ["is_stackable is", "is_breakable is_not", "is_contextual is_not", "is_scrollable is_not"];
        // Each entry is placed into a sentence such as "target is_stackable is x". For a moon
        // block the first must hold, and so must the three negated ones.
        Assert.All(conditions, condition => Assert.True(RawConditions.Check(null, Game.Find("moon block").GameObject, $"target {condition} x")));
    }

    /// <summary>
    /// Leaves the bedroom's bin with the teddy below and the ball on top. The ball has to go
    /// through the kitchen's tube first and needs time to arrive before it can be picked up here.
    /// It keeps the kitchen as its home, which the callers rely on.
    /// </summary>
    private void ThrowInTeddyAndTheKitchensBall()
    {
        Game.GoTo("kitchen");
        Hold("football", "tube-to-bedroom/Mouth");
        LetGo();
        Game.Run(2);
        Game.GoTo("bedroom");
        Game.Run(3);
        Put("loving-teddy", Bin);
        AssertOnTop("loving-teddy");
        Put("football", Bin);
    }

    private void AssertOnTop(string thing)
    {
        // The bin's socket lists everything in it, but things below the top have scale 0.
        // Assert.Single therefore also proves that no second one is shown.
        var shown = Assert.Single(Game.Find<Socket>(Bin).elements, static held => held.Transform.LocalScale.x > 0);
        Assert.Equal(thing, shown.Name);
        // The shown thing is shrunk to fit, so its width is multiplied by its scale. It must stay
        // visible, at least 0.4, and within the bin's maxWidth.
        Assert.InRange(shown.CalculateBoundsFromRenderers().width * shown.Transform.LocalScale.x, 0.4f, Game.Find<Trashcan>("bin").maxWidth + 0.02f);
    }
}
