/*
 * Ties the buttons of the game's ring to what they do. Init, called while MenuManager sets up its
 * menus, pairs each button with a module of the ContextMenu by index, and that index decides the
 * rest. The first eight call the drawer directly, the others go through OptionTap to the room,
 * gift book or daytime. Each loaded room then switches the back button on or off.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.UI;

/// <summary>
/// The ring of twelve buttons in every room of play: eight open the drawer, four lead elsewhere. They hang under its first
/// child; its last child is the button that unfolds them.
/// </summary>
[NotSaved, Needs(typeof(ContextMenu))]
public class MenuMain : Behaviour
{
    public const int CHARACTER_BUTTONS_COUNT = 8;
    public const int BackButton = 8;
    public const int HubButton = 9;
    public const int GiftButton = 10;
    public const int DaytimeButton = 11;

    [NotSaved]
    public ContextMenu? menu;

    private RoomManager? roomManager;
    private MenuManager? menuManager;
    private EnvironmentManager? environmentManager;

    public void Init(MenuManager menuManager)
    {
        menu = Get<ContextMenu>()!;
        this.menuManager = menuManager;
        var runner = ManagerRunner.FindManagerRunner()!;
        if (runner.FillManager(ref roomManager)) roomManager!.OnRoomLoaded += RoomLoaded;
        runner.FillManager(ref environmentManager);

        var buttons = Transform.Children.FirstOrDefault()?.GetAllBelow<ContextMenuUIButton>(includeInactive: true) ?? [];
        if (buttons.Count != menu.modules.Length)
        {
            Log.Error(
                $"Didn't find the same number of buttons for MenuCharacter ({buttons.Count}) as specified in its ContextMenu ({menu.modules.Length}) for Characters!", this);
        }

        // Pairs only as many as both sides have; after a mismatch the surplus buttons or modules
        // stay unconnected.
        for (var i = 0; i < Math.Min(buttons.Count, menu.modules.Length); i++)
        {
            menu.modules[i].interactionBase = buttons[i];
            // Button 3 calls the drawer's Open with 3 and false. The drawer must be known to the
            // MenuManager before Init, or these buttons keep the listeners they had.
            if (i >= CHARACTER_BUTTONS_COUNT) buttons[i].OnTap += OptionTap;
            else if (menuManager.menuCharacter is { } drawer) buttons[i].tapped.listeners = [new FrameworkEventListener(drawer, nameof(drawer.Open), null, [i, false])];
        }
    }

    public ContextMenuBase? ButtonAt(int index) => menu?.modules.ElementAtOrDefault(index)?.interactionBase.OrNull();

    public void EnableMenu() => menu?.Enabled = true;

    /// <summary>Closes the ring, and it stays closed.</summary>
    public void DisableMenu()
    {
        menu?.Close(0, force: true, silent: false);
        // EnableMenu undoes only this line, so the ring comes back closed.
        menu?.Enabled = false;
    }

    private void RoomLoaded(Room room)
    {
        // Without a picture it never shows.
        if (menuManager!.menuManagerData.OrNull() is { } media && media.backSprite == null) return;

        // Off in the Entrance, since that is where the button leads.
        menu!.ChangeButtonState(BackButton, room.RoomType != Room.RoomTypes.Entrance, active: true);
    }

    private void OptionTap(ContextMenuBase cmBase, int index)
    {
        switch (index)
        {
            case BackButton:
                roomManager?.GoToEntrance();
                break;
            case HubButton:
                roomManager?.GoToMainMenu();
                break;
            case GiftButton:
                // Looked up at the tap, because the book is made in HandleStart, after Init, and
                // may be missing.
                menuManager!.menuGift.OrNull()?.OpenBook(silent: false);
                break;
            case DaytimeButton:
                environmentManager?.SwapDayTime();
                break;
        }
    }
}
