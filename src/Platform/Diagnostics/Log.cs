using System.Collections.Concurrent;
using System.Text.RegularExpressions;

namespace Platform;

public enum LogLevel : byte
{
    Info,

    /// <summary>Something the player did or reached, for those who count such things.</summary>
    Event,
    Warning,
    Error,
}

/// <summary>One line of the log, with the thing it is about.</summary>
/// <param name="Trace">Where it was written or what failed, for levels and errors that tell.</param>
public readonly record struct LogEntry(LogLevel Level, string Text, Object? Context, Exception? Error, string? Trace = null)
{
    /// <summary>The text without marks such as &lt;b&gt;, and without signs that would give orders to a terminal.</summary>
    public string PlainText => LogMarks.Remove(Text);

    /// <summary>As the console shows it.</summary>
    public override string ToString() => Trace is null ? $"{Level}: {PlainText}" : $"{Level}: {PlainText}{Environment.NewLine}{Trace}";
}

/// <summary>Where the game says what went wrong. Safe to use from any thread.</summary>
public static class Log
{
    private static readonly ConcurrentDictionary<string, byte> s_saidOnce = new();
    private static readonly bool[] s_traces = new bool[4];

    /// <summary>Hears every line. Without a listener, lines go to the error stream.</summary>
    public static event Action<LogEntry>? OnWritten;

    /// <summary>What the console is spared: lines below this level.</summary>
    public static LogLevel ConsoleLevel { get; set; }

    public static void Info(string text, Object? context = null) => Write(LogLevel.Info, text, context);

    public static void Event(string text, Object? context = null) => Write(LogLevel.Event, text, context);

    public static void Warning(string text, Object? context = null) => Write(LogLevel.Warning, text, context);

    public static void Error(string text, Object? context = null) => Write(LogLevel.Error, text, context);

    public static void Error(Exception error, Object? context = null) =>
        Write(LogLevel.Error, $"{error.GetType().Name}: {error.Message}", context, error);

    /// <summary>A warning that would otherwise come every frame.</summary>
    public static void WarningOnce(string text, Object? context = null)
    {
        // Another game in the same process says it once more.
        var said = Stage.Exists ? Stage.Current.SaidOnce : s_saidOnce;
        if (said.TryAdd(text, 0)) Warning(text, context);
    }

    /// <summary>Lines of this level also say where they were written. Errors that were thrown always do.</summary>
    public static void ShowTraces(LogLevel level, bool show) => s_traces[(int)level] = show;

    private static void Write(LogLevel level, string text, Object? context, Exception? error = null)
    {
        var trace = error?.StackTrace ?? (s_traces[(int)level] ? Environment.StackTrace : null);
        var entry = new LogEntry(level, text, context, error, trace);
        if (OnWritten is { } listeners)
        {
            listeners(entry);
            return;
        }

        if (level < ConsoleLevel) return;

        try
        {
            Console.Error.WriteLine(entry);
        }
        catch (IOException)
        {
            // The terminal has been closed, and the game still has its last save to make.
        }
    }
}

/// <summary>Marks that make a part of a log line stand out, for whoever shows them.</summary>
public static partial class LogMarks
{
    public static string Bold(this string text) => $"<b>{text}</b>";

    public static string Italic(this string text) => $"<i>{text}</i>";

    public static string Colored(this string text, Color32 color) => $"<color={color}>{text}</color>";

    internal static string Remove(string text)
    {
        if (text.Contains('<')) text = Mark().Replace(text, "");
        return Order().Replace(text, "\uFFFD");
    }

    /// <summary>Some come from a server.</summary>
    [GeneratedRegex(@"[\p{Cc}-[\n\t]]")]
    private static partial Regex Order();

    [GeneratedRegex("</?(b|i|color(=[^>]*)?)>")]
    private static partial Regex Mark();
}
