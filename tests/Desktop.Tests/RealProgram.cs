using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>The program as players start it, in a process of its own.</summary>
internal static class RealProgram
{
    /// <summary>A tour of all rooms takes a minute, and many times that on a machine that is busy with something else.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(15);

    /// <summary>A script says so, with the name of the sister game.</summary>
    public const string GoesOver = "Start: ";

    /// <summary>Those that are played on these saves go over to sisters and make way for newer starts, as the game does for players.</summary>
    public static void LetScriptsOpen(string saves) => File.WriteAllText(Path.Combine(saves, Settings.FileName), "{ \"scriptsOpen\": true }");

    /// <param name="folder">Where it finds and leaves files that are named without one.</param>
    /// <param name="options">As on the command line.</param>
    public static Process Start(string folder, params string[] options) => Start(folder, static _ => { }, options);

    /// <summary>The same, for whoever wants to hear each line that it prints.</summary>
    public static Process Start(string folder, Action<string?> whenPrinted, string[] options)
    {
        var path = Path.Combine(AppContext.BaseDirectory, OperatingSystem.IsWindows() ? "roomfolk.exe" : "roomfolk");
        var program = Process.Start(new ProcessStartInfo(path, options)
        {
            WorkingDirectory = folder,
            RedirectStandardInput = true,
            RedirectStandardError = true,
            RedirectStandardOutput = true,

            // Heard by nobody, and the same with and without loudspeakers.
            Environment = { ["SDL_AUDIO_DRIVER"] = "dummy" },
        })!;

        // Unread, a full pipe would stop it.
        var complaint = "";
        program.ErrorDataReceived += (_, line) =>
        {
            if (line.Data is [' ', ..])
            {
                complaint += Environment.NewLine + line.Data;
                return;
            }

            if (complaint != "") Complaints.Hear(complaint, "from roomfolk " + string.Join(' ', options));
            complaint = line.Data ?? "";
        };
        program.OutputDataReceived += (_, line) => whenPrinted(line.Data);
        program.BeginErrorReadLine();
        program.BeginOutputReadLine();
        return program;
    }

    /// <summary>Lets it play to the end, which must come without an error.</summary>
    public static void Play(string folder, params string[] options)
    {
        using var program = Start(folder, options);
        var hasEnded = program.WaitForExit(Patience);
        if (!hasEnded) program.Kill();
        program.WaitForExit();

        Assert.True(hasEnded, "The program did not quit.");
        Assert.Equal(0, program.ExitCode);
    }

    /// <summary>Asks it to end. Not on Windows, where nothing sends signals.</summary>
    public static void End(Process program, string signal)
    {
        if (!program.HasExited) Process.Start("sh", ["-c", $"kill -{signal} {program.Id} 2>/dev/null"]).Dispose();
        Assert.True(program.WaitForExit(Patience), "The game did not end.");
    }

    /// <summary>What is started here never hears of it, as after <c>nohup</c>.</summary>
    public static bool Ignores(string signal)
    {
        using var shell = Process.Start("sh", ["-c", $"kill -{signal} $$"]);
        shell.WaitForExit();
        return shell.ExitCode == 0;
    }
}
