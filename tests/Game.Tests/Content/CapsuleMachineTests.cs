/*
 * Plays a machine whose gifts depend on the calendar day. Fingers turn or press the knob, and the
 * lamps and the remaining stock tell whether a present came. Moving the calendar on and entering
 * the room again makes the next one due, while a restart on the same day must not.
 */
using Framework.Core;
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>The machine in the street that gives one present a day.</summary>
public sealed class CapsuleMachineTests() : RoomPlay("street")
{
    private const string Knob = "capsule-machine/Knob";

    private string Lamps => string.Concat(((string[])["Green", "Red"]).Where(lamp => Picture("capsule-machine/" + lamp).Enabled));

    private int Stock => Game.Find<Socket>("capsule-machine/Chute/Toys").Count;

    [Fact]
    public void It_gives_a_toy_a_day_and_then_sweets()
    {
        Game.LookAt(Knob);
        // Neither slipping off the knob nor a press broken by a pause counts.
        Game.Play($"0 down {Game.At(Knob)}\n0.4 move {Game.At(Knob, right: -4)}\n0.5 up");
        Game.Play($"0 down {Game.At(Knob)}\n0.4 pause\n0.5 resume\n0.6 up");
        Assert.Equal(("Green", 5), (Lamps, Stock));

        // From above the knob by its right side to below it makes half a turn, which gives the
        // first toy. The press after it gives none, since the day's present is taken.
        Game.Play($"0 down {Game.At(Knob, up: 0.4f)}\n0.2 move {Game.At(Knob, right: 0.4f)}\n0.4 move {Game.At(Knob, up: -0.4f)}\n0.5 up\n1 move 0 0 9");
        Press(Knob);
        Assert.Equal(("Red", 4), (Lamps, Stock));
        Restart();
        Assert.Equal(("Red", 4), (Lamps, Stock));

        // The first toy left four, so four of these days empty the stock and the fifth brings the
        // lollipop.
        for (var day = 0; day < 5; day++)
        {
            Game.Stage.Calendar.Now = Game.Stage.Calendar.Now.AddDays(1);
            ComeAgain();
            Assert.Equal("Green", Lamps);

            // Presents of earlier days lie before it, and not on the knob.
            Press(Knob);
            Game.Run(0.5f);
        }

        var presents = Game.Find("Where presents land").GetAllBelow<Draggable>();
        Assert.Equal(["capsule-crab", "capsule-dragon", "capsule-flamingo", "capsule-monster", "capsule-sloth", "lollipop(Clone)"], presents.Select(static present => present.Name).Order());

        // None of the toys hides another.
        var places = presents.Where(static present => present.Name.StartsWith("capsule", StringComparison.Ordinal)).Select(static present => present.Transform.Position.x).Order().ToList();
        // Pairs each place with its left neighbour: five toys give four gaps, each 0.7 to 0.9
        // wide.
        Assert.All(places.Skip(1).Zip(places), static pair => Assert.InRange(pair.First - pair.Second, 0.7f, 0.9f));
    }

    [Fact]
    public void Left_while_it_rattles_it_is_found_at_rest_and_nonsense_for_a_date_counts_as_due()
    {
        float[] Turns() => [.. Game.Find("capsule-machine/Capsules").Children.Append(Game.Find(Knob)).Select(static part => MathF.Round(part.EulerAngles.z))];
        var before = Turns();
        Game.LookAt(Knob);
        Game.Play($"0 down {Game.At(Knob)}\n0.1 up\n0.3 move 0 0 9");
        Assert.NotEqual(before, Turns());

        Game.Stage.Storage.Preferences.Set("toyspawnertimer", "the day after never");
        // Announced before the restart, during which the unreadable date is met.
        Complaints.Expect("\"toyspawnertimer\" holds no date");
        Restart();
        Assert.Equal(before, Turns());
        Assert.Equal("Green", Lamps);
    }

    private void ComeAgain()
    {
        Game.GoTo("closet");
        Game.GoTo("street");
    }
}
