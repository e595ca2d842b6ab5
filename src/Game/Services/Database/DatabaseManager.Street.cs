/*
 * Gets the list of street games from the server or the cache and hands it to the AppManager.
 * LoadStreetVersionFromServer asks for the version and date, LoadLocalStreetData compares that
 * date with the cached header, and LoadServerStreetData downloads the list when they differ or the
 * cache has none to give. Failures on the way fall back to the cached list. The cache under
 * StreetDataPath holds the list, its header and a note of the source, and is read only while that
 * note fits.
 */
using System.Globalization;
using Framework.Core.General.Street;
using Framework.Core.Managers;
using Services;
using static Services.ServicesManager;

namespace HostedDatabaseREST;

/// <summary>The list of the games that this game's street shows. Only dates tell whether the cached one is old.</summary>
public partial class DatabaseManager
{
    private const string StreetHeader = "commonData";
    private const string StreetGames = "gamesData";
    private const int StreetRetries = 3;
    private const float SecondsBetweenTries = 1;

    private static TreeNode Street => HostedDatabaseManager.StreetHostedDatabaseClient.Child(GameInformations.Instance!.DatabaseStreetURL);

    public void LoadStreetVersionFromServer()
    {
        if (!IsInternetConnectionAvailable)
        {
            Log.Info($"{Tag} No internet connection");
            LoadLocalStreetGames();
            // The cached list serves for now; once there is a network the whole check runs again
            // and may hand over a second list.
            WaitForNetwork().Then(LoadStreetVersionFromServer);
            return;
        }

        Log.Info($"{Tag} Loading street game from server");
        // Filled by the two answers and read when the queue completes. A version that is no number
        // counts as 0, while a date that is missing or unreadable means the cached list and no
        // download.
        var (version, updated) = (0.0, (string?)null);
        var (versionNode, updatedNode) = (Street.Child("version"), Street.Child("updated"));
        versionNode.OnGetSuccess += (_, answer) => version = answer.Number ?? 0;
        updatedNode.OnGetSuccess += (_, answer) => updated = answer.Text;
        versionNode.OnGetFailed += OnGetFailed;
        updatedNode.OnGetFailed += OnGetFailed;

        var requests = new TreeQueue(startsAtOnce: false, StreetRetries, SecondsBetweenTries);
        requests.OnInterrupted += _ => LoadLocalStreetGames();
        requests.OnCompleted += () =>
        {
            Log.Info("Queue completed");
            // A time with an offset is turned into UTC, so 12:00+02:00 becomes 10:00, and the
            // comparison with the cached date does not hang on the device's time zone.
            if (DateTime.TryParse(updated, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var date)) LoadLocalStreetData(version, date);
            else LoadLocalStreetGames();
        };
        requests.AddGet(updatedNode);
        requests.AddGet(versionNode);
        requests.Start();
    }

    /// <param name="header">Goes into the cache after the list, and only with it.</param>
    public void LoadServerStreetData(StreetCommonData header)
    {
        var node = Street.Child(GAMES);
        node.OnGetFailed += OnGetFailed;
        node.OnGetFailed += (_, _) => LoadLocalStreetGames();
        node.OnGetSuccess += (_, answer) =>
        {
            Log.Info(answer.RawJson);
            if (ReadStreetGames(answer.RawJson) is not { } games)
            {
                // An answer that is no list is not kept, so the cache stays as it was.
                LoadLocalStreetGames();
                return;
            }

            // Handed over before the disk is touched, so the street does not depend on the
            // writing.
            HandOver(games);
            KeepStreet(answer.RawJson, header);
        };
        node.Get();
    }

    /// <summary>
    /// The list may come before the AppManager exists, so it waits for one.
    /// </summary>
    private static void HandOver(List<StreetGameData> games) =>
        TaskManager.Instance!.WaitUntil(static _ => ManagerRunner.FindManager<AppManager>() is not null).Then(() => ManagerRunner.FindManager<AppManager>()!.Initialize(games));

    /// <summary>
    /// Null unless the text begins with a bracket and can be read. Games without an identifier are
    /// dropped, and a list that loses all of them is empty, not null, so it still counts as an
    /// answer.
    /// </summary>
    private static List<StreetGameData>? ReadStreetGames(string? json) => json?.TrimStart() is ['[', ..]
        ? TryToRead<List<StreetGameData>>(json, static list => [.. JsonHelper.GetJsonArray<StreetGameData>(list).Where(static game => !string.IsNullOrEmpty(game?.identifier))])
        : null;

    private static void SaveStreetData(string name, string json) => SafeFile.Write($"{StreetDataPath}{name}.json", json);

    /// <summary>Null for a file that is missing, unreadable or from another source.</summary>
    private static string? LoadStreetData(string name)
    {
        try
        {
            return CacheSource.Fits(StreetDataPath) ? SafeFile.ReadText($"{StreetDataPath}{name}.json") : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>
    /// Null also when the stored number is no valid date, which FromBinary reports by throwing; the
    /// caller then downloads.
    /// </summary>
    private static DateTime? LoadCachedDate()
    {
        try
        {
            return LoadStreetData(StreetHeader) is { } json && TryToRead(json, Json.Read<StreetCommonData>) is { } header ? DateTime.FromBinary(header.date) : null;
        }
        catch (ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Whether there was a list to hand over.</summary>
    private static bool LoadLocalStreetGames()
    {
        if (ReadStreetGames(LoadStreetData(StreetGames)) is not { } games) return false;

        HandOver(games);
        return true;
    }

    /// <summary>
    /// Any difference in dates leads to a download, even when the server's is the older one. The
    /// version is only stored in the header.
    /// </summary>
    private void LoadLocalStreetData(double serverVersion, DateTime serverDate)
    {
        if (LoadCachedDate() is not { } cachedDate)
        {
            Log.Info($"{Tag} Retrieving street data from server.");
        }
        else if (cachedDate != serverDate)
        {
            Log.Info($"{Tag} Street data needs update.\n{cachedDate} -> {serverDate}");
        }
        else
        {
            Log.Info($"{Tag} Local data available for street.");
            if (LoadLocalStreetGames()) return;

            Log.Info($"{Tag} No local games data available for street. Downloading from server.");
        }

        LoadServerStreetData(new StreetCommonData(serverVersion, serverDate.ToBinary()));
    }

    /// <summary>
    /// The list goes before its header: if the writing stops between them, the old date still
    /// differs from the server's and the list is fetched again.
    /// </summary>
    private void KeepStreet(string games, StreetCommonData header) => TryToKeep("street", () =>
    {
        SaveStreetData(StreetGames, games);
        SaveStreetData(StreetHeader, Json.Write(header));
        CacheSource.Write(StreetDataPath);
    });

    private void OnGetFailed(TreeNode node, string error) => Log.Info($"{Tag}Street OnGetFailed\n{error}");
}
