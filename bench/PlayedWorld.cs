using Desktop;
using Framework;
using Framework.Core;
using Framework.Core.Managers;

namespace Bench;

/// <summary>The real game in its real rooms, drawn into memory. Its saves vanish with it.</summary>
internal sealed class PlayedWorld : IDisposable
{
    private const float Frame = 1 / 30f;
    private const int MostFrames = 2000;

    public static readonly string[] Games = ["roomfolk", "merfolk"];

    private readonly string _saves = Directory.CreateTempSubdirectory("roomfolk-bench-").FullName;
    private readonly Stage _stage = new();
    private readonly MemoryFrame _frame = new(1280, 720);

    public PlayedWorld(string game = "roomfolk", string settings = "{}")
    {
        File.WriteAllText(Path.Combine(_saves, Settings.FileName), settings);
        GameSetup.Apply();
        _stage.WaitsForLoads = true;
        _stage.Resources.TidiesHeap = true;
        _stage.Screen.Resize(_frame.Pixels.Width, _frame.Pixels.Height);
        _stage.Resources.Open(WorldFolder.Find());
        _stage.Scenes.StartGame(game);
        _stage.Storage = new Storage(_saves, _stage.Scenes.Game!.Name);
        RunUntil(static () => ManagerRunner.FindManagerRunner() is not null);
        Manager = ManagerRunner.FindManager<RoomManager>()!;
        RunUntil(() => Manager is { CurrentRoom: not null, IsChangingRoom: false });
        DailyGiftManager.SkipToday();
    }

    public RoomManager Manager { get; }

    public IEnumerable<Room> Rooms => Manager.Rooms.OfType<Room>();

    /// <summary>Those in which people and things are carried about.</summary>
    public IEnumerable<Room> RoomsToLiveIn => Rooms.Where(static room => room.RoomType is Room.RoomTypes.Default or Room.RoomTypes.Entrance);

    /// <summary>Goes there at once and waits until the curtain has risen. Only then is a frame painted.</summary>
    public void GoTo(Room room)
    {
        Manager.GoToRoom(room);
        RunUntil(() => Manager.CurrentRoom == room && !Manager.IsChangingRoom);
        for (var i = 0; i < 30; i++) RunUnpainted();
        RunFrame();
    }

    public void RunUnpainted() => _stage.RunFrame(Frame);

    /// <summary>One frame with its picture.</summary>
    public void RunFrame() => _stage.RunFrame(Frame, Draw);

    /// <summary>The same with all of the picture painted, as when the view slides.</summary>
    public void RunWholeFrame()
    {
        _frame.Forget();
        RunFrame();
    }

    public void Dispose()
    {
        _stage.Dispose();
        _frame.Dispose();
        Directory.Delete(_saves, recursive: true);
    }

    private void Draw() => StageRenderer.Draw(_frame);

    private void RunUntil(Func<bool> condition)
    {
        for (var i = 0; !condition(); i++)
        {
            if (i == MostFrames) throw new TimeoutException("A room did not open.");
            RunUnpainted();
        }
    }
}
