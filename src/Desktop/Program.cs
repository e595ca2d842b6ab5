/*
 * Starts the program and turns its outcome into an exit code. Main prepares the process and hands
 * the words to Run, which prints help, inspects a file, lists the saved types or calls Play. Play
 * opens one game after another in the same Turns, until a game names no next one or the ending is
 * wanted. The flag s_isPlaying, reset around each opening, decides which errors Run still
 * explains.
 */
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
            // A stack's size can only be chosen for a new thread. Join holds Main back until
            // result is written.
            var thread = new Thread(() => result = Run(words), StackSize) { Name = "Game" };
            thread.Start();
            thread.Join();
        }

        return result;
    }

    /// <summary>
    /// Bad words or a bad format give 2, other explained failures 1. A ScriptFailure is caught even
    /// during play; anything else then passes the filters and ends the process unhandled.
    /// </summary>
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
        // Parsed before a window opens, so that a faulty script fails early.
        var script = ScriptFor(options) is { } text ? TouchScript.Parse(text) : null;
        if (options.Headless && script is null) throw new FormatException("--headless needs a --script, a --tour or a --child: without a window nobody could play.");

        Log.ConsoleLevel = options.Verbose ? LogLevel.Info : LogLevel.Warning;
        using var ending = new Ending();
        // Disposed in reverse order: turns goes before the ending it was given.
        using var turns = new Turns(options, script, ending);
        Culture.Fix();
        if (script?.Seed is { } seed) Dice.Shared = new Dice(seed);
        GameSetup.Apply();
        for (var game = options.Game ?? UsualGame; game is not null && !ending.IsWanted;)
        {
            // Opening the next game can fail like the first, so its errors are explained again. If
            // the first game returns "b", "b" is begun next; null ends the loop.
            s_isPlaying = false;
            turns.Begin(game);
            s_isPlaying = true;
            game = turns.Play();
        }
    }

    /// <summary>
    /// The first match wins: a script file goes before a tour, and a tour before a child.
    /// </summary>
    private static string? ScriptFor(Options options) => options switch
    {
        { Script: { } file } => File.ReadAllText(file),
        { Tour: not null } => Tour.Script,
        { Child: { } seed } => WildChild.Script(seed),
        _ => null,
    };

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);
}
