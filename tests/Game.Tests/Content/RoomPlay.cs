using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Game.Tests.Content;

/// <summary>A play in the real rooms, in which things are held over others for a while.</summary>
public abstract class RoomPlay(string firstRoom) : IDisposable
{
    protected const string Mouth = "/Body/Head/Mouth Socket";

    private PlayedGame? _game;

    protected int Rate { get; set; } = 30;

    /// <summary>Where the games of this play save.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory("roomfolk-play").FullName;

    private protected PlayedGame Game => _game ??= new PlayedGame(Folder, firstRoom, Rate);

    protected static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    public void Dispose()
    {
        _game?.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Restart()
    {
        var game = Game;
        var room = Rooms.CurrentRoom!.Name;
        game.Quit();
        _game = new PlayedGame(Folder, room, Rate);
    }

    protected void GoOutAndReturn()
    {
        var room = Rooms.CurrentRoom!.Name;
        Game.GoTo("street");
        Game.GoTo(room);
    }

    /// <summary>Quits the game that runs, if there is one, and starts one of the family.</summary>
    /// <param name="room">Where the play goes on.</param>
    /// <param name="now">Date and time. Without them today's gift has been taken.</param>
    /// <param name="game">Which of the family.</param>
    protected void Start(string room, string? now = null, string game = "roomfolk")
    {
        _game?.Quit();
        _game = new PlayedGame(Folder, room, Rate, game: game, now: now);
    }

    /// <summary>Ends the game without its last save.</summary>
    protected void PullThePlug()
    {
        Game.Dispose();
        _game = null;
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

    /// <param name="place">On the screen, after one more move.</param>
    protected void LetGo(string place)
    {
        Game.Play($"0 move {place}");
        LetGo();
    }

    protected void Put(string thing, string into)
    {
        Hold(thing, into);
        LetGo();
    }

    /// <summary>Lets a thing go that stands near, with its foot at a place.</summary>
    protected void PutFoot(string name, Vector2 place)
    {
        var thing = Game.Find<Draggable>(name);
        Game.LookAt(place);
        Game.Play($"0 down {Game.At(name)}\n0.2 move {Game.At(place)}\n0.6 move {Game.At(place)}");
        var finger = place + place - new Vector2(thing.Transform.Position.x, thing.GetLowestPoint);
        Game.Play($"0 move {Game.At(finger)}\n0.3 up");
        Game.Run(1);
    }

    protected void TakeThrough(string thing, string door)
    {
        Hold(thing, door + "/Way");
        GoThrough(door);
    }

    /// <summary>Takes what is held through a door, and lets it go on the other side.</summary>
    protected void GoThrough(string door)
    {
        MoveTo(door + "/Way", seconds: 2);
        Game.Play("0 up\n2.5 move 0 0 9");
    }

    /// <summary>Sets something of another room on the floor, and tells its name.</summary>
    protected string Bring(string template, float x = 0)
    {
        var thing = Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>(template)!, new Vector3(x, 1), Quaternion.Identity, Rooms.CurrentRoom!.SaveScene!);
        Game.Run(0.6f);
        return thing.Name;
    }

    protected bool IsShown(string path) => Game.Find(path).GameObject.IsActiveInHierarchy;

    protected string Holds(string socket) => Game.Find<Socket>(socket).FirstHeld()?.Name ?? "nothing";

    protected SpriteRenderer Picture(string path) => Game.Find<SpriteRenderer>(path);
}
