/*
 * Finds the room with the most objects by visiting them all, then times its frames, its saving and
 * its loading in one world. The loading is timed by the manager's events while GoTo runs the
 * change, so the fades and the leaving of the other room stay outside.
 */
using Framework.Core;

namespace Bench;

/// <summary>What the fullest of the real rooms takes.</summary>
internal sealed class RoomFigures : IFigures
{
    private const int Frames = 1000;
    private const int Saves = 50;
    private const int Visits = 10;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();

        // The first round makes every room's saves and finds the fullest one.
        var (fullest, things) = world.Rooms.Select(room =>
        {
            world.GoTo(room);
            // A room without a scene counts as 0. Inactive objects count too.
            return (room, Things: room.SaveScene?.GetAll<Transform>(includeInactive: true).Count ?? 0);
        }).MaxBy(static visit => visit.Things);

        world.GoTo(fullest);
        var frames = Timing.Of(Frames, world.RunWholeFrame);
        yield return new Figure(
            $"a frame of the fullest room (the {fullest.Name}, {things} objects), all of it painted without a graphics card", "under 16 ms",
            $"{frames.Median:0.0} ms; the slowest of {Frames:N0}: {frames.Slowest:0.0} ms", frames.Cores);

        var saves = Timing.Of(Saves, fullest.Save);
        yield return new Figure("saving that room", "", $"{saves.Median:0.0} ms", saves.Cores);

        var loads = new Timing();
        // Added only now, after the search and the other figures, so that earlier visits leave no
        // times in loads.
        world.Manager.OnBeforeRoomLoaded += room => When(room, loads.Start);
        world.Manager.OnRoomLoaded += room => When(room, loads.Stop);
        for (var i = 0; i < Visits; i++)
        {
            // Leaves the room first, so that the next line has to load it again. There must be a
            // second room to go to.
            world.GoTo(world.Rooms.First(other => other != fullest));
            world.GoTo(fullest);
        }

        yield return new Figure("loading it, until it can be played in", "", $"{loads.Median:0} ms", loads.Cores);

        void When(Room room, Action action)
        {
            // The events come for the other room as well; without this test its loads would mix
            // with those of the fullest.
            if (room == fullest) action();
        }
    }
}
