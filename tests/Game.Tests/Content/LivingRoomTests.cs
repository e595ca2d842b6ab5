/*
 * Plays scenes in the room "living" through a PlayedGame and checks where things end up and what
 * the light does. Each test instance owns a temporary folder, which the game is started on.
 * Restart quits that game and starts another on the same folder, so what is still there afterwards
 * must have been kept in it. Dispose ends the game first and deletes the folder after that.
 */
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>An evening at home.</summary>
public sealed class LivingRoomTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-living").FullName;
    private PlayedGame _game;

    public LivingRoomTests() => _game = new PlayedGame(_folder, "living");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void On_the_sofa_everybody_has_a_place()
    {
        _game.Carry("rosa", "sofa/Places to sit/Left");
        var seats = _game.Find("sofa/Places to sit").GetAllBelow<Socket>().Where(seat => seat.Name is "Left" or "Middle" or "Right").ToList();
        // Sorting makes it unimportant which seat is free: two seats hold one each, and no seat
        // holds two.
        Assert.Equal([0, 1, 1], seats.Select(seat => seat.Count).Order());
    }

    [Theory]
    [InlineData("rosa", "floor")]
    [InlineData("tom", "Seat")]
    public void A_teddy_that_is_let_go_before_a_sitter_lies_in_a_lap_but_hides_no_face(string sitter, string place)
    {
        var mouth = _game.Find(sitter + "/Body/Head/Mouth Socket").Position;
        var teddy = Platform.Object.Copy(_game.Stage.Resources.Get<GameObject>("loving-teddy")!, mouth + new Vector3(3, -2), Quaternion.Identity, _game.Find("floor").GameObject.Scene!);
        // The copy starts 3 to the right of the mouth and 2 below it, and gets a second to settle
        // before it is carried.
        _game.Run(1);
        _game.Carry(teddy.Name, sitter + "/Body/Head/Mouth Socket", up: 0.5f);
        Assert.Equal(place, teddy.Transform.Parent!.Name);
    }

    [Fact]
    public void The_high_chair_is_for_babies_and_keeps_them_over_a_restart()
    {
        _game.Carry("rosa", "playpen/Places to sit");
        Assert.True(_game.Find("rosa").IsChildOf(_game.Find("playpen")));
        _game.Carry("tom", "armchair/Place to sit");
        _game.Carry("tom", "high-chair/Place to sit");
        // Tom was let go over the chair, yet its socket must still be empty.
        Assert.Equal(0, _game.Find<Socket>("high-chair/Place to sit").Count);

        _game.Carry("tom", "toy-chest");
        _game.Carry("rosa/Body/Head/Touch", "high-chair/Place to sit", up: 0.5f);
        Restart();
        Assert.Equal("rosa", Assert.Single(_game.Find<Socket>("high-chair/Place to sit").elements).Name);
    }

    [Fact]
    public void The_fire_lights_the_night_until_it_is_put_out()
    {
        _game.LookAt("Window");
        _game.Tap("Window/View");
        _game.Run(3);
        // Measured while the fire burns, so that the value after the restart has something to be
        // darker than, by more than 0.05.
        var byTheFire = _game.Find<SpriteRenderer>("armchair/armchair-back").Light.r;

        _game.LookAt("fireplace");
        _game.Tap("fireplace/fireplace-body");
        Restart();
        _game.LookAt("fireplace");
        _game.Run(1);
        Assert.True(_game.Find<SpriteRenderer>("armchair/armchair-back").Light.r < byTheFire - 0.05f);
    }

    private void Restart()
    {
        // The old game has to quit before the new one reads the folder.
        _game.Quit();
        _game = new PlayedGame(_folder, "living");
    }
}
