using CoreBody = nkast.Aether.Physics2D.Dynamics.Body;
using CoreJoint = nkast.Aether.Physics2D.Dynamics.Joints.Joint;

namespace Platform;

/// <summary>A joint between two points: one on its own body, one on another body or fixed in the world.</summary>
public abstract class AnchoredJoint2D : Joint2D
{
    private Rigidbody2D? _connectedBody;
    private Vector2 _connectedAnchor;

    /// <summary>None stands for the world itself.</summary>
    public Rigidbody2D? ConnectedBody
    {
        get => _connectedBody.OrNull();
        set
        {
            _connectedBody = value;
            Rewire();
        }
    }

    /// <summary>In the other object's own units, or in the world.</summary>
    public Vector2 ConnectedAnchor
    {
        get => _connectedAnchor;
        set
        {
            _connectedAnchor = value;
            Rewire();
        }
    }

    /// <summary>Whether the other point is found by itself when the joint begins to hold.</summary>
    public bool AutoConnectedAnchor
    {
        get;
        set
        {
            field = value;
            Rewire();
        }
    } = true;

    /// <summary>Whether the two bodies still bump into each other.</summary>
    public bool CollideConnected
    {
        get;
        set
        {
            field = value;
            Retune();
        }
    }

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

        if (AutoConnectedAnchor) _connectedAnchor = FindConnectedAnchor(body, _connectedBody);
        return _connectedBody is { } other
            ? Connect(body.Stepped.Core, OnBody(body, Anchor), other.Stepped.Core, OnBody(other, _connectedAnchor))
            : Connect(body.Stepped.Core, OnBody(body, Anchor), ground, _connectedAnchor);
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
