using Framework.Core.Managers;
using SkiaSharp;

namespace Desktop;

/// <summary>Runs the stage frame by frame until the player has had enough, or goes over to a sister game.</summary>
internal sealed class GameLoop(Stage stage, IDisplay display, TouchScript? script) : IScriptedScreen
{
    private const float GlanceTime = 0.5f;

    private readonly FramePace _pace = new();
    private readonly List<string> _pictures = [];
    private readonly List<string> _overviews = [];
    private bool _hasDrawn;

    /// <summary>Raised after each frame that somebody could see.</summary>
    public event Action? OnShown;

    /// <summary>Frames follow each other at once, for a run that nobody watches.</summary>
    public bool Hurries { get; init; }

    /// <summary>Has its turn before the script's clock starts.</summary>
    public Guide? Guide { get; init; }

    /// <summary>Nothing comes of the wish for a sister game.</summary>
    public bool StaysInGame { get; init; }

    public NewestStart? Newest { get; init; }

    public Browser? Browser { get; init; }

    /// <summary>While it presses, no frame rests.</summary>
    public GameStart? Start { get; init; }

    /// <summary>Today's gift is to count as taken, as soon as the game has its first room.</summary>
    public bool SkipsGift { get; set; }

    /// <returns>The sister game that is to take over, if one is. Called again, it goes on.</returns>
    public string? Run()
    {
        _pace.Forget();
        while (!stage.Device.IsQuitting)
        {
            display.ReadEvents(stage);
            Newest?.Step();
            Browser?.Step();
            if (!stage.Device.IsPaused && stage.Device.Launcher.TakeWish() is { } next)
            {
                if (script is not null) Console.WriteLine($"Start: {next}");
                if (!StaysInGame) return stage.Device.IsQuitting ? null : next;
            }

            var rate = script?.Rate ?? Math.Clamp(stage.Device.TargetFrameRate, 1, display.MostFrames);
            PlayScript(1.0 / rate);
            if (stage.Device.IsPaused)
            {
                // A script's clock goes on while the game rests.
                if (script is null) display.WaitForEvents();
                else if (!Hurries) _pace.Wait(rate);
                _pace.Forget();
                continue;
            }

            // A script's frames all count the same, so that a second run shows the same pictures.
            stage.RunFrame(script is null ? _pace.LastFrame(rate) : 1f / rate, Draw);
            // Between two frames, for the window system may have the game save and end in the middle of it.
            if (_hasDrawn) Show();
            if (SkipsGift) SkipGift();
            if (!Hurries && Start is not { Presses: true }) _pace.Wait(rate);
        }

        return null;
    }

    void IScriptedScreen.KeepPicture(string path) => _pictures.Add(path);

    void IScriptedScreen.KeepOverview(string path) => _overviews.Add(path);

    void IScriptedScreen.Resize(int width, int height) => display.Resize(stage, width, height);

    void IScriptedScreen.LookAt(Vector2 place) =>
        ManagerRunner.FindManager<RoomManager>()?.TweenCamera(place.x, place.y, duration: GlanceTime);

    private void PlayScript(double frame)
    {
        if (!stage.Device.IsPaused && Guide?.Step(this) == true) return;
        if (script is null) return;

        script.Play(script.Time, stage, this);
        script.Time += frame;
        // Without a window there is nobody who could end the game.
        if (script.IsOver && Hurries) stage.Device.Quit();
    }

    private void SkipGift()
    {
        if (ManagerRunner.FindManager<RoomManager>()?.CurrentRoom is null) return;

        DailyGiftManager.SkipToday();
        SkipsGift = false;
    }

    private void Draw()
    {
        _hasDrawn = display.DrawFrame(stage);
        if (!_hasDrawn) return;

        foreach (var path in _pictures) Keep(path, TakePng());
        _pictures.Clear();
    }

    private void Show()
    {
        display.ShowFrame();
        foreach (var path in _overviews) Keep(path, Overview.TakePng());
        _overviews.Clear();

        OnShown?.Invoke();
    }

    private byte[] TakePng()
    {
        using var image = display.TakePicture();
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    private static void Keep(string path, byte[] png)
    {
        try
        {
            path = Path.GetFullPath(path);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(path, png);
            Console.WriteLine($"Picture: {path}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new ScriptFailure($"The picture {path} could not be written. {error.Message}");
        }
    }
}
