using System.Collections.Concurrent;
using System.Diagnostics;

namespace Desktop.Tests;

/// <summary>The real program with a script that stops at each <c>wait</c> until the test gives its cue.</summary>
internal sealed class CuedGame : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(2);

    private readonly BlockingCollection<string?> _printed = [];
    private readonly Process _program;

    /// <summary>Starts it in a room, and returns at its first stop.</summary>
    public CuedGame(string saves, string game, string room, string script, params string[] options)
    {
        var file = Path.Combine(saves, game + ".txt");
        File.WriteAllText(file, "window 640 360\n" + script);
        _program = RealProgram.Start(saves, _printed.Add, ["--headless", "--script", file, "--data", saves, "--game", game, "--room", room, .. options]);
        AwaitStop();
    }

    /// <summary>Lines that take a thing in hand and hold it on a door from 2.3 s on; a second later the player sets out.</summary>
    public static string Carry(string thing, string door) => $"""
        0.0 look {thing}
        0.7 down {thing}
        0.9 move 320 120
        1.0 look {door}
        2.0 move 320 120
        2.3 move {door}

        """;

    /// <summary>Lets it play to its next stop.</summary>
    public void GoOn()
    {
        _program.StandardInput.WriteLine();
        AwaitStop();
    }

    /// <summary>Lets it play to its end.</summary>
    public void Finish()
    {
        _program.StandardInput.Close();
        Assert.True(_program.WaitForExit(s_patience), "The program did not quit.");
        _program.WaitForExit();
        Assert.Equal(0, _program.ExitCode);
    }

    public void Dispose()
    {
        _program.Kill();
        _program.WaitForExit();
        _program.Dispose();
    }

    private void AwaitStop()
    {
        while (_printed.TryTake(out var line, s_patience) && line is not null)
        {
            if (line == "Waiting.") return;
        }

        Dispose();
        Assert.Fail("The program did not come to its next stop.");
    }
}
