/*
 * Plays scenes with people on the garden's lawn and checks their poses, sockets, rings, faces and
 * colours. A test brings what it needs by template, acts through a played finger or straight
 * through a component, and reads the result back by path. Restart quits the game and starts a new
 * one on the same folder, so it shows what was saved. Components fetched before it belong to the
 * game that was quit and have to be looked up again.
 */
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Characters;

public sealed class PeopleTests : PeoplePlay
{
    [Theory]
    [InlineData("chair", "Place to sit", CharacterState.Sitting)]
    [InlineData("bed", "Inside", CharacterState.Sleeping)]
    public void WhoeverADesignerPutsInAPlaceTakesItsPose(string furniture, string place, CharacterState pose)
    {
        var scene = Rooms.CurrentRoom!.SaveScene!;
        using (Game.Stage.Loads.Open())
        {
            var socket = Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>(furniture)!, scene).Transform.Find(place);
            // Ada is copied straight below the socket's transform and no HoldMe is called, so her
            // pose has to come from where she hangs in the scene.
            Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("ada")!, socket).Name = "ada";
        }

        Game.Run(0.2f);
        var ada = Person("ada");
        Assert.Equal(pose, ada.state);
        Assert.Equal("striped-shirt, jeans", Holds("ada" + Torso));

        var designed = ada.Transform.LocalPosition;
        var held = ada.Get<SocketHandlerBase>()!.CurrentSocket!;
        held.TryToRemove(ada.GameObject, drop: false, supressErrors: false);
        Assert.True(ada.socketData.mouth!.Enabled);
        // Taking her out and holding her again must give the height she had by design, so both
        // ways into a place have to agree.
        held.HoldMe(ada.GameObject);
        Assert.Equal(designed.y, ada.Transform.LocalPosition.y, 0.01f);
    }

    /// <summary>Nobody has left a place by coming back, or by being copied.</summary>
    [Fact]
    public void WhatIsWiredToLeavingAPlaceHappensOnlyThen()
    {
        Bring("chair", -2, up: 1.4f);
        Bring("apple", 3);
        // The apple is the witness: when ada's socketRemove fires, the listener renames it to
        // "left". Copying her, restarting, and carrying her to the chair must leave the name
        // alone, and dragging her off the chair must change it.
        Bring("ada", 0).Get<SocketHandlerBase>()!.socketRemove.listeners = [new FrameworkEventListener(Game.Find("apple").GameObject, "set_Name", null, ["left"])];
        Platform.Object.Copy(Game.Find("ada").GameObject).Name = "copy";
        Restart();
        Assert.Equal("apple", Game.Find("apple").Name);

        Game.Carry("ada", "chair/Place to sit");
        Restart();
        Assert.Equal("apple", Game.Find("apple").Name);
        Game.Drag("ada", 3, 0);
        Assert.Equal("left", Game.Find("left").Name);
    }

    [Fact]
    public void HandsNeverTakeABaby()
    {
        Bring("ada", 0);
        var rosa = Bring("rosa", 2).Get<DraggableSocketHandler>()!;
        // Her tags now name the right hand, so a refusal cannot come from a missing tag.
        rosa.tagData = [new(SocketTagValues.CHARACTER_HAND_RIGHT!)];

        Game.Carry("rosa", "ada" + RightHand);
        Assert.Empty(Holds("ada" + RightHand));
    }

    [Fact]
    public void ARingLiesAboveWhatStandsBeforeItsOwner()
    {
        Bring("chair", 0, up: 1.6f);
        Bring("ada", 3);
        Game.Carry("ada", "chair/Place to sit");
        Bring("table", -1, up: 0.8f);
        Bring("tom", -1.6f, up: 0.4f);
        // Taken as the middle of the view, this x puts ada half a unit inside the right edge,
        // where her ring has no room on that side.
        Rooms.MoveCamera(Game.Find("ada").Position.x - Camera.Main!.WorldRect.width / 2 + 0.5f);

        OpenRing("ada");
        AssertWithinReach("ada/Menu Emotions", buttons: 9);
    }

    [Fact]
    public void ABabysRingHasOneButtonForClothesAndALaughingFaceDoesNotBlink()
    {
        Bring("rosa", 0);
        Game.LookAt("rosa");
        OpenRing("rosa");
        Assert.EndsWith("ring-cry, ring-suit", Shows("rosa/Menu Emotions"));

        var blinks = 0;
        Game.Tap("rosa/Menu Emotions/Laugh");
        // Counting starts after the tap, so blinks from before the laugh do not matter. The
        // counter is not reset for the smile, which works because it has just been shown to be 0.
        FaceOf("rosa").onBlink += () => blinks++;
        Game.Run(6.5f);
        Assert.Equal(0, blinks);
        Choose("rosa", "Smile");
        Game.Run(6.5f);
        Assert.InRange(blinks, 2, 4);
    }

    [Fact]
    public void ARingThatIsStillOpeningShutsWhenItsOwnerIsCarriedOff()
    {
        Bring("ada", 0);
        Game.LookAt("ada");
        // A quick tap, then a second press that carries her off at 0.5 s. The places are worked
        // out before the play starts, so both moves lead to 2 right and 1 up of where she first
        // stood.
        Game.Play($"0 down {Game.At("ada")}\n0.1 up\n0.2 down {Game.At("ada")}\n0.5 move {Game.At("ada", 2, 1)}\n1.2 move {Game.At("ada", 2, 1)}");
        Assert.Empty(Shows("ada/Menu Emotions"));
    }

    [Fact]
    public void OfTwoHeadsCloseTogetherTheOneUnderTheBottleFoams()
    {
        Bring("ada", 0);
        Bring("ben", 0.8f);
        Bring("pink-shampoo", 4);
        Game.LookAt("ada");
        HoldOver("ben");
        Assert.Equal((false, true), (Foams("ada"), Foams("ben")));
        HoldOver("ada");
        Assert.True(Foams("ada"));

        // Stays over the head from 0.3 to 1.3 s. There is no "up", so the bottle is still in the
        // finger's hold when the foam is looked at.
        void HoldOver(string person) => Game.Play($"0 down {Game.At("pink-shampoo")}\n0.3 move {Game.At(person + "/Body/Head/Hat Socket")}\n1.3 move {Game.At(person + "/Body/Head/Hat Socket")}");

        bool Foams(string person) => Game.Find<ParticleSystemEntity>(person + "/Body/Head/Foam").IsPlaying;
    }

    [Fact]
    public void MakeUpStaysUntilTheFlannelWipesItOff()
    {
        Bring("otto", 0);
        Bring("ben", 0.8f); // on whom nothing of it lands
        var (own, bens) = (Colours("otto"), Colours("ben"));
        foreach (var thing in new[] { "lipstick", "blusher", "eye-shadow", "hair-chalk" }) Give(thing, "otto" + Head);
        Restart();
        // Four things have to change all five parts, so one of them must colour more than one
        // part.
        Assert.All(Colours("otto").Zip(own), static colour => Assert.NotEqual(colour.First, colour.Second));
        Assert.Equal(bens, Colours("ben"));

        Give("flannel", "otto" + Head);
        Game.Run(1);
        Assert.Equal(own, Colours("otto"));

        // What cannot be seen counts as one colour, Clear, whatever its red, green and blue are.
        // Color32 rounds to whole bytes. The array holds values and not the parts themselves, so
        // it can be compared after a restart.
        Color32[] Colours(string person) => FaceOf(person).visualData is var face
            ? [.. new[] { face.mouthOuter, face.cheeksMakeup, face.eyesMakeup, face.eyebrows, face.hair!.front }.Select(static part => (Color32)(part!.Color.a > 0 ? part.Color : Color.Clear))]
            : [];
    }

    [Fact]
    public void AColourThatWasNeverSetIsNoneAndOneThatWasChosenStays()
    {
        using (Game.Stage.Loads.Open())
        {
            var built = Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("ada")!, new Vector3(-3, 0.9f), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
            built.Name = "ada";
            // A fresh VisualData supplies the colours of a face on which nothing was set. They are
            // put in before the load is closed, and afterwards each of the five parts has to show
            // plain white.
            var (own, looks) = (new CharacterFace.VisualData(), built.GetBelow<CharacterFace>(includeInactive: true)!.visualData);
            (looks.eyebrowsColor, looks.mouthColor, looks.hair!.color) = (own.eyebrowsColor, own.mouthColor, default);
            looks.eyesMakeup!.Color = Color.White;
            built.GetAllBelow<Outfit>(includeInactive: true).ForEach(static garment => Array.Clear(garment.tintChannels));
        }

        Game.Run(0.2f);
        Assert.All(Colours(), static colour => Assert.Equal(Color.White, colour));

        var face = FaceOf("ada");
        face.SetColor(face.Get<SpriteRenderer>(), Color.Blue);
        face.ResetFaceColors();
        Game.Run(1.2f);
        Assert.Equal((Color.Blue, Color.White), (face.Get<SpriteRenderer>()!.Color, face.visualData.hair!.front!.Color));

        // White is also how an unset colour shows. Choosing it after black proves that a chosen
        // white replaces the old colour and is saved like any other.
        foreach (var chosen in new[] { Color.Black, Color.White })
        {
            face.SetHairColor(chosen, alsoEyebrows: true);
            face.SetMouthColor(chosen);
            face.SetEyesMakeupColor(chosen);
            Person("ada").Outfits.First().TintLayers(0, chosen);
            Restart();
            Assert.All(Colours(), colour => Assert.Equal(chosen, colour));
            face = FaceOf("ada");
        }

        Color[] Colours() => FaceOf("ada").visualData is var looks
            ? [looks.hair!.front!.Color, looks.eyebrows!.Color, looks.mouthOuter!.Color, looks.eyesMakeup!.Color, Person("ada").Outfits.First().folded[0].renderer!.Color]
            : [];
    }

    [Fact]
    public void TheStoolsPanelSetsTheMoodOfWhoeverSitsThere()
    {
        Bring("mood-stool", 0, up: 1.4f);
        Bring("ben", 3);
        Assert.Empty(Shows("mood-stool/Moods"));

        Game.Carry("ben", "mood-stool/Place to sit");
        Game.Tap("mood-stool/Moods/Panel/Angry");
        Assert.Equal((int)CharacterEmotionType.Angry, FaceOf("ben").currentEmotion);
        Game.Run(9);
        Assert.Empty(Shows("mood-stool/Moods"));
    }

    [Theory]
    [InlineData("target is_character is x", "ben" + Mouth, true)]
    [InlineData("target is_character is x", "mannequin", false)]
    [InlineData("target is_mannequin is x", "mannequin" + Torso, true)]
    [InlineData("target char_age is 2", "ben" + Mouth, true)]
    public void ConditionsKnowPeopleByAnyOfTheirParts(string condition, string path, bool holds)
    {
        // The first part of the path is the template: "ben/Body/Head/Mouth Socket" brings "ben",
        // and "mannequin" brings itself.
        Bring(path.Split('/')[0], 0);
        Assert.Equal(holds, RawConditions.Check(null, Game.Find(path).GameObject, condition));
    }
}
