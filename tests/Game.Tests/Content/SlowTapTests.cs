/*
 * Plays timed pointer scripts in the rooms and judges the answer by counting taps or by watching
 * whether a sign object is shown. A script has one entry per line: a time in seconds, an action
 * and, for down and move, a place in pixels. PressSlowly brings the finger back before it lifts,
 * whereas Touch lifts it where the slide ended. Drum sends quick series of presses and then leaves
 * time for them to be answered.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>A small hand on a mouse presses for long, and does not keep quite still.</summary>
public sealed class SlowTapTests() : RoomPlay("kitchen")
{
    private const float Tremble = 0.05f;

    /// <summary>They stay on or open, or change the whole room, and something tells by being shown.</summary>
    private static readonly (string Room, string Switch, string Sign)[] s_switches =
    [
        ("kitchen", "cooker/Left burner/Knob", "cooker/Left burner/cooker-flame"),
        ("kitchen", "kettle-burner/Knob", "kettle-burner/cooker-flame"),
        ("kitchen", "cooker/Oven/Door", "cooker/Oven/Door/Open"),
        ("kitchen", "microwave/Door", "microwave/Door/Open"),
        ("bedroom", "Lamp/Lamp", "Lamp/Glow"),
        ("bedroom", "Bedside clock", "Bedside clock/Case/Digits"),
        ("garden", "shed/Lamp", "shed/Lamp/Spot"),
        ("garden", "shed/magic-button", "shed/Chest/Treasure"),
        ("garden", "mowing-tortoise", "mowing-tortoise/Lamp"),
        ("living", "robot-cleaner", "robot-cleaner/Body/Awake"),
        ("tower", "Observatory/Telescope", "Observatory/Night"),
        ("workshop", "Light switch", "Ceiling lamps/Lamp 1/Lit"),
        ("workshop", "Steam engine/Main switch", "Steam engine/Main switch/Off"),
        ("square", "fair-crank", "Fair"),
        ("shop", "show-wall/Set 1/bed-racing/Tag", "cheque"),
    ];

    /// <summary>
    /// The finger lifts where it went down, so the farthest point of the wander decides, not the
    /// place of release. At 0.25 the draggable teddy no longer counts a tap while the button still
    /// does; at 0.4 neither does.
    /// </summary>
    [Theory]
    [InlineData(Tremble, 1, 1)]
    [InlineData(0.25f, 1, 0)]
    [InlineData(0.4f, 0, 0)]
    public void A_long_press_is_a_tap_unless_the_finger_has_slid_or_carried_the_thing(float wander, int button, int teddy)
    {
        var (onButton, onTeddy) = (0, 0);
        Game.Find<Clickable>("juice-machine/Red button").onPointerTap += _ => onButton++;
        Game.Find<Draggable>("teddy").onPointerTap += _ => onTeddy++;

        PressSlowly("juice-machine/Red button", wander);
        PressSlowly("teddy", wander);

        Assert.Equal((button, teddy), (onButton, onTeddy));
    }

    /// <summary>A busy machine shows few frames, and hears late of a finger that trembles by a pixel.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(11)]
    [InlineData(12)]
    [InlineData(15)]
    [InlineData(20)]
    [InlineData(30)]
    public void Three_taps_a_second_are_answered_at_any_rate(int rate)
    {
        Rate = rate;
        var (onButton, onTeddy) = (0, 0);
        Game.Find<Clickable>("juice-machine/Red button").onPointerTap += _ => onButton++;
        Game.Find<Draggable>("teddy").onPointerTap += _ => onTeddy++;
        foreach (var thing in (string[])["juice-machine/Red button", "teddy"])
        {
            Game.LookAt(thing);
            // The place comes as text with two whole numbers, which are parsed so that the script
            // can shift x by one pixel.
            var pixel = Array.ConvertAll(Game.At(thing).Split(' '), int.Parse);
            // Each press lasts 0.1 s, which is a single frame at rate 10. The last one lifts at 29
            // / 3 + 0.1 = 9.77 s, before the closing entry at 11. Invariant formatting keeps the
            // decimal point under every culture.
            var script = Enumerable.Range(0, 30).Select(i => FormattableString.Invariant(
                $"{i / 3f} down {pixel[0]} {pixel[1]}\n{(i / 3f) + 0.05f} move {pixel[0] + 1} {pixel[1]}\n{(i / 3f) + 0.1f} up"));
            Game.Play(string.Join('\n', script) + "\n11 move 0 0 9");
        }

        Assert.Equal((30, 30), (onButton, onTeddy));
    }

    /// <summary>More taps than there are frames wait their turn, and the light must not flicker when it comes.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(12)]
    [InlineData(15)]
    [InlineData(20)]
    [InlineData(30)]
    public void A_double_tap_switches_once_and_drumming_makes_no_lamp_flicker(int rate)
    {
        Rate = rate;
        Game.GoTo("workshop");
        Game.LookAt("Light switch");
        var pixel = Array.ConvertAll(Game.At("Light switch").Split(' '), int.Parse);
        // The lamp's present state is the starting point, so only later changes are recorded.
        var (isLit, changes) = (IsShown("Ceiling lamps/Lamp 1/Lit"), new List<float>());
        // Compares the lamp with its last known state whenever Ran is raised. Two switches between
        // two such calls would cancel out and go unrecorded.
        Game.Ran += () =>
        {
            if (IsShown("Ceiling lamps/Lamp 1/Lit") == isLit) return;

            isLit = !isLit;
            changes.Add(Time.Now);
        };

        // The second tap comes 0.16 s after the first and must not switch the lamp back.
        Drum(taps: 2, every: 0.16f);
        Assert.Single(changes);
        Drum(taps: 2, every: 0.16f, tremble: 1);
        Assert.Equal(2, changes.Count);

        // The list still holds the two earlier changes, so more than 7 means at least 6 from these
        // 30 taps, which take about 2 s.
        Drum(taps: 30, every: 0.07f, tremble: 1);
        Assert.True(changes.Count > 7);
        // Skipping one and zipping with the whole list pairs each change with the one before it,
        // so the difference is the time between neighbours.
        Assert.All(changes.Skip(1).Zip(changes), static pair => Assert.True(pair.First - pair.Second > 0.2f, $"{pair.First - pair.Second} s"));

        // Four clicks a second are no drumming.
        changes.Clear();
        Drum(taps: 12, every: 0.25f);
        Assert.Equal(12, changes.Count);

        // Presses last 0.04 s, with an optional shift in the middle. Afterwards the game runs for
        // 1 s plus three frames per tap, so that waiting taps get their turn: 30 taps at rate 10
        // give 1 + 9 = 10 s. The 3f also prevents a whole-number division, which would make 2 * 3
        // / 10 zero.
        void Drum(int taps, float every, int tremble = 0)
        {
            var script = Enumerable.Range(0, taps).Select(i => FormattableString.Invariant(
                $"{i * every} down {pixel[0]} {pixel[1]}\n{(i * every) + 0.02f} move {pixel[0] + tremble} {pixel[1]}\n{(i * every) + 0.04f} up"));
            Game.Play(string.Join('\n', script));
            Game.Run(1 + (taps * 3f / rate));
        }
    }

    [Fact]
    public void A_button_that_answers_the_press_does_not_answer_the_release_too()
    {
        // The handler taps while the finger is still down. The release comes after a tremble small
        // enough for a tap, and still the total must stay at one.
        var taps = 0;
        var button = Game.Find<Clickable>("sink/Basin/Tap");
        button.onPointerDown += _ => button.SimulateTap();
        button.onPointerTap += _ => taps++;
        PressSlowly("sink/Basin/Tap", Tremble);
        Assert.Equal(1, taps);
    }

    [Fact]
    public void A_finger_that_slides_off_a_switch_leaves_it_as_it_is()
    {
        // Failures are collected and not asserted at once, so one run names all the switches that
        // misbehave.
        var wrong = new List<string>();
        foreach (var room in s_switches.GroupBy(static row => row.Room))
        {
            Game.GoTo(room.Key);
            foreach (var (_, thing, sign) in room)
            {
                var before = IsShown(sign);
                Touch(thing, new Vector2(2, 0));
                if (IsShown(sign) != before) wrong.Add($"A slide switches {thing}.");

                Game.ReturnTo(room.Key);
                // The sign is read again after the return to the room, so the second check does
                // not depend on what the slide left behind.
                before = IsShown(sign);
                Touch(thing, new Vector2(0.2f, 0.1f));
                if (IsShown(sign) == before) wrong.Add($"A child's tap does not switch {thing}.");
            }
        }

        Assert.Empty(wrong);
    }

    /// <summary>
    /// The thing must offer a point that can be touched, or reading Value throws. The finger lifts
    /// at the shifted place after 0.3 s, and the closing entry at 1.3 leaves a second for the sign
    /// to change.
    /// </summary>
    private void Touch(string thing, Vector2 way)
    {
        var place = Game.FindPoint(Game.Find<Clickable>(thing))!.Value;
        Game.Play($"0 down {Game.At(place)}\n0.25 move {Game.At(place + way)}\n0.3 up\n1.3 move 0 0 9");
    }

    /// <summary>The finger is back in its place when it lifts.</summary>
    private void PressSlowly(string thing, float wander)
    {
        // The view is set first, because the places asked for next are pixels in that view.
        Game.LookAt(thing);
        Game.Play($"0 down {Game.At(thing)}\n0.2 move {Game.At(thing, up: wander)}\n0.4 move {Game.At(thing)}\n0.6 up\n1 move 0 0 9");
    }
}
