/*
 * Plays the kitchen with scripted fingers and checks what its plates, glasses, cones, biscuits,
 * fruit bowl, cat and bins do. Hold leaves the finger down, so a test can look at the scene in
 * mid-drag before LetGo ends it, while Put and Press finish by themselves. Game.Run lets time pass
 * for falls, shards and returns. Tests that call Restart look things up again afterwards, so those
 * checks read the restored room. Results are read through HeightOn, Holds, IsShown and Picture.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Items;

/// <summary>Plates that pile up and break, and the kitchen's other holders.</summary>
public sealed class PileTests : KitchenPlay
{
    [Fact]
    public void Six_plates_make_a_pile_that_travels_whole_and_comes_apart_plate_by_plate()
    {
        // The finger aims at Plate 2, inside the pile, yet Plate 4 is the one that gets tinted.
        // The tint has to be gone again once the finger lets go.
        Hold("Spare plate", "Plate 2");
        Assert.NotEqual(Color.White, Picture("Plate 4/Look").Color);
        LetGo();
        Assert.Equal(Color.White, Picture("Plate 4/Look").Color);
        Put("Biscuit plate", "Spare plate");
        // The pile is now Plates 1 to 4, Spare and Biscuit, which makes 6. The clean plate would
        // be the seventh and is refused.
        Put("Clean plate", "Biscuit plate");
        Assert.Equal(6, HeightOn("Plate 1"));

        Game.Run(1);
        Put("Clean plate", "plate");
        Assert.Equal(1, HeightOn("plate"));

        // A plate with another plate on it refuses food.
        Assert.False(Game.Find<Socket>("Plate 1/Top").CanHold(Game.Find("fries").GameObject));

        // A tap on the topmost plate must not take it off.
        Press("Biscuit plate");
        Game.Run(1);
        Assert.Equal(6, HeightOn("Plate 1"));

        Game.LookAt("Plate 1");
        // Neither this script nor the next one has an "up" line, so the finger still holds the
        // pile when GoThrough runs. The grip lies just below Plate 1's position, so the lowest
        // plate is taken and the rest has to come along.
        Game.Play($"0 down {Game.At("Plate 1", up: -0.05f)}\n0.1 move {Game.At("Plate 1", up: 0.3f)}");
        GoThrough("door-to-street");
        Game.LookAt("Plate 1");
        Game.Play($"0 down {Game.At("Plate 1", up: -0.05f)}\n0.1 move {Game.At("Plate 1", up: 0.3f)}");
        GoThrough("door-to-bedroom");
        Restart();
        Assert.Equal("bedroom", Rooms.CurrentRoom!.Name);
        var apple = Game.Find(Bring("apple")).GameObject;
        Assert.False(Game.Find<Socket>("Plate 1/Top").CanHold(apple));
        // The number is how many plates lie on Plate 1 before this round's plate is taken off. It
        // also spreads the plates out: with 5 left the drag goes -5.1 sideways, with 1 left -1.5,
        // so no plate lands on the one before.
        foreach (var (top, left) in new[] { ("Biscuit plate", 5), ("Spare plate", 4), ("Plate 4", 3), ("Plate 3", 2), ("Plate 2", 1) })
        {
            Assert.Equal(left + 1, HeightOn("Plate 1"));
            Game.LookAt("Plate 1");
            Game.Drag(top, -0.6f - left * 0.9f, -0.1f * left);
            Assert.True(Game.Find<Socket>(top + "/Top").CanHold(apple));
        }

        Assert.Equal(1, HeightOn("Plate 1"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_left_of_a_part_of_a_pile_takes_food_again(bool restarts)
    {
        // Taking the third of four plates takes Plate 4 along, which leaves two piles of two.
        Hold("Plate 3", "table/Top", up: -0.12f);
        LetGo();
        Assert.Equal((2, 2), (HeightOn("Plate 1"), HeightOn("Plate 3")));
        if (restarts) Restart();
        Assert.False(Game.Find<Socket>("Plate 3/Top").CanHold(Game.Find("fries").GameObject));

        // Plate 3's top is free only after Plate 4 has left it. The optional restarts before and
        // after check that both the refusal and the release survive a reload.
        Put("Plate 4", "Spare plate");
        if (restarts) Restart();
        Put("fries", "Plate 3/Top");
        Assert.Equal("fries", Holds("Plate 3/Top"));
    }

    [Fact]
    public void What_loses_its_support_falls_and_the_support_comes_back_on_top_of_the_pile()
    {
        // Removes a plate from the middle for a while: forever is false, so it returns later in
        // this test.
        Game.Find<Draggable>("Plate 3").DestroyMe(forever: false, scaleDown: true, deactivate: true);
        Game.Run(1.5f);
        Assert.Equal(2, HeightOn("Plate 1"));
        Assert.True(IsShown("Plate 4"));
        // Plate 4 lay on the plate that was scaled down and must not have shrunk with it.
        Assert.Equal(1, Game.Find("Plate 4").WorldScale.x, 0.01f);
        Assert.NotNull(Game.Find("Plate 4").Parent?.Get<PlacementCollider>());

        Game.Run(8);
        Assert.True(IsShown("Plate 3"));
        Assert.Equal("Stack", Game.Find("Plate 3").Parent!.Name);
    }

    [Fact]
    public void A_dropped_pile_breaks_whole_and_all_of_it_comes_back()
    {
        Game.LookAt("Plate 1");
        // The Game.At calls are evaluated while the string is built, so all three points are
        // relative to where the pile stood before the drag. The last line moves finger 9, which
        // touches nothing, and just makes the script last until 2 seconds.
        Game.Play($"0 down {Game.At("Plate 1", up: -0.05f)}\n0.5 move {Game.At("Plate 1", -2.2f, 2)}\n0.6 move {Game.At("Plate 1", -6, 0)}\n0.9 up\n2 move 0 0 9");
        Assert.True(IsShown("Plate 1/Shards"));

        Game.Run(13);
        Assert.All(Enumerable.Range(1, 4), number => Assert.True(IsShown($"Plate {number}/Look") && Game.Find($"Plate {number}").Position.y > 4.5f));
        Assert.All(Enumerable.Range(1, 4), number => Assert.Equal(1, Game.Find($"Plate {number}/Look").WorldScale.x, 0.01f));
    }

    [Fact]
    public void A_pile_goes_into_the_bin_and_all_of_it_comes_back()
    {
        Hold("Plate 1", "pedal-bin/Inside", up: -0.05f);
        LetGo();
        // The bin names the lowest plate as what it holds, although the whole pile went in.
        Assert.Equal("Plate 1", Holds("pedal-bin/Inside"));

        Restart();
        Game.Run(9);
        Assert.All(Enumerable.Range(1, 4), number => Assert.True(IsShown($"Plate {number}/Look") && Game.Find($"Plate {number}").Position.y > 4.5f));
        Assert.All(Enumerable.Range(1, 4), number => Assert.Equal(1, Game.Find($"Plate {number}/Look").WorldScale.x, 0.01f));
    }

    [Fact]
    public void A_glass_breaks_on_the_floor_but_not_in_the_pedal_bin_whose_lid_needs_a_press_of_its_own()
    {
        var bin = Game.Find<Trashcan>("pedal-bin");
        // The glass is aimed at the ice machine, which does not take it, so it falls and breaks.
        Put("Third glass", "ice-machine");
        Game.Run(1);
        Assert.True(IsShown("Third glass/Shards"));

        Hold("Second glass", "pedal-bin/Inside");
        // The lid opens for a glass held above it and shuts on release. A later press on the
        // handle opens it without losing the glass, and it shuts by itself within two seconds.
        Assert.True(bin.LidOpen);
        LetGo();
        Assert.False(bin.LidOpen);

        Press("pedal-bin/Handle");
        Assert.Equal((true, "Second glass"), (bin.LidOpen, Holds("pedal-bin/Inside")));
        Game.Run(2);
        Assert.False(bin.LidOpen);
    }

    [Fact]
    public void The_ice_machine_is_full_again_each_time_all_was_eaten()
    {
        var timesFull = 0;
        Game.Find<SocketCustomDisplay>("ice-machine").OnSocketFull += () => timesFull++;
        for (var round = 1; round <= 2; round++)
        {
            // Cones leave from the last to the first, each paired with the picture expected
            // afterwards: "-2", "-1", then no suffix. ToList fixes the order first, because eating
            // changes the list being read.
            foreach (var (cone, window) in Game.Find<Socket>("ice-machine/Stock").elements.Select(static cone => cone.Name).Reverse().Zip(["-2", "-1", ""]).ToList())
            {
                Hold("ice-machine", "ada" + Mouth, seconds: 3.5f);
                LetGo();
                Assert.False(IsShown(cone));
                Assert.Equal("ice-machine" + window, Picture("ice-machine/Body").Sprite!.Name);
            }

            Game.Run(21);
            // timesFull is not reset between rounds, so equality with round proves one event per
            // refill.
            Assert.Equal((round, "ice-machine-3"), (timesFull, Picture("ice-machine/Body").Sprite!.Name));
        }
    }

    [Fact]
    public void A_tap_lets_a_cone_fall_and_cones_that_return_together_are_all_shown()
    {
        for (var i = 0; i < 2; i++) Press("ice-machine");

        Game.Run(1);
        foreach (var cone in new[] { "Third cone", "Second cone" })
        {
            Assert.InRange(Game.Find(cone).Position.y, 0, 2.5f);
            // Both cones are sent away in the same moment, so they fall due together. The picture
            // has to go from "-1" straight to "-3".
            Game.Find<Draggable>(cone).DestroyMe(forever: false, scaleDown: true, deactivate: true);
        }

        Restart();
        Assert.Equal("ice-machine-1", Picture("ice-machine/Body").Sprite!.Name);
        Game.Run(21);
        Assert.Equal("ice-machine-3", Picture("ice-machine/Body").Sprite!.Name);

        Press("ice-machine");
        Assert.Equal("ice-machine-2", Picture("ice-machine/Body").Sprite!.Name);
    }

    [Fact]
    public void The_tin_offers_one_biscuit_after_the_other()
    {
        foreach (var biscuit in new[] { "First biscuit", "Second biscuit", "Third biscuit" })
        {
            // The tin's socket can hold more biscuits than it shows. Those waiting their turn have
            // scale 0, so the filter leaves just the one on offer.
            Assert.Equal([biscuit], Game.Find<Socket>("biscuit-tin/Inside").elements.Where(static held => held.Transform.LocalScale.x > 0).Select(static held => held.Name));
            Hold(biscuit, "ice-machine", up: 0.1f);
            LetGo();
            Restart();
        }

        Assert.Equal("nothing", Holds("biscuit-tin/Inside"));
    }

    [Theory]
    [InlineData("lemon", "lemon")]
    [InlineData("fries", "nothing")]
    public void A_fruit_bowl_takes_only_fruit(string food, string held)
    {
        Hold(food, "Second bowl/Inside", up: 0.1f);
        LetGo();
        Assert.Equal(held, Holds("Second bowl/Inside"));
    }

    [Fact]
    public void The_cat_has_a_pose_for_each_place()
    {
        Assert.Equal("Sitting", Pose());
        Hold("cat", "ice-machine");
        Assert.Equal("Hanging", Pose());
        Game.Play("0.5 up\n0.6 move 0 0 9");
        Assert.Equal("Flying", Pose());
        Game.Run(1.5f);
        Assert.Equal("Sitting", Pose());

        Put("cat", "cat-basket/Cushion");
        Restart();
        Press("cat");
        Assert.Equal("Curled", Pose());

        var cat = Game.Find<Draggable>("cat");
        cat.DestroyMe(forever: false, scaleDown: true, deactivate: true);
        // Calls the return directly instead of waiting for it. The curled pose must not outlast
        // the cushion.
        cat.TryToRespawn();
        Assert.Equal("Sitting", Pose());

        // Assert.Single also fails when two poses are active at once or none is.
        string Pose() => Assert.Single(Game.Find("cat/Look").Children, static pose => pose.GameObject.IsActive).Name;
    }

    [Theory]
    [InlineData("ice-machine")]
    [InlineData("pedal-bin/Handle")]
    public void Ten_fingers_lose_and_double_nothing(string pressed)
    {
        foreach (var thing in new[] { "fries", "ketchup", "lollipop" }) Put(thing, "pedal-bin/Inside");

        var before = Things().Count;
        Game.LookAt(pressed);
        var fingers = Enumerable.Range(1, 10).ToList();
        // finger / 2 is an integer division, so fingers go down in pairs: finger 1 at 0, 2 and 3
        // at 0.12, 10 at 0.6. All are down before the common move at 1 second. Invariant
        // formatting keeps the decimal point in every culture.
        var script = fingers.Select(finger => FormattableString.Invariant($"{finger / 2 * 0.12f} down {Game.At(pressed, finger * 0.02f)} {finger}"))
            .Concat(fingers.Select(finger => $"1 move {Game.At(pressed, -1.2f, finger * 0.1f)} {finger}"))
            .Concat(fingers.Select(static finger => $"1.3 up {finger}"));
        Game.Play(string.Join('\n', script));

        Game.Run(2);
        Restart();
        // An equal count rules out a net loss or gain. The next check finds things that still
        // exist but have no parent or lie below the floor.
        Assert.Equal(before, Things().Count);
        Assert.All(Things(), static thing => Assert.True(thing.Transform.Parent is not null && thing.Transform.Position.y > 0, thing.Name));

        static List<Draggable> Things() => Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>(includeInactive: true);
    }

    /// <summary>
    /// GetStackbales leaves out the lowest plate itself, hence the 1: a plate with nothing on it
    /// has height 1.
    /// </summary>
    private int HeightOn(string lowest) => 1 + Game.Find<DraggableStackable>(lowest).GetStackbales.Length;
}
