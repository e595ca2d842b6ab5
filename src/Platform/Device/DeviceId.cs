namespace Platform;

/// <summary>A random name that the games of one folder go by. It tells nothing about the machine or its owner.</summary>
internal static class DeviceId
{
    public const string FileName = "device-id";

    private const string Form = "N";

    /// <summary>In bytes: an editor may have added some.</summary>
    private const int LongestFile = 100;

    public static string ReadOrMake(string folder)
    {
        var path = Path.Combine(folder, FileName);
        var made = Guid.NewGuid().ToString(Form);
        try
        {
            // Held alone, so that two games that start together agree on one.
            using var file = OpenAlone(path);
            if (file.Length <= LongestFile && Guid.TryParseExact(new StreamReader(file).ReadToEnd(), Form, out var kept)) return kept.ToString(Form);

            file.SetLength(0);
            file.Write(System.Text.Encoding.ASCII.GetBytes(made));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Info($"The device's id lasts for this run alone. {error.Message}");
        }

        return made;
    }

    private static FileStream OpenAlone(string path)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                return ExclusiveFile.OpenPlain(path, FileShare.None);
            }
            catch (IOException) when (tries < 20 && File.Exists(path))
            {
                Thread.Sleep(5);
            }
        }
    }
}
