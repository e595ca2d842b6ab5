using Framework.Core;
using Framework.Core.Sockets;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class CafeTests() : RoomPlay("cafe")
{
    private const string Dough = "pizza-dough(Clone)";
    private const string Hearth = "stone-oven/Hearth";

    [Theory]
    [InlineData("mushroom", "salami", "salami")]
    [InlineData("prawn", "olive", "garden")]
    public void A_pizza_looks_like_its_toppings_and_lacks_its_slice_after_a_restart(string first, string second, string pizza)
    {
        Game.Run(2.5f);
        Put(first, Dough + "/Look/Toppings");
        Put(second, Dough + "/Look/Toppings");
        Game.LookAt(Dough);
        Game.Play($"0 down {Game.At(Dough, right: 0.7f)}\n0.1 move {Game.At(Dough, right: 0.7f, up: 0.3f)}");
        Game.LookAt(Hearth);
        Game.Play($"0 move {Game.At(Hearth, right: 0.5f)}\n0.2 up\n0.8 move 0 0 9");
        var tray = $"{Hearth}/{Dough}/Look/Baked/Tray";
        Assert.Equal($"baked-{pizza}-4", Picture(tray + "/Four").Sprite!.Name);

        Hold(tray, "tilda" + Mouth, seconds: 4);
        LetGo();
        Restart();
        Game.Run(3);

        Assert.True(IsShown(tray + "/Three"));
        Assert.Equal($"baked-{pizza}-3", Picture(tray + "/Three").Sprite!.Name);
        Assert.Equal(3, Game.Find<Socket>(tray + "/Slices").Count);
        Assert.False(Game.Find<FoodItem>($"{Hearth}/{Dough}").isCooked);
        Assert.Equal(2, Game.Find<Socket>($"Bowl of {first}/Inside").Count);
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
        Put("grapes", "blender-cup");
        Press("blender/Button");
        Assert.False(IsShown("blender/Light"));
        Assert.True(Game.Find<Draggable>("blender-cup").draggableCollider!.Enabled);
    }

    [Fact]
    public void A_candy_that_was_being_spun_can_be_taken_and_the_motor_runs_on()
    {
        Put("Second stick", "candy-cart/Holder");
        Press("candy-cart/Button");
        Hold("sugar-bag", "candy-cart/Hopper", seconds: 1);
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
        for (var pull = 0; pull < 4; pull++)
        {
            var front = Game.Find<Zorvi2StoryPoster>("Poster wall").chairSocket!.Transform.Parent!.Name;
            Hold("tilda/Body/Head", $"{front}/Place to sit");
            Game.Play($"0 move {Game.At($"{front}/Place to sit", up: 1)}");
            LetGo();
            Assert.True(IsShown("Poster wall/Sea"));

            if (pull == 1) Restart();
            else Press("Stage/Lever");
            Game.Run(1.5f);
            Assert.True(IsShown("tilda"));
            Assert.False(IsShown("Poster wall/Sea"));
            Assert.Equal(2, Game.Find<Zorvi2StoryChair>("Stage").gameobjects.Count(static chair => chair!.IsActiveInHierarchy));
        }
    }
}
