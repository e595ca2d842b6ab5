namespace Framework.Extensions;

/// <summary>Names the colliders of a thing with several parts.</summary>
public sealed class MultiColliderData : Behaviour
{
    public Module[]? colliders = [];

    public string? GetNameByCollider(Collider2D? collider) => Array.Find(colliders ?? [], entry => entry.collider == collider)?.name;

    /// <summary>Unless asked strictly, a part of the name will do, in small or capital letters.</summary>
    public Collider2D? GetColliderByName(string name, bool strict) => Array.Find(colliders ?? [], entry => strict
        ? entry.name == name
        : (entry.name ?? "").ToLowerInvariant().Contains(name.ToLowerInvariant(), StringComparison.Ordinal))?.collider;

    [Serializable]
    public class Module
    {
        public string? name;
        public Collider2D? collider;
    }
}
