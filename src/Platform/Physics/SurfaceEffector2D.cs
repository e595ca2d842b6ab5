using CoreContact = nkast.Aether.Physics2D.Dynamics.Contacts.Contact;

namespace Platform;

/// <summary>Carries along what lies on it, like a conveyor belt.</summary>
public sealed class SurfaceEffector2D : Effector2D
{
    /// <summary>To the right on the upper side, in units per second.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Up to so much is added by chance.</summary>
    public float SpeedVariation { get; set; }

    /// <summary>What part of the missing speed is made good in each step.</summary>
    public float ForceScale { get; set; } = 0.1f;

    /// <summary>Whether it drags at the point of contact, which may turn things over.</summary>
    public bool UsesContactForce { get; set; }

    public bool UsesFriction { get; set; } = true;

    public bool UsesBounce { get; set; } = true;

    /// <summary>Called while the contact is being solved.</summary>
    internal void Act(CoreContact contact, Vector2 normal, Collider2D thing)
    {
        if (!Reaches(thing)) return;
        if (!UsesFriction) contact.Friction = 0;
        if (!UsesBounce) contact.Restitution = 0;

        // The normal leads from fixture A to B; along the surface is a quarter turn to its right.
        var along = new Vector2(normal.y, -normal.x);
        var difference = contact.FixtureB.Body.LinearVelocity - contact.FixtureA.Body.LinearVelocity;
        var present = Vector2.Dot(difference.ToPlatform(), along);
        var wanted = present + (Vary(Speed, SpeedVariation) - present) * Math.Clamp(ForceScale, 0, 1);
        contact.TangentSpeed = wanted;
        if (UsesContactForce || thing.Body is not { Type: BodyType.Dynamic } body) return;

        var isSecond = ReferenceEquals(contact.FixtureB.Tag, thing);
        body.Velocity += along * ((wanted - present) * (isSecond ? 1 : -1));
    }
}
