using Content.Common;

namespace Game.Tests.Content;

/// <summary>Bedtime, also when the game is closed meanwhile.</summary>
public sealed class BedroomTests : IDisposable
{
    private const string InBed = "bed/Inside/Lena";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-bedroom").FullName;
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
        _game.LookAt("bed");
        _game.Play($"0 down {_game.At("floor/Lena")}\n0.5 move {_game.At("bed/Inside")}\n0.7 up\n1.5 move 0 0 9");
        AssertAsleep();

        _game.Quit();
        _game = new PlayedGame(_folder, "bedroom");
        _game.LookAt("bed");
        AssertAsleep();

        // A tap makes her laugh in her sleep.
        _game.Tap(InBed);
        _game.Run(2);
        AssertAsleep();

        _game.Play($"0 down {_game.At(InBed)}\n0.5 move 640 640\n0.7 up\n1.5 move 0 0 9");
        Assert.False(_game.Find("bed/Snoring").GameObject.IsActive);
        var eyes = _game.Find<Face>("carpet/Pile/Lena/Look").OpenEyes[0];
        Assert.Contains(Enumerable.Range(0, 9), _ =>
        {
            _game.Run(0.05f); // she may blink just then
            return eyes.IsActive;
        });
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
        Assert.True(_game.Find<Face>(InBed + "/Look").ShutEyes[0].IsActive);
        Assert.True(_game.Find("bed/Snoring").GameObject.IsActive);
    }
}
