/*
 * Plays through the daily gifts and the looks they bring: when one is offered, how it is accepted
 * and unpacked, and what remains after leaving, a reset or damaged preferences. Gifts.GiftIndex is
 * the measure of progress, -1 before the first gift and 0 after it. A second Start within a test
 * stands for closing the game and opening it again at the given time, so whatever holds after it
 * has been saved. Hurry and Until shorten or bridge the wait for an offer, and the calendar of the
 * stage can be moved by hand.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Skins;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Ui;

/// <summary>Roomfolk's gifts: a look for a piece of furniture on each of seven days.</summary>
public sealed class SkinGiftTests : GiftPlay
{
    /// <summary>
    /// Follows one gift from the offer to its use. It also checks that the view travels from the
    /// carpet to the bed for the unpacking, and that the marks for something new vanish once they
    /// have been looked at.
    /// </summary>
    [Fact]
    public void The_first_gift_is_unpacked_chosen_and_slept_in()
    {
        Start("bedroom", "2031-03-01 10:00");
        Game.LookAt("carpet");
        Game.Run(18);
        Assert.False(IsOffered);

        Accept();
        Until(() => Gifts.GiftIndex == 0);
        Game.Run(0.5f);
        Assert.True(Camera.Main!.Transform.Position.x < -10, "the view is at the bed");
        Assert.NotNull(Shown("Badge"));

        TapInView("skins-button");
        Assert.Null(Shown("Badge"));
        Assert.True(Game.Find("bed/Skin icon/New").GameObject.IsActiveInHierarchy);
        // The wardrobe has received no look yet, so there is nothing to pick and no icon.
        Assert.False(Game.Find("wardrobe/Skin icon").GameObject.IsActive);
        // The bed has two looks now, plain and racing. From plain, two steps on and one back end
        // at racing only because the choice runs round: racing, plain, racing.
        foreach (var button in new[] { "bed/Skin icon", "Next", "Next", "Previous", "Apply" }) TapInView(button);
        Assert.Null(Game.Stage.Scenes.Get<SkinController>());
        Assert.False(IsShown("bed/Skin icon/New"));

        // The same day, later: the chosen look has been kept, and no second gift is due.
        Start("bedroom", "2031-03-01 23:00");
        Assert.Equal(["bed-racing-mattress", "bed-racing-blanket", "bed-racing-blanket-raised", "bed-racing-foot"], PicturesOf("bed"));
        Game.Carry("nana", "bed/Inside");
        Assert.Equal(1, Game.Find<Socket>("bed/Inside").Count);
        Game.Run(4);
        Assert.False(IsOffered);

        // It waits for midnight in every frame, and makes no garbage by that.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Gifts.CheckPassedDay();
        // This count only grows, so even one small object made by the check would fail the test.
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>On the way of a small finger: today's card, the panel's heading, the green tick.</summary>
    [Theory]
    [InlineData("372 259")]
    [InlineData("640 122")]
    [InlineData("640 632")]
    public void A_tap_anywhere_on_the_panel_is_a_yes_once_the_present_has_been_shown(string place)
    {
        Start("bedroom", "2031-03-01 10:00");
        Hurry("bedroom");
        Until(() => IsOffered);
        // This tap comes too early, while the present is still being shown, and must neither
        // accept the gift nor send it away.
        Game.Play($"0 down {place}\n0.2 up\n0.6 move 0 0 9");
        Assert.Equal((true, -1), (IsOffered, Gifts.GiftIndex));

        Game.Run(2);
        // Beside the panel a tap is no answer at all, even when the present has been shown.
        Game.Play("0 down 20 400\n0.2 up\n0.6 move 0 0 9");
        Assert.True(IsOffered);
        Game.Play($"0 down {place}\n0.2 move {place}\n0.3 up\n0.8 move 0 0 9");
        Until(() => Gifts.GiftIndex == 0);
    }

    [Fact]
    public void Days_follow_the_calendar_and_end_after_seven()
    {
        Start("bedroom", "2031-03-01 10:00");
        Gifts.AddDailyGift();
        Start("bedroom", "2031-03-01 23:59:50");
        // Seven seconds end just before midnight, so nothing is due yet; the next gift comes as
        // the calendar of the game runs on into the new day.
        Game.Run(7);
        Assert.False(IsOffered);
        Accept();
        Until(() => Gifts.GiftIndex == 1);

        // Missed days cost nothing.
        for (var day = 2; day <= 7; day++)
        {
            // Five days pass at a time, yet the index goes up by one, so no gift is skipped.
            Game.Stage.Calendar.Now = Game.Stage.Calendar.Now.AddDays(5);
            Hurry("bedroom");
            // The gifts have the indexes 0 to 6. On this round there is none left, and the checks
            // below expect that no offer comes.
            if (day == 7) break;

            Accept();
            Until(() => Gifts.GiftIndex == day);
        }

        Game.Run(2);
        Assert.False(IsOffered);
        // Besides the plain ones that is three looks for the bed, two for the wardrobe and one
        // each for carpet and bookcase, seven in all.
        Assert.Equal(["bed-plain", "bed-racing", "bed-stars", "bed-crocodile"], LooksOf("bed"));
        Assert.Equal(["wardrobe-plain", "wardrobe-jungle", "wardrobe-castle"], LooksOf("wardrobe"));
        Assert.Equal(2, LooksOf("carpet").Length);
        Assert.Equal(2, LooksOf("bookcase").Length);
    }

    /// <summary>
    /// The offer and the show of the book must never run together. First the offer holds the show
    /// back, then the open book and the running show hold the offer back.
    /// </summary>
    [Fact]
    public void Present_and_picture_of_the_day_wait_for_each_other_and_outlast_a_pause()
    {
        Start("bedroom", "2031-03-01 10:00");
        Gifts.AddDailyGift();
        Start("bedroom", "2031-03-02 10:00");
        Until(() => IsOffered);

        // The book looks at the calendar meanwhile.
        var show = Game.Stage.Scenes.Get<GiftShow>(includeInactive: true)!;
        Game.Run(20);
        Assert.False(show.isPlaying);
        Accept();
        Until(() => Gifts.GiftIndex == 1);
        Assert.False(show.isPlaying);
        Until(() => show.isPlaying);

        Until(() => !show.isPlaying);

        var book = ManagerRunner.FindManager<MenuManager>()!.menuGift!;
        Hurry("bedroom");
        book.OpenBook(silent: true);
        Game.Stage.Calendar.Now = Game.Stage.Calendar.Now.AddDays(1);
        Game.Run(5);
        Assert.False(IsOffered);
        book.CloseBook(silent: true);
        Until(() => IsOffered);
        // The pause takes the offer away, and on return the show of the book goes first.
        Game.Play("0 pause\n0.1 resume\n0.2 move 0 0 9");
        Assert.Equal((false, true), (IsOffered, show.isPlaying));
        // Stops at whichever comes first, so that an offer that breaks into the show is caught by
        // the next line instead of being waited past.
        Until(() => !show.isPlaying || IsOffered);
        Assert.False(IsOffered);
        Until(() => IsOffered, seconds: 3);
    }

    [Fact]
    public void A_clock_that_was_wrong_costs_one_day()
    {
        Start("bedroom", "2041-03-01 10:00");
        Gifts.AddDailyGift();
        // The last gift now lies ten years ahead. This day passes without an offer, but the date
        // is set right by it, so the next day brings one and not the year 2041.
        Start("bedroom", "2031-03-01 10:00");
        Game.Run(6);
        Assert.False(IsOffered);
        Start("bedroom", "2031-03-02 10:00");
        Until(() => IsOffered);
    }

    /// <summary>
    /// Leaves at three moments: before the yes, during the unpacking, and when the gift already
    /// counts. In the first case the gift is still owed, in the other two it must be there in full
    /// although its show was cut off. Leaving is either a walk to the menu or a new start of the
    /// game.
    /// </summary>
    [Theory]
    [InlineData("show-off", false)]
    [InlineData("show-off", true)]
    [InlineData("unboxing", false)]
    [InlineData("unboxing", true)]
    [InlineData("slide", false)]
    [InlineData("slide", true)]
    public void Whoever_leaves_in_the_middle_has_the_whole_gift_or_gets_it_later(string moment, bool quits)
    {
        Start("bedroom", "2031-03-01 10:00");
        Hurry("bedroom");
        Until(() => IsOffered);
        if (moment == "show-off") Game.Run(0.9f);
        else Accept();
        if (moment == "slide") Until(() => Gifts.GiftIndex == 0);

        if (quits) Start("menu", "2031-03-01 11:00");
        else Game.GoTo("menu");
        Assert.Equal("menu", Rooms.CurrentRoom!.Name);
        Assert.False(IsOffered);
        // A callback left behind here could still finish the old unpacking in another room. No
        // unboxing at all passes too.
        Assert.Null(Game.Stage.Scenes.Get<DailyGiftUnbox>()?.OnAnimationComplete);

        Hurry("bedroom");
        if (moment == "show-off")
        {
            Accept();
            // The offer that was broken off must not have used up a card: all seven gifts still
            // show their picture.
            Assert.Equal(7, Game.Stage.Scenes.Get<DailyGiftMenu>(includeInactive: true)!.GetAllBelow<Image>(includeInactive: true).Count(static image => image is { Name: "Gift", Enabled: true }));
            Until(() => !Game.Find<DailyGiftSkin>("Gift 1").active);
        }

        Assert.Equal(0, Gifts.GiftIndex);
        Assert.False(Game.Find<DailyGiftSkin>("Gift 1").active);
        Assert.Equal(["bed-plain", "bed-racing"], LooksOf("bed"));

        // The interrupted gift does not hold up the next day's.
        Game.Stage.Calendar.Now = Game.Stage.Calendar.Now.AddDays(1);
        Hurry("bedroom");
        Until(() => IsOffered);
    }

    [Fact]
    public void A_reset_takes_the_chosen_look_but_not_the_choice()
    {
        Start("bedroom", "2031-03-01 10:00");
        for (var day = 0; day < 4; day++) Gifts.AddDailyGift();
        TapInView("skins-button");
        // Puts on the third look, counted from 0, so that the reset has a choice other than the
        // plain one to undo.
        Game.Find<Skin>("bed").Show(2);

        Rooms.ResetAllRooms();
        Start("bedroom", "2031-03-01 11:00");

        Assert.Equal("bed-mattress", PicturesOf("bed")[0]);
        Assert.Equal(["bed-plain", "bed-racing", "bed-stars"], LooksOf("bed"));
        Assert.Equal(3, Gifts.GiftIndex);
    }

    [Fact]
    public void A_look_that_is_offered_in_all_rooms_is_unpacked_in_its_own()
    {
        Start("kitchen", "2031-03-01 10:00");
        // The offer may now come in the kitchen too, but the bed stands in the bedroom, so
        // accepting has to change the room before the gift can be unpacked.
        Gifts.data!.triggerInAllRooms = true;
        Hurry("kitchen");
        Accept();
        Game.Run(7);

        Assert.Equal(("bedroom", 0), (Rooms.CurrentRoom!.Name, Gifts.GiftIndex));
        Assert.Equal(["bed-plain", "bed-racing"], LooksOf("bed"));
    }

    [Fact]
    public void The_ladder_can_be_taken_back_by_a_day_or_to_its_start()
    {
        Start("bedroom", "2031-03-01 10:00");
        // More gifts are asked for than the ladder has, so adding must stop by itself; two steps
        // back then have to leave index 5.
        for (var day = 0; day < 10; day++) Gifts.AddDailyGift();
        Gifts.RemoveDailyGift();
        Gifts.RemoveDailyGift();
        Start("bedroom", "2031-03-01 11:00");
        Assert.Equal((5, false), (Gifts.GiftIndex, Gifts.CheckPassedDay()));
        Assert.Equal(3, Skins.LoadSkin("bed").Length);

        Gifts.ResetDailyGift();
        // Taking a day back from the very start must leave -1 and go no lower. The new start on
        // the same day then finds a gift due, since the reset also forgets when the last one came.
        Gifts.RemoveDailyGift();
        Start("menu", "2031-03-01 12:00");
        Assert.Equal((-1, true), (Gifts.GiftIndex, Gifts.CheckPassedDay()));
        Assert.Empty(Skins.LoadSkin("bed"));
    }

    /// <summary>
    /// A tap on the icon opens a shut picker and shuts an open one, so one tap that fails to open
    /// it betrays a wrong idea of its state.
    /// </summary>
    [Fact]
    public void An_icon_opens_the_picker_whenever_it_is_shut()
    {
        Start("bedroom", "2031-03-01 10:00");
        Gifts.AddDailyGift();
        TapInView("skins-button");
        bool IsOpenAfterTap()
        {
            TapInView("bed/Skin icon");
            Game.Run(0.5f);
            return Game.Stage.Scenes.Get<SkinController>() is not null;
        }

        Assert.True(IsOpenAfterTap());
        Assert.False(IsOpenAfterTap());
        Assert.True(IsOpenAfterTap());
        // The pause has to shut the picker, or the next tap would close it instead of opening it.
        Game.Play("0 pause\n0.1 resume\n1 move 0 0 9");
        Assert.True(IsOpenAfterTap());

        // Escape closes the picker, then puts the icons away, and then leads out.
        Game.Play("0 key escape\n0.7 key escape\n2.5 move 0 0 9");
        Assert.Equal(("bedroom", false), (Rooms.CurrentRoom!.Name, Game.Find("bed/Skin icon").GameObject.IsActive));
        Game.Play("0 key escape\n2.5 move 0 0 9");
        Assert.Equal("menu", Rooms.CurrentRoom!.Name);

        // The sister has no picker, and shows no icon for it.
        Start("bedroom", game: Sister);
        Assert.False(Game.Find("bed/Skin icon").GameObject.IsActive);
    }

    [Fact]
    public void The_pop_up_takes_all_touches_and_what_fingers_hold()
    {
        Start("bedroom", "2031-03-01 10:00");
        // The window is made very wide so that there is room far beside the panel, and the wand is
        // held by a finger when the offer comes. While it is held it has no parent.
        Game.Play("0 size 2400 720\n0.2 down magic-wand\n0.5 move 1200 200");
        var wand = Game.Find("magic-wand");
        Assert.Null(wand.Parent);

        Until(() => IsOffered);
        // Two more fingers touch the far left and right. None of the three may count as an input,
        // and the wand must have been put down in the room again.
        Game.Play("0.3 down 5 700 1\n0.4 down 2395 700 2\n0.6 move 0 0 9");
        Assert.NotNull(wand.Parent);
        Assert.Equal(0, ManagerRunner.FindManager<InputManager>()!.InputsCount);
    }

    /// <summary>
    /// Takes away one thing that the first gift needs, its card, its room or its unboxing template,
    /// and checks that the failed gift is reported, is not counted as received, and can be had once
    /// the thing is back.
    /// </summary>
    [Theory]
    [InlineData("gift", "did not find a Gift reference for day 0", "Daily Gift not found")]
    [InlineData("room", "No scene (scene:nowhere) found with the respective gift")]
    [InlineData("template", "Please associate a DailyGiftUnbox")]
    public void What_is_missing_blocks_no_later_gift(string missing, params string[] complaints)
    {
        Start("bedroom", "2031-03-01 10:00");
        var day = Gifts.data!.day1;
        // Kept so that they can be put back below, because the test changes data that the running
        // game goes on using.
        var (scene, template) = (day.scene, Skins.dailyGiftUnbox);
        if (missing == "gift") (day.reference!.Id, day.failSafeName) = (Guid.NewGuid(), "Gift 0");
        else if (missing == "room") day.scene = new RuntimeSceneReference("nowhere", "scenes/nowhere");
        else Skins.dailyGiftUnbox = null;

        // The complaints are announced before the gift is tried, as they arise during the
        // unpacking.
        foreach (var complaint in complaints) Complaints.Expect(complaint);
        Hurry("bedroom");
        Accept();
        Game.Run(4);
        Assert.Equal(-1, Gifts.GiftIndex);

        // By its name alone it is found too.
        (day.failSafeName, day.scene, Skins.dailyGiftUnbox) = ("Gift 1", scene, template);
        Hurry("bedroom");
        Accept();
        Until(() => LooksOf("bed").Contains("bed-racing"));
    }

    /// <summary>
    /// Preferences that cannot be read, or only in part, must still lead to a playable bedroom. An
    /// index of -7 counts as no gift received, so only the plain bed is there and an offer comes.
    /// With the largest int the ladder is at its end: every look of the bed is there and nothing is
    /// offered. In the middle case the usable numbers are kept, the repeated 0 adds nothing twice
    /// and 99 draws a complaint.
    /// </summary>
    [Theory]
    [InlineData(",,ä{", -7, "bed-plain", true)]
    [InlineData("""{"data":[null,{"key":null,"indexes":7},{"key":"bed","indexes":[0,99,-1,0]},{"key":"bed","indexes":[2,"x"]}]}""", 1, "bed-plain bed-stars bed-racing", true)]
    [InlineData("[]", int.MaxValue, "bed-plain bed-racing bed-stars bed-crocodile", false)]
    public void Nonsense_in_the_preferences_still_gives_a_game(string text, int index, string looks, bool isOffered)
    {
        Start("menu");
        string[] keys = ["dailygifttimer", "skinnotification", "skinreceived", "skinmenubutton", "skinrooms", "skintruckdelivered", "skintruckcollected"];
        foreach (var key in keys) Preferences.Set(key, text);
        Complaints.Expect("counts as missing");
        if (text.Contains("99")) Complaints.Expect("is out of range for Skin bed");
        // The index is a number of its own and is set apart from the texts, so the two can
        // contradict each other.
        Preferences.Set("dailygiftindex", index);

        // The street comes first, so the preferences are already read outside the bedroom before
        // its bed asks for its looks.
        Start("street", "2031-03-01 10:00");
        Hurry("bedroom");
        Game.Run(1);

        Assert.Equal(looks.Split(' '), LooksOf("bed"));
        Assert.Equal(isOffered, IsOffered);
    }
}
