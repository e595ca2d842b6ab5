/*
 * Plays fingers on a MenuSheet and checks which control hears them, and when a press becomes a
 * click, a drag or a cancelled touch. Touch posts one event in canvas units and runs a frame of
 * 0.1 seconds, so every step of a story is handled before the next. Ten canvas units are one
 * pixel, which matters wherever a slip is told from a drag. Listener records the calls a control
 * receives, Button supplies real clicks, and Room looks at the touches as the game behind the menu
 * would.
 */
using static Platform.InputEvent;

namespace Platform.Tests.Ui;

public sealed class PointerTests : IDisposable
{
    private readonly MenuSheet _sheet = new();

    public void Dispose() => _sheet.Dispose();

    /// <summary>What a finger does around a 200 x 200 control in the middle, and what the control hears.</summary>
    public static TheoryData<string, (char What, float X, float Y)[], string> Stories => new()
    {
        { "a tap", [('d', 0, 0), ('u', 0, 0)], "down up click" },
        { "a tap beside it", [('d', 150, 0), ('u', 0, 0)], "" },
        { "a tap that slips a little off", [('d', 95, 0), ('m', 105, 0), ('u', 105, 0)], "down up click" },
        { "a finger that leaves", [('d', 0, 0), ('m', 400, 0), ('u', 400, 0)], "down begin drag up end" },
        { "a pull along", [('d', 0, 0), ('m', 5, 0), ('m', 60, 0), ('m', 90, 0), ('u', 90, 0)], "down begin drag drag up click end" },
        { "a lost window", [('d', 0, 0), ('m', 60, 0), ('c', 60, 0)], "down begin drag up! end!" },
        { "hidden under the finger", [('d', 0, 0), ('h', 0, 0), ('u', 0, 0)], "down up!" },
        { "destroyed under the finger", [('d', 0, 0), ('x', 0, 0), ('u', 0, 0)], "down" },
        { "squeezed to nothing", [('d', 0, 0), ('s', 0, 0), ('u', 0, 0)], "down up!" },
        { "folding away after a slip", [('d', 95, 0), ('m', 105, 0), ('f', 105, 0), ('u', 105, 0)], "down up!" },
        { "covered by a sheet", [('d', 0, 0), ('o', 0, 0), ('u', 0, 0)], "down up!" },
        { "a slip onto a neighbour before it", [('n', 0, 0), ('d', 0, 0), ('m', 20, 0), ('u', 20, 0)], "down up click" },
    };

    /// <summary>
    /// In the pull along, 5 units are half a pixel and go unheard, 60 begin the drag and 90
    /// continue it. The finger is lifted at 90, still inside the edge at 100, so a click comes
    /// between up and end. An exclamation mark stands for a cancelled call.
    /// </summary>
    [Theory]
    [MemberData(nameof(Stories))]
    public void A_control_hears_what_a_finger_does(string story, (char What, float X, float Y)[] events, string heard)
    {
        // The text merely names the case in the test's results.
        _ = story;
        var control = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Listener>();
        foreach (var (what, x, y) in events)
        {
            // These letters change the scene before the event is posted, so the frame run by Touch
            // is the first to meet the change.
            if (what == 'h') control.GameObject.SetActive(false);
            if (what == 'x') Object.DestroyNow(control.GameObject);
            if (what == 's') control.Transform.LocalScale = Vector3.Zero;
            if (what == 'f') control.Get<Image>()!.TakesHits = false;
            if (what == 'o') _sheet.Box(Color.Blue, new Rect(-500, -500, 1000, 1000));
            if (what == 'n') _sheet.Box(Color.Blue, new Rect(10, -100, 200, 200)).GameObject.Add<Button>();
            // The letters for changes end up as a Move at the given point, which on its own adds
            // nothing to what is heard.
            _sheet.Touch(what switch { 'd' => Down, 'u' => Up, 'c' => static (finger, _) => Cancel(finger), _ => Move }, x, y);
        }

        // The list is an ordinary object and can be read even after the control is destroyed.
        Assert.Equal(heard, string.Join(' ', control.Heard));
    }

    [Fact]
    public void Fingers_go_to_the_foremost_control_that_takes_them()
    {
        var back = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Listener>();
        // Has no listener, yet it keeps the touch from the control behind it until TakesHits is
        // off.
        var front = _sheet.Box(Color.Blue, new Rect(0, -100, 200, 200));
        var flat = _sheet.Box(Color.Blue, new Rect(-100, -100, 200, 200));
        // Lies in front of both others but has no area, so it must not catch anything.
        flat.Transform.LocalScale = Vector3.Zero;

        _sheet.Touch(Down, 50, 0);
        Assert.Empty(back.Heard);

        front.TakesHits = false;
        _sheet.Touch(Down, 50, 0, finger: 2);
        _sheet.Touch(Down, -50, 0, finger: 3);
        Assert.Equal(["down", "down"], back.Heard);
    }

    [Fact]
    public void The_room_leaves_a_touch_alone_also_when_it_closed_the_menu()
    {
        var seen = new List<bool>();
        var room = new GameObject("room").Add<Room>();
        // Adds one entry for each touch in each frame: one in the first frame, two in the second.
        room.OnTouched += touch => seen.Add(Stage.Current.Ui.IsPointerOver(touch.Id));
        var menu = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200));
        // The menu vanishes while its own touch is being handled; the room must still see that
        // touch as lying on the menu in this frame.
        menu.GameObject.Add<Listener>().OnDown += () => menu.GameObject.SetActive(false);

        _sheet.Touch(Down, 0, 0);
        _sheet.Touch(Down, 0, 0, finger: 2);

        // The second finger comes when the menu is gone; the first one is still there, over nothing.
        Assert.Equal([true, false, false], seen);
    }

    /// <summary>Where a finger is lifted that has come down on the words of a button, in a row that slides sideways.</summary>
    [Theory]
    [InlineData(25, 0, 1)]
    [InlineData(0, 95, 1)]
    [InlineData(60, 0, 0)]
    [InlineData(0, 150, 0)]
    public void A_tap_may_slip_and_leave_the_words(float x, float y, int taps)
    {
        var row = _sheet.Add<ScrollView>(new Rect(-300, -100, 600, 200));
        (row.ScrollsHorizontally, row.ScrollsVertically) = (true, false);
        var strip = _sheet.Add<RectTransform>(new Rect(-300, -100, 900, 200), row.Transform);
        var button = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200), strip).GameObject.Add<Button>();
        var words = _sheet.Box(Color.Blue, new Rect(-10, -10, 20, 20), button.Transform);
        var clicks = 0;
        button.OnClicked += () => clicks++;
        // Measured, not assumed, because the button hangs in the strip and its place depends on
        // where the row has put that.
        Vector2 place = _sheet.Canvas.Transform.WorldToLocal(words.Transform.Position);

        _sheet.Touch(Down, place.x, place.y);
        _sheet.Touch(Move, place.x + x, place.y + y);
        _sheet.Touch(Up, place.x + x, place.y + y);
        Assert.Equal(taps, clicks);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_second_tap_is_not_for_what_the_first_one_has_uncovered_or_brought(bool closes)
    {
        var behind = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Button>();
        var front = _sheet.Box(Color.Blue, new Rect(-100, -100, 200, 200)).GameObject.Add<Button>();
        front.GameObject.SetActive(closes);
        var heard = "";
        behind.OnClicked += () =>
        {
            heard += "behind ";
            front.GameObject.SetActive(true);
        };
        front.OnClicked += () =>
        {
            heard += "front ";
            front.GameObject.SetActive(false);
        };

        // Each tap takes two frames of 0.1 seconds. The first one swaps what lies under the
        // finger, and the two that follow at once must reach neither button.
        for (var i = 0; i < 3; i++) Tap();
        var first = closes ? "front " : "behind ";
        Assert.Equal(first, heard);

        // Half a second without a touch ends the waiting, and the next tap counts for the control
        // now in front.
        for (var i = 0; i < 5; i++) _sheet.Room.Stage.RunFrame(0.1f);
        Tap();
        Assert.Equal(closes ? "front behind " : "behind front ", heard);

        void Tap()
        {
            _sheet.Touch(Down, 0, 0);
            _sheet.Touch(Up, 0, 0);
        }
    }

    [Fact]
    public void Two_fingers_press_a_button_once()
    {
        var button = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Button>();
        var clicks = 0;
        button.OnClicked += () => clicks++;
        // The second finger comes down and goes up while the first press is under way or just
        // over, and must not add a click of its own.
        _sheet.Touch(Down, 0, 0);
        _sheet.Touch(Down, 50, 0, finger: 2);
        _sheet.Touch(Up, 0, 0);
        _sheet.Touch(Up, 50, 0, finger: 2);
        Assert.Equal(1, clicks);

        // The finger that was ignored works again once both have been lifted.
        _sheet.Touch(Down, 50, 0, finger: 2);
        _sheet.Touch(Up, 50, 0, finger: 2);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_button_calls_its_listeners_in_order_and_rests_when_it_is_off()
    {
        var button = _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Button>();
        var called = "";
        button.OnClicked += () => called += "a";
        button.OnClicked += () => called += "b";

        Tap();
        // A tap on a button that is off is dropped, not kept for later: switching it on again adds
        // no call.
        button.IsInteractable = false;
        Tap();
        button.IsInteractable = true;
        button.RemoveAllListeners();
        Tap();
        Assert.Equal("ab", called);

        void Tap()
        {
            _sheet.Touch(Down, 0, 0);
            _sheet.Touch(Up, 0, 0);
        }
    }

    [Fact]
    public void A_button_gives_way_in_the_very_frame_of_the_touch()
    {
        var button = _sheet.Box(Color.Red, new Rect(-400, -400, 800, 800)).GameObject.Add<Button>();
        // The button's edge is at 4 units, so the point at 3.9 is just inside and turns empty as
        // soon as the button is drawn slightly smaller.
        Assert.Equal("r", _sheet.Room.Look((0, 3.9f)));

        _sheet.Touch(Down, 0, 0);
        Assert.Equal(".", _sheet.Room.Look((0, 3.9f)));
        // The shrinking shows in the picture alone; the transform keeps the scale that others may
        // have set.
        Assert.Equal(Vector3.One, button.Transform.LocalScale);

        _sheet.Touch(Up, 0, 0);
        for (var i = 0; i < 6; i++) _sheet.Room.Stage.RunFrame(0.1f);
        Assert.Equal("r", _sheet.Room.Look((0, 3.9f)));
    }

    [Fact]
    public void Fingers_resting_on_a_menu_cost_no_memory()
    {
        for (var i = 0; i < 20; i++) _sheet.Box(Color.Red, new Rect(-100, -100, 200, 200)).GameObject.Add<Button>();
        _sheet.Touch(Down, 0, 0);
        // Frames to warm up, so that first calls and growing lists have made their allocations
        // before the count begins.
        for (var i = 0; i < 50; i++) Frame();

        var before = GC.GetAllocatedBytesForCurrentThread();
        // The finger is still down, so these frames include the work for a held touch as well as
        // the drawing.
        for (var i = 0; i < 20; i++) Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Frame()
        {
            _sheet.Room.Stage.RunFrame(0.01f);
            _sheet.Room.Draw();
        }
    }

    public sealed class Room : Behaviour
    {
        public event Action<Touch>? OnTouched;

        protected override void WhenFrame()
        {
            foreach (var touch in Stage.Current.Input.Touches) OnTouched?.Invoke(touch);
        }
    }

    public sealed class Listener : Behaviour, IPointerPress, IPointerClick, IPointerDrag
    {
        public event Action? OnDown;

        public List<string> Heard { get; } = [];

        public void WhenPointerDown(in PointerEvent pointer)
        {
            Note("down", pointer);
            // Comes after the note, so down is recorded even if the handler hides or changes the
            // control.
            OnDown?.Invoke();
        }

        public void WhenPointerUp(in PointerEvent pointer) => Note("up", pointer);

        public void WhenPointerClicked(in PointerEvent pointer) => Note("click", pointer);

        public void WhenDragBegan(in PointerEvent pointer) => Note("begin", pointer);

        public void WhenDragged(in PointerEvent pointer) => Note("drag", pointer);

        public void WhenDragEnded(in PointerEvent pointer) => Note("end", pointer);

        private void Note(string what, in PointerEvent pointer) => Heard.Add(pointer.IsCancelled ? what + "!" : what);
    }
}
