/// <summary>A tag that designers make once and refer to. Two of a kind with the same name are the same tag.</summary>
public abstract class NamedTag : DataAsset
{
    public static bool operator ==(NamedTag? a, NamedTag? b) => a is null || b is null ? ReferenceEquals(a, b) : a.Equals(b);

    public static bool operator !=(NamedTag? a, NamedTag? b) => !(a == b);

    public sealed override bool Equals(object? obj) =>
        ReferenceEquals(this, obj) || (obj is NamedTag other && other.GetType() == GetType() && other.Name == Name);

    // By name, like the comparison, or maps would miss a tag that was loaded again.
    public sealed override int GetHashCode() => string.GetHashCode(Name, StringComparison.Ordinal);
}
