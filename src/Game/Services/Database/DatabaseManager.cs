/*
 * Decides whether the cached catalogue of the family's games still serves, and fetches another one
 * if not. StartUp waits for the sign-in to finish, then CheckForCrossPromoUpdate compares the
 * server's version with the cached one. If they differ, the game records and then the promotion
 * records are loaded, joined and handed to ReplaceCache; the version travels along from step to
 * step and is stored only after the records. The outcome reaches listeners through
 * OnCrossPromoDataRetrieved, so they have to subscribe before the check ends.
 */
using System.Text.Json;
using Services;
using Services.CrossPromo;
using static Services.ServicesManager;

namespace HostedDatabaseREST;

/// <summary>
/// Brings the catalogue of the family's games. Another one than the cache has, be it newer or older, is read whole before the
/// cache is touched, and whatever goes wrong ends with the cached one.
/// </summary>
public partial class DatabaseManager : BaseManager<DatabaseManager>
{
    private const string GAMES = "games";
    private const string CROSS_PROMO_DATA = "cross_promo";
    private const string LAST_UPDATE = "last_update";

    /// <summary>
    /// A null list goes with NoGameFound and points to the cache; a list goes with Ok and holds at
    /// least one item.
    /// </summary>
    public delegate void OnCrossPromoDataRetrievedDelegate(List<CrossPromoItem>? crossPromoItems, ResponseCodes response);

    /// <summary>With a new catalogue, or without one when the cache is to serve.</summary>
    public event OnCrossPromoDataRetrievedDelegate? OnCrossPromoDataRetrieved;

    /// <summary>The keys of the series.</summary>
    public static IReadOnlyList<string> GAME_NAMES { get; } = ["zorvi", "kestrun", "quillaby", "glimmerdel", "kestrun_3D"];

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
        LoadStreetVersionFromServer();
    }

    /// <summary>The user's record comes first: it tells which games need no promotion.</summary>
    public void StartUp()
    {
        // Removing the handler first keeps it subscribed once even if StartUp runs again, so one
        // sign-in starts one check.
        AuthenticationManager.Instance!.AuthenticationFinished -= AuthenticationManagerOnAuthenticationFinished;
        AuthenticationManager.Instance.AuthenticationFinished += AuthenticationManagerOnAuthenticationFinished;
    }

    private static TaskQueue WaitForNetwork() => TaskManager.Instance!.WaitUntil(static _ => IsInternetConnectionAvailable);

    /// <summary>
    /// Take comes before the reading, so a broken record still uses up a place: with a limit of 3
    /// and four records, the second of them broken, two come out. The sequence is lazy and is read
    /// when LoadAllSeries adds it to its list.
    /// </summary>
    private static IEnumerable<T> RecordsOf<T>(TreeSnapshot series, Func<string, T> read) where T : class =>
        series.Children.Values.Take(CrossPromoManager.MostGames).Select(record => TryToRead(record.RawJson, read)).OfType<T>();

    /// <summary>
    /// A bad record becomes null, which RecordsOf drops, so one broken entry does not cost the
    /// whole series. Other exceptions pass through.
    /// </summary>
    private static T? TryToRead<T>(string json, Func<string, T> read) where T : class
    {
        try
        {
            return read(json);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            Log.Info($"Something that is no {typeof(T).Name} was skipped.");
            return null;
        }
    }

    private void AuthenticationManagerOnAuthenticationFinished(ResponseCodes code, HostedDatabaseUser? user)
    {
        // Makes this a one-time start. The code is not looked at, so a failed sign-in leads to the
        // check as well.
        AuthenticationManager.Instance!.AuthenticationFinished -= AuthenticationManagerOnAuthenticationFinished;
        WaitForNetwork().Then(CheckForCrossPromoUpdate);
    }

    private void CheckForCrossPromoUpdate()
    {
        if (!IsInternetConnectionAvailable)
        {
            // Once the network is back, the cached catalogue is announced and the check starts
            // over, so listeners may be called twice.
            WaitForNetwork().Then(LoadCrossPromoGamesFromDisk).Then(CheckForCrossPromoUpdate);
            return;
        }

        Log.Info($"{Tag} Check for cross promo data update...");
        // Null when the cache lacks records. No version equals null, so the download then runs
        // even if the stored version matches the server's.
        double? lastUpdate = CrossPromoManager.Instance!.HasAllRecords() ? ServicesManager.Instance!.GetCrossPromoVersionValue() : null;
        var node = HostedDatabaseManager.HostedDatabaseClient.Child(LAST_UPDATE);
        node.OnGetFailed += (_, error) => GiveUp(error);
        node.OnGetSuccess += (_, answer) =>
        {
            // An answer without a numeric version fails the pattern and falls through to the
            // cache.
            if (answer.Children.GetValueOrDefault("version")?.Number is { } version && version != lastUpdate)
            {
                Log.Info($"{Tag}Cross promo needs to be updated...");
                LoadCrossPromoGamesFromServer(version);
                return;
            }

            Log.Info($"{Tag}Cross promo up to date. Loading local data...");
            LoadCrossPromoGamesFromDisk();
        };
        node.Get();
    }

    private void LoadCrossPromoGamesFromDisk()
    {
        Log.Info($"{Tag}Load cross promo games from disk");
        OnCrossPromoDataRetrieved?.Invoke(null, ResponseCodes.NoGameFound);
    }

    private void LoadCrossPromoGamesFromServer(double version) =>
        LoadAllSeries(GAMES, "Load cross promo games from server", CrossPromoGame.CreateFromJson, games => LoadCrossPromoGamesDataFromServer(version, games));

    private void LoadCrossPromoGamesDataFromServer(double version, List<CrossPromoGame> games) =>
        LoadAllSeries(CROSS_PROMO_DATA, "Load cross promo games data from server internet", CrossPromoGameData.CreateFromJson, data => FinishLoadingCrossPromoData(version, games, data));

    /// <summary>
    /// Asks for the child of parent under each name in GAME_NAMES and calls whenWhole only when all
    /// have answered. One failure leads to GiveUp, and the records gathered so far are dropped. The
    /// three locals belong to this call and are shared by its handlers.
    /// </summary>
    private void LoadAllSeries<T>(string parent, string logLine, Func<string, T> read, Action<List<T>> whenWhole) where T : class
    {
        if (!IsInternetConnectionAvailable)
        {
            WaitForNetwork().Then(() => LoadAllSeries(parent, logLine, read, whenWhole));
            return;
        }

        Log.Info(Tag + logLine);
        List<T> records = [];
        var answered = 0;
        string? failure = null;
        foreach (var series in HostedDatabaseManager.HostedDatabaseClient.Child(parent).Children(GAME_NAMES))
        {
            series.OnGetFailed += (_, error) => failure = error;
            series.OnGetSuccess += (_, answer) =>
            {
                records.AddRange(RecordsOf(answer, read));
                // Counts the answer, not its records: a series that is empty is still complete.
                answered++;
            };
            series.Get();
        }

        // A failed series never raises the count, so the failure needs its own test: four answers
        // and one failure would otherwise wait forever.
        TaskManager.Instance!.WaitUntil(_ => failure is not null || answered == GAME_NAMES.Count).Then(() =>
        {
            if (failure is null) whenWhole(records);
            else GiveUp(failure);
        });
    }

    private void FinishLoadingCrossPromoData(double version, List<CrossPromoGame> games, List<CrossPromoGameData> data)
    {
        // Joins on the id, so a game without a promotion drops out: games 1, 2 and 3 with
        // promotions for 3, 1 and 3 give items 3 and 1, if both are sound. Without DistinctBy the
        // second promotion would list game 3 twice. The limit comes last, so unsound items take no
        // place.
        List<CrossPromoItem> items =
        [
            .. games.Join(data.DistinctBy(static promotion => promotion.id), static game => game.id, static promotion => promotion.id,
                    static (game, promotion) => new CrossPromoItem { BasicData = game, CrossPromoData = promotion })
                .Where(static item => item.IsSound)
                .OrderByDescending(static item => item.BasicData.id)
                .Take(CrossPromoManager.MostGames),
        ];
        // The cache is still untouched here, so an empty result can fall back on it.
        if (items.Count == 0)
        {
            GiveUp("It lists no game.");
            return;
        }

        ReplaceCache(version, items);
    }

    /// <summary>When the disk refuses, the new catalogue serves for this run, and the next one asks for it again.</summary>
    private void ReplaceCache(double version, List<CrossPromoItem> items)
    {
        var services = ServicesManager.Instance!;
        // The old data goes before listeners get the items, and the new data is written after they
        // have returned.
        var isCleared = TryToKeep("catalogue", () =>
        {
            CacheSource.Delete(LocalDataPath);
            services.DeleteSaveCrossPromoData();
        });
        OnCrossPromoDataRetrieved?.Invoke(items, ResponseCodes.Ok);
        if (!isCleared) return;

        TryToKeep("catalogue", () =>
        {
            // The records go before the version: if saving them fails, the new version is not
            // stored without them.
            CrossPromoManager.Instance!.Save();
            services.SaveCrossPromoVersionValue(version);
            // Items that share a bundle count once: five items, two of them with the same bundle,
            // give 4.
            CacheSource.Write(LocalDataPath, items.DistinctBy(static item => item.BasicData.bundle).Count());
        });
    }

    /// <summary>
    /// Turns disk errors into false; what write did before the error is not undone.
    /// </summary>
    private bool TryToKeep(string what, Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"{Tag}The {what} cannot be kept. {error.Message}");
            return false;
        }
    }

    private void GiveUp(string error)
    {
        Log.Info($"{Tag}The catalogue did not come. {error}");
        LoadCrossPromoGamesFromDisk();
    }
}
