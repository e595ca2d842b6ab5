/*
 * Plays bedtime through simulated touches and checks who counts as asleep, whom the bed and the
 * cot take, and that a shelf place is free once its toy has jumped off. The tests share one game
 * that keeps its data in a temporary folder; a second game opened on that folder stands for a
 * restart, so it can only know what the first one stored.
 */
namespace Game.Tests.Content;

/// <summary>Bedtime, also when the game is closed meanwhile.</summary>
public sealed class BedroomTests : IDisposable
{
    private const string InBed = "bed/Inside/nana";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-bedroom").FullName;
    /// <summary>
    /// Not readonly, because the restart test replaces it; Dispose closes whichever game is current
    /// before the folder is deleted.
    /// </summary>
    private PlayedGame _game;

    public BedroomTests() => _game = new PlayedGame(_folder, "bedroom");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Who_lies_in_bed_sleeps_until_taken_out_also_after_a_restart()
    {
        _game.Carry("nana", "bed/Inside");
        AssertAsleep();

        _game.Quit();
        _game = new PlayedGame(_folder, "bedroom");
        _game.LookAt("bed");
        AssertAsleep();

        // A tap makes her laugh in her sleep.
        _game.Tap(InBed);
        _game.Run(2);
        AssertAsleep();

        _game.Carry(InBed, "magic-wand");
        Assert.False(_game.Find("bed/Snoring").GameObject.IsActive);
        Assert.False(_game.Find<Framework.Extensions.CharacterFace>("nana/Body/Head/Face").isSleeping);

        // Back again, by the face onto the pillow.
        _game.Carry("nana/Body/Head/Touch", "bed/Inside", right: -0.7f, up: -0.1f);
        AssertAsleep();
    }

    [Fact]
    public void The_cot_is_for_babies_and_the_bed_for_all()
    {
        Assert.True(_game.Find<Framework.Extensions.CharacterController>("cot/Inside/pip").isSleeping);
        _game.Carry("pip/Body/Head/Touch", "bed/Inside");
        Assert.True(_game.Find<Framework.Extensions.CharacterController>("bed/Inside/pip").isSleeping);

        // Nana stands for those who are no babies: carried to the cot, she must stay awake.
        _game.Carry("nana", "cot/Inside");
        Assert.False(_game.Find<Framework.Extensions.CharacterController>("nana").isSleeping);
    }

    [Fact]
    public void Toys_that_jump_off_a_shelf_leave_their_place_to_others()
    {
        const string place = "bookcase/Top shelf/Third";
        _game.LookAt("bookcase");
        _game.Tap(place + "/hopping-robot");
        _game.Run(3);
        Assert.Equal(0, _game.Find<Framework.Core.Sockets.Socket>(place).Count);
    }

    private void AssertAsleep()
    {
        // The sleeper's own flag and the bed's snoring are separate states, so both are checked.
        Assert.True(_game.Find<Framework.Extensions.CharacterController>(InBed).isSleeping);
        Assert.True(_game.Find("bed/Snoring").GameObject.IsActive);
    }
}
