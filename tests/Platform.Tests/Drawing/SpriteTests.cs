/*
 * Checks how sprites, masks and lines look once drawn: flips and turns, bounds, tints, soft edges,
 * the near plane, borders, mask ranges and line ends. Each test builds a small scene in a
 * DrawnRoom and samples points whose colours follow from the sizes given. Most read letters
 * through Look, and where shades matter they call Draw and then At. FourColors supplies a sprite
 * with a different colour in each quarter, so that any mirroring or turning can be told from the
 * corners.
 */
namespace Platform.Tests.Drawing;

public sealed class SpriteTests : IDisposable
{
    private readonly DrawnRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData(false, false, 0, 1, "rgbw")]
    [InlineData(true, false, 0, 1, "grwb")]
    [InlineData(false, true, 0, 1, "bwrg")]
    [InlineData(false, false, 90, 1, "gwrb")]
    [InlineData(false, false, 0, -1, "grwb")]
    public void A_sprite_stands_as_its_object_does(bool flipX, bool flipY, float turn, float scaleX, string corners)
    {
        var sprite = FourColors();
        (sprite.FlipX, sprite.FlipY) = (flipX, flipY);
        // Turning goes counterclockwise: at 90 degrees the green corner moves from upper right to
        // upper left, which gives gwrb. A scale of -1 must look the same as FlipX.
        sprite.Transform.Turn(turn);
        sprite.Transform.LocalScale = new Vector3(scaleX, 1, 1);

        // Upper left, upper right, lower left, lower right.
        Assert.Equal(corners, _room.Look((-1, 1), (1, 1), (-1, -1), (1, -1)));
    }

    [Fact]
    public void Bounds_follow_the_outline_and_are_never_endless()
    {
        var sprite = FourColors();
        // 4 by 8 pixels at 2 per unit make 2 by 4 units, with the pivot in the middle of the left
        // edge. From (3, 2) this reaches x 3 to 5 and y 0 to 4. FlipX mirrors about the pivot, not
        // the middle, so x then runs from 1 to 3.
        sprite.Sprite = Sprite.Create(sprite.Sprite!.Texture, new Rect(0, 0, 4, 8), new Vector2(0, 0.5f), 2);
        sprite.Transform.Position = new Vector3(3, 2);
        Assert.Equal(Bounds.FromMinMax(new Vector3(3, 0), new Vector3(5, 4)), sprite.WorldBounds);

        sprite.FlipX = true;
        Assert.Equal(Bounds.FromMinMax(new Vector3(1, 0), new Vector3(3, 4)), sprite.WorldBounds);

        // Without a sprite the bounds shrink to a point at the object, and nothing is drawn.
        sprite.Sprite = null;
        Assert.Equal(new Bounds(new Vector3(3, 2), Vector3.Zero), sprite.WorldBounds);
        Assert.Equal("....", _room.Look((-1, 1), (1, 1), (3, 2), (2, 2)));
    }

    [Fact]
    public void Colours_are_kept_as_set_and_clamped_when_drawn()
    {
        var square = _room.Square(new Color(3, 0.5f, -1));
        _room.Draw();

        // The property gives back the values beyond 0 to 1; only the pixels are clamped, to 255
        // for red and 0 for blue.
        Assert.Equal(new Color(3, 0.5f, -1), square.Color);
        var shown = _room.At(0, 0);
        Assert.Equal((255, 0), (shown.r, shown.b));
        Assert.InRange(shown.g, 127, 128);
    }

    [Fact]
    public void Faded_tinted_and_plain_sprites_share_a_picture()
    {
        var squares = new[] { new Color(1, 1, 1, 0.5f), Color.Red, Color.White }.Select((color, i) => _room.Square(color, x: (i - 1) * 3)).ToArray();
        // All three now use one sprite, so only their own colours can tell them apart.
        foreach (var square in squares) square.Sprite = squares[0].Sprite;
        _room.Draw();

        // White at half opacity over black gives about 128. The opaque white square must still
        // reach the full 255, which shows that the fading does not spill over to others with the
        // same picture.
        Assert.InRange(_room.At(-3, 0).g, 126, 129);
        Assert.Equal("rw", _room.Peek(0, 0) + _room.Peek(3, 0));
        Assert.Equal(255, _room.At(3, 0).r);
    }

    [Fact]
    public void Material_and_overrides_tint_too()
    {
        // Picture and sprite colour are both white, so the letter shows the tint of the material
        // or the override alone.
        var square = _room.Square(Color.White);
        square.Material = new Material(Shader.Default) { Color = new Color(1, 1, 0) };
        Assert.Equal("y", _room.Look((0, 0)));

        var block = new PropertyBlock();
        block.SetColor(Shader.PropertyId("_Color"), Color.Green);
        square.SetOverrides(block);
        Assert.Equal("g", _room.Look((0, 0)));

        // Taking the override away brings the material's yellow back.
        square.SetOverrides(null);
        Assert.Equal("y", _room.Look((0, 0)));
    }

    [Fact]
    public void Edges_have_no_dark_fringe()
    {
        // Transparent texels are black underneath, as picture programs leave them.
        var soft = new GameObject("soft").Add<SpriteRenderer>();
        soft.Sprite = Sprite.Create(DrawnRoom.Picture(64, 64, (x, _) => x < 32 ? new Color32(255, 255, 255) : default), 16);
        soft.Transform.Turn(10);
        // The sprite's clear half and the background both ought to show white, so any darker
        // sample can only come from the black beneath the clear texels. The slight turn makes the
        // edge cross the pixels at a slant.
        _room.Camera.Background = Color.White;
        _room.Draw();

        for (var x = -2f; x < 2; x += 0.1f) Assert.True(_room.At(x, 0).r > 250, $"Dark at {x}: {_room.At(x, 0)}");
    }

    [Theory]
    [InlineData(-60, "r.")]
    [InlineData(60, ".r")]
    public void The_near_plane_cuts_what_leans_towards_the_camera(float lean, string shown)
    {
        var square = _room.Square(Color.Red, size: 4);
        square.Transform.LocalRotation = Quaternion.Euler(lean, 0, 0);
        // The plane runs through the middle of the square. Leaning by 60 degrees halves its height
        // on screen to 2 units, so both samples at 0.5 would hit it if nothing were cut. At -60
        // the upper half leans towards the camera and vanishes, at 60 the lower.
        square.Transform.Position = new Vector3(0, 0, _room.Camera.Transform.Position.z + _room.Camera.NearPlane);

        // Below and above the middle, where the sprite passes through the plane.
        Assert.Equal(shown, _room.Look((0, -0.5f), (0, 0.5f)));
    }

    [Fact]
    public void Sliced_and_tiled_sprites_keep_their_borders()
    {
        // A red border of one pixel around a middle that is half green, half blue.
        var picture = DrawnRoom.Picture(10, 10, (x, y) => x is 0 or 9 || y is 0 or 9 ? Color.Red : x < 5 ? Color.Green : Color.Blue);
        var panel = new GameObject("panel").Add<SpriteRenderer>();
        panel.Sprite = Sprite.Create(picture, new Rect(0, 0, 10, 10), new Vector2(0.5f, 0.5f), 5, new Vector4(1, 1, 1, 1));
        // At 5 pixels per unit the border is 0.2 wide, which leaves a middle from -3.2 to 3.2.
        // Sliced, that middle is stretched once, green up to 0 and blue after it. Tiled, it
        // repeats the 8 inner pixels at their own size, so the colours alternate every 0.8 units.
        panel.Size = new Vector2(6.8f, 2);

        panel.DrawMode = SpriteDrawMode.Sliced;
        Assert.Equal("rgggbbbr", _room.Look((-3.35f, 0), (-3, 0), (-2, 0), (-0.5f, 0), (0.5f, 0), (2, 0), (3, 0), (3.35f, 0)));

        // Four tiles of 1.6 units each.
        panel.DrawMode = SpriteDrawMode.Tiled;
        Assert.Equal("rgbgbgbgbr", _room.Look(
            (-3.35f, 0), (-2.8f, 0), (-2, 0), (-1.2f, 0), (-0.4f, 0), (0.4f, 0), (1.2f, 0), (2, 0), (2.8f, 0), (3.35f, 0)));
    }

    [Fact]
    public void Masks_cut_what_asks_for_it_within_their_group()
    {
        var mask = new GameObject("mask").Add<SpriteMask>();
        // The right half is faint rather than clear: an alpha of 20 out of 255, about 0.08, must
        // count as not covered.
        mask.Sprite = Sprite.Create(DrawnRoom.Picture(8, 8, (x, _) => new Color32(255, 255, 255, x < 4 ? (byte)255 : (byte)20)), 2);
        var inside = _room.Square(Color.Red, y: 1);
        inside.MaskInteraction = MaskInteraction.Inside;
        var outside = _room.Square(Color.Green, y: -1);
        outside.MaskInteraction = MaskInteraction.Outside;
        (float, float)[] points = [(-0.5f, 1), (0.5f, 1), (-0.5f, -1), (0.5f, -1)];
        Assert.Equal("r..g", _room.Look(points));

        (mask.HasRange, mask.BackOrder, mask.FrontOrder) = (true, 3, 5);
        Assert.Equal("..gg", _room.Look(points));
        inside.SortingOrder = outside.SortingOrder = 4;
        Assert.Equal("r..g", _room.Look(points));

        // In a group of its own the mask no longer reaches the squares, which are not in that
        // group.
        mask.GameObject.Add<SortingGroup>();
        Assert.Equal("..gg", _room.Look(points));
    }

    [Fact]
    public void A_line_runs_along_its_points()
    {
        var line = new GameObject("line").Add<LineRenderer>();
        line.Points = [new(-3, -2), new(0, -2), new(0, 2)];
        line.StartWidth = line.EndWidth = 1;
        // (0.3, -2.3) lies beyond both straight pieces and is red only if the bend is filled. (0,
        // 2.4) is past the last point, where a line without caps has ended.
        line.Color = Color.Red;
        (float, float)[] points = [(-2, -2), (-2, -1), (0, 1), (0.3f, -2.3f), (0, 2.4f)];
        Assert.Equal("r.rr.", _room.Look(points));

        // Caps add half the width, so the end at y = 2 now reaches 2.5 and covers 2.4, while the
        // other end stops at x = -2.5, short of -2.8. In local space the whole line also moves 1
        // to the right with its object.
        line.CapVertices = 4;
        line.IsInWorldSpace = false;
        line.Transform.Position = new Vector3(1, 0);
        Assert.Equal("r....r", _room.Look((-1, -2), (-2.8f, -2), (0, 1), (0, 2.4f), (4, 0), (1, 2.4f)));
        Assert.Equal(3, line.PointCount);
    }

    private static SpriteRenderer FourColors()
    {
        var sprite = new GameObject("sprite").Add<SpriteRenderer>();
        sprite.Sprite = Sprite.Create(DrawnRoom.Picture(8, 8, (x, y) => (x < 4, y < 4) switch
        {
            (true, false) => Color.Red,
            (false, false) => Color.Green,
            (true, true) => Color.Blue,
            _ => Color.White,
        }), 2);
        return sprite;
    }
}
