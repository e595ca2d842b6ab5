namespace Platform.Tests.Physics;

public sealed class QueryTests : IDisposable
{
    private readonly Stage _stage = new();

    private PhysicsWorld World => _stage.Physics;

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void What_moved_is_found_at_its_new_place_by_the_next_query()
    {
        var parent = new GameObject("parent").Transform;
        var box = Place<BoxCollider2D>(0, 0);
        Assert.Equal([box], At(0, 0));

        box.Transform.Position = new Vector3(5, 0);
        Assert.Empty(At(0, 0));
        Assert.Equal([box], At(5, 0));

        box.Transform.SetParent(parent);
        parent.LocalScale = new Vector3(-2, 1, 1);
        Assert.Equal([box], At(-10.9f, 0));

        box.Size = new Vector2(0.1f, 0.1f);
        Assert.Empty(At(-10.9f, 0));
        box.Enabled = false;
        Assert.Empty(At(-10, 0));
        box.Enabled = true;
        box.GameObject.SetActive(false);
        Assert.Empty(At(-10, 0));
        parent.Position = new Vector3(1, 0);
        Assert.Equal(-9, box.WorldBounds.center.x, 4);
    }

    private List<Collider2D> At(float x, float y)
    {
        var found = new List<Collider2D>();
        World.OverlapPoint(new Vector2(x, y), QueryFilter.Plain, found);
        return found;
    }

    private T Place<T>(float x, float y) where T : Collider2D
    {
        var thing = new GameObject(typeof(T).Name);
        thing.Transform.Position = new Vector3(x, y);
        return thing.Add<T>();
    }
}
