/*
 * Plays out what happens to Draggable things between touch and landing: following the finger,
 * meeting zones, falling, coming to rest and being thrown. Each test furnishes a Playground with
 * shelves, carpets, zones and items, moves fingers with Down, Move, Up or Carry, and lets frames
 * pass with Run. Listen and small handlers write events into _room.Heard; Hear returns them joined
 * by commas and empties the list, so each call shows what came since the last. A shelf is given by
 * the height of its top, and an item rests with its centre half a unit above that.
 */
using Framework.Core;
using Framework.Utility;

namespace Game.Tests.Interaction;

/// <summary>Picking things up, carrying them about, putting them down, dropping and throwing them.</summary>
public sealed class CarryTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_that_fails_when_it_is_let_go_does_not_keep_the_others_in_hand(bool allAreDropped)
    {
        var (faulty, ball) = (_room.Item("faulty", -2, 3, floats: true), _room.Item("ball", 2, 3, floats: true));
        faulty.onPointerUp += static _ => throw new InvalidOperationException("broken");
        _room.Down(-2, 3, finger: 1);
        _room.Down(2, 3, finger: 2);
        Assert.True(faulty.IsInHand && ball.IsInHand);

        Complaints.Expect("broken");
        // Either way both touches end within the one frame that follows. Of the two posted
        // releases, the one whose handler throws comes first, so the ball has to be let go after
        // the failure.
        if (allAreDropped) _room.Input.DropAllInputs();
        else foreach (var finger in new[] { 1, 2 }) _room.Stage.Input.Post(InputEvent.Up(finger, Vector2.Zero));
        _room.Run(1);
        Assert.False(ball.IsInHand);
        Assert.Empty(_room.Input.GetInputs());
    }

    [Fact]
    public void A_zone_that_is_not_drawn_lies_behind_the_others()
    {
        _room.Item("ball", -2, 3, floats: true).onZoneEnter += (over, _) => _room.Heard.Add(over.Zone!.Name);
        // Without a sorting group the zone ranks behind even order -5, so lamp is entered first.
        _room.Zone("bare", 2, 3).sortingGroup = null;
        _room.Zone("lamp", 2, 3, order: -5);
        _room.Carry(-2, 3, 2, 3);
        Assert.Equal("lamp, bare", _room.Hear());
    }

    [Fact]
    public void An_item_follows_the_finger_that_moves_it()
    {
        _room.Shelf("floor", 0, 1);
        var ball = _room.Item("ball", 0, 1.5f);
        _room.Run(5);
        Assert.Equal("floor", ball.Transform.Parent!.Name);

        _room.Down(0.2f, 1.6f);
        _room.Move(0.21f, 1.6f);
        // The finger has moved 0.01 since the touch, too little for a drag. At 0.1 it is one, and
        // the item leaves its shelf.
        Assert.False(ball.WasDragged);

        _room.Move(0.3f, 1.6f);
        Assert.True(ball.WasDragged);
        Assert.Null(ball.Transform.Parent);
        Assert.Equal(SortingLayerExtensions.Draggable, ball.sortingGroup!.SortingLayer);
        for (var i = 0; i < 5; i++)
        {
            _room.Move(i * 0.5f, 2 + i * 0.3f);
            // The grip is kept: the item was touched 0.2 to the right of its centre and 0.1 above
            // it, so it stays that far off the finger, as in 2 - 0.1 = 1.9 for the first step.
            AssertAt(ball, i * 0.5f - 0.2f, 1.9f + i * 0.3f);
        }

        Assert.False(ball.draggableRigidbody2D!.Simulated);
    }

    [Fact]
    public void A_drag_that_falls_into_one_long_frame_counts()
    {
        Listen(_room.Zone("basket", 4, 5));
        var ball = _room.Item("ball", 0, 5, floats: true);
        _room.Down(0.2f, 5);
        // Both reports are posted with no frame between them, so the move and the release are
        // handled together. The item must still be carried over and dropped: 4 less the grip of
        // 0.2 is 3.8.
        foreach (var report in (Func<int, Vector2, InputEvent>[])[InputEvent.Move, InputEvent.Up]) _room.Stage.Input.Post(report(1, Camera.Main!.WorldToScreen(new Vector3(4, 5))));
        _room.Run(2);
        AssertAt(ball, 3.8f, 5);
        Assert.Equal("basket enter, basket stay, basket exit, basket drop", _room.Hear());
    }

    [Fact]
    public void Two_fingers_carry_two_things()
    {
        var (ball, cup) = (_room.Item("ball", -2, 5, floats: true), _room.Item("cup", 2, 5, floats: true));
        _room.Down(-2, 5, finger: 1);
        _room.Down(2, 5, finger: 2);
        for (var i = 1; i < 4; i++)
        {
            _room.Move(-2 + i * 0.1f, 5, finger: 1);
            _room.Move(2, 5 + i * 0.1f, finger: 2);
        }

        AssertAt(ball, -1.7f, 5);
        AssertAt(cup, 2, 5.3f);
        // The thing picked up later lies one step in front of the earlier one.
        Assert.Equal(ball.sortingGroup!.SortingOrder + 1, cup.sortingGroup!.SortingOrder);
    }

    [Fact]
    public void A_second_finger_on_the_same_thing_changes_nothing()
    {
        var ball = _room.Item("ball", 0, 5, floats: true);
        _room.Down(0, 5, finger: 1);
        _room.Down(0.2f, 5, finger: 2);
        _room.Move(1, 5, finger: 1);
        _room.Move(-3, 5, finger: 2);
        _room.Move(2, 5, finger: 1);
        AssertAt(ball, 2, 5);
        // The first finger goes while the second is still down. The second must not take the ball
        // over, so its move to (4, 4) leaves the ball at (2, 5).
        _room.Up(2, 5, finger: 1);
        _room.Move(4, 4, finger: 2);
        _room.Up(4, 4, finger: 2);
        AssertAt(ball, 2, 5);
    }

    [Fact]
    public void A_thing_that_hits_a_wall_slides_down_it()
    {
        _room.Shelf("floor", 0, 1, 20);
        var wall = _room.Shelf("wall", 3, 7, 1);
        // Made into an upright whose near face is at x = 2.5. It is a shelf as well, so the ball
        // could wrongly come to rest on it; the check of the parent rules that out.
        wall.Get<BoxCollider2D>()!.Size = new Vector2(1, 8);
        var ball = _room.Item("ball", 0, 6);
        _room.Run(2);
        ball.draggableRigidbody2D!.Velocity = new Vector2(12, 0);
        _room.Run(50);
        Assert.Equal(1.5f, ball.GetYPosition(), 0.03f);
        Assert.Equal("floor", ball.Transform.Parent!.Name);
    }

    [Fact]
    public void What_lies_on_a_board_falls_when_the_board_goes()
    {
        var board = _room.Shelf("board", 0, 5);
        _room.Shelf("floor", 0, 1);
        var ball = _room.Item("ball", 0, 5.6f);
        _room.Run(20);
        Assert.Same(board.Transform, ball.Transform.Parent);
        // Just the collider goes. The board object stays and is still the ball's parent, so the
        // fall must start from the lost support.
        board.Get<BoxCollider2D>()!.Enabled = false;
        _room.Run(40);
        AssertAt(ball, 0, 1.5f);
    }

    [Fact]
    public void What_is_dropped_lands_on_the_first_shelf_below()
    {
        var shelf = _room.Shelf("shelf", 0, 5);
        _room.Shelf("floor", 0, 1);
        var ball = _room.Item("ball", 0, 5.5f);
        _room.Run(5);
        ball.droppedInAir += _ => _room.Heard.Add("dropped");
        ball.inAir += _ => _room.Heard.Add("in air");
        ball.inAirEnd += _ => _room.Heard.Add("end");
        ball.fellDown += (contact, _) => _room.Heard.Add("fell on " + contact.GameObject!.Name);

        _room.Carry(0, 5.5f, 0.5f, 7);
        _room.Run(30);
        Assert.Equal("dropped, in air, end, fell on shelf", _room.Hear());
        Assert.Same(shelf.Transform, ball.Transform.Parent);
        AssertAt(ball, 0.5f, 5.5f);

        // Let go at 3.5, under the shelf at 5, it must not be lifted back up but go on to the
        // floor, to 1 + 0.5 = 1.5.
        _room.Carry(0.5f, 5.5f, 0, 3.5f);
        _room.Run(30);
        AssertAt(ball, 0, 1.5f);
    }

    [Fact]
    public void On_an_area_things_stay_where_they_are_put_and_the_lower_one_is_in_front()
    {
        var carpet = _room.Carpet("carpet", 0, 2, 6, 3);
        var (ball, cup) = (_room.Item("ball", -2, 6), _room.Item("cup", 2, 6));
        (ball.draggableRigidbody2D!.Type, cup.draggableRigidbody2D!.Type) = (BodyType.Kinematic, BodyType.Kinematic);
        ball.placedOnGround += surface => _room.Heard.Add("placed on " + surface.Name);
        // Gravity does not pull kinematic bodies, so both wait at 6, with nothing beneath them,
        // until they are carried.
        _room.Run(2);
        _room.Carry(-2, 6, -1, 2);
        _room.Carry(2, 6, 1, 3);
        _room.Run(20);
        Assert.Equal("placed on carpet", _room.Hear());
        AssertAt(ball, -1, 2);
        AssertAt(cup, 1, 3);
        Assert.True(carpet.IsHoldingMe(ball.GameObject));
        Assert.True(ball.sortingGroup!.SortingOrder > cup.sortingGroup!.SortingOrder);
    }

    [Fact]
    public void Let_go_over_another_thing_it_falls_past_it()
    {
        _room.Shelf("floor", 0, 1);
        _room.Carpet("carpet", 0, 5, 6, 3);
        var (ball, cup) = (_room.Item("ball", -2, 5), _room.Item("cup", 0, 5));
        (ball.draggableRigidbody2D!.Type, cup.draggableRigidbody2D!.Type) = (BodyType.Kinematic, BodyType.Kinematic);
        _room.Run(2);
        // At 0.3 the ball overlaps the cup at 0, so the carpet does not take it there and it goes
        // on to the floor.
        _room.Carry(-2, 5, 0.3f, 5);
        _room.Run(40);
        AssertAt(ball, 0.3f, 1.5f);
        AssertAt(cup, 0, 5);
    }

    [Fact]
    public void What_has_sunk_below_the_floor_is_put_on_top_of_it()
    {
        _room.Shelf("floor", 0, 1);
        var ball = _room.Item("ball", 0, 5);
        _room.Run(40);
        AssertAt(ball, 0, 1.5f);

        _room.Carry(0, 1.5f, 0, 0.2f);
        var highest = float.MinValue;
        // Looks at each single frame, because an item lifted too high could have fallen back to
        // 1.5 by the end. The limit of 1.7 leaves 0.2 above the resting height.
        for (var i = 0; i < 20; i++)
        {
            _room.Run(1);
            highest = MathF.Max(highest, ball.GetYPosition());
        }

        AssertAt(ball, 0, 1.5f);
        Assert.True(highest < 1.7f, $"It was lifted to {highest}.");
    }

    /// <summary>How the finger moves in each frame, and how fast the thing then rises.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0.6f, 0, 0, 0)]
    [InlineData(0, -0.3f, 0, 0)]
    [InlineData(0, 0.3f, 0.5f, 1.6f)]
    [InlineData(0, 3f, 9, 10)]
    public void Only_upward_flicks_throw(float x, float y, float slowest, float fastest)
    {
        _room.Shelf("floor", 0, 1, 60);
        var ball = _room.Item("ball", 0, 5, floats: true);
        _room.Run(2);
        // From here on it may fall and be thrown, but a gravity scale of 0 keeps gravity out of
        // the speed, so what is measured after the release comes from the flick.
        ball.ignoreGravity = false;
        ball.draggableRigidbody2D!.GravityScale = 0;
        _room.Down(0, 5);
        for (var i = 1; i < 9; i++) _room.Move(i * x, 5 + i * y);
        _room.Up(8 * x, 5 + 8 * y);
        _room.Run(1);
        Assert.InRange(ball.draggableRigidbody2D.Velocity.y, slowest, fastest + 0.01f);
    }

    [Theory]
    [InlineData(2, true, "tap, up True")]
    [InlineData(8, false, "up False")]
    public void A_short_touch_taps_and_leaves_the_thing_where_it_is(int frames, bool isTap, string heard)
    {
        var ball = _room.Item("ball", 0, 5, floats: true);
        ball.onPointerTap += _ => _room.Heard.Add("tap");
        ball.onPointerUp += data => _room.Heard.Add($"up {data.isTap}");
        _room.Down(0, 5);
        _room.Run(frames - 1);
        _room.Up(0, 5);
        Assert.Equal(heard, _room.Hear());
        AssertAt(ball, 0, 5);

        // The second of two quick taps is told only as a release.
        _room.Down(0, 5);
        _room.Up(0, 5);
        // After a tap of 2 frames, this one follows too soon and brings just the release. After a
        // touch of 8 frames, which was no tap, it is the first tap and is told in full.
        Assert.Equal(isTap ? "up True" : "tap, up True", _room.Hear());
    }

    [Fact]
    public void Zones_hear_of_what_comes_stays_moves_goes_and_is_dropped()
    {
        Listen(_room.Zone("a", 2, 5));
        Listen(_room.Zone("b", 4, 5));
        _room.Item("ball", 0, 5, floats: true);
        _room.Down(0, 5);
        _room.Move(1, 5);
        Assert.Equal("", _room.Hear());

        _room.Move(2, 5);
        _room.Run(1);
        _room.Move(4, 5);
        _room.Run(1);
        _room.Up(4, 5);
        // On a change of zones the new one is entered before the old one is left, and on release
        // the exit comes before the drop.
        Assert.Equal("a enter, a stay, a drag, a stay, b enter, a exit, b stay, b drag, b stay, b exit, b drop", _room.Hear());
    }

    [Fact]
    public void A_curtain_hides_the_zones_behind_it_while_it_is_drawn()
    {
        var (shelf, curtain) = (_room.Zone("shelf", 2, 5, order: 9), _room.Zone("curtain", 2, 5, order: 10, size: 2));
        curtain.isBlocker = true;
        Listen(shelf);
        Listen(curtain);
        var ball = _room.Item("ball", 2, 5, floats: true);
        ball.sortingGroup!.SortingOrder = 20;
        _room.Down(2, 5);
        Assert.Equal("curtain enter, curtain stay", _room.Hear());
        curtain.isBlocker = false;
        _room.Run(1);
        // Neither finger nor ball has moved, so the shelf is found because zones are looked up
        // again while the item is held still. Stays are told from front to back.
        Assert.Equal("shelf enter, curtain stay, shelf stay", _room.Hear());
        _room.Up(2, 5);
        Assert.Equal("curtain exit, shelf exit", _room.Hear());
    }

    /// <summary>The item covers the zone, the finger does not; or the other way round.</summary>
    [Theory]
    [InlineData(false, 0.4f, "a enter, a stay")]
    [InlineData(true, 0.4f, "")]
    [InlineData(true, -0.4f, "a enter, a stay")]
    public void Some_things_look_for_zones_under_the_finger_only(bool atFinger, float grip, string heard)
    {
        // Reaches from -0.85 to -0.35, so a finger at 0.4 misses it and one at -0.4 is inside.
        Listen(_room.Zone("a", -0.6f, 5, size: 0.5f));
        var brush = _room.Item("brush", 0, 5, floats: true);
        if (atFinger) brush.GameObject.Add<DraggablePointerCast>();
        _room.Down(grip, 5);
        Assert.Equal(heard, _room.Hear());
    }

    [Fact]
    public void What_stands_on_a_tray_hides_no_zone_from_it()
    {
        Listen(_room.Zone("a", 3, 5, size: 0.5f));
        var tray = _room.Item("tray", 0, 5, floats: true);
        var cup = _room.Item("cup", 0, 0, tray.Transform, floats: true);
        cup.sortingGroup!.SortingOrder = 5;
        // Called on the tray itself, since a finger at this place would meet the cup, which lies
        // in front of it.
        tray.PointerDown(new Vector2(0, 5), 1, 0);
        for (var i = 0; i < 2; i++) tray.PointerHold(new Vector2(3, 5), 1, 0);
        Assert.Equal("a enter, a stay", _room.Hear());
    }

    [Fact]
    public void Under_the_finger_the_thing_itself_hides_no_zone()
    {
        Listen(_room.Zone("a", 0, 5, size: 0.5f));
        var brush = _room.Item("brush", 0, 5, floats: true);
        brush.sortingGroup!.SortingOrder = 5;
        brush.GameObject.Add<DraggablePointerCast>();
        _room.Down(0, 5);
        Assert.Equal("a enter, a stay", _room.Hear());
    }

    [Fact]
    public void Switched_off_in_the_hand_it_can_be_picked_up_by_another_finger_later()
    {
        var ball = _room.Item("ball", 0, 5, floats: true);
        _room.Down(0, 5, finger: 1);
        // The release below comes while the ball is off, so switching off has to clear the hold by
        // itself. Otherwise finger 2 would count as a second finger on a held thing and be
        // ignored.
        ball.Enabled = false;
        _room.Up(0, 5, finger: 1);
        ball.Enabled = true;
        Assert.False(ball.IsInHand);
        _room.Down(0, 5, finger: 2);
        _room.Move(1, 5, finger: 2);
        _room.Move(2, 5, finger: 2);
        AssertAt(ball, 2, 5);
    }

    [Fact]
    public void Caught_in_the_air_it_forgets_its_fall()
    {
        _room.Shelf("floor", 0, 1);
        var ball = _room.Item("ball", 0, 8);
        _room.Run(4);
        Assert.True(ball.IsFalling);
        var height = ball.GetYPosition();
        // Touched at the height it has just fallen to, or the finger could miss it.
        _room.Down(0, height);
        _room.Move(0.2f, height);
        _room.Move(0.4f, height);
        Assert.False(ball.IsFalling);
        _room.Up(0.4f, height);
        _room.Run(40);
        Assert.Equal(1.5f, ball.GetYPosition(), 0.02f);
    }

    [Fact]
    public void A_thing_used_up_in_the_hand_is_not_put_down()
    {
        var floor = _room.Shelf("floor", 0, 1);
        // The place is counted from the floor, its parent, which is why 0.6 here and the touch at
        // 1.5 below belong together.
        var apple = _room.Item("apple", 0, 0.6f, floor.Transform);
        _room.Run(5);
        _room.Down(0, 1.5f);
        _room.Move(0, 4);
        _room.Move(0, 4.1f);
        apple.DestroyMe(forever: false, scaleDown: true, deactivate: false);
        _room.Run(5);
        Assert.False(apple.draggableRigidbody2D!.Simulated);
        Assert.False(apple.IsFalling);
        // No release was sent: using up the item has to end its touch.
        Assert.Equal(0, _room.Input.InputsCount);
    }

    [Fact]
    public void Colliders_fit_the_pictures()
    {
        var item = _room.Item("pot", 1, 1);
        var look = item.Transform.GetChild(0).GameObject.Add<SpriteRenderer>();
        look.Sprite = Sprite.Create(new Texture2D(200, 100), new Rect(0, 0, 200, 100), new Vector2(0.5f, 0.5f));
        item.CalculateColliders(draggable: true, support: true);
        var (touch, foot) = ((BoxCollider2D)item.draggableCollider!, (BoxCollider2D)item.supportCollider!);
        // The picture of 200 by 100 pixels is 2 by 1 units. The foot is a small box at its lower
        // edge: 0.1 high with its centre at -0.45, so its bottom is at -0.5.
        Assert.Equal(new Vector2(2, 1), touch.Size);
        Assert.Equal(new Vector2(0.05f, 0.1f), foot.Size);
        Assert.Equal(-0.5f, foot.Offset.y - foot.Size.y / 2, 0.001f);
    }

    private static void AssertAt(Draggable item, float x, float y)
    {
        Assert.Equal(x, item.Transform.Position.x, 0.03f);
        Assert.Equal(y, item.Transform.Position.y, 0.03f);
    }

    private void Listen(Zone zone)
    {
        zone.onDraggableEnter += (_, _) => _room.Heard.Add(zone.Name + " enter");
        zone.onDraggableExit += (_, _) => _room.Heard.Add(zone.Name + " exit");
        zone.onDraggableStay += (_, _) => _room.Heard.Add(zone.Name + " stay");
        zone.onDraggableDrag += (_, _) => _room.Heard.Add(zone.Name + " drag");
        zone.onDraggableDrop += (_, _) => _room.Heard.Add(zone.Name + " drop");
    }
}
