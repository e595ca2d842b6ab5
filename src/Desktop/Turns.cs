using Framework.Core.Managers;

namespace Desktop;

/// <summary>
/// The games of the family take turns in one window. What stays from one to the next is here: the window, the way to the loudspeakers,
/// the calendar. All else belongs to the stage of one game, and goes with it.
/// </summary>
internal sealed class Turns : IDisposable
{
    private readonly Options _options;
    private readonly TouchScript? _script;
    private readonly Ending _ending;

    /// <summary>Of the player's <see cref="Storage"/>; without one nothing is kept.</summary>
    private readonly string? _root;

    /// <summary>For scripts, unless the settings allow them more: they stay in one game and open no links, and other programs do not know them.</summary>
    private readonly bool _onlyPrints;

    private readonly StartProfile? _profile;
    private readonly NewestStart? _newest;

    private Stage? _stage;
    private GameStart? _start;
    private IDisplay? _display;
    private SoundDevice? _sound;
    private (int Width, int Height) _size;
    private DateTime? _now;
    private DateTime? _lastWish;
    private int _visits;

    public Turns(Options options, TouchScript? script, Ending ending)
    {
        (_options, _script, _ending) = (options, script, ending);
        (_size, _now) = (script?.Window ?? (1280, 720), options.Now);

        // A script or a designer finds the rooms untouched each time, and leaves the player's own alone.
        _root = options.Data ?? (script is null && options.Room is null ? Storage.UserRoot : null);
        _onlyPrints = script is not null && (_root is null || !Settings.Read(Path.Combine(_root, Settings.FileName)).ScriptsOpen);
        if (_root is null) return;

        _profile = new StartProfile(_root);
        if (!_onlyPrints) _newest = new NewestStart(_root, ending);
    }

    /// <summary>Gives a game its stage, and all that it needs to run. The window still shows its last picture.</summary>
    public void Begin(string game)
    {
        var stage = _stage = new Stage();
        _sound?.Follow(stage);

        // What the game before has left behind makes room.
        if (_lastWish is not null) GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        _start = new GameStart(stage) { AlwaysWaits = _script is not null, TellsTimes = _options.Timings, Wish = _lastWish, Profile = _profile };
        _start.Mark("runtime");
        if (_now is { } now) stage.Calendar.Now = now;
        stage.Resources.TidiesHeap = true;
        stage.Options.IsAllowed = _options.IsForDevelopers;
        stage.Screen.Resize(_size.Width, _size.Height);

        // The world's lists are read while the window opens.
        var world = Task.Run(() => stage.Resources.Open(_options.World ?? WorldFolder.Find()));
        _display ??= _options.Headless ? new MemoryDisplay() : new Window(_size, _script is null ? new WindowMemory(_root) : null, _options.InsistsOnCard, _ending);
        _start.Mark("window");
        world.GetAwaiter().GetResult();
        _start.Mark("world");

        stage.Scenes.StartGame(game);
        if (_root is not null) stage.Storage = new Storage(_root, game);
        _display.Follow(stage);
        if (!_options.Headless) _sound ??= SoundDevice.Open(stage, stage.Scenes.Game!.Title);
        _newest?.Follow(game);
        _ending.Follow(stage);
    }

    /// <summary>Lets it be played until somebody wants to go elsewhere, and saves.</summary>
    /// <returns>The game whose turn is next; null when the player has had enough.</returns>
    public string? Play()
    {
        var (stage, start) = (_stage!, _start!);
        using var browser = new Browser(stage.Device.Launcher);
        stage.Device.Launcher.OnLink += _onlyPrints ? Browser.Print : browser.Open;
        stage.Device.Launcher.IsOpenTwice = () => _newest is { IsOpenTwice: true };
        var loop = new GameLoop(stage, _display!, _script)
        {
            Hurries = _options.Headless,
            StaysInGame = _onlyPrints,
            Guide = FindGuide(),
            Start = start,
            Newest = _newest,
            Browser = browser,

            // Scripts and designers are about other matters, unless they have chosen a day.
            SkipsGift = (_script is not null || _options.Room is not null) && _options is { Now: null, Child: null },
        };
        loop.OnShown += start.NoticeFrame;
        string? next;
        do
        {
            next = loop.Run();
            _lastWish = DateTime.Now;

            // The last chance to save.
            stage.Device.Pause();
        }
        while (next is not null && Stays(stage));

        if (next is not null) End(stage);
        return next;
    }

    public void Dispose()
    {
        _sound?.Dispose();
        _display?.Dispose();
        _stage?.Dispose();
        _newest?.Dispose();
        _profile?.Dispose();
    }

    /// <summary>What the disk refuses would go with the game. So it is played on, and the next wish tries again.</summary>
    private bool Stays(Stage stage)
    {
        if (_root is null || ManagerRunner.FindManager<RoomManager>()?.KeepPlayer() != true) return false;

        stage.Device.Resume();
        return true;
    }

    private void End(Stage stage)
    {
        _size = (stage.Screen.Width, stage.Screen.Height);
        _now = stage.Calendar.IsSet ? stage.Calendar.Now : null;
        _ending.Follow(null);
        stage.Dispose();
        (_stage, _start) = (null, null);
    }

    private Guide? FindGuide()
    {
        if (_options.Child is { } seed)
        {
            var child = new WildChild(seed + _visits++) { GoesOver = !_onlyPrints };
            child.OnDeed += Console.WriteLine;
            return child;
        }

        // These lead the way at the start alone.
        if (_lastWish is not null) return null;

        return _options.Tour is { } folder ? new Tour(folder) : _options.Room is { } room ? new Shortcut(room) : null;
    }
}
