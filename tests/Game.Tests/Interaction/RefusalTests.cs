/*
 * Checks the cases in which a socket refuses to take or release an item, and where the item ends
 * up. Two theories name an obstacle per row, set it up in a switch and then try the move, once by
 * touch and once by code. The remaining tests cover a grab in the middle of an arrival, a change
 * of parent during reception, the snapping offset, and the search through many overlapping
 * sockets. Order matters in the setups: a veto against leaving is added separately from the
 * reception, and the state is read after enough frames for tweens to end.
 */
using Framework.Core.Sockets;
using Framework.Utility;
using EffectType = Framework.Core.Sockets.DraggableSocketHandler.EffectModule.Type;
using SnapAxisMode = Framework.Core.Sockets.Socket.ReceiveData.SnapAxisMode;

namespace Game.Tests.Interaction;

/// <summary>When sockets take nothing and give nothing back, and what becomes of the thing then.</summary>
public sealed class RefusalTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData("nothing", true)]
    [InlineData("the socket's veto", false)]
    [InlineData("the item's veto", false)]
    [InlineData("hover only", false)]
    [InlineData("a socket that is off", false)]
    [InlineData("a dropped touch", false)]
    [InlineData("a shut door", false)]
    [InlineData("the socket sends it away", false)]
    [InlineData("the item leaves at once", false)]
    public void What_keeps_a_thing_out(string obstacle, bool isTaken)
    {
        var drawer = _room.Socket("drawer", 3, 5, "drawer");
        // The fork already lies where the spoon will be dropped, so the row "nothing" also shows
        // that a held item does not block the next one.
        drawer.HoldMe(_room.Item("fork", 3, 5, floats: true, fits: "drawer").GameObject);
        var spoon = _room.Item("spoon", 0, 5, floats: true, fits: "drawer").Get<DraggableSocketHandler>()!;
        // "nothing" and "a dropped touch" have no case here: the first is the control row, and the
        // second needs a touch that is already under way.
        switch (obstacle)
        {
            case "the socket's veto": drawer.shouldReceiveSocketHandler += static (_, _, _) => false; break;
            case "the item's veto": spoon.shouldBeReceivedBySocket += static (_, _, _) => false; break;
            case "hover only": spoon.tagData[0].hoverOnly = true; break;
            case "a socket that is off": drawer.Enabled = false; break;
            // The door covers x 2 to 4 and y 4 to 6, the whole drawer, and its order 10 puts it
            // above the drawer's 0.
            case "a shut door": _room.Zone("door", 3, 5, order: 10, size: 2).isBlocker = true; break;
            case "the socket sends it away": drawer.onReceivingHandlerBase += (_, handler, _) => drawer.TryToRemove(handler, drop: false, supressErrors: false); break;
            case "the item leaves at once": spoon.onReceivingBySocket += _ => spoon.DiscardFromCurrentSocket(drop: false); break;
        }

        _room.Down(0, 5);
        _room.Move(0.1f, 5);
        _room.Move(3, 5);
        // The touch is dropped while the spoon hovers over the drawer, so the release below no
        // longer belongs to a running drag.
        if (obstacle == "a dropped touch") _room.Input.DropAllInputs();
        _room.Run(2);
        _room.Up(3, 5);
        _room.Run(10);
        Assert.Equal(isTaken, spoon.InSocket);
        Assert.Equal(isTaken, drawer.IsHoldingMe(spoon.GameObject));
        // The item, the socket and the hierarchy each keep their own view of who holds what, and
        // the three have to agree even after a reception that was undone halfway.
        Assert.Equal(isTaken, spoon.IsChildOf(drawer));
    }

    [Theory]
    [InlineData("the socket's veto")]
    [InlineData("the item's veto")]
    [InlineData("a socket that is off")]
    public void What_keeps_a_thing_in(string obstacle)
    {
        var box = _room.Socket("box", 3, 5, "box");
        var gem = _room.Item("gem", 3, 5, floats: true, fits: "box").Get<DraggableSocketHandler>()!;
        box.HoldMe(gem.GameObject);
        // The obstacle comes after HoldMe, so that the gem is inside before anything can refuse.
        switch (obstacle)
        {
            case "the socket's veto": box.shouldRemoveSocketHandler += static _ => false; break;
            case "the item's veto": gem.shouldBeRemovedFromSocket += static _ => false; break;
            case "a socket that is off": box.Enabled = false; break;
        }

        Assert.False(gem.DiscardFromCurrentSocket(drop: true));
        Assert.True(box.IsHoldingMe(gem.GameObject));
    }

    [Fact]
    public void Grabbed_on_its_way_into_a_locked_box_a_thing_goes_back_to_where_it_was_going()
    {
        var box = _room.Socket("box", 3, 5, "box");
        (box.receiveData.snapAxisX, box.receiveData.snapDuration) = (SnapAxisMode.PivotToSocket, 0.5f);
        // Blocks leaving only, so the gem can still be taken in below.
        box.shouldRemoveSocketHandler += static _ => false;
        box.onReceivedHandlerBase += (_, _) => _room.Heard.Add("received");
        var gem = _room.Item("gem", 2.7f, 5, floats: true, fits: "box");
        gem.Get<DraggableSocketHandler>()!.tagData[0].effects = [new(new Vector2(0.8f, 0.8f), EffectType.Scale)];
        box.TryToReceive(gem.GameObject);
        // The arrival takes 0.5 seconds, or 15 frames, so after a single frame the gem is still
        // close to 2.7 and is grabbed on its way.
        _room.Run(1);
        _room.Carry(2.7f, 5, 6, 7);
        _room.Run(20);
        // The interrupted arrival must still report "received" once, neither being lost nor
        // repeated when the gem returns. Its place and its scale of 0.8 must be the final ones
        // too.
        Assert.Equal("received", _room.Hear());
        Assert.Equal(new Vector3(3, 5), gem.Transform.Position);
        Assert.Equal(new Vector3(0.8f, 0.8f, 1), gem.Transform.LocalScale);
    }

    [Fact]
    public void What_code_hangs_elsewhere_as_it_arrives_stays_there()
    {
        var bag = _room.Socket("bag", 3, 5, "bag");
        bag.receiveData.snapDuration = 0;
        var pocket = new GameObject("pocket", bag.Transform).Transform;
        // The listener changes the parent in the middle of the reception, and the socket must not
        // pull the key back under itself afterwards.
        bag.onReceivedHandlerBase += (_, handler) => handler!.SetParent(pocket);
        var key = _room.Item("key", 0, 5, floats: true, fits: "bag");
        _room.Carry(0, 5, 3, 5);
        _room.Run(10);
        Assert.Same(pocket, key.Transform.Parent);
        Assert.Equal(Vector3.One, key.Transform.LocalScale);
    }

    [Theory]
    [InlineData(SnapAxisMode.PivotToSocket, 4)]
    [InlineData(SnapAxisMode.InsideCollider, 4.5f)]
    public void The_snapping_offset_is_the_place_that_a_reception_gives(SnapAxisMode mode, float x)
    {
        var shelf = _room.Socket("shelf", 3, 5, "shelf");
        ((BoxCollider2D)shelf.zone!.zoneCollider!).Size = new Vector2(4, 1);
        // The point lies at world x 3 + 1 = 4, and the zone spans 1 to 5. PivotToSocket puts the
        // cup on the point. InsideCollider moves it from 8 only as far as it must: being 1 wide,
        // it fits with its middle at 5 - 0.5 = 4.5.
        shelf.receiveData.snapTransform = new GameObject("point", shelf.Transform).Transform;
        (shelf.receiveData.snapTransform.LocalPosition, shelf.receiveData.snapAxisX) = (new Vector3(1, 0), mode);
        var cup = _room.Item("cup", 8, 5, floats: true, fits: "shelf").Get<DraggableSocketHandler>()!;
        shelf.HoldMe(cup.GameObject);
        Assert.Equal(x, cup.Transform.Position.x, 0.001f);
        // The offset is a position relative to the cup's parent, so asking again once the cup has
        // arrived must give the place it already has.
        Assert.Equal(cup.Transform.LocalPosition.x, cup.GetSnappingOffset(shelf.receiveData, shelf.zone.zoneCollider, null).x, 0.001f);
    }

    [Fact]
    public void In_a_heap_of_sockets_the_last_one_is_found_without_garbage()
    {
        // The hundred sockets lie on the same spot and do not fit the hat, so the search has to
        // get past them to reach the head.
        for (var i = 0; i < 100; i++) _room.Socket("hand", 3, 5, "hand");
        var head = _room.Socket("head", 3, 5, "head");
        head.receiveData.snapAxisX = SnapAxisMode.PivotToSocket;
        var hat = _room.Item("hat", 0, 5, floats: true, fits: "head");
        _room.Down(0, 5);
        _room.Move(0.1f, 5);
        _room.Move(3, 5);
        // These frames let the lean finish and one-time allocations happen before the measurement
        // starts.
        _room.Run(30);
        // The counter only grows and covers this thread alone, so neither a collection nor work on
        // other threads distorts the difference.
        var before = GC.GetAllocatedBytesForCurrentThread();
        _room.Run(10);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        _room.Up(3, 5);
        Assert.True(head.IsHoldingMe(hat.GameObject));
    }
}
