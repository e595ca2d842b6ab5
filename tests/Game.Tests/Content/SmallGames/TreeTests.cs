/*
 * Plays the tree game by looking at its branches and tapping to one side. SideOf reads from the
 * topmost row on which side a kind of branch grows, and Jump taps there. SideOf has to be asked
 * again before each careful jump, as a jump changes the rows. Points, ShowsPanel and Ends then
 * tell how the round went.
 */
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>The squirrel's climb.</summary>
public sealed class TreeTests : SmallGamePlay
{
    private Transform Squirrel => Game.Find("Squirrel");

    [Fact]
    public void An_idle_climber_runs_out_of_time_a_careful_one_gets_far_and_a_stubborn_one_falls()
    {
        Open("tree");
        Start();
        // Nobody taps, so the time alone ends the round, with no points and no best one before it.
        Assert.True(RunUntil(() => ShowsPanel, 17));
        Assert.Equal([(0, 0)], Ends);

        for (var round = 0; round < 3; round++)
        {
            Start();
            while (!ShowsPanel)
            {
                Jump(SideOf("leafy")!.Value);
                // Jump has taken two frames already; without them the rhythm is one jump in 1.5
                // seconds.
                Game.Run(1.5f - 2 * Game.Frame);
            }

            Assert.InRange(Points, 15, 100);

            Start();
            // Measured before the first jump, as the fall must end more than four units below the
            // start of the round.
            var height = Squirrel.Position.y;
            // Whoever keeps to the left meets a row sooner or later that does not bear him; 300
            // jumps are the limit, lest the loop go on for ever.
            for (var jumps = 0; jumps < 300 && !ShowsPanel; jumps++) Jump(-1);
            Game.Run(3);
            Assert.True(Squirrel.Position.y < height - 4);
        }

        // One idle round, then three times a careful and a stubborn one: 1 + 3 * 2 = 7.
        Assert.Equal(7, Ends.Count);
    }

    [Fact]
    public void Who_taps_anywhere_gets_somewhere_before_the_first_fall()
    {
        Open("tree");
        for (var round = 0; round < 5; round++)
        {
            // The side is left to chance, yet all of the first 25 jumps must count and none may
            // end the round. Only after them do wrong sides lead to a fall.
            Start();
            for (var jumps = 0; jumps < 25; jumps++)
            {
                Jump(Dice.Shared.Pick([-1, 1]));
                Game.Run(0.2f);
            }

            Assert.Equal((25, false), (Points, ShowsPanel));
            while (!ShowsPanel) Jump(Dice.Shared.Pick([-1, 1]));
        }
    }

    [Fact]
    public void After_hasty_jumps_the_rows_stand_on_their_heights()
    {
        Open("tree");
        Start();
        // Rows may change places with one another, so the heights are sorted and compared as a
        // whole. Rounding to three digits keeps tiny errors of adding up out of it.
        var heights = Heights();
        for (var i = 0; i < 50; i++)
        {
            Jump(SideOf("leafy")!.Value);
            // With the two frames of the jump this makes three, a tenth of a second at 30 frames,
            // so the next jump comes before the rows have come to rest.
            Step();
        }

        Game.Run(0.5f);
        Assert.Equal(50, Points);
        Assert.Equal(heights, Heights());

        List<double> Heights() => [.. Rooms.CurrentRoom!.StaticHierarchy.Find()!.GetAll<DataHolderInt>().Select(static row => Math.Round(row.Transform.Position.y, 3)).Order()];
    }

    [Fact]
    public void Quick_jumps_win_no_more_time_than_the_bar_shows_and_a_new_best_shows_with_its_cheer()
    {
        Open("tree");
        Start();
        // 120 jumps of two frames take 8 seconds. Were the time won by them added up without a
        // limit, the round would outlast the 20.5 seconds allowed below.
        for (var i = 0; i < 120; i++) Jump(SideOf("leafy")!.Value);
        Assert.True(RunUntil(() => ShowsPanel, 20.5f));
        // When the panel comes up it still shows the old best; the new one appears within the next
        // second.
        Assert.Equal(0, ShownBest);
        Game.Run(1);
        Assert.Equal((120, 120), (Points, ShownBest));
    }

    [Fact]
    public void Taps_count_as_soon_as_the_clock_goes_on_after_a_pause()
    {
        Open("tree");
        Start();
        Game.Run(1);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        // A single frame after the pause must be enough for the next tap to count.
        Step();
        Jump(SideOf("leafy")!.Value);
        Assert.Equal(1, Points);

        // Two hands on one side.
        Game.Run(0.3f);
        // The first finger is still down when the second lands on the same side. Both taps count,
        // which takes the points from 1 to 3.
        var side = SideOf("leafy")!.Value;
        Down(new Vector2(side * 3, 3), finger: 1);
        Step();
        Down(new Vector2(side * 3, 4), finger: 2);
        Step();
        Assert.Equal(3, Points);
    }

    [Fact]
    public void A_dry_branch_breaks_under_who_stays_and_the_fall_is_no_part_of_the_next_game()
    {
        Open("tree");
        Start();
        Jump(ClimbToDryBranch());
        // A dry branch bears two seconds of standing, so the climb can go on from it.
        Game.Run(2);

        // This finger stays down.
        var side = ClimbToDryBranch();
        Down(new Vector2(side * 3, 3), finger: 1);
        // Again two seconds are borne, but this time nobody jumps on, and within one more the
        // round is over.
        Game.Run(2);
        Assert.False(ShowsPanel);
        Assert.True(RunUntil(() => ShowsPanel, 1));
        var points = Points;
        Start();
        // Long enough for a fall left over from the last round to show. The squirrel must stand at
        // its starting height, and the finger still down must not count as a tap.
        Game.Run(4);
        Assert.Equal((0, false, 2f), (Points, ShowsPanel, Squirrel.Position.y));
        Assert.Equal([(points, 0)], Ends);

        // The side is an old one and may be wrong for this row, so a point and a fall are both
        // right; only a tap without any effect is not.
        Jump(side);
        Assert.True(Points == 1 || ShowsPanel);
    }

    /// <summary>
    /// Jumps from leafy branch to leafy branch until the topmost row has a dry one, and gives its
    /// side without jumping on it. If the round ends before that, there is no side to read, and the
    /// exception fails the test.
    /// </summary>
    private float ClimbToDryBranch()
    {
        while (SideOf("dry") is null && !ShowsPanel) Jump(SideOf("leafy")!.Value);
        return SideOf("dry")!.Value;
    }

    /// <summary>
    /// A side is the x scale of a branch, so its sign tells left from right: for -1 the tap falls
    /// at x = -3. It takes two frames, which the tests count on.
    /// </summary>
    private void Jump(float side) => Press(new Vector2(side * 3, 3));

    /// <summary>Where the topmost row shows such a branch.</summary>
    private float? SideOf(string look) => Game.Find("Branches").GetAllBelow<SpriteRenderer>()
        .GroupBy(static half => half.Transform.Parent!).MaxBy(static row => row.Key.Position.y)!
        .FirstOrDefault(half => half.Sprite!.Name.EndsWith(look))?.Transform.LocalScale.x;
}
