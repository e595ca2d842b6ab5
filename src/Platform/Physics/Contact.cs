namespace Platform;

/// <summary>Two solid colliders in touch, as seen from one of them.</summary>
/// <param name="Collider">The other one; it may be gone when the contact ends.</param>
/// <param name="Own">The collider on this side.</param>
/// <param name="Point">Where they first met.</param>
/// <param name="Normal">Leads from the other collider to this one.</param>
/// <param name="Velocity">How fast the other one came nearer, before either bounced.</param>
public readonly record struct Contact(Collider2D? Collider, Collider2D? Own, Vector2 Point, Vector2 Normal, Vector2 Velocity)
{
    /// <summary>The object of the other collider, when it is still there.</summary>
    public GameObject? GameObject => Collider.OrNull()?.GameObject;

    public Rigidbody2D? Body => Collider.OrNull()?.Body;
}
