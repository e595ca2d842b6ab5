/*
 * Puts scroll views and layouts on a test sheet and checks where their children end up. The scroll
 * tests send touches through the sheet, or drag events straight to the view, and let frames run
 * with Wait until movement has settled. The layout tests arrange children, call Rebuild on the
 * canvas and read the positions through Places. xUnit makes a new instance for each test, so each
 * has its own sheet.
 */
using static Platform.InputEvent;

namespace Platform.Tests.Ui;

public sealed class ScrollAndLayoutTests : IDisposable
{
    private readonly MenuSheet _sheet = new();

    public void Dispose() => _sheet.Dispose();

    [Fact]
    public void A_list_follows_the_finger_shows_only_its_window_and_comes_back_from_its_ends()
    {
        var view = _sheet.Add<ScrollView>(new Rect(-200, -200, 400, 400));
        // Positions are those of the middle: the list reaches from -600 to 200, so it starts at
        // -200 with its top at the window's top.
        var list = _sheet.Box(Color.Red, new Rect(-200, -600, 400, 800), view.Transform);
        _sheet.Box(Color.Blue, new Rect(-200, -400, 400, 100), list.Transform).GameObject.Add<Button>().OnClicked += () => Assert.Fail("A pull is no tap.");
        Assert.Equal("r..", _sheet.Room.Look((0, -1.9f), (0, -2.1f), (0, 2.1f)));

        _sheet.Touch(Down, 0, -150);
        _sheet.Touch(Move, 0, 150);
        Assert.Equal(100, list.Transform.LocalPosition.y, 1f);

        // Beyond its end it follows more slowly.
        _sheet.Touch(Move, 0, 650);
        Assert.InRange(list.Transform.LocalPosition.y, 250, 450);
        _sheet.Touch(Up, 0, 650);
        Wait();
        // The list is 800 high and the window 400, so its bottom meets the window's at -200 + 400
        // = 200.
        Assert.Equal(200, list.Transform.LocalPosition.y, 0.01f);
        Assert.Equal("b", _sheet.Room.Look((0, -1.5f)));

        // What lies outside the window takes no finger.
        Assert.Null(_sheet.Room.Stage.Ui.Find(new Vector2(50, 75)));
    }

    /// <summary>One is long enough to glide on; the other has been pulled beyond its end, and is on its way back.</summary>
    [Theory]
    [InlineData(4000, 1)]
    [InlineData(500, -1)]
    public void A_gliding_list_stays_under_the_finger_that_stops_it_and_hears_its_tap(int length, int way)
    {
        var view = _sheet.Add<ScrollView>(new Rect(-200, -200, 400, 400));
        // Length 4000 starts at -1800, and the drag of 300 leaves it far from its end at 1800.
        // Length 500 starts at -50 and may go only to 50, so the same drag pulls it too far.
        var list = _sheet.Box(Color.Red, new Rect(-200, 200 - length, 400, length), view.Transform);
        var taps = 0;
        for (var y = -length / 2; y < length / 2; y += 100) _sheet.Box(Color.Blue, new Rect(-200, y, 400, 100), list.Transform).GameObject.Add<Button>().OnClicked += () => taps++;
        foreach (var (what, y) in ((Func<int, Vector2, InputEvent>, float)[])[(Down, -150), (Move, 0), (Move, 150), (Up, 150)]) _sheet.Touch(what, 0, y);
        var thrown = list.Transform.LocalPosition.y;
        _sheet.Room.Stage.RunFrame(0.05f);
        var place = list.Transform.LocalPosition.y;
        Assert.True((place - thrown) * way > 5);

        _sheet.Touch(Down, 0, 0);
        Wait();
        Assert.Equal(place, list.Transform.LocalPosition.y);
        _sheet.Touch(Up, 0, 0);
        Wait();
        // Only the long list rests where it was stopped; the short one still goes home once let
        // go. Either way the touch counts as one tap.
        Assert.Equal((length == 4000, 1), (list.Transform.LocalPosition.y == place, taps));
    }

    [Fact]
    public void A_drag_handed_on_by_a_card_ends_with_the_finger_even_if_the_card_is_gone()
    {
        var view = _sheet.Add<ScrollView>(new Rect(-200, -200, 400, 400));
        (view.ScrollsHorizontally, view.ScrollsVertically) = (true, false);
        var strip = _sheet.Box(Color.Red, new Rect(-200, -200, 1000, 400), view.Transform);

        // These events go straight to the view: no finger is down on the stage, and no end of the
        // drag is ever reported.
        view.WhenDragBegan(new PointerEvent(7, new Vector2(50, 50)));
        view.WhenDragged(new PointerEvent(7, new Vector2(40, 90)));
        // The strip starts at 300. Moving 10 to the left on the screen is 100 here, and the 40 in
        // y are dropped because vertical scrolling is off.
        Assert.Equal(new Vector3(200, 0), strip.Transform.LocalPosition);

        Wait();
        view.WhenDragBegan(new PointerEvent(8, new Vector2(50, 50)));
        view.WhenDragged(new PointerEvent(8, new Vector2(45, 50)));
        Assert.NotEqual(200, strip.Transform.LocalPosition.x);
    }

    [Fact]
    public void Rows_and_columns_leave_out_the_inactive_and_keep_the_squeezed()
    {
        var column = _sheet.Add<VerticalLayout>(new Rect(-100, -300, 200, 600));
        (column.Spacing, column.Margins, column.ChildAnchor) = (10, new Margins(0, 0, 55, 5), TextAnchor.UpperCenter);
        for (var i = 0; i < 4; i++) _sheet.Box(Color.Red, new Rect(0, 0, 50, 100), column.Transform);
        column.Transform.GetChild(0).LocalScale = Vector3.Zero;
        column.Transform.GetChild(1).GameObject.SetActive(false);
        column.Transform.GetChild(2).GameObject.Add<LayoutElement>().PreferredHeight = 40;
        _sheet.Canvas.Rebuild();

        // Counted from the top at 300: 300 - 55 - 50 = 195, then 145 - 10 - 20 = 115, then 95 - 10
        // - 50 = 35. The child scaled to zero keeps its full 100, and the inactive one stays at
        // 50, where Box put it.
        Assert.Equal("195 | 50 | 115 | 35", Places(column.Transform, static place => place.y));

        column.FitsContent = true;
        _sheet.Canvas.Rebuild();
        Assert.Equal(55 + 100 + 10 + 40 + 10 + 100 + 5, ((RectTransform)column.Transform).Rect.height);
    }

    [Fact]
    public void A_grid_fills_its_rows_and_grows_with_them()
    {
        var grid = _sheet.Add<GridLayout>(new Rect(-200, 0, 400, 100));
        (grid.CellSize, grid.Spacing, grid.ColumnCount, grid.FitsContent) = (new Vector2(100, 50), new Vector2(20, 10), 3, true);
        for (var i = 0; i < 4; i++) _sheet.Box(Color.Red, new Rect(0, 0, 1, 1), grid.Transform);
        _sheet.Canvas.Rebuild();

        Assert.Equal("-150 | -30 | 90 | -150", Places(grid.Transform, static place => place.x));
        Assert.Equal("30 | 30 | 30 | -30", Places(grid.Transform, static place => place.y));
        Assert.Equal(new Vector2(400, 110), ((RectTransform)grid.Transform).Rect.Size);
    }

    private static string Places(Transform parent, Func<Vector3, float> of) =>
        string.Join(" | ", Enumerable.Range(0, parent.ChildCount).Select(i => FormattableString.Invariant($"{of(parent.GetChild(i).LocalPosition):0.##}")));

    private void Wait()
    {
        for (var i = 0; i < 60; i++) _sheet.Room.Stage.RunFrame(0.05f);
    }
}
