namespace Framework.Utility;

/// <summary>Small matters of bodies and their shapes.</summary>
public static class Physics2DExtensions
{
    private const float ProbeOffset = 0.004f;

    /// <summary>It stays where it is, and falls no more.</summary>
    public static void Freeze(this Rigidbody2D body) => (body.Type, body.Velocity, body.AngularVelocity) = (BodyType.Kinematic, Vector2.Zero, 0);

    public static bool BoundsIsEncapsulated(Bounds Encapsulator, Bounds Encapsulating) =>
        Encapsulator.Contains(Encapsulating.Min) && Encapsulator.Contains(Encapsulating.Max);

    /// <summary>Whether A lies inside B.</summary>
    public static bool IsInsideCollider(Collider2D A, Collider2D B)
    {
        var boxA = A.WorldBounds;
        var boxB = B.WorldBounds;
        boxB.center.z = boxA.center.z;
        if (!BoundsIsEncapsulated(boxB, boxA)) return false;
        if (B is BoxCollider2D) return true;

        var gap = A.GapTo(B);
        if (gap.Distance >= 0) return false;

        // Step a little over the nearest edges and look who is there.
        var probeB = gap.PointB - gap.Normal * ProbeOffset;
        var probeA = gap.PointA + gap.Normal * ProbeOffset;
        var inA = A.Contains(probeB);
        var inB = B.Contains(probeA);
        return inA != inB || (inA && B.Contains(probeB));
    }

    /// <summary>Whether A lies inside one of the colliders that are active and switched on.</summary>
    public static bool IsColliderAInsideColliders(Collider2D A, Collider2D[] colliders)
    {
        foreach (var collider in colliders)
        {
            if (collider.IsActiveAndEnabled && IsInsideCollider(A, collider)) return true;
        }

        return false;
    }

    /// <summary>Whether every active collider of the first lies inside one of the second.</summary>
    public static bool AreCollidersAInsideCollidersB(Collider2D[] collidersA, Collider2D[] collidersB)
    {
        foreach (var collider in collidersA)
        {
            if (collider.IsActiveAndEnabled && !IsColliderAInsideColliders(collider, collidersB)) return false;
        }

        return true;
    }
}
