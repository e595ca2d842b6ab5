using System.Reflection;

namespace Platform;

/// <summary>
/// What the game knows of the machine it runs on, and what the machine tells the game: the player went away, came back or
/// wants to stop. All saving hangs on the pause.
/// </summary>
public sealed class Device
{
    /// <summary>The most that <see cref="Tilt"/> tells on a desktop.</summary>
    public const float FullTilt = 0.4f;

    private readonly Stage _stage;

    internal Device(Stage stage) => (_stage, Launcher) = (stage, new Launcher(stage));

    /// <summary>Of the program.</summary>
    public static string Version => VersionOf(Assembly.GetEntryAssembly());

    public static string LayerVersion => VersionOf(typeof(Device).Assembly);

    /// <summary>The kind of system, and nothing that would tell one machine from another.</summary>
    public static string SystemName => Environment.OSVersion.Platform.ToString();

    /// <summary>Phones number the editions of their system; a desktop has none.</summary>
    public static int SdkLevel => 0;

    /// <summary>Random, made once, and the same for all games of the folder. It does not belong into the log.</summary>
    public string Id => field ??= DeviceId.ReadOrMake(_stage.Storage.FamilyFolder);

    /// <summary>Who has put the game here; empty when nobody says.</summary>
    public string Installer => _stage.Outside.Settings.Installer ?? "";

    public string InstallMode => Installer.Length > 0 ? "Store" : "Unknown";

    /// <summary>How many frames a second the game would like.</summary>
    public int TargetFrameRate { get; set; } = 30;

    /// <summary>Keeps the screen from going dark while the game is open.</summary>
    public bool StaysAwake { get; set; } = true;

    /// <summary>How much memory the machine has for the game. Tests set it to play a smaller one.</summary>
    public long MemoryMegabytes { get; set; } = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>No frames run until the player is back.</summary>
    public bool IsPaused { get; private set; }

    public bool HasFocus { get; private set; } = true;

    /// <summary>How it leans to the right, in g. A desktop does not lean: there it is the pointer's place across the window.</summary>
    public float Tilt => _stage.Input.HasSeenPointer ? Maths.Lerp(-FullTilt, FullTilt, _stage.Input.PointerPosition.x / _stage.Screen.Width) : 0;

    /// <summary>The game ends after this frame.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>The package id of the game that runs, which is its name.</summary>
    public string PackageId => _stage.Scenes.Game?.Name ?? "";

    /// <summary>The package ids of all games of this program, but for sisters that the settings deny.</summary>
    public IEnumerable<string> InstalledGames =>
        _stage.Resources.Games.Select(static game => game.Name).Where(name => name == PackageId || _stage.Outside.Settings.NotInstalled?.Contains(name) != true);

    public Launcher Launcher { get; }

    /// <summary>The window was minimised or closed, or a sister game takes over. Everything worth keeping is saved now.</summary>
    public void Pause()
    {
        if (IsPaused) return;

        IsPaused = true;
        _stage.Input.CancelAll();
        Tell(HookFlags.Paused, static component => component.WhenPaused(true));
        _stage.Storage.Preferences.Flush();
    }

    /// <summary>The player is back. Without a pause before it there is nothing to resume.</summary>
    public void Resume()
    {
        if (!IsPaused || IsQuitting) return;

        IsPaused = false;
        Tell(HookFlags.Paused, static component => component.WhenPaused(false));
    }

    /// <summary>Another window came to the front, or this one did. The game goes on.</summary>
    public void SetFocus(bool focused)
    {
        if (HasFocus == focused) return;

        HasFocus = focused;
        if (!focused) _stage.Input.CancelAll();
        Tell(HookFlags.Focused, focused ? static component => component.WhenFocused(true) : static component => component.WhenFocused(false));
    }

    /// <summary>Ends the game once this frame is over; the pause comes before that.</summary>
    public void Quit() => IsQuitting = true;

    private static string VersionOf(Assembly? code) => code?.GetName().Version?.ToString(3) ?? "";

    private void Tell(HookFlags hook, Action<Component> call)
    {
        var listeners = _stage.Scenes.GetAll<Component>().Where(component => (component.Hooks & hook) != 0);
        foreach (var component in listeners.OrderBy(component => component.RunOrder))
        {
            // One before it may have switched it off.
            if (component.IsRaised) Guarded.Call(component, call);
        }
    }
}
