// Calls to the developers' log are left out of release builds; here they are wanted in any build.
#define DEBUG

using Framework.Utility;

namespace Game.Tests.Utility;

public sealed class LoggerTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly List<string> _lines = [];

    /// <summary>
    /// The event outlives the test, so Dispose has to take the handler off again, or lines of later
    /// tests would still land in this list.
    /// </summary>
    public LoggerTests() => Log.OnWritten += Hear;

    public void Dispose()
    {
        Log.OnWritten -= Hear;
        _stage.Dispose();
    }

    [Fact]
    public void Lines_carry_their_place()
    {
        Logger.EditorLog(5, caller: "GoToRoom", sourceLineNumber: 12);
        Logger.EditorLog(null, caller: "GoToRoom", sourceLineNumber: 12);
        Logger.EditorLog(new[] { 1, 2 });
        Logger.StatusLog("GoToRoom", 12);
        // Four calls leave three lines: the one with the array writes none.
        Assert.Equal(["Caller:GoToRoom Line:12 :5", "Caller:GoToRoom Line:12 :null", "Type:LoggerTestsLine:12 Caller:GoToRoom"], _lines);
    }

    [Fact]
    public void The_list_for_the_screen_keeps_only_the_latest_lines()
    {
        // With 1500 lines and room for 1000, those numbered 500 to 1499 remain. Lines for the
        // screen do not reach OnWritten, hence the empty list below.
        for (var i = 0; i < 1500; i++) Logger.EditorLog(i, gui: true, caller: "test");
        Assert.Equal(1000, Logger.Instance.FrameLogs.Count);
        Assert.EndsWith(":1499", (string)Logger.Instance.FrameLogs[^1].obj!);
        Assert.Empty(_lines);
        Assert.Single(_stage.Scenes.GetAll<Logger>());
    }

    private void Hear(LogEntry entry) => _lines.Add(entry.Text);
}
