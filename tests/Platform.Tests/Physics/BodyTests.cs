/*
 * Tests rigid bodies, colliders and joints by building small scenes in a PhysicsRoom and letting
 * them run for a while. The room supplies the floor, crates, boxes and empty things, and its Run
 * moves time on; the tests then look at positions, speeds and sleep. Resting heights follow from a
 * floor surface at y = 0 and crates one unit high, so one crate rests at 0.5. Results of contact
 * get a tolerance, while values that physics must not touch are compared exactly.
 */
namespace Platform.Tests.Physics;

public sealed class BodyTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void Crates_fall_pile_up_and_fall_asleep()
    {
        _room.Floor();
        // The crates start half a unit apart and each 0.05 further to the side, so the pile has to
        // settle from slightly uneven contacts.
        var crates = Enumerable.Range(0, 4).Select(i => _room.Crate(0.05f * i, 1 + i * 1.5f)).ToList();
        crates[0].Transform.Move(new Vector3(0, 0, 3));
        _room.Run(4);
        Assert.All(crates, (crate, i) => Assert.Equal(0.5f + i, crate.Position.y, 0.06f));
        Assert.All(crates, crate => Assert.True(crate.IsSleeping));
        // The simulation is flat, so writing a body's position back must leave the depth of its
        // Transform alone.
        Assert.Equal(3, crates[0].Transform.Position.z);
    }

    [Fact]
    public void What_rests_on_something_falls_when_that_goes()
    {
        _room.Floor();
        foreach (Action<Collider2D> remove in new Action<Collider2D>[]
        {
            table => table.Enabled = false,
            table => Object.DestroyNow(table.GameObject),
            table => table.Transform.Move(Vector3.Right * 15),
            table => table.IsTrigger = true,
        })
        {
            var table = _room.Box("table", 0, 2);
            var cup = _room.Crate(0, 3);
            _room.Run(2);
            // Sleep is checked first because it is the hard case: a sleeping body is not moved, so
            // removing its support has to wake it.
            Assert.True(cup.IsSleeping);
            remove(table);
            _room.Run(2);
            Assert.Equal(0.5f, cup.Position.y, 0.02f);
            Object.DestroyNow(cup.GameObject);
        }
    }

    [Fact]
    public void Parts_may_come_and_go_in_any_order()
    {
        _room.Floor();
        var thing = _room.Thing("thing", 0, 3);
        // The hinge comes before the body it needs and the collider after it, so each part has to
        // connect whenever the missing one turns up.
        var hinge = thing.Add<HingeJoint2D>();
        var body = thing.Add<Rigidbody2D>();
        var box = thing.Add<BoxCollider2D>();
        _room.Run(0.3f);
        // With the hinge in place the body hangs at its starting height; only after the hinge is
        // destroyed does it fall to 0.5.
        Assert.Equal(3, body.Position.y, 0.02f);

        Object.DestroyNow(hinge);
        _room.Run(2);
        Assert.Equal(0.5f, body.Position.y, 0.02f);

        // Without its body it is a piece of scenery, on which others stand.
        Object.DestroyNow(body);
        Assert.Null(box.Body);
        var other = _room.Crate(0, 3);
        _room.Run(2);
        // The box reaches up to 1, and half a crate on top makes 1.5.
        Assert.Equal(1.5f, other.Position.y, 0.03f);

        thing.Add<Rigidbody2D>().Velocity = new Vector2(0, 6);
        _room.Run(0.1f);
        // The box has become a moving body again and lifts the crate that was resting on it.
        Assert.True(other.Position.y > 1.6f);
        Object.DestroyNow(thing);
        Object.DestroyNow(other.GameObject);
        _room.Run(0.1f);
    }

    /// <summary>
    /// With steps of 0.02 s, a speed of 60 covers 1.2 units per step, twelve times the small
    /// crate's size. Looking only at the places where steps end could miss the floor. The tilted
    /// crate meets it with a corner first.
    /// </summary>
    [Theory]
    [InlineData(0, -60, 0.1f, 0)]
    [InlineData(80, -80, 0.1f, 0)]
    [InlineData(0, -60, 1, 30)]
    public void Nothing_falls_through_a_thin_floor(float speedX, float speedY, float size, float angle)
    {
        _room.Floor();
        var item = _room.Crate(0, 3, size);
        item.Transform.LocalEulerAngles = new Vector3(0, 0, angle);
        item.Velocity = new Vector2(speedX, speedY);
        _room.Run(0.2f);
        Assert.True(item.Position.y > 0, item.Position.ToString());
    }

    [Fact]
    public void A_force_lasts_one_step_and_an_impulse_acts_at_once()
    {
        var item = _room.Crate(0, 0);
        (item.GravityScale, item.Mass) = (0, 2);
        item.AddForce(new Vector2(0, 500));
        // The force is only stored until the next step, so the speed has not changed yet.
        Assert.Equal(0, item.Velocity.y);
        _room.Run(0.02f);
        // 500 / 2 × 0.02 = 5. The same value after further steps shows that the force was used up
        // in the first.
        Assert.Equal(5, item.Velocity.y, 3);
        _room.Run(0.1f);
        Assert.Equal(5, item.Velocity.y, 3);

        item.AddForce(new Vector2(4, 0), ForceMode.Impulse);
        // An impulse is divided by the mass alone, 4 / 2, and shows without a step in between.
        Assert.Equal(2, item.Velocity.x, 3);
    }

    [Fact]
    public void Held_and_kinematic_bodies_stay_where_they_are_put()
    {
        var kinematic = _room.Crate(0, 5, type: BodyType.Kinematic);
        var held = _room.Crate(3, 5);
        held.Simulated = false;
        _room.Run(0.5f);
        Assert.Equal((5, 5), (kinematic.Position.y, held.Position.y));

        kinematic.Velocity = new Vector2(1, 0);
        held.Simulated = true;
        _room.Run(0.5f);
        Assert.Equal(0.5f, kinematic.Position.x, 3);
        Assert.True(held.Position.y < 4.5f);
    }

    [Fact]
    public void A_mirrored_character_turns_and_lands_like_any_other()
    {
        _room.Floor();
        var parent = _room.Thing("room").Transform;
        parent.LocalScale = new Vector3(2, 2, 1);
        var character = _room.Thing("character", 0, 4);
        character.Transform.SetParent(parent);
        character.Transform.LocalScale = new Vector3(-1, 1, 1);
        var feet = character.Add<BoxCollider2D>();
        (feet.Size, feet.Offset) = (new Vector2(0.5f, 0.5f), new Vector2(1, -1));
        var body = character.Add<Rigidbody2D>();
        // The feet sit off to one side, so without the frozen rotation the character would tip
        // over on landing.
        body.Constraints = BodyConstraints.FreezeRotation;
        _room.Run(2);
        // Parent and own scale make (-2, 2), so the feet are 1 high and lie at (-2, -2) from the
        // body. Their middle rests at 0.5, which puts the body at 2.5.
        Assert.Equal(2.5f, body.Position.y, 0.03f);
        Assert.Equal(-2, feet.WorldBounds.center.x, 0.03f);

        body.Constraints = BodyConstraints.None;
        (body.GravityScale, body.AngularDrag, body.AngularVelocity) = (0, 0, 90);
        body.Transform.Position = new Vector3(0, 10);
        var arm = (Vector2)feet.WorldBounds.center - body.WorldCenter;
        _room.Run(1);
        Assert.Equal(90, character.Transform.EulerAngles.z, 0.5f);
        // One second at 90 degrees a second is a quarter turn, which takes (x, y) to (-y, x).
        Assert.Equal(0, (((Vector2)feet.WorldBounds.center - body.WorldCenter) - new Vector2(-arm.y, arm.x)).Length, 0.05f);
        // The mirroring must stay in the scale; split up anew, it could come back as a rotation
        // instead.
        Assert.Equal(new Vector3(-1, 1, 1), character.Transform.LocalScale);
    }

    [Fact]
    public void Bodies_below_other_bodies_keep_their_own_way()
    {
        _room.Floor();
        var tray = _room.Crate(0, 6);
        var apple = _room.Crate(5, 6);
        apple.Transform.SetParent(tray.Transform);
        tray.Velocity = new Vector2(2, 0);
        _room.Run(0.5f);
        // The tray has moved by 1 in this time, but a dynamic child follows its own motion and not
        // its parent's.
        Assert.Equal(5, apple.Position.x, 0.01f);
        Assert.Equal(tray.Position.y, apple.Position.y, 0.01f);

        // A resting one is carried along by whoever moves the tray.
        apple.Type = BodyType.Kinematic;
        tray.Type = BodyType.Kinematic;
        tray.Velocity = apple.Velocity = Vector2.Zero;
        // Only the tray is moved; the apple has no speed of its own and gets there through the
        // hierarchy.
        tray.Position += new Vector2(0, 3);
        _room.Run(0.1f);
        Assert.Equal(tray.Position.y, apple.Position.y, 0.01f);
    }

    [Fact]
    public void A_frozen_axis_is_never_left()
    {
        _room.Floor();
        var lift = _room.Crate(0, 3);
        lift.Constraints = BodyConstraints.FreezeX | BodyConstraints.FreezeRotation;
        // The ball comes in a little above the lift's middle, so the blow pushes and turns at
        // once, testing both frozen directions.
        var ball = _room.Crate(-3, 3.2f);
        ball.Velocity = new Vector2(12, 0);
        _room.Run(2);
        // Compared without tolerance: a frozen axis may not drift even by a rounding error, while
        // falling along y goes on as usual.
        Assert.Equal(0, lift.Position.x);
        Assert.Equal(0, lift.Transform.EulerAngles.z);
        Assert.Equal(0.5f, lift.Position.y, 0.02f);
    }

    [Fact]
    public void Far_out_bodies_sleep_and_nonsense_is_refused()
    {
        Complaints.Expect("crate was given a speed or force that is no number");
        var lost = _room.Crate(0, -20_000);
        var odd = _room.Crate(0, 0);
        odd.Velocity = new Vector2(float.NaN, 0);
        odd.AddForce(new Vector2(float.PositiveInfinity, 0));
        _room.Run(0.1f);
        Assert.True(lost.IsSleeping);
        // The refused values leave the body usable: it still falls under gravity and its position
        // stays a number.
        Assert.True(float.IsFinite(odd.Position.x) && odd.Position.y < 0);
    }

    [Fact]
    public void Gliding_bodies_move_evenly_at_any_frame_rate()
    {
        var ball = _room.Crate(0, 0);
        (ball.GravityScale, ball.Interpolation, ball.Velocity) = (0, BodyInterpolation.Interpolate, new Vector2(3, 0));
        // Run a little first, so that there are past steps to blend between.
        _room.Run(0.1f);
        for (var i = 0; i < 20; i++)
        {
            var before = ball.Position.x;
            _room.Stage.RunFrame(1 / 30f);
            // A frame of 1/30 s holds one or two steps of 0.02 s, so without blending the ball
            // would jump by 0.06 or 0.12; evenly it is 3 / 30 = 0.1.
            Assert.Equal(0.1f, ball.Position.x - before, 3);
        }
    }

    [Fact]
    public void A_running_room_allocates_nothing()
    {
        _room.Floor();
        // Four rows of ten: the column comes from i % 10 and the row from the whole-number
        // division i / 10, so the heights are 1, 2.2, 3.4 and 4.6.
        var bodies = Enumerable.Range(0, 40).Select(i => _room.Crate(i % 10 * 1.5f - 7, 1 + i / 10 * 1.2f)).ToList();
        for (var i = 0; i < 20; i++) _room.Box("zone", i - 10, 1, 2, 2, isTrigger: true);
        var buffer = new Collider2D[64];
        // The same scene is played six times beforehand so that contact lists and other buffers
        // have reached their full size when the measured round begins.
        for (var i = 0; i < 6; i++) Play();

        var before = GC.GetAllocatedBytesForCurrentThread();
        Play();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Play()
        {
            foreach (var body in bodies) body.Velocity = new Vector2(1, 4);
            for (var i = 0; i < 60; i++)
            {
                _room.Stage.RunFrame(1 / 30f);
                // The query writes into the caller's array, so asking in each frame needs no new
                // list.
                _room.World.OverlapCircle(new Vector2(i * 0.1f, 1), 1, QueryFilter.Plain, buffer);
            }

            foreach (var body in bodies) body.Velocity = new Vector2(-1, 0);
        }
    }
}
