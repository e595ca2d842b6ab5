/*
 * Tests how things behave in a hand, in a vessel or in a bag, and how they return to normal once
 * they are let go. The scenes are built with Bring and Give, changed by drags and taps, and read
 * through the sprites shown and the contents of sockets. Events raised by a held
 * CharacterContextualObject are gathered in one list, which the tests compare in order.
 */
using Framework.Core;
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
        // Standing is enough to open the umbrella, but the book stays shut until she sits.
        Assert.Equal("umbrella book", $"{Shows("her umbrella")} {Shows("her book")}");
        Restart();

        Game.Carry("ada", "chair/Place to sit");
        Assert.Equal("umbrella book-open", $"{Shows("her umbrella")} {Shows("her book")}");
        Game.Drag("her umbrella", -2, 0);
        Game.Drag("her book", 2, 0);
        Assert.Equal("umbrella-closed book", $"{Shows("her umbrella")} {Shows("her book")}");
    }

    /// <summary>Only the vessel is held. What lies in it is not, and behaves as in one that stands.</summary>
    [Theory]
    [InlineData("basket", "apple")]
    [InlineData("shopping-bag", "umbrella")]
    [InlineData("school-bag", "clown-nose")]
    [InlineData("trolley", "picture-book")]
    [InlineData("plate", "sausage", "Top")]
    public void WhatWasPutIntoAHeldVesselLandsOnTheGrassOnceItIsTakenOut(string vessel, string template, string place = "Inside")
    {
        Bring("ada", 0);
        Give(vessel, "ada" + RightHand, "vessel");
        if (vessel == "school-bag") Game.Tap("vessel"); // it shuts when it is carried
        Bring(template, 3, name: "thing");
        // The look before the thing goes in is the measure for later: neither the vessel nor the
        // way out of it may change its sprites.
        var look = Shows("thing");
        Game.Carry("thing", "vessel/" + place);
        Assert.Equal(("thing", look), (Holds("vessel/" + place), Shows("thing")));
        Restart();

        Game.Find<SocketHandlerBase>("vessel").DiscardFromCurrentSocket(drop: true);
        Game.Run(1);
        // Lets go 3 to her left and 3.5 up, clear of the vessel, so the thing has to fall. The run
        // after it gives it time to land.
        Game.Carry("thing", "ada", right: -3, up: 3.5f);
        Game.Run(2);
        // Landing means both that the lawn has become the parent and that the fall has ended.
        Assert.Equal(("Lawn", false), (Game.Find("thing").Parent?.Name, Game.Find<Draggable>("thing").IsFalling));
        Assert.Equal(look, Shows("thing"));
    }

    [Fact]
    public void AHatStaysInAHeldBasketWhenSunglassesGoIn()
    {
        Bring("ada", 0);
        Give("basket", "ada" + RightHand, "her basket");
        Give("cap", "her basket/Inside");
        Give("sunglasses", "her basket/Inside");
        // Both are listed, so the second thing did not push the first out of the basket.
        Assert.Equal("cap, sunglasses", Holds("her basket/Inside"));
    }

    /// <summary>A tap opens and shuts it where it lies on its side, and both times its colliders are fitted.</summary>
    [Fact]
    public void AnUmbrellaThatWasTappedInABagComesDownOnTheGrassLikeAnother()
    {
        Bring("school-bag", 0);
        Bring("umbrella", 3);
        Bring("umbrella", -4, name: "other");
        Game.Carry("umbrella", "school-bag/Inside");
        // The bag turns the umbrella by 90 degrees, so the taps that follow open and shut it while
        // it lies on its side.
        Assert.Equal(("umbrella", 90), (Holds("school-bag/Inside"), Game.Find("umbrella").LocalEulerAngles.z));
        for (var i = 0; i < 2; i++) Game.Tap("umbrella", up: 0.4f);
        Restart();
        Game.Find<SocketHandlerBase>("umbrella").DiscardFromCurrentSocket(drop: true);
        // The other umbrella is lifted by 2 and dropped as well, so that the two heights compared
        // are both the result of a landing.
        Game.Drag("other", 0, 2);
        Game.Run(1);
        Assert.Equal("umbrella-closed", Shows("umbrella"));
        Assert.Equal(Game.Find("other").Position.y, Game.Find("umbrella").Position.y, 0.01f);
    }

    [Theory]
    [InlineData("rosa", "rattles")]
    [InlineData("ben", "")]
    public void ARattleSoundsOnlyForABaby(string person, string heard)
    {
        Bring(person, 0);
        // Subscribed before the rattle is carried, because the event is raised as the hand
        // receives it.
        Bring("rattle", 2).Get<CharacterContextualObject>()!.modules[0].OnReceived += _ => _heard.Add("rattles");

        Game.Carry("rattle", person + RightHand);
        // The socket is checked along with the sound: ben does hold the rattle, so his silence
        // does not come from a refused thing.
        Assert.Equal(("rattle", heard), (Holds(person + RightHand), string.Concat(_heard)));
    }

    [Fact]
    public void AThingHearsOfBothHandsOfItsHolderUntilItIsTakenAway()
    {
        var ada = Bring("ada", 0).Get<CharacterBase>()!;
        var thing = Bring("rattle", 2).Get<CharacterContextualObject>()!;
        var apple = Bring("apple", 3);
        thing.OnHandLeftRise += () => _heard.Add("left up");
        thing.OnHandRightRise += () => _heard.Add("right up");
        thing.OnHandAnyLower += () => _heard.Add("any down");
        thing.OnHandAnyChange += () => _heard.Add("any");

        Game.Carry("rattle", "ada" + RightHand);
        Assert.Equal(["right up", "any"], _heard);
        _heard.Clear();

        // With the rattle in the right hand, the apple going into the left gives "left up" and
        // "any", and its removal gives "any down" and "any". Once the rattle itself is dropped,
        // the apple's second rise must add nothing, which leaves four entries.
        ada.socketData.handLeft!.HoldMe(apple);
        apple.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        thing.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        ada.socketData.handLeft.HoldMe(apple);
        Assert.Equal(["left up", "any", "any down", "any"], _heard);
    }
}
