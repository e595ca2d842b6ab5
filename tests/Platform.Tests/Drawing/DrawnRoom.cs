using SkiaSharp;

namespace Platform.Tests.Drawing;

/// <summary>
/// A stage with a camera that shows 10 x 10 world units on 100 x 100 pixels in memory, the origin in the middle, and
/// short ways to put things on it and to look at them. It is drawn both ways, on a canvas as for a graphics card and
/// into a frame in memory, and wherever a test looks they must agree.
/// </summary>
public sealed class DrawnRoom : IDisposable
{
    private readonly SKSurface _surface = SKSurface.Create(new SKImageInfo(100, 100, SKColorType.Rgba8888));
    private readonly MemoryFrame _frame = new(100, 100);

    public DrawnRoom()
    {
        Stage.Screen.Resize(100, 100);
        Camera = new GameObject("Camera").Add<Camera>();
        Camera.Background = Color.Black;
        Camera.Transform.Position = new Vector3(0, 0, -10);
    }

    public Stage Stage { get; } = new();

    public Camera Camera { get; }

    public SKCanvas Canvas => _surface.Canvas;

    public void Dispose()
    {
        Stage.Dispose();
        _surface.Dispose();
        _frame.Dispose();
    }

    public void Draw()
    {
        StageRenderer.Draw(Canvas, 100, 100);
        StageRenderer.Draw(_frame);
    }

    /// <summary>The colour that shows at a world point, after <see cref="Draw"/>.</summary>
    public Color32 At(float x, float y)
    {
        using var pixels = _surface.PeekPixels();
        var (column, row) = ((int)MathF.Floor(50 + x * 10), (int)MathF.Floor(50 - y * 10));
        var (color, painted) = (pixels.GetPixelColor(column, row), _frame.Pixels.GetPixel(column, row));
        int[] differences = [color.Red - painted.Red, color.Green - painted.Green, color.Blue - painted.Blue, color.Alpha - painted.Alpha];
        Assert.True(differences.All(difference => Math.Abs(difference) <= 4), $"At ({x}, {y}) the canvas shows {color}, the frame in memory {painted}.");
        return new Color32(color.Red, color.Green, color.Blue, color.Alpha);
    }

    /// <summary>Draws and names what shows at the points: a letter for each plain colour, a dot for nothing.</summary>
    public string Look(params (float X, float Y)[] points)
    {
        Draw();
        return string.Concat(points.Select(point => Peek(point.X, point.Y)));
    }

    /// <summary>The same without drawing again.</summary>
    public string Peek(float x, float y) => Letter(At(x, y)).ToString();

    /// <summary>A square in one colour, 2 units wide unless said otherwise.</summary>
    public SpriteRenderer Square(Color color, float x = 0, float y = 0, float size = 2, Transform? parent = null)
    {
        var thing = parent is null ? new GameObject("square") : new GameObject("square", parent);
        thing.Transform.LocalPosition = new Vector3(x, y);
        var square = thing.Add<SpriteRenderer>();
        square.Sprite = Sprite.Create(Picture(8, 8, (_, _) => Color.White), 8 / size);
        square.Color = color;
        return square;
    }

    /// <summary>A picture file that is drawn by a rule; x and y count from the lower left.</summary>
    public static byte[] PictureFile(int width, int height, Func<int, int, Color32> rule)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var color = rule(x, y);
                bitmap.SetPixel(x, height - 1 - y, new SKColor(color.r, color.g, color.b, color.a));
            }
        }

        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    public static Texture2D Picture(int width, int height, Func<int, int, Color32> rule) =>
        Texture2D.FromPng("picture", PictureFile(width, height, rule));

    private static char Letter(Color32 color) => (color.r > 127, color.g > 127, color.b > 127) switch
    {
        (true, true, true) => 'w',
        (true, false, false) => 'r',
        (false, true, false) => 'g',
        (false, false, true) => 'b',
        (true, true, false) => 'y',
        (false, false, false) => '.',
        _ => '?',
    };
}
