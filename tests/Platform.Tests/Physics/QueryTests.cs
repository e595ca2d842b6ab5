/*
 * Checks what point, shape and ray queries find, in which order and at what distance. Most of the
 * tests run no frame at all: they move, resize or hide colliders and ask at once, so the world has
 * to take in such changes before it answers. Results go to a list, or to a span whose length
 * limits how many are returned.
 */
namespace Platform.Tests.Physics;

public sealed class QueryTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void What_moved_is_found_at_its_new_place_by_the_next_query()
    {
        var parent = _room.Thing("parent").Transform;
        var box = _room.Box("box", 0, 0);
        Assert.Equal([box], _room.At(0, 0));

        box.Transform.Position = new Vector3(5, 0);
        Assert.Empty(_room.At(0, 0));
        Assert.Equal([box], _room.At(5, 0));

        box.Transform.SetParent(parent);
        parent.LocalScale = new Vector3(-2, 1, 1);
        // Under the mirrored parent the box is centred at -10 and 2 wide, so it reaches to -11.
        // Shrunk to 0.1 it spans only -10.1 to -9.9, and the same point misses it.
        Assert.Equal([box], _room.At(-10.9f, 0));

        box.Size = new Vector2(0.1f, 0.1f);
        Assert.Empty(_room.At(-10.9f, 0));
    }

    [Fact]
    public void Hidden_colliders_are_not_found_but_know_their_bounds()
    {
        var box = _room.Box("box", 2, 0);
        box.Enabled = false;
        Assert.Empty(_room.At(2, 0));
        box.Enabled = true;
        Assert.Equal([box], _room.At(2, 0));
        box.GameObject.SetActive(false);
        Assert.Empty(_room.At(2, 0));

        box.Transform.Position = new Vector3(-3, 1, 7);
        // The bounds are right although the object is inactive; they keep its z of 7 and have no
        // depth.
        Assert.Equal(new Bounds(new Vector3(-3, 1, 7), new Vector3(1, 1, 0)), box.WorldBounds);
    }

    [Fact]
    public void A_held_thing_is_found_by_nothing_and_still_works_as_a_shape()
    {
        var shelf = _room.Box("shelf", 0, 0, 4, 1);
        var held = _room.Crate(0, 3);
        held.Simulated = false;
        var shape = held.Get<BoxCollider2D>()!;
        Assert.Empty(_room.At(0, 3));

        Span<CastHit> hits = new CastHit[4];
        // The held box starts with its lower side at 2.5 and the shelf's top is at 0.5, which
        // gives the distance of 2. A body that is not simulated can still be the shape that is
        // cast.
        Assert.Equal(1, _room.World.Cast(shape, Vector2.Down, float.PositiveInfinity, QueryFilter.Plain, hits));
        Assert.Same(shelf, hits[0].Collider);
        Assert.Equal(2, hits[0].Distance, 4);
        Assert.Equal(0.5f, hits[0].Point.y, 4);
        Assert.Equal(2, shape.GapTo(shelf).Distance, 4);
        Assert.True(shape.Contains(new Vector2(0.4f, 3.4f)));

        held.Simulated = true;
        Assert.Equal([shape], _room.At(0, 3));
    }

    [Fact]
    public void Casts_come_nearest_first_and_leave_out_the_own_body()
    {
        var (far, near, other) = (_room.Box("far", 0, -6), _room.Box("near", 0, -3), _room.Box("beside", 0.5f, -3));
        var body = _room.Crate(0, 0);
        // The hand lies right in the way, but as a child of the crate it belongs to its body and
        // must not be hit.
        _room.Box("hand", 0, -1).Transform.SetParent(body.Transform);
        var hits = new List<CastHit>();

        _room.World.Cast(body.Get<Collider2D>()!, Vector2.Down, 100, QueryFilter.Plain, hits);
        // Two boxes are equally far, 2 units down; the one made first is expected first.
        Assert.Equal([near, other, far], hits.Select(hit => hit.Collider));

        hits.Clear();
        // Starting at x = -0.2, the ray passes left of "beside", which begins at 0, and ends at
        // -3, long before "far".
        _room.World.CastRay(new Vector2(-0.2f, -2), Vector2.Down, 1, QueryFilter.Plain, hits);
        Assert.Equal(0.5f, Assert.Single(hits).Distance, 4);
        Assert.Equal(Vector2.Up, hits[0].Normal);

        hits.Clear();
        // Without a direction the cast only reports what it overlaps at the start, at distance 0.
        _room.World.CastBox(new Vector2(0.2f, -6), new Vector2(0.5f, 0.5f), 0, Vector2.Zero, 10, QueryFilter.Plain, hits);
        Assert.Equal((far, 0f), (Assert.Single(hits).Collider, hits[0].Distance));
    }

    [Fact]
    public void A_thing_lifted_far_up_lands_exactly()
    {
        _room.Box("table", 0, 0.5f);
        var item = _room.Box("item", 0.3f, 5, 0.1f, 0.2f);
        item.Transform.Move(Vector3.Up * 9999);
        Span<CastHit> hits = new CastHit[1];
        _room.World.Cast(item, Vector2.Down, float.PositiveInfinity, QueryFilter.Plain, hits);
        item.Transform.Move(Vector3.Down * hits[0].Distance);
        // Near 10000 neighbouring floats are about 0.001 apart, so the way down cannot be more
        // exact than a few of those.
        Assert.Equal(1, item.WorldBounds.Min.y, 0.003f);
    }

    [Fact]
    public void Filters_choose_by_layer_and_kind()
    {
        var zone = _room.Box("zone", 0, 0, isTrigger: true);
        var wall = _room.Box("wall", 0, 0);
        var ghost = _room.Box("ghost", 0, 0);
        zone.GameObject.Layer = 20;
        ghost.GameObject.Layer = QueryFilter.IgnoreCastLayer;
        var buffer = new Collider2D[4];

        // The plain filter takes triggers but leaves out the layer that casts ignore; a mask of
        // all layers brings the ghost back.
        Assert.Equal([zone, wall], Find(QueryFilter.Plain));
        Assert.Equal([zone], Find(LayerMask.Of(20)));
        Assert.Equal([wall, ghost], Find(new QueryFilter(LayerMask.All, IncludesTriggers: false)));
        // Two colliders match, but the count returned is what fitted into the buffer.
        Assert.Equal(1, _room.World.OverlapPoint(Vector2.Zero, QueryFilter.Plain, buffer.AsSpan(0, 1)));

        // The range copies the filled part into a new array, so the shared buffer can be used
        // again.
        Collider2D[] Find(QueryFilter filter) => buffer[.._room.World.OverlapCircle(Vector2.Zero, 0.1f, filter, buffer)];
    }

    [Fact]
    public void Many_colliders_may_come_and_go()
    {
        var kept = new List<Collider2D>();
        for (var i = 0; i < 500; i++)
        {
            var box = _room.Box("box", i, 0, 0.5f, 0.5f);
            if (i % 3 == 0) kept.Add(box);
            else Object.DestroyNow(box.GameObject);
        }

        var found = new List<Collider2D>();
        _room.World.OverlapBox(new Vector2(250, 0), new Vector2(600, 1), 0, QueryFilter.Plain, found);
        // The query reaches from -50 to 550 and so covers the whole row. The lists are compared in
        // order, so the survivors must come in the order they were made.
        Assert.Equal(kept, found);
    }
}
