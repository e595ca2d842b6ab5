using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Platform;

/// <summary>Lets its object turn about a point: signs, doors, wheels and the links of a rope.</summary>
public sealed class HingeJoint2D : AnchoredJoint2D
{
    public bool UsesMotor
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    }

    public HingeMotor Motor
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    } = new(0, 10_000);

    public bool UsesLimits
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    }

    /// <summary>Counted from where both objects are turned alike, so that a door left open still stops where it did.</summary>
    public HingeLimits Limits
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    }

    private protected override Joint Connect(Body own, Vector2 anchor, Body other, Vector2 otherAnchor) =>
        new RevoluteJoint(other, own, otherAnchor.ToCore(), anchor.ToCore()) { ReferenceAngle = 0 };

    private protected override void Tune(Joint core)
    {
        base.Tune(core);
        var hinge = (RevoluteJoint)core;
        hinge.MotorSpeed = float.DegreesToRadians(Motor.Speed);
        hinge.MaxMotorTorque = MathF.Max(Motor.MaxTorque, 0);
        hinge.MotorEnabled = UsesMotor;
        hinge.SetLimits(
            float.DegreesToRadians(MathF.Min(Limits.Lower, Limits.Upper)),
            float.DegreesToRadians(MathF.Max(Limits.Lower, Limits.Upper)));
        hinge.LimitEnabled = UsesLimits;
    }
}

/// <param name="Speed">Degrees per second, to the left.</param>
/// <param name="MaxTorque">How hard it may turn to reach that speed.</param>
public readonly record struct HingeMotor(float Speed, float MaxTorque);

/// <summary>In degrees.</summary>
public readonly record struct HingeLimits(float Lower, float Upper);
