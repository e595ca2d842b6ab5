/*
 * Plays the gift book over several days and restarts, checking when a picture comes, how its show
 * runs and what a reload keeps. Start sets the room and clock, Game.Run or a script lets time
 * pass, and then the count is read from the book and the state from the show. Several waits end
 * close to a change in the game, so another duration can alter what an assertion sees.
 */
using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Ui;

public sealed class GiftBookTests : MenuPlay
{
    /// <summary>
    /// Read anew from Menus at each use, so nothing is held over from before a second Start.
    /// </summary>
    private static GiftMenu Book => Menus.menuGift!;

    /// <summary>
    /// The index of the last picture plus one: an empty book has current at -1 and gives 0.
    /// </summary>
    private static int Pictures => Book.itemSets[0].current + 1;

    private static GiftShow Show => Stage.Current.Scenes.Get<GiftShow>(includeInactive: true)!;

    [Fact]
    public void The_book_does_not_stay_open_into_the_next_room()
    {
        Start("kitchen");
        Choose("Book");
        Assert.True(Menus.menuGift!.isOpen);
        Game.GoTo("menu");
        Assert.False(Menus.menuGift.isOpen);
    }

    [Fact]
    public void A_picture_comes_each_day_in_a_room_with_a_book_button()
    {
        Start("menu", now: "2031-03-01 23:50");
        // Twenty-one seconds in the menu bring nothing, yet five in the closet do: the room
        // decides, not the time waited.
        Game.Run(21);
        Assert.Equal(0, Pictures);
        Game.GoTo("closet");
        Game.Run(5);
        Assert.Equal((1, true), (Pictures, Show.isPlaying));
        Game.Play("0 pause\n0.1 resume");
        Game.Run(6);
        Assert.Equal((1, false), (Pictures, Show.isPlaying));

        Start("menu", now: "2031-03-02 08:00");
        Game.Run(21);
        Assert.Equal(1, Pictures);
        Game.GoTo("closet");
        Game.Run(5);
        Assert.Equal(2, Pictures);

        // The first two seconds lead only up to midnight and must leave 2; the next two cross it
        // and bring the third.
        Game.Play("0 now 2031-03-02 23:59:58\n0 pause\n0.1 resume");
        Game.Run(2);
        Assert.Equal(2, Pictures);
        Game.Run(2);
        Assert.Equal(3, Pictures);

        Game.Run(5);
        // Loading after Remove shows that the loss was stored. After Clear the timer gives a
        // picture at once, though one has already come that day.
        Book.Remove();
        Book.Load();
        Assert.Equal(2, Pictures);
        Book.Clear();
        Book.Load();
        Book.StartGiftTimer();
        Assert.Equal(1, Pictures);
    }

    /// <summary>Nobody quits, and no frame passes at night.</summary>
    [Fact]
    public void A_picture_comes_each_day_when_only_the_lid_is_closed_at_night()
    {
        Start("closet", now: "2031-03-01 20:00");
        Game.Run(21);
        Assert.Equal(1, Pictures);
        for (var day = 2; day <= 4; day++)
        {
            Game.Play($"0 now 2031-03-0{day} 08:00");
            // No pause or resume announces the jump, so the running game must notice the new date
            // within these 61 seconds. The first night lasts only twelve hours, from 20:00 to
            // 08:00: the calendar day counts.
            Game.Run(61);
            Assert.Equal(day, Pictures);
        }
    }

    [Fact]
    public void A_picture_waits_while_something_open_has_taken_the_menus_away()
    {
        Start("menu", now: "2031-03-01 10:00", game: "merfolk");
        ManagerRunner.FindManager<DailyGiftManager>()!.AddDailyGift();
        Game.GoTo("grotto");
        Game.LookAt("Small book");
        Game.Tap("Small book");
        Game.Run(22);
        Assert.False(Show.isPlaying);
        Game.Play("0 key escape");
        Game.Run(6);
        Assert.True(Show.isPlaying);
    }

    /// <summary>
    /// The stored number is an index: 3 means four pictures, and the one due makes five. -7 counts
    /// as an empty book and ends at one, while 99 ends at twelve, the full book.
    /// </summary>
    [Theory]
    [InlineData("the day before yesterday", 3, 5)]
    [InlineData("", -7, 1)]
    [InlineData("", 99, 12)]
    public void Spoilt_preferences_give_a_picture_if_there_is_one_left(string date, int count, int pictures)
    {
        if (date != "") Complaints.Expect("\"gifttimer\" holds no date");
        Start("closet");
        Game.Stage.Storage.Preferences.Set("gifttimer", date);
        Game.Stage.Storage.Preferences.Set("gift_roomfolk", count);
        Book.Load();
        Game.Play("0 pause\n0.1 resume");
        Assert.Equal(pictures, Pictures);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_reset_the_pictures_are_there_and_the_next_one_comes(bool isMinimised)
    {
        Start("closet");
        for (var i = 0; i < 3; i++) Book.Add();
        Rooms.ResetAllRooms();
        Game.GoTo("menu");
        if (isMinimised) Game.Play("0 pause\n0.1 resume\n1 move 0 0 9");
        Start("closet", now: "2031-03-01 10:00");
        Assert.Equal(3, Pictures);
        Game.Run(16);
        Assert.Equal(4, Pictures);
    }

    [Fact]
    public void A_picture_follows_its_button_and_leaves_no_copy_behind()
    {
        Start("kitchen");
        var all = Game.Stage.Scenes.GetAll<GiftItem>(includeInactive: true).Count;
        Book.Add();
        Book.Add();
        Rooms.MoveCamera(View.x + 9);
        // This moment must fall within the fade, or the alpha leaves its range. The camera has
        // moved by then, so the small distance proves that the picture keeps to the button.
        Game.Run(2.3f);
        Assert.Equal(0, ((Vector2)(Show.GetBelow<GiftItem>()!.Transform.Position - Menus.menuMain!.Transform.Position)).Length, 0.05f);
        Assert.InRange(Show.enterEffect!.Get<Image>()!.Alpha, 0.3f, 0.99f);
        Assert.Null(Game.Stage.Ui.Find(new Vector2(640, 360)));
        Game.Run(2);
        Assert.Equal(all, Game.Stage.Scenes.GetAll<GiftItem>(includeInactive: true).Count);
    }

    [Fact]
    public void The_open_book_turns_to_a_new_picture_and_Escape_shuts_it_first()
    {
        Start("kitchen");
        Choose("Book");
        for (var i = 0; i < 2; i++) Click($"{Book.Name}/Next");
        // The short wait catches the button before its scale is back at 1.
        Click($"{Book.Name}/Next", wait: 0.1f);
        Assert.Equal((2, true), (Book.pageIndex, Book.comingSoon!.IsActive));
        Assert.NotEqual(1, Book.butNext!.Transform.LocalScale.x);

        Book.Add();
        Game.Run(2.2f);
        Assert.Equal((0, false), (Book.pageIndex, Book.comingSoon.IsActive));
        Assert.Equal([true, false], Book.itemSets[0].items[..2].Select(static item => item!.Get<Image>()!.Color == Color.White));

        Game.Play("0 key escape");
        Game.Run(1);
        Assert.Equal((false, "kitchen"), (Book.isOpen, Rooms.CurrentRoom!.Name));
        Choose("Book");
        Click($"{Book.Name}/Closer");
        Assert.False(Book.isOpen);
    }
}
