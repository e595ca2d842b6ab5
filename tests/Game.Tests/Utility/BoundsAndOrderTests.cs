/*
 * Checks the helpers that measure, order and photograph things, on objects built by hand in a
 * stage of their own. Group and AddPicture make the two kinds of object that several tests need.
 * Much of the value lies in the pairs: a transform and its game object give different sizes, and
 * helpers that change a thing while measuring must leave it as it was.
 */
using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class BoundsAndOrderTests : IDisposable
{
    /// <summary>
    /// The test runner makes a new instance for each case, so each has an empty stage. It exists
    /// before the constructor registers the layers.
    /// </summary>
    private readonly Stage _stage = new();

    public BoundsAndOrderTests() => GameLayers.Register();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// From 0 upwards the order falls by about 4036 per unit: at 0.5 some 2018 go off 30995, which
    /// leaves 28977. Just below 0 the value is 31000.
    /// </summary>
    [Theory]
    [InlineData(-0.0001f, 31000)]
    [InlineData(0, 30995)]
    [InlineData(0.5f, 28977)]
    [InlineData(3.84f, 15495)]
    [InlineData(7.679f, 0)]
    [InlineData(7.68f, -4)]
    [InlineData(15.36f, -31004)]
    public void Lower_things_are_drawn_in_front(float y, int order) => Assert.Equal(order, ComponentExtensions.GetOrderByY(y));

    [Fact]
    public void Pictures_are_measured_at_natural_size_around_their_middle()
    {
        var thing = new GameObject("thing").Transform;
        thing.Position = new Vector3(3, 2);
        thing.LocalScale = new Vector3(2, 2, 1);
        var picture = AddPicture(thing);
        // Lies far to the side on an ignored layer. If it counted, the measured width would be far
        // more than 2.
        AddPicture(thing, offset: 50).GameObject.Layer = GameLayers.IgnoreBounds;

        // The first two numbers are the middle, not a corner. The width is 2 although the thing is
        // scaled by 2, which would make it 4.
        Assert.Equal(new Rect(3, 2, 2, 2), thing.CalculateBoundsFromRenderers());
        Assert.Equal(new Vector3(2, 2, 1), thing.LocalScale);

        // A picture that is switched off still counts when measured by the transform, but not by
        // the game object.
        picture.Enabled = false;
        Assert.Equal(2, thing.CalculateBoundsFromRenderers().width);
        Assert.Equal(default, thing.GameObject.CalculateBoundsFromRenderers());

        picture.Sprite = null;
        Assert.Equal(default, thing.CalculateBoundsFromRenderers());
        Assert.Equal(default, GameObjectCapture.CalculateSpritesView(new GameObject("empty")));
    }

    [Fact]
    public void Colliders_are_measured_and_the_scale_comes_back_after_an_error()
    {
        var thing = new GameObject("thing").Transform;
        thing.LocalScale = new Vector3(2, 2, 1);
        thing.GameObject.Add<BoxCollider2D>().Size = new Vector2(1, 3);

        Assert.Equal(3, thing.GetPhysicsBounds().Size.y, 3);
        // The transform gives the natural height of 3, the game object the scaled one of 3 * 2 =
        // 6. With all colliders filtered out, 0.01 remains.
        Assert.Equal(6, thing.GameObject.GetPhysicsBounds().Size.y, 3);
        Assert.Equal(0.01f, thing.GetPhysicsBounds(_ => false).Size.y, 3);
        // The filter fails in the middle of measuring; the scale of 2 must be restored all the
        // same.
        Assert.Throws<InvalidOperationException>(() => thing.GetPhysicsBounds(_ => throw new InvalidOperationException()));
        Assert.Equal(new Vector3(2, 2, 1), thing.LocalScale);
    }

    [Fact]
    public void Groups_compare_level_by_level()
    {
        var (table, cup, lamp) = (Group("table", 5), Group("cup", 100), Group("lamp", 5));
        cup.Transform.SetParent(table.Transform);
        // A group inside another is in front of it.
        Assert.True(cup.IsInFront(table));
        Assert.False(table.IsInFront(cup));

        // At equal orders the one with more groups around it is in front, whichever is asked first.
        Assert.True(cup.IsInFront(lamp));
        Assert.False(lamp.IsInFront(cup));
        Assert.False(table.IsInFront(lamp));
        Assert.False(lamp.IsInFront(table));

        // With 5 against 5 on the outer level, the nearer z now decides for the lamp.
        lamp.Transform.SetZPosition(-1);
        Assert.True(lamp.IsInFront(cup));
        // The outer level counts first: the cup is judged by its table, 6 against 5, and the
        // lamp's nearer z no longer helps.
        table.SortingOrder = 6;
        Assert.True(cup.IsInFront(lamp));
    }

    [Fact]
    public void A_small_shape_lies_inside_a_large_one()
    {
        var large = new GameObject("large").Add<CircleCollider2D>();
        large.Radius = 2;
        var small = new GameObject("small").Add<CircleCollider2D>();
        small.Radius = 0.2f;
        Assert.True(Physics2DExtensions.IsInsideCollider(small, large));
        Assert.False(Physics2DExtensions.IsInsideCollider(large, small));

        // The small circle now reaches to 1.9 + 0.2 = 2.1, beyond the radius of 2, so touching or
        // overlapping is not enough.
        small.Transform.Position = new Vector3(1.9f, 0);
        Assert.False(Physics2DExtensions.IsInsideCollider(small, large));

        small.Transform.Position = Vector3.Zero;
        large.Enabled = false;
        Assert.False(Physics2DExtensions.IsColliderAInsideColliders(small, [large]));
        // The large one does not fit into the small one, but switched off it no longer stands in
        // the way.
        Assert.True(Physics2DExtensions.AreCollidersAInsideCollidersB([large], [small]));
    }

    [Fact]
    public void A_photograph_shows_the_thing_and_leaves_it_where_it_was()
    {
        // Carries the label under which the main camera is found.
        var main = new GameObject("eye") { Label = Camera.MainLabel }.Add<Camera>();
        main.Transform.Position = new Vector3(0, 0, -10);
        var thing = new GameObject("thing").Transform;
        thing.Position = new Vector3(3, 2, 1);
        AddPicture(thing).Color = Color.Red;

        var picture = GameObjectCapture.Capture(20, 10, thing.GameObject);

        Assert.Equal("photograph ofthing", picture.Name);
        Assert.Equal(new Color32(255, 0, 0), picture.GetPixel(10, 5));
        // The thing is square and the picture twice as wide as high, so the sides stay
        // transparent.
        Assert.Equal(0, picture.GetPixel(1, 5).a);
        Assert.Equal(new Vector3(3, 2, 1), thing.Position);

        GameObjectCapture.Capture(8, 8, thing.GameObject, new Vector2(1, 1));
        Assert.Equal(0, GameObjectCapture.GetCamera().Transform.Position.z);
    }

    private static SortingGroup Group(string name, int order)
    {
        var group = new GameObject(name).Add<SortingGroup>();
        group.SortingOrder = order;
        return group;
    }

    /// <summary>
    /// A white square of 200 pixels, measured as 2 units, so that a tint shows as its pure colour.
    /// The offset is in units of the parent and grows with its scale.
    /// </summary>
    private static SpriteRenderer AddPicture(Transform parent, float offset = 0)
    {
        var texture = new Texture2D(200, 200);
        texture.Clear(new Color32(255, 255, 255));
        texture.Apply();
        var renderer = new GameObject("picture", parent).Add<SpriteRenderer>();
        renderer.Sprite = Sprite.Create(texture);
        renderer.Transform.LocalPosition = new Vector3(offset, 0);
        return renderer;
    }
}
