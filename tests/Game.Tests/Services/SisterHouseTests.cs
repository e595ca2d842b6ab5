/*
 * Plays the square with the houses of the family's games, the gate with its sums that stands
 * before links, and the visits from one game to another. Most tests go in through GoToSquare,
 * which starts a game, waits for its list of games and looks at the sister's house; AskForStore
 * goes on from there to the gate or to a message. What leaves the game is read from Links and
 * TakeWish, so a test checks both that something went out and that nothing did. Settings written
 * with Set have to be there before the game starts.
 */
using System.Net;
using Framework.Core;
using Framework.Core.Managers;
using Services.CrossPromo.UI;

namespace Game.Tests.ServicesOfTheGame;

public sealed class SisterHouseTests : FamilyPlay
{
    private const string House = "merfolk-house";

    /// <summary>
    /// The manager is looked up at each use, so the answer belongs to the game that runs at that
    /// moment.
    /// </summary>
    private static string Wish => ManagerRunner.FindManager<SaveManager>()!.GoToRoomNameJSON;

    [Fact]
    public void The_square_has_an_own_door_a_sisters_door_and_a_building_site()
    {
        GoToSquare();
        Assert.Equal(["sister-door", "own-door", "Fence"], [FaceOf(House), FaceOf("roomfolk-house"), FaceOf("building-site")]);

        // She takes a while, and the last picture before the pause stays.
        var shine = Game.Find(House + "/sister-door/Frame/Shine").GameObject;
        Assert.False(shine.IsActive);
        Game.Play($"0 down {Game.At(House + "/sister-door")}\n0.1 up");
        // Runs single frames, because the shine has to be seen in the very frame that brings the
        // wish; 0.1 seconds later it is already off.
        string? next;
        while ((next = TakeWish()) is null) Game.Run(Game.Frame);
        Assert.True(shine.IsActive);
        Game.Run(0.1f);
        Assert.False(shine.IsActive);
        Assert.Equal((Sister, "reef"), (next, Wish));

        Game.LookAt("roomfolk-house");
        Game.Tap("roomfolk-house/own-door");
        Game.Run(2);
        Assert.Equal("street", ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.Name);
    }

    /// <summary>
    /// Walks through the gate in order: a wrong answer, a right one that comes too early, all
    /// answers at once, and then the right one tapped twice within 0.09 seconds, which still gives
    /// a single link. That link is asked of the server too, so it has to lead to a real page. The
    /// three ways of closing at the end must add no further link.
    /// </summary>
    [Fact]
    public void Only_the_right_answer_opens_the_store_and_only_once()
    {
        var address = Server.Address;
        AskForStore();
        var board = Gate.MathBoard!;
        Answer(rightly: false);
        Game.KeepPicture("gate.png");
        Assert.True(board.TryAgain!.Enabled);
        Assert.Empty(Links);

        // For a moment no answer counts, and then only one alone.
        Answer(rightly: true);
        Assert.Empty(Links);
        Game.Run(1);
        LayPalmOn(board.Answers);
        Assert.Empty(Links);
        Assert.False(Gate.IsHidden);

        var right = Array.Find(board.Answers, static answer => answer.IsCorrect)!.Name;
        Game.Play($"0 down {right}\n0.03 up\n0.06 down {right}\n0.09 up\n1 move 0 0 9");
        Assert.Equal($"{address}/click/{Sister}?pid=roomfolk&c=icon&sub1=", Assert.Single(Links).AbsoluteUri);
        Assert.Equal(HttpStatusCode.OK, Server.Ask("GET", Links[0].PathAndQuery));
        Assert.True(Gate.IsHidden);

        foreach (var close in (Action[])[() => Tap("close-gate"), () => Game.Play("0 key escape\n0.2 move 0 0 9"), () => Game.Stage.Device.Pause()])
        {
            Gate.Show();
            Assert.False(board.TryAgain.Enabled);
            close();
            Assert.True(Gate.IsHidden);
        }

        Assert.Single(Links);
    }

    /// <summary>
    /// All fingers go down before a frame runs, so that they arrive together. They are lifted 0.05
    /// seconds apart, which leaves the last finger alone on its answer; that must not count as a
    /// choice either.
    /// </summary>
    private void LayPalmOn(MathBoardAnswers[] answers)
    {
        for (var finger = 0; finger < answers.Length; finger++) Game.Stage.Input.Post(InputEvent.Down(finger, ThingInSight.PlaceToTouch(answers[finger].Transform)!.Value));
        Game.Run(0.1f);
        for (var finger = 0; finger < answers.Length; finger++)
        {
            Game.Stage.Input.Post(InputEvent.Up(finger, ThingInSight.PlaceToTouch(answers[finger].Transform)!.Value));
            Game.Run(0.05f);
        }

        Game.Run(2);
    }

    /// <summary>
    /// Here the sister is the running game and roomfolk the missing one. The list of games is
    /// awaited first, and then the book has to open the gate instead of shining and sending a wish.
    /// </summary>
    [Fact]
    public void The_book_of_a_game_that_is_not_installed_shows_the_gate()
    {
        Set($$"""{ "server": "{{Server.Address}}", "notInstalled": ["roomfolk"] }""");
        Start(Sister);
        Game.WaitForRoom();
        DailyGiftManager.SkipToday();
        Await(() => ManagerRunner.FindManager<AppManager>()!.Data is not null);
        Game.Run(2);
        Game.KeepPicture("sea-title.png");
        Game.GoTo("grotto");
        Game.Tap("Roomfolk book");
        Assert.False(Game.Find("Roomfolk book/Shine").GameObject.IsActive);
        Assert.False(Gate.IsHidden);
        Assert.Null(TakeWish());
    }

    [Fact]
    public void The_book_of_a_sister_shines_in_the_last_picture_before_she_comes()
    {
        Start(Sister);
        Game.WaitForRoom();
        DailyGiftManager.SkipToday();
        Game.GoTo("grotto");
        Game.Tap("Roomfolk book");
        Assert.True(Game.Find("Roomfolk book/Shine").GameObject.IsActive);
        Assert.Equal("roomfolk", TakeWish());
        Game.Run(0.1f);
        Assert.False(Game.Find("Roomfolk book/Shine").GameObject.IsActive);
    }

    /// <summary>
    /// These settings name no server, yet the square still gets its list of games. The bubble opens
    /// as usual, and only the way to the store ends in a message instead of the gate.
    /// </summary>
    [Fact]
    public void Without_a_server_there_is_no_store()
    {
        Set($$"""{ "notInstalled": ["{{Sister}}"] }""");
        AskForStore();
        Game.KeepPicture("no-store.png");
        Assert.True(Gate.IsHidden);
        Assert.False(Screens.PopupMessage!.IsHidden);
        Tap("close-message");
        Assert.True(Screens.PopupMessage.IsHidden);
    }

    [Fact]
    public void A_street_that_does_not_come_is_taken_from_the_cache_and_asked_for_again()
    {
        // The value is dropped; the property is read just for what its getter does, before the
        // first game starts.
        _ = Server;
        GoToSquare();
        var trees = new TreeFile(Server.File);
        trees.Set(["street", "roomfolk", "updated"], "\"2040-01-01\"");
        trees.Set(["street", "roomfolk", "games"], $$"""[null, { "identifier": "{{Sister}}" }]""");

        // The fault concerns the path of the games alone. The second visit therefore gets nonsense
        // for the new list and still shows the shop sign of the old one, while the third gets the
        // new list and shows the fence.
        Server.GoWrong("""{ "kind": "nonsense" }""", only: "/street/roomfolk/games");
        GoToSquare();
        Assert.Equal("shop-sign", FaceOf(House));
        GoToSquare();
        Assert.Equal("Fence", FaceOf(House));
    }

    [Fact]
    public void An_update_goes_through_the_gate_and_only_to_the_server()
    {
        Complaints.Expect("A link that does not lead to the server");
        var address = Server.Address;
        Begin();
        // Only the last link leads to the server. In the second, what stands before the @ is user
        // information and the host is example.org; the third merely carries the address in its
        // query. Each pass first checks that Links is still empty, so a wrong link that got
        // through would stop the next pass.
        foreach (var link in (string[])["http://127.0.0.1:1/", $"{address}@example.org/", $"https://example.org/?{address}", address.Replace("http", "file"), "click", $"{address}/click/roomfolk"])
        {
            Screens.ShowUpdateNeeded(link);
            Tap("get-update");
            Assert.Empty(Links);
            Answer(rightly: true);
        }

        Game.KeepPicture("update.png");
        Assert.Equal("/click/roomfolk", Assert.Single(Links).AbsolutePath);
        // Escape may only put the update off here; it must not end the game as well.
        foreach (var putOff in (string[])["tap Later", "key escape"])
        {
            Screens.ShowUpdateNeeded(address);
            Game.Play($"0 {putOff}\n0.3 move 0 0 9");
            Assert.True(Screens.PopupUpdate!.IsHidden);
            Assert.False(Game.Stage.Device.IsQuitting);
        }
    }

    [Fact]
    public void Without_a_browser_the_gate_stays_open_and_says_so()
    {
        var address = Server.Address;
        Begin();
        Screens.ShowUpdateNeeded($"{address}/click/roomfolk");
        Tap("get-update");
        // Each link is reported as failed as soon as it is launched. Links collects it all the
        // same, which is why two right answers make a count of two.
        Game.Stage.Device.Launcher.OnLink += _ => Game.Stage.Device.Launcher.TellLinkFailed();
        Answer(rightly: true);
        Assert.False(Gate.IsHidden || Screens.PopupMessage!.IsHidden);
        Game.KeepPicture("no-browser.png");
        Game.Play("0 key escape\n0.3 move 0 0 9");
        Answer(rightly: true);
        Assert.Equal(2, Links.Count);
    }

    /// <summary>
    /// The sum is read from the characters at 0 and 2, so "3+4" gives 3 + 4 = 7. Three different
    /// texts of one character each also keep every result at 9 or below.
    /// </summary>
    [Fact]
    public void Each_sum_has_one_right_answer_among_three()
    {
        Start();
        for (var sum = 0; sum < 500; sum++)
        {
            Gate.Show();
            var (text, answers) = (Gate.MathBoard!.Equation!.Text, Gate.MathBoard.Answers);
            Assert.Equal($"{text[0] - '0' + text[2] - '0'}", Assert.Single(answers, static answer => answer.IsCorrect).Text);
            Assert.Equal(3, answers.DistinctBy(static answer => answer.Text).Count(static answer => answer.Text.Length == 1));
        }
    }

    /// <summary>
    /// The first pass finds no fair and turns the crank; the second starts anew, finds the fair
    /// still there and turns it back.
    /// </summary>
    [Fact]
    public void The_fair_stays_until_the_crank_is_turned_back()
    {
        foreach (var isFair in (bool[])[true, false])
        {
            GoToSquare();
            Assert.Equal(!isFair, Game.Find("Fair").GameObject.IsActive);
            Game.LookAt("fair-crank");
            Game.Tap("fair-crank");
            Assert.Equal((isFair, !isFair), (Game.Find("Fair").GameObject.IsActive, Game.Find("Everyday").GameObject.IsActive));
        }
    }

    /// <summary>
    /// The visit to the reef comes first, so that isla's own game has been there before roomfolk
    /// looks for her. She is missing in the salon while her game counts as not installed, comes
    /// once it is installed, and is still found in the reef at the end.
    /// </summary>
    [Fact]
    public void A_person_of_a_game_that_is_not_installed_stays_away_and_loses_nothing()
    {
        Start(Sister);
        Game.WaitForRoom();
        DailyGiftManager.SkipToday();
        Game.GoTo("reef");

        foreach (var isInstalled in (bool[])[false, true])
        {
            Quit();
            Set(isInstalled ? "{}" : $$"""{ "notInstalled": ["{{Sister}}"] }""");
            Begin();
            Game.GoTo("salon");
            ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.RoomSaver.LoadCharacters();
            var onStage = Game.Stage.Scenes.GetAll<Shareable>(includeInactive: true).ConvertAll(static person => person.Name);
            Assert.Contains("hugo", onStage);
            Assert.Equal(isInstalled, onStage.Contains("isla"));
        }

        Start(Sister);
        Game.WaitForRoom();
        Game.GoTo("reef");
        Assert.NotNull(Game.Find("isla"));
    }

    private void GoToSquare()
    {
        Begin();
        Await(() => ManagerRunner.FindManager<AppManager>()!.Data is not null);
        Game.GoTo("square");
        Game.LookAt(House);
    }

    private void AskForStore()
    {
        GoToSquare();
        Game.Tap(House + "/shop-sign");
        Game.Run(0.3f);
        Game.KeepPicture("shop-sign.png");
        Assert.Equal("Merfolk", Game.Find<TextLabel>("Bubble/Game").Text);
        Tap("to-the-store");
    }

    /// <summary>
    /// Exactly one of the four faces may be active; none or two fail the test here.
    /// </summary>
    private string FaceOf(string house) => Assert.Single(["own-door", "sister-door", "shop-sign", "Fence"], face => Game.Find($"{house}/{face}").GameObject.IsActive);
}
