using Platform;
using Xunit.Sdk;
using Xunit.v3;

[assembly: AssemblyFixture(typeof(Tests.Complaints))]

namespace Tests;

/// <summary>
/// Fails each test in which the game complains of something that the test did not expect. A fault in one thing never stops the
/// game, so that otherwise nobody would hear of it.
/// </summary>
public sealed class Complaints : INotifyTestLifecycle, IDisposable
{
    private static readonly Lock s_lock = new();
    private static readonly List<(ITest? Test, string Line, string Report)> s_unexpected = [];
    private static readonly List<(ITest? Test, string Text, List<string> Heard)> s_expected = [];

    public Complaints()
    {
        // As the program does.
        Culture.Fix();
        Log.OnWritten += Hear;
        TaskScheduler.UnobservedTaskException += Hear;
    }

    /// <summary>It goes along to other threads.</summary>
    private static ITest? PresentTest => TestContext.Current.Test;

    /// <summary>
    /// This test provokes a line of the log, from here on, that holds this text. Without it, the test fails. No text means
    /// whatever comes, if anything.
    /// </summary>
    /// <returns>Each line that came, as it comes.</returns>
    public static IReadOnlyList<string> Expect(string text)
    {
        List<string> heard = [];
        lock (s_lock) s_expected.Add((PresentTest, text, heard));
        return heard;
    }

    /// <summary>To be told of what no log has, such as the last words of a program.</summary>
    /// <param name="text">The complaint. Whatever follows its first line only explains it.</param>
    /// <param name="where">Tells which game it was, and what it was about.</param>
    public static void Hear(string text, string where)
    {
        Console.Error.WriteLine(text);
        var line = text.Split('\n')[0].TrimEnd();
        if (!IsExpected(line)) lock (s_lock) s_unexpected.Add((PresentTest, line, $"{text}{Environment.NewLine}   {where}"));
    }

    public void OnTestStarting(IXunitTest test)
    {
    }

    public void OnTestFinished(IXunitTest test) => Judge(test);

    /// <summary>What came too late for its test has its say too.</summary>
    public void Dispose()
    {
        // Only then a failure that nobody has asked for is told.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        TaskScheduler.UnobservedTaskException -= Hear;
        Log.OnWritten -= Hear;
        Judge(null);
    }

    private static void Hear(LogEntry entry)
    {
        if (entry.Level >= LogLevel.Warning)
        {
            Hear($"{entry}", Stage.Exists ? FormattableString.Invariant($"in {Stage.Current.Scenes.Active.Name} at {Stage.Current.Clock.Seconds:0.0} s") : "on another thread");
            return;
        }

        Console.Error.WriteLine(entry);
        IsExpected(entry.PlainText);
    }

    private static void Hear(object? sender, UnobservedTaskExceptionEventArgs failure)
    {
        // A server or a disk may fail when nobody asks any more. These are mistakes at any time.
        if (failure.Exception.InnerException is NullReferenceException or ArgumentException or InvalidCastException or IndexOutOfRangeException or KeyNotFoundException)
        {
            Hear($"{failure.Exception.InnerException}", "on another thread");
        }
    }

    private static bool IsExpected(string line)
    {
        lock (s_lock)
        {
            var test = PresentTest;
            if (s_expected.Find(one => (test is null || one.Test == test) && line.Contains(one.Text)) is not { Heard: { } heard }) return false;

            heard.Add(line);
            return true;
        }
    }

    /// <param name="test">The one that has ended; null for all that is left.</param>
    private static void Judge(ITest? test)
    {
        lock (s_lock)
        {
            var missing = s_expected.Where(one => one.Test == test && one is { Text: not "", Heard: [] }).Select(static one => $"It did not say: {one.Text}");
            var lines = s_unexpected.Where(one => test is null || one.Test == test).GroupBy(static one => one.Line).Select(static same => $"{same.Count()} x {same.First().Report}, in {same.First().Test?.TestDisplayName ?? "no test"}");
            var report = string.Join(Environment.NewLine, missing.Concat(lines));
            s_expected.RemoveAll(one => one.Test == test);
            s_unexpected.RemoveAll(one => one.Test == test);
            if (report != "") Assert.Fail($"What the game said was not expected.{Environment.NewLine}{report}");
        }
    }
}
