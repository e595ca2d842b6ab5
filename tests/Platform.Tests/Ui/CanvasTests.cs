/*
 * Checks how a canvas and its controls are laid out and drawn. Each test puts parts on a
 * MenuSheet, whose canvas measures 1000 x 1000 units with 100 to a unit of the world, and then
 * samples the picture through Look. Look takes points in world units and answers with one letter
 * for each: the colour's initial, or a dot where nothing is drawn. A box of 400 units thus reaches
 * from -2 to 2 in the points being sampled.
 */
using Platform.Tests.Drawing;

namespace Platform.Tests.Ui;

public sealed class CanvasTests : IDisposable
{
    private readonly MenuSheet _sheet = new();

    public void Dispose() => _sheet.Dispose();

    /// <summary>
    /// The smaller of the two ratios to the design size sets the scale. For 1280 x 720 that is
    /// 0.72, and 1280 / 0.72 gives 1777.778; for 500 x 1000 it is 0.5, which gives 1000 x 2000.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, "(1777.778, 1000)")]
    [InlineData(500, 1000, "(1000, 2000)")]
    public void It_hangs_before_the_camera_and_is_at_least_as_large_as_designed(int width, int height, string size)
    {
        _sheet.Room.Stage.Screen.Resize(width, height);
        _sheet.Room.Camera.Transform.Position = new Vector3(30, 4, -10);
        _sheet.Room.Camera.OrthographicSize = 2;
        _sheet.Room.Stage.RunFrame(0.1f);

        var sheet = (RectTransform)_sheet.Canvas.Transform;
        Assert.Equal(size, sheet.Rect.Size.ToString());
        Assert.Equal(new Vector3(30, 4, -5), sheet.Position);
        // Twice the orthographic size of 2: in the world the canvas is exactly as high as the
        // camera's view.
        Assert.Equal(4, sheet.Rect.height * sheet.LocalScale.x, 0.001f);
    }

    [Fact]
    public void Later_parts_lie_in_front_of_earlier_ones_and_of_the_room()
    {
        _sheet.Room.Square(Color.White, size: 10);
        _sheet.Box(Color.Red, new Rect(-200, -200, 400, 400));
        // Red covers -2 to 2 and blue 0 to 4, so the point at 1 lies in both and must show the
        // later one, blue.
        _sheet.Box(Color.Blue, new Rect(0, -200, 400, 400));

        Assert.Equal("wrbb", _sheet.Room.Look((-3, 0), (-1, 0), (1, 0), (3, 0)));
    }

    [Fact]
    public void A_mirror_shows_the_room_without_the_menu()
    {
        _sheet.Room.Square(Color.White, size: 10);
        _sheet.Box(Color.Red, new Rect(-200, -200, 400, 400));
        using var glass = new RenderTexture(10, 10);
        var mirror = new GameObject("mirror").Add<Camera>();
        (mirror.Target, mirror.Transform.Position) = (glass, _sheet.Room.Camera.Transform.Position);

        // The mirror stands where the main camera stands, so the red box would cover the middle
        // pixel if this camera drew the canvas.
        mirror.Render();

        Assert.Equal(Color.White, (Color)glass.ToTexture().GetPixel(5, 5));
        Assert.Equal("r", _sheet.Room.Look((0, 0)));
    }

    [Fact]
    public void A_hidden_canvas_shows_and_takes_nothing()
    {
        _sheet.Box(Color.Red, new Rect(-200, -200, 400, 400));
        _sheet.Canvas.Enabled = false;

        Assert.Equal(".", _sheet.Room.Look((0, 0)));
        // The point is in pixels here: the middle of a screen of 100 x 100.
        Assert.Null(_sheet.Room.Stage.Ui.Find(new Vector2(50, 50)));
        Assert.False(_sheet.Room.Stage.Ui.IsPresent);
    }

    /// <summary>
    /// A quarter clockwise fills the lower left, a quarter the other way the lower right. Amounts
    /// above 1, such as 7, count as full.
    /// </summary>
    [Theory]
    [InlineData(0f, true, "....")]
    [InlineData(0.25f, true, ".r..")]
    [InlineData(0.25f, false, "r...")]
    [InlineData(0.5f, true, ".rr.")]
    [InlineData(0.75f, true, ".rrr")]
    [InlineData(7f, true, "rrrr")]
    public void A_ring_fills_from_below(float amount, bool clockwise, string quarters)
    {
        var ring = _sheet.Box(Color.Red, new Rect(-200, -200, 400, 400));
        (ring.Kind, ring.FillAmount, ring.IsClockwise) = (ImageKind.Filled, amount, clockwise);

        // Lower right, lower left, upper left, upper right: the way a clock's hand goes from below.
        Assert.Equal(quarters, _sheet.Room.Look((0.9f, -1.1f), (-0.9f, -1.1f), (-0.9f, 1.1f), (0.9f, 1.1f)));
    }

    [Theory]
    [InlineData(0f, FillOrigin.Left, "....")]
    [InlineData(0.5f, FillOrigin.Left, ".rr.")]
    [InlineData(0.5f, FillOrigin.Right, "r..r")]
    [InlineData(0.5f, FillOrigin.Bottom, "rr..")]
    [InlineData(0.5f, FillOrigin.Top, "..rr")]
    public void A_bar_fills_from_an_edge(float amount, FillOrigin edge, string quarters)
    {
        var bar = _sheet.Box(Color.Red, new Rect(-200, -200, 400, 400));
        (bar.Kind, bar.FillAmount, bar.FillOrigin) = (ImageKind.FilledStraight, amount, edge);

        Assert.Equal(quarters, _sheet.Room.Look((1, -1), (-1, -1), (-1, 1), (1, 1)));
    }

    [Fact]
    public void A_picture_can_keep_its_proportions_and_its_own_size()
    {
        var image = _sheet.Box(Color.White, new Rect(-400, -100, 800, 200));
        // The picture has 20 pixels to a unit, so it is 1 x 2 units of the world.
        image.Sprite = Sprite.Create(DrawnRoom.Picture(20, 40, (_, _) => Color.White), 20);
        Assert.Equal("ww", _sheet.Room.Look((-3, 0), (0, 0)));

        // Half as wide as high, the picture shrinks to 100 x 200 within the box of 800 x 200. It
        // then ends at 0.5 on both sides, and the points at 0.7 miss it.
        image.KeepsAspect = true;
        Assert.Equal(".w.", _sheet.Room.Look((-0.7f, 0), (0, 0), (0.7f, 0)));

        image.SetNativeSize();
        Assert.Equal(new Vector2(100, 200), ((RectTransform)image.Transform).Rect.Size);
    }

    /// <summary>
    /// Left and right in an anchor mean the beginning and end of reading: the Hebrew letter
    /// anchored at the upper left appears at the upper right.
    /// </summary>
    [Theory]
    [InlineData("a", TextAnchor.UpperLeft, "w....")]
    [InlineData("a", TextAnchor.MiddleCenter, "..w..")]
    [InlineData("a", TextAnchor.LowerRight, "....w")]
    [InlineData("ש", TextAnchor.UpperLeft, ".w...")]
    [InlineData("ש", TextAnchor.LowerRight, "...w.")]
    public void Text_lies_where_its_reading_begins(string text, TextAnchor anchor, string corners)
    {
        var label = _sheet.Add<TextLabel>(new Rect(-300, -200, 600, 400));
        (label.Text, label.Anchor, label.FontSize) = (text, anchor, 100);
        label.Font = BlockFont.Make(width: 1000, height: 500, first: '!', last: (char)0x5FF);

        // The points lie half a unit inside the left and right edges of the 6 x 4 box, where a
        // single letter of the block font is expected.
        Assert.Equal(corners, _sheet.Room.Look((-2.5f, 1.45f), (2.5f, 1.45f), (0, -0.05f), (-2.5f, -1.55f), (2.5f, -1.55f)));
    }
}
