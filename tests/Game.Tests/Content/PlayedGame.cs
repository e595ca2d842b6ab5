using System.Diagnostics;
using Desktop;
using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Custom;
using SkiaSharp;

namespace Game.Tests.Content;

/// <summary>
/// The real game with its real rooms, played by touch scripts. Another one on the same folder is the next start of the game.
/// </summary>
internal sealed class PlayedGame : IDisposable, IScriptedScreen
{
    // In seconds of play.
    private const int Patience = 20;

    // By the clock on the wall.
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(60);

    /// <param name="folder">Takes the saves.</param>
    /// <param name="room">Where the play begins; null for before the very first frame.</param>
    /// <param name="rate">Frames a second.</param>
    /// <param name="seed">Chance goes the same way in each run of a test.</param>
    /// <param name="game">Which of the family.</param>
    /// <param name="now">Date and time, for plays about the daily gifts. Without them today's gift has been taken.</param>
    public PlayedGame(string folder, string? room, int rate = 30, long seed = 1, string game = "roomfolk", string? now = null)
    {
        Frame = 1f / rate;
        Dice.Shared = new Dice(seed);
        Stage = new Stage { WaitsForLoads = true, Storage = new Storage(folder, game) };
        if (now is not null) Stage.Calendar.Now = Calendar.Parse(now);
        Stage.Screen.Resize(1280, 720);
        GameSetup.Apply();
        Stage.Resources.Open(WorldFolder.Find());
        if (game != "roomfolk" && room is not null) LendTown(room);
        Stage.Scenes.StartGame(game);
        if (room is null) return;

        WaitForRoom();
        if (now is null) DailyGiftManager.SkipToday();
        GoTo(room);
    }

    /// <summary>A frame of a script or a wait is over.</summary>
    public event Action? Ran;

    public Stage Stage { get; }

    /// <summary>In seconds.</summary>
    public float Frame { get; }

    private static RoomManager? Rooms => ManagerRunner.FindManager<RoomManager>();

    public void WaitForRoom() => RunUntil(() => Rooms is { CurrentRoom: not null, IsChangingRoom: false });

    public void GoTo(string room)
    {
        Rooms!.GoToRoom(room);
        RunUntil(() => Rooms.CurrentRoom?.Name == room && !Rooms.IsChangingRoom);
        Run(1); // the curtain rises, and things come to rest
        RunUntil(() => Stage.Scenes.Get<Zorvi1FirstTimeCameraAnimation>() is not { IsPlaying: true });
    }

    /// <summary>The thing at a path whose first name may be anywhere in the room, whatever it stands on. Of several, the least nested.</summary>
    public Transform Find(string path)
    {
        var names = path.Split('/', 2);
        var level = (Rooms!.CurrentRoom!.SaveScene?.Roots ?? []).Concat(Rooms.CurrentRoom.StaticHierarchy.Find()?.Roots ?? []).ToList();
        for (; level.Count > 0; level = [.. level.SelectMany(static thing => Enumerable.Range(0, thing.ChildCount).Select(thing.GetChild))])
        {
            if (level.Find(thing => thing.Name == names[0]) is { } first) return names.Length == 1 ? first : first.Find(names[1]) ?? throw new KeyNotFoundException(path);
        }

        throw new KeyNotFoundException(path);
    }

    public T Find<T>(string path) where T : class => Find(path).Get<T>() ?? throw new KeyNotFoundException($"{path}: {typeof(T).Name}");

    public void LookAt(string path) => Rooms!.MoveCamera(Find(path).Position.x);

    /// <summary>Upstairs, too.</summary>
    public void LookAt(Vector2 place) => Rooms!.MoveCamera(place.x, place.y);

    /// <summary>Looks at a thing, and tells where a finger gets it; nowhere if something lies before it all over.</summary>
    public Vector2? FindPoint(Component thing)
    {
        if (thing is not IBlocker blocker || blocker.GetCollider() is not { } area) return null;

        var bounds = area.WorldBounds;
        LookAt(new Vector2(bounds.center.x, bounds.center.y));
        foreach (var (x, y) in (ReadOnlySpan<(float, float)>)[(0.5f, 0.5f), (0.5f, 0.8f), (0.5f, 0.2f), (0.2f, 0.5f), (0.8f, 0.5f), (0.2f, 0.2f), (0.8f, 0.8f), (0.2f, 0.8f), (0.8f, 0.2f)])
        {
            var place = new Vector2(Maths.Lerp(bounds.Min.x, bounds.Max.x, x), Maths.Lerp(bounds.Min.y, bounds.Max.y, y));
            if (Gets(thing, place)) return place;
        }

        return null;
    }

    /// <summary>Whether the place is in view, and a finger that comes down there gets the thing.</summary>
    public static bool Gets(Component thing, Vector2 place) =>
        Camera.Main!.WorldRect.Contains(place) && Stage.Current.Ui.Find(Camera.Main.WorldToScreen(place)) is null
        && ReferenceEquals(ManagerRunner.FindManager<InputManager>()!.GetObjectAtPosition(place), thing);

    /// <summary>Whatever was opened is closed, and who went elsewhere comes back.</summary>
    public void ReturnTo(string room)
    {
        if (Overlays.Last is not null) Overlays.CloseLast();
        Run(0.2f);
        if (Rooms!.IsChangingRoom) Run(3);
        if (Rooms.CurrentRoom?.Name != room) GoTo(room);
    }

    /// <summary>A short touch right on the middle of what can be touched there, or off it.</summary>
    public void Tap(string path, float right = 0, float up = 0) => Play($"0 down {At(path, right, up)}\n0.1 up\n0.5 move 0 0 9");

    public void Drag(string path, float right, float up) => Play($"0 down {At(path)}\n0.5 move {At(path, right, up)}\n0.7 up\n1.5 move 0 0 9");

    /// <summary>Looks between the two, carries a thing to a place or off it, lets go, and waits.</summary>
    public void Carry(string thing, string to, float right = 0, float up = 0, float wait = 0.8f)
    {
        Rooms!.MoveCamera((Find(thing).Position.x + Find(to).Position.x + right) / 2);
        Play(FormattableString.Invariant($"0 down {At(thing)}\n0.5 move {At(to, right, up)}\n0.7 up\n{0.7f + wait} move 0 0 9"));
    }

    public void Play(string script)
    {
        var touches = TouchScript.Parse(script);
        if (touches.Seed is { } seed) Dice.Shared = new Dice(seed);
        for (var time = 0.0; !touches.IsOver; time += Frame)
        {
            touches.Play(time, Stage, this);
            Stage.RunFrame(Frame);
            Ran?.Invoke();
        }
    }

    public void Run(float seconds)
    {
        for (; seconds > 0; seconds -= Frame)
        {
            Stage.RunFrame(Frame);
            Ran?.Invoke();
        }
    }

    public void Quit()
    {
        Stage.Device.Quit();
        Stage.Device.Pause();
        Dispose();
    }

    public void Dispose() => Stage.Dispose();

    /// <summary>Keeps what is in view in <c>out/plays</c>, for people to look at.</summary>
    public void KeepPicture(string path)
    {
        using var picture = TakePicture();
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        Keep(path, png.ToArray());
    }

    public void KeepOverview(string path) => Keep(path, Overview.TakePng());

    /// <summary>What is in view, for a test to look at.</summary>
    public SKBitmap TakePicture()
    {
        var picture = new SKBitmap(Stage.Screen.Width, Stage.Screen.Height);
        using var canvas = new SKCanvas(picture);
        StageRenderer.Draw(canvas, picture.Width, picture.Height);
        return picture;
    }

    void IScriptedScreen.Resize(int width, int height) => Stage.Screen.Resize(width, height);

    void IScriptedScreen.LookAt(Vector2 place) => LookAt(place);

    /// <summary>A place on the screen as scripts write it.</summary>
    public string At(string path, float right = 0, float up = 0)
    {
        var thing = Find(path);
        var area = thing.Get<IBlocker>()?.GetCollider();
        Vector2 place = area is null ? thing.Position : area.WorldBounds.center;
        return At(place + new Vector2(right, up));
    }

    public string At(Vector2 place)
    {
        Vector2 pixel = Camera.Main!.WorldToScreen(place);
        return FormattableString.Invariant($"{pixel.x:0} {Stage.Screen.Height - pixel.y:0}");
    }

    private static void Keep(string name, byte[] png)
    {
        var path = Path.GetFullPath(name, Path.Combine(WorldFolder.Find(), "..", "plays"));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, png);
    }

    /// <summary>No shipped room is in both games. A play that starts the sister in one of the town's has her list them all, and leaves people their legs.</summary>
    private void LendTown(string room)
    {
        var (town, sister) = (Stage.Resources.Get<RoomManager>("rooms")!.Rooms, Stage.Resources.Get<RoomManager>("sister-rooms")!);
        if (town.All(one => one!.Name != room)) return;

        sister.Rooms = [.. town, .. sister.Rooms];
        Stage.Resources.Get<OrlanneManager>("tails")!.enableFishTails = false;
    }

    /// <summary>For what other threads bring, which takes real time.</summary>
    public void Await(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Sleep(1))
        {
            Assert.True(clock.Elapsed < s_patience, "It did not happen.");
            Stage.RunFrame(Frame);
        }
    }

    private void RunUntil(Func<bool> condition)
    {
        for (var i = 0; i < Patience / Frame && !condition(); i++) Stage.RunFrame(Frame);
        Assert.True(condition());
    }
}
