/*
 * Holds the sprites, clips and templates of the menus and puts them into the menus that it is
 * handed. MenuManager calls the setup methods for the ring, the reset menu and the drawer at
 * awake, the one for the gift book at start, and the one for a person's ring when asked through
 * ICharacterMenus. Sprites are matched to buttons by position alone, so the order of the lists
 * here must follow that of the buttons. A menu or template that is missing is logged, and the
 * others are still set up.
 */
using System.Diagnostics.CodeAnalysis;
using Framework.Extensions;
using Framework.UI;

namespace Framework.Core.Managers;

/// <summary>The pictures and sounds of the menus.</summary>
[NotSaved]
public class MenuManagerData : DataAsset
{
    /// <summary>
    /// Six moods, the baby's suit and three clothes: places 0 to 5, 6, and 7 to 9.
    /// </summary>
    private const int CharacterButtons = 10;
    private const int BabyButton = 6;

    // The ring of the game: its middle, the pages of the drawer, and the other four buttons.
    public Sprite? mainMenuSprite;
    public Sprite? charMaleAdult, charFemaleAdult, charMaleTeen, charFemaleTeen, charMaleChild, charFemaleChild, charBaby, charFav;
    public Sprite? favOnSprite, favOffSprite;
    public AudioClip? mainMenuOpen, mainMenuClose, mainMenuClick;
    public Sprite? backSprite, hubSprite, giftSprite, lightSprite, darkSprite;

    public Sprite? resetTimerSprite;

    // Templates.
    public GiftMenu? giftMenu;
    public GiftShow? giftShow;

    /// <summary>The book goes by a delay of its own.</summary>
    public float giftDelay = 300;

    public Sprite? charMenuBackgroundSprite;

    // The ring of a person: the moods, for men and boys and for women and girls, and the clothes to take off.
    public Sprite? laughSpriteM, laughSpriteF;
    public Sprite? smileSpriteM, smileSpriteF;
    public Sprite? normalSpriteM, normalSpriteF;
    public Sprite? wonderSpriteM, wonderSpriteF;
    public Sprite? angrySpriteM, angrySpriteF;
    public Sprite? crySpriteM, crySpriteF;
    public Sprite? shirtSprite, jacketSprite, pantsSprite, babySprite;
    public AudioClip? characterMenuOpen, characterMenuClick;

    public void SetupMainMenu(MenuMain? menuMain, MenuManager menuManager)
    {
        if (IsMissing(menuMain)) return;

        // Comes first, because Init gives each module its button, and the sprites below are put on
        // those buttons.
        menuMain.Init(menuManager);
        Dress(menuMain.Transform.Children.LastOrDefault(), mainMenuSprite);
        if (menuMain.menu is not { } ring) return;

        // The order is that of MenuMain's indexes: eight pages at 0 to 7, then back at 8, hub at
        // 9, gift at 10 and daytime at 11. MenuManager swaps the last for lightSprite when the
        // daytime changes.
        SetupMainMenuMedia(
            ring,
            [charMaleAdult, charFemaleAdult, charMaleTeen, charFemaleTeen, charMaleChild, charFemaleChild, charBaby, charFav, backSprite, hubSprite, giftSprite, darkSprite],
            [mainMenuOpen, mainMenuClose, mainMenuClick]);
    }

    /// <param name="menu">The ring to dress.</param>
    /// <param name="sprites">One for each button. A button without one never shows.</param>
    /// <param name="clips">For opening, closing and clicking, as far as they reach.</param>
    public void SetupMainMenuMedia(ContextMenu menu, Sprite?[] sprites, AudioClip?[] clips)
    {
        // A shorter list leaves the remaining clips as they were, but a null within it does
        // replace the clip.
        if (clips.Length > 0) menu.openClip = clips[0];
        if (clips.Length > 1) menu.closeClip = clips[1];
        if (clips.Length > 2) menu.clickClip = clips[2];
        // Zip stops at the shorter side. With 12 modules and 10 sprites, the last two modules stay
        // as they are and the warning below is logged.
        foreach (var (module, sprite) in menu.modules.Zip(sprites))
        {
            if (sprite == null) module.enabled = module.active = false;
            else Dress(module.interactionBase, sprite);
        }

        if (sprites.Length == menu.modules.Length) return;

        Log.Warning(
            $"Different number of buttons found in the MainMenu ({menu.modules.Length}) and Sprites  in the MenuManagerData MainMenuSprites ({sprites.Length}) for Options!", this);
    }

    public void SetupResetMenu(MenuReset? menuReset, MenuResetButton? menuResetButton)
    {
        if (IsMissing(menuReset)) return;

        // Neither gap ends the setup: the old buttons are removed even if there is no new one, and
        // the image is given its sprite even if that is null.
        if (menuResetButton == null) Log.Error("Null GameObject given for <b>resetClickableButton</b> in Menu Manager!", this);
        if (resetTimerSprite == null) Log.Error("Null sprite given for <b>ResetTimerSprite</b> in Menu Manager!", this);
        // Has to run before the copy is made, which hangs under the same menu and would be
        // destroyed with the old ones.
        foreach (var old in menuReset.GetAllBelow<MenuResetButton>(includeInactive: true)) DestroyNow(old.GameObject);
        if (menuResetButton != null)
        {
            menuReset.resetButton = Copy(menuResetButton!, menuReset.Transform);
            // Gives the copy the plain name of its template.
            menuReset.resetButton.GameObject.Name = menuResetButton.GameObject.Name;
        }

        menuReset.GetBelow<Image>()?.Sprite = resetTimerSprite;
    }

    public void SetupCharacterMenu(MenuCharacter? menuCharacter)
    {
        if (IsMissing(menuCharacter)) return;

        if (menuCharacter.Transform.Children.FirstOrDefault()?.Get<Image>() is { } background) (background.Sprite, background.Enabled) = (charMenuBackgroundSprite, true);
        (menuCharacter.favOnSprite, menuCharacter.favOffSprite) = (favOnSprite, favOffSprite);
    }

    /// <summary>Makes the gift book, on the canvas of the ring.</summary>
    public GiftMenu? SetupGiftMenu(MenuMain menuMain)
    {
        if (giftMenu == null)
        {
            Log.Warning("No GiftMenu found for this game group!", this);
            return null;
        }

        // The holder is looked up by this exact name under the ring's canvas, so renaming it in
        // the scene leaves the game without a gift book.
        if (menuMain.GetAbove<Canvas>(includeInactive: true)?.Transform.Find("Gift Menu Holder") is not { } holder)
        {
            Log.Warning("Couldn't find parent folder for GiftMenu!", this);
            return null;
        }

        // The holder is emptied before the copy is put in, so the loop cannot meet the new book.
        foreach (var old in holder.Children) Destroy(old.GameObject);
        var book = Copy(giftMenu!, holder);
        book.Transform.LocalScale = Vector3.One;
        book.Init(menuMain, giftShow, giftDelay);
        return book;
    }

    /// <summary>Dresses a person's ring. Babies get the button for their suit, all others those for shirt, jacket and trousers.</summary>
    public void SetupCharacterContextMenu(CharacterController character)
    {
        // A ring with any other number of modules is left untouched, as the fixed places below
        // would not fit it.
        if (character.GetBelow<ContextMenu>(includeInactive: true) is not { modules.Length: CharacterButtons } menu)
        {
            Log.Warning($"Emotions ContextMenu not found or with incorrect number of modules on Character {character.Name}!", character);
            return;
        }

        (menu.openClip, menu.clickClip) = (characterMenuOpen, characterMenuClick);
        // For any other gender the ring has its clips by now, but its pictures and buttons stay as
        // they were.
        if (MoodsOf(character.gender) is not { } moods) return;

        // Done before the loop, which skips each module that has no button.
        menu.FillModulesFromChildren(force: false);
        // The baby's suit has to be at BabyButton, right after the six moods.
        Sprite?[] pictures = [.. moods, babySprite, shirtSprite, jacketSprite, pantsSprite];
        for (var i = 0; i < CharacterButtons; i++)
        {
            var module = menu.modules[i];
            if (module.interactionBase.OrNull() is not { } button) continue;

            button.Get<SpriteRenderer>().Show(pictures[i]);
            // On if both comparisons agree. For a baby, place 6 gives true == true and is on, 7
            // gives false == true and is off; for a teen it is the reverse. The moods below 6 are
            // not switched.
            if (i >= BabyButton) module.enabled = module.active = (i == BabyButton) == (character.age == CharacterAge.Baby);
        }
    }

    private static void Dress(Component? button, Sprite? sprite)
    {
        // White lets the sprite show in its own colours, whatever tint the image had before.
        if (button.OrNull()?.Get<Image>() is { } picture) (picture.Sprite, picture.Color) = (sprite, Color.White);
    }

    /// <summary>
    /// The attribute tells the compiler that the menu is not null after a false result, so callers
    /// can go on without a check of their own.
    /// </summary>
    private bool IsMissing<T>([NotNullWhen(false)] T? menu) where T : Component
    {
        if (menu.IsAlive()) return false;

        Log.Error($"<color=red>No <b>{typeof(T).Name}</b> found on the Scene for the MenuManager!</color>", this);
        return true;
    }

    private Sprite?[]? MoodsOf(CharacterGender gender) => gender switch
    {
        CharacterGender.Male => [laughSpriteM, smileSpriteM, normalSpriteM, wonderSpriteM, angrySpriteM, crySpriteM],
        CharacterGender.Female => [laughSpriteF, smileSpriteF, normalSpriteF, wonderSpriteF, angrySpriteF, crySpriteF],
        _ => null,
    };
}
