/*
 * Fills, pours and drinks in the kitchen and follows the amounts and colours of the vessels
 * involved. Taps fill what stands under them over time. Hold keeps a vessel at a rim or mouth and
 * leaves the finger down, so a pour goes on until the vessel is moved, let go or empty. Many
 * checks add up the amounts of all vessels, since what leaves one must arrive in another. Vessels
 * are fetched again by name after a restart.
 */
using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>Tapping, pouring, mixing and drinking, in the real kitchen.</summary>
public sealed class DrinkTests : KitchenPlay
{
    private const string Machine = "juice-machine";
    private const string Basin = "sink/Basin";

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    public void Red_and_yellow_make_orange_which_is_poured_without_loss_and_drunk(int rate)
    {
        // The amounts must come out alike with few and with many frames a second.
        Rate = rate;
        var (glass, jug) = (Drink("glass"), Drink("jug"));
        Press(Machine + "/Red button");
        Game.Run(0.9f);
        // The second press shuts the tap after 0.9 seconds, with the glass about half full.
        Press(Machine + "/Red button");
        Assert.Equal(0.5f, glass.amount, 0.03f);

        Put("glass", Machine + "/Under yellow");
        Press(Machine + "/Yellow button");
        Game.Run(1.2f);
        Assert.True(glass.IsFull);
        Assert.Equal(1, glass.color.r, 0.01f);
        Assert.Equal(0.53f, glass.color.g, 0.03f);

        Hold("glass", "jug/Rim", 1.4f);
        Assert.Equal(70, Game.Find("glass/Look").LocalEulerAngles.z, 0.1f);
        Assert.InRange(jug.amount, 0.3f, 0.7f);
        // Checked in the middle of the pour: the glass held 1, and both together must still hold
        // 1.
        Assert.Equal(1, glass.amount + jug.amount, 0.002f);
        Game.Run(2);
        Assert.Equal(0, glass.amount);
        Assert.Equal(1, jug.amount, 0.002f);
        // Compared in whole colour steps, so tiny differences between fractions do not count.
        Assert.Equal((Color32)glass.color, (Color32)jug.color);
        // The glass is still in hand and is set down before the jug can be taken.
        MoveTo(Machine + "/Under red");
        LetGo();

        Hold("jug", "ben" + Mouth, 0.9f);
        Assert.Equal(0.55f, jug.amount, 0.04f);
        Game.Run(1.5f);
        // The jug is still held at the mouth, but drinking must stop once it is empty.
        Assert.Equal((true, false), (jug.IsEmpty, jug.drinking));
    }

    [Fact]
    public void What_came_with_a_drink_has_it_again_after_a_while()
    {
        var cocoa = Drink("Cocoa mug").color;
        // Both are given the same last white sip, so the later difference comes from the vessel
        // and not from what was drunk.
        foreach (var name in (string[])["glass", "Cocoa mug"])
        {
            (Drink(name).amount, Drink(name).color) = (0.1f, Color.White);
            Hold(name, "ben" + Mouth, seconds: 1);
            LetGo();
            Assert.True(Drink(name).IsEmpty);
        }

        Restart();
        Game.Run(23);
        // The mug is full again in its own cocoa colour instead of white, while the glass, which
        // came empty, stays empty.
        Assert.Equal((true, cocoa, true), (Drink("Cocoa mug").IsFull, Drink("Cocoa mug").color, Drink("glass").IsEmpty));
    }

    [Fact]
    public void The_stream_fills_the_glass_that_it_falls_into()
    {
        var (first, second, jug) = (Drink("glass"), Drink("Second glass"), Drink("jug"));
        // Enough to fill both glasses and leave some over, so the jug does not run dry during the
        // test.
        jug.amount = 3;
        Put("Second glass", Machine + "/Under yellow");
        Hold("jug", "glass/Rim", 1.3f);
        // Moved on without letting go, so the stream has to find its new target in mid-pour.
        MoveTo("Second glass/Rim");
        var before = first.amount;
        Game.Run(3);

        Assert.InRange(before, 0.1f, 0.9f);
        // The first glass must match exactly: not a drop may reach it once the jug is over the
        // other.
        Assert.Equal((before, true), (first.amount, second.IsFull));
        Assert.Equal(3, first.amount + second.amount + jug.amount, 0.003f);
    }

    [Fact]
    public void A_full_glass_takes_no_more()
    {
        var (glass, jug) = (Drink("glass"), Drink("jug"));
        (glass.amount, jug.amount) = (1, 3);
        var isPoured = false;
        // Listens for the start of a pour, which amounts alone would not reveal if nothing flowed.
        jug.OnPourStart += (_, _) => isPoured = true;
        Hold("jug", "glass/Rim", 2);
        Assert.Equal((1, 3, false), (glass.amount, jug.amount, isPoured));
    }

    [Fact]
    public void Over_the_sink_a_glass_fills_the_mug_in_it_and_beside_that_the_basin()
    {
        Drink("glass").amount = 1;
        Hold("glass", "mug/Rim", 1.3f);
        // Noted while the basin is still empty, so that the rest can be worked out: with 0.3 in
        // the mug, 0.7 must end up in the basin.
        var inMug = Drink("mug").amount;
        Assert.True(inMug > 0.1f && Drink(Basin).IsEmpty);

        // Taking the glass away ends the pour into the mug before the second one begins beside it.
        MoveTo("counter/Top");
        Game.LookAt(Basin);
        Game.Play($"0 move {Game.At(Basin + "/Rim", right: -0.55f)}");
        Game.Run(2.5f);
        Assert.Equal(1 - inMug, Drink(Basin).amount, 0.002f);
    }

    [Fact]
    public void Each_save_ends_a_pour_and_the_jug_returns_upright_and_silent()
    {
        Drink("jug").amount = 3;
        // The mug leaves the sink, so that the jug pours into the basin itself.
        Put("mug", "table/Top");
        for (var round = 0; round < 3; round++)
        {
            Hold("jug", Basin + "/Rim", 1.3f);
            Assert.True(Drink("jug").pouring);
            // Two rounds save through a pause and the last through a restart.
            if (round == 2) Restart();
            else Game.Play("0 pause\n0 resume");

            var look = Game.Find("jug/Look");
            Assert.Equal((Vector3.Zero, Quaternion.Identity), (look.LocalPosition, look.LocalRotation));
            // A sound that loops would go on after the pour, so none may be playing below the jug.
            Assert.DoesNotContain(look.Parent!.GetAllBelow<AudioSource>(), static sound => sound is { IsPlaying: true, Loops: true });
            LetGo();
            Game.Run(1);
            Assert.Equal(1, look.LocalScale.x, 0.001f);
            // Puts the jug back on its feet for the next round; after the last there is none.
            if (round < 2) Put("jug", Machine + "/Under yellow");
        }
    }

    [Fact]
    public void Taps_that_were_left_running_run_on_and_their_streams_stay_with_them()
    {
        var (stream, place) = ("juice-machine/Red stream", Game.Find("juice-machine/Red stream").Position);
        Press(Basin + "/Tap");
        Press(Machine + "/Red button");
        // While it runs into the glass the stream hangs below it, which is why losing the glass
        // could take the stream along.
        Assert.NotNull(Game.Find("glass").Find("Red stream"));
        var before = Drink("glass").amount;

        Restart();
        Game.Run(3);
        Game.LookAt(Basin);
        Game.Run(0.1f);
        // No button was pressed after the restart, so the taps must have run on by themselves.
        Assert.True(before < 0.5f && Drink("glass").IsFull && Drink("mug").IsFull);
        Assert.True(Drink(Basin).amount > 0.5f);

        Game.Find<Draggable>("glass").DestroyMe(forever: true, scaleDown: true, deactivate: true);
        Press(Basin + "/Tap");
        // The stream must outlive the glass and be back exactly where it was.
        Assert.Equal(0, (Game.Find(stream).Position - place).Length, 0.0001f);
        Restart();
        Game.Run(4);
        // With the tap shut, the basin runs empty within these four seconds.
        Assert.True(Drink(Basin).IsEmpty);
    }

    [Fact]
    public void Who_leaves_the_room_finds_the_glass_filled_and_carries_off_no_stream()
    {
        Press(Machine + "/Red button");
        Game.GoTo("street");
        Game.GoTo("kitchen");
        Game.Run(3);
        Assert.True(Drink("glass").IsFull);

        Game.GoTo("street");
        Game.GoTo("kitchen");
        // Once the glass is taken away the stream must belong to the machine again, or it would
        // travel along.
        Put("glass", "table/Top");
        Assert.Equal(Machine, Game.Find("Red stream").Parent!.Name);
    }

    [Fact]
    public void The_sink_left_running_runs_when_the_player_returns()
    {
        Press(Basin + "/Tap");
        Game.GoTo("street");
        Game.GoTo("kitchen");
        Assert.True(Drink("Second glass").IsEmpty);

        // The mug makes way in the dish, since what stands there is what the tap fills.
        Game.Carry("sink/Basin/Dish/mug", "sink", up: -1);
        Put("Second glass", Basin + "/Dish");
        Game.Run(3);
        Assert.True(Drink("Second glass").IsFull);
    }

    [Fact]
    public void A_toy_under_a_running_tap_fills_nothing()
    {
        Put("football", Machine + "/Under yellow");
        Press(Machine + "/Yellow button");
        // Index 1 is the tap of the yellow button. It must be on first, so that finding it off
        // later shows that it stopped by itself.
        Assert.True(Game.Find<LiquidPouringMachine>(Machine).juiceTaps[1].isOn);
        Game.Run(5);
        Assert.False(Game.Find<LiquidPouringMachine>(Machine).juiceTaps[1].isOn);
        Assert.True(Drink("glass").IsEmpty && Drink("Second glass").IsEmpty);
    }

    [Fact]
    public void Conditions_ask_about_food_and_drink()
    {
        Food("fries").EnableAllCondiments();
        Food("fish").EndCooking();
        // At 1.5 the jug is neither full nor empty and below 0.6 of what it holds, so it serves in
        // three of the cases.
        Drink("jug").amount = 1.5f;
        (string Condition, string Yes, string No)[] cases =
        [
            ("is_fooditem is x", "fries", "jug"), ("food_condimented is x", "fries", "sausage"), ("food_cooked is x", "fish", "fries"),
            ("food_plated is x", "spaghetti", "fries"), ("food_burned is_not x", "fish", "jug"), ("food_full is x", "fish", "jug"),
            ("is_liquiditem is x", "jug", "fish"), ("liquid_full is x", "teapot", "jug"), ("liquid_empty is x", "glass", "jug"),
            ("liquid_percent < 0.6", "jug", "teapot"),
        ];
        // The condition stands on both sides, so a failure names the case that went wrong.
        foreach (var (condition, yes, no) in cases) Assert.Equal((condition, true, false), (condition, Meets(yes, condition), Meets(no, condition)));

        bool Meets(string thing, string condition) => RawConditions.Check(null, Game.Find(thing).GameObject, "target " + condition);
    }

    [Theory]
    [InlineData(0, 0.0008f, 0.4f)]
    [InlineData(1, -0.0008f, 0.6f)]
    public void Changes_of_less_than_a_drop_add_up(float from, float step, float expected)
    {
        var glass = Drink("glass");
        glass.amount = from;
        // 500 steps of 0.0008 make 0.4, so the glass ends at 0.4 from empty or at 0.6 from full.
        // If small steps were dropped one by one, it would stay where it began.
        for (var i = 0; i < 500; i++) glass.AddAmount(step, force: false);
        Assert.Equal(expected, glass.amount, 0.001f);
    }

    [Fact]
    public void A_drink_in_a_mug_does_not_fade_from_visit_to_visit()
    {
        Drink("Cocoa mug").amount = 0.04f;
        Game.Run(0.1f);
        // So little cocoa is drawn half transparent, and the restart comes in that state.
        Assert.InRange(Picture("Cocoa mug/Look/Body/Liquid").Color.a, 0.2f, 0.8f);
        Restart();
        Drink("Cocoa mug").amount = 1;
        Game.Run(0.1f);
        // Full again, the drink must be fully opaque. It would not be if the faded look had become
        // the new starting point.
        Assert.Equal(1, Picture("Cocoa mug/Look/Body/Liquid").Color.a);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(1.6f)]
    public void A_glass_of_any_size_shows_how_full_it_is(float size)
    {
        var (glass, blue) = (Drink("Third glass"), new Color(0, 0, 1));
        glass.Transform.LocalScale = Vector3.One * size;
        Game.LookAt("Third glass");
        foreach (var share in new[] { 0, 0.25f, 0.5f, 1 })
        {
            // Takes a change and not a level, so the current amount is subtracted: from 0.25 to
            // 0.5 it is 0.25.
            glass.ChangeAmountInternal(share - glass.amount, blue);
            Game.Run(0.1f);
            using var view = Game.TakePicture();
            var inside = Picture("Third glass/Look/Body/Liquid").WorldBounds;
            Vector2 low = Camera.Main!.WorldToScreen(inside.center with { y = inside.Min.y }), high = Camera.Main.WorldToScreen(inside.center with { y = inside.Max.y });
            // Goes up one column of pixels through the middle of the liquid and counts the blue
            // ones. Screen heights start at the bottom and picture rows at the top, hence the
            // subtraction from the height.
            var filled = Enumerable.Range((int)low.y, (int)(high.y - low.y)).Count(y => view.GetPixel((int)low.x, view.Height - 1 - y) is { Green: < 90, Blue: > 160 });
            // The blue part of the column must match the share within 0.09, but an empty glass may
            // show practically no blue at all.
            Assert.Equal(share, filled / (high.y - low.y), share == 0 ? 0.001f : 0.09f);
        }
    }
}
