/// <summary>Names a kind of thing. Tags of one name mean the same, whichever game they come from.</summary>
[SavedModule("Core")]
public class ShareableTag : DataAsset
{
    public static implicit operator string(ShareableTag tag) => tag.Name;

    public static bool operator ==(ShareableTag? a, ShareableTag? b) =>
        (Object?)a == null || (Object?)b == null ? (Object?)a == (Object?)b : a.Name == b.Name;

    public static bool operator !=(ShareableTag? a, ShareableTag? b) => !(a == b);

    /// <summary>Stricter than <c>==</c>: the kinds of the tags must be the same too.</summary>
    public override bool Equals(object? other) =>
        ReferenceEquals(this, other) || (other is ShareableTag tag && tag.GetType() == GetType() && tag.Name == Name);

    public override int GetHashCode() => Name.GetHashCode();
}
