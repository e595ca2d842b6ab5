using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;

namespace Desktop.Tests;

/// <summary>The real program in the hands of a <see cref="WildChild"/>.</summary>
internal sealed class ChildAtPlay : IDisposable
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(2);

    private readonly BlockingCollection<string?> _news = [];
    private readonly ConcurrentQueue<string> _deeds = [];
    private readonly Process _program;
    private readonly int _start;
    private bool _wasKilled;

    /// <param name="start">Counts the starts on these saves: the calendar goes on from one to the next.</param>
    public ChildAtPlay(string saves, string game, int seed, int start, params string[] options)
    {
        _start = start;
        var today = new DateTime(2031, 3, 1).AddDays(30 * start).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        _program = RealProgram.Start(saves, Hear, ["--headless", "--child", $"{seed}", "--data", saves, "--game", game, "--now", today, .. options]);
    }

    /// <summary>All that it has told so far.</summary>
    public IReadOnlyCollection<string> Deeds => _deeds;

    public bool HasEnded => _program.HasExited;

    /// <summary>It has ended by itself, and not as it should.</summary>
    public bool HasFailed => HasEnded && !_wasKilled && _program.ExitCode != 0;

    /// <summary>The next deed that begins so, as soon as it tells of it; null if it closes the game before.</summary>
    public string? Await(string deed)
    {
        while (!_news.IsCompleted)
        {
            Assert.True(_news.TryTake(out var line, s_patience), $"The game stands still after \"{_deeds.LastOrDefault()}\".");
            if (line is null) _news.CompleteAdding();
            else if (line.StartsWith(deed, StringComparison.Ordinal)) return line;
        }

        return null;
    }

    public void Kill()
    {
        _wasKilled |= !_program.HasExited;
        _program.Kill();
        _program.WaitForExit();
    }

    /// <summary>As the computer does when it is shut down: the game still saves.</summary>
    public void Close()
    {
        if (OperatingSystem.IsWindows()) Kill();
        else RealProgram.End(_program, "TERM");
    }

    public void Dispose()
    {
        Kill();

        // A crash outside the runtime says nothing.
        if (HasFailed) Complaints.Hear($"The program ended with {_program.ExitCode} after \"{_deeds.LastOrDefault()}\".", $"at start {_start}");
        _program.Dispose();
    }

    private void Hear(string? line)
    {
        if (line is not null) _deeds.Enqueue(line);
        _news.Add(line);
    }
}
