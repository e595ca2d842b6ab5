using System.Collections.Concurrent;

namespace Platform;

public enum LogLevel : byte
{
    Info,
    Warning,
    Error,
}

/// <summary>One line of the log, with the thing it is about.</summary>
public readonly record struct LogEntry(LogLevel Level, string Text, Object? Context, Exception? Error);

/// <summary>Where the game says what went wrong. Safe to use from any thread.</summary>
public static class Log
{
    private static readonly ConcurrentDictionary<string, byte> s_saidOnce = new();

    /// <summary>Hears every line. Without a listener, lines go to the error stream.</summary>
    public static event Action<LogEntry>? OnWritten;

    public static void Info(string text, Object? context = null) => Write(new LogEntry(LogLevel.Info, text, context, null));

    public static void Warning(string text, Object? context = null) => Write(new LogEntry(LogLevel.Warning, text, context, null));

    public static void Error(string text, Object? context = null) => Write(new LogEntry(LogLevel.Error, text, context, null));

    public static void Error(Exception error, Object? context = null) =>
        Write(new LogEntry(LogLevel.Error, $"{error.GetType().Name}: {error.Message}", context, error));

    /// <summary>A warning that would otherwise come every frame.</summary>
    public static void WarningOnce(string text, Object? context = null)
    {
        if (s_saidOnce.TryAdd(text, 0)) Warning(text, context);
    }

    private static void Write(in LogEntry entry)
    {
        if (OnWritten is { } listeners)
        {
            listeners(entry);
            return;
        }

        var trace = entry.Error?.StackTrace is { } stack ? Environment.NewLine + stack : "";
        Console.Error.WriteLine($"{entry.Level}: {entry.Text}{trace}");
    }
}
