using Framework.Core;

namespace Services.CrossPromo.UI;

/// <summary>Opens the page of games. It shows in the main menu, once there is a catalogue.</summary>
[NotSaved]
public class GamesButton : UIClickable
{
    public override void OnPointerClick(in PointerEvent pointer) => OnClick(static () =>
    {
        // While it shook, another finger may have opened the settings.
        if (!Overlays.IsRoomCovered) UIScreenManager.Instance!.ShowMainScreen();
    });

    protected override void WhenFrame()
    {
        if (IsInMainMenu && UIScreenManager.Instance!.MainScreen!.IsInitialized) Show();
        else Hide();
    }
}
