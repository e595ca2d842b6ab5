using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>
/// The computer's sleep, as a program can tell it: the clock on the wall has gone on, and the one that counts the time awake has stood still.
/// A clock that somebody sets looks the same.
/// </summary>
internal sealed partial class ComputerSleep
{
    // Nobody sleeps for less, and small corrections of the clock are frequent.
    private static readonly TimeSpan s_shortest = TimeSpan.FromSeconds(0.5);

    private TimeSpan _lead = Lead;

    /// <summary>How far the clock on the wall is ahead of the one that stands still.</summary>
    private static TimeSpan Lead => TimeSpan.FromTicks(DateTime.UtcNow.Ticks) - TimeAwake;

    /// <summary>The usual running clock goes on in sleep under Windows, and only there.</summary>
    private static TimeSpan TimeAwake =>
        OperatingSystem.IsWindows() && QueryUnbiasedInterruptTime(out var ticks) ? TimeSpan.FromTicks(ticks) : Stopwatch.GetElapsedTime(0);

    /// <summary>Whether there may have been one since the last call.</summary>
    public bool MayHaveEnded() => MayHaveEnded(Lead);

    internal bool MayHaveEnded(TimeSpan lead)
    {
        var change = lead - _lead;
        _lead = lead;
        return change.Duration() >= s_shortest;
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool QueryUnbiasedInterruptTime(out long ticks);
}
