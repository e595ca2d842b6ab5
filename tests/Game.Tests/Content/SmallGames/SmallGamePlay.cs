using Framework.Core.Managers;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>A play in the real room of a small game, with fingers that are moved frame by frame.</summary>
public abstract class SmallGamePlay : IDisposable
{
    protected string Folder { get; } = Directory.CreateTempSubdirectory("roomfolk-games").FullName;

    /// <summary>The score and the best one, as each game has reported them.</summary>
    protected List<(int Score, int Best)> Ends { get; } = [];

    private protected PlayedGame Game { get; private set; } = null!;

    protected static RoomManager Rooms => ManagerRunner.FindManager<RoomManager>()!;

    protected static int Running => ManagerRunner.FindManagerRunner()!.RunningMiniGames;

    protected int Points => int.Parse(Game.Find<TextLabel>("Screen/Points/Digits").Text);

    /// <summary>Not while it folds away over the game that has begun.</summary>
    protected bool ShowsPanel => Game.Find("Screen/Panel") is { GameObject.IsActiveInHierarchy: true } panel && panel.Get<Animator>()?.Enabled != false;

    protected int ShownBest => int.Parse(Best.Get<TextLabel>()?.Text ?? Best.Get<TextMesh>()!.Text);

    private Transform Best => Game.Find("Screen/Panel/Card/Again/Best");

    public void Dispose()
    {
        Game?.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>A game that still runs is killed.</summary>
    protected void Open(string room, int rate = 30, long seed = 1)
    {
        Game?.Dispose();
        Game = new PlayedGame(Folder, room, rate, seed);
        Game.Stage.Scenes.Get<MiniGameBase>()?.OnGameStop += (score, best) => Ends.Add((score, best));
    }

    /// <summary>Waits for the panel, and presses its button.</summary>
    protected void Start(int finger = 0)
    {
        var card = Game.Find("Screen/Panel/Card");
        Game.Run(0.1f);
        Assert.True(RunUntil(() => card.GameObject.IsActiveInHierarchy && card.LocalScale.x >= 1, 3));
        Press(card.Find("Play")!.Position, finger);
        Assert.False(ShowsPanel);
    }

    /// <summary>Takes two frames.</summary>
    protected void Press(Vector2 place, int finger = 0)
    {
        Down(place, finger);
        Step();
        Up(place, finger);
        Step();
    }

    protected void Down(Vector2 place, int finger = 0) => Game.Stage.Input.Post(InputEvent.Down(finger, Camera.Main!.WorldToScreen(place)));

    protected void Move(Vector2 place, int finger = 0) => Game.Stage.Input.Post(InputEvent.Move(finger, Camera.Main!.WorldToScreen(place)));

    protected void Up(Vector2 place, int finger = 0) => Game.Stage.Input.Post(InputEvent.Up(finger, Camera.Main!.WorldToScreen(place)));

    protected void Step() => Game.Stage.RunFrame(Game.Frame);

    protected bool RunUntil(Func<bool> isReached, float seconds)
    {
        for (; seconds > 0 && !isReached(); seconds -= Game.Frame) Step();
        return isReached();
    }
}
