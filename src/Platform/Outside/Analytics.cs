/*
 * Defines what a game can report about play, and a default that writes it to a local file. Each
 * reporting method passes its kind and name to Keep, which reads the clock and queues a job on the
 * shared disk thread. There LineOf builds the JSON and Append puts it at the end of the file. The
 * jobs run one after the other, so lines stand in the order of the calls, and the state that
 * Append uses needs no lock.
 */
using System.Buffers;
using System.Text.Json;

namespace Platform;

/// <summary>Hears what is played.</summary>
public interface IAnalytics
{
    /// <summary>The name of the property that tells how the user signed up.</summary>
    const string SignUpMethod = "sign_up_method";

    bool IsCollecting { get; set; }

    void SetUserId(string id);

    void SetUserProperty(string name, string value);

    void SetScreen(string name, string screenClass);

    void LogEvent(string name, params AnalyticsParameter[] parameters);
}

/// <summary>A text or a number that goes with an event.</summary>
public readonly record struct AnalyticsParameter
{
    public AnalyticsParameter(string name, string text) => (Name, Text) = (name, text);

    public AnalyticsParameter(string name, long number) => (Name, Number) = (name, number);

    public string Name { get; }

    /// <summary>Null for a number.</summary>
    public string? Text { get; }

    /// <summary>
    /// Stays 0 when the parameter holds a text.
    /// </summary>
    public long Number { get; }
}

/// <summary>Sends nothing anywhere: it keeps a line of JSON for each thing. A full file takes the place of the one before it.</summary>
internal sealed class AnalyticsFile(string folder, DiskWork disk) : IAnalytics
{
    private const int LargestFile = 1_000_000;

    private readonly string _path = Path.Combine(folder, "analytics.jsonl");
    private bool _hasComplained;

    public bool IsCollecting { get; set; } = true;

    public void SetUserId(string id) => Keep("user", id, []);

    public void SetUserProperty(string name, string value) => Keep("property", name, [new("value", value)]);

    public void SetScreen(string name, string screenClass) => Keep("screen", name, [new("class", screenClass)]);

    public void LogEvent(string name, params AnalyticsParameter[] parameters) => Keep("event", name, parameters);

    private void Keep(string kind, string name, AnalyticsParameter[] parameters)
    {
        // Read here and not in the job, which may run much later and on another thread.
        var time = Stage.Current.Calendar.Now;
        // The switch counts at the time of the call: a line already queued is still written after
        // collecting is turned off.
        if (IsCollecting) disk.Add(() => Append(LineOf(time, kind, name, parameters)));
    }

    /// <summary>
    /// An event "level_up" with the number 3 as "level" ends as
    /// {"at":"…","event":"level_up","with":{"level":3}} and a line break. The kind is itself the
    /// key of the name.
    /// </summary>
    private static ReadOnlySpan<byte> LineOf(DateTime time, string kind, string name, AnalyticsParameter[] parameters)
    {
        var line = new ArrayBufferWriter<byte>();
        // The writer holds bytes back until it is disposed, so its block has to end before the
        // line break is added.
        using (var json = new Utf8JsonWriter(line))
        {
            json.WriteStartObject();
            json.WriteString("at", time.ToString("s"));
            json.WriteString(kind, name);
            json.WriteStartObject("with");
            foreach (var parameter in parameters)
            {
                if (parameter.Text is { } text) json.WriteString(parameter.Name, text);
                else json.WriteNumber(parameter.Name, parameter.Number);
            }

            json.WriteEndObject();
            json.WriteEndObject();
        }

        line.Write("\n"u8);
        return line.WrittenSpan;
    }

    private bool Append(ReadOnlySpan<byte> line)
    {
        try
        {
            // Looks before writing, so the line that would pass the limit opens a new file:
            // 999,950 bytes and a line of 100 make 1,000,050, and the file becomes
            // analytics.old.jsonl. An older one of that name is overwritten, which leaves two
            // files at most.
            if (new FileInfo(_path) is { Exists: true } file && file.Length + line.Length > LargestFile) file.MoveTo(Path.ChangeExtension(_path, "old.jsonl"), overwrite: true);
            using var notes = ExclusiveFile.OpenPlain(_path, FileShare.ReadWrite);
            notes.Seek(0, SeekOrigin.End);
            notes.Write(line);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Logged for the first failure only, or a full disk would add a message with each
            // event. Later lines are still tried.
            if (!_hasComplained) Log.Info($"What is played cannot be noted. {error.Message}");
            _hasComplained = true;
            return false;
        }
    }
}
