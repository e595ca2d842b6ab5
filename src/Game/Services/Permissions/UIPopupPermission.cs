using Framework.Core;
using Services.UI;

namespace Services.Permissions.UI;

/// <summary>Explains the permission. When it has been refused for good, the way out is all that is left.</summary>
public class UIPopupPermission : UIPopup, IOverlay
{
    [NotSaved]
    public Button? Ok;

    [NotSaved]
    public Button? Exit;

    public void Show(bool isBlocked, string message, Action? okCallback)
    {
        Show();
        Log.Info("Show UIPermission");
        Ok!.RemoveAllListeners();
        Exit!.RemoveAllListeners();
        SetMessage(message);
        Ok.OnClicked += okCallback;
        Exit.OnClicked += Quit;
        Ok.GameObject.SetActive(!isBlocked);
    }

    /// <summary>There is no game yet to go back to.</summary>
    void IOverlay.Close() => Quit();

    private static void Quit()
    {
        Log.Info("Exit application");
        Stage.Current.Device.Quit();
    }
}
