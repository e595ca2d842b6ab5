namespace Platform;

/// <summary>
/// The two ways out of a game: into a sister game, and to a page of the server. It lets through nothing else; the program
/// around the stage does the opening.
/// </summary>
public sealed class Launcher
{
    private readonly Stage _stage;

    internal Launcher(Stage stage) => _stage = stage;

    /// <summary>Hears each link that may be opened.</summary>
    public event Action<Uri>? OnLink;

    /// <summary>Raised when a link led nowhere: no browser has shown it.</summary>
    public event Action? OnLinkFailed;

    /// <summary>Set by whoever starts the games: whether another program has this very game.</summary>
    public Func<bool> IsOpenTwice { get; set; } = static () => false;

    /// <summary>
    /// Set by whoever starts the games, in seconds of the stage's clock: no tap leads to a sister before. Whoever has tapped until this game
    /// came taps on for a moment, and the way back lies on the same spot.
    /// </summary>
    public double OpensFrom { get; set; }

    /// <summary>The game that is to take over after this frame. The picture of this frame stays on the screen until it does.</summary>
    public string? NextGame { get; private set; }

    /// <summary>Only the exact name of another installed game starts anything.</summary>
    public void OpenGame(string? name)
    {
        if (name is null || name == _stage.Device.PackageId || !_stage.Device.InstalledGames.Contains(name)) Log.Info($"There is no sister game \"{name}\" to start.");
        else if (_stage.Clock.Seconds >= OpensFrom) NextGame = name;
    }

    /// <summary>For the time between two frames.</summary>
    public string? TakeWish()
    {
        (var wish, NextGame) = (NextGame, null);
        return wish;
    }

    /// <summary>Whether it is a whole address with the scheme, host and port of the server in the settings.</summary>
    public bool IsOnServer(string address) =>
        _stage.Outside.Settings.Server is { } server && Uri.TryCreate(address, UriKind.Absolute, out var link)
        && link.UserInfo == "" && link.Scheme == server.Scheme && link.IdnHost == server.IdnHost && link.Port == server.Port;

    public void OpenLink(string address)
    {
        if (IsOnServer(address)) OnLink?.Invoke(new Uri(address));
        else Log.Warning("A link that does not lead to the server was not opened.");
    }

    /// <summary>For whoever tried to open it.</summary>
    public void TellLinkFailed() => OnLinkFailed?.Invoke();
}
