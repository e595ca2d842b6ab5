/*
 * Times two ways of loading the same forty people: one in each frame, and all in a single call.
 * Measure first fills the entrance with copies until there are enough, then alternates between the
 * menu, where both loads take place, and the entrance. LoadOneEachFrame drives the lazy loader by
 * hand and writes into the frames timing, while calls holds the single calls.
 */
using Framework.Core;

namespace Bench;

/// <summary>The town's people as they come from their own files, which happens at each visit of a room.</summary>
internal sealed class CrowdFigures : IFigures
{
    private const int Crowd = 40;
    private const int Visits = 5;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var menu = world.Manager.CurrentRoom!;
        var entrance = world.Rooms.First(static room => room.RoomType == Room.RoomTypes.Entrance);
        world.GoTo(entrance);
        var people = entrance.SaveScene!.GetAll<Shareable>().FindAll(static thing => thing.ShareOptions == ShareableFlags.Character);
        // FindAll has made a list of its own, so the copies do not lengthen it and the originals
        // take turns: with six people, number 6 copies person 0 again. At least one person must be
        // there to begin with.
        for (var i = people.Count; i < Crowd; i++) Object.Copy(people[i % people.Count].GameObject, entrance.SaveScene);
        var objects = people[0].GetAllBelow<Transform>(includeInactive: true).Count;

        var (frames, calls) = (new Timing(), new Timing());
        for (var visit = 0; visit < Visits; visit++)
        {
            world.GoTo(menu);
            LoadOneEachFrame(world, frames);
            // A trip to the entrance and back lies between the two ways, so each begins in a menu
            // that has just been entered.
            world.GoTo(entrance);
            world.GoTo(menu);
            calls.Start();
            menu.RoomSaver.LoadCharacters();
            calls.Stop();
            world.GoTo(entrance);
        }

        yield return new Figure(
            $"a frame while {Crowd} people of {objects} objects come from their files, one in each", "under 50 ms",
            $"{frames.Median:0.0} ms; the slowest: {frames.Slowest:0.0} ms; all in one call: {calls.Median:0} ms", frames.Cores);
    }

    private static void LoadOneEachFrame(PlayedWorld world, Timing frames)
    {
        using var crowd = world.Manager.CurrentRoom!.RoomSaver.LoadCharactersOneByOne().GetEnumerator();
        for (var i = 0; i < Crowd; i++)
        {
            // The clock covers the loading of one person and the frame after it, since a player
            // would feel both as one pause.
            frames.Start();
            // A shorter list would leave frames with nothing to load and make the median look
            // better, so it is an error.
            if (!crowd.MoveNext()) throw new InvalidOperationException($"Only {i} people came.");

            // As in a drawer that is shut.
            crowd.Current.SetActive(false);
            world.RunFrame();
            frames.Stop();
        }
    }
}
