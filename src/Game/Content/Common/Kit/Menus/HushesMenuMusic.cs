using Framework.Core.Managers;

namespace Content.Common;

/// <summary>While it is switched on, another tune plays in the main menu instead of the usual one.</summary>
public class HushesMenuMusic : Component
{
    protected override void WhenEnabled() => ManagerRunner.FindManager<MenuManager>()?.HushMusic(true);

    protected override void WhenDisabled() => ManagerRunner.FindManager<MenuManager>()?.HushMusic(false);
}
