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
        Assert.Equal([0, 1, 1], seats.Select(seat => seat.Count).Order());
    }
}
