using System.Collections;
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Framework.Utility;

/// <summary>
/// The log of developers: labelled lines for the log, or for a list that an on-screen console can show. Release builds
/// leave the four logging operations and all calls to them out.
/// </summary>
public class Logger : Behaviour
{
    private const string DevelopmentOnly = "DEBUG";
    private const int MostLines = 1000;

    private static Logger? _instance;
    private static GameObject? consoleGameObject;

    private readonly List<FrameLog> frameLog = [];

    /// <summary>The one logger; it outlives every change of scenes.</summary>
    public static Logger Instance
    {
        get
        {
            SetInstance();
            return _instance!;
        }
    }

    /// <summary>The latest lines for the on-screen console, the oldest first.</summary>
    public IReadOnlyList<FrameLog> FrameLogs => frameLog;

    /// <summary>How the lines look on screen: a dark blue ground with white text.</summary>
    public Texture2D? LabelBackground { get; private set; }

    public Color LabelColor { get; } = Color.White;

    /// <summary>Writes one labelled line; collections are walked and not written.</summary>
    [Conditional(DevelopmentOnly)]
    public static void EditorLog(object? obj, bool gui = false, [CallerMemberName] string caller = "", [CallerLineNumber] int sourceLineNumber = 0) =>
        Write(obj, $"Caller:{caller} Line:{sourceLineNumber} :{obj ?? "null"}", gui);

    /// <summary>The same with the value as indented JSON.</summary>
    [Conditional(DevelopmentOnly)]
    public static void EditorLogJson(object? obj, bool gui = false, [CallerMemberName] string caller = "", [CallerLineNumber] int sourceLineNumber = 0)
    {
        var label = $"Caller:{caller} Line:{sourceLineNumber}";
        Write(obj, obj is null ? label + " :null" : label + "\n" + Json.Write(obj, indented: true), gui);
    }

    /// <summary>Says where the program is.</summary>
    [Conditional(DevelopmentOnly)]
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static void StatusLog([CallerMemberName] string caller = "", [CallerLineNumber] int sourceLineNumber = 0) =>
        Log.Info($"Type:{new StackFrame(1).GetMethod()?.DeclaringType?.Name}Line:{sourceLineNumber} Caller:{caller}");

    [Conditional(DevelopmentOnly)]
    public static void EditorLogWithTrace(object? obj) => Log.Info($"{obj} {new StackTrace(1).ToString().Trim()}");

    internal static void SetInstance()
    {
        if (_instance != null) return;

        consoleGameObject = new GameObject("RuntimeConsole");
        consoleGameObject.KeepAcrossScenes();
        _instance = consoleGameObject.Add<Logger>();
    }

    protected override void WhenCreated()
    {
        LabelBackground = GetColor(new Color(0, 0.3f, 0.5f, 0.6f));
        Log.ShowTraces(LogLevel.Info, false);
    }

    private static void Write(object? obj, string line, bool gui)
    {
        if (obj is IEnumerable items and not string)
        {
            // Lazy collections do their work here; their items are nobody's line.
            foreach (var _ in items)
            {
            }

            return;
        }

        if (gui) Instance.Keep(line);
        else Log.Info(line);
    }

    private static Texture2D GetColor(Color color)
    {
        var texture = new Texture2D(1, 1) { Name = "loggerColor" };
        texture.Clear(color);
        texture.Apply();
        return texture;
    }

    private void Keep(string line)
    {
        if (frameLog.Count == MostLines) frameLog.RemoveAt(0);
        frameLog.Add(new FrameLog(line, Time.Frame));
    }

    /// <summary>A line and the frame it was written in.</summary>
    public readonly record struct FrameLog(object? obj, int frame);
}

public static class LoggerExtensions
{
    /// <inheritdoc cref="Logger.EditorLog"/>
    public static void LogToEditor(this object? obj, bool gui = false, [CallerMemberName] string caller = "", [CallerLineNumber] int sourceLineNumber = 0) =>
        Logger.EditorLog(obj, gui, caller, sourceLineNumber);

    /// <inheritdoc cref="Logger.EditorLogJson"/>
    public static void LogJsonToEditor(this object? obj, bool gui = false, [CallerMemberName] string caller = "", [CallerLineNumber] int sourceLineNumber = 0) =>
        Logger.EditorLogJson(obj, gui, caller, sourceLineNumber);
}
