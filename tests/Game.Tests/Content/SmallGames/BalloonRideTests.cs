/*
 * Flies the balloon by holding a finger down, moving it and stepping frames, until the panel shows
 * or enough points are reached. The tests check score, pausing, restarting and a level with too
 * few tiles. NextGap reads the colliders below Level and gives the steering test a height to aim
 * for.
 */
using Framework.Custom;

namespace Game.Tests.Content;

/// <summary>The hedgehog's flight.</summary>
public sealed class BalloonRideTests : SmallGamePlay
{
    private Vector2 Balloon => Game.Find("Balloon").Position;

    [Fact]
    public void Who_holds_still_bumps_into_something_but_not_at_once()
    {
        Open("balloon-ride");
        for (var round = 0; round < 28; round++)
        {
            Start();
            Assert.Equal(0, Points);
            // Rounds alternate between x = -4 and x = 3 while the height climbs from 0.8 to 0.8 +
            // 27 * 0.22 = 6.74, so both sides and nearly the full height are tried.
            var place = new Vector2(round % 2 == 0 ? -4 : 3, 0.8f + round * 0.22f);
            Down(Balloon);
            Step();
            Move(place);
            // No bump may come in the first 5 s, but one must follow within the next 25.
            Assert.False(RunUntil(() => ShowsPanel, 5));
            Assert.True(RunUntil(() => ShowsPanel, 25));
            Up(place);
            Assert.Equal(Ends.Max(static end => end.Score), ShownBest);
        }

        Assert.Equal((28, 0), (Ends.Count, Running));
    }

    [Fact]
    public void Who_follows_the_gaps_late_and_slowly_gets_far()
    {
        Open("balloon-ride");
        Start();
        var finger = Balloon;
        // Fifteen entries in advance make each height come out 15 frames after it was seen. The
        // finger then moves towards it by at most 3 units a second.
        var seen = new Queue<float>(Enumerable.Repeat(finger.y, 15));
        Down(finger);
        while (!ShowsPanel && Points < 2000)
        {
            seen.Enqueue(NextGap(finger));
            finger.y += Math.Clamp(seen.Dequeue() - finger.y, -3 * Game.Frame, 3 * Game.Frame);
            Move(finger);
            Step();
        }

        Assert.Equal((2000, false), (Points, ShowsPanel));
    }

    [Fact]
    public void Letting_go_pauses_and_starting_over_is_still_one_game()
    {
        Open("balloon-ride");
        Start();
        Down(Balloon);
        Game.Run(2);
        Up(Balloon);
        Step();
        var points = Points;
        Game.Run(2);
        Assert.InRange(points, 30, 36);
        Assert.Equal(points, Points);

        Game.Find<Zorvi1Minigame1>("Balloon").ResetGame();
        Assert.Equal((0, 1), (Points, Running));

        // The finger stays down from one flight into the next.
        Down(Balloon, finger: 1);
        Assert.True(RunUntil(() => ShowsPanel, 30));
        Start();
        Game.Run(1);
        Assert.InRange(Points, 10, 20);
    }

    [Fact]
    public void Too_few_tiles_make_a_shorter_level()
    {
        Open("balloon-ride");
        var flight = Game.Find<Zorvi1Minigame1>("Balloon");
        flight.allTiles = flight.allTiles[..2];
        // The complaint is awaited before Start, so that it is caught when the level is built.
        var told = Complaints.Expect("Balloon has only 2 tiles");
        Start();
        Down(Balloon);
        Game.Run(20);

        Assert.Single(told);
        Assert.False(ShowsPanel);
    }

    /// <summary>The middle of the widest opening in the next thing that has not been passed.</summary>
    private float NextGap(Vector2 balloon)
    {
        // The margin of 1.5 behind the balloon keeps an obstacle in the list until its centre is
        // well past.
        var next = Game.Find("Level").GetAllBelow<Collider2D>().Select(static part => part.WorldBounds)
            .Where(part => part.center.y < 10 && part.center.x > balloon.x - 1.5f).OrderBy(static part => part.center.x).ToList();
        var parts = next.TakeWhile(part => part.center.x < next[0].center.x + 1).ToList();
        // The floor at 0 and the top of each part are tried as lower edges. The upper edge is the
        // lowest underside among parts reaching higher, or 7.68 if there are none. With parts from
        // 0 to 2 and from 5 to 8, the widest gap is 2 to 5 and the aim 3.5.
        var (low, high) = parts.Select(static part => part.Max.y).Append(0)
            .Select(low => (Low: low, High: parts.Where(part => part.Max.y > low).Select(static part => part.Min.y).Append(7.68f).Min()))
            .MaxBy(static gap => gap.High - gap.Low);

        Assert.True(high - low >= 2.5f * Game.Find<Collider2D>("Balloon/Body").WorldBounds.Size.y);
        return (low + high) / 2;
    }
}
