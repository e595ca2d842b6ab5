/*
 * Follows people and things that are carried about the street: in the pickup, in the bus, behind
 * the fruit stall and through the mailbox. Fingers seat a person or drop a thing, time runs, and
 * positions are compared with those noted at the start. The folder is kept for the whole test
 * while the game may be replaced, so a second game goes on from what the first one saved.
 */
using Framework.Core;

namespace Game.Tests.Content;

/// <summary>What drives along the street, and what the post does.</summary>
public sealed class StreetTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-street").FullName;
    private PlayedGame _game;

    public StreetTests() => _game = new PlayedGame(_folder, "street");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Who_rides_in_the_pickup_comes_back_with_it_even_if_the_game_ends_on_the_way()
    {
        // Noted before anything moves, as both the way driven and the return are measured from
        // here.
        Vector3 stand = _game.Find("pickup").Position, seat = _game.Find("pickup/Bed/teddy").Position;
        _game.LookAt("hydrant");
        _game.Drag("floor/noa", -5, 0);
        _game.LookAt("pickup");
        _game.Play($"0 down {_game.At("floor/noa")}\n0.4 move {_game.At("pickup/Places to sit")}\n0.6 up\n1.5 move 0 0 9");
        // Sets the pickup off; a second later it must be well away from its stand.
        _game.Tap("pickup", right: 1);
        _game.Run(1);
        AssertIsOnTheWay();

        _game.Quit();
        // The same folder is used, so the ride has to go on from the saved state with its riders
        // aboard.
        _game = new PlayedGame(_folder, "street");
        AssertIsOnTheWay();

        _game.Run(15);
        Assert.Equal(0, (stand - _game.Find("pickup").Position).Length, 0.01f);
        Assert.Equal(0, (seat - _game.Find("pickup/Bed/teddy").Position).Length, 0.1f);

        void AssertIsOnTheWay()
        {
            // The pickup may have gone either way, but by more than one unit. The teddy must have
            // moved just as far, and noa, who sits beside it, is measured from the teddy's seat
            // and so may be off by one.
            var way = _game.Find("pickup").Position.x - stand.x;
            Assert.True(MathF.Abs(way) > 1);
            Assert.Equal(way, _game.Find("pickup/Bed/teddy").Position.x - seat.x, 0.1f);
            Assert.Equal(way, _game.Find("noa").Position.x - seat.x, 1f);
        }
    }

    [Fact]
    public void Who_sits_in_the_bus_goes_round_the_whole_street_and_keeps_her_seat()
    {
        _game.LookAt("bus");
        var stop = _game.Find("bus").Position;
        _game.Find("floor/noa").Position = stop + new Vector3(-5, 1);
        _game.Play($"0 down {_game.At("floor/noa")}\n0.4 move {_game.At("bus/Middle seat")}\n0.6 up\n1.5 move 0 0 9");
        var noa = _game.Find("bus/Middle seat/noa");
        // Sitting down must not leave her sticking out above the roof.
        Assert.True(noa.Get<Draggable>()!.draggableCollider!.WorldBounds.Max.y < _game.Find("bus/Roof").Position.y);

        _game.Tap("bus", up: -1.2f);
        _game.Run(3.5f);
        // After 3.5 seconds she has passed the pickup, which shows that she really rides along.
        Assert.True(noa.Position.x < _game.Find("pickup").Position.x);
        _game.Run(12);
        Assert.Equal(stop.x, _game.Find("bus").Position.x, 0.01f);
        // It must be the very same noa below the same seat, not one that was put there anew.
        Assert.Same(noa, _game.Find("bus/Middle seat/noa"));
    }

    [Theory]
    [InlineData(-1.2f, 2.9f)]
    [InlineData(0.1f, 2.4f)]
    [InlineData(1.3f, 2.25f)]
    public void Who_has_left_the_fruit_stall_gets_behind_its_counter_again(float right, float face)
    {
        _game.LookAt("fruit-stall");
        // First finn is taken four units off to the side, where he stands on the floor like anyone
        // else.
        _game.Play($"0 down {_game.At("finn/Body/Head/Face")}\n0.4 move {_game.At("fruit-stall", 4, 1)}\n0.6 up\n1.5 move 0 0 9");
        Assert.NotNull(_game.Find("floor/finn"));

        _game.Play($"0 down {_game.At("finn/Body/Head/Face")}\n0.4 move {_game.At("fruit-stall", right, face)}\n0.6 up\n1.5 move 0 0 9");
        // His parent is the single place he stands in, and the one above it holds all places to
        // sell. Whichever is free will do for the three spots tried.
        Assert.Equal("Places to sell", _game.Find("finn").Parent!.Parent!.Name);
    }

    [Fact]
    public void Letters_come_out_of_the_mailbox_in_the_garden()
    {
        _game.LookAt("mailbox-to-garden");
        _game.Play($"0 down {_game.At("floor/letter")}\n0.4 move {_game.At("mailbox-to-garden/Mouth")}\n0.6 up\n1.5 move 0 0 9");
        _game.GoTo("garden");
        // The letter comes out near the garden's own mailbox, the one that leads back to the
        // street, and may lie up to 1.5 units to either side.
        Assert.Equal(_game.Find("mailbox-to-street").Position.x, _game.Find("Lawn/letter").Position.x, 1.5f);
    }
}
