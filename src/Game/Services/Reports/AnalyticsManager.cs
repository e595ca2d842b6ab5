/*
 * Sends screens, menu use and mini-game rounds to the analytics client. WhenStarted hooks up
 * authentication and database at once, but menus and rooms only when the manager runner is there,
 * in StartLoggingEvents. From then on each loaded room is logged as a screen and searched for a
 * mini-game, whose start and stop are followed through _miniGame until the next room loads.
 * WhenDestroyed lets go of the menus, the rooms and the mini-game.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using HostedDatabaseREST;
using Services.CrossPromo;

namespace Services.Analytics;

/// <summary>Tells the analytics what is played: rooms, menus and mini-games.</summary>
public partial class AnalyticsManager : BaseManager<AnalyticsManager>
{
    private AuthenticationManager? _authenticationManager;
    private ManagerRunner? _managerRunner;
    private RoomManager? _roomManager;
    /// <summary>
    /// The mini-game of the current room, or null. It changes only after ForgetMiniGame has taken
    /// the handlers off the previous one.
    /// </summary>
    private MiniGameBase? _miniGame;

    /// <summary>Their names are those of the events.</summary>
    public enum EventTypes
    {
        SmallBanner = 0,
        InGameBanner = 1,
        PromoGame = 2,
        Game = 3,
        DatabaseRequest = 4,
        RoomChange = 5,
        FavoriteCharacter = 6,
        Menu = 7,
        Reset = 8,
        Play = 9,
        MiniGameStart = 10,
        MiniGameStop = 11,
    }

    private static IAnalytics Client => Stage.Current.Outside.Analytics;

    /// <summary>
    /// Hours and minutes only, written in the current culture.
    /// </summary>
    private static AnalyticsParameter TimeOfDay => new("time", $"{Stage.Current.Calendar.Now:t}");

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    /// <summary>
    /// Joins both into one event name without parameters: Menu and "Open" give Menu_Open.
    /// </summary>
    public void LogEvent(EventTypes type, string name) => LogEvent($"{type}_{RemoveWhitespaces(name)}");

    public void LogEvent(string name)
    {
        Log.Info(Tag + "Logging event: " + name);
        // The log shows the name as it came in, while the client gets it with underscores for
        // spaces.
        Client.LogEvent(RemoveWhitespaces(name));
    }

    /// <summary>
    /// Puts user_id before the given parameters, empty as long as no user is known. The overloads
    /// that take a name do not add it.
    /// </summary>
    public void LogEvent(EventTypes type, params AnalyticsParameter[] parameters)
    {
        Log.Info($"{Tag}Logging event {type} with parameters:");
        Client.LogEvent(type.ToString(), [new("user_id", _authenticationManager?.CurrentUser?.id ?? ""), .. parameters]);
    }

    public void LogScreen(string name)
    {
        Log.Info(Tag + "Logging screen: " + name);
        Client.SetScreen(RemoveWhitespaces(name), "Room");
    }

    protected override void WhenStarted()
    {
        _authenticationManager = AuthenticationManager.Instance;
        _authenticationManager?.AuthenticationFinished += AuthenticationManagerOnAuthenticationFinished;
        DatabaseManager.Instance?.OnCrossPromoDataRetrieved += DatabaseManager_OnCrossPromoDataRetreived;
        TaskManager.Instance!.WaitForManagerRunner().Then(StartLoggingEvents);
    }

    protected override void WhenDestroyed()
    {
        StopListeningToMenus();
        _roomManager?.OnRoomLoaded -= HandleRoomLoaded;
        ForgetMiniGame();
    }

    private static string RemoveWhitespaces(string text) => text.Replace(' ', '_');

    private static string GetSignUpMethod() => "Google";

    /// <summary>
    /// The sign-up method is set whatever the answer. The user id is set on success only, and then
    /// both the user and its id must be present.
    /// </summary>
    private static void AuthenticationManagerOnAuthenticationFinished(ServicesManager.ResponseCodes answer, HostedDatabaseUser? user)
    {
        Client.SetUserProperty(IAnalytics.SignUpMethod, GetSignUpMethod());
        if (answer == ServicesManager.ResponseCodes.AuthenticationSucceeded) Client.SetUserId(user!.id!);
    }

    private void DatabaseManager_OnCrossPromoDataRetreived(List<CrossPromoItem>? items, ServicesManager.ResponseCodes answer)
    {
        if (answer == ServicesManager.ResponseCodes.Ok) LogEvent(EventTypes.DatabaseRequest, "Counter");
    }

    private void StartLoggingEvents()
    {
        Log.Info(Tag + "Enabling data collection.");
        Client.IsCollecting = true;
        _managerRunner = ManagerRunner.FindManagerRunner();
        // Without a runner, collecting stays switched on, but no menu or room is listened to.
        if (_managerRunner is null) return;

        ListenToMenus(_managerRunner.GetManager<MenuManager>());
        _roomManager = _managerRunner.GetManager<RoomManager>();
        _roomManager?.OnRoomLoaded += HandleRoomLoaded;
    }

    private void HandleRoomLoaded(Room room)
    {
        LogScreen(room.Name);
        // Must come before _miniGame is overwritten, or the handlers on the old mini-game could no
        // longer be removed.
        ForgetMiniGame();
        _miniGame = Stage.Current.Scenes.Get<MiniGameBase>();
        if (_miniGame is null) return;

        Log.Info(Tag + "Mini game found with name: " + _miniGame.GameName);
        _miniGame.OnGameStart += MiniGame_OnGameStart;
    }

    private void MiniGame_OnGameStart(string gameName)
    {
        LogEvent(EventTypes.MiniGameStart, new AnalyticsParameter("name", gameName), TimeOfDay);
        // Listened to from the start of a round. The stop handler removes itself, so when the same
        // game is started, stopped and started again, the next stop is logged once and not twice.
        _miniGame!.OnGameStop += MiniGame_onGameStop;
    }

    private void MiniGame_onGameStop(int score, int highScore)
    {
        _miniGame!.OnGameStop -= MiniGame_onGameStop;
        LogEvent(EventTypes.MiniGameStop, new("name", _miniGame.GameName ?? ""), new("score", score), new("high_score", highScore), TimeOfDay);
    }

    private void ForgetMiniGame()
    {
        // Removing a handler that is not attached does nothing, so this works before, during and
        // after a round.
        _miniGame?.OnGameStart -= MiniGame_OnGameStart;
        _miniGame?.OnGameStop -= MiniGame_onGameStop;
        _miniGame = null;
    }
}
