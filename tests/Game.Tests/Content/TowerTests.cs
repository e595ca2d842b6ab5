/*
 * Plays the tower with scripted fingers and checks where people and things end up and whether the
 * view goes with them. PutOn turns the camera and drags somebody by the face; the game then runs
 * long enough for a climb or slide to finish, or is stopped short to catch it halfway. Results are
 * read from parents, as in the path Upper floor/kai, from positions and from the main camera. The
 * temporary folder outlives a single game, so that a second one can take up what the first left.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>Up the ladder and down the slide.</summary>
public sealed class TowerTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-tower").FullName;
    private PlayedGame _game;

    public TowerTests() => _game = new PlayedGame(_folder, "tower");

    public void Dispose()
    {
        // The game is closed before the folder it was given is deleted.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Who_is_put_on_the_ladder_climbs_up_and_the_slide_leads_down_again_with_the_view()
    {
        PutOn("floor/kai", "Ladder");
        _game.Run(3);
        Assert.NotNull(_game.Find("Upper floor/kai"));
        Assert.True(Camera.Main!.Transform.Position.y > 10);

        PutOn("Upper floor/kai", "Slide/chute-front", up: 1.3f);
        _game.Run(3);
        var kai = _game.Find("Cushion/Top/kai");
        Assert.Equal(0, kai.EulerAngles.z, 0.01f);
        Assert.True(Camera.Main.Transform.Position.y < 5);
    }

    [Theory]
    [InlineData(0.45f, true)] // a finger slips
    [InlineData(0.9f, false)] // and here it pulls her down
    public void Who_is_carried_along_the_gallery_stays_in_view(float down, bool isUpstairs)
    {
        _game.LookAt(new Vector2(0, 12));
        var selma = _game.Find("selma");
        // The finger ends 0.6 - down from where the face was: 0.15 above it after a slip of 0.45,
        // which leaves her upstairs, but 0.3 below it after 0.9, which brings her down.
        _game.Play($"0 down {_game.At("selma/Body/Head/Face", up: 0.6f)}\n0.4 move {_game.At("selma/Body/Head/Face", 2, 0.6f - down)}\n0.6 up");
        _game.Run(1.5f);
        Assert.Equal(isUpstairs, selma.Position.y > 7.7f);
        Assert.True(Camera.Main!.WorldRect.Contains(selma.Position));
    }

    [Fact]
    public void Who_looks_upstairs_again_stays_there_though_a_toy_still_falls_below()
    {
        _game.LookAt(new Vector2(-4, 12));
        _game.Play($"0 down {_game.At("dinosaur")}\n0.4 move {_game.At("Slide/chute-front", up: 2)}\n0.5 up");
        var toy = _game.Find<Draggable>("dinosaur");
        // Waits at most 60 steps of 0.05, three seconds, and stops as soon as the toy falls, so
        // that it is still in the air when the view is turned up again.
        for (var i = 0; i < 60 && !toy.IsFalling; i++) _game.Run(0.05f);
        Assert.True(toy.IsFalling);

        _game.LookAt(new Vector2(-4, 12));
        _game.Play("0 down 640 200\n0.1 up\n1 move 0 0 9");
        Assert.True(Camera.Main!.Transform.Position.y > 10);
    }

    [Fact]
    public void Friends_slide_feet_first()
    {
        _game.LookAt(new Vector2(-4, 12));
        _game.Play($"0 down {_game.At("selma/Body/Head/Face", up: 0.6f)}\n0.4 move {_game.At("Slide/chute-front", up: 2)}\n0.5 up");
        // This is too short for her to arrive: she must be caught upright, between heights 3 and
        // 7.
        _game.Run(0.6f);
        var selma = _game.Find("selma");
        Assert.Equal(0, selma.EulerAngles.z, 0.01f);
        Assert.InRange(selma.Position.y, 3, 7);
    }

    [Fact]
    public void Who_is_still_climbing_when_the_game_ends_has_arrived_when_it_starts_again()
    {
        PutOn("floor/kai", "Ladder");
        // He is still on his way here, so the game that opens the same folder next has to bring
        // him to the top.
        _game.Run(0.3f);
        _game.Quit();
        _game = new PlayedGame(_folder, "tower");
        Assert.NotNull(_game.Find("Upper floor/kai"));
    }

    [Fact]
    public void Who_is_pulled_off_the_ladder_does_not_climb_on()
    {
        PutOn("floor/kai", "Ladder");
        _game.Run(0.3f);
        var kai = _game.Find("kai");
        _game.Play($"0 down {_game.At("kai/Body/Head/Face")}\n0.2 move {_game.At("Ladder", -3)}\n0.6 move {_game.At("Ladder", -3, -3)}\n0.7 up");
        _game.Run(3);
        Assert.True(kai.Position.x < _game.Find("Ladder").Position.x - 1);
        Assert.NotNull(kai.Parent); // he stands on something
    }

    [Fact]
    public void What_is_let_go_where_both_ways_of_the_ladder_meet_takes_one_of_them()
    {
        _game.LookAt(new Vector2(0, 6));
        var apple = Object.Copy(_game.Stage.Resources.Get<GameObject>("apple")!, new Vector3(4, 8.6f), Quaternion.Identity, _game.Find("Ladder").GameObject.Scene);
        _game.Run(1);
        // Which end of the ladder gets the apple is left open; it must just have a parent and not
        // hang loose.
        _game.Play($"0 down {_game.At(apple.Name)}\n0.4 move {_game.At(_game.Find("Ladder").Position + new Vector3(0, 5.5f))}\n0.5 up");
        _game.Run(4);
        Assert.NotNull(apple.Transform.Parent);
    }

    /// <summary>By the face: at the collar a finger would take off his cape.</summary>
    private void PutOn(string who, string what, float up = 0)
    {
        // The points of the script are worked out before Play begins, so the view has to be turned
        // first, and the face must be in it as well as the target.
        _game.LookAt(what);
        _game.Play($"0 down {_game.At(who + "/Body/Head/Face")}\n0.4 move {_game.At(what, up: up)}\n0.5 up");
    }
}
