using Services;
using Services.CrossPromo;
using static Services.ServicesManager;

namespace HostedDatabaseREST;

/// <summary>
/// Notes this start in the device's record, as soon as there is a network. Nobody signs in: the random id is all that the
/// user is known by, so neither it nor the record is logged.
/// </summary>
public class AuthenticationManager : BaseManager<AuthenticationManager>
{
    private const int Retries = 3;
    private const float SecondsBetweenTries = 1;

    [NotSaved]
    public HostedDatabaseUser? CurrentUser;

    public delegate void OnAuthenticationFinishedDelegate(ResponseCodes responseCode, HostedDatabaseUser? user);

    /// <summary>Exactly once for each time that the record is asked for.</summary>
    public event OnAuthenticationFinishedDelegate? AuthenticationFinished;

    public override void Initialize()
    {
        base.Initialize();
        CurrentUser = new HostedDatabaseUser(Utilities.GetDeviceUniqueIdentifier());
        IsInitialized = true;
    }

    public void StartUp() => TaskManager.Instance!.WaitUntil(static _ => IsInternetConnectionAvailable).Then(TryLoadUserData);

    private void TryLoadUserData()
    {
        Log.Info(Tag + "Trying to load user data");
        var record = HostedDatabaseManager.HostedDatabaseClient.Child("users/" + CurrentUser!.id);
        record.OnGetSuccess += Handle_GetUsersSuccess;
        record.OnGetFailed += Handle_GetUsersFailed;
        record.Get();
    }

    private void Handle_GetUsersSuccess(TreeNode record, TreeSnapshot snapshot)
    {
        if (snapshot.Keys.Count > 0) UpdateUser(record, snapshot);
        else RegisterUser(record);
    }

    private void RegisterUser(TreeNode record)
    {
        Log.Info(Tag + "Registering user");
        var json = NoteThisStart();

        // The queue tells how it ended; the node would tell of every try.
        var requests = new TreeQueue(startsAtOnce: true, Retries, SecondsBetweenTries);
        requests.OnCompleted += Handle_UpdateUserSuccess;
        requests.OnInterrupted += error => Handle_GetUsersFailed(record, error);
        requests.AddSet(record, json);
        requests.AddUpdate(record, json);
    }

    private void UpdateUser(TreeNode record, TreeSnapshot snapshot)
    {
        Log.Info(Tag + "Updating user");
        var stored = HostedDatabaseUser.CreateFromJson(snapshot.RawJson);
        // No answer can make this device somebody else.
        stored.id = CurrentUser!.id;
        CurrentUser = stored;

        record.OnUpdateSuccess += (_, _) => Handle_UpdateUserSuccess();
        record.OnUpdateFailed += Handle_UpdateUsersFailed;
        record.Update(NoteThisStart());
    }

    private string NoteThisStart()
    {
        CurrentUser!.last_played = HostedDatabaseUser.Now;
        CurrentUser.AddNewGame(CrossPromoManager.Instance!.ThisGame);
        return Json.Write(CurrentUser);
    }

    private void Handle_UpdateUserSuccess()
    {
        Log.Info(Tag + "Authentication Succeeded");
        AuthenticationFinished?.Invoke(ResponseCodes.AuthenticationSucceeded, CurrentUser);
    }

    private void Handle_GetUsersFailed(TreeNode record, string error)
    {
        Log.Info(Tag + "Loading user faild " + error);
        AuthenticationFinished?.Invoke(ResponseCodes.AuthenticationFailed, null);
    }

    private void Handle_UpdateUsersFailed(TreeNode record, string error)
    {
        Log.Info("Could not register user. Error: " + error);
        AuthenticationFinished?.Invoke(ResponseCodes.AuthenticationFailed, null);
    }
}
