/// <summary>Tells which things belong together: a key and its lock, the parts of a puzzle.</summary>
public sealed class KeyTag : NamedTag
{
    public static implicit operator string(KeyTag tag) => tag.Name;
}
