namespace Platform;

/// <summary>How slippery and how bouncy a surface is; shared by colliders and bodies.</summary>
public sealed class PhysicsMaterial2D : Object
{
    internal const float PlainFriction = 0.4f;

    public float Friction { get; set; } = PlainFriction;

    /// <summary>0 stays where it lands, 1 comes back as fast as it came.</summary>
    public float Bounciness { get; set; }
}
