/*
 * Measures the frame time while five spray cans paint the street's wall, and whether repeated
 * visits make memory grow. Spray does one session: it gathers the cans, presses them, moves them
 * for a number of frames and releases them. Measure times one long session, then alternates
 * between workshop and street with short ones, and reads the memory in the workshop, when the
 * street has been left.
 */
using Framework.Core;
using Framework.Extensions;

namespace Bench;

/// <summary>What spraying costs, on the street's brick wall.</summary>
internal sealed class GraffitiFigures : IFigures
{
    private const int Cans = 5;
    private const int Frames = 300;
    private const int WarmVisits = 3;
    private const int Visits = 20;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var (street, workshop) = (world.Rooms.First(static room => room.Name == "street"), world.Rooms.First(static room => room.Name == "workshop"));
        world.GoTo(street);
        var frames = Spray(world, Frames);

        List<long> memory = [];
        // Makes 24 readings, at indices 0 to 23. Index 3 is the baseline after the warm visits,
        // and the last one comes 20 visits later.
        for (var visit = 0; visit <= WarmVisits + Visits; visit++)
        {
            world.GoTo(workshop);
            // Collects first, so that only objects still reachable count; the shift by 10 divides
            // the bytes by 1,024.
            memory.Add(GC.GetTotalMemory(forceFullCollection: true) >> 10);
            world.GoTo(street);
            Spray(world, 5);
        }

        return
        [
            new("a frame in which five cans spray, painted without a graphics card", "under 33 ms", $"{frames.Median:0.0} ms", frames.Cores),
            new("memory in use after twenty more such visits", "no more", $"{memory[WarmVisits]:N0} kB, then {memory[^1]:N0} kB", frames.Cores),
        ];
    }

    /// <summary>Each can has a finger of its own, and goes round on its own part of the wall.</summary>
    private static Timing Spray(PlayedWorld world, int frames)
    {
        var room = world.Manager.CurrentRoom!.SaveScene!;
        var area = room.GetAll<GraffitiWall>()[0].Get<BoxCollider2D>()!.WorldBounds;
        world.Manager.MoveCamera(area.center.x);
        // At least one can must lie in the room, because the missing ones are copied from the
        // first. Copies are set 1, 2 and more units to its right, so that they don't coincide.
        var cans = room.GetAll<Draggable>().FindAll(static thing => thing.Name.Contains("graffitispray", StringComparison.Ordinal));
        while (cans.Count < Cans) cans.Add(Platform.Object.Copy(cans[0], cans[0].Transform.Position + Vector3.Right * cans.Count, Quaternion.Identity, room));
        world.RunFrame();

        // The index of the can doubles as its pointer number in down, hold and up, which keeps the
        // five fingers apart.
        for (var i = 0; i < Cans; i++) cans[i].PointerDown(cans[i].Transform.Position, i, i);
        var frame = 0;
        // Reads the captured frame counter at the time of the call. Centres lie 1.3 apart and the
        // swing is 0.5 to either side, so neighbouring paths leave a gap of 0.3. Can 2 at frame 0
        // is at 0.8 + 2.6 + 0.5 = 3.9 from the left edge.
        Vector2 PlaceOf(int can) => new(area.Min.x + 0.8f + can * 1.3f + 0.5f * MathF.Cos(frame / 5f), area.center.y - 0.4f + 0.9f * MathF.Sin(frame / 5f));
        var timing = Timing.Of(frames, () =>
        {
            frame++;
            for (var i = 0; i < Cans; i++) cans[i].PointerHold(PlaceOf(i), i, i);
            world.RunFrame();
        });
        for (var i = 0; i < Cans; i++) cans[i].PointerUp(PlaceOf(i), i, i, discarded: false);
        // A timing without paint would be worthless, so a wall that has no SpriteRenderer after
        // the session makes the run fail.
        return room.GetAll<GraffitiWall>()[0].Get<SpriteRenderer>() is not null ? timing : throw new InvalidOperationException("No can has sprayed.");
    }
}
