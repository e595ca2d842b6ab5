using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;
using CoreDistanceJoint = nkast.Aether.Physics2D.Dynamics.Joints.DistanceJoint;

namespace Platform;

/// <summary>Keeps two points a fixed way apart, or lets them come nearer like a string.</summary>
public sealed class DistanceJoint2D : AnchoredJoint2D
{
    /// <summary>A joint of no length has no direction to pull in.</summary>
    private const float Shortest = 0.005f;

    /// <summary>Whether the distance has still to be taken, from where the points are when the joint first holds.</summary>
    public bool AutoDistance { get; set => Rewire(ref field, value); } = true;

    public float Distance { get; set => Retune(ref field, MathF.Max(value, 0)); } = 1;

    public bool MaxDistanceOnly { get; set => Rewire(ref field, value); }

    private protected override Joint Connect(Body own, Vector2 anchor, Body other, Vector2 otherAnchor)
    {
        if (AutoDistance)
        {
            Distance = (own.GetWorldPoint(anchor.ToCore()) - other.GetWorldPoint(otherAnchor.ToCore())).Length();
            AutoDistance = false;
        }

        return MaxDistanceOnly
            ? new RopeJoint(other, own, otherAnchor.ToCore(), anchor.ToCore())
            : new CoreDistanceJoint(other, own, otherAnchor.ToCore(), anchor.ToCore());
    }

    /// <summary>The middle of the other object, since the own anchor's place would leave no distance to keep.</summary>
    private protected override Vector2 FindConnectedAnchor(Rigidbody2D body, Rigidbody2D? other) =>
        other is null ? base.FindConnectedAnchor(body, other) : Vector2.Zero;

    private protected override void Tune(Joint core)
    {
        base.Tune(core);
        var length = MathF.Max(Distance, Shortest);
        if (core is RopeJoint rope) rope.MaxLength = length;
        else ((CoreDistanceJoint)core).Length = length;
    }
}
