/*
 * Checks drawing into a frame in memory that is kept from one picture to the next: that repainting
 * only what changed gives the right pixels, that resting things cost nothing, and that large
 * pictures are unpacked piece by piece. The tests fill the stage of a DrawnRoom but draw into a
 * frame of their own, 333 by 250 pixels, instead of using the room's Draw. DifferenceTo measures
 * how far that frame is from other pixel bytes, and LargeFile makes the wide pictures with their
 * squares appended.
 */
using SkiaSharp;

namespace Platform.Tests.Drawing;

public sealed class MemoryFrameTests : IDisposable
{
    private readonly DrawnRoom _room = new();
    private readonly MemoryFrame _frame = new(333, 250);

    public void Dispose()
    {
        _frame.Dispose();
        _room.Dispose();
    }

    [Fact]
    public void Painting_only_what_changed_gives_the_same_pixels_as_painting_all()
    {
        // The alpha runs through many values across the ball, so wrongly blended or doubly painted
        // areas are likely to change the pixels.
        var ball = Sprite.Create(DrawnRoom.Picture(40, 40, (x, y) => new Color32((byte)(x * 6), (byte)(y * 6), 90, (byte)(x * y % 256))), 16);
        var things = Enumerable.Range(0, 12).Select(i => _room.Square(Color.White, x: i % 4 * 2 - 3, y: i / 4 * 2 - 2)).ToArray();
        foreach (var thing in things[..8]) thing.Sprite = ball;
        var mask = new GameObject("mask").Add<SpriteMask>();
        mask.Sprite = ball;
        things[5].MaskInteraction = MaskInteraction.Inside;
        var sign = new GameObject("sign").Add<TextMesh>();
        var chalk = new Texture2D(4, 4);
        things[11].Sprite = Sprite.Create(chalk, 2);

        var dice = new Random(1);
        // The kinds take turns, 20 rounds for each of the 11, while the dice pick the thing and
        // the amounts. Some kinds ignore the thing they are given and change the mask, the sign,
        // the camera or the chalk picture.
        Action<SpriteRenderer>[] changes =
        [
            thing => thing.Transform.Position += new Vector3(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f),
            thing => thing.Transform.Turn(dice.Next(90)),
            thing => thing.Color = new Color(dice.NextSingle(), 1, dice.NextSingle(), 0.8f),
            thing => thing.SortingOrder = dice.Next(5),
            thing => thing.Enabled = !thing.Enabled,
            thing => thing.FlipX = !thing.FlipX,
            _ => mask.Transform.Position = things[5].Transform.Position + new Vector3(dice.NextSingle(), 0),
            _ => mask.AlphaCutoff = dice.NextSingle(),
            _ => sign.Text = new string('a', dice.Next(1, 9)),
            _ => _room.Camera.Background = new Color(0, dice.NextSingle(), 0),
            _ =>
            {
                chalk.SetPixel(dice.Next(4), dice.Next(4), new Color32((byte)dice.Next(256), 0, 0));
                chalk.Apply();
            },
        ];
        for (var round = 0; round < 20 * changes.Length; round++)
        {
            changes[round % changes.Length](things[dice.Next(things.Length)]);
            StageRenderer.Draw(_frame);
            // A new frame holds nothing from earlier rounds, so it has to be painted whole and
            // serves as the measure for the kept one.
            using var fresh = new MemoryFrame(_frame.Pixels.Width, _frame.Pixels.Height);
            StageRenderer.Draw(fresh);
            // The smooth edges of letters may come out a shade different when only a part of them is drawn.
            Assert.True(DifferenceTo(fresh.Pixels.GetPixelSpan()) <= 3, $"Change {round % changes.Length} in round {round}.");
        }
    }

    [Fact]
    public void Behind_a_curtain_a_late_frame_leaves_new_pictures_to_the_next()
    {
        _room.Square(Color.White).Sprite = Sprite.Create(DrawnRoom.Picture(40, 40, (_, _) => new Color32(255, 0, 0)), 16);
        var curtain = Stage.Current.Screen.Curtain = new GameObject("curtain").Add<Image>();
        Stage.Current.RunFrame(0.1f, () =>
        {
            // The pause uses up 25 milliseconds of the frame before anything is drawn, which makes
            // it late. With the curtain in front, the picture must then stay packed.
            Thread.Sleep(25);
            StageRenderer.Draw(_frame);
        });
        Assert.Equal(0, StageRenderer.UnpackedBytes);

        // A clear curtain hides nothing, so this drawing has to unpack the picture; (166, 125) is
        // the middle of the frame.
        curtain.Color = Color.Clear;
        StageRenderer.Draw(_frame);
        Assert.Equal(SKColors.Red, _frame.Pixels.GetPixel(166, 125));
    }

    [Fact]
    public void What_rests_is_not_painted_again()
    {
        _room.Square(Color.Blue, size: 20);
        var crumb = _room.Square(Color.Red, size: 0.1f);
        StageRenderer.Draw(_frame);
        // The second drawing finds nothing changed, so the list of changed areas must be empty,
        // not merely small.
        StageRenderer.Draw(_frame);
        Assert.Empty(_frame.Changed);

        crumb.Color = Color.Green;
        StageRenderer.Draw(_frame);
        // The blue square fills the view, yet only a small area around the crumb may be painted
        // again, in a single rectangle.
        Assert.True(Assert.Single(_frame.Changed).Width < 100);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(17, 1)]
    [InlineData(90, 0.3f)]
    public void A_large_picture_shows_no_seams_between_its_squares(float turn, float size)
    {
        var file = LargeFile(1700, 1100);
        // At half opacity a seam shows either way: a gap lets the background through, and an
        // overlap is painted twice and comes out denser.
        var wall = _room.Square(new Color(1, 1, 1, 0.5f));
        wall.Transform.Turn(turn);
        wall.Transform.LocalScale = Vector3.One * size;
        wall.Sprite = Sprite.Create(Texture2D.FromPng("squares", file), 60);
        StageRenderer.Draw(_frame);
        var inSquares = _frame.Pixels.Bytes;

        // Without the sign at its end it is a picture like any other.
        wall.Sprite = Sprite.Create(Texture2D.FromPng("whole", file[..^1]), 60);
        StageRenderer.Draw(_frame);
        Assert.InRange(DifferenceTo(inSquares), 0, 3);
    }

    [Fact]
    public void Memory_follows_the_view_along_a_wide_wall()
    {
        // At 50 pixels per unit the wall is 160 units wide, from -80 to 80. Unpacked whole at 4
        // bytes a pixel it would take 48 million bytes, more than both limits below (12 and 28
        // MiB), so passing them needs unpacking by pieces and letting go of some on the way.
        var picture = Texture2D.FromPng("wall", LargeFile(8000, 1500));
        _room.Square(Color.White).Sprite = Sprite.Create(picture, 50);
        var first = Look(-70);
        Assert.InRange(StageRenderer.UnpackedBytes, 1, 12 << 20);

        for (var x = -70; x <= 70; x += 10) Look(x);
        Assert.InRange(StageRenderer.UnpackedBytes, 1, 28 << 20);
        // Coming back must give the very same bytes, even if pieces were dropped and unpacked
        // anew.
        Assert.Equal(first, Look(-70));
        Assert.Equal((255, 0), (picture.GetShownAlpha(7999, 1499), picture.GetShownAlpha(7999, 0)));

        byte[] Look(float x)
        {
            _room.Camera.Transform.Position = new Vector3(x, 0, -10);
            StageRenderer.Draw(_frame);
            return _frame.Pixels.Bytes;
        }
    }

    /// <summary>By how much any part of a pixel of the frame differs from these.</summary>
    private int DifferenceTo(ReadOnlySpan<byte> other)
    {
        var shown = _frame.Pixels.GetPixelSpan();
        var most = 0;
        // Skips the equal beginning and takes the largest gap in the rest: 10, 20, 30 against 10,
        // 22, 29 gives 2. Equal bytes give 0. The other span must be at least as long as the
        // frame's, or the index runs out.
        for (var i = shown.CommonPrefixLength(other); i < shown.Length; i++) most = Math.Max(most, Math.Abs(shown[i] - other[i]));
        return most;
    }

    /// <summary>A wall as the build step writes it: colours that change everywhere, and a clear lower right corner.</summary>
    private static byte[] LargeFile(int width, int height)
    {
        using var bitmap = new SKBitmap(width, height);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        // Set after clearing and before painting, so the stripes leave these 600 by 600 pixels
        // transparent. Bitmap rows count from the top, which makes this the lower right.
        canvas.ClipRect(SKRect.Create(width - 600, height - 600, 600, 600), SKClipOperation.Difference);
        using var paint = new SKPaint();
        for (var i = 0; i < width; i += 10)
        {
            paint.Color = new SKColor((byte)(i / 8), (byte)(i / 2), 200);
            canvas.DrawRect(i, 0, 10, height, paint);
        }

        using var file = new MemoryStream();
        bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
        // The PNG has to be written first, as the squares go behind it in the same stream.
        PictureSquares.Append(bitmap, file);
        return file.ToArray();
    }
}
