/*
 * Parses small touch scripts, plays them against a Stage and checks the touches, keys and requests
 * that come out. The class is itself the screen that a script asks for pictures, sizes and views,
 * and it writes those requests down in a list. A test calls Play with a time and then RunFrame,
 * because Play posts the input and the frame makes it visible. Malformed lines fail in Parse,
 * things that cannot be found only in Play.
 */
namespace Platform.Tests.Input;

public sealed class TouchScriptTests : IDisposable, IScriptedScreen
{
    private readonly Stage _stage = new();
    /// <summary>
    /// Requests in the order they arrived, filled by the IScriptedScreen methods below when a test
    /// passes itself to Play.
    /// </summary>
    private readonly List<string> _asked = [];

    public void Dispose() => _stage.Dispose();

    void IScriptedScreen.KeepPicture(string path) => _asked.Add(path);

    /// <summary>
    /// The prefix tells an overview from a picture, as both land in the same list.
    /// </summary>
    void IScriptedScreen.KeepOverview(string path) => _asked.Add($"all in {path}");

    void IScriptedScreen.Resize(int width, int height) => _asked.Add($"{width} x {height}");

    void IScriptedScreen.LookAt(Vector2 place) => _asked.Add($"look {place.x:0} {place.y:0}");

    [Fact]
    public void A_finger_glides_from_line_to_line_and_counts_from_the_upper_left()
    {
        // A line without a finger number means the mouse, so "up 3" leaves the mouse down until
        // 0.6. Script heights count from the top: 100 in a window 600 high becomes 500 in the
        // touch.
        var script = TouchScript.Parse(
            """
            window 800 600        # two fingers at once
            0.0 down 100 100
            0.0 down 500 500 3
            0.4 move 500 100
            0.4 up 3
            0.6 up
            """);
        Assert.Equal((800, 600), script.Window);
        // Parse only reports the wanted window. The stage needs that height before the first Play,
        // or the heights would be turned over wrongly.
        _stage.Screen.Resize(800, 600);

        var mouse = new List<string>();
        for (var frame = 0; frame < 8; frame++)
        {
            // Played before the frame, so that the frame shows this moment's events. The move
            // glides from the finger's previous line at 0.0 to its own time 0.4: 400 pixels in
            // four steps of 100.
            script.Play(frame * 0.1, _stage, this);
            _stage.RunFrame(0.1f);
            // With no mouse touch this gives a default Touch, which prints as "Began 0 0". That is
            // the last expected entry, one frame after Ended.
            var touch = _stage.Input.Touches.FirstOrDefault(touch => touch.Id == Touch.Mouse);
            mouse.Add($"{touch.Phase} {touch.Position.x:0} {touch.Position.y:0}");
        }

        Assert.Equal(
            ["Began 100 500", "Moved 200 500", "Moved 300 500", "Moved 400 500", "Moved 500 500", "Stationary 500 500", "Ended 500 500", "Began 0 0"],
            mouse);
        Assert.True(script.IsOver);
    }

    [Theory]
    [InlineData("down")]
    [InlineData("tap")]
    [InlineData("move")]
    [InlineData("look")]
    public void It_fails_and_touches_nothing_for_a_thing_that_is_missing(string act)
    {
        // Parse accepts any name; the search happens in Play, when the time of the line has come.
        var failure = Assert.Throws<ScriptFailure>(() => TouchScript.Parse($"0.5 {act} teddy").Play(0.5, _stage, this));

        Assert.Equal("At 0.5 s the touch script looks for \"teddy\" and sees none.", failure.Message);
        // A touch posted before the failure would only show after a frame.
        _stage.RunFrame(0.1f);
        Assert.Empty(_stage.Input.Touches);
    }

    [Fact]
    public void Things_are_touched_by_name_where_they_are_just_then()
    {
        _stage.Screen.Resize(200, 100);
        var camera = new GameObject("Camera") { Label = Camera.MainLabel }.Add<Camera>();
        camera.OrthographicSize = 5; // ten pixels to a unit
        // This Cup lies outside the view, which ends at 10, and has no Lid. Both "Cup/Lid" and
        // "look Cup" must find the other one, at 8.
        Put("Cup", 90);
        var cup = Put("Cup", 8);
        var lid = Put("Lid", 0, cup);
        // The part in view runs from 4 to 10 with its middle at 7. World 0 is pixel 100, so the
        // tap lands at 100 + 7 * 10 = 170.
        var area = lid.GameObject.Add<CircleCollider2D>();
        (area.IsTrigger, area.Radius) = (true, 4);

        var script = TouchScript.Parse("0 tap Cup/Lid\n0.5 look Cup\n1 down Cup/Lid\n2 move Cup/Lid");

        // It reaches from 4 to 12, and the view ends at 10.
        Assert.Equal(new Touch(Touch.Mouse, new Vector2(170, 50), TouchPhase.Began), TouchAt(0));
        Assert.Equal(TouchPhase.Ended, TouchAt(0.1).Phase);
        TouchAt(0.5);
        Assert.Equal(["look 8 0"], _asked);

        TouchAt(1);
        // Moved after the finger went down at 170. The lid now lies around -2, wholly in view, at
        // pixel 80; halfway there at 1.5 is 125. The goal of a move is thus looked up while it
        // runs.
        cup.LocalPosition = new Vector3(-2, 0);
        Assert.Equal(new Vector2(125, 50), TouchAt(1.5).Position);

        Touch TouchAt(double time)
        {
            script.Play(time, _stage, this);
            _stage.RunFrame(0.1f);
            return _stage.Input.Touches.FirstOrDefault();
        }

        static Transform Put(string name, float x, Transform? parent = null)
        {
            var thing = new GameObject(name).Transform;
            if (parent is not null) thing.SetParent(parent);
            // Set after the parent, so that x counts from the parent: the Lid at 0 sits right on
            // its Cup.
            thing.LocalPosition = new Vector3(x, 0);
            return thing;
        }
    }

    [Fact]
    public void Lines_drive_keys_pictures_the_window_and_the_game()
    {
        var script = TouchScript.Parse("0 key escape\n0 picture a.png\n0 overview b.png\n0 size 640 480\n1 pause\n2 resume\n3 quit");

        // One Play carries out all four lines of time 0, in their order. The key needs the frame
        // below to show.
        script.Play(0, _stage, this);
        _stage.RunFrame(0.1f);
        Assert.True(_stage.Input.BackPressed);
        Assert.Equal(["a.png", "all in b.png", "640 x 480"], _asked);

        // Pausing, resuming and quitting act inside Play, without a frame.
        script.Play(1, _stage, this);
        Assert.True(_stage.Device.IsPaused);
        script.Play(2, _stage, this);
        Assert.False(_stage.Device.IsPaused);
        script.Play(3, _stage, this);
        Assert.True(_stage.Device.IsQuitting);
    }

    [Theory]
    [InlineData("soon down 1 2")]
    [InlineData("1 down 1")]
    [InlineData("1 down 1 two")]
    [InlineData("1 up 1 2")]
    [InlineData("1 down 1 2 -5")]
    [InlineData("1 key enter")]
    [InlineData("1 picture")]
    [InlineData("1 size 640")]
    [InlineData("1 overview")]
    [InlineData("seed 5")]
    [InlineData("rate 60")]
    [InlineData("1 dance")]
    [InlineData("1")]
    [InlineData("-1 quit")]
    public void A_line_that_makes_no_sense_is_named(string line)
    {
        var error = Assert.Throws<FormatException>(() => TouchScript.Parse($"0 up\n{line}"));

        Assert.StartsWith($"Line 2 of the touch script, \"{line}\": ", error.Message);
    }
}
