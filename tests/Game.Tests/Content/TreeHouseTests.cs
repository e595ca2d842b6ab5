namespace Game.Tests.Content;

public sealed class TreeHouseTests() : RoomPlay("garden")
{
    private const string Up = "tree house buttons/Up";
    private const string Down = "tree house buttons/Down";

    private static Vector3 View => Camera.Main!.Transform.Position;

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void After_a_pause_the_view_is_down_and_slides_and_the_button_works(float secondsOnTheWay)
    {
        Game.LookAt("tree house");
        Game.Run(0.6f);
        var below = View;
        Game.Tap(Up);
        Game.Run(secondsOnTheWay);
        Assert.True(View.y > 6 && Rooms.CurrentRoom!.disableSlide);

        Minimise();
        Assert.Equal(0, (View - below).Length, 0.001f);
        Assert.False(Rooms.CurrentRoom!.disableSlide);
        Game.Tap(Up);
        Game.Run(1);
        Assert.Equal(9.3f, View.y);
        Game.Tap(Down);
        Game.Run(1);
        Assert.Equal(0, (View - below).Length, 0.001f);

        Game.LookAt("shed");
        var far = View;
        Minimise();
        Assert.Equal(far, View);
        Assert.False(Game.Find<Collider2D>(Up).Enabled);
    }

    [Fact]
    public void Things_and_people_are_put_up_from_below()
    {
        Game.Carry("sandwich", "tree house/Floor", right: -1.5f, up: 0.4f);
        Game.Carry("frieda", "tree house/Floor");
        Restart();
        Assert.True(Game.Find("sandwich").IsChildOf(Game.Find("tree house/Floor")));
        Assert.Equal("frieda", Holds("tree house/Places to sit"));
    }

    [Fact]
    public void The_hills_lean_with_the_pointer()
    {
        Assert.Equal(0, Game.Find("meadow/Near hills").LocalPosition.x);
        Game.Play("0 move 1280 100");
        Game.Run(2);
        Assert.Equal(0.6f, Game.Find("meadow/Near hills").LocalPosition.x, 0.01f);
    }

    private void Minimise()
    {
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(1.1f);
    }
}
