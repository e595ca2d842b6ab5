/*
 * Plays whole scenes with the people of the game, beginning in the kitchen, and compares what
 * sockets hold and which sprites show after things are worn, carried, restarted or taken through a
 * door. The input goes through scripted fingers, so a test first has to bring its target into view
 * before it can press it. Hand, Visit and StandNear set a scene up, and the tests then act and
 * check, often after a restart, so that the checks also cover what was saved.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Characters;

/// <summary>The people themselves, with what the town's rooms have, and through its doors.</summary>
public sealed class AtHomeTests() : PeoplePlay("kitchen")
{
    private const string Sleeves = "ben/Body/Torso/Arm Right/Arm Right Outfit";

    /// <summary>
    /// Looked up on each use, so that after a restart it reads the hair of the person then in the
    /// scene and not that of a kept reference.
    /// </summary>
    private CharacterHair Hair => FaceOf("otto").visualData.hair!;

    [Fact]
    public void BensJacketHidesHisShirtsSleevesUntilTheRingTakesItOff()
    {
        Hand("apple", "ben" + RightHand);
        Visit("ben", "closet");
        Hand("hoodie", "ben" + Torso);
        // The hoodie takes the place of the shirt and leaves the shorts. It was put on last, so it
        // is listed last.
        Assert.Equal("shorts, hoodie", Holds("ben" + Torso));
        Assert.Equal("garment-sleeve-long-bent", Shows(Sleeves));

        Hand("raincoat", "ben" + Torso);
        StandNear("ben", "mood-stool");
        Game.Carry("ben" + ByTheHead, "mood-stool/Place to sit", up: 0.9f);
        // Restarting here means that the seat and the jacket's sleeves are checked as restored,
        // not as left by the drag.
        Restart();
        Assert.Equal(CharacterState.Sitting, Person("ben").state);
        Assert.Equal("garment-sleeve-wide-bent", Shows(Sleeves));

        Game.LookAt("ben");
        Choose("ben", "Jacket");
        Assert.Equal("shorts, hoodie", Holds("ben" + Torso));
        Assert.Equal("garment-sleeve-long-bent", Shows(Sleeves));

        // Only his own foot is solid, and what he took off has one to land on.
        Game.Run(1);
        Assert.Single(Game.Find("ben").GetAllBelow<Collider2D>(), static part => part is { Enabled: true, IsTrigger: false });
        Assert.NotNull(Game.Find("raincoat").Parent!.Get<PlacementCollider>());
    }

    [Fact]
    public void AdaDropsAllInBedAndWakesDressedAndHungryAfterARestart()
    {
        // The apple gets a name of its own, by which it is found again after the restart.
        Hand("apple", "ada" + RightHand, "her apple");
        Hand("umbrella", "ada" + LeftHand);
        var dressed = Shows("ada/Body/Torso/Torso Outfit");
        Visit("ada", "bedroom");
        Assert.Equal((true, true), (Person("ada").handRightFull, Person("ada").handLeftFull));

        StandNear("ada", "bed");
        Game.Carry("ada" + ByTheHead, "bed/Inside", up: 0.5f);
        Assert.Equal(CharacterState.Sleeping, Person("ada").state);
        // The three lists are joined, so one assertion covers both hands and the clothes: a single
        // leftover name makes the text non-empty.
        Assert.Empty(Holds("ada" + LeftHand) + Holds("ada" + RightHand) + Shows("ada/Body/Torso"));
        Restart();
        Assert.Equal("face-eyes-shut", Shows("ada/Body/Head/Face/Eyes"));

        Game.LookAt("ada");
        // The finger takes her by the head, and while she lies the head need not be above her own
        // position. Its goal is therefore worked out before the drag, as the head's x plus 4, and
        // she must end up standing under the finger, not 4 from where she lay.
        var finger = Game.Find("ada" + ByTheHead).Position.x + 4;
        Game.Drag("ada" + ByTheHead, 4, -0.5f);
        Assert.Equal(finger, Game.Find("ada").Position.x, 0.1f);
        Assert.Equal(CharacterState.Standing, Person("ada").state);
        Assert.Equal(dressed, Shows("ada/Body/Torso/Torso Outfit"));
        Assert.Empty(Shows("ada/Body/Torso/Torso Underwear"));

        Game.LookAt("ada");
        Choose("ada", "Pants");
        Assert.Equal("striped-shirt", Holds("ada" + Torso));
        var apple = Game.Find<FoodItem>("her apple");
        // The script has no "up", so the apple stays at her mouth under the finger while the game
        // runs on. It is bitten by 1.2 and used up within the 4 that follow.
        Game.Play($"0 down {Game.At("her apple")}\n0.5 move {Game.At("ada" + Mouth)}\n1.2 move {Game.At("ada" + Mouth)}");
        Assert.False(apple.IsFull);
        Game.Run(4);
        // Passes if the apple has been destroyed or has only been switched off. The null test
        // comes first because a destroyed object has no state to ask for.
        Assert.False(apple != null && apple.GameObject.IsActive);
        Assert.Equal((int)CharacterEmotionType.Normal, FaceOf("ada").currentEmotion);
    }

    [Fact]
    public void OttosHairChalkedAtNightAndLeftInMidFadeKeepsItsWholeColourInTheSisterGame()
    {
        ManagerRunner.FindManager<EnvironmentManager>()!.SetDayTime(false);
        Game.GoTo("closet");
        Hand("clown-wig", "otto/Body/Head/Wig Socket");
        Visit("otto", "living");
        // The wig has to be off before the chalk is used, because it hides the front hair whose
        // colour is checked.
        Game.Find<SocketHandlerBase>("clown-wig").DiscardFromCurrentSocket(drop: true);
        StandNear("otto", "hair-chalk");
        Color32 chalk = Game.Find<global::Content.Common.MakeUp>("hair-chalk").Color;
        // The short wait lets go of the chalk while the colour is still changing. The check for
        // inequality below proves that the fade is unfinished when the room is left. Without it
        // the test could pass on a colour that was already complete.
        Game.Carry("hair-chalk", "otto" + Head, wait: 0.05f);
        Game.LookAt("door-to-street");
        Assert.NotEqual<Color32>(chalk, Hair.front!.Color);
        Game.Tap("door-to-street/Way");
        Game.Run(2);
        Assert.Equal("street", Rooms.CurrentRoom!.Name);
        Game.GoTo("living");
        Assert.Equal<Color32>(chalk, Hair.front.Color);

        Hand("clown-wig", "otto/Body/Head/Wig Socket");
        // Under the wig only the beard and its shine are left to see, so the front hair's colour
        // can't be checked again until the wig is off.
        Assert.Equal("hair-beard-full, hair-beard-full-shine", Shows("otto/Body/Head/Hair"));
        // Taken before the door and the restart, as the text that the other game has to reproduce
        // exactly.
        var looks = Shows("otto/Body/Torso") + Shows("otto/Body/Head/Wig Socket") + Shows("otto/Body/Head/Hair");
        CarryThroughDoor("otto", "street");
        Restart("merfolk");
        Assert.Equal(looks, Shows("otto/Body/Torso") + Shows("otto/Body/Head/Wig Socket") + Shows("otto/Body/Head/Hair"));

        ManagerRunner.FindManager<EnvironmentManager>()!.SetDayTime(true);
        Game.Find<SocketHandlerBase>("clown-wig").DiscardFromCurrentSocket(drop: true);
        Game.Run(3);
        // The wig must give the hair back even though it was put on before the restart. The colour
        // and the light are compared next, since hair that was hidden must match the head once it
        // shows.
        Assert.NotEmpty(Shows("otto/Body/Head/Hair"));
        Assert.Equal<Color32>([chalk, chalk], [Hair.front.Color, Hair.facialHair!.Color]);
        Assert.Equal(Person("otto").Head!.Light, Hair.front.Light);
    }

    [Theory]
    [InlineData("Left chair/Place to sit", 1, CharacterState.Sitting)]
    [InlineData("Right chair/Place to sit", -1, CharacterState.Sitting)]
    [InlineData("table", 1, CharacterState.Standing)]
    public void EveryButtonOfARingAtTheEdgeOfTheViewCanBeTappedAndARestartShutsIt(string place, int side, CharacterState pose)
    {
        StandNear("ada", place);
        Game.Carry("ada", place, up: pose == CharacterState.Sitting ? 0.7f : 3.4f);
        Assert.Equal(pose, Person("ada").state);
        // Puts her 0.4 inside one edge of the view. With a view 16 wide and side 1 the camera goes
        // 7.6 to her left, which leaves her near the right edge; side -1 mirrors this.
        Rooms.MoveCamera(Game.Find("ada").Position.x - side * (Camera.Main!.WorldRect.width / 2 - 0.4f));

        OpenRing("ada");
        AssertWithinReach("ada/Menu Emotions", buttons: 9);
        Game.Tap("ada/Menu Emotions/Cry");
        // The ring is opened a second time so that the restart meets an open one. It must come
        // back shut, while the tears chosen earlier stay.
        OpenRing("ada");
        Restart();
        Assert.Empty(Shows("ada/Menu Emotions"));
        Assert.Equal("face-tears", Shows("ada/Body/Head/Face/Tears"));
    }

    [Fact]
    public void TheStoolsPanelOpensWithinTheView()
    {
        Game.GoTo("closet");
        // Leaves the stool 2.5 inside the left edge: the camera's centre lies half a view minus
        // 2.5 to the right of it.
        Rooms.MoveCamera(Game.Find("mood-stool").Position.x + Camera.Main!.WorldRect.width / 2 - 2.5f);
        Game.Play($"0 down {Game.At("otto")}\n0.5 move {Game.At("mood-stool/Place to sit", up: 0.5f)}\n0.7 up\n1.5 move 0 0 9");
        AssertWithinReach("mood-stool/Moods", buttons: 6);
    }

    [Fact]
    public void TheClosetsMannequinStaysDressedAndItsTrousersComeOffByALeg()
    {
        Game.GoTo("closet");
        Hand("raincoat", "mannequin" + Torso);
        Restart();
        Assert.Equal("striped-shirt, jeans, raincoat", Holds("mannequin" + Torso));

        Game.LookAt("mannequin");
        // Pulling at the lower leg takes off the jeans alone. The shirt and the raincoat, put on
        // before and after them, stay.
        Game.Drag("mannequin/Body/Torso/Leg Left/Leg Left Lower", -1, -1.5f);
        Assert.Equal("striped-shirt, raincoat", Holds("mannequin" + Torso));
    }

    [Fact]
    public void RosaInHerHighChairRefusesAShirtAndTheRadio()
    {
        Game.GoTo("living");
        Game.LookAt("tom");
        Choose("tom", "Shirt");
        Hand("checked-shirt", "rosa" + Torso);
        Hand("radio", "rosa" + RightHand);
        Hand("rattle", "rosa" + LeftHand);
        // The rattle is the counterpart to the two refusals: it shows that a hand of hers does
        // take a thing that fits.
        Assert.Equal(["sleepsuit", "", "rattle"], [Holds("rosa" + Torso), Holds("rosa" + RightHand), Holds("rosa" + LeftHand)]);
    }

    /// <summary>
    /// Goes by way of the street, so the person must start in a room with a door to it.
    /// </summary>
    private void Visit(string person, string room)
    {
        CarryThroughDoor(person, "street");
        CarryThroughDoor(person, room);
    }

    /// <summary>
    /// Sets the position directly, without a finger, 2.5 to the right of the thing. A thing at x 3
    /// puts the person at 5.5, close enough for the short carry that follows.
    /// </summary>
    private void StandNear(string person, string thing) => Game.Find(person).Position = new Vector3(Game.Find(thing).Position.x + 2.5f, 0.4f);

    /// <summary>Takes a thing from where it is, however far that is, and lets it go at a socket.</summary>
    private void Hand(string thing, string socket, string? name = null)
    {
        // Kept from the start, because the rename at the end must reach this very object, whatever
        // else bears the same name by then.
        var taken = Game.Find(thing).GameObject;
        Game.LookAt(thing);
        Game.Run(0.1f);
        // The finger goes down and pulls the thing a little, but is not lifted. The thing
        // therefore stays in hand while the view moves to the socket, and the second script
        // carries on with the same finger and lets go there.
        Game.Play($"0 down {Game.At(thing)}\n0.1 move {Game.At(thing, up: -0.5f)}");
        Game.LookAt(socket);
        Game.Play($"0.2 move {Game.At(socket)}\n0.4 up\n1 move 0 0 9");
        taken.Name = name ?? thing;
    }
}
