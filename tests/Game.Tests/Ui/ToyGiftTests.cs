/*
 * Follows the toys of the sister's game from the offer to the moment they can be carried about.
 * Some tests take the way of the player, with Hurry and Accept, others call Gifts directly to
 * reach a later day or a broken moment. Most then start the grotto again and look at what was
 * kept. AssertCanBeCarried is the shared proof that a toy is whole.
 */
using Framework.Core;

namespace Game.Tests.Ui;

/// <summary>The sister's gifts: toys that wait in the grotto, in clams, as a coral that grows, and in a chest.</summary>
public sealed class ToyGiftTests : GiftPlay
{
    /// <summary>
    /// Two times of one day, so a start at noon comes after the morning's gift without a new day in
    /// between.
    /// </summary>
    private const string Morning = "2031-03-01 10:00", Noon = "2031-03-01 12:00";

    [Fact]
    public void A_gift_takes_the_player_to_its_bubble_and_later_ones_stay_hidden()
    {
        Start("grotto", Morning, Sister);
        // Noted before anything happens, to show further down that dragging the hidden coral does
        // not move it.
        var place = Game.Find("sea-coral").Position;
        Hurry("reef");
        Accept();
        Until(() => Rooms is { CurrentRoom.Name: "grotto", IsChangingRoom: false });
        var given = 0;
        // Subscribed on arrival, before the gift is handed over, so the count must end at exactly
        // one.
        Game.Find<DailyGiftBase>("sea-dolphin").OnGiftReceived += _ => given++;
        Game.Run(0.8f);
        Game.KeepPicture("gift-bubble.png");
        Game.Run(1.7f);
        Assert.InRange(Game.Find("sea-dolphin").Position.y, 5, 7);
        // The dolphin is still high up here, with the view centred on it; four seconds later it
        // has to be down between 0 and 3.
        Assert.Equal(Game.Find("sea-dolphin").Position.x, Camera.Main!.Transform.Position.x, 0.01);
        Game.Run(4);
        Assert.Equal((1, null), (given, Game.Find("Clam 1").Find("Bubble")));
        Assert.InRange(Game.Find("sea-dolphin").Position.y, 0, 3);

        Game.Drag("sea-coral", right: 1, up: 0);
        Start("grotto", Noon, Sister);
        Game.Run(2);
        Assert.Equal((place, Vector3.Zero), (Game.Find("sea-coral").Position, Game.Find("sea-coral").LocalScale));
        Assert.False(IsShown("sea-whale") || IsShown("sea-trident"));

        TakeThrough("sea-dolphin", "door-to-reef");
        Assert.Equal("reef", Rooms.CurrentRoom!.Name);
        Start("reef", Noon, Sister);
        Assert.Equal(1, Game.Find("sea-dolphin").LocalScale.x, 0.01);
    }

    /// <summary>
    /// The seconds stop the giving at different stages, from 0.05 right after the start to 2
    /// seconds.
    /// </summary>
    [Theory]
    [InlineData("sea-whale", 2, 0.25f)]
    [InlineData("sea-whale", 2, 0.45f)]
    [InlineData("sea-whale", 2, 2)]
    [InlineData("sea-coral", 3, 0.05f)]
    [InlineData("sea-coral", 3, 0.6f)]
    public void A_toy_is_whole_when_the_game_ends_while_it_is_given(string toy, int day, float seconds)
    {
        Start("grotto", Morning, Sister);
        // Adds the gifts of the days before: for day 3 the loop runs twice, and the coral is the
        // third to be collected.
        for (var past = 1; past < day; past++) Gifts.AddDailyGift();
        Gifts.TryToCollect();
        Game.Run(seconds);

        Start("grotto", Noon, Sister);
        Assert.False(Game.Find<DailyGiftBase>(toy).active);
        Game.Run(5);
        Assert.Equal("clam-shut-sky", Picture("Clam 2/Shell").Sprite!.Name);
        AssertCanBeCarried(toy);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Collected_toys_are_there_after_a_reset_in_town_or_a_crash(bool resets)
    {
        Start("grotto", Morning, Sister);
        // All seven are collected in one go, without waiting for one to finish before the next.
        for (var day = 0; day < 7; day++) Gifts.Collect(moveCamera: true);
        Game.Run(2);

        if (resets)
        {
            Start("menu");
            Rooms.ResetAllRooms();
        }
        else
        {
            PullThePlug();
        }

        Start("grotto", Noon, Sister);
        Game.Run(6);
        Game.KeepOverview("all-sea-gifts.png");
        foreach (var toy in new[] { "sea-squid", "sea-coral", "sea-seal", "sea-trident" }) AssertCanBeCarried(toy);
    }

    [Fact]
    public void Who_turns_back_on_the_way_is_offered_the_gift_again()
    {
        Start("reef", Morning, Sister);
        Gifts.TryToCollect();
        Hurry("reef");

        // Still -1, so the broken-off way did not use up the gift, and the offer can return.
        Assert.Equal(-1, Gifts.GiftIndex);
        Until(() => IsOffered);
    }

    [Fact]
    public void The_offer_of_a_gift_shuts_the_big_book_and_can_be_taken()
    {
        Start("sea-title", Morning, Sister);
        // Both delays become 4 before the grotto is entered, which leaves time to open the book
        // ahead of the offer.
        Gifts.data!.primalDelay = Gifts.data.secondaryDelay = 4;
        Game.GoTo("grotto");
        Game.Play($"0 down {Game.At("Small book")}\n0.1 up");
        Until(() => IsShown("Big book"));

        Until(() => IsOffered);
        Assert.False(IsShown("Big book"));
        Accept();
        Game.Run(7);
        AssertCanBeCarried("sea-dolphin");
        Assert.NotNull(Shown("Ring"));
    }

    /// <summary>
    /// Checks the full size, then drags the toy in view: from x = 2 it must end at 3.2, give or
    /// take 0.2.
    /// </summary>
    private void AssertCanBeCarried(string toy)
    {
        Assert.Equal(1, Game.Find(toy).LocalScale.x, 0.01);
        Game.LookAt(toy);
        var before = Game.Find(toy).Position.x;
        Game.Drag(toy, right: 1.2f, up: -0.2f);
        Assert.Equal(before + 1.2f, Game.Find(toy).Position.x, 0.2);
    }
}
