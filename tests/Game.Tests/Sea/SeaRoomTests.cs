/*
 * Plays through rooms of the sea by object path and checks what is shown, held or moved
 * afterwards. Each test starts a room, acts through the helpers of RoomPlay and then looks at the
 * scene. Two of them start the same room a second time, which shows that the state was kept and
 * not just left on screen.
 */
using Framework.Core.Managers;
using Game.Tests.Content;

namespace Game.Tests.Sea;

/// <summary>What there is to do in the rooms of the sea besides the tale.</summary>
public sealed class SeaRoomTests() : RoomPlay("menu")
{
    private const string Merfolk = "merfolk";

    [Fact]
    public void Whoever_lives_in_the_grotto_is_dressed_and_given_things_and_stays_so()
    {
        Start("grotto", game: Merfolk);
        Put("pirate-hat", "runa/Body/Head/Hat Socket");
        Put("pearl-necklace", "joss/Body/Torso/Neck Socket");
        Put("trophy", "joss/Body/Torso/Arm Right/Hand Right Socket");
        Press("crab-run/Second"); // it is empty
        Press("crab-run/First/Mole");
        Press("Shelf");
        Start("grotto", game: Merfolk);
        Assert.Equal(("pirate-hat", "pearl-necklace", "trophy"), (Holds("runa/Body/Head/Hat Socket"), Holds("joss/Body/Torso/Neck Socket"), Holds("joss/Body/Torso/Arm Right/Hand Right Socket")));
        // The mole that was pressed in First must now show in Second, and the next line wants the
        // one in Third at the same height.
        Assert.Equal((false, true, true), (IsShown("crab-run/First/Mole"), IsShown("crab-run/Second/Mole"), IsShown("Shelf/Friend")));
        Assert.Equal(Game.Find("crab-run/Third/Mole").LocalPosition.y, Game.Find("crab-run/Second/Mole").LocalPosition.y, 0.01f);
    }

    [Fact]
    public void The_small_shells_sing_together_for_whoever_touches_them_in_turn()
    {
        Start("tide-hall", game: Merfolk);
        string[] shells = ["Golden shell", "Coral shell", "Golden shell", "Mint shell", "Sky shell", "Lilac shell"];
        // Before each touch the coral shell must lie at height 0 again, also after its own turn as
        // the second. Only the last touch is not followed by a run, so the shells are still raised
        // when they are checked.
        foreach (var shell in shells)
        {
            Assert.Equal(0, Game.Find("singing-shells/Coral shell").LocalPosition.y, 0.001f);
            Game.LookAt("singing-shells");
            Game.Play($"0 down {Game.At($"singing-shells/{shell}", up: 0.3f)}\n0.1 up");
            if (shell != shells[^1]) Game.Run(1);
        }

        Assert.All(shells, shell => Assert.True(Game.Find($"singing-shells/{shell}").LocalPosition.y > 0.1f, shell));
    }

    [Theory]
    [InlineData("grotto", "Left pearl lamp")]
    [InlineData("tide-hall", "Second pearl lamp")]
    [InlineData("pearl-garden", "pearl-lamp")]
    [InlineData("pearl-garden", "Sky lamp")]
    public void Lamps_are_lit_when_night_comes_and_stay_out_when_they_are_put_out(string room, string lamp)
    {
        // The second start must find the lamp still out. Two swaps then lead through the day into
        // the next night, where it burns again: putting it out lasts for one night only.
        Start(room, game: Merfolk);
        SwapDayAndNight();
        Assert.True(IsShown(lamp + "/Light"));
        Press(lamp);
        Start(room, game: Merfolk);
        Assert.False(IsShown(lamp + "/Light"));
        SwapDayAndNight();
        SwapDayAndNight();
        Assert.True(IsShown(lamp + "/Light"));
    }

    private void SwapDayAndNight()
    {
        ManagerRunner.FindManager<EnvironmentManager>()!.SwapDayTime();
        Game.Run(2);
    }
}
