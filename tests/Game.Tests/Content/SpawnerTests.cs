/*
 * Checks the things that bring forth copies: the balloon stand, the hen, the tissue box, the photo
 * booth, and spawners added to a bench for the purpose. The tests take away, bin or carry off what
 * was made, let time pass or restart, and count what is left. At counts what hangs at a place,
 * while Balloons counts the stand's balloons in the whole room, so together they tell what is on
 * offer from what was taken.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class SpawnerTests() : RoomPlay("square")
{
    private const string Peg = "balloon-stand/Peg";

    private int Balloons => Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Count(static thing => thing.Name.Contains("stand-balloon"));

    [Fact]
    public void The_stand_always_offers_one_balloon_and_never_two()
    {
        TakeBalloon(left: 2);
        // One balloon on the peg and the one just taken make two in the room.
        Assert.Equal((1, 2), (At(Peg).Count, Balloons));

        // The balloon on offer is restored with the room, and the stand must not add another to
        // it.
        Restart();
        Game.Run(2);
        Assert.Equal((1, 2), (At(Peg).Count, Balloons));
        TakeBalloon(left: 3);
        Assert.Equal((1, 3), (At(Peg).Count, Balloons));

        // Only what has a time goes, be it on offer.
        Game.Find<SimpleSpawner>(Peg).destroyAfterSeconds = 5;
        // The balloon taken here was hung up before the time was set, so it stays. The one that
        // follows it is the first to have a time.
        TakeBalloon(left: 4);
        Game.Run(2);
        var offered = At(Peg)[0];
        // Past its five seconds the offered balloon is gone and the next one hangs there, so the
        // numbers remain one on the peg and four in all.
        Game.Run(6);
        Assert.True(offered == null);
        Assert.Equal((1, 4), (At(Peg).Count, Balloons));
    }

    [Fact]
    public void The_hen_lays_on_every_stroke_of_her_timer_while_the_nest_is_empty()
    {
        Game.GoTo("garden");
        Game.Run(14.5f);
        Assert.Empty(At("hen/Straw")[0].GetAll<EventDelayer>());
        // The nest has to be emptied first, or no new egg would be laid; the following 15 seconds
        // then bring exactly one.
        Put("hen/Straw/egg(Clone)", "lina");
        Assert.Empty(At("hen/Straw"));
        Game.Run(15);
        Assert.Single(At("hen/Straw"));
    }

    [Fact]
    public void The_box_hands_a_tissue_to_the_finger_and_stays()
    {
        Game.GoTo("salon");
        var box = Game.Find("tissue-box").Position;
        // The drag starts on the tuft, which is part of the box, yet the box must not move and a
        // new tissue must follow the finger.
        Game.Drag("tissue-box/Look/Tuft", -1, -2);
        Assert.Equal(box, Game.Find("tissue-box").Position);
        Assert.Equal(box.x - 1, Game.Find("tissue(Clone)").Position.x, 0.3f);

        Restart();
        Assert.True(IsShown("tissue(Clone)"));
    }

    [Fact]
    public void The_booth_never_tires_for_one_that_was_thrown_away_makes_way_or_the_oldest_that_lies_about()
    {
        const string hand = "coco/Body/Torso/Arm Left/Hand Left Socket";
        Game.GoTo("salon");
        // Of 26 photographs 24 are left. Number 20 goes because it was thrown away, and number 2
        // because it is the oldest lying about, as number 1 is held in a hand.
        for (var i = 1; i <= 26; i++)
        {
            // In the middle of the row the room is restored, and the numbers given so far must
            // come back with it.
            if (i == 12) Restart();
            Press("photo-booth/Button");
            Game.Run(0.3f);

            // Each bears its number on its border.
            Assert.Single(Borders(), static border => border.Name == "Border").Name = i.ToString();
            if (i == 1) Put("photograph(Clone)", hand);
            if (i == 20) Game.Find<Socket>("pedal-bin/Inside").TryToReceive(Borders().Single(static border => border.Name == "20").GetAbove<Draggable>()!.GameObject);
        }

        Game.KeepPicture("photographs.png");
        Assert.Equal(Enumerable.Range(1, 26).Where(static i => i is not (2 or 20)), Borders().Select(static border => int.Parse(border.Name)).Order());

        // Takes the border by its place below the card and not by its name, since a numbered one
        // is no longer called "Border". That name marks the newest, which is how each press is
        // seen to make exactly one.
        static IEnumerable<Transform> Borders() =>
            Rooms.CurrentRoom!.SaveScene!.GetAll<Draggable>().Where(static thing => thing.Name == "photograph(Clone)").Select(static card => card.Transform.GetChild(0).GetChild(0));
    }

    [Theory]
    [InlineData("garden", "hen/Straw/egg(Clone)", "Garden bin")]
    [InlineData("salon", "photograph(Clone)", "pedal-bin")]
    public void What_was_made_in_play_can_be_fished_out_of_a_bin_until_the_next_save(string room, string path, string bin)
    {
        Game.GoTo(room);
        if (room == "salon") Press("photo-booth/Button");
        // Time enough for the hen to lay; the photograph is there sooner.
        Game.Run(16);
        var thing = Game.Find(path);
        // With a name of its own it can be found wherever it lies, in the room or in the bin.
        thing.Name = "thing";
        // The first time it is fished out again; the second time it stays in the bin for the save
        // to take.
        for (var i = 0; i < 2; i++)
        {
            Put("thing", bin + "/Inside");
            Assert.Equal("thing", Holds(bin + "/Inside"));
            if (i > 0) continue;

            Press(bin + "/Handle"); // opens the lid, if there is one
            // On a bin with a lid the first press only opens it, so a second is needed to get the
            // thing out.
            if (Holds(bin + "/Inside") == "thing") Press(bin + "/Handle");
            Assert.Equal(("nothing", Vector3.One), (Holds(bin + "/Inside"), thing.WorldScale));
        }

        // The pause makes the game save, and what lies in the bin does not outlast that.
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.Run(Game.Frame);
        Assert.True(thing == null);
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 60)]
    public void Only_linked_places_take_more_than_one_copy(bool linked, int expected)
    {
        var spawner = Game.Find("bench").GameObject.Add<SimpleSpawner>();
        spawner.destroyAfterSeconds = -1;
        spawner.items = [Game.Stage.Resources.Get<GameObject>("red-stand-balloon"), Game.Stage.Resources.Get<GameObject>("blue-stand-balloon")];
        spawner.spawnTransforms = [new GameObject("First", spawner.Transform).Transform, new GameObject("Second", spawner.Transform).Transform];
        (spawner.linkedRandom, spawner.spawnTimeLimit, spawner.beginFallAfter) = (linked, 0, false);
        // Two calls in one frame yield one copy at most, so 60 frames give up to 60. Unlinked, a
        // place that is taken gets no more, which leaves one at each of the two.
        for (var i = 0; i < 60; i++)
        {
            spawner.SpawnItem();
            spawner.SpawnItem(); // too soon
            Game.Run(Game.Frame);
        }

        Assert.Equal(expected, At("bench/First").Count + At("bench/Second").Count);
        // Linked means that an item belongs to the place of the same index, so the second place
        // gets only the second item, the blue balloon.
        if (linked) Assert.All(At("bench/Second"), static copy => Assert.StartsWith("blue", copy.Name));
    }

    [Theory]
    [InlineData(ConstantSimpleSpawner.SpawnOptions.InstantSpawn)]
    [InlineData(ConstantSimpleSpawner.SpawnOptions.AutoSpawn)]
    public void A_spawner_without_a_template_says_so_once(ConstantSimpleSpawner.SpawnOptions options)
    {
        var spawner = Game.Find("bench").GameObject.Add<ConstantSimpleSpawner>();
        (spawner.spawnOptions, spawner.spawnTimeLimit) = (options, 0.3f);
        var told = Complaints.Expect("missing required item(s) for spawn!");
        // Two seconds are more than six times the limit of 0.3, so a complaint at every try would
        // be heard several times.
        Game.Run(2);
        Assert.Single(told);
    }

    private List<Draggable> At(string place) => Game.Find(place).GetAllBelow<Draggable>();

    /// <summary>
    /// Drags the balloon on offer down and to the left, then waits a second for the stand to hang
    /// up the next. It needs one on the peg, or the index fails; callers pass a greater distance
    /// each time, so those taken land apart.
    /// </summary>
    private void TakeBalloon(float left)
    {
        Game.LookAt(Peg);
        Game.Drag($"{Peg}/{At(Peg)[0].Name}", -left, -2.5f);
        Game.Run(1);
    }
}
