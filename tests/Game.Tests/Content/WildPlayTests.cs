/*
 * Lets dice with a fixed seed play in a small made-up room, so that a failing run can be repeated.
 * One test sends random touches of three fingers and then checks that each thing rests in a socket
 * or on a surface; the other carries a cup about and watches its height frame by frame. Board and
 * Anywhere supply the ledges and the points to touch. Things need some frames to settle, both
 * before the play and before the final checks.
 */
using Content.Common;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using Game.Tests.Interaction;

namespace Game.Tests.Content;

/// <summary>A small child at play: everything is grabbed, flung, dropped and tapped at random, with several fingers.</summary>
public sealed class WildPlayTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each case, so no seed plays in a room that another one has
    /// left untidy.
    /// </summary>
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Everything_ends_up_somewhere_sensible(int seed)
    {
        var dice = new Dice(seed);
        Board("floor", 0, 2, 16, 1.6f);
        Board("table", -3, 4, 3, 0.15f);
        Board("shelf", 3, 6.5f, 2.5f, 0.04f);
        // Basket and hook hold three things at most, so at least five of the eight must end up on
        // a surface.
        var basket = _room.Socket("basket", 5, 3, "any");
        (basket.maxAcceptedItems, basket.discardOldestItem) = (2, true);
        _room.Socket("hook", -6, 6, "any").maxAcceptedItems = 1;
        var things = Enumerable.Range(0, 8).Select(i => _room.Item("thing " + i, -6 + i * 1.5f, 3, null, floats: false, "any")).ToArray();
        _room.Run(40);

        // The last point of each finger is kept, because its next move starts there and its "up"
        // is sent there.
        var places = new Vector2[3];
        var isDown = new bool[3];
        for (var step = 0; step < 900; step++)
        {
            var finger = dice.Int(3);
            if (!isDown[finger])
            {
                places[finger] = dice.Bool() ? (Vector2)things[dice.Int(things.Length)].Transform.Position : Anywhere(dice);
                _room.Down(places[finger].x, places[finger].y, finger);
                isDown[finger] = true;
            }
            else if (dice.Int(5) == 0)
            {
                // One chance in five, so a finger makes about four moves between going down and
                // coming up.
                _room.Up(places[finger].x, places[finger].y, finger);
                isDown[finger] = false;
            }
            else
            {
                // Goes 40 percent of the way at once, from x = 0 towards 5 to x = 2, which flings
                // the thing rather than drags it.
                places[finger] = Vector2.Lerp(places[finger], Anywhere(dice), 0.4f);
                _room.Move(places[finger].x, places[finger].y, finger);
            }
        }

        for (var finger = 0; finger < 3; finger++) _room.Up(places[finger].x, places[finger].y, finger);
        _room.Run(90);

        foreach (var thing in things)
        {
            var handler = thing.Get<SocketHandlerBase>()!;
            var where = $"{thing.Name} at {thing.Transform.Position} under {thing.Transform.Parent.OrNull()?.Name}";
            Assert.True(thing.draggableRigidbody2D!.Simulated, where);
            Assert.False(thing.IsFalling, where);
            Assert.Equal(Vector3.One, thing.Transform.LocalScale);
            // Both sides must agree: the socket lists the handler, and the thing is the socket's
            // child. The surface check below is then skipped.
            if (handler.CurrentSocket is { } socket)
            {
                Assert.Contains(handler, socket.elements);
                Assert.Same(socket.Transform, thing.Transform.Parent);
                continue;
            }

            var surface = thing.Transform.Parent.OrNull()?.Get<PlacementCollider>();
            Assert.True(surface is not null, where);
            var edge = surface!.Ground!.WorldBounds;
            // With the ground's top at 2, the lowest point must be above 1.98. The upper limit is
            // taken from the surface's other collider, the one for events.
            Assert.True(thing.GetLowestPoint > edge.Max.y - 0.02f, where);
            Assert.True(thing.GetLowestPoint < surface.EventCollider!.WorldBounds.Max.y + 0.15f, where);
        }

        // After all fingers are up, no touch may remain registered.
        Assert.Equal(0, _room.Input.InputsCount);
    }

    /// <summary>Let go, a thing moves down or stays; only a shelf's edge may lift it a little.</summary>
    [Fact]
    public void Nothing_jumps_about_when_it_is_let_go()
    {
        var dice = new Dice(7);
        Board("floor", 0, 2, 16, 1.6f);
        Board("table", 0, 4, 6, 0.15f);
        var cup = _room.Item("cup", 0, 5);
        _room.Item("jug", 0.8f, 5);
        _room.Item("pot", -1, 5);
        _room.Run(40);
        for (var round = 0; round < 60; round++)
        {
            var (from, to) = ((Vector2)cup.Transform.Position, new Vector2(dice.Float(-5, 5), dice.Float(1, 8)));
            _room.Carry(from.x, from.y, to.x, to.y);
            var height = cup.GetYPosition();
            for (var frame = 0; frame < 40; frame++)
            {
                _room.Run(1);
                var now = cup.GetYPosition();
                // Measured against the frame before, not the start: from 2.0 a cup may be at 2.2
                // in the next frame, but not at 2.4.
                Assert.True(now < height + 0.3f, $"From {to} it jumped from {height} to {now} in frame {frame}.");
                height = now;
            }
        }
    }

    private static Vector2 Anywhere(Dice dice) => new(dice.Float(-7, 7), dice.Float(0.2f, 9.5f));

    private static void Board(string name, float x, float y, float width, float depth)
    {
        // Kept inactive until place and size are set, so that the ledge does not start up without
        // them.
        var board = new GameObject(name) { IsActive = false };
        board.Transform.Position = new Vector3(x, y);
        board.Add<Ledge>().Size = new Vector2(width, depth);
        board.SetActive(true);
    }
}
