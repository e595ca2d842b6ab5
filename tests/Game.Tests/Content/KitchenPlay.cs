using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>A play in the real kitchen, in which things are held over others for a while.</summary>
public abstract class KitchenPlay : IDisposable
{
    protected const string Mouth = "/Body/Head/Mouth Socket";

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-kitchen").FullName;
    private PlayedGame? _game;

    protected int Rate { get; set; } = 30;

    private protected PlayedGame Game => _game ??= new PlayedGame(_folder, "kitchen", Rate);

    protected static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Restart()
    {
        Game.Quit();
        _game = new PlayedGame(_folder, "kitchen", Rate);
    }

    protected void Press(string path)
    {
        Game.LookAt(path);
        Game.Tap(path);
    }

    /// <summary>Picks a thing up and brings it to a place, however far; the finger stays down.</summary>
    protected void Hold(string thing, string over, float seconds = 0, float up = 0)
    {
        Game.LookAt(thing);
        Game.Play($"0 down {Game.At(thing, up: up)}\n0.1 move {Game.At(thing, up: up + 0.3f)}");
        MoveTo(over, seconds);
    }

    protected void MoveTo(string place, float seconds = 0)
    {
        Game.LookAt(place);
        Game.Play($"0 move {Game.At(place)}");
        Game.Run(0.1f + seconds);
    }

    protected void LetGo()
    {
        Game.Play("0 up");
        Game.Run(0.4f);
    }

    protected void Put(string thing, string into)
    {
        Hold(thing, into);
        LetGo();
    }

    protected FoodItem Food(string path) => Game.Find<FoodItem>(path);

    protected LiquidItem Drink(string path) => Game.Find<LiquidItem>(path);

    protected string Holds(string socket) => Game.Find<Socket>(socket).FirstHeld()?.Name ?? "nothing";

    protected SpriteRenderer Picture(string path) => Game.Find<SpriteRenderer>(path);

    /// <summary>The warnings and errors of a stretch of play.</summary>
    protected static List<string> Complaints(Action play)
    {
        List<string> lines = [];
        void Note(LogEntry entry)
        {
            if (entry.Level >= LogLevel.Warning) lines.Add(entry.Text);
        }

        Log.OnWritten += Note;
        try
        {
            play();
        }
        finally
        {
            Log.OnWritten -= Note;
        }

        return lines;
    }
}
