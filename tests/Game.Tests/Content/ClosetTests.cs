using Content.Common;

namespace Game.Tests.Content;

/// <summary>Dressing up, and looking at it in the mirror.</summary>
public sealed class ClosetTests : IDisposable
{
    private const string Zoe = "floor/zoe/Look/";
    private const string Otto = "floor/otto/Look/";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-closet").FullName;
    private PlayedGame _game;

    public ClosetTests() => _game = new PlayedGame(_folder, "closet");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Theory]
    [InlineData("clothes-wardrobe/Top/crown", Zoe + "Hat")]
    [InlineData("clothes-wardrobe/Top/sun-hat", Otto + "Hat")]
    [InlineData("floor/basket/Inside/sunglasses", Zoe + "Glasses")]
    [InlineData("clothes-wardrobe/Rail/Second/tutu", Otto + "Costume")]
    [InlineData("clothes-wardrobe/Rail/First/cape", Zoe + "Cape")]
    public void Everything_fits_everybody_and_stays_on_after_a_restart(string piece, string place)
    {
        _game.Tap("clothes-wardrobe/Doors");
        _game.Play($"0 down {_game.At(piece)}\n0.5 move {_game.At(place)}\n0.7 up\n1.5 move 0 0 9");
        var worn = place + piece[piece.LastIndexOf('/')..];
        Assert.Equal(1, _game.Find(worn).LocalScale.x, 0.01f);

        // What was worn there before has made room for it.
        Assert.Single(_game.Find<Framework.Core.Sockets.Socket>(place).elements);

        _game.Quit();
        _game = new PlayedGame(_folder, "closet");
        Assert.Equal(0, _game.Find(worn).LocalPosition.Length, 0.01f);
    }

    [Fact]
    public void The_mirror_turns_to_whoever_stands_nearest()
    {
        var eye = _game.Find("dressing-mirror/Glass/Eye");
        _game.Run(2);
        Assert.Equal(_game.Find("floor/zoe").Position.x, eye.Position.x, 0.1f);

        _game.Play($"0 down {_game.At("floor/zoe")}\n0.5 move 1000 600\n0.7 up\n2.5 move 0 0 9");
        Assert.Equal(_game.Find("floor/otto").Position.x, eye.Position.x, 0.1f);
    }
}
