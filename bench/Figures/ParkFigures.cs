/*
 * Measures frames of the park with the fountain's show running and the beehive tapped. Everything
 * is set going first, then comes a warm-up, and only then the timed frames. The room must be the
 * current one before its scene is searched.
 */
using Framework.Core;
using Framework.Custom;

namespace Bench;

/// <summary>The busiest view of the park: the fountain dances beside the pond, and all animals are about.</summary>
internal sealed class ParkFigures : IFigures
{
    private const int WarmFrames = 90;
    private const int Frames = 300;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        world.GoTo(world.Rooms.First(static room => room.Name == "park"));
        var park = world.Manager.CurrentRoom!.SaveScene!;
        var fountain = park.Get<Zorvi2FountainMusic>()!;
        world.Manager.MoveCamera(fountain.Transform.Position.x - 4);
        fountain.sculptureAnim!.Execute();
        park.Get<Zorvi2BeeHive>()!.GetBelow<Clickable>()!.SimulateTap();
        for (var frame = 0; frame < WarmFrames; frame++) world.RunFrame();

        var frames = Timing.Of(Frames, world.RunFrame);
        // Checked after the last timed frame: had the music stopped on the way, the figure would
        // be that of a calmer park.
        if (!fountain.source!.IsPlaying) throw new InvalidOperationException("The fountain is silent.");

        return [new("a frame of the park with its fountain and animals, painted without a graphics card", "under 16 ms", $"{frames.Median:0.0} ms", frames.Cores)];
    }
}
