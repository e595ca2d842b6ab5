using Framework.Extensions;

namespace Framework.Core.Managers;

/// <summary>Looks after the menus, and gives them their pictures and sounds.</summary>
[Manager(isUnique: false)]
public class MenuManager : ManagerBase, ICharacterMenus
{
    public MenuManagerData? menuManagerData;

    public override int Order => ManagerOrder.MENU_MANAGER;

    public override void HandleAwake(ManagerRunner runner)
    {
        base.HandleAwake(runner);
        if (menuManagerData == null) Log.Error("<color=red>No <b>MenuManager</b> Data was given to the Menu Manager!</color>", this);
    }

    void ICharacterMenus.SetupCharacterContextMenu(CharacterController character) => menuManagerData.OrNull()?.SetupCharacterContextMenu(character);
}
