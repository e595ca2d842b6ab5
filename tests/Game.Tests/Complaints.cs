using Xunit.v3;

[assembly: AssemblyFixture(typeof(Game.Tests.Complaints))]

namespace Game.Tests;

/// <summary>
/// Fails each test in which the game complains of something that the test did not expect. A fault in one thing never stops the
/// game, so that otherwise nobody would hear of it.
/// </summary>
public sealed class Complaints : INotifyTestLifecycle, IDisposable
{
    private static readonly Lock s_lock = new();
    private static readonly List<LogEntry> s_unexpected = [];
    private static readonly List<(string Text, List<string> Heard)> s_expected = [];

    public Complaints() => Log.OnWritten += Hear;

    /// <summary>This test provokes a warning or an error, from here on, that holds this text. Without it, the test fails.</summary>
    /// <returns>Each line that came, as it comes.</returns>
    public static IReadOnlyList<string> Expect(string text)
    {
        List<string> heard = [];
        lock (s_lock) s_expected.Add((text, heard));
        return heard;
    }

    public void OnTestStarting(IXunitTest test)
    {
    }

    public void OnTestFinished(IXunitTest test) => Judge();

    /// <summary>What came after the last test has its say too.</summary>
    public void Dispose()
    {
        Log.OnWritten -= Hear;
        Judge();
    }

    private static void Judge()
    {
        lock (s_lock)
        {
            var missing = s_expected.Where(static one => one.Heard.Count == 0).Select(static one => $"It did not say: {one.Text}");
            var lines = s_unexpected.GroupBy(static entry => entry.PlainText).Select(static same => $"{same.Count()} x {same.First()}");
            var report = string.Join(Environment.NewLine, missing.Concat(lines));
            s_expected.Clear();
            s_unexpected.Clear();
            if (report != "") Assert.Fail($"What the game said was not expected.{Environment.NewLine}{report}");
        }
    }

    private static void Hear(LogEntry entry)
    {
        // As without a listener.
        Console.Error.WriteLine(entry);
        if (entry.Level < LogLevel.Warning) return;

        lock (s_lock)
        {
            if (s_expected.Find(one => entry.PlainText.Contains(one.Text)) is { Heard: { } heard }) heard.Add(entry.PlainText);
            else s_unexpected.Add(entry);
        }
    }
}
