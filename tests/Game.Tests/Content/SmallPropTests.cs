/*
 * Plays with the props of the garden and the mirror in the closet, and with props built on the
 * spot that lack a part. Things are found by name, so a copy gets a name of its own before it is
 * put somewhere. Flowers counts only what still hangs below the bush, so one that is carried off
 * or posted drops out of it.
 */
using Framework.Core;
using Framework.Custom;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>The flower bush, the apple tree and the mirror; and props that were put together wrongly.</summary>
public sealed class SmallPropTests() : RoomPlay("garden")
{
    private const string Bush = "flower-bush";

    private List<Draggable> Flowers => Game.Find(Bush).GetAllBelow<Draggable>();

    [Fact]
    public void Flowers_stay_where_they_were_planted_and_one_that_was_posted_makes_room()
    {
        Game.LookAt(Bush);
        Game.Play($"0 down {Game.At(Bush)}\n0.1 up");
        var place = Assert.Single(Flowers).Transform.Position;
        Restart();
        Assert.Equal((place, Vector3.One), (Flowers[0].Transform.Position, Flowers[0].Transform.LocalScale));

        // Beside its petals, but within the room it needs.
        Game.LookAt(Bush);
        Game.Tap(Bush, right: 0.32f);
        Assert.Single(Flowers);

        // One unit to the side is far enough from the first flower for a second one to grow.
        Game.Tap(Bush, right: 1);
        Flowers[1].Name = "Posted flower";
        Put("Posted flower", "mailbox-to-street/Mouth");
        Game.Run(1.5f);
        Assert.Throws<KeyNotFoundException>(() => Game.Find("Posted flower"));
        Game.LookAt(Bush);
        // This is the very place of the posted flower; the count comes back to two only if the
        // bush has given the place free.
        Game.Tap(Bush, right: 1);
        Assert.Equal(2, Flowers.Count);
    }

    [Fact]
    public void A_flower_picked_as_it_opens_has_its_full_size()
    {
        Game.LookAt(Bush);
        Game.Play($"0 down {Game.At(Bush)}\n0.1 up\n0.15 move 0 0 9");
        // Kept here because the flower leaves the bush with the drag, after which Flowers no
        // longer finds it.
        var flower = Flowers[0].Transform;
        Game.Drag(Bush, 3, 0);
        Assert.Empty(Flowers);
        Assert.Equal(1, flower.WorldScale.x, 0.01f);
    }

    [Fact]
    public void Apples_fall_from_the_tree_and_those_left_lying_vanish()
    {
        var tree = Game.Find<SimpleSpawner>("apple-fall");
        List<GameObject> apples = [];
        // Gathers the apples in the order they fall, which the last check relies on.
        tree.OnItemSpawned += apples.Add;
        Game.Run(26);
        Assert.InRange(Assert.Single(apples).Transform.Position.y, 0, 4);
        apples[0].Name = "Kept apple";
        Put("Kept apple", Bush);

        // After 113 seconds in all, four have fallen. The first lives on because it was put into
        // the bush, the second has lain too long, and the last two still have time.
        Game.Run(87);
        Assert.Equal([true, false, true, true], apples.Select(static apple => apple.IsAlive()));
    }

    [Theory]
    [InlineData(512, "Still glass")]
    [InlineData(600, "Glass")]
    public void The_mirror_is_live_only_with_memory_to_spare(int megabytes, string glass)
    {
        // Set before the closet is entered, since the mirror settles there which glass it keeps.
        // The other one must be gone from its children, not just switched off.
        Game.Stage.Device.MemoryMegabytes = megabytes;
        Game.GoTo("closet");
        var kept = Assert.Single(Game.Find("dressing-mirror").Children, static part => part.Name is "Glass" or "Still glass");
        Assert.Equal((glass, true), (kept.Name, kept.GameObject.IsActive));
    }

    [Theory]
    [InlineData(typeof(Zorvi1RandomSpawner), "will drop nothing")]
    [InlineData(typeof(SmokeExhaust), "will not work")]
    [InlineData(typeof(GraffitiWall), "The zone is null!")]
    [InlineData(typeof(Blackboard), "no surface")]
    public void A_prop_that_lacks_a_part_says_so_once_and_does_nothing(Type kind, string complaint)
    {
        Game.Run(0);
        var prop = new GameObject("Odd prop");
        var clickable = prop.Add<Clickable>();
        prop.Add(kind);

        // Listening starts before the first frame of the prop, so no complaint is missed; the tap
        // after it must not bring a second.
        var told = Complaints.Expect(complaint);
        Game.Run(0.1f);
        clickable.SimulateTap();
        Game.Run(0.5f);
        Assert.Single(told);
    }
}
