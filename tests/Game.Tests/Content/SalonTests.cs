/*
 * Plays the salon by touch: shampoo foam, the photo booth, a hat in a small hand and the hair
 * machine. The tests drag and press through the RoomPlay helpers, let game time pass and then read
 * the stage. Several restart in between, to show that a state comes back from the save. Restart
 * replaces the game, so Foam, Picture and Pixels look their objects up at each call instead of
 * keeping them.
 */
using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class SalonTests() : RoomPlay("salon")
{
    private const string Hair = "emil/Body/Head/Hat Socket";
    private const string Card = "photograph(Clone)";

    private ParticleSystem Foam => Game.Find<ParticleSystemEntity>("emil/Body/Head/Foam").particleSystem;

    [Theory]
    [InlineData("cap")]
    [InlineData("clown-wig")]
    public void Foam_stays_on_the_head_and_fades_and_what_is_put_on_ends_it(string cover)
    {
        Hold("pink-shampoo", Hair, seconds: 1.2f);
        MoveTo("photo-booth/Tray");
        LetGo();
        Game.Run(5);
        // Five seconds after the bottle has left, the foam still has to be thick; the 14 seconds
        // that follow bring it to about 19, and by then it must have ended by itself.
        Assert.True(Foam.Count > 30);
        var pink = Foam.StartColor;
        Game.Run(14);
        Assert.False(Foam.IsPlaying);

        Hold("blue-shampoo", Hair, seconds: 1);
        MoveTo("Shampoo shelf");
        LetGo();
        Assert.True(Foam.Count > 30);
        Assert.NotEqual(pink, Foam.StartColor);

        // A copy is named after its template with "(Clone)" added, and the path given to Put below
        // relies on that.
        Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>(cover)!, new Vector3(-5, 1), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
        Game.Run(0.2f);
        Put(cover + "(Clone)", Hair);
        Assert.Equal(0, Foam.Count);
        // The hat is still on, so the same pour that made foam before must now make none.
        Hold("blue-shampoo", Hair, seconds: 1);
        Assert.Equal(0, Foam.Count);
    }

    [Fact]
    public void Foam_on_somebody_who_is_put_away_ends_without_complaint()
    {
        Hold("pink-shampoo", Hair, seconds: 1.2f);
        MoveTo("photo-booth/Tray");
        LetGo();
        // The foam hangs below emil and is switched off with him while it still runs.
        Game.Find("emil").GameObject.SetActive(false);
        Game.Run(12);
        Assert.False(Foam.IsPlaying);
    }

    [Fact]
    public void A_tilt_that_is_cut_short_gives_no_foam_and_a_tilted_bottle_is_saved_upright()
    {
        var pours = 0;
        Game.Find<Shampoo>("pink-shampoo").onShampooAdded += () => pours++;
        Hold("pink-shampoo", Hair);
        // Without seconds, Hold stays over the head for only 0.1 seconds, which is too short to
        // pour. The second visit lasts 0.1 + 0.5 seconds and must pour exactly once.
        MoveTo("Shampoo shelf", seconds: 1);
        Assert.Equal(0, pours);

        MoveTo(Hair, seconds: 0.5f);
        Assert.Equal(1, pours);
        // The finger is still down and the bottle still tilted over the head when the game saves
        // and quits.
        Restart();
        Assert.Equal(0, Game.Find("pink-shampoo/Look").LocalRotation.z, 0.00001f);
    }

    [Fact]
    public void A_photograph_is_carried_home_and_shows_the_same_after_a_restart()
    {
        Press("photo-booth/Button");
        Game.Run(1);
        var nobody = Pixels();
        // The next photograph gets the same name as this one. With the first renamed, Card can
        // only mean the second.
        Game.Find(Card).Name = "first card";

        Put("coco", "photo-booth/Place to sit");
        Press("photo-booth/Button");
        Game.Run(1);
        var coco = Pixels();
        // More than a fifth of the pixels must differ, so a little noise between two pictures of
        // an empty booth would not be enough.
        Assert.True(coco.Zip(nobody).Count(static pair => !pair.First.Equals(pair.Second)) > coco.Length / 5);

        TakeThrough(Card, "door-to-square");
        TakeThrough(Card, "arrow-left");
        TakeThrough(Card, "door-to-kitchen");
        Restart();
        Assert.Equal("kitchen", Rooms.CurrentRoom!.Name);
        // The room and the game have both changed since the picture was taken, so these pixels can
        // only come from the save.
        Assert.Equal(coco, Pixels());
        Assert.Equal(0.88f, Picture(Card + "/Look").Sprite!.Size.x, 0.02f);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(2000)]
    public void A_damaged_photograph_shows_the_blank_card(int bytesLeft)
    {
        Press("photo-booth/Button");
        var kept = Game.Find<KeptPicture>(Card + "/Look");
        // Ten bytes end just behind the eight-byte signature of a PNG; two thousand leave a longer
        // beginning whose rest is missing. The cut bytes are saved and read back by Restart.
        kept.Png = kept.Png[..bytesLeft];
        Complaints.Expect("is damaged");
        Restart();
        Assert.Equal("photo-card-blank", Picture(Card + "/Look").Sprite!.Name);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(-1, false)]
    [InlineData(float.NaN, false)]
    [InlineData(50, false)]
    [InlineData(1, true)]
    public void A_new_picture_frees_the_old_one_and_a_refused_one_leaves_it(float quality, bool isTaken)
    {
        Press("photo-booth/Button");
        var old = Picture(Card + "/Look").Sprite!;
        if (!isTaken) Complaints.Expect("can not take a picture");
        Game.Find<CameraCapture>("photo-booth/Lens").Capture(Game.Find<Draggable>(Card), RenderTextureFormat.Default, quality);
        Game.Run(0.1f);
        // Both answers must agree with isTaken. Quality 1 frees the old texture and shows another
        // sprite; NaN, 0, -1 and 50 leave the old texture alive and in its place.
        Assert.Equal((isTaken, isTaken), (old.Texture == null, !ReferenceEquals(old, Picture(Card + "/Look").Sprite)));
        Assert.True(IsShown(Card));
    }

    [Theory]
    [InlineData("Left")]
    [InlineData("Right")]
    public void A_large_hat_in_a_small_hand_leaves_the_mouth_free(string side)
    {
        var hand = $"nico/Body/Torso/Arm {side}/Hand {side} Socket";
        Put("pirate-hat", hand);
        Restart();
        Assert.Equal("pirate-hat", Holds(hand));
        Game.LookAt("nico");
        Assert.True(PlayedGame.Gets(Game.Find<Draggable>("nico"), Game.Find("nico" + Mouth).Position));
    }

    [Fact]
    public void A_new_hairstyle_leaves_a_moustache_where_it_is_and_gives_nobody_one()
    {
        const string chair = "hair-machine/Place to sit";
        Put("emil/Body/Torso/Arm Left", chair);
        Press("hair-machine/OK");
        Game.Run(3);
        // Emil has to leave the chair before coco can be served.
        Put("emil/Body/Torso/Arm Left", "photo-booth/Tray");
        Put("coco/Body/Torso/Arm Left", chair);
        // Two pages on, the machine offers another hairstyle than the one emil got. Each page gets
        // half a second before the next press.
        for (var page = 0; page < 2; page++)
        {
            Press("hair-machine/Up");
            Game.Run(0.5f);
        }

        Press("hair-machine/OK");
        Game.Run(3);
        Restart();
        // Emil keeps his moustache. For coco the null means that the facial picture has no sprite
        // at all.
        Assert.Equal(("hair-whirl-front", "hair-beard-moustache"), Hairdo("emil"));
        Assert.Equal(("hair-parting-front", null), Hairdo("coco"));

        (string, string?) Hairdo(string who) => (Picture($"{who}/Body/Head/Hair/Front").Sprite!.Name, Picture($"{who}/Body/Head/Hair/Facial").Sprite?.Name);
    }

    private Color32[] Pixels() => Picture(Card + "/Look").Sprite!.Texture.Pixels.ToArray();
}
