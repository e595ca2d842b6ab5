/*
 * Plays the living room: a vase that breaks, is thrown away, set down or filled, a rocking horse
 * that refuses adults, and a hair dryer that turns to a head. Drag does a whole move including the
 * release, while Hold keeps the finger down so that the dryer can be watched at work. Home
 * positions are noted before a thing is moved and compared once the clock has run past its return.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Items;

/// <summary>The living room's vase, rocking horse and hair dryer.</summary>
public sealed class VaseTests() : RoomPlay("living")
{
    private const string Neck = "vase/Neck";

    [Theory]
    [InlineData("waits")]
    [InlineData("quits")]
    [InlineData("goes out")]
    public void A_dropped_vase_breaks_and_comes_back(string meanwhile)
    {
        var home = Game.Find("vase").Position;
        Game.LookAt("vase");
        Game.Drag("vase", 1.3f, -0.3f);
        Assert.True(IsShown("vase/Shards") && !IsShown("vase/Look"));
        // "waits" matches neither condition, so that case stays in the room for the whole time.
        if (meanwhile == "quits") Restart();
        if (meanwhile == "goes out") GoOutAndReturn();

        Game.Run(13);
        // The daisy does not go back into the vase's neck. It lies on something with a
        // PlacementCollider and must still be visible.
        Assert.NotNull(Game.Find("daisy").Parent?.Get<PlacementCollider>());
        Assert.True(IsShown("vase/Look") && !IsShown("vase/Shards") && IsShown("daisy"));
        Assert.InRange((Game.Find("vase").Position - home).Length, 0, 0.1f);

        Game.LookAt("vase");
        Game.Drag("vase", 1.3f, -0.3f);
        // Breaks the vase a second time. The shards must be fully opaque again, whatever the first
        // return did to their colour.
        Assert.Equal((true, 1), (IsShown("vase/Shards"), Picture("vase/Shards").Color.a));
    }

    [Fact]
    public void Thrown_away_it_comes_back_and_so_does_the_bow_that_it_wore()
    {
        var home = Game.Find("vase-bow").Position;
        Put("vase-bow", Neck);
        Hold("vase", "bin/Inside", up: -0.6f);
        LetGo();
        Assert.Equal("vase", Holds("bin/Inside"));

        Restart();
        Game.Run(31);
        Assert.True(IsShown("vase/Look") && IsShown("vase-bow") && IsShown("daisy"));
        // The bow was thrown away inside the vase but returns to its own place and not to the
        // neck.
        Assert.InRange((Game.Find("vase-bow").Position - home).Length, 0, 0.1f);
    }

    [Fact]
    public void Set_down_it_stays_whole()
    {
        Game.LookAt("vase");
        // Moves it far down to the floor and then sideways there, and neither may count as a fall
        // that breaks it.
        Game.Drag("vase", 0, -4.6f);
        Game.Drag("vase", 1, 0);
        Assert.InRange(Game.Find("vase").Position.y, 0, 2);
        Assert.True(IsShown("vase/Look"));
    }

    [Fact]
    public void It_takes_one_flower_of_each_kind_and_a_bow_besides()
    {
        foreach (var thing in new[] { "tulip", "second tulip" }) Put(thing, Neck);

        // The second tulip is sent to the armchair so that it cannot be mistaken for one of the
        // vase's flowers.
        Put("second tulip", "armchair");
        foreach (var thing in new[] { "aster", "vase-bow" }) Put(thing, Neck);

        Restart();
        Assert.Equal(["daisy", "tulip", "aster", "vase-bow"], Game.Find(Neck).Children.Select(static held => held.Name));
        // Four things hang in the neck, but Count is 3 with a limit of 3: the bow takes no
        // flower's place. Once it is gone, count and children agree.
        Assert.Equal((3, 3), (Game.Find<Socket>(Neck).Count, Game.Find<Socket>(Neck).maxAcceptedItems));

        Put("vase-bow", "fireplace");
        Assert.Equal((3, 3), (Game.Find<Socket>(Neck).Count, Game.Find(Neck).ChildCount));
    }

    [Fact]
    public void The_horse_is_for_small_people()
    {
        var grownUp = Game.Find("sofa").GetBelow<CharacterController>()!.Name;
        Put(grownUp, "rocking-horse/Horse/Saddle");
        Assert.Equal("nothing", Holds("rocking-horse/Horse/Saddle"));

        Put(grownUp, "armchair");
        Hold("rosa/Body/Head/Touch", "rocking-horse/Horse/Saddle");
        // The finger holds rosa by the head, so it stays 1 above the saddle for her body to meet
        // it.
        Game.Play($"0.1 move {Game.At("rocking-horse/Horse/Saddle", up: 1)}");
        LetGo();
        Assert.Equal("rosa", Holds("rocking-horse/Horse/Saddle"));
    }

    [Fact]
    public void The_hair_dryer_turns_to_the_head_and_blows_until_the_room_is_saved()
    {
        const string Head = "rosa/Body/Head/Dryer Socket";
        Hold("hair-dryer", Head);
        Game.Play($"0.3 move {Game.At(Head, 0.2f, 0.6f)}\n0.9 move {Game.At(Head, 1, 0.6f)}");
        Assert.True(Game.Find<ParticleSystemEntity>("hair-dryer/Look/Nozzle").IsEmitting);
        // The dryer is to the right of the head, so a nozzle further left than the dryer points at
        // it.
        Assert.True(Game.Find("hair-dryer/Look/Nozzle").Position.x < Game.Find("hair-dryer").Position.x);

        // The finger is still down here. The saved dryer must come back switched off, unturned and
        // at normal scale.
        Restart();
        Game.Run(1);
        Assert.False(Game.Find<ParticleSystemEntity>("hair-dryer/Look/Nozzle").IsEmitting);
        Assert.Equal((Vector3.One, 0), (Game.Find("hair-dryer/Look").LocalScale, Game.Find("hair-dryer/Look").EulerAngles.z));
    }
}
