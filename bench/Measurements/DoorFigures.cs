using Desktop;
using Framework.Core;
using Framework.Core.Managers;

namespace Bench;

/// <summary>
/// Into every room of the town once all have been visited, so that the drawer has everybody. Frames come at the pace of a
/// window without a graphics card, and do not wait for what other threads load or write.
/// </summary>
internal sealed class DoorFigures : IFigures
{
    private const int Rate = 30;

    private readonly FramePace _pace = new();

    public IEnumerable<Figure> Measure()
    {
        using var world = new PlayedWorld();
        var rooms = world.RoomsToLiveIn.ToList();
        // The second round has the runtime compile what reads saves.
        foreach (var room in rooms.Concat(rooms)) world.GoTo(room);

        Stage.Current.WaitsForLoads = false;
        var changes = rooms.ConvertAll(room => Change(world, room));
        var (slowest, jerkiest) = (changes.MaxBy(static change => change.Dark.Total)!, changes.MaxBy(static change => change.Frames.Slowest)!);
        var cast = ManagerRunner.FindManager<MenuManager>()!.menuCharacter!.GetLoadedCharacters().Count;
        yield return new Figure(
            $"room change with the whole cast in the drawer ({cast} people), into each of {rooms.Count} rooms", "under 0.3 s between the fades, no frame over 50 ms",
            $"{Middle(changes.Select(static change => change.Dark.Total)) / 1000:0.00} s, at most {slowest.Dark.Total / 1000:0.00} s ({slowest.Room}); "
            + $"its longest frame {Middle(changes.Select(static change => change.Frames.Slowest)):0} ms, at most {jerkiest.Frames.Slowest:0} ms ({jerkiest.Room})",
            changes.Average(static change => change.Dark.Cores));
    }

    private static double Middle(IEnumerable<double> values) => values.Order().ToList() is var all ? all[all.Count / 2] : 0;

    private RoomChange Change(PlayedWorld world, Room room)
    {
        var (change, manager) = (new RoomChange(room.Name, new Timing(), new Timing()), world.Manager);
        manager.GoToRoom(room);
        while (!manager.IsChangingRoom)
        {
            // The last frame of the fade already saves the old room.
            _pace.Wait(Rate);
            change.Dark.Start();
            RunTimedFrame();
        }

        while (manager.IsChangingRoom) RunFrame();
        change.Dark.Stop();
        while (manager.LoadingScreen!.IsActive) RunFrame();
        return change;

        void RunFrame()
        {
            _pace.Wait(Rate);
            RunTimedFrame();
        }

        void RunTimedFrame()
        {
            change.Frames.Start();
            world.RunFrame();
            change.Frames.Stop();
        }
    }

    /// <param name="Dark">The time between the fades.</param>
    /// <param name="Frames">The work in each frame, those of the fades too.</param>
    private sealed record RoomChange(string Room, Timing Dark, Timing Frames);
}
