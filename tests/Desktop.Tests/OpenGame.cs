using Framework;
using Framework.Core;
using Framework.Core.Managers;

namespace Desktop.Tests;

/// <summary>A game that runs in the test's own process, which has room for one at a time.</summary>
internal sealed class OpenGame : IDisposable
{
    public static readonly string[] Family = ["roomfolk", "merfolk"];

    private const float Frame = 1 / 30f;

    private readonly List<string> _complaints;

    /// <param name="saves">As the program is given it with --data.</param>
    /// <param name="game">Which of the family.</param>
    /// <param name="complaints">Takes the warnings and errors of the log.</param>
    public OpenGame(string saves, string game, List<string> complaints)
    {
        _complaints = complaints;
        Log.OnWritten += Note;
        GameSetup.Apply();
        Stage.Screen.Resize(640, 360);
        Stage.Resources.Open(WorldFolder.Find());
        Stage.Scenes.StartGame(game);
        Stage.Storage = new Storage(saves, game);
    }

    public Stage Stage { get; } = new() { WaitsForLoads = true };

    public static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    /// <summary>Goes into each room that is saved, and lets its things come to rest. No gift is offered meanwhile.</summary>
    public IEnumerable<Room> Walk()
    {
        WaitForRoom();
        foreach (var room in Rooms.Rooms.OfType<Room>().Where(static room => room.SaveHierarchy.IsAssigned)) yield return GoTo(room.Name);
    }

    public Room GoTo(string room)
    {
        WaitForRoom();
        DailyGiftManager.SkipToday();
        Rooms.GoToRoom(room);
        RunUntil(() => Rooms.CurrentRoom?.Name == room && !Rooms.IsChangingRoom);
        for (var time = 0f; time < 2; time += Frame) Stage.RunFrame(Frame);
        return Rooms.CurrentRoom!;
    }

    /// <summary>As a player closes it: it saves.</summary>
    public void Dispose()
    {
        Stage.Device.Quit();
        Stage.Device.Pause();
        Stage.Dispose();
        Log.OnWritten -= Note;
    }

    private void WaitForRoom() => RunUntil(static () => Rooms is { CurrentRoom: not null, IsChangingRoom: false });

    private void RunUntil(Func<bool> condition)
    {
        for (var frame = 0; frame < 1000 && !condition(); frame++) Stage.RunFrame(Frame);
        Assert.True(condition(), $"A room did not open. {string.Join('\n', _complaints)}");
    }

    private void Note(LogEntry entry)
    {
        if (entry.Level >= LogLevel.Warning) _complaints.Add($"{entry.Level} in {Rooms?.CurrentRoom?.Name} at {Stage.Clock.Seconds:0.0} s: {entry.PlainText} {entry.Trace}");
    }
}
