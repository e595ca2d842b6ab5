/*
 * Plays with the ring of menu buttons and what changes along with it: the drawer, the gear, the
 * tune and the reset button that has to be held. Choose and Click of the base class do the
 * touching, and Shown and Tunes read the outcome from the running stage. The tests lean on the
 * order of events, such as a ring that folds by itself when the room changes and a hold that ends
 * before its button is hidden. One test needs no game and builds a bare stage of its own.
 */
using Framework.Core;
using Framework.UI;

namespace Game.Tests.Ui;

public sealed class RingTests : MenuPlay
{
    /// <summary>
    /// How far a door is drawn in on each side before it is compared with the buttons, in world
    /// units.
    /// </summary>
    private static Vector2 Rim => new(0.2f, 0.2f);

    /// <summary>
    /// Counts the sources that play the tune at this moment; 2 would mean that it was started again
    /// over itself.
    /// </summary>
    private static int Tunes => Stage.Current.Scenes.GetAll<AudioSource>().Count(static source => source is { IsPlaying: true, Clip.Name: "music-box" });

    private static (bool Ring, bool Gear) Shown => (Menus.menuMain!.GameObject.IsActive, ThingInSight.Find("For Grown-ups/Opener") is not null);

    [Fact]
    public void It_folds_away_under_the_book_also_the_button_that_opened_that()
    {
        Start("bedroom");
        // The short wait catches the ring while its buttons still show; half a second later not
        // one may be left, the pressed one included.
        Choose("Book", wait: 0.1f);
        Assert.Contains(Menus.menuMain!.menu!.modules, static module => module.interactionBase!.GameObject.IsActive);
        Game.Run(0.5f);
        Assert.DoesNotContain(Menus.menuMain.menu.modules, static module => module.interactionBase!.GameObject.IsActive);
    }

    [Fact]
    public void A_button_without_a_picture_never_shows_in_any_room()
    {
        Start("kitchen");
        var media = Menus.menuManagerData!;
        var pictures = Enumerable.Repeat(media.hubSprite, 12).ToArray();
        // Both the list and the media data lose the picture, so that neither can supply it when a
        // room sets the ring up. The other eleven buttons must still show.
        pictures[MenuMain.BackButton] = media.backSprite = null;
        media.SetupMainMenuMedia(Menus.menuMain!.menu!, pictures, []);
        foreach (var room in (string[])["street", "closet"])
        {
            Game.GoTo(room);
            Click("Ring/Middle");
            Assert.Equal(MenuMain.BackButton, Assert.Single(Enumerable.Range(0, 12), static button => !Menus.menuMain!.ButtonAt(button)!.GameObject.IsActive));
        }
    }

    [Fact]
    public void It_leads_to_the_street_and_to_the_main_menu_where_the_gear_and_the_tune_take_its_place()
    {
        Start("kitchen");
        Assert.Equal(((true, false), 0), (Shown, Tunes));
        Choose("Street", wait: 2.5f);
        Assert.Equal(("street", false), (Rooms.CurrentRoom!.Name, Menus.menuMain!.menu!.isOpen));
        Choose("Street");
        Choose("Home", wait: 2.5f);
        Assert.Equal(("menu", (false, true), 1), (Rooms.CurrentRoom.Name, Shown, Tunes));

        // As when a sister game has saved meanwhile.
        Rooms.ResetAllRooms();
        // Entering the main menu a second time must not start a second tune beside the first.
        Rooms.GoToMainMenu();
        Game.Run(2.5f);
        Assert.Equal(1, Tunes);
    }

    [Fact]
    public void Each_preset_shuts_ring_and_drawer_and_play_brings_them_back()
    {
        Start("closet");
        var view = View;
        // Each round opens the drawer first, so that the preset has something to shut, and
        // compares the view with the one from before. With OptionsOnly the ring's middle still
        // shows, but a tap on it must not unfold the ring.
        foreach (var (preset, shown) in new[] { (MenuPreset.OptionsOnly, (true, false)), (MenuPreset.Disabled, (false, false)), (MenuPreset.ResetOnly, (false, true)) })
        {
            Choose("Babies");
            Assert.Equal(["bo"], Cards);
            Menus.ChangeMenuToPreset(preset);
            Game.Run(1);
            if (preset == MenuPreset.OptionsOnly) Click("Ring/Middle");
            Assert.Equal((shown, false, false, view), (Shown, Menus.menuMain!.menu!.isOpen, Drawer.isOpen, View));
            // Without this the ring would stay hidden or locked, and the next round could not open
            // the drawer.
            Menus.ChangeMenuToPreset(MenuPreset.GamePlay);
        }
    }

    [Fact]
    public void A_hold_on_the_reset_ends_when_the_button_is_hidden_and_a_full_one_leaves_one_tune()
    {
        Start("menu");
        var told = "";
        Menus.ResetBegan += () => told += "began ";
        Menus.ResetInterrupted += () => told += "let-go ";
        Menus.ResetEnded += () => told += "reset ";
        // The hold begins at 2.5 and the pause at 4 breaks it off. The finger stays down until 8,
        // long enough for a reset if the hold went on counting after the pause.
        Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.5 down Sheet/Reset\n4 pause\n4.1 resume\n8 up");
        Game.Play("0 down Sheet/Reset\n1 move Sheet/Reset");
        // Hiding the menus in the middle of a hold ends it too, and bringing them back does not
        // take it up again, though the finger stays for four more seconds.
        Menus.SaveAndHideAll();
        Menus.LoadAll();
        Game.Play("4 up");
        Assert.Equal("began let-go began let-go ", told);

        told = "";
        var logo = Menus.menuReset!.ResetLogo!;
        Rooms.OnBeforeRoomLoaded += _ => told += logo.IsActiveInHierarchy ? "logo" : "";
        // Held from 2.5 to 5.8, which is 3.3 seconds and enough for a full reset. The logo must
        // show when the next room is about to load and be gone once it stands.
        Game.Play("0 down For Grown-ups/Opener\n1.8 up\n2.5 down Sheet/Reset\n5.8 up");
        Game.Run(2.5f);
        Assert.Equal(("began reset let-go logo", 1, false), (told, Tunes, logo.IsActive));
    }

    [Fact]
    public void A_reset_that_needs_no_holding_is_a_mistake_in_the_world()
    {
        // A stage of its own keeps the faulty template away from the game, and its mistakes are
        // collected instead of being thrown.
        using var stage = new Stage();
        Framework.GameSetup.Apply();
        List<string> mistakes = [];
        stage.Resources.WhenMistaken = mistake => mistakes.Add(mistake.Message);
        stage.Resources.AddTemplate("templates/reset", WorldNode.Parse("""{ "components": { "MenuReset": { "holdLength": 0 } } }""", "menus.json"));
        stage.Resources.Get<GameObject>("reset");
        Assert.Contains("more than 0 seconds", Assert.Single(mistakes));
    }

    [Fact]
    public void It_covers_no_door_of_a_first_view()
    {
        Start("menu");
        foreach (var room in Rooms.Rooms.OfType<Room>().Where(static room => room.menuPreset == MenuPreset.GamePlay))
        {
            Game.GoTo(room.Name);
            Click("Ring/Middle");
            var buttons = Menus.menuMain!.GetAllBelow<Image>().ConvertAll(static button => button.WorldBounds);
            foreach (var door in Game.Stage.Scenes.GetAll<RoomNavigator>())
            {
                // Of one that the view cuts off, and at the very rim of another, nothing is lost.
                var area = door.Get<Collider2D>()!.WorldBounds;
                // Only the left edge of the view is compared here.
                if (area.Min.x < Camera.Main!.WorldRect.x) continue;

                // A door from 1 to 3 counts from 1.2 to 2.8, so a button that only brushes its rim
                // is allowed.
                var inner = Rect.FromMinMax((Vector2)area.Min + Rim, (Vector2)area.Max - Rim);
                Assert.False(buttons.Exists(button => Rect.FromMinMax(button.Min, button.Max).Overlaps(inner)), $"{door.Transform.Parent?.Name} in {room.Name}");
            }
        }
    }
}
