using System.Text.Json;

namespace Services;

/// <summary>
/// A note in each cache of where it was filled from. A cache of another source counts as none, or the version of the shipped
/// catalogue could hide a server's.
/// </summary>
internal static class CacheSource
{
    private const string FileName = "source.json";

    public static bool Fits(string cache) => Read(cache)?.source == Stage.Current.Outside.Source;

    /// <summary>How many records were put there; 0 when nobody has counted them.</summary>
    public static int CountOf(string cache) => Read(cache)?.records ?? 0;

    public static void Write(string cache, int records = 0) => SafeFile.Write(cache + FileName, Json.Write(new Note { source = Stage.Current.Outside.Source, records = records }));

    /// <summary>Comes before a cache is filled anew, so that one that was left half done is not trusted.</summary>
    public static void Delete(string cache)
    {
        if (Directory.Exists(cache)) File.Delete(cache + FileName);
    }

    private static Note? Read(string cache)
    {
        try
        {
            return SafeFile.ReadText(cache + FileName) is { } text ? Json.Read<Note>(text) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            return null;
        }
    }

    private sealed class Note
    {
        public string source = "";
        public int records;
    }
}
