/*
 * Puts clothes, hats, wigs, glasses and mittens on people and checks which socket holds them, how
 * they lie there and what they push out. Give carries a thing with the finger, as a player would,
 * while HoldMe puts it into a socket directly where the way there is not what is tested. Several
 * tests restart the game in between, so the same rules are checked on what comes back from the
 * save. Holds lists a socket's things by name, in their order in the socket.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Characters;

/// <summary>What people are given to wear sits on them as it was drawn, however they stood, sat or lay when it came.</summary>
public sealed class WearingTests : PeoplePlay
{
    private const string Hat = "/Body/Head/Hat Socket", Wig = "/Body/Head/Wig Socket", Neck = "/Body/Torso/Neck Socket";
    private const string RightGlove = "/Body/Torso/Arm Right/Glove Right Socket", LeftGlove = "/Body/Torso/Arm Left/Glove Left Socket";

    [Theory]
    [InlineData("ada", "bed", "Inside")]
    [InlineData("ben", "bed", "Inside")]
    [InlineData("pip", "cot", "Inside")]
    [InlineData("ada", "dentist-chair", "Chair/Place to sit")]
    [InlineData("pip", "chair", "Place to sit")]
    public void It_has_the_turn_and_the_place_of_the_head_also_once_they_are_up_again(string person, string furniture, string place)
    {
        Bring(furniture, 0, up: 1.3f);
        var wearer = Bring(person, 3).Get<CharacterBase>()!;
        Game.Find<Socket>($"{furniture}/{place}").HoldMe(wearer.GameObject);
        Game.Run(0.3f);

        // Cap and crown go to the same socket. Each must be in it right after it was given, but
        // the crown takes the cap's place, which is why AssertAsDrawn does not look for the cap.
        foreach (var (thing, socket) in new[] { ("cap", Hat), ("sunglasses", Head), ("headscarf", Wig), ("crown", Hat) })
        {
            Give(thing, person + socket);
            Assert.Contains(thing, Holds(person + socket));
        }

        AssertAsDrawn();
        wearer.Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        Restart();
        AssertAsDrawn();

        void AssertAsDrawn() => Assert.All(new[] { "crown", "sunglasses", "headscarf" }, thing =>
        {
            var worn = Game.Find(thing);
            Assert.Equal(0, worn.LocalPosition.Length, 0.001f);
            // A turn of 359.95 is as good as straight: the remainder makes it -0.05, which is
            // within the tolerance.
            Assert.Equal(0, MathF.IEEERemainder(worn.LocalEulerAngles.z, 360), 0.1f);
        });
    }

    [Fact]
    public void What_was_saved_askew_is_straight_at_the_next_start()
    {
        Bring("ada", 0);
        Game.Find<Socket>("ada" + Hat).HoldMe(Bring("cap", 3));
        // Turns the cap behind the socket's back, so that the save holds a crooked one.
        Game.Find("cap").LocalEulerAngles = new Vector3(0, 0, -75);
        Restart();
        Assert.Equal(0, Game.Find("cap").LocalEulerAngles.z);
    }

    [Theory]
    [InlineData(RightGlove, RightHand)]
    [InlineData(LeftGlove, LeftHand)]
    public void Mittens_lie_along_the_hands_whatever_these_held_when_they_were_put_on(string glove, string hand)
    {
        Bring("ada", 0);
        // The apple goes in first, because the mittens have to be put on while the hand holds
        // something. It is dropped before they are measured.
        Game.Find<Socket>("ada" + hand).HoldMe(Bring("apple", 3));
        Give("red-mitten", "ada" + glove);
        Game.Find("apple").Get<SocketHandlerBase>()!.DiscardFromCurrentSocket(drop: true);
        Game.Run(0.3f);

        foreach (var side in new[] { RightGlove, LeftGlove })
        {
            // One mitten was given, yet each hand must now wear exactly one.
            var mitten = Assert.Single(Game.Find<Socket>("ada" + side).elements);
            Assert.Equal(0, mitten.Transform.LocalEulerAngles.z, 0.01f);
        }
    }

    [Theory]
    [InlineData(LeftGlove, LeftHand, "rag-doll")]
    [InlineData(RightGlove, RightHand, "launching-rocket")]
    public void A_mitten_goes_on_a_hand_that_holds_something_broad(string glove, string hand, string broad)
    {
        Bring("ada", 0);
        Give(broad, "ada" + hand);
        // From here on the broad thing is held as the save restored it, not as the finger left it.
        Restart();
        Give("red-mitten", "ada" + glove);
        Assert.Equal((broad, "red-mitten"), (Holds("ada" + hand), Holds("ada" + glove)));
    }

    [Theory]
    [InlineData("ada")]
    [InlineData("ben")]
    public void Clothes_go_on_over_the_head_too(string person)
    {
        Bring(person, 0);
        // The finger lets go over the face, but the hoodie has to end up in the torso's socket.
        Give("hoodie", person + "/Body/Head/Face");
        Assert.Contains("hoodie", Holds(person + Torso));
    }

    [Theory]
    [InlineData("chair")]
    [InlineData(null)]
    public void Old_clothes_lie_beside_their_wearer_each_in_a_place_of_its_own(string? seat)
    {
        var ada = Bring("ada", 0).Get<CharacterBase>()!;
        if (seat is not null) Bring(seat, 0, up: 1.3f).GetBelow<Socket>()!.HoldMe(ada.GameObject);
        foreach (var garment in new[] { "shorts", "flares", "hoodie", "sun-dress" })
        {
            ada.socketData.outfit!.HoldMe(Bring(garment, -6));
            Game.Run(1.5f);
        }

        // Ada comes in a striped shirt and jeans. Shorts, flares, hoodie and sun-dress follow one
        // by one, and each pushes out what it cannot be worn with. At the end the shirt, the jeans
        // and the first three lie about without a character.
        var old = Rooms.CurrentRoom!.SaveScene!.GetAll<Outfit>().FindAll(static garment => garment.character == null);
        Assert.Equal(["flares", "hoodie", "jeans", "shorts", "striped-shirt"], old.Select(static garment => garment.Name).Where(static name => name is "flares" or "hoodie" or "jeans" or "shorts" or "striped-shirt").Order());
        Assert.All(old, garment => Assert.True(MathF.Abs(garment.Transform.Position.x - ada.Transform.Position.x) > 1));
        var places = old.Select(static garment => garment.Transform.Position.x).Order().ToList();
        // The places are sorted, so each is compared with its left neighbour: -5.2 after -6 leaves
        // a gap of 0.8, which is enough.
        Assert.All(places.Skip(1).Zip(places), static pair => Assert.True(pair.First - pair.Second > 0.5f));
    }

    [Theory]
    [InlineData(null, Head, "sunglasses", "moustache", "clown-nose")]
    [InlineData(null, Head, "moustache", "glasses")]
    [InlineData(null, Neck, "warm-scarf", "cape")]
    [InlineData("clown-wig", Head, "clown-nose", "glasses")]
    [InlineData("headscarf", Head, "glasses")]
    [InlineData("powdered-wig", Hat, "cap")]
    [InlineData("mermaid-wig", Neck, "warm-scarf", "wings")]
    public void What_goes_together_is_worn_together(string? wig, string socket, params string[] things)
    {
        Bring("ben", 0);
        if (wig is not null) Give(wig, "ben" + Wig);
        foreach (var thing in things) Give(thing, "ben" + socket);
        // The whole list is compared, so nothing may be pushed out, nothing added, and the order
        // must be that of putting on.
        Assert.Equal(string.Join(", ", things), Holds("ben" + socket));
    }

    [Theory]
    [InlineData(Head, "glasses", "sunglasses")]
    [InlineData(Neck, "cape", "wings")]
    [InlineData(Hat, "cap", "crown")]
    public void Of_one_kind_the_last_is_worn(string socket, string first, string last)
    {
        Bring("ben", 0);
        Give(first, "ben" + socket);
        Give(last, "ben" + socket);
        Assert.Equal(last, Holds("ben" + socket));
    }

    [Theory]
    [InlineData(RightHand)]
    [InlineData(LeftHand)]
    public void A_glass_in_a_hand_is_filled_and_over_the_mouth_the_jug_is_drunk(string hand)
    {
        Bring("ada", 0);
        Game.Find<Socket>("ada" + hand).HoldMe(Bring("glass", 4));
        var jug = Bring("jug", 3).Get<LiquidItem>()!;
        jug.amount = 3;

        Game.LookAt("ada");
        Game.Play($"0 down {Game.At("jug")}\n0.3 move {Game.At("glass/Rim")}");
        Game.Run(1.5f);
        var poured = Game.Find<LiquidItem>("glass").amount;
        Assert.True(poured > 0.2f);
        Assert.Equal(3, poured + jug.amount, 0.1f); // a sip on the way past the face

        // The play before had no "up", so the finger still holds the jug and goes on from the
        // glass. Near the mouth drinking comes first: the glass must get no more, whichever hand
        // holds it.
        Game.Play($"0 move {Game.At("ada" + Mouth, right: hand == LeftHand ? 0.3f : -0.3f, up: 0.1f)}");
        Game.Run(1);
        Assert.True(jug.drinking);
        Assert.Equal(poured, Game.Find<LiquidItem>("glass").amount, 0.01f);
    }

    [Fact]
    public void A_hat_that_is_only_held_over_a_foamy_head_leaves_the_foam()
    {
        Bring("ada", 0);
        Bring("cap", 3);
        Game.Find<ShampooReceiver>("ada/Body/Head").PlayShampooParticles(null);
        Game.Run(1);

        Game.LookAt("ada");
        // The cap hovers over the head, moves 3 to the right and is let go there, so it is never
        // put on.
        Game.Play($"0 down {Game.At("cap")}\n0.3 move {Game.At("ada" + Hat)}\n0.8 move {Game.At("ada" + Hat, right: 3)}\n1 up");
        Assert.True(Foam() > 10);
        Game.Carry("cap", "ada" + Hat);
        // Counts the particles still alive, so it is not enough that the foam stops: what is there
        // has to be gone when the cap is on.
        Assert.Equal(0, Foam());

        int Foam() => Game.Find<ParticleSystemEntity>("ada/Body/Head/Foam").particleSystem.Count;
    }
}
