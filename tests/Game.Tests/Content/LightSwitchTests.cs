/*
 * Taps the light switch of the workshop and two chains of bulbs, and compares what is lit with
 * what should be. AssertLit reads the state of the whole workshop and lets 3.2 seconds pass each
 * time, while the test of the chains reads single bulbs at set moments after a tap.
 */
using Framework.Actions;
using Framework.Custom;

namespace Game.Tests.Content;

/// <summary>The workshop's switch with its rows, and the chains of lights that blink in the street and the bedroom.</summary>
public sealed class LightSwitchTests() : RoomPlay("workshop")
{
    [Fact]
    public void The_workshop_stays_dark_until_one_tap_lights_every_row()
    {
        // The room starts lit, the first press darkens it and the second lights it again. The dark
        // state must outlast a visit to the closet and a restart, the lit one a restart.
        AssertLit(true);
        Press("Light switch");
        AssertLit(false);
        Game.GoTo("closet");
        Game.GoTo("workshop");
        AssertLit(false);
        Restart();
        AssertLit(false);

        Press("Light switch");
        AssertLit(true);
        Restart();
        AssertLit(true);
    }

    [Fact]
    public void A_lamp_of_the_walls_that_somebody_else_put_out_stays_out()
    {
        // The lamp is put out directly and not by the switch, so loading must keep its own state
        // instead of following the switch.
        Game.Find<ActionGameObjectSwap>("Ceiling lamps/Lamp 2").Revert();
        Restart();
        Assert.Equal((true, false), (IsShown("Ceiling lamps/Lamp 1/Lit"), IsShown("Ceiling lamps/Lamp 2/Lit")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_light_show_puts_all_lamps_out_and_ends_as_the_switch_says_also_over_a_restart(bool isOn)
    {
        if (!isOn) Press("Light switch");
        Press("light-show");
        Game.Run(0.5f);
        Assert.False(IsShown("Ceiling lamps/Lamp 3/Lit"));

        // The restart falls into the middle of the show, which must go on and then give back the
        // state from before it.
        Restart();
        Assert.False(IsShown("Ceiling lamps/Lamp 3/Lit"));
        Game.Run(8);
        AssertLit(isOn);
    }

    /// <summary>After each tap: the first three bulbs, at 0.15, 0.45 and 0.75 seconds.</summary>
    [Theory]
    [InlineData("street", "bulb-string", "o.. ... .o.|o.o o.o .o.|o.. oo. ooo|... ... ...|o.. ... .o.")]
    [InlineData("bedroom", "Fairy lights", "o.. ... .o.|... ... ...|o.o o.o .o.|... ... ...|o.. oo. ooo|... ... ...|o.. ... .o.")]
    public void Taps_go_through_a_chains_whole_cycle(string room, string chain, string cycle)
    {
        Game.GoTo(room);
        Game.LookAt(chain);
        var bulbs = Game.Find<LightsAnimation>(chain).lightsList;
        string After(float seconds)
        {
            Game.Run(seconds);
            return string.Concat(bulbs.Take(3).Select(static bulb => bulb!.IsActive ? 'o' : '.'));
        }

        foreach (var pattern in cycle.Split('|'))
        {
            Game.Play($"0 down {Game.At(chain)}\n0.1 up");
            // The three calls run from left to right and each moves the time on. "o.. ... .o."
            // means the first bulb alone, then none, then the second alone.
            Assert.Equal(pattern, $"{After(0.12f)} {After(0.28f)} {After(0.28f)}");
        }

        // An empty chain that did not wait would never give the frame back.
        bulbs.Clear();
        for (var tap = 0; tap < 6; tap++) Game.Tap(chain);
    }

    [Fact]
    public void The_wand_still_makes_the_fairy_lights_flash()
    {
        Game.GoTo("bedroom");
        Hold("magic-wand", "bed");
        Assert.InRange(Picture("Fairy lights/Light 1").Color.a, 0.9f, 1);
    }

    private void AssertLit(bool isLit)
    {
        // A whole round of the sign, which is dark once in each.
        HashSet<string> signs = [];
        for (var i = 0; i < 8; i++)
        {
            Game.Run(0.4f);
            signs.Add(Picture("Sign").Sprite!.Name);
        }

        // A lit sign must show both its odd and its even picture and may be dark in between; an
        // unlit one shows only the dark picture.
        if (isLit) Assert.Superset(new HashSet<string> { "idea-sign-odd", "idea-sign-even" }, signs);
        else Assert.Equal(["idea-sign-dark"], signs);

        bool[] rows =
        [
            Picture("Spotlights/Right").Sprite!.Name == "spotlight-on", IsShown("Ceiling lamps/Lamp 6/Lit"), IsShown("Bench lamp/Shine"),
            Picture("Wall").Light.r > 0.9f,
        ];
        // One sample stands for each group of lights, and comparing all four at once shows which
        // of them differs.
        Assert.Equal([isLit, isLit, isLit, isLit], rows);
    }
}
