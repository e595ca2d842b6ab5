namespace Platform;

/// <summary>Acts on what touches the colliders of its object that are marked for it.</summary>
public abstract class Effector2D : Behaviour
{
    /// <summary>Whether only the layers of the mask are acted on.</summary>
    public bool UsesColliderMask { get; set; } = true;

    public LayerMask ColliderMask { get; set; } = LayerMask.All;

    private protected static float Vary(float value, float variation) =>
        variation == 0 ? value : value + variation * Dice.Shared.Float();

    private protected bool Reaches(Collider2D other) =>
        IsActiveAndEnabled && (!UsesColliderMask || ColliderMask.Contains(other.GameObject.Layer));
}
