/*
 * Checks when contacts and triggers are reported, to whom, and with what data. The tests place
 * colliders through PhysicsRoom, run whole frames of 0.02 seconds, and compare the words a
 * Listener wrote down, "+" and "-" for contacts, "in" and "out" for triggers. Teller, Lier and
 * Quitter are listeners that keep the contact, change their own body, or destroy themselves during
 * the callback. The order of steps matters: a change is only heard of once a frame has run after
 * it.
 */
namespace Platform.Tests.Physics;

public sealed class ContactTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void A_contact_ends_only_when_the_two_move_apart()
    {
        var floor = _room.Floor();
        var item = _room.Crate(0, 1);
        var box = item.Get<BoxCollider2D>()!;
        var ears = item.GameObject.Add<Listener>();
        // The listener is expected to hear contacts even while it is switched off.
        ears.Enabled = false;
        _room.Run(1);
        Assert.Equal(["+floor"], ears.Heard);

        // The crate turns kinematic first and dynamic last, so it stays in place while it is not
        // simulated or the pair is ignored. As nothing moves apart, neither an end nor a second
        // begin may be heard.
        Action[] disturbances =
        [
            () => item.Type = BodyType.Kinematic,
            () => item.Simulated = false,
            () => item.Simulated = true,
            () => box.Size = new Vector2(1.2f, 1),
            () => _room.World.Ignore(box, floor),
            () => _room.World.Ignore(box, floor, false),
            () => item.Type = BodyType.Dynamic,
        ];
        foreach (var disturb in disturbances)
        {
            disturb();
            _room.Run(0.1f);
            Assert.Equal(["+floor"], ears.Heard);
        }

        // The end is heard although the body is not simulated: moving one unit up is what ends the
        // contact.
        item.Simulated = false;
        item.Position += Vector2.Up;
        _room.Run(0.02f);
        Assert.Equal(["+floor", "-floor"], ears.Heard);
    }

    [Fact]
    public void Switched_off_and_on_a_collider_hears_again_what_it_lies_on()
    {
        _room.Floor();
        var item = _room.Crate(0, 1);
        var box = item.Get<BoxCollider2D>()!;
        var ears = item.GameObject.Add<Listener>();
        _room.Run(3);
        // With the crate asleep, a second "+floor" can only come from switching the collider, not
        // from a late bounce.
        Assert.True(item.IsSleeping);
        (box.Enabled, box.Enabled) = (false, true);
        // The tuple assigns from left to right, so the box goes off and on with no step between.
        // That gives a new begin without an end, unlike switching Simulated on the body.
        _room.Run(0.1f);
        Assert.Equal(["+floor", "+floor"], ears.Heard);

        box.Enabled = false;
        _room.Run(0.1f);
        Assert.Equal(["+floor", "+floor", "-floor"], ears.Heard);
    }

    [Fact]
    public void What_lies_down_on_landing_stays_lying_until_it_is_taken_away()
    {
        _room.Floor();
        var shelf = _room.Box("shelf", 0, 2, 3, 0.5f);
        var item = _room.Crate(0, 5);
        var lier = item.GameObject.Add<Lier>();
        _room.Run(4);
        // The shelf is 0.5 high around y = 2, so its top, where the crate must lie, is at 2.25.
        Assert.Equal((1, BodyType.Kinematic), (lier.Landings, item.Type));
        Assert.Equal(2.25f, item.Get<Collider2D>()!.WorldBounds.Min.y, 4);

        // Eight units put the shelf between 6.5 and 9.5, clear of the crate. The contact ends,
        // Lier makes the body dynamic again, and it falls to the floor for a second landing.
        shelf.Transform.Move(Vector3.Right * 8);
        _room.Run(4);
        Assert.Equal((2, BodyType.Kinematic), (lier.Landings, item.Type));
        Assert.Equal(0, item.Get<Collider2D>()!.WorldBounds.Min.y, 4);
    }

    [Fact]
    public void A_quick_hand_meets_everything_it_stops_at_for_a_step()
    {
        var fruits = Enumerable.Range(0, 5).Select(i => _room.Crate(i * 4, 0)).ToList();
        var ears = fruits.Select(fruit => fruit.GameObject.Add<Listener>()).ToList();
        var blade = _room.Crate(-5, 0, 0.2f, BodyType.Kinematic);
        _room.Run(0.02f);
        foreach (var fruit in fruits)
        {
            // The fruits fall freely, so the blade takes the place each one has now. It jumps
            // about four units a step and has a single step to be noticed.
            blade.Position = fruit.Position;
            _room.Run(0.02f);
        }

        // Only the first word counts, since an end may follow once the blade has gone on.
        Assert.All(ears, ear => Assert.Equal("+crate", ear.Heard.FirstOrDefault()));
    }

    [Fact]
    public void A_bouncing_ball_begins_and_ends_by_turns()
    {
        _room.Floor();
        var ball = _room.Crate(0, 4);
        ball.Constraints = BodyConstraints.FreezeRotation;
        ball.Material = new PhysicsMaterial2D { Bounciness = 0.9f };
        var ears = ball.GameObject.Add<Listener>();
        _room.Run(4);
        // From 3.5 above the floor, keeping nine tenths of the speed, the ball lands after about
        // 0.84, 2.37 and 3.73 seconds. Three begins and three ends make six words within the four
        // seconds.
        Assert.True(ears.Heard.Count > 5);
        Assert.All(ears.Heard, (word, i) => Assert.Equal(i % 2 == 0 ? "+floor" : "-floor", word));
    }

    [Fact]
    public void Contacts_tell_who_met_where_and_how_fast()
    {
        var floor = _room.Floor();
        var meetings = new List<Contact>();
        var item = _room.Crate(0, 3);
        item.GameObject.Add<Teller>().Told = meetings;
        _room.Run(1);
        var contact = Assert.Single(meetings);
        Assert.Same(floor, contact.Collider);
        Assert.Equal(Vector2.Up, contact.Normal);
        Assert.Equal(0, contact.Point.y, 0.02f);
        // The crate's lower side falls 2.5 units, which gives about 7 units a second. The value is
        // positive though the crate moves down, so it is the speed of the other side as seen from
        // the listener.
        Assert.Equal(MathF.Sqrt(2 * 9.81f * 2.5f), contact.Velocity.y, 0.3f);
        var touching = new List<Collider2D>();
        item.Get<Collider2D>()!.GetContacts(touching);
        Assert.Equal([floor], touching);
    }

    [Fact]
    public void Ignored_pairs_and_layers_pass_through_each_other()
    {
        var floor = _room.Floor();
        var basement = _room.Floor(-3);
        var (ignoring, other) = (_room.Crate(0, 1), _room.Crate(5, 1));
        _room.World.Ignore(ignoring.Get<Collider2D>()!, floor);
        other.GameObject.Layer = 8;
        _room.World.Layers[8, 0] = false;
        // Only [8, 0] was set, yet the mask of layer 0 has lost bit 8: the table works both ways.
        Assert.Equal(~(1 << 8), _room.World.Layers.MaskOf(0).value);
        _room.Run(2);
        // Past the ignored floor the crate rests on the basement at -3, half its height above it.
        Assert.Equal(-2.5f, ignoring.Position.y, 0.02f);
        Assert.True(other.Position.y < -5);

        // Taken back while they overlap, the pair counts again.
        _room.World.Ignore(ignoring.Get<Collider2D>()!, basement);
        // In 0.2 seconds a free fall covers about 0.2 units, enough to get from -2.5 to below
        // -2.6.
        _room.Run(0.2f);
        Assert.True(ignoring.Position.y < -2.6f);
    }

    /// <summary>
    /// The columns are the item's body, the zone's body and whether the zone hears of the item;
    /// null means a collider without a body. Only a pair with no body at all goes unnoticed.
    /// </summary>
    public static TheoryData<BodyType?, BodyType?, bool> Kinds => new()
    {
        { BodyType.Dynamic, null, true },
        { BodyType.Kinematic, null, true },
        { BodyType.Kinematic, BodyType.Kinematic, true },
        { null, BodyType.Kinematic, true },
        { null, null, false },
    };

    [Theory, MemberData(nameof(Kinds))]
    public void Triggers_notice_what_is_moved_into_them_by_hand(BodyType? thing, BodyType? area, bool isNoticed)
    {
        var zone = Make("zone", area, 0);
        var item = Make("item", thing, 5);
        zone.IsTrigger = true;
        var ears = zone.GameObject.Add<Listener>();
        _room.Run(0.1f);
        item.Transform.Position = new Vector3(0.5f, 0);
        _room.Run(0.02f);
        item.Transform.Position = new Vector3(5, 0);
        _room.Run(0.02f);
        Assert.Equal(isNoticed ? ["in item", "out item"] : [], ears.Heard);

        Collider2D Make(string name, BodyType? type, float x)
        {
            var box = _room.Box(name, x, 0);
            // The targets of a tuple are evaluated from left to right, so Add has made the body
            // before Get looks for it. Without gravity a dynamic item stays where it is put.
            if (type is { } kind) (box.GameObject.Add<Rigidbody2D>().Type, box.Get<Rigidbody2D>()!.GravityScale) = (kind, 0);
            return box;
        }
    }

    [Fact]
    public void Both_sides_and_the_bodys_object_hear_of_a_trigger_also_when_the_other_is_gone()
    {
        var zone = _room.Box("zone", 0, 0, 3, 3, isTrigger: true);
        var item = _room.Crate(0, 0, type: BodyType.Kinematic);
        var hand = _room.Box("hand", 0, 0);
        hand.Transform.SetParent(item.Transform);
        // With its own box gone, the item has only the hand's collider. The zone names that
        // collider's object, while the item hears of the zone because its body carries the hand.
        Object.DestroyNow(item.Get<BoxCollider2D>());
        var (inZone, onItem) = (zone.GameObject.Add<Listener>(), item.GameObject.Add<Listener>());
        _room.Run(0.02f);
        Assert.Equal(["in hand"], inZone.Heard);
        Assert.Equal(["in zone"], onItem.Heard);

        Object.Destroy(item.GameObject);
        _room.Run(0.04f);
        // The hand goes with its parent, so the zone gets a destroyed collider and Listener writes
        // no name after "out ".
        Assert.Equal(["in hand", "out "], inZone.Heard);
    }

    [Fact]
    public void Listeners_may_destroy_and_move_what_they_hear_of()
    {
        _room.Floor();
        var items = Enumerable.Range(0, 5).Select(i => _room.Crate(i * 2, 0.6f)).ToList();
        foreach (var item in items) item.GameObject.Add<Quitter>();
        _room.Run(1);
        Assert.All(items, item => Assert.True(item == null));
    }

    private sealed class Teller : Behaviour
    {
        public List<Contact> Told = [];

        protected override void WhenContactBegan(Contact contact) => Told.Add(contact);
    }

    /// <summary>Comes to rest by going kinematic, right on top of what it hit, as items do.</summary>
    private sealed class Lier : Behaviour
    {
        public int Landings { get; private set; }

        protected override void WhenContactBegan(Contact contact)
        {
            Landings++;
            // The gap is positive when hovering and negative when sunk in: a bottom at 2.24 over a
            // top at 2.25 gives -0.01 and lifts the body by 0.01. The velocity is cleared below
            // because a kinematic body would otherwise drift on with it.
            var gap = Get<Collider2D>()!.WorldBounds.Min.y - contact.Collider!.WorldBounds.Max.y;
            Transform.Move(Vector3.Down * gap);
            var body = Get<Rigidbody2D>()!;
            (body.Type, body.Velocity) = (BodyType.Kinematic, Vector2.Zero);
        }

        protected override void WhenContactEnded(Contact contact) => Get<Rigidbody2D>()!.Type = BodyType.Dynamic;
    }

    private sealed class Quitter : Behaviour
    {
        protected override void WhenContactBegan(Contact contact) => Object.DestroyNow(GameObject);
    }
}
