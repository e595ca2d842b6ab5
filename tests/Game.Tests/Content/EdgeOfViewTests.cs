using Framework.Core;

namespace Game.Tests.Content;

/// <summary>The view goes where a hand goes, by whichever end that has a thing.</summary>
public sealed class EdgeOfViewTests() : RoomPlay("shop")
{
    private static Vector2 View => Camera.Main!.Transform.Position;

    /// <summary>From the middle of its touch box, and where the finger goes with it in a window 1280 wide.</summary>
    [Theory]
    [InlineData("shop", "trolley", -0.8f, 0, 20, 300, -1, 0)] // by the handle
    [InlineData("cafe", "pizza-dough(Clone)", 0.85f, 0, 1260, 300, 1, 0)] // by that of its board
    [InlineData("tower", "kai", 0, 1.2f, 640, 20, 0, 1)] // by the hair
    [InlineData("tower", "kai", 0, 1.2f, 20, 20, 0, 1)] // along the wall
    public void The_view_goes_along_with_a_hand_at_its_edge(string room, string name, float right, float up, int x, int y, int sideways, int upwards)
    {
        Game.GoTo(room);
        Rooms.MoveCamera(Game.Find(name).Position.x - sideways);
        var before = View;
        var thing = Game.Find<Draggable>(name);
        Game.Play($"0 down {Game.At(name, right, up)}\n0.2 move {Game.At(name, right, up + 0.4f)}\n0.3 move 640 360\n0.6 move {x} {y}\n1.4 move {x} {y}");
        var way = View - before;
        Assert.True(way.x * sideways + way.y * upwards > 2, $"{way}");
        Game.Play("0 move 640 400\n0.2 up");
        Game.Run(1.5f);

        var place = thing.Transform.Position;
        Restart();
        Assert.Equal(0, (Game.Find(name).Position - place).Length, 0.05f);
    }

    /// <summary>Its outer end lies right at the edge; a child lifts it, and the finger trembles.</summary>
    [Fact]
    public void What_is_picked_up_at_the_edge_does_not_send_the_view_off()
    {
        var handle = Game.Find("trolley").Position.x - 1.8f;
        Rooms.MoveCamera(handle + Camera.Main!.WorldRect.width / 2 - 0.2f);
        var view = View;
        Game.Play($"0 down {Game.At("trolley", -0.8f)}\n0.2 move {Game.At("trolley", -0.8f, 0.5f)}\n0.4 move {Game.At("trolley", -0.85f, 0.6f)}\n1 move {Game.At("trolley", 1, 0.6f)}\n1.2 up");
        Assert.Equal(view, View);
    }

    [Fact]
    public void The_view_does_not_go_after_a_finger_that_pulls_at_a_locked_crate()
    {
        Game.GoTo("garden");
        Game.LookAt("locked-crate");
        var view = View;
        Game.Play($"0 down {Game.At("locked-crate", -0.5f, -0.45f)}\n0.5 move 20 300\n1.5 move 20 300\n1.6 up");
        Assert.Equal(view, View);
    }
}
