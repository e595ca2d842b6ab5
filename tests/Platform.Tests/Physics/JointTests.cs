/*
 * Checks that hinges, distance joints and target joints hold, give way and outlive their partners.
 * A joint sits on the object of the body it holds and is tied to ConnectedBody, or to a fixed
 * place when none is given. The tests let gravity act for a known time and compare places or
 * angles with values worked out by hand.
 */
namespace Platform.Tests.Physics;

public sealed class JointTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void A_sign_swings_on_its_hinge_and_stops_at_its_limits()
    {
        var sign = _room.Crate(0, 0);
        var hinge = sign.GameObject.Add<HingeJoint2D>();
        hinge.Anchor = new Vector2(-0.5f, 0.5f);
        _room.Run(0.4f);
        // Angles are read from 0 to 360, so a clockwise swing from 0 shows up as less than 360.
        Assert.True(sign.Transform.EulerAngles.z is > 180 and < 350);
        // The hinged corner has to stay where it was while the rest turns around it.
        Assert.Equal(0, ((Vector2)sign.Transform.LocalToWorld(new Vector3(-0.5f, 0.5f)) - new Vector2(-0.5f, 0.5f)).Length, 0.02f);

        (hinge.UsesLimits, hinge.LowerLimit, hinge.UpperLimit) = (true, -10, 10);
        sign.AngularDrag = 5;
        // The added drag takes out the swinging, so the sign comes to rest at its lower limit: -10
        // reads as 350.
        _room.Run(3);
        Assert.Equal(350, sign.Transform.EulerAngles.z, 2.5f);

        (hinge.UsesLimits, hinge.UsesMotor, hinge.MotorSpeed, hinge.MaxMotorTorque) = (false, true, 90, 1000);
        _room.Run(1);
        Assert.Equal(90, sign.AngularVelocity, 2f);
    }

    [Fact]
    public void A_swing_whose_place_is_its_hinge_comes_back()
    {
        var swing = _room.Thing("swing", 0, 5).Add<Rigidbody2D>();
        swing.GameObject.Add<HingeJoint2D>();
        var seat = swing.GameObject.Add<BoxCollider2D>();
        (seat.Size, seat.Offset) = (new Vector2(1, 0.1f), new Vector2(0, -2));
        swing.Transform.Rotation = Quaternion.AboutZ(40);
        // A pendulum of 2 units takes 2π·√(2 / 9.81), about 2.84 seconds, there and back. After
        // half of that 40 degrees have become -40, which reads as 320.
        _room.Run(1.4f); // half a swing of two units
        Assert.Equal(320, swing.Transform.EulerAngles.z, 5f);
    }

    [Fact]
    public void A_rope_of_links_without_colliders_hangs_down()
    {
        var above = _room.Crate(0, 0, type: BodyType.Kinematic);
        Rigidbody2D first = above, last = above;
        for (var i = 0; i < 8; i++)
        {
            var link = _room.Thing("link").Add<Rigidbody2D>();
            (link.LinearDrag, link.Interpolation) = (1, BodyInterpolation.Interpolate);
            var hinge = link.GameObject.Add<HingeJoint2D>();
            hinge.AutoConnectedAnchor = false;
            // The first two links sit right on what they hang from and the other six are 0.3
            // apart, so the end is 1.8 below the top: the -1.8 expected at the end.
            hinge.ConnectedAnchor = i < 2 ? Vector2.Zero : new Vector2(0, 0.3f);
            hinge.ConnectedBody = last;
            last = link;
        }

        _room.Run(0.1f);
        first.Position = new Vector2(3, 0);
        _room.Run(8);
        Assert.Equal(0, (last.Position - new Vector2(3, -1.8f)).Length, 0.2f);
    }

    [Fact]
    public void Distance_joints_keep_their_distance_or_only_the_longest()
    {
        var post = _room.Crate(0, 5, type: BodyType.Kinematic);
        var lamp = _room.Crate(2, 5, 0.5f);
        var rod = lamp.GameObject.Add<DistanceJoint2D>();
        rod.ConnectedBody = post;
        _room.Run(1.5f);
        // The length was never set: it is measured from where the two stand, and AutoDistance is
        // off afterwards.
        Assert.Equal((2, false), (rod.Distance, rod.AutoDistance));
        Assert.Equal(2, (lamp.Position - post.Position).Length, 0.05f);

        (rod.MaxDistanceOnly, rod.AutoDistance, rod.Distance) = (true, false, 3);
        lamp.Position = new Vector2(0, 4);
        lamp.Velocity = Vector2.Zero;
        _room.Run(0.1f);
        // A stiff rod would have pushed the lamp out to 3. As a mere longest length it lets the
        // lamp fall freely from 1 below the post, until it hangs at 5 - 3 = 2.
        Assert.True((lamp.Position - post.Position).Length < 1.2f);
        _room.Run(2);
        Assert.Equal(2, lamp.Position.y, 0.05f);
    }

    [Fact]
    public void A_target_draws_its_body_near()
    {
        var leaf = _room.Crate(0, 0, 0.5f);
        var pull = leaf.GameObject.Add<TargetJoint2D>();
        (pull.AutoTarget, pull.Target) = (false, new Vector2(2, 1));
        _room.Run(2);
        Assert.Equal(0, (leaf.Position - new Vector2(2, 1)).Length, 0.1f);
    }

    [Fact]
    public void A_joint_breaks_and_survives_the_end_of_its_partners()
    {
        var hook = _room.Crate(0, 5, type: BodyType.Kinematic);
        var (weak, orphan, alone) = (_room.Crate(3, 5), _room.Crate(0, 3), _room.Thing("alone").Add<HingeJoint2D>());
        var breaking = weak.GameObject.Add<HingeJoint2D>();
        breaking.BreakForce = 5;
        var loose = orphan.GameObject.Add<DistanceJoint2D>();
        loose.ConnectedBody = hook;
        _room.Run(0.5f);
        // The crate's weight alone is more than the hinge bears; a broken joint stays on its
        // object but is switched off.
        Assert.False(breaking.Enabled);
        Assert.True(weak.Position.y < 4.5f);
        Assert.Equal(3, orphan.Position.y, 0.02f);

        Object.DestroyNow(hook.GameObject);
        _room.Run(0.5f);
        Assert.True(orphan.Position.y < 2.5f);
        Assert.False(loose.Enabled);
        // A joint that never had a partner stays on, unlike one whose partner was destroyed.
        Assert.True(alone.Enabled);
        Object.DestroyNow(orphan.GameObject);
        _room.Run(0.1f);
    }
}
