using Framework.Core;

namespace Game.Tests.Ui;

/// <summary>The sister's gifts: toys that wait in a room of their own.</summary>
public sealed class ToyGiftTests : GiftPlay
{
    [Fact]
    public void A_gift_takes_the_player_to_its_toy_and_later_ones_stay_hidden()
    {
        Start("toy-room", "2031-03-01 10:00", Sister);
        var place = Game.Find("fire-engine").Position;
        Hurry("kitchen");
        Accept();
        Until(() => Rooms is { CurrentRoom.Name: "toy-room", IsChangingRoom: false });
        var given = 0;
        Game.Find<DailyGiftBase>("t-rex").OnGiftReceived += _ => given++;
        Game.Run(2);
        Assert.Equal(1, given);
        Assert.Equal(Game.Find("t-rex").Position.x, Camera.Main!.Transform.Position.x, 0.01);

        Game.Drag("fire-engine", right: 1, up: 0);
        Start("toy-room", "2031-03-01 11:00", Sister);
        Game.Run(2);
        Assert.Equal((place, Vector3.Zero), (Game.Find("fire-engine").Position, Game.Find("fire-engine").LocalScale));
        Assert.False(Game.Find("trumpet").GameObject.IsActiveInHierarchy);

        TakeThrough("t-rex", "door-to-street");
        Assert.Equal("street", Rooms.CurrentRoom!.Name);
        Start("street");
        Assert.Equal(1, Game.Find("t-rex").LocalScale.x, 0.01);
    }

    [Theory]
    [InlineData(0.05f)]
    [InlineData(0.6f)]
    public void A_toy_is_whole_when_the_game_ends_before_it_has_grown(float seconds)
    {
        Start("toy-room", "2031-03-01 10:00", Sister);
        Gifts.TryToCollect();
        Game.Run(seconds);

        Start("toy-room", "2031-03-01 11:00", Sister);
        Assert.False(Game.Find<DailyGiftBase>("t-rex").active);
        AssertCanBeCarried("t-rex");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Collected_toys_are_there_after_a_reset_or_a_crash(bool resets)
    {
        Start("toy-room", "2031-03-01 10:00", Sister);
        for (var day = 0; day < 3; day++) Gifts.Collect(moveCamera: true);
        Game.Run(2);

        if (resets) Rooms.ResetAllRooms();
        else PullThePlug();
        Start("toy-room", "2031-03-01 11:00", Sister);
        Game.Run(1);

        foreach (var toy in new[] { "t-rex", "fire-engine", "trumpet" }) AssertCanBeCarried(toy);
        Assert.Equal(Vector3.Zero, Game.Find("pinata").LocalScale);
    }

    [Fact]
    public void Who_turns_back_on_the_way_is_offered_the_gift_again()
    {
        Start("kitchen", "2031-03-01 10:00", Sister);
        Gifts.TryToCollect();
        Hurry("kitchen");

        Assert.Equal(-1, Gifts.GiftIndex);
        Until(() => IsOffered);
    }

    private void AssertCanBeCarried(string toy)
    {
        Assert.Equal(1, Game.Find(toy).LocalScale.x, 0.01);
        var before = Game.Find(toy).Position.x;
        Game.Drag(toy, right: 1.2f, up: -0.2f);
        Assert.Equal(before + 1.2f, Game.Find(toy).Position.x, 0.2);
    }
}
