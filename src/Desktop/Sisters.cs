using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Desktop;

/// <summary>
/// Hands the screen over to a sister game, and takes it back. An open game holds a lock on a file of its name, and comes to the
/// front when it finds a second file beside it.
/// </summary>
internal sealed class Sisters(Stage stage, IDisplay display) : IDisposable
{
    private static readonly TimeSpan s_betweenLooks = TimeSpan.FromSeconds(0.2);

    private readonly Dictionary<string, Process> _started = [];
    private readonly string _own = stage.Device.PackageId;
    private FileLock? _presence;
    private GameWish? _away;
    private bool _hasMadeWay;
    private long _lastLook;

    /// <summary>The player has taken the window up again by himself.</summary>
    private bool _isTakenUp;

    /// <summary>For scripts: it starts nothing, and is not known to the others.</summary>
    public bool OnlyPrints { get; init; }

    /// <summary>The built world, if this game was given one.</summary>
    public string? World { get; init; }

    /// <summary>The sister that has started this game, if one has.</summary>
    public string? Opener { get; init; }

    private string OwnKnock => field ??= KnockOf(_own);

    /// <summary>Another program has this game's lock.</summary>
    public bool IsOpenTwice() => _presence is null && IsOpen(_own);

    /// <summary>Between two frames, and also while the game is paused.</summary>
    public void Step()
    {
        if (stage.Device.Launcher.TakeWish() is { } wish)
        {
            if (OnlyPrints) Console.WriteLine($"Start: {wish.Name}");
            else HandOver(wish);
        }

        _isTakenUp |= _hasMadeWay && !stage.Device.IsPaused;
        if (OnlyPrints || Stopwatch.GetElapsedTime(_lastLook) < s_betweenLooks) return;

        _lastLook = Stopwatch.GetTimestamp();
        try
        {
            Look();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // In a folder that cannot be written games do not find each other, and each can still be played.
        }
    }

    /// <summary>The sisters go on without this game.</summary>
    public void Dispose()
    {
        _presence?.Dispose();
        foreach (var sister in _started.Values) sister.Dispose();
    }

    private void HandOver(GameWish wish)
    {
        // The pause saves, and frees the files that the sister needs.
        stage.Device.SetFocus(false);
        stage.Device.Pause();
        display.KeepPlace();
        try
        {
            if (IsOpen(wish.Name)) File.WriteAllBytes(KnockOf(wish.Name), []);
            else Start(wish.Name);
            (_away, _hasMadeWay, _isTakenUp) = (wish, false, false);
        }
        catch (Exception error) when (error is Win32Exception or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{wish.Name} cannot be started: {error.Message}");
            wish.WhenFailed?.Invoke();
            ComeBack();
        }
    }

    private void Look()
    {
        if (_away is { } wish && !IsOpen(wish.Name))
        {
            if (wish.Name == Opener && !_started.ContainsKey(Opener) && _hasMadeWay && !_isTakenUp)
            {
                // The player began with her, and ends with her.
                stage.Device.Quit();
                return;
            }

            if (_started.TryGetValue(wish.Name, out var ended) && ended.ExitCode != 0) wish.WhenFailed?.Invoke();
            ComeBack();
        }

        // Until then the last picture of this game stays, and not an empty desktop.
        if (_away is { } sister && !_hasMadeWay && HasOpened(sister.Name))
        {
            display.StepBack();
            _hasMadeWay = true;
        }

        _presence ??= FileLock.TryTake(PresenceOf(_own));
        if (!File.Exists(OwnKnock)) return;

        // An old window that an update has overtaken closes instead. The sister finds the file, and does not take this game for open.
        ComeBack();
        if (!stage.Device.IsQuitting) File.Delete(OwnKnock);
    }

    /// <summary>One that was started a moment ago has no lock yet.</summary>
    private bool IsOpen(string game)
    {
        if (_started.TryGetValue(game, out var sister) && !sister.HasExited) return true;

        return IsPresent(game);
    }

    private bool IsPresent(string game)
    {
        using var free = FileLock.TryTake(PresenceOf(game));
        return free is null;
    }

    /// <summary>Her window lies over this one.</summary>
    private bool HasOpened(string game) => IsPresent(game) && !File.Exists(KnockOf(game));

    private void Start(string game)
    {
        var program = Environment.ProcessPath ?? throw new FileNotFoundException("This program does not know where it lies.");
        List<string> words = ["--game", game, "--data", stage.Storage.Root, "--opener", _own];
        if (World is not null) words.AddRange(["--world", World]);
        if (stage.Calendar.IsSet) words.AddRange(["--now", stage.Calendar.Now.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)]);
        if (Path.GetFileNameWithoutExtension(program) == "dotnet") words.Insert(0, typeof(Sisters).Assembly.Location);

        if (_started.Remove(game, out var ended)) ended.Dispose();
        _started[game] = Process.Start(program, words);
    }

    private void ComeBack()
    {
        _away = null;
        display.ComeForward();
        stage.Device.Resume();
        stage.Device.SetFocus(true);
    }

    private string PresenceOf(string game) => Storage.CachePath(stage.Storage.FamilyFolder, game + ".open");

    private string KnockOf(string game) => Storage.CachePath(stage.Storage.FamilyFolder, game + ".knock");
}
