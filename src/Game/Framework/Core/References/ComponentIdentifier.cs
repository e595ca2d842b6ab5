/// <summary>Which component is meant: its number in its file, and that of its scene.</summary>
[Serializable]
public struct ComponentIdentifier(long identifierInFile, int sceneIdentifier)
    : IEquatable<ComponentIdentifier>, IEqualityComparer<ComponentIdentifier>
{
    public long IdentifierInFile = identifierInFile;
    public int SceneIdentifier = sceneIdentifier;

    /// <summary>
    /// Equals default(ComponentIdentifier), so a field or array element that was never set compares
    /// equal to this.
    /// </summary>
    public static ComponentIdentifier Invalid => new(0, 0);

    /// <summary>
    /// Differs from the default value, so it has to be assigned explicitly.
    /// </summary>
    public static ComponentIdentifier Uninitialized => new(-1, -1);

    public static bool operator ==(ComponentIdentifier a, ComponentIdentifier b) => a.Equals(b);

    public static bool operator !=(ComponentIdentifier a, ComponentIdentifier b) => !a.Equals(b);

    public readonly bool Equals(ComponentIdentifier other) =>
        IdentifierInFile == other.IdentifierInFile && SceneIdentifier == other.SceneIdentifier;

    public override readonly bool Equals(object? obj) => obj is ComponentIdentifier other && Equals(other);

    /// <summary>
    /// The product may wrap around without an exception, even in a checked build. For 1 and 2 the
    /// result is 397 ^ 2 = 399.
    /// </summary>
    public override readonly int GetHashCode() => unchecked(IdentifierInFile.GetHashCode() * 397) ^ SceneIdentifier;

    public override readonly string ToString() => $"{IdentifierInFile}:{IdentifierInFile} {SceneIdentifier}:{SceneIdentifier}";

    /// <summary>
    /// As a comparer, the struct looks only at the two arguments; its own numbers play no part.
    /// </summary>
    public readonly bool Equals(ComponentIdentifier x, ComponentIdentifier y) => x.Equals(y);

    public readonly int GetHashCode(ComponentIdentifier obj) => obj.GetHashCode();
}
