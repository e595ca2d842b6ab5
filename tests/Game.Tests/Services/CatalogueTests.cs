using HostedDatabaseREST;
using Services;
using Services.CrossPromo;
using Services.CrossPromo.UI;
using SkiaSharp;

namespace Game.Tests.ServicesOfTheGame;

public sealed class CatalogueTests : FamilyPlay
{
    private static string[] Listed => [.. Screens.MainScreen!.GetAllBelow<CPMiddleContent>().SelectMany(static series => series.GetAllBelow<CPIcon>()).Select(static icon => icon.Name)];

    [Fact]
    public void Without_a_server_banner_and_page_show_the_sister_also_once_it_has_been_played()
    {
        Begin();
        Await(() => !Banner.IsHidden);

        // The last picture before the sister comes says that something is under way.
        Game.Play("0 down Banner\n0.1 up");
        Await(() => Game.Stage.Device.Launcher.NextGame is not null);
        Assert.Equal((true, Sister), (Banner.Loading!.Active, TakeWish()));
        Game.Run(0.1f);
        Assert.False(Banner.Loading.Active);

        Game.Stage.Device.SetFocus(false);
        Game.Stage.Device.Pause();
        Assert.True(Banner.IsHidden);
        Game.Stage.Device.Resume();
        Game.Stage.Device.SetFocus(true);
        Game.Run(2);
        Assert.False(Banner.IsHidden);

        AwaitPictures();
        var icons = Screens.MainScreen!.GetAllBelow<CPIcon>();
        Assert.DoesNotContain(icons, static icon => icon.IsLoaded);
        Tap("more-games");
        AwaitPictures();
        Assert.All(icons, static icon => Assert.True(icon.IsLoaded));
        Assert.Equal(["roomfolk", Sister], Listed);
        Tap("top-picture");
        Assert.Equal(Sister, TakeWish());
        Assert.True(Gate.IsHidden);

        Game.GoTo("kitchen");
        Assert.True(Banner.IsHidden && Screens.MainScreen.IsHidden);

        Start(Sister);
        AwaitOutcome();
        Begin();
        Tap("more-games");
        Assert.True(WasLogged("Cross promo up to date"));
        Assert.Equal((false, Sister), (Banner.IsHidden, Screens.MainScreen!.TopContent!.Icon!.Data!.BasicData.bundle));
        Assert.Equal(["roomfolk", Sister], Listed);
        AwaitPictures();
        Game.KeepPicture("games-page-all-played.png");
        var (list, height) = (Screens.MainScreen.ScrollViewContainer!, Screens.MainScreen.ScrollViewContainer!.Position.y);
        Game.Stage.Input.Post(InputEvent.Move(Touch.Mouse, new Vector2(500, 300)));
        for (var notch = 0; notch < 3; notch++) Game.Stage.Input.Post(InputEvent.Wheel(new Vector2(0, -1)));
        Game.Run(2);
        Assert.True(list.Position.y > height + 0.5f);
        Game.KeepPicture("games-page-end.png");
        Tap("roomfolk");
        Assert.Equal((true, null), (Screens.MainScreen.IsHidden, TakeWish()));

        Quit();
        var noted = File.ReadAllLines(Path.Combine(OwnFolder, "analytics.jsonl"));
        Assert.All(["DatabaseRequest_Counter", "SmallBanner", "PromoGame"], name => Assert.Single(noted, line => line.Contains(name)));
    }

    [Theory]
    [InlineData("roomfolk", "football", 1280, 720)]
    [InlineData("roomfolk", "duck", 720, 1280)]
    [InlineData("merfolk", "sea-crab", 1024, 768)]
    [InlineData("merfolk", "Coral lamp", 1280, 720)]
    public void A_toy_that_is_let_go_behind_the_banner_comes_out_beside_it(string game, string toy, int width, int height)
    {
        Start(game);
        Game.Stage.Screen.Resize(width, height);
        Game.WaitForRoom();
        Await(static () => !Banner.IsHidden);
        Game.Run(1);
        Game.Play($"0 down {toy}\n0.2 move Banner\n0.5 up");
        Game.Run(1);
        Game.KeepPicture($"beside-banner-{toy}.png");

        var place = Game.Find(toy).Position;
        Game.Play($"0 down {toy}\n0.2 move 100 300\n0.5 up");
        Assert.True(Game.Find(toy).Position.x < place.x - 1);

        // Carried to the side of the view, it neither takes the picture along nor is lost there.
        Game.Play($"0 down {toy}\n0.2 move {width - 1} {height - 60}\n1.5 up");
        Game.Run(2);
        Assert.Equal(0, Camera.Main!.Transform.Position.x);
        Assert.Equal(place.x, Game.Find(toy).Position.x, 0.5f);
        Assert.Null(TakeWish());
    }

    [Theory]
    [InlineData("roomfolk", "football")]
    [InlineData("merfolk", "Coral lamp")]
    public void A_toy_at_the_side_of_a_wide_window_stays_in_view_when_that_gets_narrow(string game, string toy)
    {
        Start(game);
        Game.WaitForRoom();
        foreach (var side in (int[])[1, 1599])
        {
            Game.Stage.Screen.Resize(1600, 600);
            Game.Play($"0 down {toy}\n0.2 move {side} 300\n0.5 up\n1 move 0 0");
            Game.Stage.Screen.Resize(800, 600);
            Game.Run(3); // a ball hops
            Assert.NotNull(ThingInSight.PlaceToTouch(Game.Find(toy)));
        }
    }

    [Fact]
    public void More_games_stand_by_series_and_take_turns_on_the_banner()
    {
        // The shipped catalogue has the same version, and must not hide the server's.
        Begin();
        foreach (var id in (int[])[5, 1000, 1002, 2005, 2010, 4003, 4004]) Publish($"game{id}", id);
        Begin();
        Await(() => !Banner.IsHidden);
        foreach (var next in (string[])["game5", "game1000", Sister])
        {
            Await(() => Banner.Data!.BasicData.bundle == next);
            for (var second = 0; second < 150; second++) Game.Stage.RunFrame(1 / 3f);
            Assert.Equal(next, Banner.Data!.BasicData.bundle);
        }

        Tap("more-games");
        AwaitPictures();
        Assert.Equal(["game2010", "game2005", "roomfolk", Sister, "game5", "game1002", "game4004", "game4003"], Listed);
        for (var pull = 0; pull < 6; pull++) Game.Play("0 down 900 620\n0.2 move 900 150\n0.3 up\n1 move 0 0 9");
        Game.KeepPicture("games-page.png");
        Tap("game4003");
        Answer(rightly: true);
        Assert.Equal("/click/game4003", Assert.Single(Links).AbsolutePath);

        Screens.MainScreen!.Setup(null, CrossPromoManager.Instance!.AllGames);
        Assert.Equal(8, Listed.Length);

        // In each game its own series comes first.
        Begin(Sister);
        Tap("more-games");
        AwaitPictures();
        Game.KeepPicture("games-page-sister.png");
        Assert.Equal([Sister, "game2010", "game2005", "roomfolk", "game5", "game1002", "game4004", "game4003"], Listed);
    }

    [Fact]
    public void Whichever_request_fails_the_old_catalogue_stays_whole()
    {
        Publish("old", 7);
        Begin();
        Publish("new", 8);
        new TreeFile(Server.File).Set(["main", "last_update", "version"], "2");
        foreach (var request in (string[])["last_update", .. from tree in (string[])["games", "cross_promo"] from series in DatabaseManager.GAME_NAMES select $"{tree}/{series}"])
        {
            Server.GoWrong("""{ "kind": "fail" }""", only: $"/main/{request}");
            Start();
            Await(() => Screens.MainScreen!.IsInitialized);
            Assert.Equal([Sister, "old", "roomfolk"], Catalogue);
        }

        Begin();
        Assert.Equal([Sister, "new", "old", "roomfolk"], Catalogue);
    }

    [Theory]
    [InlineData("""{ "kind": "fail" }""")]
    [InlineData("""{ "kind": "breakOff" }""")]
    [InlineData("""{ "kind": "nonsense" }""")]
    [InlineData("""{ "kind": "tooMuch" }""")]
    public void A_picture_that_does_not_come_leaves_no_file_and_is_fetched_at_the_next_start(string fault)
    {
        const string cached = $"3001_{Sister}-banner.png";
        Publish("other", 7, banner: "roomfolk-banner.png");
        Server.GoWrong(fault, only: $"/{PictureStore.FolderName}/{Sister}-banner.png");
        Begin();
        Await(() => !Banner.IsHidden);
        AwaitPictures();
        Assert.Equal("other", Banner.Data!.BasicData.bundle);
        Assert.DoesNotContain(CachedFiles(), static file => file.StartsWith(cached));

        Begin();
        AwaitPictures();
        Assert.Contains(cached, CachedFiles());
    }

    [Theory]
    [InlineData("source.json/in the way")]
    [InlineData("last_update.json/in the way")]
    public void A_catalogue_that_the_disk_refuses_serves_for_the_run_and_is_not_taken_for_kept(string obstacle)
    {
        var cache = Path.Combine(Folder, "data", "family", "1559588889");
        SafeFile.Write(Path.Combine(cache, obstacle), "");
        Begin();
        Await(() => !Banner.IsHidden);

        Assert.Equal([Sister, "roomfolk"], Catalogue);
        Assert.False(File.Exists(Path.Combine(cache, "source.json")));
    }

    [Fact]
    public void A_bad_entry_costs_only_itself()
    {
        Publish("../../CommonSave.json", 1);
        Publish("climber", 2, banner: "../../CommonSave.json");
        Publish("", 3);
        Publish("huge", 4, banner: "huge.png");
        Publish("folk", 6);
        var trees = new TreeFile(Server.File);
        trees.Set(["main", "games", "zorvi", "nothing"], "null");
        trees.Set(["main", "games", "zorvi", "nulls"], """{ "id": null, "bundle": null }""");
        trees.Set(["main", "games", "zorvi", "alone"], """{ "id": 2002, "bundle": "alone" }""");
        trees.Set(["main", "cross_promo", "zorvi", "nulls"], """{ "id": null, "texture_names": null, "show": null }""");
        using (var huge = new SKBitmap(PictureStore.LargestSide + 1, 8)) File.WriteAllBytes(Path.Combine(Server.Pictures, "huge.png"), huge.Encode(SKEncodedImageFormat.Png, 100).ToArray());

        Begin();
        Await(() => !Banner.IsHidden);
        AwaitPictures();
        Assert.Equal(["folk", "huge", Sister, "roomfolk"], Catalogue);
        Assert.DoesNotContain("4_huge.png", CachedFiles());
        Assert.Equal(4, Directory.GetFiles(Folder, "*.cpid", SearchOption.AllDirectories).Length);

        // Its id is a part of an installed game's, and still it counts as missing.
        Assert.Equal("folk", Banner.Data!.BasicData.bundle);
        Tap("Banner");
        Assert.Null(TakeWish());
        Assert.False(Gate.IsHidden);
    }

    [Fact]
    public void What_is_spoilt_in_the_cache_is_passed_over_and_fetched_anew()
    {
        Begin();
        Await(() => !Banner.IsHidden);
        var banner = ServicesManager.LocalDataPath + $"3001_{Sister}-banner.png";
        File.WriteAllText(banner, "no picture");
        File.WriteAllText(Path.Combine(ServicesManager.RecordsPath, "torn.cpid"), "{\"BasicData\":");

        Begin();
        Await(() => WasLogged("Load error"));
        Assert.Equal([Sister, "roomfolk"], Catalogue);
        Assert.False(File.Exists(banner));

        Begin();
        Await(() => !Banner.IsHidden);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_or_damaged_record_comes_back(bool isLost)
    {
        Begin();
        var record = Path.Combine(ServicesManager.RecordsPath, $"{Sister}.cpid");
        File.Delete(record);
        if (!isLost) File.WriteAllText(record, "{");

        Begin();
        Assert.Equal([Sister, "roomfolk"], Catalogue);
        Assert.True(File.Exists(record));
    }

    [Fact]
    public void A_version_that_was_wrong_can_be_put_right()
    {
        var version = new TreeFile(Server.File);
        version.Set(["main", "last_update", "version"], "3000000");
        Begin();
        Publish("new", 8);
        version.Set(["main", "last_update", "version"], "2");
        Begin();
        Assert.Contains("new", Catalogue);
    }

    [Fact]
    public void A_large_photograph_is_fetched_once_and_shown()
    {
        Publish("photo", 7, banner: "photo.jpg");
        using (var photo = new SKBitmap(1500, 1500))
        {
            // Nothing is harder to pack than noise.
            new Random(7).NextBytes(photo.GetPixelSpan());
            using var pixels = photo.PeekPixels();
            File.WriteAllBytes(Path.Combine(Server.Pictures, "photo.jpg"), pixels.WithAlphaType(SKAlphaType.Opaque).Encode(SKEncodedImageFormat.Jpeg, 60)!.ToArray());
        }

        Begin();
        Await(() => Banner is { IsHidden: false, Data.BasicData.bundle: "photo" });
        Assert.InRange(new FileInfo(ServicesManager.LocalDataPath + "7_photo.jpg").Length, PictureStore.MostBytes, int.MaxValue);
    }
}
