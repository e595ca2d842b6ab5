/*
 * Measures the lighting in three ways: refreshing while the light changes, refreshing while
 * nothing does, and changing rooms with lit against unlit pictures. InGame opens a benchmark game,
 * runs a measurement in it and closes it again. The unlit game is finished before the lit one
 * opens, and its timing is kept for the comparison. Dusk and Still then work on the same lighting
 * manager, in that order.
 */
using Framework.Core.FlatLight;
using Framework.Core.Managers;

namespace Bench;

/// <summary>What the lighting costs with 1,000 lit pictures and 8 sources.</summary>
internal sealed class LightFigures : IFigures
{
    private const int Frames = 3000;
    private const int Changes = 20;

    public IEnumerable<Figure> Measure()
    {
        var unlit = InGame(isLit: false, static game => Timing.Of(Changes, game.GoToTheOtherRoom));
        return InGame(isLit: true, game =>
        {
            // Taken before Dusk moves a source and Still adds its handlers, so neither weighs on
            // the room changes.
            var lit = Timing.Of(Changes, game.GoToTheOtherRoom);
            var lighting = ManagerRunner.FindManager<EnvironmentManager>()!.flatLightManager!;
            // An array is filled on the spot, so all measuring is over before InGame closes the
            // game; a lazy sequence would start only afterwards.
            Figure[] figures =
            [
                Dusk(lighting),
                Still(lighting),
                new("a change between two such rooms, against unlit ones", "under a tenth more",
                    $"{lit.Median:0} ms against {unlit.Median:0} ms; of work {lit.Median * lit.Cores:0} ms against {unlit.Median * unlit.Cores:0} ms", lit.Cores),
            ];
            return figures;
        });
    }

    private static T InGame<T>(bool isLit, Func<RoomChangeBenchmark, T> measure)
    {
        // The choice is made before OpenGame, so the game is opened with it.
        var game = new RoomChangeBenchmark { IsLit = isLit };
        game.OpenGame();
        var result = measure(game);
        game.Close();
        return result;
    }

    private static Figure Dusk(FlatLightManager lighting)
    {
        var (torch, frame) = (lighting.sources[0].Transform, 0);
        var frames = Timing.Of(Frames, () =>
        {
            // Changes the light in each frame: the value climbs from 0 to 29/30 and starts again,
            // so frame 31 gives 1/30. The torch moves by 0.2 a frame, from 0 to 39.8, before it
            // jumps back.
            lighting.currentPercent = ++frame % 30 / 30f;
            torch.Position = new Vector3(frame % 200 / 5f, 2);
            lighting.RefreshLighting();
        });
        return new Figure("lighting 1,000 pictures with 8 sources in a frame of dusk, with a moving torch", "under 0.5 ms", $"{frames.Median:0.00} ms", frames.Cores);
    }

    private static Figure Still(FlatLightManager lighting)
    {
        // Counts over the timed loop and the allocation loop together, and is read only after
        // both.
        var written = 0;
        foreach (var receiver in lighting.receivers) receiver.OnAfterLightChange += () => written++;
        var frames = Timing.Of(Frames, lighting.RefreshLighting);

        // A plain loop of its own, so that what Timing may allocate stays out of the count.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++) lighting.RefreshLighting();
        var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        return new Figure("the same in a still frame", "no colour written, nothing allocated", $"{frames.Median:0.00} ms, {written} colours, {bytes} bytes", frames.Cores);
    }
}
