/*
 * Plays scenes in the kitchen with a scripted finger that puts things into sockets, presses knobs
 * and doors and holds food to mouths. The outcome is read from sprites, colours, active objects
 * and the flags of the items. Many tests put a Restart in the middle, to see what is kept;
 * afterwards they look things up again by path and use no reference from before. The long runs of
 * 21 or 41 seconds give eaten food the time to come back.
 */
using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Frying, baking, toasting and eating, in the real kitchen.</summary>
public sealed class KitchenTests : KitchenPlay
{
    private const string Burner = "cooker/Right burner";
    private const string Bed = "bed/Inside";

    [Fact]
    public void An_apple_is_eaten_bite_by_bite_also_across_a_restart_and_grows_back_whole()
    {
        // A tenth of a second is enough to open the mouth; the bitten picture is expected only 0.4
        // seconds later.
        Hold("apple", "mia" + Mouth, 0.1f);
        Assert.True(Game.Find("mia/Body/Head/Face/Mouth/Open").GameObject.IsActive);
        Game.Run(0.4f);
        Assert.Equal("apple-bitten", Picture("apple/Look").Sprite!.Name);

        Restart();
        Assert.Equal("apple-bitten", Picture("apple/Look").Sprite!.Name);
        Assert.False(Game.Find("mia/Body/Head/Face/Mouth/Open").GameObject.IsActive);
        // The bitten apple is finished here, so the bites from before the restart must still
        // count.
        Hold("apple", "mia" + Mouth, 2.1f);
        Assert.False(Game.Find("apple").GameObject.IsActive);
        Assert.Equal((int)CharacterEmotionType.Laugh, Game.Find<CharacterFace>("mia/Body/Head/Face").currentEmotion);

        Restart();
        Game.Run(21);
        Assert.Equal("apple", Picture("Apple bowl/Inside/apple/Look").Sprite!.Name);
        // The picture must also sit in its own place again, not just be whole.
        Assert.Equal(Vector3.Zero, Game.Find("apple/Look").LocalPosition);
        Hold("apple", "mia" + Mouth, 0.5f);
        Assert.False(Food("apple").IsFull);
    }

    [Fact]
    public void Closed_right_after_the_last_bite_the_food_is_eaten_all_the_same_and_comes_back_raw()
    {
        // It is cooked for a while first, or the white at the end would not show that it came back
        // raw.
        Food("apple").StartCooking();
        Game.Run(2);
        Food("apple").StopCooking();
        var isEaten = false;
        Food("apple").OnConsumed += () => isEaten = true;
        Hold("apple", "mia" + Mouth);
        // Going frame by frame puts the restart right behind the last bite. The limit of 5 seconds
        // ends the loop if the event does not come.
        for (var time = 0f; time < 5 && !isEaten; time += Game.Frame) Game.Run(Game.Frame);

        Restart();
        Assert.False(IsShown("apple"));
        Game.Run(21);
        Assert.Equal((true, true, Color.White), (IsShown("apple"), Food("apple").IsFull, Picture("apple/Look").Color));
    }

    [Fact]
    public void An_egg_fries_burns_is_eaten_and_comes_back_raw_to_fry_as_the_first_time()
    {
        var colours = new List<Color>();
        for (var round = 0; round < 2; round++)
        {
            var egg = Food("egg");
            Assert.True(Game.Find("egg/Look/Shell").GameObject.IsActive);
            Put("egg", "pan/Inside");
            Press(Burner + "/Knob");
            Game.Run(3.2f);
            Assert.False(egg.isCooked);
            // This colour is taken after 3.2 seconds in both rounds. Heat left over from the first
            // round would make the second one darker or lighter at the same moment.
            colours.Add(Picture("egg/Look/Broken").Color);
            // The egg must turn from raw to cooked between 3.2 and 3.8 seconds of frying.
            Game.Run(0.6f);
            Assert.Equal((true, false), (egg.isCooked, egg.isBurned));
            if (round == 1) break;

            Game.Run(4);
            Assert.True(egg.isBurned);
            Game.Run(1.5f);
            // The burner is put out here, so that the press in the second round lights it again.
            Press(Burner + "/Knob");
            Hold("egg", "ada" + Mouth, 2.6f);
            LetGo();
            Game.Run(21);
            Assert.Equal((false, false, Color.White), (egg.isCooked, egg.isBurned, Picture("egg/Look/Broken").Color));
        }

        // Color32 has whole steps for each channel, so tiny differences between floats do not fail
        // the test.
        Assert.Equal((Color32)colours[0], (Color32)colours[1]);
    }

    [Fact]
    public void A_burner_cooks_on_after_a_restart_and_not_what_is_lifted_off_it()
    {
        Put("fish", "pan/Inside");
        Press(Burner + "/Knob");
        Game.Run(1.5f);
        Restart();
        Game.Run(4);
        Assert.True(Food("fish").isCooked);

        // The knob is not touched again, so it is the lifting of the pan that must end both the
        // cooking and the sizzling.
        Hold("pan", "counter/Top");
        Game.Run(5);
        Assert.False(Food("fish").isBurned);
        Assert.False(Game.Find(Burner + "/Sizzle").GameObject.IsActive);
    }

    [Fact]
    public void An_egg_left_half_fried_cooks_on_when_the_player_returns()
    {
        Put("egg", "pan/Inside");
        Press(Burner + "/Knob");
        Game.Run(1.5f);
        Assert.False(Food("egg").isCooked);

        Game.GoTo("street");
        Game.GoTo("kitchen");
        // With the 1.5 seconds from before this makes 5, well over the 3.8 by which an egg is
        // cooked when it fries without a break.
        Game.Run(3.5f);
        Assert.True(Food("egg").isCooked);
    }

    [Fact]
    public void The_oven_bakes_behind_its_shut_door_and_is_off_and_dark_after_a_restart()
    {
        const string oven = "cooker/Oven";
        // The door is still shut, so the rack must refuse the pizza.
        Put("pizza", oven + "/Rack");
        Assert.Equal("nothing", Holds(oven + "/Rack"));

        Press(oven + "/Door");
        Put("pizza", oven + "/Rack");
        Assert.Equal(Color.White, Picture(oven + "/Rack/pizza/Look").Color);
        Press(oven + "/Door");
        Game.Run(2);
        Assert.True(Game.Find(oven + "/Glow").GameObject.IsActive);

        Restart();
        // The bell is counted from before the idle 4 seconds, so a ring in them would spoil the
        // single one expected at the end.
        var (rings, shade) = (0, Picture("pizza/Look").Color);
        Game.Find<Oven>(oven).OnNormalCookEnded += () => rings++;
        Game.Run(4);
        Assert.False(Game.Find(oven + "/Glow").GameObject.IsActive);
        Assert.Equal(shade, Picture("pizza/Look").Color);
        // The two seconds before the restart must have left a tint, or the equal shades above
        // would say nothing.
        Assert.NotEqual(Color.White, shade);

        // Opening and shutting the door sets the oven going again.
        Press(oven + "/Door");
        Press(oven + "/Door");
        Game.Run(4);
        Assert.Equal((1, true), (rings, Food("pizza").isCooked));
    }

    [Fact]
    public void The_microwave_runs_only_shut_and_stops_when_it_is_opened()
    {
        var microwave = Game.Find<Oven>("microwave");
        Press("microwave/Button");
        Assert.True(microwave.isOn);
        Press("microwave/Door");
        Press("microwave/Button");
        Game.Run(4);
        Assert.Equal((false, false), (microwave.isOn, Food("pie").isCooked));

        // Now the door is shut but nothing is inside, and the button must still not start it.
        Put("pie", "table/Top");
        Press("microwave/Door");
        Press("microwave/Button");
        Assert.Equal((true, false), (microwave.DoorIsClosed(), microwave.isOn));
    }

    [Fact]
    public void The_toaster_waits_for_a_finger_and_flings_toast_high()
    {
        Game.Run(1);
        // The slice is kept as a reference, because its path through the slot no longer leads to
        // it once it has flown out.
        var slice = Game.Find("toaster/Slot/toast");
        var (start, highest) = (slice.Position.y, 0f);
        Assert.Equal(Color.White, Picture("toast/Look").Color);

        Press("toaster");
        // 180 steps of 0.05 seconds make 9 seconds, fine enough to catch the top of the flight.
        for (var i = 0; i < 180; i++)
        {
            Game.Run(0.05f);
            highest = MathF.Max(highest, slice.Position.y - start);
        }

        Assert.True(highest > 1.5f, $"It flew {highest} high.");
        Assert.Equal((true, false), (Food("toast").isCooked, Food("toast").isBurned));
        Assert.Equal("nothing", Holds("toaster/Slot"));

        // The slot is empty by now, so switching on must give no steam.
        Game.Find<Toaster>("toaster").SwitchOn();
        Assert.False(IsShown("toaster/Steam"));
    }

    [Fact]
    public void Ketchup_shrinks_with_the_bites_and_is_there_after_a_restart()
    {
        Hold("ketchup", "sausage/Under the bottle", 0.3f);
        MoveTo("counter/Top");
        LetGo();
        var whole = Game.Find("sausage/Look/Ketchup").LocalScale.x;
        Hold("sausage", "ada" + Mouth, 1.3f);
        var left = Game.Find("sausage/Look/Ketchup").LocalScale.x;
        // If the ketchup was 1 wide, it must now be under 0.6; the same width has to come back
        // after the restart.
        Assert.True(left < whole * 0.6f);

        Restart();
        Assert.Equal("sausage-end", Picture("sausage/Look").Sprite!.Name);
        Assert.Equal((true, false), (Picture("sausage/Look/Ketchup").Enabled, Picture("sausage/Look/Mustard").Enabled));
        Assert.Equal(left, Game.Find("sausage/Look/Ketchup").LocalScale.x);
    }

    [Fact]
    public void Spaghetti_is_eaten_only_from_a_plate_and_waits_in_the_pot_again()
    {
        Hold("spaghetti", "ada" + Mouth, 1);
        // Without a plate the mouth does not even open.
        Assert.True(Food("spaghetti").IsFull);
        Assert.False(Game.Find("ada/Body/Head/Face/Mouth/Open").GameObject.IsActive);
        MoveTo("Clean plate/Top");
        LetGo();

        // A finger on the spaghetti has the plate.
        Hold("Clean plate", "ada" + Mouth, 0.6f);
        Game.Run(2);
        Assert.Equal("nothing", Holds("Clean plate/Top"));
        LetGo();

        Game.Run(21);
        Hold("pot/Look/Body/Inside/spaghetti", "ada" + Mouth, 1);
        // This is read while the finger still holds the spaghetti, which is why the pot is empty;
        // being full shows that it was not eaten without a plate.
        Assert.Equal((true, "nothing"), (Food("spaghetti").IsFull, Holds("pot/Look/Body/Inside")));
    }

    [Fact]
    public void Spaghetti_is_grabbed_where_it_shows_above_its_plate()
    {
        Put("spaghetti", "Clean plate/Top");
        for (var visit = 0; visit < 2; visit++)
        {
            var heap = Picture("Clean plate/Top/spaghetti/Look").WorldBounds;
            Game.LookAt("Clean plate");
            // A heap that starts at 2 and is 1 high is touched at 2.3, 2.6 and 2.85, and each
            // touch must get the plate below it.
            Assert.All((float[])[0.3f, 0.6f, 0.85f], height => Assert.True(PlayedGame.Gets(Game.Find<Draggable>("Clean plate"), new Vector2(heap.center.x, heap.Min.y + heap.Size.y * height)), $"{height}"));
            Restart();
        }
    }

    [Fact]
    public void Food_that_another_finger_takes_off_a_held_plate_is_not_eaten_any_more()
    {
        Game.LookAt("plate");
        // The last number in a line of the script tells the fingers apart. Finger 1 takes the
        // plate off its middle, and finger 2 later takes the hamburger.
        Game.Play($"0 down {Game.At("plate", 0.42f)} 1\n0.1 move {Game.At("plate", 0.42f, 0.3f)} 1");
        Game.LookAt("mia");
        Game.Play($"0 move {Game.At("mia" + Mouth, 0.42f, -0.2f)} 1\n0.6 move {Game.At("mia" + Mouth, 0.42f, -0.2f)} 1");
        var burger = Food("hamburger");
        Assert.False(burger.IsFull);

        Game.Play($"0 down {Game.At("hamburger")} 2");
        Game.Run(0.1f);
        Game.Play($"0 move {Game.At("hamburger", 2.5f, 1)} 2");
        var bites = 0;
        // Bites are counted only from here, after the hamburger has left the plate that finger 1
        // still holds at the mouth.
        burger.OnConsuming += () => bites++;
        Game.Run(3);
        Assert.Equal((0, true, false), (bites, IsShown("hamburger"), Game.Find("mia/Body/Head/Face/Mouth/Open").GameObject.IsActive));

        // Held to the mouth by finger 2 the hamburger is eaten again, so the zero before came from
        // its being taken away.
        Game.Play($"0 move {Game.At("mia" + Mouth)} 2\n0.7 move {Game.At("mia" + Mouth)} 2");
        Assert.NotEqual(0, bites);
    }

    [Fact]
    public void Spaghetti_whose_plate_broke_is_picked_up_and_needs_another()
    {
        Put("spaghetti", "Clean plate/Top");
        Put("Clean plate", "ice-machine");
        Game.Run(1);
        Assert.True(IsShown("Clean plate/Shards"));

        Restart();
        // The broken plate has these 9 seconds to become usable, as the spaghetti is put on it
        // below.
        Game.Run(9);
        Hold("spaghetti", "ada" + Mouth, 1);
        Assert.True(Food("spaghetti").IsFull);
        MoveTo("Clean plate/Top");
        LetGo();
        Assert.Equal("spaghetti", Holds("Clean plate/Top"));
    }

    [Fact]
    public void A_lollipop_leaves_its_stick()
    {
        Hold("lollipop", "ben" + Mouth, 4);
        // Unlike the apple, which goes inactive when it is finished, the lollipop stays as a
        // stick.
        Assert.True(Game.Find("lollipop").GameObject.IsActive);
        Assert.Equal("lollipop-stick", Picture("lollipop/Look").Sprite!.Name);
        LetGo();
        Restart();
        Game.Run(41);
        Assert.Equal("lollipop", Picture("lollipop/Look").Sprite!.Name);
    }

    [Fact]
    public void A_sleeper_eats_nothing()
    {
        Game.GoTo("bedroom");
        Game.Carry("nana", Bed);
        var sleeper = Game.Find<Socket>(Bed).FirstHeld()!;
        // The snack is a copy made above the sleeper and in the same scene, with a name of its own
        // by which it can be found.
        Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("pear")!, sleeper.Transform.Position with { y = 1 }, Quaternion.Identity, sleeper.GameObject.Scene).Name = "snack";
        Game.Run(0.5f);
        Hold("snack", sleeper.Name + Mouth, 1.5f);
        // This shows that the finger really had the snack, so that it is not full merely because
        // the drag missed.
        Assert.True(Game.Find<Draggable>("snack").WasDragged);
        Assert.True(Food("snack").IsFull);
    }

    [Theory]
    [InlineData("food without animator", "Framework.Extensions.FoodItem Requires ActionSpriteAnimator or ActionGameObjectAnimator!")]
    [InlineData("pan without socket", "Framework.Custom.Stove The Frying Pan doesn't have a socket")]
    [InlineData("cup without volume", "has no volume")]
    public void A_badly_made_thing_is_told_once_and_stays_a_thing_to_carry(string fault, string complaint)
    {
        var (model, places) = fault switch
        {
            "food without animator" => (Game.Find("pizza"), new[] { "ada" + Mouth }),
            "pan without socket" => (Game.Find("pan"), [Burner + "/Place"]),
            _ => (Game.Find("Third glass"), ["juice-machine/Under yellow"]),
        };
        Hold(model.Name, "Second bowl");
        LetGo();
        // What the model carries decides the damage: a cup loses its volume, food its animator,
        // and anything else its socket.
        if (model.Get<LiquidItem>() is { } cup) cup.volume = 0;
        else if (model.Get<ActionSpriteAnimator>() is { } animator) Platform.Object.DestroyNow(animator);
        else Platform.Object.DestroyNow(model.Find("Inside")!.GameObject);
        var name = model.Name;

        // Listening starts before the restart, so complaints made while loading count towards the
        // single one allowed.
        var told = Complaints.Expect(complaint);
        Restart();
        Hold(name, places[0], 1.5f);
        LetGo();
        Press("juice-machine/Yellow button");
        Press(Burner + "/Knob");

        Assert.Single(told);
        Assert.True(MathF.Abs(Game.Find(name).Position.x - Game.Find(places[0]).Position.x) < 1);
        // Only a cup has an amount to check; the pizza and the pan pass with null.
        Assert.True(Game.Find(name).Get<LiquidItem>() is null or { amount: 0, IsEmpty: true });
    }
}
