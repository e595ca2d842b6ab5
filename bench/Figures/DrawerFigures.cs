/*
 * Measures the character drawer in three ways: a room change with a full drawer, the frames while
 * it opens, and the memory after many openings. The steps build on each other in one world, so
 * their order matters: the drawer is filled first, and the later figures use the same crowd. The
 * local function Open plays one opening, frame by frame, into the timing it is given.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Bench;

/// <summary>The drawer with a crowd in it, all of whom are read at each change of rooms.</summary>
internal sealed class DrawerFigures : IFigures
{
    private const int Crowd = 40;
    private const int Visits = 5;
    private const int Openings = 50;
    private const int Everybody = -1;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var rooms = world.Manager;
        var (kitchen, closet) = (world.Rooms.First(static room => room.Name == "kitchen"), world.Rooms.First(static room => room.Name == "closet"));
        var drawer = ManagerRunner.FindManager<MenuManager>()!.menuCharacter!;
        // Closet and kitchen are both visited before anything is timed, so no measured change is
        // the first visit to either.
        world.GoTo(closet);
        world.GoTo(kitchen);
        world.GoTo(world.Rooms.First(static room => room.RoomType == Room.RoomTypes.Entrance));
        var model = rooms.CurrentRoom!.SaveScene!.GetAll<Shareable>().First(static thing => thing.ShareOptions == ShareableFlags.Character);
        // Begins at the number already loaded, so only the missing ones are copied: with 12 in the
        // drawer, 28 are added.
        for (var i = drawer.GetLoadedCharacters().Count; i < Crowd; i++)
        {
            // Without a tag, so that it is not taken for an older copy.
            Object.DestroyNow(Object.Copy(model.GameObject, rooms.CurrentRoom.SaveScene).Get<Framework.Core.Clones.CharacterClone>());
        }

        world.GoTo(kitchen);
        var changes = new Timing();
        for (var visit = 0; visit < Visits; visit++)
        {
            world.GoTo(closet);
            // Not world.GoTo, because the frames have to be run here to start and stop the clock
            // at the right moments.
            rooms.GoToRoom(kitchen);
            while (!rooms.IsChangingRoom) world.RunFrame();
            // The clock starts only once the room is really changing, which leaves out the frames
            // before it.
            changes.Start();
            while (rooms.IsChangingRoom) world.RunFrame();
            changes.Stop();
            // Lets 30 frames pass before the next visit, so that what still follows a change does
            // not run into the next one.
            for (var i = 0; i < 30; i++) world.RunFrame();
        }

        yield return new Figure(
            $"into the kitchen with {drawer.GetLoadedCharacters().Count} in the drawer, between the fades", "under 300 ms", $"{changes.Median:0} ms; the slowest: {changes.Slowest:0} ms", changes.Cores);

        var frames = new Timing();
        // 180 frames, enough to include the cards that come after the first frame.
        Open(seconds: 6, frames);
        yield return new Figure("a frame while the drawer opens and its cards come", "under 33 ms", $"{frames.Median:0.0} ms; the slowest: {frames.Slowest:0.0} ms", frames.Cores);

        // Five openings go by before the first reading, so that what is made once and kept does
        // not count as growth. Their timings are thrown away.
        for (var i = 0; i < 5; i++) Open(seconds: 1, new Timing());
        var before = Memory();
        for (var i = 0; i < Openings; i++) Open(seconds: 1, new Timing());
        yield return new Figure($"memory after {Openings} more openings", "flat", $"{before} MB, then {Memory()} MB", frames.Cores);

        void Open(int seconds, Timing timing)
        {
            for (var i = 0; i < 30 * seconds; i++)
            {
                timing.Start();
                // The call to open belongs to the first timed frame, so its cost shows in the
                // slowest one.
                if (i == 0) drawer.Open(Everybody, force: false);
                world.RunFrame();
                timing.Stop();
            }

            // Closing and the frame after it are not timed, but they leave the drawer shut for the
            // next opening.
            drawer.CloseInstant(force: true);
            world.RunFrame();
        }
    }

    private static long Memory()
    {
        // A blocking, compacting collection first, or garbage not yet collected would look like
        // growth.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        // Shifting by 20 gives whole units of 1,048,576 bytes, so growth smaller than that may not
        // show.
        return Environment.WorkingSet >> 20;
    }
}
