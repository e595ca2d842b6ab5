/*
 * Measures what sixteen characters cost in one room: frame time, garbage, saving time and size in
 * the room's file. Measure clears the closet, notes what the empty room allocates, and copies the
 * cast into view. The figures follow in a fixed order, because the last one removes the people one
 * after another. QuietGarbage and FileSize are both used as differences, so that the cost of the
 * room itself drops out.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;

namespace Bench;

/// <summary>The whole cast, dressed, in one view.</summary>
internal sealed class PeopleFigures : IFigures
{
    private const int Frames = 600;
    private const int Saves = 30;

    private static readonly string[] s_cast =
        ["tom", "otto", "ada", "nana", "frieda", "olga", "finn", "kai", "zoe", "nora", "ben", "noa", "mia", "lina", "rosa", "pip"];

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var room = world.Rooms.First(static room => room.Name == "closet");
        world.GoTo(room);
        // The residents go first, so that neither the baseline nor the count of people includes
        // them.
        foreach (var resident in room.SaveScene!.GetAll<CharacterController>()) Platform.Object.DestroyNow(resident.GameObject);
        var emptyGarbage = QuietGarbage();

        var middle = Camera.Main!.Transform.Position.x;
        // Spreads sixteen people evenly about the camera, from 7.5 x 0.8 = 6 units left to 6 units
        // right, in two rows by even and odd index. ToList makes them now and only once; the query
        // would otherwise copy them again whenever it is read.
        var people = s_cast.Select((name, i) => Platform.Object.Copy(
            Stage.Current.Resources.Get<GameObject>(name)!, new Vector3(middle + (i - 7.5f) * 0.8f, i % 2 == 0 ? 1.3f : 0.5f), Quaternion.Identity, room.SaveScene!)).ToList();

        var frames = Timing.Of(Frames, world.RunWholeFrame);
        yield return new Figure(
            $"a frame with all {people.Count} people in view, all of it painted without a graphics card", "under 16 ms",
            $"{frames.Median:0.0} ms; the slowest of {Frames}: {frames.Slowest:0.0} ms", frames.Cores);
        yield return new Figure("what they allocate in a frame between blinks", "nothing", $"{QuietGarbage() - emptyGarbage} bytes", frames.Cores);

        // Has to come while everybody is still in the room, since the size figure below empties
        // it.
        var saves = Timing.Of(Saves, room.Save);
        yield return new Figure("saving their room and their own files", "under 100 ms", $"{saves.Median:0} ms", saves.Cores);

        // Counted before the string below is built, because BytesFreedBy destroys the people it
        // measures.
        var objects = people.Max(static person => person.GetAllBelow<Transform>(includeInactive: true).Count);
        yield return new Figure(
            "a dressed person", "at most 120 objects and 80 KB in the room's file",
            $"at most {objects} objects and {people.Max(person => BytesFreedBy(person, room)) / 1000} KB", saves.Cores);
    }

    /// <summary>
    /// Gives a person's share as the shrinkage of the saved file: 900,000 bytes with and 830,000
    /// without make 70,000, shown as 70 KB. The person is gone afterwards, so this works once for
    /// each.
    /// </summary>
    private static long BytesFreedBy(GameObject person, Room room)
    {
        var before = FileSize(room);
        Platform.Object.DestroyNow(person);
        return before - FileSize(room);
    }

    /// <summary>Of the middle one of many frames, since somebody blinks in some; unpainted, since the painter has a figure of its own.</summary>
    private static long QuietGarbage() => Enumerable.Range(0, 100).Select(_ =>
    {
        // The counter covers this thread only. Of the 100 sorted values the one at index 50 is
        // taken, so a few costly frames do not shift the result.
        var before = GC.GetAllocatedBytesForCurrentThread();
        Stage.Current.RunFrame(1 / 30f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }).Order().ElementAt(50);

    private static long FileSize(Room room)
    {
        // The second waits until the first is on the disk.
        room.Save();
        room.Save();
        return new FileInfo(ManagerRunner.FindManager<SaveManager>()!.GetRoomFilePath(room.RoomIdentifier)).Length;
    }
}
