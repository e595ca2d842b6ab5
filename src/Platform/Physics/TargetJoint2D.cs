using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Platform;

/// <summary>Draws a point of its object softly towards a point of the world.</summary>
public sealed class TargetJoint2D : Joint2D
{
    private Vector2 _target;

    public Vector2 Target
    {
        get => _target;
        set
        {
            _target = value;
            Retune();
        }
    }

    /// <summary>Whether the target is where the anchor is when the joint begins to hold.</summary>
    public bool AutoTarget
    {
        get;
        set
        {
            field = value;
            Rewire();
        }
    } = true;

    public float MaxForce
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    } = 10_000;

    /// <summary>0 swings on and on, 1 not at all.</summary>
    public float DampingRatio
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    } = 1;

    /// <summary>How many times a second it would swing.</summary>
    public float Frequency
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    } = 5;

    private protected override Joint Connect(Rigidbody2D body, Body ground)
    {
        var anchor = body.Transform.LocalToWorld(Anchor);
        if (AutoTarget) _target = anchor;
        return new FixedMouseJoint(body.Stepped.Core, ((Vector2)anchor).ToCore());
    }

    private protected override void Tune(Joint core)
    {
        var pull = (FixedMouseJoint)core;
        pull.WorldAnchorB = _target.ToCore();
        pull.MaxForce = MathF.Max(MaxForce, 0);
        pull.DampingRatio = MathF.Max(DampingRatio, 0);
        pull.Frequency = MathF.Max(Frequency, 0.01f);
    }
}
