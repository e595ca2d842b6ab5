using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>
/// Between the moment a door takes what is held and the moment the player is gone, half a second passes behind the curtain. Nothing that
/// happens then takes anything away.
/// </summary>
public sealed class WayOutTests() : RoomPlay("kitchen")
{
    private const string Plate = "Clean plate";
    private const string Out = "door-to-street";

    /// <summary>It falls just far enough to break in play.</summary>
    [Fact]
    public void A_plate_that_is_carried_low_through_doors_arrives_whole()
    {
        foreach (var door in (string[])[Out, "door-to-kitchen"])
        {
            Hold(Plate, door);
            Game.Play($"0 move {Game.At(new Vector2(Game.Find(door).Position.x, 2.6f))}\n2 up\n4 move 0 0 9");
            Assert.Equal((door["door-to-".Length..], true), (Rooms.CurrentRoom!.Name, IsShown(Plate)));
        }
    }

    /// <summary>Earlier versions carried it on, broken and hidden, and it never came back.</summary>
    [Fact]
    public void A_plate_that_an_old_save_has_lost_is_back_on_its_shelf()
    {
        var plate = Game.Find(Plate);
        var shelf = plate.Parent!.Name;
        plate.SetParent(null);
        plate.GetChild(0).LocalScale = Vector3.Zero;
        plate.GameObject.SetActive(false);
        GoOutAndReturn();
        Assert.Equal((shelf, true, Vector3.One), (Game.Find(Plate).Parent?.Name, IsShown(Plate), Game.Find(Plate).GetChild(0).LocalScale));
    }

    /// <summary>One finger still holds it to a mouth when another one taps the door. Far from home it was lost.</summary>
    [Theory]
    [InlineData("ada", Out, "street")]
    [InlineData("noa", "door-to-living", "living")]
    public void What_is_eaten_up_on_the_way_out_is_back_in_its_bowl(string eater, string door, string to)
    {
        if (eater == "noa") TakeThrough("pear", Out); // he stands in the street, far from its bowl
        var pear = Game.Find<FoodItem>("pear");
        Hold("pear", eater + Mouth);
        Game.Await(() => !pear.CanBeEaten);
        Game.Play($"0 tap {Game.At(door + "/Way")} 1\n3 move 0 0 9");
        Assert.Equal(to, Rooms.CurrentRoom!.Name);

        Game.GoTo("kitchen");
        Game.Run(30);
        Assert.Equal(("Inside", true), (Game.Find("pear").Parent!.Name, IsShown("pear")));
    }

    [Fact]
    public void A_biscuit_that_is_covered_by_another_one_under_a_resting_finger_stays_in_its_tin()
    {
        Game.LookAt("biscuit-tin");
        var (tin, beside) = (Game.At("First biscuit"), Game.At("First biscuit", right: -1.5f, up: 0.5f));
        Game.Play($"0 down {tin} 1\n0.2 move {beside} 1\n1.2 down {tin} 2\n1.4 move {tin} 1\n1.6 up 1\n2 move {tin} 2");
        Game.Find<RoomNavigator>(Out + "/Way").LoadRoom();
        Game.Run(3);
        Assert.Equal("street", Rooms.CurrentRoom!.Name);
        Game.GoTo("kitchen");
        Assert.Equal("Inside", Game.Find("Second biscuit").Parent!.Name);
    }
}
