/*
 * Checks that effectors push the things they should and leave others alone. An effector works
 * through the collider on its own object, which must have UsedByEffector set; the wind uses a
 * trigger, the belt a solid floor.
 */
namespace Platform.Tests.Physics;

public sealed class EffectorTests : IDisposable
{
    private readonly PhysicsRoom _room = new();

    public void Dispose() => _room.Dispose();

    [Fact]
    public void Wind_carries_what_is_inside_its_area()
    {
        var area = _room.Box("wind", 0, 0, 4, 20, isTrigger: true);
        area.UsedByEffector = true;
        var wind = area.GameObject.Add<AreaEffector2D>();
        (wind.ForceAngle, wind.ForceMagnitude) = (90, 9.81f + 2);
        // Of the upward force, 9.81 cancels gravity and 2 is left for the leaf. One crate stands
        // outside the area, the other is inside but on a layer the mask leaves out, so both simply
        // fall.
        var (leaf, other, heavy) = (_room.Crate(0, 0), _room.Crate(9, 0), _room.Crate(1.4f, 5, 0.5f));
        heavy.GameObject.Layer = 5;
        wind.ColliderMask = LayerMask.Of(0);
        _room.Run(1);
        Assert.Equal(2, leaf.Velocity.y, 0.4f);
        Assert.True(other.Velocity.y < -9 && heavy.Velocity.y < -9);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_belt_takes_things_along(bool usesContactForce)
    {
        var belt = _room.Floor();
        belt.UsedByEffector = true;
        var effector = belt.GameObject.Add<SurfaceEffector2D>();
        (effector.Speed, effector.UsesContactForce) = (-2, usesContactForce);
        var parcel = _room.Crate(0, 0.6f);
        _room.Run(2);
        Assert.Equal(-2, parcel.Velocity.x, 0.1f);
        Assert.Equal(0.5f, parcel.Position.y, 0.02f);

        effector.Enabled = false;
        _room.Run(1.5f);
        Assert.Equal(0, parcel.Velocity.x, 0.01f);
    }
}
