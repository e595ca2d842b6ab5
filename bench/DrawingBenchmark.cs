/*
 * Compares two ways of sending the same crowded scene to the graphics card: through StageRenderer,
 * and with one DrawImage call per sprite. FillRoom builds the canvas, stage, groups and sprites
 * once, and both benchmarks begin with Move, so they carry the same cost of changed transforms.
 * MakePicture gives each picture a sprite for the renderer and a texture image in _images for the
 * plain way. After each iteration LetTheCardPaint waits for the card, outside the measured time.
 */
using BenchmarkDotNet.Attributes;
using SkiaSharp;

namespace Bench;

/// <summary>
/// A very full room: 2,000 sprites from four pages in 300 nested groups, half of them on the move. Measured is what the
/// game's own thread does in a frame until the card has its orders; the card paints afterwards, and only a tiny picture.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(warmupCount: 100, iterationCount: 200, invocationCount: 1)]
public class DrawingBenchmark
{
    private const int Width = 64;
    private const int Height = 36;
    private const int SpriteCount = 2000;
    private const int GroupCount = 300;
    private const int PictureCount = 64;
    private const int PictureSize = 440;

    private readonly List<SpriteRenderer> _sprites = [];
    private readonly Dictionary<Sprite, SKImage> _images = [];
    private Stage _stage = null!;
    private CardCanvas _canvas = null!;

    [GlobalSetup]
    public void FillRoom()
    {
        // The canvas comes first: MakePicture uploads to its card, and StageRenderer gets the same
        // context, since textures of one context cannot be drawn in another.
        _canvas = new CardCanvas(Width, Height);
        StageRenderer.GraphicsCard = _canvas.Card;
        _stage = new Stage();
        _stage.Screen.Resize(Width, Height);
        var camera = new GameObject("Camera").Add<Camera>();
        // Goes with the 7.68 units of height in OneCallPerSprite, which is twice this. Change both
        // together, or the two ways draw at different sizes.
        camera.OrthographicSize = 3.84f;
        camera.Transform.Position = new Vector3(0, 0, -10);

        // A fixed seed, so that each run gets the same room.
        var dice = new Random(1);
        var pictures = Enumerable.Range(0, PictureCount).Select(_ => MakePicture(dice)).ToArray();
        var groups = new List<Transform>();
        for (var i = 0; i < GroupCount; i++)
        {
            var group = new GameObject("Group");
            group.Add<SortingGroup>().SortingOrder = dice.Next(100);
            // Makes chains of three: group 0 is a root, 1 hangs below 0, 2 below 1, and 3 is a
            // root again. Index 0 never looks for a parent, so groups[^1] exists whenever it is
            // read.
            if (i % 3 != 0) group.Transform.SetParent(groups[^1], keepWorld: false);
            groups.Add(group.Transform);
        }

        for (var i = 0; i < SpriteCount; i++)
        {
            // 2,000 sprites over 300 groups: the first 200 groups get seven each, the other 100
            // get six.
            var sprite = new GameObject("Sprite", groups[i % GroupCount]).Add<SpriteRenderer>();
            sprite.Sprite = pictures[dice.Next(PictureCount)];
            sprite.SortingOrder = dice.Next(10);
            // x stays within 6.5 and y within 3.5 of the middle, inside a view of about 13.65 by
            // 7.68 units.
            sprite.Transform.Position = new Vector3(dice.NextSingle() * 13 - 6.5f, dice.NextSingle() * 7 - 3.5f);
            sprite.Transform.LocalScale = Vector3.One * 0.4f;
            _sprites.Add(sprite);
        }
    }

    [GlobalCleanup]
    public void Close()
    {
        _stage.Dispose();
        // The static reference must go before the canvas disposes of the context it points to.
        StageRenderer.GraphicsCard = null;
        _canvas.Dispose();
    }

    /// <summary>
    /// With one invocation per iteration this runs after each frame, so no frame has to wait for
    /// the painting of the one before.
    /// </summary>
    [IterationCleanup]
    public void LetTheCardPaint() => _canvas.Finish();

    [Benchmark]
    public void SortedAndInFewPieces()
    {
        Move();
        StageRenderer.Draw(_canvas.Canvas, Width, Height);
    }

    /// <summary>The plain way, and that without any sorting.</summary>
    [Benchmark(Baseline = true)]
    public void OneCallPerSprite()
    {
        Move();
        const float pixelsPerUnit = Height / 7.68f;
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        foreach (var renderer in _sprites)
        {
            ref readonly var world = ref renderer.Transform.World;
            var sprite = renderer.Sprite!;
            // From picture pixels to canvas pixels. The canvas has 36 / 7.68 = 4.6875 pixels to a
            // unit.
            var scale = pixelsPerUnit / sprite.PixelsPerUnit;
            // World y points up and canvas y down, hence the minus signs and Height / 2 - y. A
            // sprite at (1, 2) lands at 32 + 4.69 = 36.69 across and 18 - 9.38 = 8.62 down. The
            // camera stands at x = 0 and y = 0, so it needs no offset here.
            _canvas.Canvas.SetMatrix(new SKMatrix(
                world.M11 * scale, -world.M21 * scale, world.M41 * pixelsPerUnit + Width / 2f,
                -world.M12 * scale, world.M22 * scale, Height / 2f - world.M42 * pixelsPerUnit,
                0, 0, 1));
            _canvas.Canvas.DrawImage(_images[sprite], 0, 0, sampling);
        }
    }

    private void Move()
    {
        // Every other sprite, 1,000 in all. The steps are tiny: 300 calls shift a sprite by just
        // 0.03 units, so the scene stays as full as it was.
        for (var i = 0; i < SpriteCount; i += 2)
        {
            var place = _sprites[i].Transform;
            place.LocalPosition += new Vector3(0.0001f, 0);
            place.Turn(1);
        }
    }

    private Sprite MakePicture(Random dice)
    {
        var sprite = Sprite.Create(Ball.Make(dice, PictureSize), 400);
        using var image = SKImage.FromEncodedData(sprite.Texture.Png);
        // Mipmaps are made here, in the setup, because OneCallPerSprite samples with them when it
        // shrinks the picture.
        _images[sprite] = image.ToTextureImage(_canvas.Card, mipmapped: true);
        return sprite;
    }
}
