/*
 * Interrupts a game, a spell or a timed colour by putting a person into the drawer, and checks the
 * state in which that person comes out again. The tests share one course: bring somebody into a
 * special state, prove that the state is there, use the drawer, then compare with values noted at
 * the start. The last test also passes through the sister game to get the same person back.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Ui;

/// <summary>The drawer takes people out of the middle of a game or a spell, and to the sister game.</summary>
public sealed class ToysAndDrawerTests : MenuPlay
{
    [Theory]
    [InlineData("lina")]
    [InlineData("hugo")]
    public void The_ball_falls_when_a_player_is_put_away_and_can_be_served_when_he_is_back(string player)
    {
        Start("garden");
        Game.Carry("red racket", "lina/Body/Torso/Arm Right/Hand Right Socket");
        Game.Carry("blue racket", "hugo/Body/Torso/Arm Left/Hand Left Socket");
        Serve();
        Choose(player == "lina" ? "Girls" : "Men");
        PutAway(player);
        Game.Run(1.5f);
        // The ball must have left the racket for the lawn, whichever of the two was put away.
        Assert.Equal((false, "Lawn"), (IsHere(player), Game.Find("shuttlecock").Parent?.Name));

        // Puts each player back on the side he or she came from, so that the second serve starts
        // from the same places.
        PullOut(player, x: player == "lina" ? 300 : 1000);
        Drawer.Close();
        Game.Run(1);
        Serve();

        // The switched-off collider shows that the strings really hold the ball, both before and
        // after the interruption.
        void Serve()
        {
            Game.Carry("shuttlecock", "red racket/Strings");
            Assert.False(Game.Find<Draggable>("shuttlecock").draggableCollider!.Enabled);
        }
    }

    [Theory]
    [InlineData("shrinking seed")]
    [InlineData("green seed")]
    [InlineData("floating seed")]
    public void Whoever_comes_out_of_the_drawer_is_under_no_spell(string seed)
    {
        Start("tower");
        // Noted as text before the spell, to compare with the person who comes out later.
        var skin = Person("kai").Head!.Color.ToString();
        Game.Find("kai").Position = Game.Find("kai").Position with { x = Game.Find("Slide").Position.x - 0.5f };
        Game.LookAt("kai");
        Game.Play($"0 down {Game.At(seed)}\n0.3 move {Game.At("kai/Body/Head/Mouth Socket")}\n1.6 up");
        // Makes sure the spell works at all; otherwise the checks below would pass without one.
        Assert.NotNull(Game.Find("kai/Body").Get<SpecialSeeds>());

        // Nobody can take hold of a floater, but he has a card once he is out of sight.
        var floats = seed.StartsWith("floating");
        if (floats) Rooms.MoveCamera(10);
        Choose("Teen Boys", wait: 1);
        if (!floats) PutAway("kai/Body/Head/Touch");
        PullOut("kai", x: 900);

        var kai = Person("kai");
        Assert.Null(Game.Find("kai/Body").Get<SpecialSeeds>());
        Assert.Equal(1, Game.Find("kai/Body").WorldScale.y, 0.001f);
        Assert.Equal(skin, kai.Head!.Color.ToString());
        // The last condition also holds for a person without limbs; only limbs that are switched
        // off fail it.
        Assert.True(IsHere("kai") && kai.Get<DraggableSocketHandler>()!.Enabled && kai.Get<Limbs>() is not { Enabled: false });
    }

    [Fact]
    public void The_time_of_a_lent_colour_stands_still_in_the_drawer_and_runs_on_outside()
    {
        Start("clinic");
        var own = Person("leo").Head!.Color;
        Put("leo", "colour-lamp/Inside");
        Press("colour-lamp/Shine");
        // About 20 seconds pass outside, 10 in the drawer and 8 outside again. The colour is gone
        // after those 28 seconds, so if the drawer's 10 counted too, it would be gone already at
        // the first check.
        Game.Run(20);
        Choose("Boys");
        PutAway("leo");
        Game.Run(10);
        PullOut("leo");
        Assert.NotEqual(own, Person("leo").Head!.Color);
        Game.Run(8);
        Assert.Equal(own, Person("leo").Head!.Color);
    }

    [Fact]
    public void The_hair_machine_knows_the_hair_of_somebody_who_comes_back_from_the_sister_game()
    {
        Start("salon");
        // Counted before anyone sits down. Both calls of Seat expect one more than this, so the
        // second visit must not add the same hair again.
        var known = Styles();
        Seat();
        Game.GoTo("street");

        Start("kitchen", game: "merfolk");
        Choose("Women");
        PullOut("coco");
        Assert.True(IsHere("coco"));

        Start("salon");
        Game.LookAt("hair-machine");
        Choose("Women");
        PullOut("coco", x: 200);
        Drawer.Close();
        Game.Run(1);
        Seat();

        int Styles() => Game.Find<HairMachine>("hair-machine").hairs.Count;

        // Checks the person and the count together: the seat must hold coco, and her style must be
        // known exactly once.
        void Seat()
        {
            Game.Carry("coco", "hair-machine/Place to sit");
            Assert.Equal(("coco", known + 1), (Game.Find<Socket>("hair-machine/Place to sit").FirstHeld()?.Name, Styles()));
        }
    }
}
