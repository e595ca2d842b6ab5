using CoreBody = nkast.Aether.Physics2D.Dynamics.Body;
using CoreJoint = nkast.Aether.Physics2D.Dynamics.Joints.Joint;
using CoreWorld = nkast.Aether.Physics2D.Dynamics.World;

namespace Platform;

/// <summary>Holds the body of its object to a point or to another body.</summary>
public abstract class Joint2D : Behaviour
{
    private CoreJoint? _core;
    private bool _isRewired = true;
    private bool _isRetuned;
    private int _bodyStamp;
    private PhysicsWorld? _physics;

    /// <summary>The point that is held, in the object's own units.</summary>
    public Vector2 Anchor { get; set => Rewire(ref field, value); }

    /// <summary>A stronger pull breaks the joint: it switches itself off.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    private protected virtual float BreakTorqueLimit => float.PositiveInfinity;

    /// <summary>Brings the joint up to date before a step.</summary>
    internal void Refresh(CoreWorld world, CoreBody ground)
    {
        // A destroyed body takes its joints with it.
        if (_core is { World: null })
        {
            _core = null;
            _isRewired = true;
        }

        // One that found no body may find it now.
        var bodyStamp = _physics!.BodyStamp;
        if (_isRewired || _core is null && bodyStamp != _bodyStamp)
        {
            _bodyStamp = bodyStamp;
            Unhook(world);
            _core = IsRaised && Get<Rigidbody2D>() is { } body ? Connect(body, ground) : null;
            _isRewired = false; // Only now: connecting fills in settings.
            if (_core is null) return;

            _core.Tag = this;
            _isRetuned = true;
            world.Add(_core);
        }

        if (!_isRetuned || _core is null) return;

        _isRetuned = false;
        Tune(_core);
        _core.BodyA.Awake = true;
        if (_core.BodyB is { } other) other.Awake = true;
    }

    /// <summary>After a step: too strong a pull ends the joint.</summary>
    internal void CheckStrain()
    {
        if (_core is null || float.IsPositiveInfinity(BreakForce) && float.IsPositiveInfinity(BreakTorqueLimit)) return;

        const float rate = 1 / PhysicsWorld.StepLength;
        if (_core.GetReactionForce(rate).Length() > BreakForce || MathF.Abs(_core.GetReactionTorque(rate)) > BreakTorqueLimit) Enabled = false;
    }

    internal void Unhook(CoreWorld world)
    {
        if (_core is { World: not null }) world.Remove(_core);
        _core = null;
    }

    protected internal override void WhenEnabled() => _isRewired = true;

    protected internal override void WhenDisabled() => _isRewired = true;

    /// <summary>Makes the joint as the stepping library knows it; null when there is nothing to hold on to.</summary>
    private protected abstract CoreJoint? Connect(Rigidbody2D body, CoreBody ground);

    /// <summary>Hands over what can change while the joint holds.</summary>
    private protected abstract void Tune(CoreJoint core);

    /// <summary>For settings on which the joint has to be made anew.</summary>
    private protected void Rewire<T>(ref T setting, T value)
    {
        setting = value;
        _isRewired = true;
    }

    /// <summary>For settings that may change while the joint holds.</summary>
    private protected void Retune<T>(ref T setting, T value)
    {
        setting = value;
        _isRetuned = true;
    }

    /// <summary>A point of an object as its body knows it, without scale.</summary>
    private protected static Vector2 OnBody(Rigidbody2D body, Vector2 local) =>
        body.Stepped.Core.GetLocalPoint(((Vector2)body.Transform.LocalToWorld(local)).ToCore()).ToPlatform();

    private protected override void WhenAttached()
    {
        _physics = Stage.Current.Physics;
        _physics.Add(this);
    }

    private protected override void WhenDetached() => _physics?.Remove(this);
}
