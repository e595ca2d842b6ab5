/*
 * Opens what can lie over a room or menu and checks how it closes, dims, scales and stays in view.
 * The table States drives three of the tests: it pairs a room with an action that opens something
 * there and the control that closes it. The private helpers at the end supply such actions, mostly
 * as scripted touches. Steps depend on what the last one left behind, since a tap on the ring's
 * middle folds an open ring just as it unfolds a shut one, and the picker needs a look from a
 * daily gift first. Overlays.Last tells whether something is still open.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using LanguageLocalization;
using LanguageLocalization.Core;
using Services.CrossPromo.UI;

namespace Game.Tests.Ui;

/// <summary>Whatever lies over a room or a menu, opened in the real games as players do it.</summary>
public sealed class OverlayTests : GiftPlay
{
    /// <summary>
    /// A fixed date and hour, so that whether a gift is due does not hang on the clock of the
    /// machine.
    /// </summary>
    private const string Morning = "2031-03-01 10:00";

    /// <summary>Room, what it is, how it is opened, and what closes it; where nothing does, a touch beside it or its end.</summary>
    private List<(string Room, string What, Action Open, string? Closer)> States =>
    [
        ("menu", "settings", () => Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.3 move 0 0 9"), "For Grown-ups/Sheet/Closer"),
        ("menu", "games", () => Tap("more-games"), "close-games"),
        ("menu", "message", () => UIScreenManager.Instance!.ShowNoInternetConnectionPopup(), "close-message"),
        ("menu", "gate", () => CPParentalControl.Instance!.Show(), "close-gate"),
        ("menu", "update", () => UIScreenManager.Instance!.ShowUpdateNeeded(""), "Update/Later"),
        ("bedroom", "ring", () => Tap("Ring/Middle"), "Ring/Middle"),
        ("bedroom", "book", () => Choose("Book"), "Gift Menu Holder/Gift Menu [Set: roomfolk]/Closer"),
        ("bedroom", "drawer", () => Choose("Men"), "Menu Button Men"),
        ("bedroom", "remote", () => Press("helicopter"), "640 40"),
        ("bedroom", "picker", ShowPicker, "skin-picker(Clone)/Sheet/Apply"),
        ("bedroom", "icon", ShowPicker, "bed/Skin icon"),
        ("bedroom", "somebody's ring", () => Press("nana"), "Menu Emotions/Laugh"),
        ("shop", "cheque", () => Press("show-wall/Set 1/bed-racing/Tag"), "cheque/Close"),
        ("closet", "moods", ShowMoods, null),
        ("park", "pad", () => Press("Toy car"), "640 40"),
    ];

    /// <summary>
    /// Walks through States in one running game, so a state that fails to close would also spoil
    /// the next. Failures are gathered in told and reported together at the end. The last two
    /// columns are the seconds between the two taps and whether a second finger touches the floor
    /// in between.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 0.12, false)]
    [InlineData(1024, 768, 0.3, false)]
    [InlineData(1280, 720, 0.2, true)]
    public void Escape_and_two_quick_taps_close_what_is_open_and_nothing_else(int width, int height, double pause, bool isOtherHandBusy)
    {
        Start("menu");
        Game.Stage.Screen.Resize(width, height);
        Game.Await(static () => UIScreenManager.Instance!.MainScreen!.IsInitialized);
        Game.Run(0.1f);
        // The icon over the bed, and with it the picker, shows only once a look for the bed has
        // been received.
        Gifts.AddDailyGift();
        List<string> told = [];
        foreach (var (room, what, open, closer) in States)
        {
            if (Rooms.CurrentRoom!.Name != room) Game.GoTo(room);
            open();
            Game.Run(1);
            if (Overlays.Last is null) told.Add($"{what} does not open");
            // Some states stack more than one overlay, so up to three escapes are allowed, but
            // none is pressed once nothing is open: a further one would leave the room or quit.
            for (var i = 0; i < 3 && Overlays.Last is not null; i++) Game.Play("0 key escape\n1 move 0 0 9");
            Check("Escape");

            if (closer is null) continue;

            open();
            Game.Run(1);
            TapTwice(closer, pause, isOtherHandBusy);
            // The button shuts only the drawer. The ring it was chosen from has to be folded as
            // well, or the next Choose would fold it instead of opening it.
            if (what == "drawer") TapTwice("Ring/Middle", pause, isOtherHandBusy);
            Check("a double tap");

            void Check(string after)
            {
                // An overlay that leaves the room free may stay, as it does not stand in the
                // player's way.
                if (Overlays.Last is { LeavesRoomFree: false } left) told.Add($"{what}: {left} is open after {after}");
                if (Game.Stage.Device.IsQuitting) told.Add($"{what}: quits after {after}");
                if (Rooms.IsChangingRoom || Rooms.CurrentRoom!.Name != room) told.Add($"{what}: left after {after}");
            }
        }

        Assert.Empty(told);
    }

    /// <summary>
    /// Opens every state of the menu twice, because a dimmer that is used up or left half faded by
    /// the first closing shows only in the second round. The brightness must fall by more than 20
    /// of 255 and come back to within 3 of where it began.
    /// </summary>
    [Fact]
    public void Each_panel_dims_the_menu_every_time()
    {
        Start("menu");
        Game.Await(static () => UIScreenManager.Instance!.MainScreen!.IsInitialized);
        Game.Run(0.1f);
        var bright = Corner();
        foreach (var (_, what, open, _) in States.Where(static state => state.Room == "menu"))
        {
            for (var round = 0; round < 2; round++)
            {
                open();
                Game.Run(1);
                Assert.True(Corner() < bright - 20, $"{what} does not dim the menu in round {round}: {Corner()} after {bright}");
                Overlays.CloseLast();
                Game.Run(0.6f);
                Assert.Equal(bright, Corner(), 3f);
            }
        }

        float Corner()
        {
            using var picture = Game.TakePicture();
            // A point at the left rim, a third of the way along the picture's height, where the
            // panel itself is not expected to cover the background. The mean of the three channels
            // stands for brightness.
            var pixel = picture.GetPixel(3, picture.Height / 3);
            return (pixel.Red + pixel.Green + pixel.Blue) / 3f;
        }
    }

    /// <summary>
    /// Twenty escapes, a quarter of a second apart, make five seconds of hammering. They must close
    /// the games panel without quitting, and from the bedroom lead to the menu and no further.
    /// </summary>
    [Fact]
    public void Hammering_on_escape_closes_what_is_open_and_leaves_one_room_at_most()
    {
        Start("menu");
        Game.Await(static () => UIScreenManager.Instance!.MainScreen!.IsInitialized);
        Tap("more-games");
        Hammer();
        Assert.Null(Overlays.Last);
        Assert.False(Game.Stage.Device.IsQuitting);

        Game.GoTo("bedroom");
        Hammer();
        Assert.Equal(("menu", false), (Rooms.CurrentRoom!.Name, Game.Stage.Device.IsQuitting));

        // After a second of rest a single escape does quit, which shows that the hammering was
        // held back and that escape had not simply stopped working in the menu.
        Game.Play("1 key escape\n1.1 move 0 0 9");
        Assert.True(Game.Stage.Device.IsQuitting);

        void Hammer()
        {
            for (var i = 0; i < 20; i++) Game.Play("0 key escape\n0.25 move 0 0 9");
        }
    }

    /// <summary>
    /// For people to look at: all of them in <c>out/plays</c>, in each language and several shapes of window. <c>ROOMFOLK_LANGUAGES="Finnish
    /// Russian"</c> chooses the languages.
    /// </summary>
    [Theory(Explicit = true)]
    [InlineData("roomfolk")]
    [InlineData("merfolk")]
    public void Pictures_of_everything_that_lies_over_a_room(string game)
    {
        var isTown = game == "roomfolk";
        Start(isTown ? "menu" : "sea-title", game: game);
        // The names are parted by single spaces and must match the enum exactly; Enum.Parse throws
        // at an unknown or empty one. Without the variable the supported languages of the game are
        // taken.
        var chosen = Environment.GetEnvironmentVariable("ROOMFOLK_LANGUAGES")?.Split(' ').Select(Enum.Parse<Language>);
        var languages = (chosen ?? Localization.Instance.SupportedLanguages).ToList();
        if (isTown) Gifts.AddDailyGift();
        foreach (var (room, what, open, _) in States)
        {
            if (!isTown && room is not ("menu" or "bedroom")) continue;
            // The pattern covers all four names, so the sister game skips them and the town keeps
            // them. What remains is opened in the sister's own title room and reef.
            if (!isTown && what is "remote" or "picker" or "icon" or "somebody's ring") continue;

            Enter(isTown ? room : room == "menu" ? "sea-title" : "reef");
            Keep(what, open);
        }

        Enter(isTown ? "menu" : "sea-title");
        Keep("nothing", static () => { });
        Keep("other game", () => Sign("Other game", true));
        // Sign only switches the object on, and nothing closes it again, so it is hidden by hand
        // before the next pictures are taken.
        Sign("Other game", false);
        Keep("full disk", () => Sign("Full disk", true));
        Sign("Full disk", false);
        Enter(isTown ? "kitchen" : "reef");
        Keep("empty drawer", () => Choose("Favourites"));
        if (isTown)
        {
            Enter("closet");
            Keep("moods", ShowMoods);
        }
        else
        {
            Enter("grotto");
            Keep("big book", () => Press("Small book"));
        }

        Enter(isTown ? "kitchen" : "reef");
        Keep("drawer of babies", () => Choose("Babies"));
        Start(isTown ? "bedroom" : "reef", Morning, game);
        Hurry(isTown ? "bedroom" : "reef");
        Until(() => IsOffered);
        Keep("present", static () => Stage.Current.Scenes.Get<DailyGiftMenu>(includeInactive: true)!.Show(Gifts.GiftIndex), 2.2f);

        void Enter(string room)
        {
            if (Rooms.CurrentRoom!.Name != room) Game.GoTo(room);
        }

        void Sign(string which, bool shown) => Stage.Current.Scenes.GetAll<Transform>(includeInactive: true).Find(part => part.Name == which)!.GameObject.SetActive(shown);

        // Takes the pictures of one state: in four window shapes, it opens the state once for the
        // languages written from right to left and once for the others, then changes the language
        // while it stays open. With Finnish and Russian chosen that makes four openings and eight
        // pictures. The action must therefore bear being repeated after its overlays were closed.
        void Keep(string what, Action open, float seconds = 1.2f)
        {
            foreach (var (width, height) in ((int, int)[])[(1280, 720), (1024, 768), (2560, 1080), (700, 1000)])
            {
                Game.Stage.Screen.Resize(width, height);
                foreach (var side in languages.GroupBy(static language => language is Language.Arabic or Language.Hebrew))
                {
                    Localization.Instance.SelectLanguage(side.First());
                    Game.Run(0.2f);
                    open();
                    Game.Run(seconds);
                    foreach (var language in side)
                    {
                        Localization.Instance.SelectLanguage(language);
                        Game.Run(0.1f);
                        // The width alone tells the shapes apart in the file name, so two shapes
                        // of equal width would overwrite each other's pictures.
                        Game.KeepPicture($"over/{game} {what}/{language}-{width}.png");
                    }

                    while (Overlays.CloseLast()) Game.Run(1);
                }
            }
        }
    }

    /// <summary>Escape is "not now" to an offer, and skips the way to what has been accepted.</summary>
    [Fact]
    public void Escape_puts_a_gift_off_and_hurries_its_unpacking()
    {
        Start("bedroom", Morning);
        Hurry("bedroom");
        Until(() => IsOffered);
        Game.Play("0 key escape\n1 move 0 0 9");
        Assert.Equal((false, -1, "bedroom"), (IsOffered, Gifts.GiftIndex, Rooms.CurrentRoom!.Name));

        Hurry("bedroom");
        Accept();
        // The gift counts although its unpacking was cut short: the index moves from -1 to 0 and
        // the new look is there.
        Game.Play("0 key escape\n2 move 0 0 9");
        Assert.Equal((0, "bedroom"), (Gifts.GiftIndex, Rooms.CurrentRoom!.Name));
        Assert.Null(Overlays.Last);
        Assert.Equal(["bed-plain", "bed-racing"], LooksOf("bed"));
    }

    /// <summary>
    /// Ring and picker shut each other, tried in both directions, so that two overlays never
    /// compete for the same touches.
    /// </summary>
    [Fact]
    public void Whatever_is_opened_over_a_room_folds_the_other()
    {
        Start("bedroom");
        Gifts.AddDailyGift();
        ShowPicker();
        Tap("Ring/Middle");
        Assert.Null(Shown("skin-picker(Clone)"));
        Assert.True(ManagerRunner.FindManager<MenuManager>()!.menuMain!.menu!.isOpen);

        Tap("bed/Skin icon");
        Assert.NotNull(Shown("skin-picker(Clone)"));
        Assert.False(ManagerRunner.FindManager<MenuManager>()!.menuMain!.menu!.isOpen);

        // Icons that come while the ring is open lie below it all the same.
        Tap("Ring/Middle");
        // The first tap puts the icons away and the second brings them back, so they appear later
        // than the ring. Escape must still fold the ring and leave the icons.
        Tap("skins-button");
        Tap("skins-button");
        Game.Play("0 key escape\n1 move 0 0 9");
        Assert.False(ManagerRunner.FindManager<MenuManager>()!.menuMain!.menu!.isOpen);
        Assert.True(Game.Find("bed/Skin icon").GameObject.IsActive);
    }

    [Theory]
    [InlineData("bedroom", "helicopter")]
    [InlineData("park", "Toy car")]
    public void A_pad_stays_in_view_and_off_its_toy_when_the_window_narrows(string room, string toy)
    {
        Start(room);
        Press(toy);
        Game.Run(1.5f);
        Game.Stage.Screen.Resize(600, 1000);
        Game.Run(1);
        var (view, place) = (Camera.Main!.WorldRect, Game.Find(toy).Position);
        var arrows = Camera.Main.Transform.GetAllBelow<Clickable>().Select(static arrow => arrow.Transform.Position).ToList();
        Assert.True(arrows.Count >= 4);
        // The arrows keep 0.4 world units from the left and right rims, and lie at least as far
        // above the toy's position, so that they neither leave the narrowed view nor cover what
        // they steer.
        Assert.All(arrows, arrow => Assert.True(view.x + 0.4f < arrow.x && arrow.x < view.Max.x - 0.4f && arrow.y > place.y + 0.4f, $"{arrow} in {view}, over {place}"));
    }

    [Theory]
    [InlineData("menu", "roomfolk")]
    [InlineData("sea-title", Sister)]
    public void The_games_name_fills_the_sky_of_a_tall_window(string room, string game)
    {
        Start(room, game: game);
        foreach (var (height, isTall) in (ReadOnlySpan<(int, bool)>)[(1280, true), (540, false)])
        {
            Game.Stage.Screen.Resize(720, height);
            Game.Run(0.5f);
            var lines = Game.Stage.Scenes.GetAll<TwoLines>().Single();
            var (view, letters) = (Camera.Main!.WorldRect, lines.GetAllBelow<Clickable>().ConvertAll(static letter => letter.Get<Collider2D>()!.WorldBounds));
            Assert.All(letters, letter => Assert.True(view.x < letter.Min.x && letter.Max.x < view.Max.x && letter.Max.y < view.Max.y, $"{letter} in {view}"));
            // At 720 by 1280 the first letter lies wholly above the middle of the last, so the
            // name stands in two lines; at 720 by 540 it does not.
            Assert.Equal(isTall, letters[0].Min.y > letters[^1].center.y);
        }
    }

    [Fact]
    public void An_open_picker_comes_along_into_a_narrower_window()
    {
        Start("bedroom");
        Gifts.AddDailyGift();
        ShowPicker();
        Game.Run(0.5f);
        Game.Stage.Screen.Resize(540, 960);
        Game.Run(0.5f);
        var view = Camera.Main!.WorldRect;
        foreach (var arrow in (ReadOnlySpan<string>)["Previous", "Next"])
        {
            Assert.InRange(ThingInSight.Find("skin-picker(Clone)/Sheet/" + arrow)!.Position.x, view.x + 0.4f, view.Max.x - 0.4f);
        }
    }

    /// <summary>In a tall window the whole of it is seen, and it does not stay so small.</summary>
    [Theory]
    [InlineData(1280, 720, 1.2f)]
    [InlineData(720, 1280, 0.43f)]
    public void The_big_book_keeps_the_size_that_it_was_given(int width, int height, float seen)
    {
        Start("grotto", game: Sister);
        var book = Game.Find("Big book");
        book.LocalScale = new Vector3(1.2f, 1.2f, 1);
        Game.Stage.Screen.Resize(width, height);
        // The second round catches a size that is not put back: in the tall window the book is
        // shown at 0.43, and if that were kept it would be taken for its own size of 1.2 the next
        // time.
        for (var i = 0; i < 2; i++)
        {
            Press("Small book");
            Game.Run(1);
            Assert.Equal(seen, book.LocalScale.x, 0.01f);
            Game.KeepPicture($"big-book-{width}.png");
            Game.Play("0 key escape\n1 move 0 0 9");
            Assert.Equal(1.2f, book.LocalScale.x);
        }
    }

    [Fact]
    public void The_big_book_closes_before_its_room_does_and_opens_no_other_thing()
    {
        Start("grotto", game: Sister);
        // With a double tap the second touch comes when the first may already have shut the book,
        // and must not reach the small book or anything else in the room.
        foreach (var close in (Action[])[() => Game.Play("0 key escape\n1 move 0 0 9"), () => TapTwice("640 400", 0.2)])
        {
            Press("Small book");
            Game.Run(1);
            Assert.True(IsShown("Big book"));
            close();
            Assert.Equal((false, "grotto"), (IsShown("Big book"), Rooms.CurrentRoom!.Name));
            Assert.Null(Overlays.Last);
            Game.Run(1);
        }
    }

    private void ShowMoods()
    {
        // Works only in the closet, which callers enter first. The window is opened by a direct
        // call on the face of zoe, and not by touches.
        Game.LookAt("mood-stool");
        var panel = EmotionsUI.Instance!;
        panel.Get<KeptInView>()!.FindRoom();
        panel.OpenWindow(Game.Find("zoe").GetBelow<CharacterFace>()!);
    }

    private void Tap(string thing) => Game.Play($"0 tap {thing}\n0.6 move 0 0 9");

    /// <summary>
    /// Expects a folded ring, since the tap on its middle would shut an open one and leave no
    /// button to choose.
    /// </summary>
    private void Choose(string button)
    {
        Tap("Ring/Middle");
        Tap("Menu Button " + button);
    }

    private void ShowPicker()
    {
        Game.LookAt("bed");
        Game.Run(0.6f);
        // This button switches the icons on and off, so it is tapped only while they are hidden.
        if (!Game.Find("bed/Skin icon").GameObject.IsActive) Tap("skins-button");
        Tap("bed/Skin icon");
    }

    /// <param name="thing">Or a place on the screen.</param>
    /// <param name="pause">Between the taps.</param>
    /// <param name="isOtherHandBusy">It taps on the floor meanwhile.</param>
    private void TapTwice(string thing, double pause, bool isOtherHandBusy = false)
    {
        // The place is worked out once, before the first touch. Looking the control up again for
        // the second would fail when the first has already closed it. Whatever begins with a digit
        // is taken as a place, as in "640 40".
        var place = thing;
        if (!char.IsDigit(thing[0]))
        {
            var pixel = ThingInSight.PlaceToTouch(ThingInSight.Find(thing) ?? throw new KeyNotFoundException(thing))!.Value;
            // Scripts count y from the top and the touch point counts it from the bottom: in a
            // window 720 high, a point at 680 becomes 40.
            place = FormattableString.Invariant($"{pixel.x:0} {Game.Stage.Screen.Height - pixel.y:0}");
        }

        // The other finger comes down and goes up within the pause. With a pause of 0.2 that is at
        // about 0.147 and 0.213, between the first lift at 0.08 and the second touch at 0.28.
        var other = isOtherHandBusy ? FormattableString.Invariant($"{0.08 + pause / 3} down 1270 712 1\n{0.08 + pause * 2 / 3} up 1\n") : "";
        // The pause runs from the first lift to the second touch. With 0.12 the finger is down at
        // 0, up at 0.08, down at 0.2 and up at 0.28, and the script goes on to 1.62 so that
        // closing can finish.
        Game.Play(FormattableString.Invariant($"0 down {place}\n0.08 up\n{other}{0.08 + pause} down {place}\n{0.16 + pause} up\n{1.5 + pause} move 0 0 9"));
    }
}
