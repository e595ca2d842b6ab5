/*
 * Measures how the character drawer behaves with a crowd: the frame time while it opens, and the
 * memory held after many openings. Measure plays the world through several rooms, fills the
 * entrance with copies of a character until the drawer counts Crowd, then goes to the kitchen and
 * opens the drawer there. The local function Open does one opening and closing, and its frames go
 * into the Timing it is given. The world lives until the caller has enumerated past the second
 * figure.
 */
using Framework.Core;
using Framework.Core.Managers;

namespace Bench;

/// <summary>The drawer with a crowd in it.</summary>
internal sealed class DrawerFigures : IFigures
{
    private const int Crowd = 40;
    private const int Openings = 50;
    private const int Everybody = -1;

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var rooms = world.Manager;
        var (kitchen, closet) = (world.Rooms.First(static room => room.Name == "kitchen"), world.Rooms.First(static room => room.Name == "closet"));
        // Looked up after the world is made, and kept for the whole run, including the changes of
        // room below.
        var drawer = ManagerRunner.FindManager<MenuManager>()!.menuCharacter!;
        world.GoTo(closet);
        world.GoTo(kitchen);
        world.GoTo(world.Rooms.First(static room => room.RoomType == Room.RoomTypes.Entrance));
        var model = rooms.CurrentRoom!.SaveScene!.GetAll<Shareable>().First(static thing => thing.ShareOptions == ShareableFlags.Character);
        // Starts from the number already loaded, so only the shortfall is copied: with 12 loaded,
        // 28 copies are made.
        for (var i = drawer.GetLoadedCharacters().Count; i < Crowd; i++)
        {
            // Without a tag, so that it is not taken for an older copy.
            Object.DestroyNow(Object.Copy(model.GameObject, rooms.CurrentRoom.SaveScene).Get<Framework.Core.Clones.CharacterClone>());
        }

        world.GoTo(kitchen);
        var frames = new Timing();
        Open(seconds: 6, frames);
        yield return new Figure($"a frame while the drawer opens and the cards of {drawer.GetLoadedCharacters().Count} people come", "under 33 ms", $"{frames.Median:0.0} ms; the slowest: {frames.Slowest:0.0} ms", frames.Cores);

        // These five openings go into a Timing that is dropped; they only settle the memory before
        // the baseline is read.
        for (var i = 0; i < 5; i++) Open(seconds: 1, new Timing());
        var before = HeldMemory.Megabytes();
        for (var i = 0; i < Openings; i++) Open(seconds: 1, new Timing());
        yield return new Figure($"memory after {Openings} more openings", "flat", $"{before:0} MB, then {HeldMemory.Megabytes():0} MB", frames.Cores);

        void Open(int seconds, Timing timing)
        {
            for (var i = 0; i < 30 * seconds; i++)
            {
                timing.Start();
                // Opening falls inside the first timed frame, so its cost counts; closing, after
                // the loop, is not timed.
                if (i == 0) drawer.Open(Everybody, force: false);
                world.RunFrame();
                timing.Stop();
            }

            drawer.CloseInstant(force: true);
            world.RunFrame();
        }
    }
}
