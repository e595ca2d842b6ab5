using System.Runtime.InteropServices;
using FastSerializer;
using Framework;

namespace Desktop;

internal static partial class Program
{
    // Loading a room recurses through thousands of things that are wired to each other.
    private const int StackSize = 256 * 1024 * 1024;

    private const string UsualGame = "roomfolk";
    private const int OfCaller = -1;

    private const int Done = 0;
    private const int Failed = 1;
    private const int Misused = 2;

    // What goes wrong before this has an explanation for the player; what goes wrong after it is ours to mend.
    private static bool s_isPlaying;

    private static int Main(string[] words)
    {
        Heap.KeepTidy();
        // It opens none of its own there, and so prints to the one that it is called from.
        if (OperatingSystem.IsWindows()) AttachConsole(OfCaller);
        var result = Failed;
        if (OperatingSystem.IsMacOS())
        {
            // Windows belong to the first thread there.
            result = Run(words);
        }
        else
        {
            var thread = new Thread(() => result = Run(words), StackSize) { Name = "Game" };
            thread.Start();
            thread.Join();
        }

        return result;
    }

    private static int Run(string[] words)
    {
        try
        {
            var options = Options.Parse(words);
            if (options.WantsHelp) Console.WriteLine($"{Options.Help}{Environment.NewLine}{TouchScript.Grammar}");
            else if (options.Inspected is { } file) Inspect(file);
            else if (options.WantsSavedTypes) PrintSavedTypes();
            else Play(options);
            return Done;
        }
        catch (ScriptFailure failure)
        {
            Console.Error.WriteLine(failure.Message);
            return Failed;
        }
        catch (FormatException error) when (!s_isPlaying)
        {
            Console.Error.WriteLine(error.Message);
            return Misused;
        }
        catch (Exception error) when (!s_isPlaying && error is (DisplayException or IOException or UnauthorizedAccessException or ArgumentException))
        {
            Console.Error.WriteLine($"Roomfolk cannot start: {error.Message}");
            return Failed;
        }
    }

    private static void Inspect(string file)
    {
        using var stage = new Stage();
        GameSetup.Apply();
        new SavedFilePrinter(Console.Out).Print(file);
    }

    private static void PrintSavedTypes()
    {
        foreach (var line in SavedFieldTable.Lines()) Console.WriteLine(line);
    }

    private static void Play(Options options)
    {
        var script = ScriptFor(options) is { } text ? TouchScript.Parse(text) : null;
        if (options.Headless && script is null) throw new FormatException("--headless needs a --script, a --tour or a --child: without a window nobody could play.");

        // A script or a designer finds the rooms untouched each time, and leaves the player's own alone.
        var root = options.Data ?? (script is null && options.Room is null ? Storage.UserRoot : null);
        using var profile = root is null ? null : new StartProfile(root);

        Log.ConsoleLevel = options.Verbose ? LogLevel.Info : LogLevel.Warning;
        Culture.Fix();
        if (script?.Seed is { } seed) Dice.Shared = new Dice(seed);
        GameSetup.Apply();
        using var stage = new Stage();
        if (options.Now is { } now) stage.Calendar.Now = now;

        stage.Resources.TidiesHeap = true;
        stage.Options.IsAllowed = options.IsForDevelopers;
        var start = new GameStart(stage) { AlwaysWaits = script is not null, TellsTimes = options.Timings, Profile = profile };
        start.Mark("runtime");

        // The world's lists are read while the window opens.
        var world = Task.Run(() => stage.Resources.Open(options.World ?? WorldFolder.Find()));
        var (width, height) = script?.Window ?? (1280, 720);
        stage.Screen.Resize(width, height);
        using IDisplay display = options.Headless ? new MemoryDisplay() : new Window(stage, script is null ? new WindowMemory(root) : null, options.InsistsOnCard);
        start.Mark("window");
        world.GetAwaiter().GetResult();
        start.Mark("world");

        stage.Scenes.StartGame(options.Game ?? UsualGame);
        (display as Window)?.ShowTitle(stage.Scenes.Game!.Title);
        using var sound = options.Headless ? null : SoundDevice.Open(stage, stage.Scenes.Game!.Title);
        if (root is not null) stage.Storage = new Storage(root, stage.Scenes.Game!.Name);

        // Asked to end from outside, or left by its terminal, the game still saves.
        var lastSave = new TaskCompletionSource();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);

        var onlyPrints = script is not null && !stage.Outside.Settings.ScriptsOpen;
        using var sisters = new Sisters(stage, display) { OnlyPrints = onlyPrints, World = options.World, Opener = options.Opener };
        stage.Device.Launcher.IsOpenTwice = sisters.IsOpenTwice;
        using var browser = new Browser(stage.Device.Launcher);
        stage.Device.Launcher.OnLink += onlyPrints ? Browser.Print : browser.Open;

        var guide = GuideFor(options);
        var loop = new GameLoop(stage, display, script) { Hurries = options.Headless, Guide = guide, Start = start, Sisters = sisters, Browser = browser };

        // Scripts and designers are about other matters, unless they have chosen a day.
        loop.SkipsGift = (script is not null || guide is not null) && options is { Now: null, Child: null };
        loop.OnShown += start.NoticeFrame;
        s_isPlaying = true;
        loop.Run();
        lastSave.SetResult();

        void End(PosixSignalContext context)
        {
            context.Cancel = true;
            stage.Device.Quit();
            // When its console is closed, Windows ends the program as soon as this returns, and after 5 seconds in any case.
            if (OperatingSystem.IsWindows() && context.Signal != PosixSignal.SIGINT) lastSave.Task.Wait(TimeSpan.FromSeconds(4));
        }
    }

    private static string? ScriptFor(Options options) => options switch
    {
        { Script: { } file } => File.ReadAllText(file),
        { Tour: not null } => Tour.Script,
        { Child: { } seed } => WildChild.Script(seed),
        _ => null,
    };

    private static Guide? GuideFor(Options options)
    {
        if (options.Child is not { } seed) return options.Tour is { } folder ? new Tour(folder) : options.Room is { } room ? new Shortcut(room) : null;

        var child = new WildChild(seed);
        child.OnDeed += Console.WriteLine;
        return child;
    }

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);
}
