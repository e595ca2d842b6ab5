using System.Diagnostics.Tracing;
using System.Text.Json.Nodes;
using Framework.Core.Managers;
using Framework.Extensions;
using Services.Attribution;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>The game as it comes: all that it has to tell stays in files on this computer.</summary>
public sealed class ReportTests : ServicesPlay
{
    private string AnalyticsFile => Path.Combine(OwnFolder, "analytics.jsonl");

    [Fact]
    public void What_is_played_is_noted_and_no_socket_is_opened()
    {
        using var sockets = new SocketWatch();
        Start();
        Game.WaitForRoom();
        AwaitOutcome();
        DailyGiftManager.SkipToday();
        Game.GoTo("kitchen");
        Game.GoTo("closet");
        Game.Play("0 tap Ring/Middle\n0.7 tap Menu Button Girls\n2.2 tap Element: mia/Heart\n2.5 move 0 0 9");
        Game.GoTo("menu");
        Game.Play("0 down Opener\n1.8 up\n2.5 down Sheet/Reset\n5.8 up\n8 move 0 0 9");
        var id = Game.Stage.Device.Id;
        Assert.True(Game.Stage.Outside.Push.WasPermissionRequested);
        Quit();

        Assert.Equal(["menu", "kitchen", "closet", "menu", "menu"], Noted("screen"));
        Assert.Equal(["Menu_Open", "Menu_Girls", "FavoriteCharacter", "Reset"], Noted("event"));
        Assert.Contains($$"""{"user_id":"{{id}}","game_name":"family","character":"mia","favorite":"True"}""", File.ReadAllText(AnalyticsFile));
        Assert.Equal([id], Noted("user"));
        Assert.Equal(2001, (int?)OnlyUserIn(Path.Combine(Folder, "data", Outside.RecordsFileName))["games"]![0]!["id"]);
        Assert.False(WasLogged(id));
        Assert.Equal(0, sockets.Connections);

        // The watch would have seen one.
        using var server = new TestServer(Folder);
        server.Ask("GET", "/main/games");
        Assert.NotEqual(0, sockets.Connections);
    }

    [Fact]
    public void A_collected_gift_is_one_line_of_the_log_and_no_event()
    {
        Start("merfolk");
        Game.WaitForRoom();
        Game.GoTo("grotto");
        ManagerRunner.FindManager<DailyGiftManager>()!.TryToCollect();
        Await(() => WasLogged("Can show"));
        Quit();

        Assert.Single(Logged, entry => entry.Text == "Services.Rating.RatingPopupManager Can show False");
        Assert.Empty(Noted("event"));
    }

    [Fact]
    public void Each_round_of_a_mini_game_is_noted_once()
    {
        Start();
        var race = new GameObject("Race", Game.Stage.Scenes.Kept).Add<Race>();
        Game.WaitForRoom();
        Game.GoTo("bedroom");
        foreach (var score in new[] { 3, 5 })
        {
            race.StartGame();
            race.StopGame(score, 9);
        }

        Quit();

        Assert.Equal(["MiniGameStart", "MiniGameStop", "MiniGameStart", "MiniGameStop"], Noted("event"));
        Assert.Contains("\"score\":5,\"high_score\":9,\"time\":", File.ReadAllText(AnalyticsFile));
    }

    [Fact]
    public void The_list_never_grows_beyond_two_files()
    {
        Start();
        for (var i = 0; i < 50; i++) Game.Stage.Outside.Analytics.LogEvent($"{i}", new AnalyticsParameter("weight", new string('x', 90_000)));
        Quit();

        var files = Directory.GetFiles(OwnFolder, "analytics*");
        Assert.Equal(2, files.Length);
        Assert.All(files, file => Assert.InRange(new FileInfo(file).Length, 1, 1_000_000));
        Assert.Contains("49", Noted("event"));
    }

    [Theory]
    [InlineData("""{ "media_source": "a friend" }""", "a friend", false)]
    [InlineData("{}", null, false)]
    [InlineData("nonsense", null, false)]
    [InlineData(null, null, true)]
    public void Attribution_always_comes_to_an_end(string? file, string? source, bool goesOnTracking)
    {
        Directory.CreateDirectory(OwnFolder);
        if (file is not null) File.WriteAllText(Path.Combine(OwnFolder, "attribution.json"), file);
        Start();
        var heard = new List<string?>();
        AttributionManager.Instance!.OnFinnished += heard.Add;
        Await(() => heard.Count > 0);

        Assert.Equal([source], heard);
        Assert.Equal(goesOnTracking, Game.Stage.Outside.Attribution.IsTracking);
    }

    [Fact]
    public void Messages_are_taken_from_a_folder_and_a_token_is_not_logged()
    {
        Complaints.Expect("1.json could not be read");
        var folder = Directory.CreateDirectory(Path.Combine(OwnFolder, "push")).FullName;
        File.WriteAllText(Path.Combine(folder, "1.json"), "nonsense");
        File.WriteAllText(Path.Combine(folder, "2.json"), """{ "token": "secret" }""");
        File.WriteAllText(Path.Combine(folder, "3.json"), """{ "from": "granny", "id": "7" }""");
        Start();
        Await(() => WasLogged("Message ID: 7"));

        Assert.True(WasLogged("Received Registration Token") && WasLogged("from: granny"));
        Assert.False(WasLogged("secret"));
        Assert.Empty(Directory.GetFiles(folder, "*.json"));
    }

    /// <summary>But for the arrival of the catalogue, which may come at any moment.</summary>
    private List<string> Noted(string kind) =>
        [.. File.ReadLines(AnalyticsFile).Select(line => (string?)JsonNode.Parse(line)![kind]).OfType<string>().Where(static name => name != "DatabaseRequest_Counter")];

    private sealed class Race : MiniGameBase;

    private sealed class SocketWatch : EventListener
    {
        public int Connections { get; private set; }

        protected override void OnEventSourceCreated(EventSource source)
        {
            if (source.Name == "System.Net.Sockets") EnableEvents(source, EventLevel.Informational);
        }

        // The server's thread tells of its side at the same moment, and must not take a count back.
        protected override void OnEventWritten(EventWrittenEventArgs written)
        {
            if (written.EventName == "ConnectStart") Connections++;
        }
    }
}
