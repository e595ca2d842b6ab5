/*
 * Plays the closet and checks that clothes go where their preview shows them, and that previews
 * leave no trace. While a garment is held over a body, a copy with "(Preview)" in its name hangs
 * in the socket, so these tests look at the scene between Hold and LetGo. The rack tests read the
 * visible places through Shown, which also demands that the row has stopped moving.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Items;

/// <summary>The closet's previews and racks.</summary>
public sealed class TryingOnTests() : RoomPlay("closet")
{
    private const string Head = "otto/Body/Head/Hat Socket";
    private const string Torso = "otto/Body/Torso/Torso Socket";

    [Fact]
    public void A_hat_is_seen_on_the_head_before_it_is_let_go_and_no_preview_is_saved()
    {
        Hold("party-hat", Head);
        // Found once and kept on purpose. The loop wiggles the finger between 0.7 and 0.8 to the
        // right, and the same preview has to live through all 20 frames instead of being made
        // anew.
        var preview = Game.Find(Head + "/party-hat(Preview)(HideOthers)");
        for (var frame = 0; frame < 20; frame++)
        {
            Game.Play($"0 move {Game.At(Head, frame % 2 * 0.1f + 0.7f, 0.3f)}");
            Assert.True(preview != null && !IsShown("rabbit-ears"));
        }

        // The preview sits at the socket's origin and does not follow the finger.
        Assert.InRange(preview.LocalPosition.Length, 0, 0.01f);
        Assert.Equal(Vector3.One, preview.Find("Look")!.LocalScale);

        // The hat was never let go, so after the restart the head wears its old one, and no
        // preview may be among the room's things.
        Restart();
        Assert.Equal("rabbit-ears", Holds(Head));
        Assert.True(IsShown("rabbit-ears") && IsShown("party-hat"));
        Assert.DoesNotContain(Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>(includeInactive: true), static thing => thing.Name.Contains("Preview", StringComparison.Ordinal));

        Put("tall-hat", Head);
        Assert.Equal("tall-hat", Assert.Single(Game.Find(Head).Children).Name);
        Assert.True(IsShown("rabbit-ears"));
    }

    /// <summary>On the head or in the hand below it, and on the nearer of two heads.</summary>
    [Fact]
    public void A_hat_goes_where_it_is_seen()
    {
        const string zoe = "zoe/Body/Head/Hat Socket";
        Game.Carry("zoe", "otto", right: 1.5f);
        List<string> seen = [];
        // Four aims: otto's head, 0.9 and 1.3 below it, and zoe's head, given as a distance from
        // otto's.
        foreach (var (right, up) in ((float, float)[])[(0, 0), (0, -0.9f), (0, -1.3f), (Game.Find(zoe).Position.x - Game.Find(Head).Position.x, 0)])
        {
            Hold("tall-hat", "shoe-rack");
            MoveTo(Head);
            Game.Play($"0 move {Game.At(Head, right, up)}\n0.3 move {Game.At(Head, right, up)}");
            var shown = new[] { Head, zoe }.FirstOrDefault(head => Game.Find(head).Children.Any(static hat => hat.Name.Contains("Preview", StringComparison.Ordinal)));
            LetGo();
            var place = Game.Find<SocketHandlerBase>("tall-hat").CurrentSocket?.Transform;
            // With no preview on either head, the hat must not end in a hat socket. With one, it
            // must end in exactly that socket.
            Assert.Equal(shown is null ? null : Game.Find(shown), place?.Name == "Hat Socket" ? place : null);
            seen.Add(shown ?? "hand");
        }

        // Otto, zoe and "hand" must each occur. Without this the loop would also pass if all four
        // aims had the same result.
        Assert.Equal(3, seen.Distinct().Count());
    }

    [Fact]
    public void A_shirt_goes_to_whom_it_is_seen_on_also_behind_a_baby()
    {
        PutFoot("otto", new Vector2(1.4f, 1.7f));
        Bring("bo", 1.8f);
        Hold("hoodie", Torso);
        // Let go below and beside the middle of the torso, where the baby is in the way.
        LetGo(Game.At(Torso, right: 0.25f, up: -0.7f));
        Assert.Equal(Game.Find(Torso), Game.Find("hoodie").Parent);
    }

    [Fact]
    public void A_wig_covers_the_hair_and_leaves_the_beard()
    {
        Put("clown-wig", Head);
        Restart();
        Assert.Equal("Facial, Facial Shine", Seen());

        // What a hat does to the hair is not seen under the wig.
        Hold("rabbit-ears", "shoe-rack", up: 0.4f);
        LetGo();
        // The hat socket is empty now, but the wig still covers the hair. Taking off the ears must
        // not bring it back.
        Assert.Equal(("nothing", "Facial, Facial Shine"), (Holds(Head), Seen()));

        Put("clown-wig", "mannequin/Body/Head/Hat Socket");
        // With the wig on the mannequin, otto's Front and Shine layers show again beside the
        // beard.
        Assert.Equal("Facial, Facial Shine, Front, Shine", Seen());

        string Seen() => string.Join(", ", Game.Find("otto/Body/Head/Hair").GetAllBelow<SpriteRenderer>().Where(static layer => layer is { Enabled: true, Sprite: not null }).Select(static layer => layer.Name));
    }

    [Fact]
    public void A_garment_hides_only_its_own_kind_and_only_while_it_is_held_there()
    {
        // Collected before the hoodie is held there, so the preview is not among them.
        var worn = Game.Find<Socket>(Torso).elements.Select(static garment => garment.Get<Outfit>()!).ToList();
        Hold("hoodie", Torso, seconds: 0.2f);
        var preview = Game.Find<Outfit>(Torso + "/hoodie(Preview)");
        // A worn garment is hidden if it and the preview are both shirts or both jackets. A shirt
        // stays visible under something that is just a jacket.
        Assert.All(worn, garment => Assert.Equal(!(garment.isShirt && preview.isShirt) && !(garment.isJacket && preview.isJacket), garment.IsActiveAndEnabled));

        MoveTo("hat-rack");
        // The variable is never reassigned, so this comparison turns true because the preview was
        // destroyed.
        Assert.True(preview == null);
        Assert.All(worn, static garment => Assert.True(garment.IsActiveAndEnabled && garment.character != null));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_rack_pages_on_after_the_room_was_left_in_mid_scroll(bool quits)
    {
        Game.LookAt("hat-rack");
        // The script ends 0.15 seconds after the tap, while the row is still moving.
        Game.Play($"0 tap {Game.At("hat-rack/On")}\n0.15 move 0 0 9");
        if (quits) Restart();
        else GoOutAndReturn();

        Assert.Equal("4 5 6", Shown());

        Press("hat-rack/On");
        Game.Run(0.5f);
        // This step moves two places, from 4 to 6. The step back below moves three, from 6 to 3.
        Assert.Equal("6 7 8", Shown());

        Put("crown", "hat-rack/Row/8");
        Assert.Equal("crown", Holds("hat-rack/Row/8"));

        // Ten fingers on both arrows make one step.
        var fingers = Enumerable.Range(1, 10).Select(finger => $"0 tap {Game.At(finger % 2 == 0 ? "hat-rack/On" : "hat-rack/Back")} {finger}");
        Game.Play(string.Join('\n', fingers));
        Game.Run(1);
        Assert.Equal("3 4 5", Shown());
        Put("cap", Head);
        Assert.Equal("cap", Holds(Head));
    }

    [Fact]
    public void One_mitten_warms_both_hands()
    {
        Put("red-mitten", "otto/Body/Torso/Arm Left/Glove Left Socket");
        // The left hand gets the mitten itself and the right hand a copy, hence the name.
        Assert.Equal("red-mitten(Clone)", Holds("otto/Body/Torso/Arm Right/Glove Right Socket"));
    }

    [Theory]
    [InlineData("red-welly", true)]
    [InlineData("green-mitten", false)]
    public void The_shoe_rack_takes_only_shoes(string thing, bool isTaken)
    {
        Put(thing, "shoe-rack/Board");
        Assert.Equal(isTaken, Game.Find(thing).Parent!.Name == "Board");
    }

    private string Shown()
    {
        var places = Game.Find("hat-rack/Row").Children.Where(static place => place.GameObject.IsActive && place.Get<Socket>() is not null).ToList();
        // Exactly three places at these offsets: a row in mid-scroll or a fourth active place
        // fails here, so callers let the scroll finish first.
        Assert.Equal([0, 1.15f, 2.3f], places.Select(static place => MathF.Round(place.LocalPosition.x, 2)));
        return string.Join(' ', places.Select(static place => place.Name));
    }
}
