/*
 * Plays the garden room by scripted pointer moves and checks which events the watering can and the
 * compost heap raise, and what they leave behind. The tests subscribe first, then carry something
 * with Hold, let time run and compare what was gathered. That order matters, since an event raised
 * before the subscription would be missing from the list.
 */
using Framework.Core;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Items;

/// <summary>The watering can and the compost heap.</summary>
public sealed class GardeningTests() : RoomPlay("garden")
{
    [Fact]
    public void The_can_tilts_over_a_bed_and_tells_its_end_only_after_a_start()
    {
        var can = Game.Find<DraggableInteractionsCustomizer>("watering-can");
        var heard = "";
        can.OnStart += _ => heard += "start ";
        can.OnRotationEnd += _ => heard += "tilted ";
        can.OnEnd += _ => heard += "end ";
        var bed = Game.Find("flower-bed").GetAllBelow<Collider2D>().First(static area => area.GameObject.Layer == Framework.Utility.GameLayers.Soil);

        Hold("watering-can", "compost heap", seconds: 0.5f);
        // Being held over the heap must not start the can, since the heap is not what it waters.
        Assert.Empty(heard);

        Game.LookAt("flower-bed");
        var (point, origin) = (bed.WorldBounds.center, Game.Find("flower-bed").Position);
        // At takes an offset from the named thing, so the bed's own position is subtracted from
        // the collider's centre.
        Game.Play($"0 move {Game.At("flower-bed", point.x - origin.x + 0.6f, point.y - origin.y + 0.3f)}");
        Game.Run(1.2f);
        Assert.Equal("start tilted ", heard);
        Assert.Equal(40, Game.Find("watering-can/Look").EulerAngles.z, 1f);

        Restart();
        Assert.Equal("start tilted end ", heard);
        Assert.Equal(Vector3.Zero, Game.Find("watering-can/Look").LocalPosition);
        // 359.95 degrees becomes -0.05 here and passes, where a plain comparison with 0 would
        // fail.
        Assert.Equal(0, MathF.IEEERemainder(Game.Find("watering-can/Look").EulerAngles.z, 360), 0.1f);
    }

    [Fact]
    public void The_heap_swallows_a_basket_and_then_its_things_one_by_one()
    {
        string[] expected = [.. Game.Find("basket").GetAllBelow<Draggable>().Select(static thing => thing.Name)];
        List<(string Name, float Time)> gone = [];
        Game.Find<SocketDestroyOnReceive>("compost heap/Top").OnItemBeforeDestroyed += thing => gone.Add((thing.Name, Time.Now));

        // With a half height of 0.5 the offset is -0.46, which allows for the basket's size.
        Hold("basket", "compost heap/Top", up: 0.04f - Game.Find<Collider2D>("basket").WorldBounds.extents.y);
        LetGo();
        Game.Run(0.5f);
        Game.Run(2);
        Assert.Equal(expected, gone.Select(static thing => thing.Name));
        // Two things eaten in the same frame would share a time and make the distinct count
        // smaller.
        Assert.Equal(gone.Count, gone.DistinctBy(static thing => thing.Time).Count());

        // After this wait the basket has its full number of things again.
        Game.Run(31);
        Assert.Equal(expected.Length, Game.Find("basket").GetAllBelow<Draggable>().Count);
    }

    /// <summary>With all that is in it, or one thing out of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_snatched_back_from_the_heap_in_time_is_not_eaten(bool isPiece)
    {
        string[] all = [.. Game.Find("basket").GetAllBelow<Draggable>().Select(static thing => thing.Name)];
        List<string> gone = [];
        Game.Find<SocketDestroyOnReceive>("compost heap/Top").OnItemBeforeDestroyed += thing => gone.Add(thing.Name);

        var foot = 0.04f - Game.Find<Collider2D>("basket").WorldBounds.extents.y;
        Hold("basket", "compost heap/Top", up: foot);
        Game.Play("0 up\n0.25 move 0 0 9");
        Assert.Equal("basket", Holds("compost heap/Top"));
        var snatched = isPiece ? all[^1] : "basket";
        Game.Play($"0 down {Game.At(snatched, up: isPiece ? 0 : foot)}\n0.1 move {Game.At(snatched, -2.5f)}\n0.2 up");
        Game.Run(4);
        // Taking the last piece leaves the others to be eaten in order; taking the basket saves
        // them all.
        Assert.Equal(isPiece ? all[..^1] : [], gone);
        Assert.True(IsShown(snatched));
    }
}
