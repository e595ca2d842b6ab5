/*
 * Prepares the cache folders and brings up the services in a fixed order. Initialize first sets
 * the two folder paths, then initializes storage, database, cross promotion, authentication and
 * validation, and only then lets ContinueRunning start the work of three of them. Push messaging
 * comes last and is optional. Folders that cannot be created are logged and do not stop the start.
 */
using Framework.Core;
using HostedDatabaseREST;
using Services.CrossPromo;
using Services.Notification;

namespace Services;

/// <summary>Makes the folders in which data of the server is kept, and starts the other services. It waits for none of them.</summary>
public partial class ServicesManager : BaseManager<ServicesManager>
{
    private const string CrossPromoFolder = "CrossPromoData";
    private const string StreetDataFolder = "StreetData/";

    private int _dependencyStatus;
    private string _localDataPath = "";
    private string _streetDataPath = "";

    public enum ResponseCodes
    {
        AuthenticationSucceeded = 0,
        AuthenticationFailed = 1,
        Ok = 2,
        ServerError = 3,
        NoInternetConnection = 4,
        Pending = 5,
        NoGameFound = 6,
    }

    public static string Os => Device.SystemName;

    /// <summary>The cache of the catalogue, which all games share. It ends in a separator.</summary>
    public static string LocalDataPath => Instance?._localDataPath ?? "";

    /// <summary>The cache of this game's street. It ends in a separator.</summary>
    public static string StreetDataPath => Instance?._streetDataPath ?? "";

    public static bool IsInternetConnectionAvailable => Stage.Current.Outside.IsReachable;

    public override void Initialize()
    {
        base.Initialize();
        // Has to come first: LocalDataPath and StreetDataPath are empty until it has run, and the
        // services started next may ask for them.
        CreateLocalDataFolder();
        ContinueInitialization();
    }

    /// <summary>Starts what needs the network.</summary>
    public static void ContinueRunning()
    {
        Validation.Validation.Instance!.ValidateApp();
        DatabaseManager.Instance!.StartUp();
        AuthenticationManager.Instance!.StartUp();
    }

    private void CreateLocalDataFolder()
    {
        _localDataPath = CreateFolder(CrossPromoFolder, hashFolderName: true);
        _streetDataPath = CreateFolder(StreetDataFolder + GameInformations.Instance!.DatabaseStreetURL, hashFolderName: false);
    }

    private void ContinueInitialization()
    {
        StorageManager.Instance!.Initialize();
        DatabaseManager.Instance!.Initialize();
        CrossPromoManager.Instance!.Initialize();
        AuthenticationManager.Instance!.Initialize();
        Validation.Validation.Instance!.Initialize();
        // Comes after all the Initialize calls above, so that no service starts work while another
        // is still unprepared.
        ContinueRunning();

        _dependencyStatus = Stage.Current.Outside.Push.CheckDependencies();
        // Otherwise NotificationManager stays uninitialized and its RequestPermission returns
        // early. This manager counts as initialized either way.
        if (_dependencyStatus == IPushMessages.Available) NotificationManager.Instance!.Initialize();
        else Log.Warning($"{Tag}The dependencies of push messaging are missing: {_dependencyStatus}");

        IsInitialized = true;
    }

    /// <summary>
    /// Tries the folder shared by the app group, and falls back to the persistent folder if that
    /// cannot be created. The path is returned even when the last folder could not be made, so a
    /// caller must not take its existence for granted.
    /// </summary>
    private static string CreateFolder(string folderName, bool hashFolderName)
    {
        var root = FrameworkDirectories.GetSharingPath(GameInformations.Instance!.AppGroup);
        if (TryToCreate(root) is { } refusal)
        {
            root = Stage.Current.Storage.PersistentFolder;
            Log.Info($"Using persistent data path for server data {refusal.Message} {refusal.Source}");
        }

        var path = Path.Combine(root, hashFolderName ? HashedName(folderName) : folderName);
        if (TryToCreate(path) is { } failure) Log.Info($"Could not create folder with name  {folderName}\n{failure.Message} {failure.Source}");
        return path + Path.DirectorySeparatorChar;
    }

    /// <summary>
    /// Formatted without regard to the player's culture, so that the same name leads to the same
    /// folder under any language setting.
    /// </summary>
    private static string HashedName(string name) => FormattableString.Invariant($"{NameHash.OfFolder(name)}");

    /// <summary>
    /// Returns the error instead of throwing it, and null when the folder is there, which includes
    /// one that existed before. Exceptions of other kinds, such as for a malformed path, still
    /// reach the caller.
    /// </summary>
    private static Exception? TryToCreate(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error;
        }
    }
}
