/*
 * Plays the café's oven, blender, candy cart, stage and lamps with scripted fingers, and judges by
 * object paths, socket contents and what is shown. The usual course is to put things in place, let
 * game time run, often restart or leave the room halfway, and look again. Objects are found by
 * path at the moment of use, so dough that has gone into the oven is found below the hearth.
 * Screen positions are worked out when a script is built, which is why CarryDough turns the view
 * first.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class CafeTests() : RoomPlay("cafe")
{
    /// <summary>
    /// Each new piece of dough bears this name, so a test that needs two at once renames the first
    /// before it fetches the second.
    /// </summary>
    private const string Dough = "pizza-dough(Clone)";
    private const string Hearth = "stone-oven/Hearth";

    /// <summary>
    /// The last value is the middle of the sprite's name: mushroom with salami gives baked-salami-4
    /// while four slices are left, and baked-salami-3 after one is eaten.
    /// </summary>
    [Theory]
    [InlineData("mushroom", "salami", "salami")]
    [InlineData("prawn", "olive", "garden")]
    public void A_pizza_looks_like_its_toppings_and_lacks_its_slice_after_a_restart(string first, string second, string pizza)
    {
        Game.Run(2.5f);
        Put(first, Dough + "/Look/Toppings");
        Put(second, Dough + "/Look/Toppings");
        CarryDough(Hearth);
        var tray = $"{Hearth}/{Dough}/Look/Baked/Tray";
        Assert.Equal($"baked-{pizza}-4", Picture(tray + "/Four").Sprite!.Name);

        Hold(tray, "tilda" + Mouth, seconds: 4);
        LetGo();
        Restart();
        Game.Run(3);

        Assert.True(IsShown(tray + "/Three"));
        Assert.Equal($"baked-{pizza}-3", Picture(tray + "/Three").Sprite!.Name);
        Assert.Equal(3, Game.Find<Socket>(tray + "/Slices").Count);
        // Baking changes the pizza's look and not this flag, which an apple does get in the oven.
        Assert.False(Game.Find<FoodItem>($"{Hearth}/{Dough}").isCooked);
        Assert.Equal(2, Game.Find<Socket>($"Bowl of {first}/Inside").Count);
    }

    [Fact]
    public void A_pizza_is_eaten_to_the_end_and_frees_the_oven_for_the_next()
    {
        Game.Run(2.5f);
        CarryDough(Hearth);
        for (var slice = 0; slice < 4; slice++)
        {
            Hold($"{Hearth}/{Dough}/Look/Baked/Tray", "tilda" + Mouth);
            Game.Run(4);
            LetGo();
        }

        Assert.Equal("nothing", Holds(Hearth));
        Assert.False(IsShown("stone-oven/Fire"));
        CarryDough(Hearth);
        Assert.True(IsShown($"{Hearth}/{Dough}/Look/Baked"));
    }

    [Fact]
    public void A_pizza_takes_the_place_of_what_is_in_the_oven_but_no_slice_or_topping_takes_its_own()
    {
        Put("salami", Hearth);
        Game.Run(10);
        CarryDough(Hearth);
        Assert.Equal((Dough, "floor"), (Holds(Hearth), Game.Find("salami").Parent!.Name));

        var tray = $"{Hearth}/{Dough}/Look/Baked/Tray";
        Game.LookAt(Hearth);
        // Dragging the tray pulls off a slice, which is let go close to the hearth. The pizza must
        // keep its place with three slices, also when a topping is put there next.
        Game.Drag(tray, right: 0.3f, up: 0.3f);
        Put("more salami", Hearth);
        Assert.Equal((Dough, 3), (Holds(Hearth), Game.Find<Socket>(tray + "/Slices").Count));

        // Renamed so that the dough's name can only mean the next piece.
        Game.Find($"{Hearth}/{Dough}").Name = "first pizza";
        CarryDough(Hearth);
        Restart();
        Assert.Equal((Dough, "floor"), (Holds(Hearth), Game.Find("first pizza").Parent!.Name));
        Assert.Equal(3, Game.Find<Socket>("first pizza/Look/Baked/Tray/Slices").Count);
    }

    [Fact]
    public void Toppings_of_dough_that_is_thrown_away_grow_back_and_a_pizza_that_is_fished_out_has_its_slices()
    {
        const string bin = "pedal-bin/Inside";
        Game.Run(2.5f);
        Put("salami", Dough + "/Look/Toppings");
        CarryDough(bin);
        Game.Run(3);

        Assert.Equal(2, Game.Find<Socket>("Bowl of salami/Inside").Count);

        Game.Find($"{bin}/{Dough}").Name = "dough";
        FishOut();
        Put("dough", Hearth);
        CarryDough(bin, "dough");
        FishOut();
        Assert.Equal(4, Game.Find<Socket>("dough/Look/Baked/Tray/Slices").Count);

        // Left in the bin this time, the pizza is gone after the restart, and Find throws for a
        // name it cannot find.
        CarryDough(bin, "dough");
        Assert.Equal("dough", Holds(bin));
        Restart();
        Assert.Throws<KeyNotFoundException>(() => Game.Find("dough"));

        void FishOut()
        {
            Press("pedal-bin/Handle"); // opens the lid
            Press("pedal-bin/Handle");
            Assert.Equal("nothing", Holds(bin));
        }
    }

    [Fact]
    public void An_apple_cooks_as_usual()
    {
        Put("green-apple", Hearth);
        Game.Run(4.5f);

        Assert.True(Game.Find<FoodItem>("green-apple").isCooked);
    }

    [Fact]
    public void Fruit_becomes_a_drink_of_its_colours_although_the_game_ends_meanwhile()
    {
        Press("blender/Button");
        Assert.False(IsShown("blender/Light"));

        // The expected colour is the mean of both fruits, read before they go into the cup. Only
        // green is compared, within 0.01.
        var mix = (Game.Find<DataHolderColor>("strawberry").GetValue() + Game.Find<DataHolderColor>("banana").GetValue()) * 0.5f;
        Put("strawberry", "blender-cup");
        Put("banana", "blender-cup");
        Press("blender/Button");
        Assert.True(IsShown("blender/Light"));
        Restart();
        Game.Run(4);

        var drink = Game.Find<LiquidItem>("blender-cup");
        Assert.True(drink.IsFull);
        Assert.Equal(mix.g, drink.color.g, 0.01f);
        // A full cup takes no more fruit and does not start the blender again, but it can be
        // picked up.
        Put("grapes", "blender-cup");
        Assert.Equal("nothing", Holds("blender-cup/Look/Body/Fruit"));
        Press("blender/Button");
        Assert.False(IsShown("blender/Light"));
        Assert.True(Game.Find<Draggable>("blender-cup").draggableCollider!.Enabled);
    }

    [Fact]
    public void The_whirl_has_the_colour_of_the_mix_also_where_no_light_falls()
    {
        // With no renderers the receiver has nothing to tint, so the colour seen below cannot have
        // come by way of it. One fruit alone makes a mix of its own colour.
        Game.Find<FlatLightReceiver>("blender-cup").renderers = [];
        Put("strawberry", "blender-cup");
        var colour = Game.Find<DataHolderColor>("strawberry").GetValue();
        Press("blender/Button");
        var whirl = Picture("blender-cup/Look/Body/Whirl");
        Assert.Equal((colour, true), (whirl.Color, whirl.Enabled));
    }

    [Fact]
    public void Nothing_is_blended_in_a_cup_that_another_finger_takes_off_during_the_press()
    {
        Put("strawberry", "blender-cup");
        var cup = Game.FindPoint(Game.Find<Draggable>("blender-cup"))!.Value;
        // Finger 1 is on the button from 0 to 0.3, while finger 2 grips the cup at 0.05 and has
        // pulled it aside by 0.2. The stand is empty when the button is released, so the blender
        // must not start.
        Game.Play($"0 down {Game.At("blender/Button")} 1\n0.05 down {Game.At(cup)} 2\n0.2 move {Game.At(cup + new Vector2(-2, 1))} 2\n0.3 up 1\n0.4 up 2\n1 move 0 0 9");

        Assert.Equal("nothing", Holds("blender/Stand"));
        Assert.False(IsShown("blender/Light"));
    }

    [Fact]
    public void A_smoothie_is_drunk_and_its_fruit_grows_back()
    {
        Put("strawberry", "blender-cup");
        Press("blender/Button");
        Game.Run(7);
        Assert.Equal(4, Game.Find<Socket>("Bar/Crate").Count);

        // The finger goes on holding the cup at the mouth for the next five seconds, since LetGo
        // comes only after the move back to the stand.
        Hold("blender-cup", "tilda" + Mouth, seconds: 1);
        Game.Run(5);
        Assert.Equal(0, Game.Find<LiquidItem>("blender-cup").amount, 0.01f);
        MoveTo("blender/Stand");
        LetGo();
        Put("banana", "blender-cup");
        Press("blender/Button");
        Assert.True(IsShown("blender/Light"));
    }

    [Fact]
    public void Candy_after_candy_is_spun_and_eaten_and_neither_sugar_nor_sticks_run_out()
    {
        Press("candy-cart/Button");
        for (var candy = 0; candy < 4; candy++)
        {
            if (candy == 3)
            {
                // The third candy is followed by no wait, so the room is left right after the
                // meal. After the return and 13 seconds more, stick and sugar must serve a fourth
                // time.
                Assert.Equal(3, Game.Find<ActionSpriteAnimator>("sugar-bag").currentIndex);
                GoOutAndReturn();
                Game.Run(13);
            }

            // A scale of 0.25 is a bare stick and 1 a full candy, so each round first proves that
            // the stick is bare again.
            Assert.Equal(0.25f, Game.Find("Second stick/Look/Candy").LocalScale.x, 0.01f);
            Put("Second stick", "candy-cart/Holder");
            Hold("sugar-bag", "candy-cart/Hopper", seconds: 0.8f);
            LetGo();
            Game.Run(1.5f);
            Assert.Equal(1, Game.Find("Second stick/Look/Candy").LocalScale.x, 0.01f);
            Assert.Equal(0, Game.Find("sugar-bag/Look/Body").LocalRotation.z, 0.01f);

            Hold("Second stick", "tilda" + Mouth, seconds: 3);
            LetGo();
            Game.Run(candy == 2 ? 0 : 4);
        }

        Assert.Equal(2, Game.Find<Socket>("candy-cart/Jar").Count);
    }

    [Fact]
    public void What_is_let_go_above_somebody_does_not_vanish_behind_the_head()
    {
        var apple = Bring("apple", Game.Find("gino").Position.x + 2);
        Hold(apple, "gino/Body/Head");
        Game.Play($"0 move {Game.At("gino/Body/Head", up: 3)}\n0.5 up\n1.5 move 0 0 9");
        Assert.Equal("floor", Game.Find(apple).Parent!.Name);
    }

    [Fact]
    public void The_lamps_run_from_one_tap_to_the_next_also_over_a_restart()
    {
        bool Run()
        {
            var before = Picture("Lamps/1").Color;
            Game.Run(0.4f);
            return Picture("Lamps/1").Color != before;
        }

        Press("Lamps");
        Restart();
        Assert.True(Run());
        // The lamps still run after the restart, so this tap stops them instead of starting them.
        Press("Lamps");
        Assert.False(Run());
    }

    [Fact]
    public void Threads_fly_only_while_the_drum_turns_until_a_stick_has_gathered_them()
    {
        bool Fly() => Game.Find<ParticleSystemEntity>("candy-cart/Wisps").IsEmitting;
        Press("candy-cart/Button");
        Hold("sugar-bag", "candy-cart/Hopper", seconds: 0.8f);
        LetGo();
        Assert.True(Fly());
        Press("candy-cart/Button");
        Assert.False(Fly());
        // The sugar is not lost when the motor stops: a third press brings the threads back with
        // no more poured in.
        Press("candy-cart/Button");
        Assert.True(Fly());
        Put("Second stick", "candy-cart/Holder");
        Game.Run(2);
        Assert.False(Fly());
        Assert.Equal(1, Game.Find("Second stick/Look/Candy").LocalScale.x, 0.01f);
    }

    [Fact]
    public void A_candy_that_was_being_spun_can_be_taken_and_the_motor_runs_on()
    {
        Put("Second stick", "candy-cart/Holder");
        Press("candy-cart/Button");
        Hold("sugar-bag", "candy-cart/Hopper", seconds: 1);
        // Halfway through, the stick cannot be gripped. The restart completes the candy and frees
        // it, while the moving holder shows that the motor still turns.
        Assert.False(Game.Find<Draggable>("Second stick").draggableCollider!.Enabled);
        Restart();

        var holder = Game.Find("candy-cart/Holder");
        var before = holder.LocalPosition;
        Game.Run(0.2f);
        Assert.NotEqual(before, holder.LocalPosition);
        Assert.Equal(1, Game.Find("Second stick/Look/Candy").LocalScale.x, 0.01f);
        Assert.True(Game.Find<Draggable>("Second stick").draggableCollider!.Enabled);
    }

    [Fact]
    public void A_cape_calls_up_its_poster_and_the_stage_loses_nobody()
    {
        Put("sea-cape", "tilda/Body/Torso");
        for (var pull = 0; pull < 5; pull++)
        {
            // The chair in front changes with the lever, so its name is asked anew in each round.
            var front = Game.Find<Zorvi2StoryPoster>("Poster wall").chairSocket!.Transform.Parent!.Name;
            Hold("tilda/Body/Head", $"{front}/Place to sit");
            LetGo(Game.At($"{front}/Place to sit", up: 1));
            Assert.True(IsShown("Poster wall/Sea"));

            if (pull == 0)
            {
                // Another cape is only held there.
                Hold("wood-cape", "tilda/Body/Torso");
                // Carried away before the finger lets go, the second cape is never put on, so the
                // sea poster must stay.
                MoveTo("Stage/Lever");
                LetGo();
                Assert.True(IsShown("Poster wall/Sea"));
            }

            // The second round ends with a restart instead of the lever. Both must take the poster
            // down, leave two chairs standing and keep tilda in sight.
            if (pull == 1) Restart();
            else Press("Stage/Lever");
            Game.Run(1.5f);
            Assert.True(IsShown("tilda"));
            Assert.False(IsShown("Poster wall/Sea"));
            Assert.Equal(2, Game.Find<Zorvi2StoryChair>("Stage").gameobjects.Count(static chair => chair!.IsActiveInHierarchy));
        }
    }

    [Fact]
    public void Who_sits_on_the_chair_that_is_put_away_stays_in_the_room()
    {
        Hold("gino/Body/Head", "Toadstool/Place to sit");
        LetGo(Game.At("Toadstool/Place to sit", up: 1.2f));
        Assert.Equal("gino", Holds("Toadstool/Place to sit"));

        Press("Stage/Lever");
        Assert.False(IsShown("Toadstool"));
        Assert.True(IsShown("gino"));
    }

    /// <summary>Each visit begins with the first two chairs.</summary>
    [Fact]
    public void Who_sits_on_the_third_chair_stands_on_the_stage_at_the_next_visit()
    {
        for (var pull = 0; pull < 4; pull++)
        {
            Press("Stage/Lever");
            Game.Run(1.5f);
        }

        Hold("tilda/Body/Head", "Boat/Place to sit");
        LetGo(Game.At("Boat/Place to sit", up: 1.2f));
        Assert.Equal("tilda", Holds("Boat/Place to sit"));
        GoOutAndReturn();
        AssertStands();
        Restart();
        AssertStands();

        void AssertStands()
        {
            var tilda = Game.Find<Draggable>("tilda");
            Assert.Equal((false, false, "Boards/Top"), (IsShown("Boat"), tilda.IsFalling, $"{tilda.Transform.Parent!.Parent!.Name}/{tilda.Transform.Parent.Name}"));
            // Her lowest point must be at the top of the edge collider, so she neither hangs in
            // the air nor sinks into the boards.
            Assert.Equal(tilda.Transform.Parent.Get<EdgeCollider2D>()!.WorldBounds.Max.y, tilda.GetLowestPoint, 0.01f);
        }
    }

    [Fact]
    public void What_lies_on_the_chair_that_is_put_away_stays_on_the_stage()
    {
        var toy = Bring("loving-teddy", 9);
        Game.Carry(toy, "Toadstool/Place to sit/Cushion", up: 0.4f);
        // The toy has become a child of the chair, so hiding the chair would hide it too unless it
        // is moved out first.
        Assert.True(Game.Find(toy).IsChildOf(Game.Find("Toadstool")));

        Press("Stage/Lever");
        Assert.Equal((false, true), (IsShown("Toadstool"), IsShown(toy)));
    }

    [Fact]
    public void A_pizza_goes_out_to_the_square_and_back_and_the_motor_is_not_heard_there()
    {
        // Looks through the stage's scenes, so a loop that went on in the café would be counted
        // although the square is the current room.
        static int Loops() => Stage.Current.Scenes.GetAll<AudioSource>().Count(static source => source is { IsPlaying: true, Clip.Name: "candy-motor" or "crackle" });

        Press("candy-cart/Button");
        Game.Run(2);
        CarryDough(Hearth);
        Assert.Equal(2, Loops());
        var pizza = $"{Hearth}/{Dough}";
        // Gripped by its edge, the whole pizza comes along, and it stays in the hand because the
        // script has no up. Gripped by the tray, as on the way back, it gives a slice.
        Game.Play($"0 down {Game.At(pizza, right: 0.7f)}\n0.1 move {Game.At(pizza, up: 1)}");
        GoThrough("door-to-square");
        Assert.Equal(("square", 0), (Rooms.CurrentRoom!.Name, Loops()));

        Hold(Dough + "/Look/Baked/Tray", "door-to-cafe/Way");
        GoThrough("door-to-cafe");
        Assert.Equal("cafe", Rooms.CurrentRoom.Name);
        Assert.True(IsShown("pizza-slice"));
    }

    /// <summary>By the edge of its board, since toppings lie in its middle.</summary>
    private void CarryDough(string to, string dough = Dough)
    {
        Game.LookAt(dough);
        // Ends without an up, so the finger keeps the dough while the view turns to the goal.
        Game.Play($"0 down {Game.At(dough, right: 0.7f)}\n0.1 move {Game.At(dough, right: 0.7f, up: 0.3f)}");
        Game.LookAt(to);
        // Finger 9 has touched nothing; its move only carries the script on to 0.8, which gives
        // the dough time after its release at 0.2.
        Game.Play($"0 move {Game.At(to, right: 0.5f)}\n0.2 up\n0.8 move 0 0 9");
    }
}
