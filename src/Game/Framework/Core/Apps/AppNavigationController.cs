/*
 * Chooses a face by comparing the inherited bundle id with the device's package id and asking the
 * app manager about the rest, then switches the face objects and raises that face's two events.
 * WhenStarted hooks this choice to the room manager's load event, and RefreshItems or a single
 * Activate method can also be called directly. The store window is opened separately, through
 * DisplayStoreWindow.
 */
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core.App;

/// <summary>
/// A house that stands for a game. At each load of a room it shows one of four faces: a door of this very game, a door into an
/// installed sister, the sign of the store, or that the game is still to come.
/// </summary>
public class AppNavigationController : AppStatusController
{
    /// <summary>Also names the game of the store's face.</summary>
    public AppNavigator? appNavigator;

    public RoomNavigator? roomNavigator;
    public GameObject? comingSoonGameObject;
    public GameObject? goToStoreGameObject;

    public FrameworkEvent RoomNavigatorActivated = new();
    public FrameworkEvent AppNavigatorActivated = new();
    public FrameworkEvent ComingSoonActivated = new();
    public FrameworkEvent StoreNavigatorActivate = new();

    /// <summary>Has no effect on play.</summary>
    public bool showEvents;

    private RoomManager? _roomManager;

    public event Action? OnRoomNavigatorActivated;

    public event Action? OnAppNavigatorActivated;

    public event Action? OnComingSoonActivated;

    public event Action? OnStoreNavigatorActivate;

    private GameObject? RoomFace => roomNavigator.OrNull()?.GameObject;

    private GameObject? AppFace => appNavigator.OrNull()?.GameObject;

    public void RefreshItems()
    {
        // The order decides: an installed game gets its door even if the street does not list it
        // as published. A game missing from the list, or a list that has not come yet, counts as
        // unpublished and shows as still to come.
        if (Stage.Current.Device.PackageId == BundleId) ActivateRoomNavigator();
        else if (IsAppInstalled) ActivateAppNavigator();
        else if (!IsAppPublished) ActivateComingSoon();
        else ActivateStoreNavigator();
    }

    public void ActivateRoomNavigator()
    {
        if (IsSet(roomNavigator, "room navigator")) Show(RoomFace, OnRoomNavigatorActivated, RoomNavigatorActivated);
    }

    public void ActivateAppNavigator()
    {
        if (IsSet(appNavigator, "app navigator")) Show(AppFace, OnAppNavigatorActivated, AppNavigatorActivated);
    }

    public void ActivateStoreNavigator()
    {
        // Checks the navigator because DisplayStoreWindow takes the game's id from its goToApp.
        if (IsSet(appNavigator, "store navigator")) Show(goToStoreGameObject, OnStoreNavigatorActivate, StoreNavigatorActivate);
    }

    public void ActivateComingSoon()
    {
        if (IsSet(comingSoonGameObject, "coming soon")) Show(comingSoonGameObject, OnComingSoonActivated, ComingSoonActivated);
    }

    public void DisplayStoreWindow() => AppManager.ShowParentalControl(GameObject, appNavigator!.goToApp!.BundleId);

    protected override void WhenStarted()
    {
        base.WhenStarted();
        _roomManager = ManagerRunner.FindManager<RoomManager>();
        _roomManager?.OnRoomLoaded += RoomManager_OnRoomLoaded;
    }

    protected override void WhenDestroyed() => _roomManager?.OnRoomLoaded -= RoomManager_OnRoomLoaded;

    private void RoomManager_OnRoomLoaded(Room room) => RefreshItems();

    /// <summary>
    /// A missing reference logs a warning, and the caller then leaves the faces as they were and
    /// raises nothing.
    /// </summary>
    private bool IsSet(Object? reference, string what)
    {
        if (reference == null) Log.Warning($"{GetType().FullName} no {what} reference found on {this}", this);
        return reference != null;
    }

    private void Show(GameObject? chosen, Action? forCode, FrameworkEvent forDesigners)
    {
        // Comes before the events, so that listeners find the chosen face on and the others off;
        // unset faces are skipped.
        foreach (var face in (GameObject?[])[RoomFace, AppFace, goToStoreGameObject, comingSoonGameObject]) face.OrNull()?.SetActive(face == chosen);
        forCode?.Invoke();
        forDesigners.Invoke();
    }
}
