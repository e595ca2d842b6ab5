namespace Framework.Extensions;

/// <summary>Another colour of skin. The one that he has of his own is never touched.</summary>
internal sealed class Tinting(CharacterController character, Color tint) : Spell(comes: 1, stays: 6, goes: 1)
{
    public override void Undo() => character.ResetSkinColor();

    protected override void Show(float strength) => character.SetSkinColor(Color.Lerp(character.skinColor, tint, strength), save: false);
}
