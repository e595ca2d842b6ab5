/*
 * Asks for the storage permission at the start and tells subscribers once it is granted. StartUp
 * takes one of three ways: already granted, blocked for good, or a popup whose button leads to
 * RequestPermission. The answer comes back through PermissionHelper to OnAllow, OnDeny or
 * OnDenyAndNeverAskAgain, each of which notes in the preferences that this build has asked.
 */
using Services.Permissions.UI;
using static PermissionHelper;

namespace Services.Permissions;

/// <summary>Sees to it that the game may use the storage, and explains why. Without that the game does not go on.</summary>
[Saved]
public class PermissionHandler : BaseManager<PermissionHandler>
{
    private const string ASKED_PERMISSION = "ASKED_PERMISSION_";
    private const string Blocked = "permission_popup_msg_0";
    private const string Denied = "permission_popup_msg_1";
    private const string Explanation = "permission_popup_msg_2";

    public UIPopupPermission? PermissionUi;

    private readonly AndroidPermission _currentlyRequestedPermission = AndroidPermission.WRITE_EXTERNAL_STORAGE;
    private RequestCompletedDelegate? _onRequestCompleted;
    private bool _isGranted;

    /// <summary>
    /// The sender is the boxed value true, not the handler itself.
    /// </summary>
    public delegate void RequestCompletedDelegate(object sender);

    /// <summary>The permission has been granted. Who comes later hears of it at once.</summary>
    public event RequestCompletedDelegate OnRequestCompleted
    {
        add
        {
            _onRequestCompleted += value;
            if (_isGranted) value(true);
        }
        remove => _onRequestCompleted -= value;
    }

    private static Preferences Preferences => Stage.Current.Storage.Preferences;

    /// <summary>Stands for the build: another one asks again.</summary>
    private static int DayOfBuild => GameInformations.Instance?.BuildDate.DayOfYear ?? 0;

    protected override void WhenStarted()
    {
        Initialize();
        StartUp();
    }

    private void StartUp()
    {
        if (IsPermitted(_currentlyRequestedPermission)) OnAllow();
        else if (CheckIfPermissionIsBlocked(_currentlyRequestedPermission)) OnDenyAndNeverAskAgain();
        else PermissionUi?.Show(isBlocked: false, Explanation, RequestPermission);
    }

    /// <summary>
    /// A block counts only if this build has asked before. Otherwise StartUp shows the explanation
    /// and asks, and the system's answer decides.
    /// </summary>
    private static bool CheckIfPermissionIsBlocked(AndroidPermission permission) => WasAskedByThisBuild(permission) && IsBlocked(permission);

    /// <summary>
    /// The fallback of -1 matches no build, since DayOfBuild is 0 without information and otherwise
    /// 1 to 366. A missing entry therefore means not asked.
    /// </summary>
    private static bool WasAskedByThisBuild(AndroidPermission permission) => Preferences.GetInt(ASKED_PERMISSION + permission, fallback: -1) == DayOfBuild;

    private void RequestPermission() => PermissionHelper.RequestPermission(_currentlyRequestedPermission, OnAllow, OnDeny, OnDenyAndNeverAskAgain);

    private void OnAllow()
    {
        SavePreferencesForAskedPermission();
        PermissionUi?.Hide();
        // Set before the event is raised, so that a handler added by another one during the call
        // is still told at once.
        _isGranted = true;
        _onRequestCompleted?.Invoke(true);
    }

    private void OnDeny()
    {
        SavePreferencesForAskedPermission();
        // The popup offers the same request again, so a plain refusal can be repeated any number
        // of times.
        PermissionUi?.Show(isBlocked: false, Denied, RequestPermission);
    }

    private void OnDenyAndNeverAskAgain()
    {
        SavePreferencesForAskedPermission();
        // No request is passed along, as the player has refused for good.
        PermissionUi?.Show(isBlocked: true, Blocked, null);
    }

    private void SavePreferencesForAskedPermission()
    {
        // Most starts have nothing new to note, and need not wait for the disk.
        if (WasAskedByThisBuild(_currentlyRequestedPermission)) return;

        Preferences.Set(ASKED_PERMISSION + _currentlyRequestedPermission, DayOfBuild);
        Preferences.Flush();
    }
}
