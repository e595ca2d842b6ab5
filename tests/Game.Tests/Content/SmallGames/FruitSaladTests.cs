/*
 * Cuts fruit with scripted swipes and checks reach, scoring, the hint and the end of a game. Some
 * tests play with what the thrower throws. The others call OpenWithoutThrows, place motionless
 * fruit at height 4 with Hang and draw a stroke with Swipe. Points grow with the square of the
 * fruits in one stroke: one gives 1, two give 4, three give 9.
 */
using Framework.Custom;

namespace Game.Tests.Content;

/// <summary>Fruit in the air, and a finger through it.</summary>
public sealed class FruitSaladTests : SmallGamePlay
{
    private Zorvi1FruitSliceFruitsController Thrower => Game.Find<Zorvi1FruitSliceFruitsController>("Game");

    /// <summary>
    /// The query runs anew at each use, so it reflects the fruits whose colliders are enabled at
    /// that moment.
    /// </summary>
    private IEnumerable<Zorvi1FruitSliceFruit> InTheAir => Thrower.GetAllBelow<Zorvi1FruitSliceFruit>().Where(static fruit => fruit.Get<Collider2D>()!.Enabled);

    [Fact]
    public void Fruit_stays_in_reach_and_a_resting_finger_cuts_none()
    {
        Open("fruit-salad");
        Start();
        Down(new Vector2(0, 4));
        // Maps each fruit to the seconds it has spent above height 0, adding one frame's length
        // per step.
        var seen = new Dictionary<Zorvi1FruitSliceFruit, float>();
        var (began, fallen) = (Time.Now, 0);
        while (!ShowsPanel && Time.Now < began + 60)
        {
            foreach (var fruit in InTheAir.Where(static fruit => fruit.Transform.Position.y > 0))
            {
                Assert.InRange(fruit.Transform.Position.x, -4.4f, 4.4f);
                Assert.InRange(fruit.Transform.Position.y, 0, 6.8f);
                seen[fruit] = seen.GetValueOrDefault(fruit) + Game.Frame;
            }

            // A dictionary key cannot be a null reference, so this comparison finds fruits that
            // the engine reports as destroyed. The list is made first because the loop removes
            // entries.
            foreach (var gone in seen.Keys.Where(static fruit => fruit == null).ToList())
            {
                Assert.True(seen.Remove(gone, out var seconds) && seconds >= 3);
                fallen++;
            }

            Step();
        }

        // The loop would give up only at 60 s, so this shows that the game ended by itself after
        // about 51 s.
        Assert.Equal(51, Time.Now - began, tolerance: 0.1);
        Assert.True(fallen > 30);
        Assert.Equal([(0, 0)], Ends);
    }

    [Fact]
    public void A_slow_player_who_aims_late_still_fills_the_bowl()
    {
        Open("fruit-salad");
        for (var round = 0; round < 3; round++)
        {
            Start();
            while (!ShowsPanel)
            {
                Game.Run(1.1f);
                // Places are noted now but swiped at 0.3 s later, when the fruit has moved on. The
                // order puts the highest first, which is the one taken.
                var aims = InTheAir.Where(static fruit => !fruit.isBomb).Select(static fruit => (Vector2)fruit.Transform.Position).OrderByDescending(static place => place.y).ToList();
                Game.Run(0.3f);
                // Bombs are measured where they are now, not where they were when the aim was
                // noted. An aim is dropped if it is below 1 or less than 2 units from a bomb.
                aims.RemoveAll(aim => aim.y < 1 || InTheAir.Any(pot => pot.isBomb && ((Vector2)pot.Transform.Position - aim).Length < 2));
                if (aims is [var aim, ..] && !ShowsPanel) Swipe(aim - new Vector2(0.6f, 0), aim + new Vector2(0.6f, 0), frames: 2);
            }

            Assert.InRange(Points, 20, 500);
        }
    }

    /// <summary>
    /// With one frame the finger jumps 9 units in a single move, so fruit between two reported
    /// places must be cut as well.
    /// </summary>
    [Theory]
    [InlineData(30, 1, 0)]
    [InlineData(30, 2, 0)]
    [InlineData(120, 2, 0)]
    [InlineData(120, 20, 1)] // a mouse that tells its place in every other frame
    public void Three_in_one_swipe_give_nine(int rate, int frames, int silentFrames)
    {
        OpenWithoutThrows(rate);
        Hang("melon", -2.5f, 0, 2.5f);
        Swipe(new Vector2(-4.5f, 4), new Vector2(4.5f, 4), frames, silentFrames);
        Assert.Equal(9, Points);
    }

    /// <summary>
    /// The stroke takes as many frames as there are in a second, so its length equals its speed:
    /// 0.8 units a second cuts nothing and 1 cuts, at both rates.
    /// </summary>
    [Theory]
    [InlineData(30, 0.8f, 0)]
    [InlineData(30, 1f, 1)]
    [InlineData(120, 0.8f, 0)]
    [InlineData(120, 1f, 1)]
    public void A_creeping_finger_cuts_nothing_at_any_frame_rate(int rate, float speed, int points)
    {
        OpenWithoutThrows(rate);
        Hang("apple", 0);
        Swipe(new Vector2(-speed / 2, 4), new Vector2(speed / 2, 4), frames: rate);
        Assert.Equal(points, Points);
    }

    [Fact]
    public void A_stroke_that_is_open_at_the_sneeze_counts_for_its_own_game_which_ends_once()
    {
        OpenWithoutThrows();

        // The time runs out during the sneeze.
        Game.Run(50.3f);
        Hang("pear", -2.5f, 0);
        Hang("pepper-pot", 2.5f);
        Down(new Vector2(-4.5f, 4), finger: 1);
        Step();
        Move(new Vector2(4.5f, 4), finger: 1);
        // 50.3 + 0.9 s passes the usual 51 s, yet no end may be recorded while the sneeze lasts.
        Game.Run(0.9f);
        Assert.Empty(Ends);

        // The new game starts while finger 1 still holds the old stroke. Its release must neither
        // add points here nor end the old game twice; the two pears count 4 there.
        Start();
        Up(new Vector2(4.5f, 4), finger: 1);
        Game.Run(2);
        Assert.Equal([(4, 0)], Ends);
        Assert.Equal((0, false), (Points, ShowsPanel));

        Hang("kiwi", 0);
        Swipe(new Vector2(-1, 4), new Vector2(1, 4), frames: 2);
        Assert.Equal(1, Points);
    }

    [Fact]
    public void A_resting_hand_stops_no_finger_that_moves()
    {
        OpenWithoutThrows();
        Hang("melon", -2.5f, 0, 2.5f);
        Down(new Vector2(0, 1), finger: 1);
        Game.Run(1);
        Swipe(new Vector2(-4.5f, 4), new Vector2(4.5f, 4), frames: 3);
        Assert.Equal(9, Points);
    }

    [Fact]
    public void The_hand_shows_in_each_game_how_to_cut_until_something_is_cut()
    {
        OpenWithoutThrows();
        var hint = Game.Find("Hint").GameObject;
        for (var round = 0; round < 2; round++)
        {
            Hang("apple", 0);
            // A press without a stroke cuts nothing, so the hint must stay.
            Press(new Vector2(0, 4));
            Game.Run(0.5f);
            Assert.Equal((0, true), (Points, hint.IsActive));

            Swipe(new Vector2(-1, 4), new Vector2(1, 4), frames: 2);
            Assert.Equal((1, false), (Points, hint.IsActive));
            Assert.True(RunUntil(() => ShowsPanel, 55));
            Start();
        }

        Assert.True(RunUntil(() => ShowsPanel, 55));
        Assert.False(hint.IsActive);
    }

    [Fact]
    public void Nothing_ends_a_game_in_its_first_seconds()
    {
        Open("fruit-salad");
        // Only bombs remain to be thrown, so an empty air for 9.9 s means that none came early.
        Thrower.fruits.RemoveAll(static fruit => !fruit.Get<Zorvi1FruitSliceFruit>()!.isBomb);
        Start();
        Game.Run(9.9f);
        Assert.Empty(InTheAir);
        Assert.True(RunUntil(() => InTheAir.Any(), 5));
    }

    /// <summary>
    /// The chance is set to zero before Start, so only what Hang adds can be cut.
    /// </summary>
    private void OpenWithoutThrows(int rate = 30)
    {
        Open("fruit-salad", rate);
        Thrower.throwChance = 0;
        Start();
    }

    /// <summary>
    /// The kind must match the end of a name in the thrower's list. Without gravity the copy stays
    /// at height 4, and it joins clones so that the thrower counts it among its own. The closing
    /// step lets it take part before a stroke begins.
    /// </summary>
    private void Hang(string kind, params float[] places)
    {
        var template = Thrower.fruits.Find(fruit => fruit.Name.EndsWith(kind))!;
        foreach (var x in places)
        {
            var fruit = Platform.Object.Copy(template, new Vector3(x, 4), Quaternion.Identity, Thrower.Transform);
            fruit.Get<Rigidbody2D>()!.GravityScale = 0;
            Thrower.clones.Add(fruit);
        }

        Step();
    }

    /// <summary>
    /// The last move lands exactly on the target because i reaches frames. Each move is followed by
    /// one step plus the silent ones, so 20 moves with one silent frame take 40 steps, a third of a
    /// second at rate 120.
    /// </summary>
    private void Swipe(Vector2 from, Vector2 to, int frames, int silentFrames = 0)
    {
        Down(from);
        Step();
        for (var i = 1; i <= frames; i++)
        {
            Move(from + (to - from) * i / frames);
            for (var j = 0; j <= silentFrames; j++) Step();
        }

        Up(to);
        Step();
    }
}
