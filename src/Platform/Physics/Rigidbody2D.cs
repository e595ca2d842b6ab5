using CoreBodyType = nkast.Aether.Physics2D.Dynamics.BodyType;

namespace Platform;

/// <summary>
/// Lets an object fall, bounce and be pushed, together with all colliders on and below it. Between steps its transform
/// tells where it is: whoever moves the object moves the body.
/// </summary>
public sealed class Rigidbody2D : Component
{
    private readonly SteppedBody _stepped;
    private BodyType _type;
    private bool _isSimulated = true;
    private bool _usesAutoMass;
    private float _mass = 1;
    private float _linearDrag;
    private float _angularDrag = 0.05f;
    private BodyConstraints _constraints;
    private SleepMode _sleepMode = SleepMode.StartAwake;
    private Vector2 _force;
    private float _torque;
    private PhysicsWorld? _physics;

    public Rigidbody2D()
    {
        _stepped = new SteppedBody(CoreBodyType.Dynamic);
        _stepped.Core.AngularDamping = _angularDrag;
    }

    public BodyType Type
    {
        get => _type;
        set
        {
            if (_type == value) return;

            _type = value;
            _stepped.Core.BodyType = value switch
            {
                BodyType.Dynamic => CoreBodyType.Dynamic,
                BodyType.Kinematic => CoreBodyType.Kinematic,
                _ => CoreBodyType.Static,
            };
            NoticeMassChange();
        }
    }

    /// <summary>For colliders that have none of their own.</summary>
    public PhysicsMaterial2D? Material { get; set; }

    /// <summary>
    /// Off while the body is held: it stays where it is put, touches nothing and is found by no query. Its colliders
    /// still tell their bounds and can be cast.
    /// </summary>
    public bool Simulated
    {
        get => _isSimulated;
        set
        {
            if (_isSimulated == value) return;

            _isSimulated = value;
            _force = Vector2.Zero;
            _torque = 0;
            _physics?.NoticeBodyChange();
            RefreshPresence();
        }
    }

    /// <summary>Whether the mass follows from the size of the colliders.</summary>
    public bool UsesAutoMass
    {
        get => _usesAutoMass;
        set
        {
            _usesAutoMass = value;
            NoticeMassChange();
        }
    }

    public float Mass
    {
        get => _usesAutoMass && _stepped.HasParts ? _stepped.NaturalMass : _mass;
        set
        {
            _mass = float.IsFinite(value) ? Math.Clamp(value, 0.0001f, 1_000_000) : 1;
            NoticeMassChange();
        }
    }

    /// <summary>How quickly it loses speed, per second.</summary>
    public float LinearDrag
    {
        get => _linearDrag;
        set => _stepped.Core.LinearDamping = _linearDrag = AtLeastZero(value);
    }

    public float AngularDrag
    {
        get => _angularDrag;
        set => _stepped.Core.AngularDamping = _angularDrag = AtLeastZero(value);
    }

    /// <summary>How much of the world's gravity it feels; below 0 it rises.</summary>
    public float GravityScale { get; set => field = IsPossible(value) ? value : field; } = 1;

    /// <summary>Nothing falls through what stands still; continuous bodies don't pass through moving ones either.</summary>
    public CollisionDetection Detection { get; set; }

    public SleepMode SleepMode
    {
        get => _sleepMode;
        set
        {
            _sleepMode = value;
            _stepped.Core.SleepingAllowed = value != SleepMode.NeverSleep;
        }
    }

    /// <summary>Whether the object glides between two steps on its way to the screen.</summary>
    public BodyInterpolation Interpolation { get; set; }

    public BodyConstraints Constraints
    {
        get => _constraints;
        set
        {
            if (_constraints == value) return;

            _constraints = value;
            _stepped.Core.FixedRotation = (value & BodyConstraints.FreezeRotation) != 0;
            NoticeMassChange();
        }
    }

    [Derived]
    public Vector2 Position
    {
        get => Transform.Position;
        set => Transform.Position = new Vector3(value.x, value.y, Transform.Position.z);
    }

    /// <summary>In units per second.</summary>
    public Vector2 Velocity
    {
        get => _stepped.Core.LinearVelocity.ToPlatform();
        set
        {
            if (IsPossible(value.Length)) _stepped.Core.LinearVelocity = value.ToCore();
        }
    }

    /// <summary>Its centre of mass, in the world.</summary>
    public Vector2 WorldCenter => _stepped.CenterAt(Transform);

    /// <summary>In degrees per second, to the left.</summary>
    public float AngularVelocity
    {
        get => float.RadiansToDegrees(_stepped.Core.AngularVelocity);
        set
        {
            if (IsPossible(value)) _stepped.Core.AngularVelocity = float.DegreesToRadians(value);
        }
    }

    /// <summary>It has come to rest and costs nothing until something touches or moves it.</summary>
    public bool IsSleeping => _type != BodyType.Static && !_stepped.Core.Awake;

    internal SteppedBody Stepped => _stepped;

    /// <summary>The last step after which the object was moved to where the body is.</summary>
    internal int LedInStep { get; set; }

    /// <summary>The object is shown on its way between two steps.</summary>
    internal bool IsGliding { get; set; }

    /// <summary>On the stage and not held.</summary>
    internal bool IsPresent => IsRaised && _isSimulated;

    public void Sleep() => _stepped.Core.Awake = false;

    public void WakeUp() => _stepped.Core.Awake = true;

    /// <summary>Pushes at the centre of mass: for exactly one step, or with its whole effect at once.</summary>
    public void AddForce(Vector2 force, ForceMode mode = ForceMode.Continuous)
    {
        if (_type != BodyType.Dynamic || !_isSimulated || !IsPossible(force.Length)) return;

        WakeUp();
        if (mode == ForceMode.Impulse) Velocity += force / Mass;
        else _force += force;
    }

    /// <summary>Turns to the left; like <see cref="AddForce"/>.</summary>
    public void AddTorque(float torque, ForceMode mode = ForceMode.Continuous)
    {
        if (_type != BodyType.Dynamic || !_isSimulated || !IsPossible(torque)) return;

        WakeUp();
        if (mode == ForceMode.Impulse) _stepped.Core.ApplyAngularImpulse(torque);
        else _torque += torque;
    }

    /// <summary>Hands over all that acts on the body in the coming step.</summary>
    internal void PrepareStep(Vector2 gravity)
    {
        if (_stepped.IsMassStale) _stepped.RefreshMass(_usesAutoMass ? null : _mass);
        if (_type != BodyType.Dynamic || !IsPresent || !_stepped.Core.Awake) return;

        // Named, since the stepping library otherwise pulls at the origin, which may be a hinge far from the middle.
        _stepped.Core.ApplyForce((_force + gravity * (GravityScale * _stepped.Core.Mass)).ToCore(), _stepped.Core.WorldCenter);
        if (_torque != 0) _stepped.Core.ApplyTorque(_torque);
        _force = Vector2.Zero;
        _torque = 0;
    }

    protected internal override void WhenEnabled()
    {
        if (_sleepMode == SleepMode.StartAsleep) Sleep();
        RefreshPresence();
    }

    protected internal override void WhenDisabled() => RefreshPresence();

    private protected override void WhenAttached()
    {
        _physics = Stage.Current.Physics;
        _physics.Add(this);
    }

    private protected override void WhenDetached() => _physics?.Remove(this);

    private static float AtLeastZero(float value) => value > 0 && float.IsFinite(value) ? value : 0;

    private bool IsPossible(float value)
    {
        if (PhysicsWorld.CanHold(value)) return true;

        Log.WarningOnce($"{Name} was given a speed or force that is no number, or beyond all measure.", this);
        return false;
    }

    private void RefreshPresence() => _stepped.Core.Enabled = IsPresent;

    private void NoticeMassChange() => _stepped.IsMassStale = true;
}

public enum BodyType
{
    /// <summary>Falls and is pushed.</summary>
    Dynamic = 0,

    /// <summary>Moves only as it is told, and pushes others.</summary>
    Kinematic = 1,
    Static = 2,
}

public enum CollisionDetection
{
    Discrete = 0,
    Continuous = 1,
}

public enum SleepMode
{
    NeverSleep = 0,
    StartAwake = 1,
    StartAsleep = 2,
}

public enum BodyInterpolation
{
    None = 0,
    Interpolate = 1,
    Extrapolate = 2,
}

[Flags]
public enum BodyConstraints
{
    None = 0,
    FreezeX = 1,
    FreezeY = 2,
    FreezeRotation = 4,
}

public enum ForceMode
{
    Continuous = 0,
    Impulse = 1,
}
