/*
 * Checks the life of a picture: loading it from a file, changing its pixels, saving it, sharing
 * pages with others and letting go of them. Some tests work on Texture2D alone, others put
 * pictures on squares in a DrawnRoom and look at the result. StageRenderer.Figures is read after a
 * drawing to see whether pictures were gathered on shared pages. Where a file is refused or
 * damaged, Complaints.Expect is called before the load that is going to complain.
 */
using SkiaSharp;

namespace Platform.Tests.Drawing;

public sealed class TextureTests : IDisposable
{
    private readonly DrawnRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void A_picture_keeps_its_file_until_somebody_changes_it()
    {
        var file = DrawnRoom.PictureFile(3, 2, (x, y) => new Color32((byte)(x * 100), (byte)(y * 100), 7, 128));
        var picture = Texture2D.FromPng("apple", file);
        Assert.Equal(new Color32(200, 100, 7, 128), picture.GetPixel(2, 1));
        // Untouched, the picture hands back the very array it came from and does not encode
        // anything anew.
        Assert.Same(file, picture.Png);

        // With an alpha of 4, colours this small would be rounded to 0 if multiplied by it on the
        // way. They must come back exact, so they have to be stored as they are.
        picture.SetPixel(0, 0, new Color32(1, 2, 3, 4));
        picture.Apply();
        var again = Texture2D.FromPng("apple", picture.Png);
        Assert.Equal((3, 2), (again.Width, again.Height));
        Assert.Equal(new Color32(1, 2, 3, 4), again.GetPixel(0, 0));
        Assert.Equal(new Color32(200, 100, 7, 128), again.GetPixel(2, 1));
    }

    [Fact]
    public void Broken_files_give_a_stand_in_and_one_line_each()
    {
        var (tornTold, junkTold) = (Complaints.Expect("torn picture"), Complaints.Expect("junk picture"));
        var file = DrawnRoom.PictureFile(40, 30, (x, y) => new Color32((byte)(x * x * 7), (byte)(x * y * 5), (byte)(y * y * 3)));
        var torn = Texture2D.FromPng("torn picture", file[..(file.Length / 2)]);
        var junk = Texture2D.FromPng("junk picture", [1, 2, 3]);
        var left = _room.Square(Color.White, x: -3);
        left.Sprite = Sprite.Create(torn, 20);
        var right = _room.Square(Color.White, x: 3);
        right.Sprite = Sprite.Create(junk, 32);

        Assert.Equal("ww", _room.Look((-3, 0), (3, 0)));
        // Draws once more, so that a complaint repeated with each drawing would show up in the
        // counts below.
        _room.Draw();
        Assert.Equal((40, 30), (torn.Width, torn.Height));
        Assert.Single(tornTold);
        Assert.Single(junkTold);
    }

    [Fact]
    public void Changes_show_after_they_are_applied()
    {
        // At 1 pixel per unit the wall covers -2 to 2, so the two points looked at fall into its
        // lower left and upper right quarters.
        var paint = new Texture2D(4, 4, mipmaps: false);
        var wall = _room.Square(Color.White);
        wall.Sprite = Sprite.Create(paint, 1);
        Assert.Equal("..", _room.Look((-1, -1), (1, 1)));

        paint.Clear(Color.Red);
        Assert.Equal("..", _room.Look((-1, -1), (1, 1)));
        // Although all of the picture is red by now, only the lower left quarter is applied and
        // may show.
        paint.Apply(new RectInt(0, 0, 2, 2));
        Assert.Equal("r.", _room.Look((-1, -1), (1, 1)));

        // Pastes green into the upper right quarter. Applying without a rectangle then shows the
        // whole picture.
        DrawnRoom.Picture(2, 2, (_, _) => Color.Green).CopyTo(paint, new RectInt(0, 0, 2, 2), 2, 2);
        paint.Apply();
        Assert.Equal("rg", _room.Look((-1, -1), (1, 1)));
    }

    [Fact]
    public void Small_pictures_share_a_page_and_never_show_their_neighbours()
    {
        Color[] colors = [Color.Red, Color.Green, Color.Blue, Color.White];
        for (var i = 0; i < 100; i++)
        {
            var color = colors[i % 4];
            var square = new GameObject("square").Add<SpriteRenderer>();
            // Each square gets a picture of its own, in one of three widths, and its colour
            // differs from that of the picture before. A page that let neighbours bleed into each
            // other would show it at the edges.
            square.Sprite = Sprite.Create(DrawnRoom.Picture(61 + i % 3, 63, (_, _) => color), 64);
            square.Transform.Position = new Vector3(i % 10 - 4.5f, i / 10 - 4.5f);
        }

        _room.Draw();
        Assert.Equal((1, 1), StageRenderer.Figures);

        // Shown at a sixth of their size, edges included.
        for (var i = 0; i < 100; i++)
        {
            // The narrowest picture reaches 61 / 64 / 2, about 0.477, from its middle, so 0.45 is
            // still inside but close to the edge.
            foreach (var edge in (float[])[-0.45f, 0, 0.45f])
            {
                Color32 wanted = colors[i % 4];
                Assert.Equal(wanted, _room.At(i % 10 - 4.5f + edge, i / 10 - 4.5f + edge));
            }
        }
    }

    [Fact]
    public void A_latecomer_is_drawn_alone_until_the_next_room_brings_a_page()
    {
        for (var i = 0; i < 5; i++) _room.Square(Color.Red, x: i - 2);
        _room.Draw();
        // Five small pictures are not gathered: five drawings and no shared page. With twenty
        // more, a single page takes them all.
        Assert.Equal((5, 0), StageRenderer.Figures);

        for (var i = 0; i < 20; i++) _room.Square(Color.Green, x: i % 5 - 2, y: 3);
        Assert.Equal("rg", _room.Look((0, 0), (0, 3)));
        Assert.Equal((1, 1), StageRenderer.Figures);
    }

    [Fact]
    public void A_room_takes_its_pages_along()
    {
        var scene = _room.Stage.Scenes.Create("kitchen");
        for (var i = 0; i < 30; i++)
        {
            // The first thing is inactive, the other 29 are drawn.
            var thing = new GameObject("thing", scene) { IsActive = i > 0 };
            thing.Add<SpriteRenderer>().Sprite = Sprite.Create(DrawnRoom.Picture(30, 30, (_, _) => Color.Red), 30);
        }

        _room.Draw();
        Assert.Equal(1, StageRenderer.Figures.SharedPages);

        _room.Stage.Scenes.Unload(scene);
        // Something from outside the unloaded scene is drawn next, to show that the stage goes on
        // working and that the page is gone by then.
        _room.Square(Color.Green);
        Assert.Equal("g", _room.Look((0, 0)));
        Assert.Equal(0, StageRenderer.Figures.SharedPages);
    }

    [Fact]
    public void Photographs_can_be_loaded_too()
    {
        using var bitmap = new SKBitmap(20, 10);
        bitmap.Erase(SKColors.Blue);
        using var jpeg = bitmap.Encode(SKEncodedImageFormat.Jpeg, 95);
        var picture = new Texture2D(2, 2);
        Assert.True(picture.Load(jpeg.ToArray()));
        Assert.Equal((20, 10), (picture.Width, picture.Height));
        // JPEG loses a little, so blue is only asked to be nearly full.
        Assert.True(picture.GetPixel(3, 3).b > 240);

        // What is stored is a PNG all the same.
        Assert.Equal(0x89, picture.Png[0]);
        Complaints.Expect("is broken");
        // A failed load answers false and leaves the earlier picture in place, here still 20 wide.
        Assert.False(picture.Load([1, 2, 3]));
        Assert.Equal(20, picture.Width);
    }

    /// <summary>Each is a whole picture, 2 texels wide, that the drawing library can read.</summary>
    [Theory]
    [InlineData("PNG", true, "iVBORw0KGgoAAAANSUhEUgAAAAIAAAACAQMAAABIeJ9nAAAAA1BMVEUAAP+KeNJXAAAADElEQVQI12NgYGAAAAAEAAEnNCcKAAAAAElFTkSuQmCC")]
    [InlineData("JPEG", true, "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDABALDA4MChAODQ4SERATGCgaGBYWGDEjJR0oOjM9PDkzODdASFxOQERXRTc4UG1RV19iZ2hnPk1xeXBkeFxlZ2P/2wBDARESEhgVGC8aGi9jQjhCY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2NjY2P/wAARCAACAAIDASIAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAb/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFQEBAQAAAAAAAAAAAAAAAAAABAb/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwCNAXgr/9k=")]
    [InlineData("WebP", false, "UklGRjgAAABXRUJQVlA4ICwAAACQAQCdASoCAAIAAgA0JaACdLoAA5gA/vmTb/+QH/+QH/+QH/8gP+IXeyAwAA==")]
    [InlineData("GIF", false, "R0lGODlhAgACAPAAAAAA/wAAACH5BAAAAAAALAAAAAACAAIAAAIChFEAOw==")]
    [InlineData("BMP", false, "Qk1GAAAAAAAAADYAAAAoAAAAAgAAAAIAAAABABgAAAAAABAAAAAAAAAAAAAAAAAAAAAAAAAA/wAA/wAAAAD/AAD/AAAAAA==")]
    [InlineData("ICO", false, "AAABAAEAAgIAAAEAIABAAAAAFgAAACgAAAACAAAABAAAAAEAIAAAAAAAEAAAAAAAAAAAAAAAAAAAAAAAAAD/AAD//wAA//8AAP//AAD/AAAAAAAAAAA=")]
    [InlineData("WBMP", false, "AAACAgAA")]
    public void Only_two_kinds_of_pictures_are_unpacked(string kind, bool isOurs, string file)
    {
        var bytes = Convert.FromBase64String(file);
        // Shows that the drawing library itself can read the file, so a refusal below is the
        // choice of Texture2D and not due to damage.
        using (var read = SKBitmap.Decode(bytes)) Assert.Equal(2, read.Width);

        if (!isOurs) Complaints.Expect($"The picture {kind} is broken.");
        Assert.Equal(isOurs, new Texture2D(1, 1) { Name = kind }.Load(bytes));
        // IsWhole must give the same answer as Load, without a texture to load into.
        Assert.Equal(isOurs, Texture2D.IsWhole(bytes));
    }
}
