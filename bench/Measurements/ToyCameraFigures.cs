/*
 * Takes two batches of a hundred photos with one camera in one open world and compares the memory
 * held after each; pictures that were not freed would show as growth.
 */
using Framework.Custom;

namespace Bench;

/// <summary>Whether the toy camera frees each picture that it replaces.</summary>
internal sealed class ToyCameraFigures : IFigures
{
    private const int Photos = 100;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        world.GoTo(world.Rooms.First(static room => room.Name == "living"));
        var camera = world.Manager.CurrentRoom!.SaveScene!.GetAll<PhotoCamera>()[0];
        var timing = new Timing();
        // The first batch is the baseline, so what is set up once with the first photos counts in
        // both numbers.
        var before = HeldAfterPhotos(world, camera);
        timing.Start();
        var after = HeldAfterPhotos(world, camera);
        timing.Stop();
        yield return new Figure($"memory before and after {Photos} more photos of the toy camera", "no growth", $"{before:0.0} and {after:0.0} MB", timing.Cores);
    }

    private static double HeldAfterPhotos(PlayedWorld world, PhotoCamera camera)
    {
        for (var i = 0; i < Photos; i++)
        {
            world.RunFrame();
            camera.CaptureImage();
        }

        return HeldMemory.Megabytes();
    }
}
