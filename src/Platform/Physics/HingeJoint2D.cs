using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Platform;

/// <summary>Lets its object turn about a point: signs, doors, wheels and the links of a rope.</summary>
public sealed class HingeJoint2D : AnchoredJoint2D
{
    public bool UsesMotor { get; set => Retune(ref field, value); }

    /// <summary>In degrees per second, to the left.</summary>
    public float MotorSpeed { get; set => Retune(ref field, value); }

    /// <summary>How hard it may turn to reach that speed.</summary>
    public float MaxMotorTorque { get; set => Retune(ref field, value); } = 10_000;

    public bool UsesLimits { get; set => Retune(ref field, value); }

    /// <summary>In degrees, counted from where both objects are turned alike: a door left open still stops where it did.</summary>
    public float LowerLimit { get; set => Retune(ref field, value); }

    public float UpperLimit { get; set => Retune(ref field, value); }

    private protected override Joint Connect(Body own, Vector2 anchor, Body other, Vector2 otherAnchor) =>
        new RevoluteJoint(other, own, otherAnchor.ToCore(), anchor.ToCore()) { ReferenceAngle = 0 };

    private protected override void Tune(Joint core)
    {
        base.Tune(core);
        var hinge = (RevoluteJoint)core;
        hinge.MotorSpeed = float.DegreesToRadians(MotorSpeed);
        hinge.MaxMotorTorque = MathF.Max(MaxMotorTorque, 0);
        hinge.MotorEnabled = UsesMotor;
        hinge.SetLimits(
            float.DegreesToRadians(MathF.Min(LowerLimit, UpperLimit)),
            float.DegreesToRadians(MathF.Max(LowerLimit, UpperLimit)));
        hinge.LimitEnabled = UsesLimits;
    }
}
