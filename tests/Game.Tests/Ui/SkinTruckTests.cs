/*
 * Plays the delivery of new looks from start to end: a truck comes to the street, throws out a
 * box, and the opened box leads to the kitchen, where the looks can be chosen. MeetTheTruck brings
 * the game to the point where the truck stands in the street, and each test then breaks in at
 * another moment of the way. Until waits for a state, while Game.Run lets a set number of seconds
 * pass where the moment itself matters. Starting anew in between shows what is remembered.
 */
using Framework.Core.Managers;
using Framework.Core.Skins;
using Framework.Extensions;

namespace Game.Tests.Ui;

/// <summary>The truck that brings the sister's parcel.</summary>
public sealed class SkinTruckTests : GiftPlay
{
    /// <summary>
    /// Searched anew at each read, so null after a wait means that the truck has gone meanwhile.
    /// </summary>
    private SkinTruck? Truck => Game.Stage.Scenes.Get<SkinTruck>();

    /// <summary>
    /// Read from the scene of the room the player is in, so the list changes with the room. It
    /// needs a current room, also inside Until.
    /// </summary>
    private List<SkinTruckBox> Thrown => Rooms.CurrentRoom!.SaveScene!.GetAll<SkinTruckBox>();

    [Fact]
    public void It_comes_once_the_sister_has_been_played_and_until_its_looks_are_taken()
    {
        Start("street");
        Assert.Null(Truck);
        Game.GoTo("kitchen");
        Assert.False(HasSkinsButton);

        MeetTheTruck();
        Until(() => Thrown.Count == 1);
        // The start is noted before the box flies on, while the transform follows it. Two seconds
        // later the box must be 1.5 to 4 units further left.
        var (parcel, start) = (Thrown[0].Transform, Thrown[0].Transform.Position);
        Game.Run(2);
        Assert.InRange(start.x - parcel.Position.x, 1.5f, 4);
        Until(() => Preferences.Has("skinnotification"));
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);

        // By now the kitchen was reached, so the next start must find neither truck nor box, and
        // both looks of each piece in place.
        PullThePlug();
        Start("street");
        Assert.Null(Truck);
        Assert.Empty(Thrown);
        Game.GoTo("kitchen");
        Assert.True(HasSkinsButton);
        Assert.Equal(["fridge-plain", "fridge-sea"], LooksOf("fridge"));
        Assert.Equal(["table-plain", "table-sea"], LooksOf("table"));
    }

    [Fact]
    public void A_parcel_that_was_left_flying_lies_in_the_street_and_opens_at_a_tap()
    {
        MeetTheTruck();
        Until(() => Thrown.Count == 1);
        // Short enough that the box is still in the air when the street is started again.
        Game.Run(0.2f);

        Start("street");
        Game.Run(2);
        // The truck still comes while its box is unopened; once the unboxing has begun it stays
        // away, even if that was broken off.
        Assert.NotNull(Truck);
        Game.Tap(Assert.Single(Thrown).Name);
        Until(() => Rooms is { CurrentRoom.Name: "kitchen", IsChangingRoom: false });

        // Left in the middle of the unboxing.
        Game.GoTo("street");
        Assert.Null(Truck);
        Game.GoTo("kitchen");
        Assert.Contains("fridge-sea", LooksOf("fridge"));
    }

    [Fact]
    public void It_comes_again_if_it_was_minimised_before_it_had_thrown_its_parcel()
    {
        MeetTheTruck();
        // The pause comes before the box is out, so the truck must still be there afterwards.
        Game.Play("0 pause\n0.1 resume\n0.2 move 0 0 9");
        Assert.NotNull(Truck);
        Until(() => Thrown.Count == 1);
        // The same pause after the throw sends the truck away and must not bring a second box.
        Game.Play("0 pause\n0.1 resume\n0.2 move 0 0 9");
        Assert.Equal((true, 1), (Truck is null, Thrown.Count));
    }

    [Fact]
    public void A_parcel_opens_by_itself_also_in_the_hand()
    {
        MeetTheTruck();
        Until(() => Thrown.Count == 1);
        Game.Run(1.4f);
        // There is no "up", so the box is still held when it has to open.
        Game.Play($"0 down {Game.At(Thrown[0].Name)}\n0.4 move 1000 450");

        Until(() => Skins.LoadSkin("fridge").Length == 2, seconds: 8);
    }

    [Fact]
    public void A_parcel_that_was_found_can_be_carried_to_its_room_and_opened_there()
    {
        MeetTheTruck();
        Until(() => Thrown.Count == 1);
        Restart();
        Game.Run(1.4f);
        TakeThrough(Thrown[0].Name, "door-to-kitchen");

        Restart();
        // Carrying the closed box into the kitchen gives nothing yet: the button appears only
        // after the press below.
        Assert.Equal(("kitchen", false), (Rooms.CurrentRoom!.Name, HasSkinsButton));
        Press(Assert.Single(Thrown).Name);
        Until(() => LooksOf("fridge").Contains("fridge-sea"));
        Assert.True(HasSkinsButton);
    }

    [Fact]
    public void Behind_the_open_gift_book_it_waits_and_its_parcel_too_but_not_the_picture_of_the_day()
    {
        MeetTheTruck("2031-03-01 10:00");
        // The book is closed at this point, so it is searched among inactive objects too. The
        // place is noted before the book opens, to compare with later.
        var (book, place) = (Game.Stage.Scenes.Get<GiftMenu>(includeInactive: true)!, Truck!.Transform.Position);
        book.OpenBook(silent: true);
        // The preference turns from missing (-1) to 0 behind the open book, which shows that the
        // daily picture goes on while the truck stands still.
        Until(static () => Preferences.GetInt("gift_roomfolk", -1) == 0);
        Assert.Equal(place, Truck.Transform.Position);

        book.CloseBook(silent: true);
        Until(() => Thrown.Count == 1);
        book.OpenBook(silent: true);
        // Ten seconds would do for the box to open by itself and change the room, if the book did
        // not hold it back.
        Game.Run(10);
        Assert.Equal("street", Rooms.CurrentRoom!.Name);

        book.CloseBook(silent: true);
        Until(static () => Rooms.CurrentRoom?.Name == "kitchen");
    }

    [Fact]
    public void It_waits_until_nothing_is_held_which_the_view_would_take_along()
    {
        MeetTheTruck();
        Game.LookAt("kite");
        var view = Camera.Main!.Transform.Position;
        // The kite is held still for over seven seconds. Neither room nor view may change until
        // the separate "up" below.
        Game.Play($"0 down {Game.At("kite")}\n0.5 move 640 200\n8 move 640 200");
        Assert.Equal(("street", view), (Rooms.CurrentRoom!.Name, Camera.Main.Transform.Position));

        Game.Play("0 up");
        Until(() => Thrown.Count == 1);
    }

    [Fact]
    public void The_view_stops_turning_to_it_for_whoever_picks_something_up()
    {
        MeetTheTruck();
        Game.LookAt("letter");
        var view = Camera.Main!.Transform;
        var start = view.Position.x;
        // Waits for the first movement of the view, so that the letter is taken in the middle of
        // the turn. The variable is the live transform, not a noted position.
        Until(() => view.Position.x != start);
        Game.Play($"0 down {Game.At("letter")}\n0.1 move 560 300\n4 move 560 300");
        Assert.Equal("street", Rooms.CurrentRoom!.Name);
        Until(() => Thrown.Count == 1);
    }

    [Fact]
    public void It_throws_out_three_parcels_at_most()
    {
        MeetTheTruck();
        // The ids come first because the loads are made from them, in the same order.
        Truck!.ids = [.. Enumerable.Range(0, 4).Select(static game => new SkinData { gameBundleID = $"game {game}" })];
        // Each load gets a box of its own, copied from the old first load, which is replaced only
        // when the whole new list is built.
        Truck.load = [.. Truck.ids.Select(due => new SkinTruck.SkinTruckLoad { gameId = due.gameBundleID!, room = Rooms.CurrentRoom, box = Object.Copy(Truck.load[0].box!, Truck.Transform) })];

        Until(() => Thrown.Count > 0);
        // Of the four games, "game 0" to "game 3", the last is not noted as delivered.
        Assert.Equal("game 0,game 1,game 2", Preferences.GetString(SkinsManager.KEY_SKINTRUCK_DELIVERED));
    }

    [Fact]
    public void Parcels_that_open_together_are_unpacked_one_after_the_other()
    {
        Start("street");
        // Gives the bed another sender than the fridge, so that the two gifts below are told
        // apart.
        Skins.GetSkin("bed-stars")!.gameBundleID = "starfolk";
        Skins.GiveTruckSkin(Sister, "kitchen", icon: null, icons: []);
        Skins.GiveTruckSkin("starfolk", "bedroom", icon: null, icons: []);

        // The bed belongs to the second gift. Once it has its two looks, the fridge of the first
        // must have them already.
        Until(() => Skins.LoadSkin("bed").Length == 2);
        Assert.Equal(2, Skins.LoadSkin("fridge").Length);
    }

    [Fact]
    public void It_sets_off_when_the_view_is_kept_from_sliding()
    {
        MeetTheTruck();
        // Ends the slide of the view early; the truck must not wait for it for ever.
        Camera.Main!.Transform.KillTweens();
        Until(() => Thrown.Count == 1);
    }

    /// <summary>
    /// Only a bought load follows the home room of its look: "bedroom" leads there, an unknown room
    /// leaves the player in the street with a complaint, and a load of gifts ignores the name.
    /// </summary>
    [Theory]
    [InlineData(SkinTruck.SkinTruckLoad.LoadType.Bought, "bedroom", "bedroom")]
    [InlineData(SkinTruck.SkinTruckLoad.LoadType.Bought, "nowhere", "street")]
    [InlineData(SkinTruck.SkinTruckLoad.LoadType.Gifts, "bedroom", "street")]
    public void A_load_without_a_room_of_its_own_goes_where_a_bought_look_belongs(SkinTruck.SkinTruckLoad.LoadType type, string home, string end)
    {
        // Has to be announced before the truck gets there, and only for the room that does not
        // exist.
        if (home == "nowhere") Complaints.Expect("Can not take skins to null room with name: nowhere");
        MeetTheTruck();
        (Truck!.load[0].type, Truck.load[0].room, Truck.ids![0].originalRoomName) = (type, null, home);

        Until(() => Truck is null, seconds: 40);
        Game.Run(2);
        Assert.Equal(end, Rooms.CurrentRoom!.Name);
        // Skins still holds the truck after the search no longer finds it, so its box can be
        // checked here.
        Assert.False(Skins.skinTruck!.load[0].box!.GameObject.Scene.IsLive);
    }

    [Fact]
    public void A_buy_handler_notes_its_looks_for_this_game()
    {
        Start("menu");
        var shop = new GameObject("Shop").Add<SkinBuyHandler>();
        (shop.skinTags, shop.roomName) = ([Skins.GetSkin("bed-stars")!.skinTag!], "bedroom");
        Game.Run(0.1f);

        var note = Assert.Single(shop.Bought);
        Assert.Equal(("bed-stars", "bedroom", "roomfolk"), (note.skinTag, note.goToRoom, note.bundleId));
    }

    /// <summary>
    /// The sister has to be played first, since without that no truck comes. Both starts get the
    /// same time, so no day passes between them.
    /// </summary>
    private void MeetTheTruck(string? now = null)
    {
        Start("sea-title", now, Sister);
        Start("street", now);
        Assert.NotNull(Truck);
    }
}
