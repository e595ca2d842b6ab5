using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Platform;

/// <summary>Draws a point of its object softly towards a point of the world.</summary>
public sealed class TargetJoint2D : Joint2D
{
    public Vector2 Target { get; set => Retune(ref field, value); }

    /// <summary>Whether the target has still to be set: to where the anchor is when the joint first holds.</summary>
    public bool AutoTarget { get; set => Rewire(ref field, value); } = true;

    public float MaxForce { get; set => Retune(ref field, value); } = 10_000;

    /// <summary>0 swings on and on, 1 not at all.</summary>
    public float DampingRatio { get; set => Retune(ref field, value); } = 1;

    /// <summary>How many times a second it would swing.</summary>
    public float Frequency { get; set => Retune(ref field, value); } = 5;

    private protected override Joint Connect(Rigidbody2D body, Body ground)
    {
        var anchor = body.Transform.LocalToWorld(Anchor);
        if (AutoTarget)
        {
            Target = anchor;
            AutoTarget = false;
        }

        return new FixedMouseJoint(body.Stepped.Core, ((Vector2)anchor).ToCore());
    }

    private protected override void Tune(Joint core)
    {
        var pull = (FixedMouseJoint)core;
        pull.WorldAnchorB = Target.ToCore();
        pull.MaxForce = MathF.Max(MaxForce, 0);
        pull.DampingRatio = MathF.Max(DampingRatio, 0);
        pull.Frequency = MathF.Max(Frequency, 0.01f);
    }
}
