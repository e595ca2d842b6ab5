/*
 * Checks which of several overlapping things ends up in front when a stage is drawn. The tests
 * place coloured squares in a DrawnRoom, set layers, orders, depths and groups, and read the
 * result back as one letter per point. Look draws before it reads, while Peek reads what the last
 * Draw left. Several tests also call AssertEachIsOverTheLast, which holds the renderer's
 * comparison of two things against its full list. xUnit builds the class anew for each case, so no
 * stage is shared between them.
 */
using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Platform.Tests.Drawing;

public sealed class DrawOrderTests : IDisposable
{
    private readonly DrawnRoom _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>
    /// The camera stands at z = -10, so the smaller z is nearer. The two rows with large orders
    /// show that orders are not squeezed into 16 bits: wrapped, 40000 would become -25536 and lose
    /// to 32000; clamped, -40000 and -50000 would both be -32768, and the tie would go to green.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0f, 0, 0, 0f, "g")] // All equal: the later one in the tree.
    [InlineData(0, 0, 0f, 0, 0, 1f, "r")] // The nearer one.
    [InlineData(0, 5, 1f, 0, 4, 0f, "r")] // Order before distance.
    [InlineData(0, 40000, 0f, 0, 32000, 0f, "r")]
    [InlineData(0, -40000, 0f, 0, -50000, 0f, "r")]
    [InlineData(1, -5, 1f, 0, 99, 0f, "r")] // Layer before order.
    public void Layer_order_distance_and_place_in_the_tree_decide(int layer, int order, float z, int otherLayer, int otherOrder, float otherZ, string front)
    {
        var red = _room.Square(Color.Red);
        (red.SortingLayer, red.SortingOrder, red.Transform.LocalPosition) = (layer, order, new Vector3(0, 0, z));
        var green = _room.Square(Color.Green);
        (green.SortingLayer, green.SortingOrder, green.Transform.LocalPosition) = (otherLayer, otherOrder, new Vector3(0, 0, otherZ));

        Assert.Equal(front, _room.Look((0, 0)));
        AssertEachIsOverTheLast();
    }

    [Fact]
    public void A_group_that_stands_alone_leaves_those_above_it()
    {
        // The inner call runs first, so the ring is a child of the character. While it is an
        // ordinary group, its 99 counts only within the character, whose order 1 loses to green's
        // 50. Standing alone, the ring meets green with its own 99 and wins.
        var ring = Group("ring", order: 99, Group("character", order: 1));
        _room.Square(Color.Red, parent: ring);
        _room.Square(Color.Green).SortingOrder = 50;

        Assert.Equal("g", _room.Look((0, 0)));
        AssertEachIsOverTheLast();
        ring.Get<SortingGroup>()!.StandsAlone = true;
        Assert.Equal("r", _room.Look((0, 0)));
        AssertEachIsOverTheLast();
    }

    [Fact]
    public void What_is_drawn_beside_its_place_takes_along_all_below_it()
    {
        var cart = new GameObject("cart").Transform;
        _room.Square(Color.Red, x: -2, parent: cart);
        _room.Square(Color.Green, x: 2);
        Assert.Equal("r.g.", _room.Look((-2, 0), (0, 0), (2, 0), (2, 2)));

        // Red moves from x = -2 to 0 because its parent is shifted; green is not below the cart
        // and stays at 2.
        cart.DrawnShift = Matrix3x2.CreateTranslation(2, 0);
        Assert.Equal(".rg.", _room.Look((-2, 0), (0, 0), (2, 0), (2, 2)));
        // The scene's shift adds to the cart's and lifts green as well, to (2, 2). Red is now
        // drawn around (0, 2), where no point looks. The last check shows that a shift changes the
        // drawing only, not the position.
        cart.GameObject.Scene.DrawnShift = Matrix3x2.CreateTranslation(0, 2);
        Assert.Equal("...g", _room.Look((-2, 0), (0, 0), (2, 0), (2, 2)));
        Assert.Equal(0, cart.Position.y);
    }

    [Fact]
    public void Nothing_gets_between_the_parts_of_a_group()
    {
        // Orders count only among siblings of the same group. Blue has -100 but lies over red,
        // since its group, the head, enters the character with 1 against red's 0. Likewise the
        // table at 0 is below the whole character, which has order 1.
        var character = Group("character", order: 1);
        var head = Group("head", order: 1, character);
        _room.Square(Color.Red, x: -1, parent: character).SortingOrder = 0;
        _room.Square(Color.Blue, x: -1, size: 1, parent: head).SortingOrder = -100;
        var table = _room.Square(Color.Green, x: 0);
        table.SortingOrder = 50;

        Assert.Equal("brg", _room.Look((-1.2f, 0), (-1.8f, 0), (0.5f, 0)));
        table.SortingOrder = 0;
        Assert.Equal("brr", _room.Look((-1.2f, 0), (-1.8f, 0), (-0.2f, 0)));
        AssertEachIsOverTheLast();

        // Without its group the head is one of the character's plain parts.
        head.GameObject.Get<SortingGroup>()!.Enabled = false;
        Assert.Equal("r", _room.Look((-1.2f, 0)));
    }

    [Fact]
    public void Pieces_from_many_pictures_keep_their_order()
    {
        // Large pictures have pages of their own, so drawing has to gather and must not mix up what overlaps.
        Color[] colors = [Color.Red, Color.Green, Color.Blue, Color.White, new(1, 1, 0)];
        var pictures = colors.Select(color => Sprite.Create(DrawnRoom.Picture(16, 16, (_, _) => color), 16)).ToArray();
        // The fixed seed gives the same 400 squares on each run, so a failure can be repeated.
        var dice = new Random(7);
        var placed = new List<(Vector2 Place, int Order, char Color)>();
        for (var i = 0; i < 400; i++)
        {
            var kind = dice.Next(colors.Length);
            var square = new GameObject("square").Add<SpriteRenderer>();
            square.Sprite = pictures[kind];
            square.SortingOrder = dice.Next(50);
            square.Transform.Position = new Vector3(dice.Next(-9, 10) * 0.5f, dice.Next(-9, 10) * 0.5f);
            placed.Add((square.Transform.Position, square.SortingOrder, "rgbwy"[kind]));
        }

        // Centres lie on multiples of 0.5 and the squares are 1 unit wide, so their edges do too.
        // Starting at -4.75 keeps the samples a quarter unit away from any edge.
        for (var x = -4.75f; x < 5; x += 0.5f)
        {
            for (var y = -4.75f; y < 5; y += 0.5f)
            {
                var top = '.';
                var order = -1;
                foreach (var square in placed)
                {
                    // A plain search for the expected colour: only a lower order is skipped, so
                    // among equal orders the one placed later wins, as in the tree.
                    if (MathF.Abs(square.Place.x - x) > 0.5f || MathF.Abs(square.Place.y - y) > 0.5f || square.Order < order) continue;
                    (top, order) = (square.Color, square.Order);
                }

                // One drawing serves all 400 samples, as Peek only reads.
                if (x == -4.75f && y == -4.75f) _room.Draw();
                Assert.Equal(top.ToString(), _room.Peek(x, y));
            }
        }
    }

    [Fact]
    public void A_frame_like_the_last_one_allocates_nothing()
    {
        for (var i = 0; i < 300; i++) _room.Square(i % 2 == 0 ? Color.Red : Color.White, i % 10 - 5, i / 30 - 5, parent: i % 5 == 0 ? Group("group", i) : null);
        var mask = new GameObject("mask").Add<SpriteMask>();
        mask.Sprite = _room.Square(Color.Red).Sprite;
        _room.Square(Color.Green).MaskInteraction = MaskInteraction.Inside;
        new GameObject("line").Add<LineRenderer>().Points = [new(0, 0), new(1, 1), new(2, 0)];
        var text = new GameObject("text").Add<TextMesh>();
        (text.Font, text.Text) = (BlockFont.Make(500, 700, 'A', 'z'), "some words");
        // The first frames may allocate while buffers and caches fill, so they run before the
        // count starts. The 20 frames counted afterwards must add no byte on this thread.
        for (var i = 0; i < 50; i++) _room.Draw();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++) _room.Draw();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Two alone compare as they are drawn among all.</summary>
    private static void AssertEachIsOverTheLast()
    {
        // Asks both ways for each pair of neighbours, so a comparison that calls both or neither
        // of them the upper one fails too.
        var all = StageRenderer.ListAll();
        for (var i = 1; i < all.Count; i++) Assert.True(all[i].IsDrawnOver(all[i - 1]) && !all[i - 1].IsDrawnOver(all[i]));
    }

    private static Transform Group(string name, int order, Transform? parent = null)
    {
        var group = parent is null ? new GameObject(name) : new GameObject(name, parent);
        group.Add<SortingGroup>().SortingOrder = order;
        return group.Transform;
    }
}
