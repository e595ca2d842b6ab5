using System.Collections.Concurrent;
using System.Diagnostics;

namespace Platform;

/// <summary>
/// Everything that is going on in one running game: its scenes, its clock and all that happens frame by frame. One
/// thread works on a stage; a test makes its own.
/// </summary>
public sealed partial class Stage : IDisposable
{
    [ThreadStatic]
    private static Stage? t_current;

    [ThreadStatic]
    private static int t_moves;

    private Storage? _storage;
    private Outside? _outside;
    private long _frameStart;

    public Stage()
    {
        if (t_current is not null) throw new InvalidOperationException("This thread already has a stage.");

        t_current = this;
        Scenes = new SceneList();
        Device = new Device(this);
        Calendar = new Calendar(Clock);
    }

    /// <summary>The stage that this thread works on.</summary>
    public static Stage Current => t_current ?? throw new InvalidOperationException("There is no stage on this thread.");

    public static bool Exists => t_current is not null;

    /// <summary>The warnings that need no second telling.</summary>
    internal ConcurrentDictionary<string, byte> SaidOnce { get; } = [];

    /// <summary>Grows with every moved transform: whoever saw the same number last time has missed nothing.</summary>
    public static int MoveCount => t_moves;

    public Clock Clock { get; } = new();

    public Calendar Calendar { get; }

    public SceneList Scenes { get; }

    public InputState Input { get; } = new();

    public UiInput Ui { get; } = new();

    public Device Device { get; }

    public Screen Screen { get; } = new();

    /// <summary>Where this game keeps its files. Unless somebody says otherwise, they vanish with the stage.</summary>
    public Storage Storage
    {
        get => _storage ??= Storage.Temporary();
        set
        {
            _storage = value;
            _outside?.Close();
            _outside = null;
        }
    }

    /// <summary>Goes by the <see cref="Storage"/>, and by the world that the stage has when it is first asked for.</summary>
    public Outside Outside => _outside ??= new Outside(Storage, Resources.Folder);

    public OptionsPanel Options { get; } = new();

    public Routines Routines { get; } = new();

    public TimedCalls Calls { get; } = new();

    public Tweens Tweens { get; } = new();

    public SoundMixer Sound { get; } = new();

    public LoadQueue Loads { get; } = new();

    public PhysicsWorld Physics { get; } = new();

    public Resources Resources { get; } = new();

    /// <summary>Loads end in the next frame, however long that takes: scripts and tests see the same in each run.</summary>
    public bool WaitsForLoads
    {
        get => Works.Waits;
        set => Works.Waits = value;
    }

    /// <summary>How long the present frame has taken so far, by the clock on the wall.</summary>
    internal TimeSpan TimeInFrame => Stopwatch.GetElapsedTime(_frameStart);

    internal PendingWorks Works { get; } = new();

    internal ParticleQueue Particles { get; } = new();

    internal HookQueue Hooks { get; } = new();

    internal DestructionQueue Destructions { get; } = new();

    /// <summary>Lets everything happen that belongs into one frame, in its fixed order.</summary>
    /// <param name="seconds">How long the last frame took.</param>
    /// <param name="draw">Draws the stage, when there is somebody to look at it.</param>
    public void RunFrame(float seconds, Action? draw = null)
    {
        _frameStart = Stopwatch.GetTimestamp();
        Input.Settle();
        Clock.Advance(seconds);
        Ui.Run();
        Options.Run(Input);
        Physics.Advance(Clock.Delta);
        Works.Run();
        Hooks.Start();
        Hooks.Frame();
        Tweens.Run();
        Routines.Run();
        Calls.Run();
        Hooks.LateFrame();
        Tweens.RunLate();
        Ui.Arrange();
        Particles.Run(Clock.Delta);
        Sound.Run(Clock.Delta);
        draw?.Invoke();
        Routines.RunFrameEnds();
        Destructions.Run();
    }

    /// <summary>Ends the stage: all objects are destroyed, and the thread is free for another one.</summary>
    public void Dispose()
    {
        if (t_current != this) return;

        Scenes.DestroyAll();
        Drawing.Dispose();
        _outside?.Close();
        _storage?.Close();
        t_current = null;
    }

    internal static void NoticeMove() => t_moves++;

    /// <summary>Drops what is still planned for a component that is being destroyed.</summary>
    internal void Forget(Component component)
    {
        Routines.StopAllOf(component);
        Calls.CancelAllOf(component);
    }
}
