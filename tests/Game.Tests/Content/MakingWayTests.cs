/*
 * Lets figures and things get out of each other's way and checks that they come to rest apart, on
 * the ground they belong to. The tests steer through the helpers of RoomPlay and through scripts
 * whose lines hold a time, an action, a place and sometimes a finger number. AssertApart is the
 * shared check, and repeating it after Restart shows that the places were kept as well. Tests that
 * play in another room than "tower" call Start first.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>What comes down by itself hides nothing that lies there. What a hand lets go stays where it was let go.</summary>
public sealed class MakingWayTests() : RoomPlay("tower")
{
    /// <summary>From the middle of one face to that of another of which all is seen.</summary>
    private const float FacesApart = 1.25f;

    private const string Forehead = "/Body/Head/Face";

    [Fact]
    public void Friends_who_climb_the_ladder_or_slide_one_after_another_are_all_seen()
    {
        // Bring hands back a name that Find and At accept, so the two who are fetched are treated
        // like kai, who is named directly.
        string[] friends = ["kai", Bring("emil", -1), Bring("mia", 4)];
        foreach (var friend in friends)
        {
            Game.LookAt(new Vector2(0, 3));
            // Finger 9 is never put down, so its move does nothing but let the script last until
            // 3.5 seconds, time enough for the climb. The view is set first, because At gives
            // places on the screen.
            Game.Play($"0 down {Game.At(friend + Forehead, up: 0.6f)}\n0.4 move {Game.At("Ladder", up: 0.6f)}\n0.5 up\n3.5 move 0 0 9");
        }

        AssertApart(friends, "Upper floor", FacesApart);
        foreach (var friend in friends)
        {
            Game.LookAt(new Vector2(0, 12));
            Game.Play($"0 down {Game.At(friend + Forehead, up: 0.6f)}\n0.4 move {Game.At("Slide/chute-front", up: 2)}\n0.5 up\n3.5 move 0 0 9");
        }

        AssertApart(friends, "Top", FacesApart);
        Restart();
        AssertApart(friends, "Top", FacesApart);
    }

    [Fact]
    public void Who_has_to_get_up_for_the_next_one_stands_beside_who_got_up_before()
    {
        Start("bedroom");
        var baby = Bring("rosa", 2);
        // The order matters: each newcomer takes the bed from the one before, so only the baby,
        // put in last, may still lie there.
        foreach (var sleeper in (string[])["nana", "yara", baby]) Put(sleeper, "bed/Inside");
        Game.Run(1);
        Assert.Equal(baby, Holds("bed/Inside"));
        AssertApart(["nana", "yara"], "floor", FacesApart);
        Restart();
        AssertApart(["nana", "yara"], "floor", FacesApart);
    }

    [Fact]
    public void Two_who_slept_in_the_wall_bed_stand_side_by_side_when_it_is_folded()
    {
        Start("living");
        Press("wall-bed/Front");
        Put("tom", "wall-bed/Lower berth");
        Put("timo", "wall-bed/Upper berth");
        // Both berths must be taken before the bed is folded, or the check at the end would prove
        // nothing.
        Assert.Equal(("tom", "timo"), (Holds("wall-bed/Lower berth"), Holds("wall-bed/Upper berth")));

        Game.LookAt("wall-bed");
        Game.Tap("wall-bed", up: 4.9f);
        Game.Run(2);
        AssertApart(["tom", "timo"], "floor", FacesApart);
    }

    [Fact]
    public void Who_gets_up_beside_somebody_stays_on_their_side()
    {
        Start("bedroom");
        Put(Bring("rosa", 2), "cot/Inside");
        Game.Run(1);
        AssertApart(["pip", "nana"], "floor", FacesApart);
        // Being apart is not enough here: pip must also be on the left of nana, not have changed
        // sides with her.
        Assert.True(Game.Find("pip").Position.x < Game.Find("nana").Position.x);
    }

    [Fact]
    public void Apples_that_come_out_of_the_vat_roll_to_places_of_their_own()
    {
        Start("workshop");
        string[] apples = ["first", "second", "third"];
        foreach (var name in apples)
        {
            // Each apple is renamed at once, so that the three can be told apart by name later.
            Game.Find(Bring("apple", Game.Find("vat").Position.x - 3)).Name = name;
            Put(name, "vat/Bath");
        }

        Put("pale-car", "vat/Bath");
        Game.Run(2);
        AssertApart(apples, "floor", 0.4f);
    }

    /// <summary>Also at the machine's edge.</summary>
    [Theory]
    [InlineData(0.1f, 0)]
    [InlineData(0.25f, 0.5f)]
    public void Cones_that_are_only_tapped_out_lie_side_by_side_and_what_a_hand_drops_on_them_stays_there(float seconds, float right)
    {
        Start("kitchen");
        Game.LookAt("ice-machine");
        string[] cones = ["First cone", "Second cone", "Third cone"];
        // The finger moves only 0.1 sideways before it lifts, so this counts as a tap and not as
        // carrying. Invariant formatting keeps the decimal point in times such as 0.125 whatever
        // the culture of the computer.
        foreach (var _ in cones) Game.Play(FormattableString.Invariant($"0 down {Game.At("ice-machine", right)}\n{seconds / 2} move {Game.At("ice-machine", right + 0.1f)}\n{seconds} up\n1.5 move 0 0 9"));
        AssertApart(cones, "floor", 0.7f);

        var teddy = Bring("loving-teddy", 13);
        var place = Game.Find("First cone").Position;
        // Once just above the first cone and once from higher up: both times the teddy must keep
        // the x it was let go at, within 0.02, although a cone lies there.
        foreach (var height in (float[])[0.4f, 2.2f])
        {
            PutFoot(teddy, (Vector2)place + new Vector2(0, height));
            Assert.Equal(place.x, Game.Find(teddy).Position.x, 0.02f);
        }

        Restart();
        AssertApart(cones, "floor", 0.7f);
        Assert.Equal(place.x, Game.Find(teddy).Position.x, 0.02f);
    }

    [Theory]
    [InlineData("tower", "launching-rocket", 0, 1)]
    [InlineData("garden", "tractor", 1, 0)]
    public void A_toy_sets_off_at_the_first_tap_after_the_player_has_come_back(string room, string toy, float far, float high)
    {
        Start(room);
        Game.LookAt((Vector2)Game.Find(toy).Position);
        Game.Tap(toy);
        Game.Run(2);
        Restart();
        var (from, top) = (Game.Find(toy).Position, 0f);
        Game.LookAt((Vector2)from);
        // Ran is raised while the game runs, so the highest point is caught even if the toy has
        // come down again by the end of the second.
        Game.Ran += () => top = MathF.Max(top, Game.Find(toy).Position.y - from.y);
        Game.Tap(toy);
        Game.Run(1);
        // The rocket has to rise by at least 1 and must not end further right. The tractor has to
        // get at least 1 to the left; its height of 0 is met from the start, since top begins at
        // 0.
        Assert.True(top >= high && from.x - Game.Find(toy).Position.x >= far);
    }

    private void AssertApart(string[] names, string ground, float least)
    {
        var places = names.Select(name => Game.Find(name).Position.x).Order().ToList();
        Assert.All(names, name => Assert.Equal(ground, Game.Find(name).Parent!.Name));
        // Each place is paired with its left neighbour: 1, 2.5 and 4 give 2.5 - 1 and 4 - 2.5, so
        // both gaps are 1.5. As the places are sorted, checking neighbours covers all pairs. A
        // failure prints the places.
        Assert.All(places.Skip(1).Zip(places), pair => Assert.True(pair.First - pair.Second >= least, string.Join(" ", places)));
    }
}
