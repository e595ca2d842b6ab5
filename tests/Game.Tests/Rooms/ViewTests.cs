/*
 * Checks where the main camera stands after direct moves, tweens, a thing held at the edge, doors,
 * a narrow room and a swipe. The constructor starts a small game in a temporary folder and waits
 * for the hall, so tests begin there; Dispose ends the game before the folder it was given is
 * deleted. Tests act through Rooms or post touches, run the game on, and then read View.
 */
using Framework.Core.Managers;
using Game.Tests.Interaction;

namespace Game.Tests.Rooms;

/// <summary>The view keeps within the room. It is 13.65 wide and 7.68 high; the hall reaches from 0 to 40.</summary>
public sealed class ViewTests : IDisposable
{
    /// <summary>
    /// Half the width of the view at 1280 by 720, about 6.83. In the hall the middle of the view
    /// can thus go from 6.83 to 33.17.
    /// </summary>
    private const float Half = 3.84f * 1280 / 720;

    /// <summary>Where a wide window would show it from the left wall, and a narrow one not.</summary>
    private const string Toy = """{ "name": "toy", "at": [10.5, 1], "components": { "BoxCollider2D": { "IsTrigger": true }, "SortingGroup": {}, "Clickable": {} } }""";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly SmallGame _game;

    public ViewTests()
    {
        _game = new SmallGame(_folder, furniture: static room => room == "attic" ? Toy : "");
        _game.WaitFor(_game.Hall);
    }

    private RoomManager Rooms => _game.Rooms;

    private Vector2 View => Camera.Main!.Transform.Position;

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [InlineData(5, Half)]
    [InlineData(20, 20)]
    [InlineData(39, 40 - Half)]
    public void Moves_end_at_the_walls(float wanted, float reached)
    {
        var told = new List<float>();
        Rooms.CameraMoved += told.Add;
        // The height of 9 is asked for in vain: the view is as high as the room, so its middle
        // stays at 3.84.
        Rooms.MoveCamera(wanted, 9);
        Assert.Equal(reached, View.x, 3);
        Assert.Equal(3.84f, View.y, 3);
        Assert.Equal(reached, Assert.Single(told), 3);

        // Without limits the view can stand beyond the wall, which gives the tween a way back.
        // Neither call may send an event, so told still holds just the one from the first move.
        Rooms.MoveCamera(wanted, sendEvents: false, ignoreRoomLimits: true);
        Assert.Equal(wanted, View.x, 3);
        Rooms.TweenCamera(wanted, sendEvents: false, duration: 0.1f);
        _game.Run(5);
        Assert.Equal(reached, View.x, 3);
        Assert.Single(told);
    }

    [Theory]
    [InlineData(6.5f, 40 - Half)]
    [InlineData(-6.5f, Half)]
    [InlineData(3, 20)]
    public void A_thing_held_at_the_edge_takes_the_view_along_to_the_wall(float fromMiddle, float reached)
    {
        Rooms.MoveCamera(20);
        var ball = Playground.MakeItem("ball", 20, 4, null, floats: true);
        ball.PointerDown(View, 1, 0);
        for (var i = 0; i < 120; i++)
        {
            // The finger rests on one spot of the screen, so its place in the room is worked out
            // anew from View as the view moves.
            ball.PointerHold(View + new Vector2(fromMiddle, 0), 1, 0);
            _game.Run(1);
        }

        Assert.Equal(reached, View.x, 3);

        // Where the finger let go no longer counts.
        ball.PointerUp(View + new Vector2(fromMiddle, 0), 1, 0, discarded: false);
        ball.Transform.Position = new Vector3(20, 4);
        Rooms.MoveCamera(20);
        Assert.False(ball.CheckCameraMovement());
    }

    [Theory]
    [InlineData(-1, 20)]
    [InlineData(0, Half)]
    [InlineData(0.5f, 20)]
    [InlineData(1, 40 - Half)]
    [InlineData(0, 5.12f, 1024, 768)]
    public void The_player_comes_in_where_the_door_says(float start, float x, int width = 1280, int height = 720)
    {
        _game.Stage.Screen.Resize(width, height);
        Rooms.GoToRoom(_game.Attic, start);
        _game.WaitFor(_game.Attic);
        Assert.Equal(x, View.x, 3);
    }

    [Fact]
    public void A_narrow_room_is_shown_in_a_band()
    {
        // The room is now half as wide as the view, so it fills 0.5 of the window with 0.25 on
        // either side. A window of 320 by 720 shows only 3.41, less than the room, and needs no
        // band.
        _game.Attic.RightLimit = Half;
        _game.GoTo(_game.Attic);
        Assert.Equal(0.25f, Camera.Main!.Viewport.x, 3);
        Assert.Equal(0.5f, Camera.Main.Viewport.width, 3);
        _game.Stage.Screen.Resize(320, 720);
        Assert.Equal(1, Camera.Main.Viewport.width, 3);
    }

    [Fact]
    public void The_room_follows_the_finger_and_glides_on()
    {
        var start = View.x;
        Post(InputEvent.Down(1, new Vector2(800, 400)));
        for (var x = 760; x >= 400; x -= 40) Post(InputEvent.Move(1, new Vector2(x, 400)));
        var let = View.x;
        // The finger went 400 pixels, but the first 40 do not move the view: 360 * 7.68 / 720 is
        // 3.84.
        Assert.Equal(start + 360 * 7.68f / 720, let, 2);

        Post(InputEvent.Up(1, new Vector2(400, 400)));
        _game.Run(3);
        Assert.True(View.x > let);
        _game.Run(60);
        var rest = View.x;
        _game.Run(10);
        Assert.Equal(rest, View.x);
    }

    private void Post(InputEvent touch)
    {
        _game.Stage.Input.Post(touch);
        _game.Run(1);
    }
}
