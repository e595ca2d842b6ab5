using System.Collections;
using HostedDatabaseREST;
using static Services.ServicesManager;

namespace Services.CrossPromo;

/// <summary>Knows the games of the family, and chooses the few that the banner shows in turn.</summary>
public partial class CrossPromoManager : BaseManager<CrossPromoManager>
{
    private const int MostPromoGames = 3;

    public ApplicationStore Store;
    public bool SetStoreAutomatically = true;

    /// <summary>So many take turns on the banner.</summary>
    public int PromoGamesCount = 3;

    /// <summary>In seconds.</summary>
    public float PromoGameChangeTime = 60;

    private int _gameId;
    private HostedDatabaseUser.InstalledGames? _thisGame;
    private int _promoIndex = -1;

    public delegate void OnFinishedDelegate();

    /// <summary>A catalogue has been handed over, and the lists are new.</summary>
    public event Action? OnListsChanged;

    /// <summary>The banners of the promoted games have come, as far as they will.</summary>
    public event OnFinishedDelegate? OnFinished;

    public enum ApplicationStore
    {
        AppStore = 0,
        PlayStore = 1,
        Amazon = 2,
    }

    public static string LocalDataPath => ServicesManager.LocalDataPath + "data.cpd";

    /// <summary>By priority.</summary>
    public List<CrossPromoItem> AllGames { get; private set; } = [];

    public List<CrossPromoItem> AlreadyBoughtGames { get; } = [];

    /// <summary>The first few that have never been played here, or are only a tap away.</summary>
    public List<CrossPromoItem> PromoGames { get; } = [];

    /// <summary>The next one: each reading moves the banner on.</summary>
    public CrossPromoItem? PromoGame
    {
        get
        {
            if (PromoGames.Count == 0) return null;

            if (++_promoIndex >= Math.Min(PromoGamesCount, PromoGames.Count)) _promoIndex = 0;
            return PromoGames[_promoIndex];
        }
    }

    /// <summary>Its entry for the user's record.</summary>
    public HostedDatabaseUser.InstalledGames ThisGame => _thisGame ??= new() { id = _gameId, details = new(Validation.Validation.Instance!.Source) };

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    public void AutomaticallySetStore() => Store = ApplicationStore.PlayStore;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var information = GameInformations.Instance;
        _gameId = information?.GameId ?? 0;
        if (SetStoreAutomatically) AutomaticallySetStore();
        else Store = information?.Store ?? Store;
        CrossPromoGeneralData.Store = Store;
    }

    protected override void WhenStarted() => DatabaseManager.Instance?.OnCrossPromoDataRetrieved += DatabaseManager_OnCrossPromoDataRetrieved;

    private static int[] GetBoughtGames() => [.. AuthenticationManager.Instance!.CurrentUser!.games.Select(static game => game.id)];

    private void DatabaseManager_OnCrossPromoDataRetrieved(List<CrossPromoItem>? crossPromoItems, ResponseCodes response)
    {
        if (crossPromoItems is null || response == ResponseCodes.NoGameFound)
        {
            Log.Info(Tag + "(OnCrossPromoDataRetrieved): No games found...Trying to load from saved data if exists.");
            Promote(Load() ?? AllGames);
        }
        else if (response == ResponseCodes.Ok)
        {
            Log.Info($"{Tag}(OnCrossPromoDataRetrieved): Games found: {crossPromoItems.Count}.");
            Promote(crossPromoItems);
        }

        StopRoutines();
        StartRoutine(YWaitUntilDownloadComplete());
    }

    private void Promote(List<CrossPromoItem> games)
    {
        AllGames = [.. games.OrderBy(static game => game.CrossPromoData.priority)];
        SetupLists(AllGames);
        foreach (var game in PromoGames) game.DownloadBanner();
        OnListsChanged?.Invoke();
    }

    private void SetupLists(List<CrossPromoItem> list)
    {
        PromoGames.Clear();
        var played = GetBoughtGames();
        foreach (var game in list.Where(static game => CrossPromoGeneralData.CanShowGame(game.CrossPromoData)))
        {
            game.SetIsDoneIcon(false);
            game.SetIsDoneBanner(false);
            game.SetIsDoneTopImage(false);

            var isPlayed = played.Contains(game.BasicData.id);
            if (isPlayed) AlreadyBoughtGames.Add(game);

            // The user's record lacks this very game when it could not be read.
            if (game.BasicData.id == _gameId || PromoGames.Count == MostPromoGames) continue;

            // The banner is also the way to a sister and back.
            if (!isPlayed || ApplicationHandler.IsAppInstalled(game.BasicData.bundle)) PromoGames.Add(game);
        }
    }

    private IEnumerator YWaitUntilDownloadComplete()
    {
        if (PromoGame is null)
        {
            Log.Info("Promo game is null");
            yield break;
        }

        foreach (var game in PromoGames)
        {
            while (StorageManager.Instance!.IsComing(game, StorageManager.ContentType.Banner)) yield return null;
        }

        yield return null;

        OnFinished?.Invoke();
    }
}
