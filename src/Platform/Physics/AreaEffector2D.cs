namespace Platform;

/// <summary>Blows everything in its trigger area one way: wind, water, the breath of a fan.</summary>
public sealed class AreaEffector2D : Effector2D
{
    /// <summary>Whether the angle stays as it is when the object turns.</summary>
    public bool UsesGlobalAngle { get; set; }

    /// <summary>In degrees, to the left of pointing right.</summary>
    public float ForceAngle { get; set; }

    public float ForceMagnitude { get; set; }

    /// <summary>Up to so much is added by chance.</summary>
    public float ForceVariation { get; set; }

    public EffectorTarget ForceTarget { get; set; }

    public float LinearDrag { get; set; }

    public float AngularDrag { get; set; }

    /// <summary>Acts for one step on a thing inside.</summary>
    internal void Act(Collider2D thing)
    {
        if (thing.Body is not { Type: BodyType.Dynamic, IsPresent: true } body || !Reaches(thing)) return;

        var slowed = 1 / (1 + MathF.Max(LinearDrag, 0) * PhysicsWorld.StepLength);
        if (slowed < 1) body.Velocity *= slowed;
        slowed = 1 / (1 + MathF.Max(AngularDrag, 0) * PhysicsWorld.StepLength);
        if (slowed < 1) body.AngularVelocity *= slowed;

        var strength = Vary(ForceMagnitude, ForceVariation);
        if (strength == 0) return;

        var angle = float.DegreesToRadians(UsesGlobalAngle ? ForceAngle : ForceAngle + Transform.EulerAngles.z);
        var force = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * strength;
        body.AddForce(force);
        if (ForceTarget == EffectorTarget.Collider) body.AddTorque(Vector2.Cross((Vector2)thing.WorldBounds.center - body.WorldCenter, force));
    }
}

public enum EffectorTarget
{
    /// <summary>Pushes at the centre of mass.</summary>
    Body = 0,

    /// <summary>Pushes at the middle of the collider, which may turn the body.</summary>
    Collider = 1,
}
