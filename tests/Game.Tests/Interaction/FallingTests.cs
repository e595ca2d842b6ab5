/*
 * Checks what Draggable things do once they have left a hand or a socket: which boards they fall
 * past, whether they stay where code has put them, and how their picture keeps its place. Each
 * test builds a room, lets the item settle with Run, moves it, and reads its parent and position
 * some frames later.
 */
using Framework.Utility;

namespace Game.Tests.Interaction;

/// <summary>What a falling thing passes through, and when it is not to be caught.</summary>
public sealed class FallingTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void Dropped_in_front_of_a_cupboard_a_thing_passes_its_boards_but_not_the_last()
    {
        var cupboard = _room.Socket("cupboard", 0, 5, "cupboard");
        ((BoxCollider2D)cupboard.zone!.zoneCollider!).Size = new Vector2(2, 5);
        // The cupboard's zone reaches from 2.5 to 7.5, so the boards at 5, 4 and 3 lie within it
        // and the one at 1 below; the cup must stop at 3.
        foreach (var top in new[] { 5, 4, 3, 1 }) _room.Shelf($"board {top}", 0, top).GameObject.Layer = Layers.Find("L_FLOOR")!.Value;
        var cup = _room.Item("cup", 0, 6.5f, fits: "cupboard");
        cupboard.HoldMe(cup.GameObject);
        _room.Run(1);
        cupboard.TryToRemoveAll(drop: true, supressErrors: false);
        _room.Run(45);
        Assert.Equal("board 3", cup.Transform.Parent!.Name);
    }

    [Theory]
    [InlineData(3, 6, true)]
    [InlineData(-999, -999, false)]
    public void What_code_puts_somewhere_after_a_landing_stays_there(float x, float y, bool isSimulated)
    {
        _room.Shelf("table", 0, 2, width: 10);
        var plate = _room.Item("plate", 0, 4);
        _room.Run(30);
        var pile = new GameObject("pile").Transform;
        plate.SetParent(pile);
        plate.Transform.Position = new Vector3(x, y);
        // In the first row the plate hangs in free air with physics on, and still must not start
        // to fall.
        plate.draggableRigidbody2D!.Simulated = isSimulated;
        _room.Run(60);
        Assert.Same(pile, plate.Transform.Parent);
        Assert.Equal(new Vector3(x, y), plate.Transform.Position);
    }

    [Fact]
    public void Stepping_up_onto_a_floor_keeps_the_place_of_the_picture()
    {
        var floor = _room.Carpet("floor", 0, 2, 10, 4);
        floor.GameObject.Add<BoxCollider2D>().Size = new Vector2(10, 0.2f);
        var vase = _room.Item("vase", 0, 6, floats: true);
        _room.Run(1);
        vase.ignoreGravity = false;
        var look = vase.Transform.GetChild(0);
        look.LocalPosition = new Vector3(0.2f, 0.3f);
        _room.Carry(0, 6, 2, 1);
        _room.Run(10);
        // The collider is 0.2 high around y = 2, so its top is at 2.1. The vase, let go at 1, must
        // end up there.
        Assert.Equal(2.1f, vase.GetLowestPoint, 0.01f);
        Assert.Equal(0, (look.LocalPosition - new Vector3(0.2f, 0.3f)).Length, 0.001f);
    }
}
