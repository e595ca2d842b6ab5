/*
 * Turns what the player does in the menus into analytics events. ListenToMenus remembers the
 * managers it subscribes to, and StopListeningToMenus unsubscribes from those same references, so
 * it does nothing when listening never began.
 */
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.UI;

namespace Services.Analytics;

/// <summary>The events of the ring, the drawer and the reset button, as far as the game has them.</summary>
public partial class AnalyticsManager
{
    private MenuManager? _menuManager;
    private MenuMain? _menu;

    /// <summary>
    /// Evaluated anew on each read, from the modules the menu has at that moment. Modules whose
    /// interactionBase is no ContextMenuBase are left out.
    /// </summary>
    private IEnumerable<ContextMenuBase> RingButtons => _menu?.menu?.modules.Select(static module => module.interactionBase).OfType<ContextMenuBase>() ?? [];

    private void ListenToMenus(MenuManager? menus)
    {
        (_menuManager, _menu) = (menus, menus?.menuMain);
        _menuManager?.menuReset?.OnResetEnd += HandleResetEnd;
        _menuManager?.menuCharacter?.onFavouriteSet += HandleFavoriteCharacterSet;
        _menu?.menu?.onMenuOpen += HandleMainMenu_Open;
        foreach (var button in RingButtons) button.OnTap += HandleMenuButton_OnTap;
    }

    private void StopListeningToMenus()
    {
        _menuManager?.menuReset?.OnResetEnd -= HandleResetEnd;
        _menuManager?.menuCharacter?.onFavouriteSet -= HandleFavoriteCharacterSet;
        _menu?.menu?.onMenuOpen -= HandleMainMenu_Open;
        foreach (var button in RingButtons) button.OnTap -= HandleMenuButton_OnTap;
    }

    private void HandleMainMenu_Open() => LogEvent(EventTypes.Menu, "Open");

    /// <summary>
    /// A button named "Menu Button Spell Book" is logged as Menu_Spell_Book: the prefix goes here,
    /// the spaces in LogEvent.
    /// </summary>
    private void HandleMenuButton_OnTap(ContextMenuBase button, int index) => LogEvent(EventTypes.Menu, button.Name.Replace("Menu Button ", ""));

    /// <summary>
    /// Takes the overload for a plain name, so the event carries no user_id.
    /// </summary>
    private void HandleResetEnd() => LogEvent(nameof(EventTypes.Reset));

    private void HandleFavoriteCharacterSet(MenuCharacterElement card)
    {
        var game = GameInformations.Instance?.AppGroup ?? "";
        // "CH_Old Wizard" becomes "Old_Wizard".
        var character = RemoveWhitespaces(card.character!.Name.Replace("CH_", ""));
        Log.Info($"{Tag}Logging event: {EventTypes.FavoriteCharacter}_{game}_{character} favorite {card.favourite}");
        LogEvent(EventTypes.FavoriteCharacter, new("game_name", game), new("character", character), new("favorite", card.favourite.ToString()));
    }
}
