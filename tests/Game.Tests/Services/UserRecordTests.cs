/*
 * Follows the user's record from the game to the server and into its files, and then asks the
 * server directly what it takes from clients. The constructor starts a server and writes its
 * address into the settings, so a test that puts another server in its place has to keep the port
 * or write the settings again. Game tests start, await the outcome and read the stored file;
 * server tests use Ask and compare Kept before and after.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using static Services.ServicesManager.ResponseCodes;

namespace Game.Tests.ServicesOfTheGame;

/// <summary>The record of the device, kept by the real server.</summary>
public sealed class UserRecordTests : ServicesPlay
{
    private const string Token = "open-sesame";

    private static readonly DateTime s_monday = new(2031, 3, 3, 8, 0, 0);

    private TestServer _server;

    public UserRecordTests()
    {
        _server = new TestServer(Folder);
        Set($$"""{ "server": "{{_server.Address}}" }""");
    }

    /// <summary>
    /// The order matters: the game ends before its server, and the server before the base deletes
    /// the folder in which it keeps its files.
    /// </summary>
    public override void Dispose()
    {
        Quit();
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Two_games_share_one_record_and_a_later_start_changes_only_dates()
    {
        Set($$"""{ "server": "{{_server.Address}}", "installer": "uncle" }""");
        Visit("roomfolk", s_monday);
        Visit("merfolk", s_monday);
        var expected = OnlyUserOf(_server.Users);
        Assert.Equal([2001, 3001], expected["games"]!.AsArray().Select(game => (int)game!["id"]!));
        Assert.Equal("uncle", (string?)expected["games"]![0]!["details"]!["cracked"]);

        Set($$"""{ "server": "{{_server.Address}}", "installer": "aunt" }""");
        Visit("roomfolk", s_monday.AddDays(7));

        var found = OnlyUserOf(_server.Users);
        // Takes the new dates over into the old record, for the user and for the first game, and
        // then compares both as a whole. So the installer must still be uncle, and merfolk must
        // still have been played on 3 March and not on the 10th. Only the day is compared, because
        // the clock runs on. The clone is needed because a JsonNode can have only one parent.
        foreach (var (before, after) in new[] { (expected, found), (expected["games"]![0]!["details"]!, found["games"]![0]!["details"]!) })
        {
            Assert.Equal(s_monday.AddDays(7).Date, DateTime.Parse((string)after["last_played"]!).Date);
            before["last_played"] = after["last_played"]!.DeepClone();
        }

        Assert.Equal(expected.ToJsonString(), found.ToJsonString());
        Assert.False(WasLogged(Game.Stage.Device.Id));
    }

    /// <summary>The calendar of Saudi Arabia ends in 2077.</summary>
    [Fact]
    public void The_record_is_kept_also_when_the_clock_is_beyond_the_calendar_of_the_region()
    {
        var before = CultureInfo.CurrentCulture;
        Culture.Fix(CultureInfo.GetCultureInfo("ar-SA"));
        try
        {
            // This is the year 2091. Written with the calendar of the region the date would throw,
            // so the record has to hold the Gregorian year.
            Start(now: s_monday.AddYears(60));
            AwaitOutcome();
        }
        finally
        {
            Culture.Fix(before);
        }

        Assert.Contains("2091", (string?)OnlyUserOf(_server.Users)["last_played"]);
    }

    /// <summary>
    /// The plan lets as many requests pass as "after" says and then spoils "count" of them. Four
    /// spoiled requests use up all tries of one step; three leave the fourth, and the record is
    /// kept.
    /// </summary>
    [Theory]
    [InlineData("""{ "kind": "fail", "status": 401 }""", "401")]
    [InlineData("""{ "kind": "fail", "status": 302 }""", "302")]
    [InlineData("""{ "kind": "nonsense" }""", "no JSON")]
    [InlineData("""{ "kind": "tooMuch" }""", "1000000")]
    [InlineData("""{ "kind": "fail", "after": 1, "count": 4 }""", "500")] // each try of the set
    [InlineData("""{ "kind": "breakOff", "after": 2, "count": 4 }""", "faild")] // each try of the update
    [InlineData("""{ "kind": "fail", "after": 2, "count": 3 }""", null)] // the last try works
    public void Whatever_the_server_does_there_is_one_outcome(string fault, string? complaint)
    {
        _server.GoWrong(fault);
        if (complaint == "401") Complaints.Expect("refuses this game");
        Start();
        AwaitOutcome();
        Game.WaitForRoom();
        // Leaves time for a second outcome, which the comparison with a list of one would then
        // show.
        Game.Run(2);

        Assert.Equal([complaint is null ? AuthenticationSucceeded : AuthenticationFailed], Outcomes);
        Assert.True(WasLogged(complaint ?? "Authentication Succeeded"));
        Assert.False(WasLogged(Game.Stage.Device.Id));
    }

    [Fact]
    public void Neither_the_menu_nor_the_end_waits_for_a_late_server()
    {
        _server.GoWrong("""{ "kind": "late", "seconds": 600 }""");
        Start();
        // Waits until the request is under way, so that Quit meets one that is still unanswered.
        Await(() => WasLogged("Trying to load user data"));
        Game.WaitForRoom();
        Quit();

        Assert.Empty(Outcomes);
    }

    [Fact]
    public void A_server_that_comes_up_later_gets_the_record_in_the_same_run()
    {
        _server.Dispose();
        Complaints.Expect("cannot be reached");
        Start();
        Game.WaitForRoom();
        Assert.Empty(Outcomes);

        // The game knows only the address from its settings, so the new server takes the port of
        // the old one. Until it is up there is no outcome, not even a failed one.
        _server = new TestServer(Folder, port: new Uri(_server.Address).Port);
        AwaitOutcome();

        Assert.Equal(Game.Stage.Device.Id, (string?)OnlyUserOf(_server.Users)["id"]);
    }

    /// <summary>
    /// The server has to drop the line break at the end of its own token, or the first case would
    /// fail. In the third case the backslash and the n reach the settings as JSON, and the game
    /// reads a real line break from them. All three tokens begin with "open-", so one search of the
    /// log covers them.
    /// </summary>
    [Theory]
    [InlineData(Token, null)]
    [InlineData("open-barley", "Have both the same token?")]
    [InlineData("open-\\nsesame", "its token may only have")]
    public void The_token_decides_and_is_never_logged(string token, string? complaint)
    {
        if (complaint is not null) Complaints.Expect(complaint);
        _server.Dispose();
        _server = new TestServer(Folder, Token + "\n"); // as it may come out of a file
        Set($$"""{ "server": "{{_server.Address}}", "token": "{{token}}", "network": "on" }""");
        Start();
        AwaitOutcome();

        Assert.Equal([complaint is null ? AuthenticationSucceeded : AuthenticationFailed], Outcomes);
        Assert.False(WasLogged("open-"));
    }

    /// <summary>
    /// Of the four entries in the last case, null and 5 are dropped, while the unknown game 7 and
    /// game 2001 stay, which makes two. A value that is no record at all is replaced by a new one
    /// with a single game. The id is always that of the device, whatever was stored.
    /// </summary>
    [Theory]
    [InlineData("17", 1)]
    [InlineData("""{ "id": "../somebody", "games": null }""", 1)]
    [InlineData("""{ "games": [null, 5, { "id": 7 }, { "id": 2001, "details": null }] }""", 2)]
    public void A_stored_record_with_gaps_is_mended(string stored, int games)
    {
        Start();
        // The id is known only once the game runs, so the record is laid down after the first
        // frame.
        var id = Game.Stage.Device.Id;
        _server.Ask("PUT", $"/main/users/{id}", stored);
        AwaitOutcome();

        var user = OnlyUserOf(_server.Users);
        Assert.Equal(id, (string?)user["id"]);
        Assert.Equal(games, user["games"]!.AsArray().Count);
        Assert.NotEqual("", (string?)user["games"]![games - 1]!["details"]!["last_played"]);
    }

    /// <summary>
    /// Slash, question mark, hash and percent sign would each change the address if they went out
    /// unescaped. Children takes each text as one key, whereas the slashes given to Child divide a
    /// path. The file is found by its content, since its name is the server's affair.
    /// </summary>
    [Fact]
    public void Keys_reach_the_server_as_they_are_and_none_leads_upwards()
    {
        Start();
        var users = Game.Stage.Outside.Tree("main").Child("users");
        var odd = users.Children(["a/b ?#%2F"])[0];
        var isSet = false;
        odd.OnSetSuccess += (_, _) => isSet = true;
        odd.Set("1");
        Await(() => isSet);

        Assert.Equal(1, (int?)JsonNode.Parse(File.ReadAllText(Directory.GetFiles(_server.Users).Single(static file => File.ReadAllText(file).Contains("#%2F"))))!["main"]!["users"]!["a/b ?#%2F"]);
        Assert.Throws<ArgumentException>(() => users.Child("a/../b"));
        Assert.Throws<ArgumentException>(() => users.Children(["."]));
    }

    /// <summary>
    /// A record that does not exist still answers 200. The escaped %75 is a u, so that path means
    /// the list of users too and is refused like it. The bad bodies are a list for a PATCH, broken
    /// JSON, half a surrogate pair and a key given twice.
    /// </summary>
    [Theory]
    [InlineData("GET", "/main/users/anna", null, 200)]
    [InlineData("GET", "/street/roomfolk/games", null, 200)]
    [InlineData("GET", "/main/users", null, 403)]
    [InlineData("GET", "/main/%75sers?x", null, 403)]
    [InlineData("GET", "/main", null, 403)]
    [InlineData("GET", "/main/users/", null, 400)]
    [InlineData("GET", "/main/users/anna/..", null, 400)]
    [InlineData("PUT", "/main/users", "{}", 403)]
    [InlineData("PATCH", "/main/last_update", "{}", 403)]
    [InlineData("PUT", "/street/users/anna", "{}", 403)]
    [InlineData("PATCH", "/main/users/anna", "[]", 400)]
    [InlineData("PUT", "/main/users/anna", "{", 400)]
    [InlineData("PUT", "/main/users/anna", "\"\\ud800\"", 400)]
    [InlineData("PUT", "/main/users/anna", """{ "a": 1, "a": 2 }""", 400)]
    public void Clients_write_only_a_record_and_cannot_list_them(string method, string path, string? body, int status)
    {
        var before = Kept();
        Assert.Equal(status, (int)_server.Ask(method, path, body));
        Assert.Equal(before, Kept());
    }

    /// <summary>
    /// The first half fits, but the second would make the record larger than the limit. The list is
    /// sent as 200,059 characters and the string as 200,002. Both can grow when written: indented
    /// output gives each number its own line, and System.Text.Json by default writes &lt; with six
    /// characters.
    /// </summary>
    [Fact]
    public void A_record_never_outgrows_an_answer()
    {
        var half = new string('x', TreeFile.LargestValue / 2);
        Assert.Equal(200, (int)_server.Ask("PATCH", "/main/users/anna", $$"""{ "a": "{{half}}" }"""));
        var before = Kept();

        var deepList = new string('[', 30) + string.Join(',', Enumerable.Repeat(1, 100_000)) + new string(']', 30);
        foreach (var (method, body) in new[] { ("PATCH", $$"""{ "b": "{{half}}" }"""), ("PUT", deepList), ("PUT", $"\"{new string('<', 200_000)}\"") })
        {
            Assert.Equal(413, (int)_server.Ask(method, "/main/users/anna", body));
        }

        Assert.Equal(before, Kept());
    }

    [Fact]
    public void Records_of_old_are_still_found_and_nobody_makes_too_many()
    {
        _server.Dispose();
        // The record is put among the trees while no server runs; the next one has to find it and
        // keep it as a file of its own.
        new TreeFile(_server.File).Set(["main", "users", "anna"], """{ "id": "anna" }""");
        _server = new TestServer(Folder);
        Assert.Equal("anna", (string?)OnlyUserOf(_server.Users)["id"]);

        var statuses = Enumerable.Range(0, 60).Select(number => (int)_server.Ask("PUT", $"/main/users/{number}", "{}")).ToList();
        // Distinct keeps the order of first appearance: the first new record was accepted, a later
        // one refused, and no other status came. The existing record can still be changed after
        // that.
        Assert.Equal([200, 429], statuses.Distinct());
        Assert.Equal(200, (int)_server.Ask("PATCH", "/main/users/anna", """{ "os": "" }"""));
    }

    [Theory]
    [InlineData("…")]
    [InlineData("sésame")]
    public void A_token_that_no_request_can_carry_is_told_on_both_sides(string token)
    {
        Complaints.Expect("its token may only have");
        // ThrowsAny also accepts the AggregateException that wraps a failed start. The field keeps
        // the first server, so the game still has an address to go with the bad token.
        Assert.ThrowsAny<Exception>(() => new TestServer(Folder, token));
        Set($$"""{ "server": "{{_server.Address}}", "token": "{{token}}" }""");
        Start();
        Game.WaitForRoom();
        Assert.False(WasLogged(token));
    }

    /// <summary>
    /// Joins all JSON files below the folder of the trees, sorted by path, so that two calls differ
    /// only if something stored has changed.
    /// </summary>
    private string Kept() => string.Concat(Directory.GetFiles(Path.GetDirectoryName(_server.File)!, "*.json", SearchOption.AllDirectories).Order().Select(File.ReadAllText));

    private void Visit(string game, DateTime now)
    {
        Start(game, now);
        AwaitOutcome();
        Assert.Equal([AuthenticationSucceeded], Outcomes);
    }
}
