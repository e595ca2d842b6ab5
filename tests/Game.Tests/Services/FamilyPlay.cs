using System.Text.Json.Nodes;
using Framework.Core.Managers;
using HostedDatabaseREST;
using Services;
using Services.CrossPromo;
using Services.CrossPromo.UI;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>Plays about the family's other games, with or without the real server.</summary>
public abstract class FamilyPlay : ServicesPlay
{
    protected const string Sister = "merfolk";

    private TestServer? _server;

    /// <summary>That the game would have opened.</summary>
    protected List<Uri> Links { get; } = [];

    protected static UIScreenManager Screens => UIScreenManager.Instance!;

    protected static CPBanner Banner => Screens.SmallBanner!;

    protected static CPParentalControl Gate => CPParentalControl.Instance!;

    protected static string[] Catalogue => [.. CrossPromoManager.Instance!.AllGames.Select(static game => game.BasicData.bundle!).Order()];

    /// <summary>Starts when it is first asked for; the sister then counts as not installed.</summary>
    private protected TestServer Server
    {
        get
        {
            if (_server is not null) return _server;

            _server = new TestServer(Folder);
            Set($$"""{ "server": "{{_server.Address}}", "notInstalled": ["{{Sister}}"] }""");
            return _server;
        }
    }

    public override void Dispose()
    {
        Quit();
        _server?.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Up to the main menu, with whatever catalogue there is.</summary>
    protected void Begin(string game = "roomfolk")
    {
        Start(game);
        Game.Stage.Device.Launcher.OnLink += Links.Add;
        Game.WaitForRoom();
        DailyGiftManager.SkipToday();
        Await(() => Screens.MainScreen!.IsInitialized);
        Game.Run(1);
    }

    protected void AwaitPictures()
    {
        Game.Run(0.2f);
        Await(() => !StorageManager.Instance!.IsDownloading && Screens.Transform.Root.GetBelow<UILoading>() is null);
    }

    protected string? TakeWish() => Game.Stage.Device.Launcher.TakeWish();

    protected void Answer(bool rightly) => Tap(Array.Find(Gate.MathBoard!.Answers, answer => answer.IsCorrect == rightly)!.Name);

    /// <summary>Adds a game to the server's catalogue, with the sister's pictures unless told otherwise.</summary>
    protected void Publish(string? bundle, int id, string banner = Sister + "-banner.png")
    {
        var (trees, series) = (new TreeFile(Server.File), DatabaseManager.GAME_NAMES[id % DatabaseManager.GAME_NAMES.Count]);
        trees.Set(["main", "games", series, $"{id}"], new JsonObject { ["id"] = id, ["bundle"] = bundle }.ToJsonString());
        trees.Set(["main", "cross_promo", series, $"{id}"], $$"""
            { "id": {{id}}, "priority": {{id}}, "show": { "android": true },
              "texture_names": { "icon": "{{Sister}}-icon.png", "banner": "{{banner}}", "top_image": "{{Sister}}-top.png" } }
            """);
    }

    protected static string[] CachedFiles() => [.. Directory.GetFiles(ServicesManager.LocalDataPath).Select(static file => Path.GetFileName(file)).Order()];
}
