/*
 * Checks the geometry of colliders: which points they contain, how far apart they are, and how
 * useless shapes behave. Shapes pairs a recipe for a collider with points in the object's own
 * space, and the first test carries both through several poses. The second makes random pairs with
 * Any and holds GapTo, Overlap and Cast against each other, so that no expected distances need to
 * be written down. The last gives bodies shapes without any area and lets them fall.
 */
namespace Platform.Tests.Physics;

public sealed class ShapeTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>Shapes, points inside and points outside; all on an object that is moved, turned and mirrored.</summary>
    public static TheoryData<string, Action<GameObject>, Vector2[], Vector2[]> Shapes => new()
    {
        { "box", Add<BoxCollider2D>(box => (box.Size, box.Offset) = (new Vector2(2, 1), new Vector2(1, 0))), [new(0.1f, 0.4f), new(1.9f, -0.4f)], [new(-0.1f, 0), new(1, 0.6f)] },
        { "flat box", Add<BoxCollider2D>(box => box.Size = new Vector2(2, 0.001f)), [new(0.5f, 0)], [new(0.5f, 0.1f)] },
        { "circle", Add<CircleCollider2D>(circle => circle.Radius = 1), [new(0.7f, 0.7f)], [new(0.8f, 0.8f)] },
        { "capsule", Add<CapsuleCollider2D>(capsule => capsule.Size = new Vector2(1, 3)), [new(0.4f, 0.9f), new(0, 1.4f)], [new(0.4f, 1.4f)] },
        { "lying capsule", Add<CapsuleCollider2D>(capsule => (capsule.Size, capsule.Direction) = (new Vector2(3, 1), CapsuleDirection.Horizontal)), [new(1.4f, 0)], [new(1.4f, 0.4f), new(0, 0.6f)] },
        { "thick edge", Add<EdgeCollider2D>(edge => (edge.Points, edge.EdgeRadius) = ([new(0, 0), new(2, 0), new(2, 2)], 0.1f)), [new(1, 0.04f), new(1.96f, 1)], [new(1, 1), new(0, 2)] },
        { "corner", Polygon([new(0, 0), new(3, 0), new(3, 1), new(1, 1), new(1, 3), new(0, 3)]), [new(0.5f, 2.5f), new(2.5f, 0.5f), new(0.9f, 0.9f)], [new(1.5f, 1.5f), new(2, 2)] },
        { "ring", Polygon([new(0, 0), new(3, 0), new(3, 3), new(0, 3)], [new(1, 1), new(2, 1), new(2, 2), new(1, 2)]), [new(0.5f, 1.5f), new(2.5f, 1.5f), new(1.5f, 2.5f)], [new(1.5f, 1.5f), new(3.5f, 1)] },
        { "crossing lines", Polygon([new(0, 0), new(2, 2), new(2, 0), new(0, 2)]), [new(0.3f, 1), new(1.7f, 1)], [new(1, 1.7f), new(1, 0.3f)] },
        { "star", Polygon([new(0, 3), new(1.8f, -2.4f), new(-2.9f, 0.9f), new(2.9f, 0.9f), new(-1.8f, -2.4f)]), [new(0, 2), new(1.2f, -1.4f)], [new(0, 0), new(0, -2)] },
    };

    /// <summary>
    /// Where a polygon's path crosses itself, an area circled twice counts as outside, so the
    /// middle of the star is empty. The ring gets its hole from a second path.
    /// </summary>
    [Theory, MemberData(nameof(Shapes))]
    public void Shapes_follow_their_object_through_turns_and_mirrors(string name, Action<GameObject> add, Vector2[] inside, Vector2[] outside)
    {
        var thing = _room.Thing(name);
        add(thing);
        var collider = thing.Get<Collider2D>()!;
        // Each scale is equally large along x and y, so a circle remains a circle; the minus signs
        // mirror it.
        foreach (var (scale, angle) in new[] { (Vector3.One, 0f), (new Vector3(-1, 1, 1), 0), (new Vector3(-1, 1, 1), 70), (new Vector3(2, 2, 1), -130), (new Vector3(1, -1, 1), 10) })
        {
            (thing.Transform.LocalScale, thing.Transform.LocalEulerAngles, thing.Transform.Position) = (scale, new Vector3(0, 0, angle), new Vector3(4, -3));
            // The points are turned into world space with the object, so one list serves each
            // pose.
            Assert.All(inside, point => Assert.True(collider.Contains(thing.Transform.LocalToWorld(point)), $"{point} at {scale}, {angle}"));
            Assert.All(outside, point => Assert.False(collider.Contains(thing.Transform.LocalToWorld(point)), $"{point} at {scale}, {angle}"));
        }

        // Scaled to nothing, the collider must not contain a point nearby, its bounds must stay at
        // the object, and the steps must go on.
        thing.Transform.LocalScale = Vector3.Zero;
        Assert.False(collider.Contains(thing.Transform.Position + new Vector3(0.2f, 0.2f)));
        Assert.Equal(thing.Transform.Position, collider.WorldBounds.center);
        _room.Run(0.1f);
    }

    [Fact]
    public void Distances_and_ways_agree_with_each_other()
    {
        var dice = new Random(5);
        for (var round = 0; round < 400; round++)
        {
            var a = Any(dice);
            var b = Any(dice);
            var gap = a.GapTo(b);
            // A whole number as last argument means decimal places here, while a float elsewhere
            // is a tolerance.
            Assert.Equal(gap.Distance, b.GapTo(a).Distance, 4);
            // The normal keeps length 1 even when the distance is negative, that is when the two
            // overlap.
            Assert.Equal(1, gap.Normal.Length, 4);
            // The normal leads from a to b: going from PointA along it by the distance arrives at
            // PointB.
            Assert.True((gap.PointA + gap.Normal * gap.Distance - gap.PointB).Length < 1e-4f);
            Assert.Equal(gap.Distance <= 0, Overlaps(a, b));

            // Moving one by the gap brings them just into touch, from outside as well as from inside.
            var place = a.Transform.Position;
            // With a distance of -0.3 this moves a back against the normal, out of b; with 0.3 it
            // moves a towards b.
            a.Transform.Position = place + (Vector3)(gap.Normal * gap.Distance);
            Assert.Equal(0, a.GapTo(b).Distance, 3);

            // The cast has to start from the first place, not from where the two touch.
            a.Transform.Position = place;
            var angle = dice.NextSingle() * MathF.Tau;
            var direction = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            var hits = new List<CastHit>();
            _room.World.Cast(a, direction, 20, QueryFilter.Plain, hits);
            // With no hit the whole 20 units are free. Should the two overlap at the start, the
            // way is 0 and the check along it is passed over.
            var way = hits.Count == 0 ? 20 : hits[0].Distance;
            for (var part = 0.05f; part < 1; part += 0.1f)
            {
                a.Transform.Position = place + (Vector3)(direction * way * part);
                // Up to 95 percent of the way a may not sink into b by more than 0.0001.
                Assert.True(way == 0 || a.GapTo(b).Distance > -1e-4f);
            }

            // At 0 the pair may overlap deeply and at 20 nothing was met, so just touching is only
            // expected in between.
            if (way is > 0 and < 20)
            {
                a.Transform.Position = place + (Vector3)(direction * way);
                Assert.Equal(0, a.GapTo(b).Distance, 3);
                Assert.Equal(0, DistanceTo(b, hits[0].Point), 3);
            }

            // Casts and overlaps search the whole stage, so a pair left behind would turn up in
            // the next round.
            Object.DestroyNow(a.GameObject);
            Object.DestroyNow(b.GameObject);
        }
    }

    [Fact]
    public void Useless_shapes_touch_nothing_and_break_nothing()
    {
        Complaints.Expect("of useless has no size");
        _room.Floor();
        // Sizes of zero or NaN, too few points, and points on one line: none of them encloses
        // anything.
        Action<GameObject>[] useless =
        [
            Add<BoxCollider2D>(box => box.Size = Vector2.Zero),
            Add<BoxCollider2D>(box => box.Size = new Vector2(float.NaN, 1)),
            Add<CircleCollider2D>(circle => circle.Radius = 0),
            Add<EdgeCollider2D>(edge => edge.Points = []),
            Add<EdgeCollider2D>(edge => edge.Points = [new(1, 1)]),
            Polygon([]),
            Polygon([new(0, 0), new(1, 1)]),
            Polygon([new(0, 0), new(1, 0), new(2, 0)]),
        ];
        var bodies = useless.Select(add =>
        {
            var thing = _room.Thing("useless", 0, 1);
            add(thing);
            return thing.Add<Rigidbody2D>();
        }).ToList();

        _room.Run(0.5f);
        // Half a second of free fall takes a body from 1 to about -0.2, so the floor at 0 must not
        // have held it up.
        Assert.All(bodies, body => Assert.True(body.Position.y is < 0.5f and > -3));
        Assert.All(bodies, body => Assert.True(float.IsFinite(body.Get<Collider2D>()!.WorldBounds.center.x)));
    }

    /// <summary>
    /// Gives back an action and adds nothing yet; the component is made when a test passes in its
    /// object.
    /// </summary>
    private static Action<GameObject> Add<T>(Action<T> set) where T : Component => thing => set(thing.Add<T>());

    private static Action<GameObject> Polygon(Vector2[] path, Vector2[]? hole = null) => Add<PolygonCollider2D>(polygon =>
    {
        polygon.Points = path;
        // Path 0 is the outline set through Points, so the hole becomes path 1.
        if (hole is not null) polygon.SetPath(1, hole);
    });

    private static bool Overlaps(Collider2D a, Collider2D b)
    {
        var found = new List<Collider2D>();
        // Being static, this reaches the room's world through the current stage.
        Stage.Current.Physics.Overlap(a, QueryFilter.Plain, found);
        return found.Contains(b);
    }

    private float DistanceTo(Collider2D collider, Vector2 point)
    {
        var dot = _room.Thing("dot", point.x, point.y).Add<CircleCollider2D>();
        // The circle stands in for a point; its radius is too small to matter at the three
        // decimals compared.
        dot.Radius = 0.0001f;
        var distance = dot.GapTo(collider).Distance;
        Object.DestroyNow(dot.GameObject);
        return distance;
    }

    /// <summary>
    /// Places are drawn from a field of 6 by 6, small enough for some pairs to overlap while others
    /// lie apart.
    /// </summary>
    private Collider2D Any(Random dice)
    {
        var thing = _room.Thing("any", dice.NextSingle() * 6, dice.NextSingle() * 6);
        // One in four is not turned, so that parallel sides come up too.
        thing.Transform.LocalEulerAngles = new Vector3(0, 0, dice.Next(4) == 0 ? 0 : dice.NextSingle() * 360);
        // The first factor is -1 or 1 and mirrors at random; the second lies between 0.5 and 1.5,
        // so shapes are also stretched unevenly.
        thing.Transform.LocalScale = new Vector3(dice.Next(2) * 2 - 1, 0.5f + dice.NextSingle(), 1);
        switch (dice.Next(4))
        {
            case 0:
                var circle = thing.Add<CircleCollider2D>();
                circle.Radius = 0.1f + dice.NextSingle();
                return circle;
            case 1:
                var capsule = thing.Add<CapsuleCollider2D>();
                // The height runs from 0.1 to 3.1 at a width of 0.5, so some capsules are wider
                // than they are high.
                capsule.Size = new Vector2(0.5f, 0.1f + dice.NextSingle() * 3);
                return capsule;
            case 2:
                var triangle = thing.Add<PolygonCollider2D>();
                triangle.Points = [new(0, 0), new(1 + dice.NextSingle(), 0), new(0.3f, 1)];
                return triangle;
            default:
                var box = thing.Add<BoxCollider2D>();
                box.Size = new Vector2(0.2f + dice.NextSingle(), 0.2f + dice.NextSingle() * 2);
                return box;
        }
    }
}
