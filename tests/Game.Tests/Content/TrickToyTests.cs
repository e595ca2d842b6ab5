/*
 * Plays toys whose look changes in the hand and checks that they look as before once let go,
 * restarted or sent through a tube. LookOf boils a toy down to a rough string, so the tests
 * compare strings: unlike the resting one during the trick, equal to it later. The resting look
 * must be read before the first touch, and Game.Run gives the trick time to end before the last
 * reading.
 */
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>Toys that do something while they are held, and are as before afterwards.</summary>
public sealed class TrickToyTests() : RoomPlay("workshop")
{
    [Theory]
    [InlineData("puffer-fish", "workshop")]
    [InlineData("chameleon", "workshop")]
    [InlineData("hatching-egg", "workshop")]
    [InlineData("ghost", "workshop")]
    [InlineData("maracas", "street")]
    public void The_trick_lasts_while_it_is_held_and_not_beyond_a_restart(string toy, string room)
    {
        Start(room);
        var atRest = LookOf(toy);
        Hold(toy, toy, seconds: 1);
        Assert.NotEqual(atRest, LookOf(toy));
        LetGo();
        Game.Run(2);
        Assert.Equal(atRest, LookOf(toy));

        // No LetGo this time: the restart comes while the trick is still on.
        Hold(toy, toy, seconds: 1);
        Restart();
        Game.Run(2);
        Assert.Equal(atRest, LookOf(toy));
    }

    /// <summary>A tube that takes no time sends it off straight from the hand.</summary>
    [Fact]
    public void The_trick_ends_on_the_way_through_a_tube()
    {
        Start("bedroom");
        var ghost = Bring("ghost", x: -15);
        var atRest = LookOf(ghost);
        Game.Find<Socket>("tube-to-kitchen/Mouth").receiveData.snapDuration = 0;
        Hold(ghost, "tube-to-kitchen/Mouth", seconds: 1);
        LetGo();

        Game.GoTo("kitchen");
        Game.Run(3);
        Assert.Equal(atRest, LookOf(ghost));
    }

    [Fact]
    public void What_is_held_over_the_stove_when_the_game_closes_leaves_nothing_on()
    {
        Start("kitchen");
        // Named by hand because later lookups go by name, and put into the room's SaveScene
        // because it has to be there after the restart.
        Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("ghost")!, Game.Find("Hotplate").Position + Vector3.Up, Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!).Name = "ghost";
        Game.Run(1);
        var atRest = LookOf("ghost");
        Hold("ghost", "Hotplate", seconds: 1);
        Assert.True(IsShown("Hotplate/Light"));
        Assert.NotEqual(atRest, LookOf("ghost"));

        Restart();
        Game.Run(2);
        Assert.False(IsShown("Hotplate/Light"));
        Assert.Equal(atRest, LookOf("ghost"));
    }

    [Fact]
    public void The_glow_under_a_touched_pot_goes_with_the_finger()
    {
        Start("kitchen");
        Game.LookAt("pot");
        // The script has no "up", so the finger still rests on the pot while the light is checked.
        Game.Play($"0 down {Game.At("pot")}\n0.2 move {Game.At("pot")}");
        Assert.True(IsShown("Hotplate/Light"));

        Game.Play("0 up\n0.1 move 0 0 9");
        Assert.False(IsShown("Hotplate/Light"));
    }

    [Fact]
    public void The_kangaroo_comes_down_however_fast_it_is_tapped()
    {
        var atRest = LookOf("kangaroo");
        Game.LookAt("kangaroo");
        var place = Game.At("kangaroo");
        for (var tap = 0; tap < 5; tap++) Game.Play($"0 down {place}\n0.1 up\n0.2 move 0 0 9");
        Assert.NotEqual(atRest, LookOf("kangaroo"));

        Restart();
        Game.Run(2);
        Assert.Equal(atRest, LookOf("kangaroo"));
    }

    /// <summary>Too coarse to show the little that every toy grows and leans in the hand.</summary>
    private string LookOf(string toy)
    {
        var (look, picture) = (Game.Find(toy + "/Look"), Picture(toy + "/Look"));
        // Steps of four degrees, with a full turn counted as none: 359 / 4 rounds to 90, and 90 %
        // 90 is 0, as for an upright toy.
        var turn = (int)MathF.Round(look.LocalEulerAngles.z / 4) % 90;
        // Height is cut to tenths and scale rounded to halves, so 0.09 up and a scale of 1.2 still
        // read as 0 and 2, like a toy at rest.
        return $"{picture.Sprite!.Name} {picture.Color} {(int)(look.LocalPosition.y * 10)} {MathF.Round(look.LocalScale.x * 2)} {turn}";
    }
}
