/*
 * Checks that discarded photographs release their memory while the player stays in the salon.
 * HeldAfterPhotographs takes and destroys a batch and then reads the memory; Measure runs it twice
 * and compares the readings. The first batch warms up and sets the baseline, and only the second
 * is timed.
 */
using Framework.Core;
using Framework.Extensions;

namespace Bench;

/// <summary>Whether photographs that are thrown away give their memory back, without a change of rooms in between.</summary>
internal sealed class PhotographFigures : IFigures
{
    private const int Photographs = 100;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        world.GoTo(world.Rooms.First(static room => room.Name == "salon"));
        // Chosen by the name of the item it spawns; without such a spawner in the salon, First
        // throws.
        var booth = world.Manager.CurrentRoom!.SaveScene!.GetAll<SimpleSpawner>().First(static spawner => spawner.item?.Name == "photograph");
        booth.spawnTimeLimit = 0;
        world.Manager.MoveCamera(booth.Transform.Position.x);

        var timing = new Timing();
        var before = HeldAfterPhotographs(world, booth);
        timing.Start();
        var after = HeldAfterPhotographs(world, booth);
        timing.Stop();
        yield return new Figure(
            $"memory before and after {Photographs} more photographs, taken and thrown away", "no growth",
            $"{before.All:0.0} and {after.All:0.0} MB, of which objects {before.Objects:0.0} and {after.Objects:0.0} MB", timing.Cores);
    }

    private static (double All, double Objects) HeldAfterPhotographs(PlayedWorld world, SimpleSpawner booth)
    {
        for (var i = 0; i < Photographs; i++)
        {
            // Three frames pass with the photograph in the room before it is destroyed, and one
            // after, so that both its appearance and its removal are played out within the round.
            booth.SpawnItem();
            for (var frame = 0; frame < 3; frame++) world.RunFrame();
            booth.LastSpawned!.Get<Draggable>()!.DestroyMe(forever: true, scaleDown: false, deactivate: true);
            world.RunFrame();
        }

        // The overall figure is read first, then the managed heap after a full collection. Showing
        // both tells whether growth lies in objects or outside them.
        return (HeldMemory.Megabytes(), GC.GetTotalMemory(forceFullCollection: true) / 1e6);
    }
}
