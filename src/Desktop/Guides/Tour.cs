using System.Collections;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Custom;

namespace Desktop;

/// <summary>
/// Taps every door of the game at least once, and keeps pictures of each room by day and by night. It knows no map: it learns the ways as a
/// child does, and fails when a door does not open or a room is never reached.
/// </summary>
internal sealed class Tour(string folder) : Guide
{
    /// <summary>What goes with it unless another script is given: the same pictures each time, and then the end.</summary>
    public const string Script = "seed 1\n0 quit";

    // Things come to rest, or the view has slid to the door.
    private const float Moment = 0.6f;
    private const float TapLength = 0.1f;
    private const float SecondsToGetReady = 1.5f;
    private const float SecondsOfPlay = 6;

    private readonly Dictionary<string, List<Door>> _doors = [];
    private readonly HashSet<Door> _taken = [];
    private readonly HashSet<string?> _behindShutWays = [];

    private static string Here => Rooms.CurrentRoom!.Name;

    protected override IEnumerator Lead(IScriptedScreen screen)
    {
        yield return WaitForStart();
        yield return WaitFor(Rooms.CurrentRoom!, "The curtain does not rise.");
        yield return Explore(screen);

        while (Rooms.Rooms.OfType<Room>().FirstOrDefault(room => NeedsNoDoor(room) && !_doors.ContainsKey(room.Name)) is { } room)
        {
            Rooms.GoToRoom(room);
            yield return WaitFor(room, $"The room {room.Name} does not open.");
            yield return Explore(screen);
        }

        var unseen = Rooms.Rooms.OfType<Room>().Select(static room => room.Name).Except(_doors.Keys).ToList();
        if (unseen.Count > 0) throw new ScriptFailure($"No door leads from {Here} to {string.Join(", ", unseen)}.");
        if (_doors.Values.SelectMany(static doors => doors).Except(_taken).FirstOrDefault() is { } left) throw new ScriptFailure($"No door leads from {Here} back to {left.From}.");
    }

    /// <summary>The back key leads to the main menu, and a way that opens only at the end of a tale is gone round.</summary>
    private bool NeedsNoDoor(Room room) => room.RoomType == Room.RoomTypes.MainMenu || _behindShutWays.Contains(room.Name);

    private static bool IsShut(RoomNavigator door) => door.Get<Collider2D>() is { Enabled: false };

    private IEnumerator Explore(IScriptedScreen screen)
    {
        while (true)
        {
            var isNew = !_doors.ContainsKey(Here);
            if (isNew) yield return KeepPictures(screen);

            _behindShutWays.UnionWith(Stage.Current.Scenes.GetAll<RoomNavigator>().Where(IsShut).Select(static door => door.goToRoom?.Name));
            var doors = FindDoors();
            _doors[Here] = [.. doors.Keys];
            if (ChooseDoor() is not { } door) yield break;

            _taken.Add(door);
            var origin = Rooms.CurrentRoom!;
            yield return GoThrough(doors[door], screen);
            if (Rooms.CurrentRoom!.RoomType == Room.RoomTypes.MiniGame) yield return Play(origin, screen);
        }
    }

    private IEnumerator KeepPictures(IScriptedScreen screen)
    {
        yield return Pass(Moment);
        while (Stage.Current.Scenes.Get<Zorvi1FirstTimeCameraAnimation>() is { IsPlaying: true }) yield return null;
        var sky = ManagerRunner.FindManager<EnvironmentManager>()!;
        for (var turn = 0; turn < 2; turn++)
        {
            var name = sky.isDaytime ? Here : $"{Here}-night";
            screen.KeepPicture(Path.Combine(folder, $"{name}.png"));
            screen.KeepOverview(Path.Combine(folder, $"{name}-whole.png"));
            yield return null;

            // Without waiting for the dusk.
            sky.SwapDayTime();
            sky.flatLightManager!.currentPercent = sky.flatLightManager.realPercent;
            yield return Pass(Moment);
        }
    }

    /// <summary>A small game is a dead end: its exit leads to the room that it was entered from.</summary>
    private IEnumerator Play(Room origin, IScriptedScreen screen)
    {
        yield return Pass(SecondsToGetReady);
        var buttons = Rooms.CurrentRoom!.StaticHierarchy.Find()!.GetAll<Button>();
        if (_doors.TryAdd(Here, []))
        {
            yield return Press(buttons.Find(static button => button.Get<RoomNavigator>() is null)!.Transform, TapLength);

            // What is steered moves on only while it is held.
            if (Stage.Current.Scenes.Get<ObjectDrag>() is { } steered) yield return Press(steered.Transform, SecondsOfPlay);
            else yield return Pass(SecondsOfPlay);

            screen.KeepPicture(Path.Combine(folder, $"{Here}.png"));
            yield return null;
        }

        var shut = $"The exit of {Here} does not lead back to {origin.Name}.";
        yield return Press(buttons.Find(static button => button.Get<RoomNavigator>() is not null)!.Transform, TapLength);
        yield return WaitFor(origin, shut);
    }

    private static IEnumerator GoThrough(RoomNavigator door, IScriptedScreen screen)
    {
        var (target, shut) = (door.goToRoom!, $"The door from {Here} to {door.goToRoom!.Name} does not open to a tap.");
        screen.LookAt(door.Transform.Position);
        yield return Pass(Moment);
        yield return Press(door.Transform, TapLength);
        yield return WaitFor(target, shut);
    }

    private static IEnumerator Press(Transform thing, float seconds)
    {
        var place = ThingInSight.PlaceToTouch(thing) ?? throw new ScriptFailure($"{thing.Name} in {Here} is out of sight.");
        Stage.Current.Input.Post(InputEvent.Down(Touch.Mouse, place));
        yield return Pass(seconds);
        Stage.Current.Input.Post(InputEvent.Up(Touch.Mouse, place));
    }

    private static Dictionary<Door, RoomNavigator> FindDoors() => Stage.Current.Scenes.GetAll<RoomNavigator>()
        .Where(static door => door.goToRoom != null && !IsShut(door) && door.goToRoom.Name != Here)
        .OrderBy(static door => door.Transform.Position.x)
        .GroupBy(static door => door.goToRoom!.Name)
        .SelectMany(static same => same.Select((door, number) => (new Door(Here, same.Key, number), door)))
        .ToDictionary();

    /// <summary>The first on the shortest way to a door that has not been taken yet; null when none is in reach.</summary>
    private Door? ChooseDoor()
    {
        var seen = new HashSet<string> { Here };
        var ways = new Queue<(Door First, Door Last)>(_doors[Here].Select(static door => (door, door)));
        while (ways.TryDequeue(out var way))
        {
            if (!_taken.Contains(way.Last)) return way.First;
            if (seen.Add(way.Last.To)) _doors[way.Last.To].ForEach(next => ways.Enqueue((way.First, next)));
        }

        return null;
    }

    /// <summary>The same door is another object at each visit.</summary>
    /// <param name="Number">From the left, among those that lead to the same room.</param>
    private sealed record Door(string From, string To, int Number);
}
