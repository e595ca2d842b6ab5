/*
 * Combines things from different rooms, and once from two games, and checks that they still fit
 * together after doors, tubes, the drawer and a restart. The tests are long on purpose in their
 * order: each step needs the state that the one before has left, and the checks come mostly after
 * Restart, when only what was kept can be found. Hold leaves the finger down until LetGo, while
 * Put does the whole move. Fetch brings somebody out of the drawer and closes it again. Names such
 * as Mouth and Drawer come from the base class.
 */
using Framework.Core;
using Framework.Custom;
using Framework.Extensions;
using Game.Tests.Ui;

namespace Game.Tests.Content;

/// <summary>Things that were made far apart come together, and go through a door and a restart.</summary>
public sealed class MeetingTests : MenuPlay
{
    private const string Head = "/Body/Head/Touch";
    private const string Hair = "/Body/Head/Hat Socket";
    private const string Hand = "/Body/Torso/Arm Left/Hand Left Socket";

    [Fact]
    public void A_skater_in_a_dyed_shirt_is_too_small_for_his_board_only_for_a_while()
    {
        Start("workshop");
        Put("white shirt", "clothes-machine/Drum");
        Press("clothes-machine/Colours/leaf");
        Press("clothes-machine/Go");
        // The colour is kept as text here, because the machine and the shirt are in different
        // rooms when the two are compared.
        var leaf = Picture("clothes-machine/Colours/leaf").Color.ToString();
        TakeThrough("white shirt", "door-to-street");
        Put("white shirt", "noa/Body/Torso");
        Game.GoTo("tower");
        TakeThrough("shrinking seed", "door-to-street");
        Hold("shrinking seed", "noa" + Mouth, seconds: 1.2f);
        LetGo();

        Put("noa", "skateboard/Deck");
        Game.KeepPicture("small-skater.png");
        // While noa is small the board must not take him. After five more seconds the same move
        // has to work.
        Assert.Equal("nothing", Holds("skateboard/Deck"));
        Game.Run(5);
        Put("noa", "skateboard/Deck");
        // The script has no "up", so the finger still holds the board when GoThrough takes the
        // view to the next room.
        Game.Play($"0 down {Game.At("skateboard", -0.8f)}\n0.1 move {Game.At("skateboard", -0.8f, 0.5f)}");
        GoThrough("door-to-living");
        Restart();
        Game.LookAt("noa");
        Game.KeepPicture("skater-at-home.png");

        // A height scale of 1 shows that he is back to full size, and not only large enough for
        // the board.
        Assert.Equal(("living", "noa", 1), (Rooms.CurrentRoom!.Name, Holds("skateboard/Deck"), Game.Find("noa/Body").WorldScale.y));
        var worn = Game.Find<Outfit>("white shirt").GetClonedRenderers(needTorso: true, needArms: true, needLegs: false, needInactives: false);
        Assert.Contains(leaf, worn.Select(static layer => layer.Color.ToString()));
    }

    [Fact]
    public void A_full_glass_goes_through_the_tube_in_a_bag_and_spills_nothing()
    {
        Start("bedroom");
        // The bag goes ahead through the tube, so that it is in the kitchen when the glass is
        // filled there.
        Put("school-bag", "tube-to-kitchen/Mouth");
        Game.Run(2);
        Game.GoTo("kitchen");
        Press("juice-machine/Red button");
        Game.Run(3);
        // Remembered before the journey, since a full glass at the end could still hold another
        // colour.
        var juice = Game.Find<LiquidItem>("glass").color;
        Press("school-bag");
        Put("glass", "school-bag/Inside");
        Hold("school-bag", "tube-to-bedroom/Mouth", up: -0.2f);
        LetGo();
        Game.Run(2);

        Start("bedroom");
        Game.Run(3);
        TakeThrough("school-bag", "door-to-street");
        Restart();
        Press("school-bag");
        Hold("glass", "noa" + Hand, up: 0.15f);
        LetGo();

        var glass = Game.Find<LiquidItem>("glass");
        Assert.Equal(("glass", true, juice), (Holds("noa" + Hand), glass.IsFull, glass.color));
    }

    [Fact]
    public void A_foamy_head_comes_out_of_the_drawer_clean_and_takes_foam_again()
    {
        Start("salon");
        Assert.True(Wash("pink-shampoo") > 30);
        Choose("Men");
        PutAway("emil/Body/Torso/Arm Left");
        Assert.False(IsHere("emil"));

        Restart();
        Fetch("emil", "Men");
        // The foam must be gone after the drawer, and the next wash has to bring more than 30
        // particles again, so the head is clean but not closed to foam.
        Assert.Equal(0, Foam());
        Assert.True(Wash("blue-shampoo") > 30);

        int Foam() => Game.Find<ParticleSystemEntity>("emil/Body/Head/Foam").particleSystem.Count;

        int Wash(string shampoo)
        {
            Hold(shampoo, "emil" + Hair, seconds: 1.2f);
            // The bottle is taken back to the shelf before it is let go, so it does not stay on
            // the head.
            MoveTo("Shampoo shelf");
            LetGo();
            return Foam();
        }
    }

    [Fact]
    public void Who_is_lifted_out_of_the_drawer_up_in_the_tree_house_is_there_after_a_quit()
    {
        Start("kitchen");
        Game.GoTo("garden");
        Game.LookAt("tree house");
        Game.Run(0.6f);
        Game.Tap("tree house buttons/Up");
        Game.Run(1);
        Choose("Girls");
        Lift("mia", y: 200);
        Game.KeepPicture("drawer-in-the-tree.png");

        Restart();
        // She was lifted out while the view was up in the tree, so the tree house has to be above
        // her in the hierarchy after the restart as well.
        Assert.True(Game.Find("mia").IsChildOf(Game.Find("tree house")));
        TakeThrough("mia" + Head, "arrow-right");
        Assert.Equal(("street", true), (Rooms.CurrentRoom!.Name, IsHere("mia")));
    }

    [Fact]
    public void A_photograph_from_under_the_sea_comes_to_town()
    {
        const string photo = "first photo/Look/Picture";
        Start("living");
        Put("toy-camera", "tom" + Hand);
        Start("reef", game: "merfolk");
        Game.LookAt("wim");
        // Tom was given the camera in the other game, so fetching him here brings it along.
        Fetch("tom", "Men", x: 900);
        Press("toy-camera");
        var taken = Game.Find<KeptPicture>(photo).Png;
        Assert.NotEmpty(taken);
        Put("first photo", "wim" + Hand);

        Start("kitchen");
        Fetch("wim", "Boys", x: 800);
        TakeThrough("first photo", "door-to-street");
        Restart();
        Assert.Equal("street", Rooms.CurrentRoom!.Name);
        // The picture is compared byte by byte with the one taken under the sea, so an empty or
        // newly drawn photograph would not pass.
        Assert.Equal(taken, Picture(photo).Sprite!.Texture.Png);
    }

    [Fact]
    public void A_wig_that_falls_off_a_child_is_as_large_as_before()
    {
        Start("salon");
        var wig = Bring("clown-wig", Game.Find("nico").Position.x - 2);
        Put(wig, "nico" + Hair);
        Put("nico/Body/Torso/Arm Left", "hair-machine/Place to sit");
        Press("hair-machine/OK");
        Game.Run(3);
        // The scale is rounded to three places because a tuple is compared exactly, and resizing
        // along with a child's head can leave a tiny remainder.
        Assert.Equal(("floor", 1f), (Game.Find(wig).Parent!.Name, MathF.Round(Game.Find(wig).WorldScale.x, 3)));
    }

    [Theory]
    [InlineData("before")]
    [InlineData("in the chair")]
    public void A_wig_does_not_keep_the_hair_machine_from_its_work(string putOn)
    {
        const string chair = "hair-machine/Place to sit";
        Start("salon");
        if (putOn != "before") Put("coco", chair);
        Put(Bring("clown-wig"), "coco" + Hair);
        Assert.False(IsShown("coco/Body/Head/Hair"));
        // With the wig already on, she is gripped by the mouth, so that the finger takes her and
        // not the wig.
        if (putOn == "before") Put("coco" + Mouth, chair);

        Press("hair-machine/OK");
        Game.Run(2);
        Restart();
        // Both parts count: the front hair must have the machine's new shape, and the hair must be
        // visible again.
        Assert.Equal(("hair-whirl-front", true), (Picture("coco/Body/Head/Hair/Front").Sprite!.Name, IsShown("coco/Body/Head/Hair")));
    }

    /// <summary>
    /// The drawer is closed and given 1.5 seconds before the caller goes on, so it no longer lies
    /// over the room.
    /// </summary>
    private void Fetch(string who, string category, int x = 640)
    {
        Choose(category);
        PullOut(who, x);
        Drawer.Close();
        Game.Run(1.5f);
    }
}
