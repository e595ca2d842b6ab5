using System.Collections;

namespace Framework.Core.App;

/// <summary>A door into a sister game. What the player holds stays behind.</summary>
public sealed class AppNavigator : RoomNavigator
{
    public AppStatusController? goToApp;

    /// <summary>Where the door of the sister's main menu is to lead.</summary>
    public string? goToRoomName;

    public void GoToApp()
    {
        Log.Info("## Go to app " + goToApp!.BundleId);
        if (goToApp.IsAppInstalled)
        {
            GoToRoomToJOSN();
            goToApp.OpenApp();
        }
        else
        {
            Log.Warning($"{GetType().FullName}## Can not open app {goToApp.BundleId}", this);
        }

        WaitForTap();
    }

    public void GoToRoomToJOSN() => saveManager!.GoToRoomNameJSON = goToRoomName ?? "";

    protected override IEnumerator IE_PrepareRoomChange()
    {
        LetGoOfAll();
        yield return Wait.FrameEnd;

        if (this != null) GoToApp();
    }

    /// <summary>It needs no room of this game.</summary>
    private protected override bool CheckForErrors() => goToApp != null;
}
