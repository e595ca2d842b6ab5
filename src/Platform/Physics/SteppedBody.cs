using nkast.Aether.Physics2D.Dynamics;
using CoreBodyType = nkast.Aether.Physics2D.Dynamics.BodyType;
using CoreVector = nkast.Aether.Physics2D.Common.Vector2;

namespace Platform;

/// <summary>
/// A body as the stepping library knows it, kept at one with a transform: before a step it follows the transform, after
/// the step it leads.
/// </summary>
internal sealed class SteppedBody
{
    /// <summary>What a body without colliders turns like: a small disc of its mass.</summary>
    private const float BareInertia = 0.05f;

    /// <summary>A transform reads back a hair off what was written; only more than that is a move.</summary>
    private const float Grain = 1e-4f;

    private Transform? _transform;
    private int _version;
    private float _lastAngle;

    public SteppedBody(CoreBodyType type)
    {
        Core = new Body { BodyType = type, IgnoreGravity = true, Enabled = false };
    }

    public Body Core { get; }

    /// <summary>Where the transform has it, without scale.</summary>
    public PlaneMap Frame { get; private set; } = PlaneMap.Identity;

    /// <summary>Where it was before the last step.</summary>
    public CoreVector LastPosition { get; private set; }

    public bool IsMassStale { get; set; } = true;

    public bool HasParts => Core.FixtureList.Count > 0;

    /// <summary>What its solid colliders weigh: one per square unit.</summary>
    public float NaturalMass
    {
        get
        {
            var mass = 0f;
            foreach (var fixture in Core.FixtureList) mass += fixture.Shape.MassData.Mass;
            return MathF.Max(mass, 0.0001f);
        }
    }

    /// <summary>Takes over what has been moved by others since the last step.</summary>
    public void Follow(Transform transform)
    {
        var version = transform.WorldVersion;
        if (version != _version || !ReferenceEquals(transform, _transform))
        {
            (_transform, _version) = (transform, version);
            Vector2 position = transform.Position;
            var angle = AngleOf(transform);
            if (!PhysicsWorld.CanHold(position) || !PhysicsWorld.CanHold(angle))
            {
                Log.WarningOnce($"{transform.Name} stands nowhere: its position is no number.", transform);
                return;
            }

            // Whole turns are kept, since joints count them.
            angle = Core.Rotation + MathF.IEEERemainder(angle - Core.Rotation, MathF.Tau);
            Frame = PlaneMap.Of(position, angle);
            if ((position - Core.Position.ToPlatform()).LengthSquared > Grain * Grain || MathF.Abs(angle - Core.Rotation) > Grain) Teleport(position, angle);
        }

        LastPosition = Core.Position;
        _lastAngle = Core.Rotation;
    }

    /// <summary>Moves the transform to where the body is, or to a place on the way there.</summary>
    public void Lead(Transform transform, float share = 1)
    {
        var position = (LastPosition + (Core.Position - LastPosition) * share).ToPlatform();
        var angle = _lastAngle + (Core.Rotation - _lastAngle) * share;
        var place = transform.Position;
        if ((position - (Vector2)place).LengthSquared > 1e-12f) transform.Position = new Vector3(position.x, position.y, place.z);

        var turn = MathF.IEEERemainder(angle - AngleOf(transform), MathF.Tau);
        if (MathF.Abs(turn) > 1e-6f) transform.Rotation = Quaternion.AboutZ(float.RadiansToDegrees(turn)) * transform.Rotation;

        (_transform, _version) = (transform, transform.WorldVersion);
        Frame = PlaneMap.Of(position, angle);
    }

    /// <summary>The centre of mass, also when the transform has been moved since the last step.</summary>
    public Vector2 CenterAt(Transform transform) =>
        PlaneMap.Of(transform.Position, AngleOf(transform)).Point(Core.LocalCenter.ToPlatform());

    /// <summary>Nobody else has moved the transform since it was last led.</summary>
    public bool IsUndisturbed(Transform transform) => ReferenceEquals(transform, _transform) && transform.WorldVersion == _version;

    /// <summary>Works the mass out anew after anything it depends on has changed.</summary>
    public void RefreshMass(float? given)
    {
        IsMassStale = false;
        if (Core.BodyType != CoreBodyType.Dynamic) return;

        Core.ResetMassData();
        var natural = Core.Mass;
        var inertia = Core.Inertia;
        var mass = given ?? natural;
        Core.Mass = mass;
        if (Core.FixedRotation) return;

        Core.Inertia = HasParts && inertia > 0 ? inertia * mass / natural : mass * BareInertia;
    }

    /// <summary>Takes back a step that has led to no place at all, before it spreads to whatever the body touches.</summary>
    public void StayInTheWorld()
    {
        var isMoveSound = PhysicsWorld.CanHold(Core.LinearVelocity.ToPlatform()) && PhysicsWorld.CanHold(Core.AngularVelocity);
        if (isMoveSound && PhysicsWorld.CanHold(Core.Position.ToPlatform()) && float.IsFinite(Core.Rotation)) return;

        Core.ResetDynamics();
        var last = LastPosition;
        Core.SetTransformIgnoreContacts(ref last, _lastAngle);
    }

    public void WakeNeighbours()
    {
        for (var edge = Core.ContactList; edge is not null; edge = edge.Next) edge.Other.Awake = true;
    }

    private static float AngleOf(Transform transform)
    {
        var rotation = transform.Rotation;
        if (rotation.x == 0 && rotation.y == 0) return 2 * MathF.Atan2(rotation.z, rotation.w);

        var right = rotation * Vector3.Right;
        return MathF.Atan2(right.y, right.x);
    }

    private void Teleport(Vector2 position, float angle)
    {
        WakeNeighbours();
        var to = position.ToCore();
        Core.SetTransformIgnoreContacts(ref to, angle);
        Core.Awake = true;
    }
}

internal static class CoreValues
{
    public static CoreVector ToCore(this Vector2 v) => new(v.x, v.y);

    public static Vector2 ToPlatform(this CoreVector v) => new(v.X, v.Y);
}
