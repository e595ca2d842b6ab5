using CoreBody = nkast.Aether.Physics2D.Dynamics.Body;
using CoreJoint = nkast.Aether.Physics2D.Dynamics.Joints.Joint;

namespace Platform;

/// <summary>A joint between two points: one on its own body, one on another body or fixed in the world.</summary>
public abstract class AnchoredJoint2D : Joint2D
{
    private Rigidbody2D? _connectedBody;

    /// <summary>None stands for the world itself.</summary>
    public Rigidbody2D? ConnectedBody
    {
        get => _connectedBody.OrNull();
        set => Rewire(ref _connectedBody, value);
    }

    /// <summary>In the other object's own units, or in the world.</summary>
    public Vector2 ConnectedAnchor { get; set => Rewire(ref field, value); }

    /// <summary>
    /// Whether the other point has still to be found: by itself, when the joint first holds. From then on it is known, so
    /// that a saved room hangs as it was left.
    /// </summary>
    public bool AutoConnectedAnchor { get; set => Rewire(ref field, value); } = true;

    /// <summary>Whether the two bodies still bump into each other.</summary>
    public bool CollideConnected { get; set => Retune(ref field, value); }

    public float BreakTorque { get; set; } = float.PositiveInfinity;

    private protected override float BreakTorqueLimit => BreakTorque;

    private protected override CoreJoint? Connect(Rigidbody2D body, CoreBody ground)
    {
        if (_connectedBody is not null && _connectedBody == null)
        {
            Log.Info($"What {Name} was joined to is gone, so it hangs loose.", this);
            _connectedBody = null;
            Enabled = false;
            return null;
        }

        if (ReferenceEquals(_connectedBody, body))
        {
            Log.Warning($"{Name} is joined to itself.", this);
            return null;
        }

        if (AutoConnectedAnchor)
        {
            ConnectedAnchor = FindConnectedAnchor(body, _connectedBody);
            AutoConnectedAnchor = false;
        }

        return _connectedBody is { } other
            ? Connect(body.Stepped.Core, OnBody(body, Anchor), other.Stepped.Core, OnBody(other, ConnectedAnchor))
            : Connect(body.Stepped.Core, OnBody(body, Anchor), ground, ConnectedAnchor);
    }

    private protected abstract CoreJoint Connect(CoreBody own, Vector2 anchor, CoreBody other, Vector2 otherAnchor);

    /// <summary>The place where the own anchor is right now.</summary>
    private protected virtual Vector2 FindConnectedAnchor(Rigidbody2D body, Rigidbody2D? other)
    {
        var place = body.Transform.LocalToWorld(Anchor);
        return other is null ? place : other.Transform.WorldToLocal(place);
    }

    private protected override void Tune(CoreJoint core) => core.CollideConnected = CollideConnected;
}
