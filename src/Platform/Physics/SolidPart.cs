using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;

namespace Platform;

/// <summary>What a solid collider adds to its body for the steps: one or more shapes, renewed only when they change.</summary>
internal sealed class SolidPart(Collider2D collider)
{
    /// <summary>Shapes are this much thicker in a step, so that resting things keep touching.</summary>
    public const float Skin = 0.005f;

    private const float ThinnestArea = 1e-6f;

    private readonly List<Fixture> _fixtures = new(1);
    private SteppedBody? _own;
    private PlaneMap _map;
    private int _shapeStamp = -1;

    public SteppedBody? Host { get; private set; }

    /// <param name="world">Where its body is stepped.</param>
    /// <param name="scratch">To work the shape out in.</param>
    public void Refresh(World world, Outline scratch)
    {
        var host = collider.Body?.Stepped ?? OwnBody(world);
        if (ReferenceEquals(host, _own)) host.Follow(collider.Transform);

        var map = PlaneMap.Of(collider.Transform.World).SeenFrom(host.Frame);
        if (ReferenceEquals(host, Host) && collider.ShapeStamp == _shapeStamp && map.IsLike(_map)) return;

        Clear();
        (Host, _map, _shapeStamp) = (host, map, collider.ShapeStamp);
        collider.BuildOutline(map, scratch);
        for (var i = 0; i < scratch.Count; i++) AddShapes(scratch[i]);
        host.IsMassStale = true;
        host.Core.Awake = true;
    }

    /// <summary>Takes the shapes out of the steps; whatever rested on them falls.</summary>
    public void Remove(World world)
    {
        Clear();
        if (_own is { } own) world.Remove(own.Core);
        _own = null;
    }

    /// <summary>Brings friction and bounce up to date: designers change them while things move.</summary>
    public void RefreshSurface(PhysicsMaterial2D? material)
    {
        var friction = material?.Friction ?? PhysicsMaterial2D.PlainFriction;
        var bounciness = material?.Bounciness ?? 0;
        foreach (var fixture in _fixtures)
        {
            fixture.Friction = friction;
            fixture.Restitution = bounciness;
        }
    }

    private SteppedBody OwnBody(World world)
    {
        if (_own is not null) return _own;

        _own = new SteppedBody(nkast.Aether.Physics2D.Dynamics.BodyType.Static);
        _own.Core.Enabled = true;
        world.Add(_own.Core);
        return _own;
    }

    private void Clear()
    {
        if (Host is not { } host) return;

        // A body that is gone has taken its shapes along.
        if (_fixtures.Count > 0 && host.Core.World is not null)
        {
            host.WakeNeighbours();
            foreach (var fixture in _fixtures) host.Core.Remove(fixture);
        }

        // The library forgets a shape only once it needs its place for another one.
        foreach (var fixture in _fixtures) fixture.Tag = null;
        _fixtures.Clear();
        host.IsMassStale = true;
        Host = null;
        _shapeStamp = -1;
    }

    private void AddShapes(in Convex piece)
    {
        var corners = piece.Corners;

        // So far out, numbers are too coarse for the library to tell the corners of a thin shape apart.
        var area = Area.Around(corners);
        if (MathF.Max(MathF.Max(-area.MinX, area.MaxX), MathF.Max(-area.MinY, area.MaxY)) > Stepper.WorldsEnd) return;

        if (corners.Length == 1)
        {
            AddDisc(corners[0], piece.Radius);
        }
        else if (corners.Length > 2)
        {
            AddPolygon(corners, piece.Radius + Skin);
        }
        else
        {
            // A line gets a hair of thickness: the library's own kind of line holds things up too high.
            var side = (corners[1] - corners[0]).Normalized * MathF.Max(piece.Radius, Skin / 2);
            side = new Vector2(-side.y, side.x);
            AddPolygon([corners[0] - side, corners[1] - side, corners[1] + side, corners[0] + side], Skin / 2);
            if (piece.Radius < Skin) return;

            AddDisc(corners[0], piece.Radius);
            AddDisc(corners[1], piece.Radius);
        }
    }

    private void AddDisc(Vector2 middle, float radius) => Add(new CircleShape(radius, 1) { Position = middle.ToCore() }, radius);

    private void AddPolygon(ReadOnlySpan<Vector2> corners, float radius)
    {
        var ring = new Vertices(corners.Length);
        foreach (var corner in corners) ring.Add(corner.ToCore());
        if (ring.GetArea() > ThinnestArea) Add(new PolygonShape(ring, 1), radius);
    }

    private void Add(Shape shape, float radius)
    {
        shape.Radius = radius;
        var fixture = Host!.Core.CreateFixture(shape);
        fixture.Tag = collider;
        _fixtures.Add(fixture);
    }
}
