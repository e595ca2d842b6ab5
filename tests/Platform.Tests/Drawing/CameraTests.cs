/*
 * Checks cameras by their arithmetic and by the pixels they produce. DrawnRoom supplies a stage, a
 * main camera and a canvas; its Look draws and returns one letter for each point asked about.
 * Other tests draw into a RenderTexture and read it back with ToTexture.
 */
namespace Platform.Tests.Drawing;

public sealed class CameraTests : IDisposable
{
    private readonly DrawnRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void Screen_points_and_world_points_belong_together()
    {
        var camera = _room.Camera;
        _room.Stage.Screen.Resize(400, 200);
        camera.Transform.Position = new Vector3(7, 1, -10);
        // The viewport covers 200 by 200 pixels starting at x = 100, hence the aspect of 1. The
        // view is 10 units high, so a unit is 20 pixels. The pixel (100, 0) is 5 units left of and
        // below the centre (7, 1), which gives (2, -4).
        camera.Viewport = new Rect(0.25f, 0, 0.5f, 1);

        Assert.Equal(1, camera.Aspect);
        Assert.Equal(new Vector3(7, 1, -10), camera.ScreenToWorld(new Vector3(200, 100)));
        Assert.Equal(new Vector3(2, -4, -10), camera.ScreenToWorld(new Vector3(100, 0)));
        // The z of 10 is the distance from the camera at -10 to the point at 0.
        Assert.Equal(new Vector3(300, 200, 10), camera.WorldToScreen(new Vector3(12, 6)));
        Assert.Equal(new Vector3(0.5f, 1, 3), camera.ScreenToViewport(new Vector3(200, 200, 3)));
        Assert.Equal(Rect.FromMinMax(new Vector2(2, -4), new Vector2(12, 6)), camera.WorldRect);

        // A window of no size must not spoil the aspect, for instance by dividing by zero.
        _room.Stage.Screen.Resize(0, 0);
        Assert.Equal(1, camera.Aspect);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1, 2, 0)]
    [InlineData(1, 2, 90)]
    [InlineData(-2, 1, 30)]
    public void Things_show_where_the_camera_says(float x, float y, float turn)
    {
        _room.Square(Color.Red, x: 2, y: 1, size: 0.4f);
        _room.Camera.Transform.Position = new Vector3(x, y, -10);
        _room.Camera.Transform.Turn(turn);
        // With the camera at (1, 2) and no turn, the square is one unit right and one down: pixel
        // (60, 40), which becomes (1, -1) for Look.
        var pixel = _room.Camera.WorldToScreen(new Vector3(2, 1));

        // The room's helper counts world units of a camera at the origin.
        Assert.Equal("r", _room.Look(((pixel.x - 50) / 10, (pixel.y - 50) / 10)));
    }

    [Fact]
    public void Beside_the_viewport_nothing_is_left_of_older_frames()
    {
        _room.Camera.Background = Color.Green;
        Assert.Equal("gg", _room.Look((-4, 0), (0, 0)));

        // The viewport now begins a quarter of the way in, at -2.5 units, so the point at -4 lies
        // outside it and must lose the green of the frame before.
        _room.Camera.Viewport = new Rect(0.25f, 0, 0.5f, 1);
        Assert.Equal(".g", _room.Look((-4, 0), (0, 0)));

        // Drawing to a size of zero only has to pass without an exception.
        StageRenderer.Draw(_room.Canvas, 0, 0);
    }

    [Fact]
    public void The_main_camera_is_the_one_that_is_called_so()
    {
        // An unlabelled camera does not displace the main one. Once labelled it does, until it is
        // disabled.
        var other = new GameObject("other").Add<Camera>();
        Assert.Same(_room.Camera, Camera.Main);

        other.GameObject.Label = Camera.MainLabel;
        Assert.Same(other, Camera.Main);

        other.Enabled = false;
        Assert.Same(_room.Camera, Camera.Main);

        // The other camera still exists but is disabled, so none is left to be the main one.
        Object.DestroyNow(_room.Camera.GameObject);
        Assert.Null(Camera.Main);
    }

    [Fact]
    public void A_hidden_camera_takes_a_picture_at_once()
    {
        // The hidden camera shows 2 units over 10 pixels, so 5 pixels to a unit. The square
        // reaches from pixel 10 to 15 across and from 5 to 10 up: (12, 7) is inside it, (12, 2)
        // below and (7, 7) to its left.
        var square = _room.Square(Color.Red, x: 0.5f, y: 1000.5f, size: 1);
        var hidden = new GameObject("hidden").Add<Camera>();
        hidden.Enabled = false;
        hidden.Transform.Position = new Vector3(0, 1000, -10);
        hidden.OrthographicSize = 1;
        hidden.Background = Color.Clear;
        using var target = new RenderTexture(20, 10);
        hidden.Target = target;
        hidden.Render();

        var picture = target.ToTexture();
        Assert.Equal((20, 10), (picture.Width, picture.Height));
        Assert.Equal(new Color32(255, 0, 0), picture.GetPixel(12, 7));
        Assert.Equal(default, picture.GetPixel(12, 2));
        Assert.Equal(default, picture.GetPixel(7, 7));

        // Unseen leaves this one object out of the picture.
        hidden.Unseen = square.Transform;
        hidden.Render();
        Assert.Equal(default, target.ToTexture().GetPixel(12, 7));

        (hidden.Unseen, hidden.LastLayer, square.SortingLayer) = (null, 1, 2);
        // Unseen is cleared again, so now only the layer hides the square: its 2 lies beyond the
        // camera's last layer, 1.
        hidden.Render();
        Assert.Equal(default, target.ToTexture().GetPixel(12, 7));
    }

    [Fact]
    public void A_mirror_shows_what_its_camera_sees_in_the_same_frame()
    {
        // Far outside the room camera's view, so red can reach the picture only through the
        // mirror's texture.
        _room.Square(Color.Red, x: 1000);
        var mirror = new GameObject("mirror").Add<Camera>();
        mirror.Transform.Position = new Vector3(1000, 0, -10);
        using var glass = new RenderTexture(16, 16);
        mirror.Target = glass;
        mirror.OrthographicSize = 1;
        var frame = new GameObject("frame").Add<ShowsTexture>();
        frame.Texture = glass;
        Assert.Equal("r", _room.Look((0, 0)));

        // The mirror now looks at an empty place. Green in the very next picture shows that its
        // texture was drawn before the frame that uses it.
        mirror.Transform.Position = new Vector3(0, 1000, -10);
        mirror.Background = Color.Green;
        Assert.Equal("g", _room.Look((0, 0)));
    }

    [Fact]
    public void Painting_by_hand_fills_the_unit_square()
    {
        using var board = new RenderTexture(10, 10);
        board.Clear(Color.Black);
        // The painting is disposed at the end of this block, before the board is read back.
        using (var painting = board.StartPainting(new Material(Shader.Default) { Color = new Color(1, 1, 0) }))
        {
            painting.AddQuad(new(0, 0), new(0, 0.5f), new(0.5f, 0.5f), new(0.5f, 0), Color.White);
            // Moves the second quad to the upper right quarter. Its colours run from red on the
            // left to green on the right, and the yellow material lets both through.
            painting.PushMatrix(System.Numerics.Matrix4x4.CreateTranslation(0.5f, 0.5f, 0));
            painting.AddQuad(new(0, 0), new(0, 0.5f), new(0.5f, 0.5f), new(0.5f, 0), Color.Red, Color.Red, Color.Green, Color.Green);
            painting.PopMatrix();
        }

        var picture = board.ToTexture();
        Assert.Equal(new Color32(255, 255, 0), picture.GetPixel(2, 2));
        Assert.Equal(new Color32(0, 0, 0), picture.GetPixel(7, 2));
        Assert.True(picture.GetPixel(5, 7).r > 200 && picture.GetPixel(9, 7).g > 200);
    }

    private sealed class ShowsTexture : Renderer
    {
        public Texture? Texture { get; set; }

        /// <summary>
        /// Matches the quad below, which reaches one unit to each side of the centre.
        /// </summary>
        public override Bounds WorldBounds => new(Transform.Position, new Vector3(2, 2));

        protected override void Draw(DrawBuffer buffer)
        {
            buffer.Use(Texture);
            buffer.AddQuad(new(-1, -1), new(-1, 1), new(1, 1), new(1, -1), Color.White);
        }
    }
}
