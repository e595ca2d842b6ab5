using Framework.Core.Managers;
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
    private static readonly List<(string Line, string Report)> s_unexpected = [];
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

    /// <summary>To be told of what no log has, such as the last words of a program.</summary>
    /// <param name="text">The complaint. Whatever follows its first line only explains it.</param>
    /// <param name="where">Tells which game it was, and what it was about.</param>
    public static void Hear(string text, string where)
    {
        Console.Error.WriteLine(text);
        var line = text.Split('\n')[0].TrimEnd();
        lock (s_lock)
        {
            if (s_expected.Find(one => line.Contains(one.Text)) is { Heard: { } heard }) heard.Add(line);
            else s_unexpected.Add((line, $"{text}{Environment.NewLine}   {where}"));
        }
    }

    private static void Hear(LogEntry entry)
    {
        if (entry.Level < LogLevel.Warning)
        {
            Console.Error.WriteLine(entry);
            return;
        }

        var room = Stage.Exists ? ManagerRunner.FindManager<RoomManager>()?.CurrentRoom : null;
        Hear($"{entry}", room is null ? "before the first room" : FormattableString.Invariant($"in the {room.Name} at {Stage.Current.Clock.Seconds:0.0} s"));
    }

    private static void Judge()
    {
        lock (s_lock)
        {
            var missing = s_expected.Where(static one => one.Heard.Count == 0).Select(static one => $"It did not say: {one.Text}");
            var lines = s_unexpected.GroupBy(static one => one.Line).Select(static same => $"{same.Count()} x {same.First().Report}");
            var report = string.Join(Environment.NewLine, missing.Concat(lines));
            s_expected.Clear();
            s_unexpected.Clear();
            if (report != "") Assert.Fail($"What the game said was not expected.{Environment.NewLine}{report}");
        }
    }
}
