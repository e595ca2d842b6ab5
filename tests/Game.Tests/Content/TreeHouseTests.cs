/*
 * Checks the garden's tree house, whose buttons send the camera up and down by way of a
 * RoomVerticalSlider. The tests look at the house, tap Up or Down or set the slider directly, and
 * let the game run for the view to arrive. Then they disturb it with a pause, a drawer, a sideways
 * move or another screen size, and compare the view with where it began. While the view is up, the
 * room's disableSlide is set, and it must be cleared on the way back.
 */
using Framework.Core.Managers;
using Framework.Extensions;
using static Framework.Extensions.RoomVerticalSlider;

namespace Game.Tests.Content;

public sealed class TreeHouseTests() : RoomPlay("garden")
{
    private const string Up = "tree house buttons/Up";
    private const string Down = "tree house buttons/Down";

    private RoomVerticalSlider Slider => Game.Find<RoomVerticalSlider>("tree house buttons");

    private static Vector3 View => Camera.Main!.Transform.Position;

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void After_a_pause_the_view_is_down_and_slides_and_the_button_works(float secondsOnTheWay)
    {
        Game.LookAt("tree house");
        Game.Run(0.6f);
        // Kept from before the tap, since a pause must bring the view back to this very point.
        var below = View;
        Game.Tap(Up);
        Game.Run(secondsOnTheWay);
        Assert.True(View.y > 6 && Rooms.CurrentRoom!.disableSlide);

        Minimise();
        Assert.Equal(0, (View - below).Length, 0.001f);
        Assert.False(Rooms.CurrentRoom.disableSlide);
        Game.Tap(Up);
        Game.Run(1);
        Assert.Equal(9.3f, View.y);
        Game.Tap(Down);
        Game.Run(1);
        Assert.Equal(0, (View - below).Length, 0.001f);

        // Away from the house a pause must leave the view alone, and the way up must not answer.
        Game.LookAt("shed");
        var far = View;
        Minimise();
        Assert.Equal(far, View);
        Assert.False(Game.Find<Collider2D>(Up).Enabled);
    }

    [Theory]
    [InlineData("toy")]
    [InlineData("drawer")]
    [InlineData("pause with the drawer open")]
    public void The_view_is_never_left_in_the_air(string disturbance)
    {
        Game.LookAt("tree house");
        Game.Run(0.6f);
        var drawer = ManagerRunner.FindManager<MenuManager>()!.menuCharacter!;
        var ground = View.y;
        Game.Tap(Up);
        Game.Run(1);
        // The first two cases break into the way down just after it has begun; the third opens the
        // drawer while the view is still at the top.
        if (disturbance is "toy" or "drawer") Game.Play($"0 tap {Game.At(Down)}");

        // This is how the view turns to a toy that is tapped.
        if (disturbance == "toy") Rooms.TweenCamera(View.x + 1, duration: 1);
        else drawer.Open(0, force: true);
        Game.Run(1.2f);
        // Read before the drawer closes: a button may be enabled after the toy, but neither while
        // the drawer is open.
        var offersWay = Game.Find<Collider2D>(Up).Enabled || Game.Find<Collider2D>(Down).Enabled;

        if (disturbance.StartsWith("pause")) Minimise();
        else drawer.Close();
        Game.Run(2);
        Assert.Equal(ground, View.y, 0.001f);
        Assert.Equal(disturbance == "toy", offersWay);
        Game.Tap(Up);
        Game.Run(1);
        Assert.Equal(9.3f, View.y, 0.001f);
    }

    /// <summary>
    /// Inside and outside lie close on either side of the edge, which is not the trigger itself:
    /// Left with 3.7 still shows the way at 3.9 but not at 4, Center with 10 shows it at 5.01 but
    /// not at 5.
    /// </summary>
    [Theory]
    [InlineData(Position.Left, 3.7f, 3.9f, 4)]
    [InlineData(Position.Right, 3.7f, 3.1f, 2.9f)]
    [InlineData(Position.Center, 10, 5.01f, 5)]
    public void The_way_up_shows_only_in_its_region(Position position, float trigger, float inside, float outside)
    {
        (Slider.position, Slider.xTrigger) = (position, trigger);
        // The inside comes first, so the button has to be switched off again and not merely stay
        // off.
        foreach (var x in new[] { inside, outside })
        {
            Rooms.MoveCamera(x);
            Game.Run(0.7f);
            Assert.Equal(x == inside, Game.Find<Collider2D>(Up).Enabled);
        }
    }

    /// <summary>
    /// A goToY of 0 is raised to 3.84, the view's height on the ground. With -9 the view does not
    /// leave 0 at all, so the pause does not take it to originalX either; in the other rows it
    /// returns to 2.
    /// </summary>
    [Theory]
    [InlineData(5, 9, 5, 9, 2)]
    [InlineData(5, 0, 5, 3.84f, 2)]
    [InlineData(-5, 9, -5, 9, 2)]
    [InlineData(5, -9, 0, 3.84f, 0)]
    [InlineData(-60, 9, -60, 9, 2)]
    [InlineData(60, 0, 60, 3.84f, 2)]
    public void The_second_view_may_lie_to_the_side_and_beyond_the_room(float gotoX, float goToY, float x, float y, float xAfter)
    {
        Slider.ignoreRoomLimits = true;
        (Slider.gotoX, Slider.goToY, Slider.originalX) = (gotoX, goToY, 2);
        Rooms.MoveCamera(0);
        Slider.ToggleCamera(0.2f);
        Game.Run(0.4f);
        Assert.Equal(0, ((Vector2)View - new Vector2(x, y)).Length, 0.001f);
        Minimise();
        Assert.Equal(0, ((Vector2)View - new Vector2(xAfter, 3.84f)).Length, 0.001f);
    }

    /// <summary>From the left end of the garden and from the last place where the way up shows; a toy carried to the edge takes the view along.</summary>
    [Theory]
    [InlineData(1280, 720, -42, 3)]
    [InlineData(1280, 720, -28.1f, -3)]
    [InlineData(1024, 768, -42, 3)]
    [InlineData(1024, 768, -28.1f, 0)]
    [InlineData(1920, 1080, -42, 0)]
    [InlineData(2560, 720, -42, 3)]
    public void The_whole_house_is_in_view_and_the_way_down_answers_wherever_it_is(int width, int height, float from, float carriedBy)
    {
        // The size is set before the camera moves, as the width of the view depends on it.
        Game.Stage.Screen.Resize(width, height);
        Rooms.MoveCamera(from);
        Game.Run(0.6f);
        Game.Tap(Up);
        Game.Run(1);
        var house = Game.Find<SpriteRenderer>("tree house/House").WorldBounds;
        Assert.True(View.x - Camera.Main!.WorldRect.width / 2 < house.Min.x && View.x + Camera.Main.WorldRect.width / 2 > house.Max.x);

        if (carriedBy != 0)
        {
            // The sign of carriedBy picks the edge and its size plays no part: at a width of 1280,
            // 3 gives 1270 and -3 gives 10. The hat is held there for a second, so that the view
            // moves on.
            var edge = carriedBy > 0 ? width - 10 : 10;
            Game.Play($"0 down {Game.At("pirate-hat")}\n0.3 move {edge} {height / 3}\n1.3 up\n1.5 move 0 0 9");
            Assert.True(MathF.Abs(View.x + 30) > 1);
        }

        Game.Tap(Down);
        Game.Run(1);
        Assert.Equal(3.84f, View.y, 0.001f);
        Assert.False(Rooms.CurrentRoom!.disableSlide);
    }

    [Fact]
    public void Things_and_people_are_put_up_from_below()
    {
        Game.Carry("sandwich", "tree house/Floor", right: -1.5f, up: 0.4f);
        Game.Carry("frieda", "tree house/Floor");
        Restart();
        Assert.True(Game.Find("sandwich").IsChildOf(Game.Find("tree house/Floor")));
        // She is let go over the floor like the sandwich, but is found at a place to sit.
        Assert.True(Game.Find("frieda").IsChildOf(Game.Find("tree house/Places to sit")));
    }

    [Fact]
    public void The_hills_lean_with_the_pointer()
    {
        Assert.Equal(0, Game.Find("meadow/Near hills").LocalPosition.x);
        // With the pointer far to the right the hills move from 0 to 0.6; the two seconds let them
        // get there.
        Game.Play("0 move 1280 100");
        Game.Run(2);
        Assert.Equal(0.6f, Game.Find("meadow/Near hills").LocalPosition.x, 0.01f);
    }

    /// <summary>
    /// Pause and Resume follow each other without a frame between them; the run afterwards gives
    /// the view time to settle before it is compared.
    /// </summary>
    private void Minimise()
    {
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(1.1f);
    }
}
