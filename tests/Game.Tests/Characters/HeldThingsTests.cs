using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Characters;

public sealed class HeldThingsTests : PeoplePlay
{
    private readonly List<string> _heard = [];

    [Fact]
    public void AnUmbrellaIsOpenInAHandAndABookWhileItsHolderSits()
    {
        Bring("chair", -3, up: 1.4f);
        Bring("ada", 0);
        Give("umbrella", "ada" + LeftHand, "her umbrella");
        Give("picture-book", "ada" + RightHand, "her book");
        Assert.Equal("umbrella book", $"{Shows("her umbrella")} {Shows("her book")}");
        Restart();

        Game.Carry("ada", "chair/Place to sit");
        Assert.Equal("umbrella book-open", $"{Shows("her umbrella")} {Shows("her book")}");
        Game.Drag("her umbrella", -2, 0);
        Game.Drag("her book", 2, 0);
        Assert.Equal("umbrella-closed book", $"{Shows("her umbrella")} {Shows("her book")}");
    }

    [Theory]
    [InlineData("rosa", "rattles")]
    [InlineData("ben", "")]
    public void ARattleSoundsOnlyForABaby(string person, string heard)
    {
        Bring(person, 0);
        Bring("rattle", 2).Get<CharacterContextualObject>()!.modules[0].OnReceived += _ => _heard.Add("rattles");

        Game.Carry("rattle", person + RightHand);
        Assert.Equal(("rattle", heard), (Holds(person + RightHand), string.Concat(_heard)));
    }

    [Fact]
    public void AThingHearsOfItsHoldersOtherHandUntilItIsTakenAway()
    {
        var ada = Bring("ada", 0).Get<CharacterBase>()!;
        var thing = Bring("rattle", 2).Get<CharacterContextualObject>()!;
        var apple = Bring("apple", 3);
        ada.socketData.handRight!.HoldMe(thing.GameObject);
        thing.OnHandLeftRise += () => _heard.Add("left up");
        thing.OnHandRightRise += () => _heard.Add("right up");
        thing.OnHandAnyLower += () => _heard.Add("any down");
        thing.OnHandAnyChange += () => _heard.Add("any");

        ada.socketData.handLeft!.HoldMe(apple);
        apple.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        thing.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        ada.socketData.handLeft.HoldMe(apple);
        Assert.Equal(["left up", "any", "any down", "any"], _heard);
    }
}
