/*
 * Plays seeds, seed bags and picked fruit in the garden by touch, and checks what grows, what is
 * used up and what a restart keeps. A test starts a plant, lets play time run, and reads the
 * result through Shows, which gives the picture of the stage and the number of fruit. The stage
 * follows from the seconds of growth, so a changed wait may call for another expected picture.
 * Things are looked up by path again after a Restart, and fruit on the plant is found by a path
 * that soon names another one.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class PlantTests() : RoomPlay("garden")
{
    private const string Bed = "flower-bed/2";
    /// <summary>
    /// Grown fruit bears the name of a copy, while the resource it is made from is plain
    /// picked-tomato.
    /// </summary>
    private const string Tomato = "picked-tomato(Clone)";
    private const string Hand = "lina/Body/Torso/Arm Right/Hand Right Socket";
    /// <summary>
    /// Play time enough for the last picture and its fruit; after 2.5 seconds only the second
    /// picture shows.
    /// </summary>
    private const float TimeToRipen = 8.5f;

    [Fact]
    public void A_seed_ripens_over_two_visits_and_comes_back_when_its_plant_is_cleared()
    {
        // Taken before the bean is moved, since the cleared plant must bring it back to within
        // 0.05 of this spot.
        var home = Game.Find("bean").Position;
        Put("bean", Bed);
        Put("sunflower-seed", Bed);
        Game.Run(1);
        // The bean came first, so the second seed must stay in sight and be bound to no plant.
        Assert.Equal("bean", Holds(Bed));
        Assert.True(IsShown("sunflower-seed"));
        Assert.Null(Game.Find<Seed>("sunflower-seed").seedPlant);
        Put("sunflower-seed", "flower-bed/4");

        Game.GoTo("street");
        Game.GoTo("garden");
        Assert.False(Plant(Bed).grown);
        Game.Run(TimeToRipen);
        Assert.Equal(("bean-plant-4", 2), Shows(Bed));

        Restart();
        Assert.Equal(("bean-plant-4", 2), Shows(Bed));
        Game.LookAt(Bed);
        // This tap, 0.7 below the middle of the bed, clears the ripe plant; the seconds after it
        // give the bean time to get home.
        Game.Tap(Bed, up: -0.7f);
        Game.Run(3);
        Assert.Equal((null, 0), Shows(Bed));
        Assert.True(IsShown("bean"));
        Assert.Equal(0, (Game.Find("bean").Position - home).Length, 0.05f);
        Assert.Equal("sunflower-seed", Holds("flower-bed/4"));

        Restart();
        Assert.Equal((null, 0), Shows(Bed));
    }

    [Fact]
    public void A_bag_sows_five_times_and_a_pour_that_is_broken_off_costs_nothing()
    {
        var bag = Game.Find<SeedBag>("tomato-seeds");
        // 0.8 seconds over the bed are too few for a pour, where Sow holds for 2: no use is
        // counted and nothing starts to grow.
        Hold("tomato-seeds", Bed, seconds: 0.8f);
        LetGo();
        Game.Run(2);
        Assert.Equal((0, false), (bag.usedCount, Plant(Bed).growStarted));

        // Pours 1 to 5 read (1, true) up to (5, true). The sixth reads (5, false), as the bag has
        // nothing left and the bed was cleared the round before.
        for (var pour = 1; pour <= 6; pour++)
        {
            Sow("tomato-seeds", Bed);
            Assert.Equal((Math.Min(pour, 5), pour <= 5), (bag.usedCount, Plant(Bed).growStarted));
            Assert.Equal($"seed-bag-{bag.usedCount}", Picture("tomato-seeds/Look").Sprite!.Name);
            if (pour == 1) Sow("tomato-seeds", Bed); // over what grows, nothing comes out
            // Clears the bed for the next pour. Had the extra sowing in round one counted, round
            // two would read 3 uses in place of 2.
            Plant(Bed).ResetPlant();
        }

        // Not destroyed forever, so the bag must be back after the restart with its first picture,
        // and must sow again.
        Game.Find<Draggable>("tomato-seeds").DestroyMe(forever: false, scaleDown: true, deactivate: true);
        Restart();
        Game.Run(6);
        Assert.Equal("seed-bag-0", Picture("tomato-seeds/Look").Sprite!.Name);
        Sow("tomato-seeds", Bed);
        Assert.True(Plant(Bed).growStarted);
    }

    [Fact]
    public void A_plant_that_was_halted_goes_on_where_it_was()
    {
        Put("bean", Bed);
        Game.Run(2.5f);
        Plant(Bed).StopGrowth();
        // These three seconds must not count. Growth stands at 2.5 here, and the later 6.5 bring
        // it to 9, past the time to ripen.
        Game.Run(3);
        Plant(Bed).StartGrowth();
        Assert.Equal(("bean-plant-2", 0), Shows(Bed));
        Game.Run(6.5f);
        Assert.Equal(("bean-plant-4", 2), Shows(Bed));

        // A ripe plant has nothing left to grow, so a new start must leave growStarted false and
        // the fruit as it is.
        Plant(Bed).StopGrowth();
        Plant(Bed).StartGrowth();
        Game.Run(2.5f);
        Assert.Equal((("bean-plant-4", 2), false), (Shows(Bed), Plant(Bed).growStarted));

        Plant(Bed).ResetPlant();
        Game.Run(3);
        Put("bean", Bed);
        Game.Run(2.5f);
        Plant(Bed).StopGrowth();
        Restart();
        Assert.Equal(("bean-plant-2", 0), Shows(Bed));
    }

    [Fact]
    public void A_plant_may_grow_through_objects_in_place_of_pictures()
    {
        var look = Game.Find(Bed + "/Look");
        string[] stages = ["Shoot", "Bud", "Bloom"];
        string[] Shown() => [.. stages.Where(stage => IsShown($"{Bed}/Look/{stage}"))];
        Plant(Bed).animator = look.GameObject.Add<ActionGameObjectAnimator>();
        (Plant(Bed).animator!.stepByStep, Plant(Bed).animator!.changeInterval) = (true, 0);
        Game.Run(0.1f);
        Plant(Bed).SetupPlant([.. stages.Select(stage => new GameObject(stage, look))], Game.Stage.Resources.Get<GameObject>("picked-tomato"), [new()]);
        Plant(Bed).StartGrowth();
        Game.Run(2.5f);
        Restart();
        Assert.Equal(["Bud"], Shown());

        // Growth from before the restart counts too: 2.5 + 4 = 6.5 seconds lead from the second
        // stage to the last.
        Game.Run(4);
        Assert.Equal(["Bloom"], Shown());
        Assert.Equal(1, Shows(Bed).Fruit);
        Plant(Bed).ResetPlant();
        Restart();
        Assert.Empty(Shown());

        Plant(Bed).StartGrowth();
        Game.Run(2.5f);
        Plant(Bed).StopGrowth();
        Restart();
        Assert.Equal(["Bud"], Shown());
    }

    [Fact]
    public void Picked_fruit_grows_again_and_is_kept()
    {
        Sow("tomato-seeds", Bed);
        Sow("strawberry-seeds", "flower-bed/4");
        Game.Run(TimeToRipen);
        // Kept as an object, because OnPlant names another fruit once this one has dropped.
        var tapped = Game.Find(OnPlant);
        Press(OnPlant);
        Game.Run(1);
        Assert.True(tapped.Position.y < 2.8f, "it hangs on");
        // With a name of its own it stays out of the count of tomatoes below, and can still be
        // found after the restart.
        tapped.Name = "windfall";

        var eaten = Game.Find(OnPlant);
        Hold(OnPlant, "lina" + Mouth, seconds: 4);
        LetGo();
        // The variable still refers to the object found above, so only the type's own == can tell
        // that it is gone; Assert.Null would see a reference.
        Assert.True(eaten == null);
        Game.Run(10);
        Assert.Equal(3, Shows(Bed).Fruit);

        Put(OnPlant, Hand);
        Assert.Equal(Tomato, Holds(Hand));
        TakeThrough(OnPlant, "arrow-right");
        Restart();
        Assert.Equal(("street", true), (Rooms.CurrentRoom!.Name, IsShown(Tomato)));
        Game.GoTo("garden");
        Assert.Equal((Tomato, 3), (Holds(Hand), Shows(Bed).Fruit));
        Assert.True(IsShown("windfall"));

        // But no more of it than a garden bears.
        for (var i = 0; i < 24; i++) Bring("picked-tomato", i);
        Put(OnPlant, Hand.Replace("Right", "Left"));
        // Things that carry hide flags are left out. The fruit in the right hand was there before
        // the 24 were brought, and must not be the one that gives way.
        Assert.Equal(25, Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Count(static thing => thing.Name == Tomato && thing.GameObject.HideFlags == HideFlags.None));
        Assert.Equal(Tomato, Holds(Hand));
    }

    [Theory]
    [InlineData("bean", "bean-plant-4")]
    [InlineData("strawberry-seeds", "strawberry-plant-4")]
    public void The_pot_bears_fruit_in_the_salon_and_comes_home_empty_from_its_bin(string seed, string ripe)
    {
        Sow(seed, "flower-pot/Opening");
        Game.Run(2);
        Assert.True(IsShown(seed), "there is nothing left to sow");
        TakeThrough("flower-pot", "arrow-right");
        TakeThrough("flower-pot", "arrow-right");
        TakeThrough("flower-pot", "door-to-salon");
        Restart();
        // Sown in the garden, the plant has to ripen in a room it was carried to, and after a
        // restart.
        Game.Run(TimeToRipen);
        Assert.Equal(("salon", (ripe, 2)), (Rooms.CurrentRoom!.Name, Shows("flower-pot")));

        Put("flower-pot", "pedal-bin/Inside");
        Game.Run(3);
        Game.GoTo("garden");
        Game.Run(6);
        Assert.Equal((null, 0), Shows("flower-pot"));
        Sow(seed, "flower-pot/Opening");
        Assert.True(Plant("flower-pot").growStarted);
    }

    private static string OnPlant => $"{Bed}/Look/{Tomato}";

    private SeedPlant Plant(string path) => Game.Find<SeedPlant>(path);

    /// <summary>
    /// A bare place reads (null, 0): no sprite on the plant, and no Draggable below its look.
    /// </summary>
    private (string? Picture, int Fruit) Shows(string plant) =>
        (Picture(plant + "/Look/Plant").Sprite?.Name, Game.Find(plant + "/Look").GetAllBelow<Draggable>().Count);

    private void Sow(string seeds, string place)
    {
        Hold(seeds, place, seconds: 2);
        LetGo();
        Game.Run(0.6f);
    }
}
