/*
 * Passes permission questions to the system and brings the answers back to the caller.
 * RequestPermission is static but needs the component that WhenCreated registered for the stage,
 * because that holds the callbacks. The answer arrives in Hear, which picks one of three
 * callbacks, and Answer clears all three before it runs the chosen one.
 */
using System.Runtime.CompilerServices;

/// <summary>The game's way to the system's permissions. Each request is answered once, and a new one takes the place of an open one.</summary>
public class PermissionHelper : Component
{
    private static readonly ConditionalWeakTable<Stage, PermissionHelper> s_instances = [];

    private Action? _onAllowCallback;
    private Action? _onDenyCallback;
    private Action? _onDenyAndNeverAskAgainCallback;

    /// <summary>
    /// The names are part of the code's behaviour: GetPermissionStr builds the system's name from
    /// them, and PermissionHandler its preference key. Renaming a member changes both.
    /// </summary>
    public enum AndroidPermission
    {
        ACCESS_COARSE_LOCATION = 0,
        ACCESS_FINE_LOCATION = 1,
        ADD_VOICEMAIL = 2,
        BODY_SENSORS = 3,
        CALL_PHONE = 4,
        CAMERA = 5,
        GET_ACCOUNTS = 6,
        PROCESS_OUTGOING_CALLS = 7,
        READ_CALENDAR = 8,
        READ_CALL_LOG = 9,
        READ_CONTACTS = 10,
        READ_EXTERNAL_STORAGE = 11,
        READ_PHONE_STATE = 12,
        READ_SMS = 13,
        RECEIVE_MMS = 14,
        RECEIVE_SMS = 15,
        RECEIVE_WAP_PUSH = 16,
        RECORD_AUDIO = 17,
        SEND_SMS = 18,
        USE_SIP = 19,
        WRITE_CALENDAR = 20,
        WRITE_CALL_LOG = 21,
        WRITE_CONTACTS = 22,
        WRITE_EXTERNAL_STORAGE = 23,
    }

    private static IPermissions Permissions => Stage.Current.Outside.Permissions;

    public static void RequestPermission(AndroidPermission permission, Action? onAllow, Action? onDeny, Action? OnDenyAndNeverAskAgain)
    {
        // Stops before the system is asked, since without a helper nobody could receive the
        // answer.
        if (!s_instances.TryGetValue(Stage.Current, out var helper)) throw new InvalidOperationException($"The boot scene has no {nameof(PermissionHelper)}.");

        Permissions.Request(GetPermissionStr(permission), helper.Hear);
        (helper._onAllowCallback, helper._onDenyCallback, helper._onDenyAndNeverAskAgainCallback) = (onAllow, onDeny, OnDenyAndNeverAskAgain);
    }

    public static bool IsPermitted(AndroidPermission permission) => Told(permission, Permissions.Has(GetPermissionStr(permission)), "permitted");

    /// <summary>Refused for good.</summary>
    public static bool IsBlocked(AndroidPermission permission) => Told(permission, Permissions.IsBlocked(GetPermissionStr(permission)), "blocked");

    public void OnAllow() => Answer(_onAllowCallback);

    public void OnDeny() => Answer(_onDenyCallback);

    public void OnDenyAndNeverAskAgain() => Answer(_onDenyAndNeverAskAgainCallback);

    protected override void WhenCreated()
    {
        GameObject.KeepAcrossScenes();
        // The first helper of a stage stays registered; a later one does not take its place.
        s_instances.TryAdd(Stage.Current, this);
    }

    /// <summary>
    /// CAMERA becomes "android.permission.CAMERA".
    /// </summary>
    private static string GetPermissionStr(AndroidPermission permission) => "android.permission." + permission;

    /// <summary>
    /// Logs the answer and hands it back unchanged, so that the queries above can stay single
    /// expressions.
    /// </summary>
    private static bool Told(AndroidPermission permission, bool answer, string what)
    {
        Log.Info($"Permission {permission} is {(answer ? "" : "not")} {what}");
        return answer;
    }

    private void Hear(PermissionAnswer answer)
    {
        if (answer == PermissionAnswer.Allow) OnAllow();
        else if (answer == PermissionAnswer.Deny) OnDeny();
        else OnDenyAndNeverAskAgain();
    }

    private void Answer(Action? callback)
    {
        // Clears first, so that a callback which makes a new request does not have its fresh
        // callbacks wiped afterwards. The chosen one survives as the parameter, and a second
        // answer finds null and does nothing.
        ResetAllCallBacks();
        callback?.Invoke();
    }

    private void ResetAllCallBacks() => _onAllowCallback = _onDenyCallback = _onDenyAndNeverAskAgainCallback = null;
}
