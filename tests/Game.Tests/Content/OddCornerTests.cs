/*
 * Drives rooms with scripted finger movements and checks where things, people and the view end up.
 * A test opens a room with Start, moves things with helpers such as Put, Hold and Bring, lets play
 * time pass with Game.Run, then reads positions or what a socket holds. Where Restart comes before
 * the assertion, the check is of what outlives a restart, not of how things look after the drop.
 */
using Framework.Core;
using Framework.Extensions;
using Game.Tests.Ui;

namespace Game.Tests.Content;

/// <summary>What stands about answers a finger, and the odd ends of a room keep what is left there in view.</summary>
public sealed class OddCornerTests : MenuPlay
{
    /// <summary>
    /// Begins with a slash because it is appended to a person's name: "mia" + Hand is the path of
    /// her left hand.
    /// </summary>
    private const string Hand = "/Body/Torso/Arm Left/Hand Left Socket";

    /// <summary>
    /// The touched thing and the watched one may differ: the finger lands 1.3 below the cuckoo
    /// clock's own position, but its pendulum must move.
    /// </summary>
    [Theory]
    [InlineData("garden", "washing-line/Left post", "washing-line/Left post", 0.8f)]
    [InlineData("workshop", "Spotlights/Left", "Spotlights/Left", 0)]
    [InlineData("workshop", "crane/Trolley/Hook/crane-hook", "crane/Trolley/Hook/crane-hook", 0)]
    [InlineData("living", "cuckoo-clock", "cuckoo-clock/Pendulum", -1.3f)]
    public void It_moves_when_it_is_touched(string room, string touched, string moving, float up)
    {
        Start(room);
        Game.LookAt(touched);
        Game.Run(3);
        // Read after three seconds of play and right before the touch, so that movement on
        // entering the room is not taken for the answer.
        var part = Game.Find(moving);
        var before = (part.Position, part.Rotation);

        Game.Play($"0 down {Game.At(touched, up: up)}\n0.1 up");

        Assert.NotEqual(before, (part.Position, part.Rotation));
    }

    [Fact]
    public void A_wig_goes_from_its_stand_to_a_head_and_on_to_a_free_stand()
    {
        Start("closet");
        // Bring returns the path under which he can be found, and the socket paths below are built
        // on it.
        var ben = Bring("ben", 6);
        Put("clown-wig", ben + "/Body/Head/Wig Socket");
        Put("powdered-wig", "Left stand/Crown");
        Restart();
        Game.KeepPicture("wig-stands.png");

        // All three sockets are read, so a wig that got lost or went to the wrong stand fails too.
        Assert.Equal(("clown-wig", "powdered-wig", "nothing"), (Holds(ben + "/Body/Head/Wig Socket"), Holds("Left stand/Crown"), Holds("Right stand/Crown")));
    }

    [Fact]
    public void Many_things_that_come_through_the_tube_fall_past_the_window_sill()
    {
        Start("kitchen");
        string[] things = ["football", "umbrella", "teddy", "red-strap-shoe", "yellow-trainer", "red-trainer"];
        foreach (var thing in things)
        {
            Put(thing, "tube-to-bedroom/Mouth");
            Game.Run(1);
        }

        Game.GoTo("bedroom");
        Game.Run(1);
        // They fell in a room that was not in view; each must now lie between height 0 and 4.
        Assert.All(things, thing => Assert.InRange(Game.Find(thing).Position.y, 0, 4));
    }

    [Theory]
    [InlineData("tide-hall", "pearl-garden", "merfolk", 7)]
    [InlineData("street", "kitchen", "roomfolk", 7)]
    [InlineData("salon", "square", "roomfolk", 4)] // somebody sits right before the door
    public void A_family_that_comes_in_hides_nobody(string from, string to, string game, int count)
    {
        // Only the room of arrival is played. The room they come from is merely named on each
        // one's spawn mark.
        Start(to, game: game);
        foreach (var somebody in new[] { "ada", "tom", "ben", "mia", "yara", "bruno", "lina" }.Take(count))
        {
            var mark = Game.Find(Bring(somebody)).GameObject.Add<GoToSpawnPoint>();
            mark.spawnFromRoom = Game.Stage.Resources.Get<Room>(from);
            Assert.True(RoomSpawnPoint.TryToSpawn(mark));
            Game.Run(0.6f);
        }

        Game.KeepPicture($"family-in-{to}.png");
        // GetAll also finds those who were in the room before. Once the places are sorted,
        // comparing neighbours is enough: 1, 1.2 and 2 fail on the first pair, only 0.2 apart.
        var places = Rooms.CurrentRoom!.SaveScene!.GetAll<CharacterController>().Select(static person => person.Transform.Position.x).Order().ToList();
        Assert.All(places.Zip(places.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 0.25f));
    }

    [Fact]
    public void Somebody_who_is_let_go_beside_the_tube_lands_in_view()
    {
        Start("kitchen");
        const string ben = "ben";
        Game.Find(ben).Position = Game.Find(ben).Position with { x = 14 };
        Game.LookAt("tube-to-bedroom");
        Game.Run(1);
        // He is let go one unit right of the tube's mouth; the step at 3 leaves him two seconds to
        // land.
        Game.Play($"0 down {Game.At(ben + "/Body/Head/Touch")}\n0.5 move {Game.At("tube-to-bedroom/Mouth", 1)}\n1 up\n3 move 0 0 9");
        Game.KeepPicture("beside-the-tube.png");

        Assert.InRange(Game.Find(ben + "/Body/Head/Touch").Position.x, 17, Rooms.CurrentRoom!.RightLimit - 0.7f);
    }

    [Fact]
    public void The_wrench_goes_into_the_drawer_with_its_holder_and_comes_out_with_her()
    {
        Start("kitchen");
        Game.GoTo("workshop");
        Choose("Girls");
        PullOut("mia");
        Drawer.Close();
        Game.Run(1.5f);
        Hold("wrench", "mia" + Hand, up: 0.15f);
        LetGo();
        Assert.Equal("wrench", Holds("mia" + Hand));
        Choose("Girls");
        PutAway("mia/Body/Head/Touch");
        Assert.False(IsHere("mia"));

        // She is in the drawer during the restart, so the wrench must be kept with her there.
        Restart();
        Choose("Girls");
        PullOut("mia");
        Assert.Equal("wrench", Holds("mia" + Hand));
    }
}
