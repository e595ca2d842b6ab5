using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Dynamics;
using CoreContact = nkast.Aether.Physics2D.Dynamics.Contacts.Contact;

namespace Platform;

/// <summary>
/// Lets the stepping library move the bodies. It sees only bodies, solid colliders and joints; who touches whom, triggers
/// and all queries are answered without it.
/// </summary>
internal sealed class Stepper
{
    /// <summary>Whatever is farther out than this has left the world for good.</summary>
    internal const float WorldsEnd = 10_000;

    /// <summary>Slower things cannot get through anything within one step.</summary>
    private const float QuickWay = 0.02f;

    private readonly PhysicsWorld _physics;
    private readonly World _core = new(nkast.Aether.Physics2D.Common.Vector2.Zero);
    private readonly Body _ground = new();
    private readonly List<Rigidbody2D> _bodies = [];
    private readonly List<Joint2D> _joints = [];
    private readonly List<Collider2D> _inTheWay = [];
    private readonly Outline _scratch = new();
    private SolverIterations _iterations = new()
    {
        VelocityIterations = 8,
        PositionIterations = 3,
        AutoClearForces = true,
    };

    static Stepper()
    {
        // Its own search for fast bodies allocates on every step; StopAtObstacles does the same with our shapes.
        nkast.Aether.Physics2D.Settings.ContinuousPhysics = false;
    }

    public Stepper(PhysicsWorld physics)
    {
        _physics = physics;
        _core.Add(_ground);
        _core.ContactManager.PreSolve = WhenTouching;
    }

    public void Add(Rigidbody2D body)
    {
        _bodies.Add(body);
        _core.Add(body.Stepped.Core);
    }

    public void Remove(Rigidbody2D body)
    {
        _bodies.Remove(body);
        _core.Remove(body.Stepped.Core);
    }

    public void Add(Joint2D joint) => _joints.Add(joint);

    public void Remove(Joint2D joint)
    {
        _joints.Remove(joint);
        joint.Unhook(_core);
    }

    public void Remove(Collider2D collider)
    {
        collider.Solid?.Remove(_core);
        collider.Solid = null;
    }

    public void Step()
    {
        foreach (var body in _bodies)
        {
            // Hidden ones, such as templates, are caught up with when they appear.
            if (body.IsRaised) body.Stepped.Follow(body.Transform);
        }

        foreach (var collider in _physics.Colliders)
        {
            if (collider is not null) RefreshSolid(collider);
        }

        foreach (var joint in _joints) joint.Refresh(_core, _ground);
        Blow();
        foreach (var body in _bodies) body.PrepareStep(_physics.Gravity);

        // Moving any body has the library look for new neighbours at once. By itself it does so after a step, too late for
        // whatever a quick hand has put somewhere for this one only.
        _ground.SetTransform(nkast.Aether.Physics2D.Common.Vector2.Zero, 0);
        _core.Step(PhysicsWorld.StepLength, ref _iterations);

        foreach (var body in _bodies)
        {
            body.Stepped.StayInTheWorld();
            if (IsMoving(body)) Settle(body);
        }

        foreach (var body in _bodies)
        {
            if (IsMoving(body)) Lead(body);
        }

        foreach (var joint in _joints) joint.CheckStrain();
    }

    /// <summary>Shows gliding bodies between their last two places, so that they move evenly at any frame rate.</summary>
    public void Glide(float share)
    {
        foreach (var body in _bodies)
        {
            if (body.Interpolation == BodyInterpolation.None || !IsMoving(body) || !body.Stepped.IsUndisturbed(body.Transform)) continue;

            body.Stepped.Lead(body.Transform, body.Interpolation == BodyInterpolation.Interpolate ? share : 1 + share);
            body.IsGliding = true;
        }
    }

    public void EndGlide()
    {
        foreach (var body in _bodies)
        {
            if (!body.IsGliding) continue;

            body.IsGliding = false;
            if (body.Stepped.IsUndisturbed(body.Transform)) body.Stepped.Lead(body.Transform);
        }
    }

    private static bool IsMoving(Rigidbody2D body)
    {
        var core = body.Stepped.Core;
        return core.Enabled && core.Awake && (body.Type == BodyType.Dynamic ||
            body.Type == BodyType.Kinematic && (core.LinearVelocity.LengthSquared() > 0 || core.AngularVelocity != 0));
    }

    private void RefreshSolid(Collider2D collider)
    {
        if (!collider.IsOnStage || collider.IsTrigger)
        {
            if (collider.Solid is not null) Remove(collider);
            return;
        }

        var solid = collider.Solid ??= new SolidPart(collider);
        solid.Refresh(_core, _scratch);
        solid.RefreshSurface(collider.Material.OrNull() ?? collider.Body?.Material.OrNull());
    }

    /// <summary>Lets area effectors act on all that is inside.</summary>
    private void Blow()
    {
        foreach (ref readonly var pair in _physics.Touching.Pairs)
        {
            if (!pair.IsTrigger || pair.A.IsDestroyed || pair.B.IsDestroyed) continue;

            if (pair.A is { UsedByEffector: true, IsTrigger: true }) pair.A.Get<AreaEffector2D>()?.Act(pair.B);
            if (pair.B is { UsedByEffector: true, IsTrigger: true }) pair.B.Get<AreaEffector2D>()?.Act(pair.A);
        }
    }

    /// <summary>Called in the middle of a step, once for every two shapes that are near each other.</summary>
    private void WhenTouching(CoreContact contact, ref Manifold oldManifold)
    {
        if (contact.Manifold.PointCount == 0) return;

        var a = (Collider2D)contact.FixtureA.Tag;
        var b = (Collider2D)contact.FixtureB.Tag;
        if (!_physics.CanMeet(a, b))
        {
            contact.Enabled = false;
            return;
        }

        // Surfaces and effectors may have changed since the two began to touch.
        contact.ResetFriction();
        contact.ResetRestitution();
        contact.TangentSpeed = 0;

        // A collider that was switched off and on is told once more what it touches, though nothing has ended.
        var isRenewed = a.SwitchedOnFor == _physics.StepCount || b.SwitchedOnFor == _physics.StepCount;
        var isNew = isRenewed || !_physics.Touching.Contains(a, b);
        if (!isNew && !a.UsedByEffector && !b.UsedByEffector) return;

        contact.GetWorldManifold(out var normal, out var points);
        if (a.UsedByEffector) a.Get<SurfaceEffector2D>()?.Act(contact, normal.ToPlatform(), b);
        if (b.UsedByEffector) b.Get<SurfaceEffector2D>()?.Act(contact, normal.ToPlatform(), a);
        if (!isNew) return;

        _physics.Touching.Begin(new TouchPair(a, b, isTrigger: false)
        {
            Point = points[0].ToPlatform(),
            Normal = -normal.ToPlatform(),
            Velocity = (contact.FixtureB.Body.LinearVelocity - contact.FixtureA.Body.LinearVelocity).ToPlatform(),
        });
    }

    /// <summary>Puts right what the step may have got wrong: frozen axes, walls passed through, the end of the world.</summary>
    private void Settle(Rigidbody2D body)
    {
        var core = body.Stepped.Core;
        var from = body.Stepped.LastPosition;
        var to = core.Position;
        var speed = core.LinearVelocity;
        if ((body.Constraints & BodyConstraints.FreezeX) != 0) (to.X, speed.X) = (from.X, 0);
        if ((body.Constraints & BodyConstraints.FreezeY) != 0) (to.Y, speed.Y) = (from.Y, 0);
        if (speed != core.LinearVelocity) core.LinearVelocity = speed;

        var way = (to - from).ToPlatform();
        if (body.Type == BodyType.Dynamic && way.LengthSquared > QuickWay * QuickWay) to = from + (way * StopAtObstacles(body, way)).ToCore();
        if (to != core.Position) core.SetTransformIgnoreContacts(ref to, core.Rotation);

        if (MathF.Abs(to.X) < WorldsEnd && MathF.Abs(to.Y) < WorldsEnd) return;

        Log.Info($"{body.Name} has left the world and sleeps.", body);
        core.LinearVelocity = default;
        core.AngularVelocity = 0;
        core.Awake = false;
        body.Stepped.Lead(body.Transform);
    }

    /// <summary>What part of its way a fast body can go before it would pass through something.</summary>
    private float StopAtObstacles(Rigidbody2D body, Vector2 way)
    {
        var length = way.Length;
        var direction = way / length;
        var free = length;
        Collider2D? last = null;
        foreach (var fixture in body.Stepped.Core.FixtureList)
        {
            // A collider with several shapes comes up several times in a row.
            if (fixture.Tag is not Collider2D own || ReferenceEquals(own, last)) continue;

            last = own;
            _inTheWay.Clear();
            _physics.FindNear(own.Outline.Area.Swept(direction, free), _inTheWay);
            foreach (var other in _inTheWay)
            {
                if (other.IsTrigger || ReferenceEquals(other.Body, body) || !_physics.CanMeet(own, other)) continue;
                if (other.Body is { Type: BodyType.Dynamic } && body.Detection == CollisionDetection.Discrete) continue;

                var reach = Shapes.WayUntil(own.Outline, other.Outline, direction, free, out _);
                // What it is already in touch with is the solver's business.
                if (reach > 0 && reach < free) free = reach;
            }
        }

        return free / length;
    }

    /// <summary>Parents first: a child moves along with them and then takes the place that is its own.</summary>
    private void Lead(Rigidbody2D body)
    {
        if (body.LedInStep == _physics.StepCount) return;

        body.LedInStep = _physics.StepCount;
        if (body.Transform.Parent?.GetAbove<Rigidbody2D>(includeInactive: true) is { } carrier && IsMoving(carrier)) Lead(carrier);
        body.Stepped.Lead(body.Transform);
    }
}
