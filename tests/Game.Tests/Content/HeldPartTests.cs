/*
 * Drives ModuleDraggableLookAt by hand, frame by frame, on the look of a glass in the kitchen, and
 * holds a ball to see that its mirrored look survives. The module is given a target, a look and
 * limits in each frame, and StopLookAt ends the mirroring.
 */
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>The modules that turn and pull a thing's look, and how a toy gives way to them.</summary>
public sealed class HeldPartTests : KitchenPlay
{
    [Theory]
    [InlineData(1, 5.67f, 1, 30)]
    [InlineData(-1, 0, -1, 0)]
    [InlineData(-1, -5, -1, 30)]
    public void A_look_turns_within_its_limits_mirrors_to_the_left_and_keeps_its_depth(float right, float up, float width, float degrees)
    {
        var (look, module) = (Game.Find("glass/Look"), new ModuleDraggableLookAt(12));
        var point = new GameObject("point", look.Parent!).Transform;
        point.LocalPosition = new Vector3(right, up);
        // The look turns gradually, so it gets 40 frames to arrive.
        for (var i = 0; i < 40; i++)
        {
            Game.Run(Game.Frame);
            module.LookAt(point, look, new Vector2(-30, 30));
        }

        Assert.Equal(new Vector3(width, 1, 1), look.LocalScale);
        Assert.Equal(0, Quaternion.Angle(Quaternion.AboutZ(degrees), look.Rotation), 0.2f);
        module.StopLookAt();
        Assert.Equal(Vector3.One, look.LocalScale);
    }

    [Fact]
    public void A_look_that_points_down_does_so_in_each_frame_while_it_passes_over_its_target()
    {
        var (look, module) = (Game.Find("glass/Look"), new ModuleDraggableLookAt(12));
        var point = new GameObject("point", look.Parent!).Transform;
        for (var i = 0; i < 60; i++)
        {
            // The target jumps to the other side at frame 40. At (1, -3) or (-1, -3) the
            // direction's height is about -0.95, and no frame after the 21st may leave the range,
            // not even the one of the jump.
            point.LocalPosition = new Vector3(i < 40 ? 1 : -1, -3);
            Game.Run(Game.Frame);
            module.LookAt(point, look, new Vector2(-90, 90));
            if (i > 20) Assert.InRange(look.LocalToWorld(Vector3.Right).y - look.Position.y, -1, -0.8f);
        }
    }

    [Fact]
    public void A_toy_keeps_a_mirrored_look_mirrored()
    {
        var look = Game.Find("football/Look");
        look.LocalScale = new Vector3(-1, 1, 1);
        Hold("football", "counter/Top", 0.3f);
        // The held ball is a tenth larger, and the minus sign must outlast both the growing and
        // the shrinking.
        Assert.Equal(-1.1f, look.LocalScale.x, 0.001f);
        LetGo();
        Game.Run(3); // it hops on
        Assert.Equal(-1, look.LocalScale.x, 0.001f);
    }
}
