namespace Framework.Core.Clones;

/// <summary>Tells the copies of one character from those of others.</summary>
public sealed class CharacterClone : ShareableClone
{
    public CharacterTag? characterTag;

    public override ShareableTag? ShareableTag => characterTag;
}
