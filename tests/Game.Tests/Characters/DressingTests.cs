/*
 * Dresses and undresses people and a mannequin, and checks which garments a socket accepts, which
 * it replaces and which sprites are then drawn. Bring places a thing or person in the scene; Give
 * and HoldMe put garments on, the latter straight through the socket. Clothes come off through the
 * ring's buttons, through a drag at the body part that shows them, or through the outfit's own
 * methods. Several tests restart midway, after which objects have to be looked up again.
 */
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Characters;

public sealed class DressingTests : PeoplePlay
{
    private const string Sleeves = "ben/Body/Torso/Arm Right/Arm Right Outfit";

    [Fact]
    public void UnderwearShowsWhereNoShirtAndNoTrousersAre()
    {
        Bring("ben", 0);
        Give("raincoat", "ben" + Torso);
        Assert.Empty(Shows("ben/Body/Torso/Torso Underwear") + Shows("ben/Body/Torso/Pelvis Underwear"));

        Choose("ben", "Shirt");
        Assert.NotEmpty(Shows("ben/Body/Torso/Torso Underwear"));
        Assert.Empty(Shows("ben/Body/Torso/Pelvis Underwear"));
        // With the shirt off, raincoat and shorts are left, and two of these last four buttons are
        // enabled to match.
        Assert.Equal([false, false, true, true], Game.Find<ContextMenu>("ben/Menu Emotions").modules[6..].Select(static button => button.enabled));

        Game.Find<Socket>("ben" + Torso).HoldMe(Bring("sun-dress", 4));
        // The dress pushes out the shorts, as it covers the legs too, but goes under the raincoat
        // without displacing it.
        Assert.Equal("raincoat, sun-dress", Holds("ben" + Torso));

        // A dress is both.
        Choose("ben", "Pants");
        Assert.All(["Torso", "Pelvis", "Leg Left/Leg Left", "Leg Right/Leg Right"], part => Assert.NotEmpty(Shows($"ben/Body/Torso/{part} Underwear")));
    }

    [Theory]
    [InlineData("headscarf")]
    [InlineData("mermaid-wig")]
    [InlineData("clown-wig")]
    [InlineData("powdered-wig")]
    public void AFingerOnTheFaceTakesTheWearerAndOneOnTheHairTakesTheWig(string wig)
    {
        const string Wig = "ben/Body/Head/Wig Socket";
        var ben = Bring("ben", 0);
        Game.Find<Socket>(Wig).HoldMe(Bring(wig, 4));
        Game.LookAt("ben");
        Game.Run(0.5f);

        var start = ben.Transform.Position.x;
        Game.Drag("ben/Body/Head/Face", -2, 0);
        Assert.Equal(start - 2, ben.Transform.Position.x, 0.1f);
        Assert.Equal(wig, Holds(Wig));

        // The press is 0.65 above the middle of the face, where the hair of each wig is drawn. The
        // same finger on the face itself has just moved ben and left the wig on.
        Game.Play($"0 down {Game.At("ben/Body/Head/Face", up: 0.65f)}\n0.3 move {Game.At("ben", 3)}\n0.5 up");
        Assert.Empty(Holds(Wig));
    }

    [Fact]
    public void OneShoeDressesBothFeet()
    {
        const string Left = "ben/Body/Torso/Leg Left/Shoe Left Socket", Right = "ben/Body/Torso/Leg Right/Shoe Right Socket";
        Bring("ben", 0);
        Give("blue-welly", Left);
        // The right foot wears a clone that was made for it, while the left holds the shoe that
        // was given.
        Assert.Equal(("blue-welly", "blue-welly(Clone)"), (Holds(Left), Holds(Right)));
        Assert.False(Game.Find<DraggableSocketHandler>("red-trainer").InSocket);

        // Whichever is pulled, the finger gets the one shoe that there is.
        foreach (var foot in new[] { Right + "/blue-welly(Clone)", Left + "/blue-welly" })
        {
            // Restarting in each round makes sure that shoe and clone still know each other once
            // they have been loaded.
            Restart();
            Game.LookAt("ben");
            Game.Drag(foot, 2.5f, 1);
            Assert.InRange(Game.Find("blue-welly").Position.x - Game.Find("ben").Position.x, 2, 3);
            Assert.Equal(("", ""), (Holds(Left), Holds(Right)));
            // Inactive objects are counted as well, so a clone that was merely hidden when the
            // shoe came off would fail here.
            Assert.Single(Rooms.CurrentRoom!.SaveScene!.GetAll<DraggableTwins>(includeInactive: true), shoe => shoe.Name.StartsWith("blue-welly", StringComparison.Ordinal));

            // Puts the shoe back on the left foot, because the next round begins with both feet
            // dressed and pulls at the other one.
            Game.Carry("blue-welly", Left, right: -0.1f);
        }
    }

    /// <summary>
    /// A baby keeps her sleepsuit when offered a hoodie but changes it for the bee suit, which ben
    /// and the mannequin both refuse. A refused thing leaves the socket as it was.
    /// </summary>
    [Theory]
    [InlineData("rosa", Torso, "hoodie", "sleepsuit")]
    [InlineData("rosa", Torso, "bee-suit", "bee-suit")]
    [InlineData("rosa", RightHand, "toolbox", "")]
    [InlineData("ben", Torso, "bee-suit", "star-shirt, shorts")]
    [InlineData("mannequin", Torso, "bee-suit", "")]
    public void OnlyWhatFitsIsTaken(string person, string socket, string thing, string held)
    {
        Bring(person, 0);
        Give(thing, person + socket);
        Assert.Equal(held, Holds(person + socket));
    }

    [Fact]
    public void APreviewOnlyHidesWhatItWouldReplace()
    {
        var socket = Bring("ben", 0).Get<CharacterBase>()!.socketData.outfit!;
        socket.HoldMe(Bring("raincoat", 3));
        var preview = Bring("waistcoat", 4, name: "waistcoat (Preview)");

        // Not being added to the list keeps the waistcoat out of what the socket holds. The
        // raincoat stays listed but its wide sleeves are hidden, and the short ones of the shirt
        // below come into view.
        socket.HoldMe(preview, new ReceivingSetting { addToElementList = false, disableTweens = true });
        Assert.Equal("star-shirt, shorts, raincoat", Holds("ben" + Torso));
        Assert.Equal("garment-sleeve-short", Shows(Sleeves));

        // Destroying the preview, without removing it from the socket first, must be enough to
        // bring the raincoat back.
        Platform.Object.DestroyNow(preview);
        Assert.Equal("garment-sleeve-wide", Shows(Sleeves));
        Assert.DoesNotContain("waistcoat", Shows("ben"));
    }

    [Fact]
    public void ADyeShowsOnceTheGarmentIsPutOnAgainAndItsCopiesLeaveTheLightWithIt()
    {
        var ben = Bring("ben", 0).Get<CharacterBase>()!;
        var shirt = ben.Outfits.First();
        var designed = shirt.tintChannels[0];
        shirt.TintLayers(0, Color.Blue);
        // The copy on the body keeps the old tint: a dye reaches the copies only when the garment
        // is next put on. The blue sleeve at the end shows that the dye outlasts the restart.
        Assert.Equal(designed, shirt.torsoClone![0]!.Color);
        Restart();

        (ben, shirt) = (Person("ben"), Game.Find<Outfit>("star-shirt"));
        var light = shirt.Get<FlatLightReceiver>()!;
        ben.RemoveOutfitShirt();
        // While worn, the garment's light also covers the copies on the body. Once it is off, only
        // its own renderers may be left in the list.
        Assert.Equal(shirt.GetAllBelow<SpriteRenderer>(includeInactive: true), light.renderers);

        ben.socketData.outfit!.HoldMe(shirt.GameObject);
        Assert.Equal(Color.Blue, shirt.armLeftClone![0]!.Color);
        Assert.Contains(shirt.armLeftClone[0], light.renderers);
    }

    [Fact]
    public void AMannequinsClothesComeOffWhereTheyAreDrawn()
    {
        Bring("mannequin", 0);
        var folded = (BoxCollider2D)Bring("jeans", 3, name: "these jeans").Get<Draggable>()!.draggableCollider!;
        // Size of the folded jeans, noted before they are worn, because taking them off has to
        // restore it along with the offset in hand.
        var size = folded.Size;
        Give("raincoat", "mannequin" + Torso);
        Give("hoodie", "mannequin" + Torso);
        Game.Find<Draggable>("these jeans").yOffsetInHand = 0.3f;
        Game.Carry("these jeans", "mannequin" + Torso);
        // An arbitrary value with four different parts, so that a swapped or lost component shows
        // after the restart.
        Game.Find<CharacterMannequin>("mannequin").outfitDictionary[Game.Find<Outfit>("hoodie")] = new Vector4(1, 2, 3, 4);
        Restart();
        Assert.Equal(new Vector4(1, 2, 3, 4), Game.Find<CharacterMannequin>("mannequin").outfitDictionary[Game.Find<Outfit>("hoodie")]);

        Game.LookAt("mannequin");
        Game.Drag("mannequin/Body/Torso/Leg Left/Leg Left Lower", -2.5f, 0.3f);
        Assert.Equal("raincoat, hoodie", Holds("mannequin" + Torso));
        var jeans = Game.Find<Draggable>("these jeans");
        Assert.Equal((size, 0.3f), (((BoxCollider2D)jeans.draggableCollider!).Size, jeans.yOffsetInHand));

        // The coat lies over the shirt, though that was put on later.
        Game.Play($"0 down {Game.At("mannequin" + Torso, 0.25f)}\n0.5 move {Game.At("mannequin" + Torso, 3)}\n0.7 up");
        Assert.Equal("hoodie", Holds("mannequin" + Torso));
    }
}
