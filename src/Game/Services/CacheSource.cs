namespace Services;

/// <summary>
/// A note in each cache of where it was filled from. A cache of another source counts as none, or the version of the shipped
/// catalogue could hide a server's.
/// </summary>
internal static class CacheSource
{
    private const string FileName = "source.json";

    private static string Present => Json.Write(new Note { source = Stage.Current.Outside.Source });

    public static bool Fits(string cache)
    {
        try
        {
            return SafeFile.ReadText(cache + FileName) == Present;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public static void Write(string cache) => SafeFile.Write(cache + FileName, Present);

    /// <summary>Comes before a cache is filled anew, so that one that was left half done is not trusted.</summary>
    public static void Delete(string cache)
    {
        if (Directory.Exists(cache)) File.Delete(cache + FileName);
    }

    private sealed class Note
    {
        public string source = "";
    }
}
