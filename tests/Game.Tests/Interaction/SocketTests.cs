/*
 * Checks how sockets take items in, hold them, place them and let them go, both by touch and by
 * direct calls. Listen writes the events of a socket into the room's Heard list, so a test can
 * compare their exact order as one string. Put places an item in a socket as a starting state.
 * Arrivals are tweens that need frames, so tests call Run before they read final positions, and
 * leave it out where something has to happen within the call itself. Items and sockets are one
 * unit wide unless a test resizes them, which is the basis of the expected numbers.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;
using EffectType = Framework.Core.Sockets.DraggableSocketHandler.EffectModule.Type;
using SnapAxisMode = Framework.Core.Sockets.Socket.ReceiveData.SnapAxisMode;

namespace Game.Tests.Interaction;

/// <summary>Places that take things, hold them and let them go.</summary>
public sealed class SocketTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void A_thing_that_fits_leans_over_snaps_in_and_comes_out_again()
    {
        var plate = _room.Socket("plate", 3, 5, "plate");
        plate.receiveData.snapAxisX = plate.receiveData.snapAxisY = SnapAxisMode.PivotToSocket;
        Listen(plate);
        var apple = _room.Item("apple", 0, 5, floats: true, fits: "plate");
        _room.Down(0, 5);
        _room.Move(0.1f, 5);
        // The socket's zone spans x 2.5 to 3.5, so at 2.7 the apple hovers over it without being
        // centred.
        _room.Move(2.7f, 5);
        _room.Run(20);
        Assert.Equal(2.7f, apple.Transform.Position.x, 0.01f);
        // While hovering, only the child with the picture leans to the socket's middle; the item
        // itself stays under the finger at 2.7.
        Assert.Equal(3, apple.Transform.GetChild(0).Position.x, 0.05f);

        // Discards the "enter" of the hover, so that the next line starts with the release.
        _room.Hear();
        _room.Up(2.7f, 5);
        _room.Run(6);
        // The hover ends before the reception starts, so "exit" comes first and does not mean that
        // the apple was refused.
        Assert.Equal("exit apple, receiving apple, received apple", _room.Hear());
        Assert.Same(plate, apple.Get<SocketHandlerBase>()!.CurrentSocket);
        Assert.Equal(new Vector3(3, 5), apple.Transform.Position);
        // Once the item itself is at the socket, the picture must be back at its own zero, or the
        // lean would be added to the new position.
        Assert.Equal(Vector3.Zero, apple.Transform.GetChild(0).LocalPosition);

        _room.Carry(3, 5, 6, 5);
        Assert.Equal("removed apple", _room.Hear());
        Assert.Equal(0, plate.Count);
        Assert.Null(apple.Transform.Parent);
    }

    [Fact]
    public void What_does_not_fit_is_left_alone()
    {
        var plate = _room.Socket("plate", 3, 5, "plate");
        Listen(plate);
        var hat = _room.Item("hat", 0, 5, floats: true, fits: "hook");
        _room.Carry(0, 5, 3, 5);
        Assert.Equal("", _room.Hear());
        // The new tag has a fitting name but is disabled, which must count as no tag until
        // SetActiveTagData switches it on. The call below passes another asset of the same name,
        // so the entry is found by its name.
        hat.Get<DraggableSocketHandler>()!.tagData = [new DraggableSocketHandler.TagData(_room.Tag("plate")) { enabled = false }];
        Assert.False(plate.TryToReceive(hat.GameObject));
        hat.Get<DraggableSocketHandler>()!.SetActiveTagData(_room.Tag("plate"), true);
        Assert.True(plate.TryToReceive(hat.GameObject));
    }

    [Fact]
    public void Everybody_hears_of_a_newcomer_in_order()
    {
        var tray = _room.Socket("tray", 3, 5, "tray");
        (tray.maxAcceptedItems, tray.discardOldestItem) = (2, true);
        var handlers = Enumerable.Range(0, 3).Select(i => _room.Item("abc"[i].ToString(), 0, 5, floats: true, fits: "tray").Get<DraggableSocketHandler>()!).ToArray();
        foreach (var handler in handlers) Assert.True(handler.draggable is not null);
        tray.HoldMe(handlers[0].GameObject);
        tray.HoldMe(handlers[1].GameObject);
        // Listening starts after the first two are inside, so their arrival does not appear in the
        // log.
        Listen(tray);
        foreach (var handler in handlers)
        {
            handler.onSocketReceivingAction += other => _room.Heard.Add($"{handler.Name} sees {other.Name} come");
            handler.onSocketReceivedAction += other => _room.Heard.Add($"{handler.Name} sees {other.Name} there");
            handler.onSocketRemovedAction += other => _room.Heard.Add($"{handler.Name} sees {other.Name} gone");
        }

        // Without tweens the whole reception ends within this call, and no frame has to run before
        // the log is read.
        Assert.True(tray.TryToReceive(handlers[2], null, null, ReceivingSetting.DisableTweens));
        // With a limit of 2, a has to leave before c comes in. Only b is inside from start to end,
        // so it alone sees both; a is already out when c comes, and c gets no message about
        // itself.
        Assert.Equal("b sees a gone, removed a, b sees c come, receiving c, received c, b sees c there", _room.Hear());
        Assert.Equal([handlers[1], handlers[2]], tray.elements);
        // The remaining items are numbered anew from 0, so b moves from the second place to the
        // first.
        Assert.Equal([0, 1], tray.elements.Select(element => element.Get<SortingGroup>()!.SortingOrder));
    }

    /// <summary>Limit, whether the oldest makes room, the setting, and how many of three things end up inside.</summary>
    [Theory]
    [InlineData(-1, false, false, 3)]
    [InlineData(0, true, false, 0)]
    [InlineData(2, false, false, 2)]
    [InlineData(2, false, true, 2)]
    [InlineData(2, true, false, 2)]
    [InlineData(2, true, true, 3)]
    public void Limits(int limit, bool discards, bool ignoresLimit, int held)
    {
        // -1 means no limit, and 0 lets nothing in even when the oldest may be discarded. With
        // limit 2 and discarding, the third item replaces the first, which leaves 2. Ignoring the
        // limit matters only together with discarding: then nothing is thrown out and 3 stay,
        // while without discarding the count remains 2.
        var basket = _room.Socket("basket", 3, 5, "basket");
        (basket.maxAcceptedItems, basket.discardOldestItem) = (limit, discards);
        for (var i = 0; i < 3; i++)
        {
            basket.TryToReceive(_room.Item("thing", 0, 5, floats: true, fits: "basket").GameObject, null, null, new ReceivingSetting { ignoreMaxLimit = ignoresLimit });
        }

        Assert.Equal(held, basket.Count);
    }

    [Fact]
    public void A_large_thing_in_a_basket_does_not_keep_the_next_one_out()
    {
        // The zone is cut to 0.6 and spans x 2.7 to 3.3, while the train spans 2.5 to 3.5. The
        // train covers the zone completely, and the cup must still find the basket beneath it.
        var basket = _room.Socket("basket", 3, 5, "basket");
        ((BoxCollider2D)basket.zone!.zoneCollider!).Size = new Vector2(0.6f, 0.6f);
        Put(basket, "train");
        _room.Item("cup", 0, 5, floats: true, fits: "basket");
        _room.Carry(0, 5, 3, 5);
        Assert.Equal(2, basket.Count);
    }

    [Fact]
    public void A_locked_box_keeps_its_things()
    {
        var box = _room.Socket("box", 3, 5, "box");
        var gem = Put(box, "gem");
        // Added after Put, so the gem is already inside when leaving becomes forbidden.
        box.shouldRemoveSocketHandler += static _ => false;
        _room.Carry(3, 5, 6, 7);
        _room.Run(10);
        Assert.Equal(1, box.Count);
        // The gem was let go at (6, 7) and has to be back in its place within ten frames.
        Assert.Equal(new Vector3(3, 5), gem.Transform.Position);
        // Removal by code asks the same veto as long as skipChecks is false: the bulk call answers
        // false and the single one null.
        Assert.False(box.TryToRemoveAll(drop: false, supressErrors: true));
        Assert.Null(box.TryToRemove(Socket.RemoveItemOptions.Random, drop: false, supressErrors: true, skipChecks: false));
    }

    [Fact]
    public void Removing_at_random_can_hit_every_thing()
    {
        var seen = new HashSet<string>();
        // The loop stops as soon as both names have come up. If the two are equally likely, 60
        // equal picks in a row have a chance of 1 in 2^59, so a failure points to the choice and
        // not to bad luck.
        for (var i = 0; i < 60 && seen.Count < 2; i++)
        {
            var bag = _room.Socket("bag", 3, 5, "bag");
            Put(bag, "first");
            Put(bag, "last");
            seen.Add(bag.TryToRemove(Socket.RemoveItemOptions.Random, drop: false, supressErrors: true, skipChecks: false)!.Name);
        }

        Assert.Equal(2, seen.Count);
    }

    [Fact]
    public void Designers_put_things_into_sockets_as_children()
    {
        var plate = _room.Socket("plate", 3, 5, "plate");
        var cake = _room.Item("cake", 0.2f, 0, plate.Transform, fits: "plate");
        // The crumb fits the plate as well but hangs on the cake, and the plate adopts only its
        // direct child.
        var crumb = _room.Item("crumb", 0, 0, cake.Transform, fits: "plate");
        Listen(plate);
        _room.Run(2);
        Assert.Equal([cake.Get<SocketHandlerBase>()!], plate.elements);
        // 3 + 0.2: being adopted must not move the cake from the place it was given in the scene.
        Assert.Equal(3.2f, cake.Transform.Position.x, 0.001f);
        Assert.False(crumb.Get<SocketHandlerBase>()!.InSocket);
        // The cake was made without floats, so it is the adoption that turned its body kinematic.
        Assert.Equal(BodyType.Kinematic, cake.draggableRigidbody2D!.Type);
    }

    /// <summary>On x; the item is 1 wide, its place in the middle, the collider that takes it mostly 4.</summary>
    [Theory]
    [InlineData(SnapAxisMode.None, 0, false, 3)]
    [InlineData(SnapAxisMode.PivotToSocket, 0, false, 0.1f)]
    [InlineData(SnapAxisMode.AlignToSocket, 0, false, 0.6f)]
    [InlineData(SnapAxisMode.AlignToSocket, 1, false, -0.4f)]
    [InlineData(SnapAxisMode.AlignToCollider, 0, false, 1.6f)]
    [InlineData(SnapAxisMode.AlignToCollider, 0.25f, false, 0.85f)]
    [InlineData(SnapAxisMode.AlignToCollider, 1, true, -1.4f)]
    [InlineData(SnapAxisMode.InsideCollider, 0, false, 1.6f)]
    [InlineData(SnapAxisMode.InsideCollider, 0, false, 0.1f, 0.5f)]
    public void Where_a_thing_sits(SnapAxisMode mode, float percent, bool option, float expected, float width = 4)
    {
        // The shelf spans x -2 to 2 and the cup is 0.5 to each side. AlignToSocket at 0 puts the
        // cup's left side on the socket: 0.5 + 0.1 = 0.6. AlignToCollider at 0 puts its right side
        // on the shelf's: 2 - 0.5 + 0.1 = 1.6; at 0.25 it gets half as far from the middle: 0.75 +
        // 0.1 = 0.85. InsideCollider brings 3 back to 1.5, plus 0.1. On a shelf of 0.5 the cup
        // cannot fit and is centred, which leaves 0.1. None keeps 3 and ignores the offset.
        var shelf = _room.Socket("shelf", 0, 5, "shelf");
        ((BoxCollider2D)shelf.zone!.zoneCollider!).Size = new Vector2(width, 1);
        var cup = _room.Item("cup", 3, 5, floats: true, fits: "shelf");
        var data = shelf.receiveData;
        (data.snapAxisX, data.percentX, data.snapAxisOptionX, data.snapOffset) = (mode, percent, option, new Vector2(0.1f, 0));
        // Only the offset is calculated here; the cup is not taken in and stays at x 3, the
        // starting point for None and InsideCollider.
        var offset = cup.Get<DraggableSocketHandler>()!.GetSnappingOffset(data, shelf.zone.zoneCollider, shelf);
        Assert.Equal(expected, offset.x, 0.001f);
    }

    [Fact]
    public void A_kind_of_socket_turns_sizes_and_reshapes_the_thing_until_it_leaves()
    {
        var hand = _room.Socket("hand", 3, 5, "hand");
        var rose = _room.Item("rose", 0, 5, floats: true, fits: "hand");
        var area = (BoxCollider2D)rose.draggableCollider!;
        // The effects belong to the item's entry for this tag, so a socket of another kind could
        // shape the same rose differently.
        rose.Get<DraggableSocketHandler>()!.tagData[0].effects =
        [
            new(new Vector2(0, 0.5f), EffectType.Offset), new(new Vector2(30, 0), EffectType.Rotation),
            new(new Vector2(0.5f, 0.5f), EffectType.Scale), new(new Vector2(0.4f, 0.4f), EffectType.ColliderSize),
        ];
        hand.receiveData.snapAxisX = hand.receiveData.snapAxisY = SnapAxisMode.PivotToSocket;
        _room.Carry(0, 5, 3, 5);
        _room.Run(10);
        // The socket's y of 5 plus the effect's offset of 0.5.
        Assert.Equal(new Vector3(3, 5.5f), rose.Transform.Position);
        Assert.Equal(30, rose.Transform.LocalEulerAngles.z, 0.01f);
        Assert.Equal(new Vector2(0.4f, 0.4f), area.Size);
        Assert.Equal(0.5f, rose.Transform.LocalScale.x, 0.001f);

        // The touch area is now 0.4 at a scale of 0.5, which is 0.2 across. The finger has to
        // press at 5.5, where the rose is; at y 5 it would miss.
        _room.Carry(3, 5.5f, 7, 5);
        _room.Run(10);
        Assert.Equal(0, rose.Transform.LocalEulerAngles.z, 0.01f);
        // Size, turn and scale have to return to the values from before the reception, not merely
        // drop the last effect.
        Assert.Equal(Vector2.One, area.Size);
        Assert.Equal(1, rose.Transform.LocalScale.x, 0.001f);
    }

    [Fact]
    public void An_arrival_that_something_else_ends_is_finished_at_once()
    {
        var hook = _room.Socket("hook", 3, 5, "hook");
        // One second is 30 frames, so the arrival is far from done when the other tween starts
        // after three.
        hook.receiveData.snapDuration = 1;
        hook.receiveData.snapAxisX = hook.receiveData.snapAxisY = SnapAxisMode.PivotToSocket;
        Listen(hook);
        var pan = _room.Item("pan", 0, 5, floats: true, fits: "hook");
        hook.TryToReceive(pan.GameObject);
        _room.Run(3);
        // A second tween on the same transform ends the arrival. The next line runs no frame, so
        // "received" must have been raised inside this call.
        pan.Transform.TweenLocalMoveY(1, 0.1f);
        Assert.Equal("receiving pan, received pan", _room.Hear());
        _room.Run(10);
        // The x of 3 shows that the arrival jumped to its end instead of stopping halfway. The y
        // is the hook's 5 plus the local 1 of the new tween.
        Assert.Equal(new Vector3(3, 6), pan.Transform.Position);
    }

    [Fact]
    public void Listeners_may_take_a_thing_out_the_moment_it_arrives()
    {
        var mouth = _room.Socket("mouth", 3, 5, "mouth");
        // Removes the item from inside the event that reports its arrival, when the socket is
        // still busy with the reception.
        mouth.onReceivedHandlerBase += (socket, handler) => socket.TryToRemove(handler!, drop: false, supressErrors: false);
        var apple = _room.Item("apple", 0, 5, floats: true, fits: "mouth");
        // The second round shows that the first left nothing behind that would keep the apple from
        // being taken in again.
        for (var i = 0; i < 2; i++)
        {
            Assert.True(mouth.TryToReceive(apple.GameObject));
            _room.Run(10);
            Assert.False(apple.Get<SocketHandlerBase>()!.InSocket);
            Assert.Equal(0, mouth.Count);
        }
    }

    [Fact]
    public void What_was_taken_in_without_being_counted_comes_out_like_the_rest()
    {
        var hand = _room.Socket("hand", 3, 5, "hand");
        var cup = _room.Item("cup", 3, 5, floats: true, fits: "hand");
        // With this setting the hand holds the cup but does not list it, so Count stays 0. Leaving
        // must therefore not depend on the cup being found among the counted elements.
        hand.TryToReceive(cup.GameObject, null, null, ReceivingSetting.FullSilent);
        _room.Run(10);
        Assert.Equal(0, hand.Count);
        _room.Carry(3, 5, 6, 5);
        Assert.False(cup.Get<SocketHandlerBase>()!.InSocket);
    }

    [Fact]
    public void In_a_drawer_that_is_shut_things_rest()
    {
        var drawer = _room.Socket("drawer", 3, 5, "drawer");
        var spoon = Put(drawer, "spoon").draggableRigidbody2D!;
        var fork = Put(drawer, "fork").draggableRigidbody2D!;
        drawer.Enabled = false;
        Assert.False(spoon.Simulated);
        // A socket that is off refuses to give things back, so skipChecks is needed here. First is
        // the spoon, which was put in before the fork.
        drawer.TryToRemove(Socket.RemoveItemOptions.First, drop: false, supressErrors: true, skipChecks: true);
        Assert.True(spoon.Simulated);
        // Only the body that left is simulated again; the one still inside keeps resting until the
        // drawer is switched on.
        Assert.False(fork.Simulated);
        drawer.Enabled = true;
        Assert.True(fork.Simulated);

        // Has the same effect on the bodies as switching the drawer off, while the drawer itself
        // stays enabled.
        drawer.DisableElements = true;
        Assert.False(fork.Simulated);
    }

    [Fact]
    public void A_zone_that_is_switched_off_ends_the_hover()
    {
        var plate = _room.Socket("plate", 3, 5, "plate");
        Listen(plate);
        _room.Item("apple", 0, 5, floats: true, fits: "plate");
        _room.Down(0, 5);
        _room.Move(0.1f, 5);
        _room.Move(3, 5);
        Assert.Equal("enter apple", _room.Hear());
        plate.zone!.Enabled = false;
        // No frame runs after the zone is switched off, so the exit has to be raised at once and
        // not by the next movement of the finger.
        Assert.Equal("exit apple", _room.Hear());
    }

    /// <summary>Those may have zones of their own. What lies there keeps its pockets to itself.</summary>
    [Theory]
    [InlineData(ZoneSocketDistributor.DistributeSettings.Closest, false, "right")]
    [InlineData(ZoneSocketDistributor.DistributeSettings.Closest, true, "right")]
    [InlineData(ZoneSocketDistributor.DistributeSettings.FirstFree, false, "left")]
    public void A_shelf_hands_things_to_its_places(ZoneSocketDistributor.DistributeSettings way, bool haveZones, string expected)
    {
        var shelf = _room.Zone("shelf", 3, 5, size: 4).GameObject;
        var area = shelf.Get<Zone>()!.zoneCollider;
        // The zone is made only for its collider and sorting group. It has to go before the
        // distributor takes both over, so that two zones do not share one area.
        Object.DestroyNow(shelf.Get<Zone>());
        var distributor = shelf.Add<ZoneSocketDistributor>();
        (distributor.zoneCollider, distributor.sortingGroup, distributor.distributeSettings) = (area, shelf.Get<SortingGroup>(), way);
        var bag = _room.Item("bag", 3, 8, shelf.Transform, floats: true).GameObject;
        // From the drop at (3.2, 5), the right place is 1.3 away and the left one 1.7. The pocket
        // is nearest at about 1.1 and also first in the list, but it belongs to the bag, so
        // neither way of distributing may choose it. FirstFree then takes the left one, the first
        // of the shelf's own.
        foreach (var (name, x, y, owner) in new[] { ("pocket", 3.3f, 6.1f, bag), ("left", 1.5f, 5, shelf), ("right", 4.5f, 5, shelf) })
        {
            var socket = _room.Socket(name, x, y, "shelf");
            // In one variant a socket keeps its own zone and is tied to the shelf's area through
            // its colliders; in the other it gives up that zone for the distributor.
            if (haveZones) socket.colliders = [area!];
            else socket.SwapZone(distributor);
            socket.maxAcceptedItems = 1;
            socket.SetParent(owner);
        }

        _room.Run(1);
        var book = _room.Item("book", 0, 5, floats: true, fits: "shelf");
        _room.Carry(0, 5, 3.2f, 5);
        Assert.Equal(expected, book.Get<SocketHandlerBase>()!.CurrentSocket!.Name);
    }

    /// <summary>
    /// The socket needs at least one tag, since the item is made to fit the first. It is moved onto
    /// the socket before HoldMe, so no distance is left to cover, and one frame lets the new state
    /// settle.
    /// </summary>
    private Draggable Put(Socket socket, string name)
    {
        var item = _room.Item(name, 0, 5, floats: true, fits: socket.tags[0]!.Name);
        item.Transform.Position = socket.Transform.Position;
        socket.HoldMe(item.GameObject);
        _room.Run(1);
        return item;
    }

    /// <summary>
    /// Only events after this call are logged, so tests call it once their starting state is in
    /// place. Handlers are logged by name, which is why items in one test need different names.
    /// </summary>
    private void Listen(Socket socket)
    {
        socket.onEnteringOverSocket += (_, handler, _, _) => _room.Heard.Add("enter " + handler.Name);
        socket.onExitingFromSocket += (_, handler, _, _) => _room.Heard.Add("exit " + handler.Name);
        socket.onReceivingHandlerBase += (_, handler, _) => _room.Heard.Add("receiving " + handler.Name);
        socket.onReceivedHandlerBase += (_, handler) => _room.Heard.Add("received " + handler!.Name);
        socket.onRemovedHandlerBase += (_, handler) => _room.Heard.Add("removed " + handler!.Name);
    }
}
