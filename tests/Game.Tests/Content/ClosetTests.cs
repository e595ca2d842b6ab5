/*
 * Dresses the characters and the mannequin in the closet and checks sockets, sizes and the mirror.
 * Each test has a PlayedGame on its own temporary folder. A restart is made by quitting and
 * starting another PlayedGame on the same folder, so anything found in the old game must be looked
 * up again.
 */
namespace Game.Tests.Content;

/// <summary>Dressing up, and looking at it in the mirror.</summary>
public sealed class ClosetTests : IDisposable
{
    private const string Zoe = "zoe/Body/";
    private const string Otto = "otto/Body/";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-closet").FullName;
    private PlayedGame _game;

    public ClosetTests() => _game = new PlayedGame(_folder, "closet");

    public void Dispose()
    {
        // The game is closed before its folder is deleted.
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [InlineData("crown", Zoe + "Head/Hat Socket")]
    [InlineData("pirate-hat", Otto + "Head/Hat Socket")]
    [InlineData("sunglasses", Zoe + "Head/Face Socket")]
    [InlineData("tutu", Otto + "Torso/Torso Socket")]
    [InlineData("cape", Zoe + "Torso/Neck Socket")]
    public void Everything_fits_everybody_and_stays_on_after_a_restart(string piece, string place)
    {
        _game.LookAt("clothes-wardrobe");
        _game.Tap("clothes-wardrobe/Doors");
        var socket = _game.Find<Framework.Core.Sockets.Socket>(place);
        // Counted before the change, for the check below: an empty place goes from 0 to 1, and one
        // with a single piece stays at 1.
        var before = socket.Count;
        _game.Carry(piece, place);
        var worn = $"{place}/{piece}";
        // Finding the piece under this path already proves that the socket took it.
        Assert.Equal(1, _game.Find(worn).LocalScale.x, 0.01f);

        // What was worn there before has made room for it.
        Assert.Equal(Math.Max(before, 1), socket.Count);

        _game.Quit();
        // The field is replaced so that Dispose closes the game that is running now.
        _game = new PlayedGame(_folder, "closet");
        Assert.Equal(0, _game.Find(worn).LocalPosition.Length, 0.01f);
    }

    [Fact]
    public void Clothes_go_from_their_hanger_to_the_mannequin_and_what_it_wore_can_be_hung_up()
    {
        _game.Carry("clothes-rail/First/star-shirt", "mannequin/Body/Torso/Torso Socket", wait: 1.5f);
        _game.Carry("striped-shirt", "clothes-rail/First");

        _game.Quit();
        _game = new PlayedGame(_folder, "closet");
        // The torso may hold more than the shirt, while the hanger must hold the striped shirt
        // alone.
        Assert.Contains(_game.Find<Framework.Core.Sockets.Socket>("mannequin/Body/Torso/Torso Socket").elements, worn => worn.Name == "star-shirt");
        Assert.Equal("striped-shirt", Assert.Single(_game.Find<Framework.Core.Sockets.Socket>("clothes-rail/First").elements).Name);
    }

    [Fact]
    public void The_mirror_turns_to_whoever_stands_nearest()
    {
        var eye = _game.Find("dressing-mirror/Glass/Eye");
        _game.Run(2);
        Assert.Equal(_game.Find("zoe").Position.x, eye.Position.x, 0.1f);

        // Zoe is set down three units past Otto's place and Otto then goes to the stool, so the
        // nearest one changes.
        _game.Carry("zoe", "otto", right: 3);
        _game.Carry("otto", "mood-stool/Place to sit", wait: 1.8f);
        Assert.Equal(_game.Find("otto").Position.x, eye.Position.x, 0.1f);
    }
}
