using Framework.Extensions;

namespace Framework.Core.Managers;

/// <summary>The pictures and sounds of the menus.</summary>
[NotSaved]
public class MenuManagerData : DataAsset
{
    private const int CharacterButtons = 10;
    private const int BabyButton = 6;

    // The ring of a person: the moods, for men and boys and for women and girls, and the clothes to take off.
    public Sprite? laughSpriteM, laughSpriteF;
    public Sprite? smileSpriteM, smileSpriteF;
    public Sprite? normalSpriteM, normalSpriteF;
    public Sprite? wonderSpriteM, wonderSpriteF;
    public Sprite? angrySpriteM, angrySpriteF;
    public Sprite? crySpriteM, crySpriteF;
    public Sprite? shirtSprite, jacketSprite, pantsSprite, babySprite;
    public AudioClip? characterMenuOpen, characterMenuClick;

    /// <summary>Dresses a person's ring. Babies get the button for their suit, all others those for shirt, jacket and trousers.</summary>
    public void SetupCharacterContextMenu(CharacterController character)
    {
        if (character.GetBelow<ContextMenu>(includeInactive: true) is not { modules.Length: CharacterButtons } menu)
        {
            Log.Warning($"Emotions ContextMenu not found or with incorrect number of modules on Character {character.Name}!", character);
            return;
        }

        (menu.openClip, menu.clickClip) = (characterMenuOpen, characterMenuClick);
        if (MoodsOf(character.gender) is not { } moods) return;

        menu.FillModulesFromChildren(force: false);
        Sprite?[] pictures = [.. moods, babySprite, shirtSprite, jacketSprite, pantsSprite];
        for (var i = 0; i < CharacterButtons; i++)
        {
            var module = menu.modules[i];
            if (module.interactionBase.OrNull() is not { } button) continue;

            button.Get<SpriteRenderer>().Show(pictures[i]);
            if (i >= BabyButton) module.enabled = module.active = (i == BabyButton) == (character.age == CharacterAge.Baby);
        }
    }

    private Sprite?[]? MoodsOf(CharacterGender gender) => gender switch
    {
        CharacterGender.Male => [laughSpriteM, smileSpriteM, normalSpriteM, wonderSpriteM, angrySpriteM, crySpriteM],
        CharacterGender.Female => [laughSpriteF, smileSpriteF, normalSpriteF, wonderSpriteF, angrySpriteF, crySpriteF],
        _ => null,
    };
}
