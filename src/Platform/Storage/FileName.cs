namespace Platform;

/// <summary>Tells which names are safe on every system, so that a save can move between them.</summary>
internal static class FileName
{
    private const int LongestName = 120;

    private static readonly HashSet<string> s_deviceNames = new(StringComparer.OrdinalIgnoreCase)
    {
        "CON", "PRN", "AUX", "NUL", "CONIN$", "CONOUT$",
        "COM0", "COM1", "COM2", "COM3", "COM4", "COM5", "COM6", "COM7", "COM8", "COM9", "COM¹", "COM²", "COM³",
        "LPT0", "LPT1", "LPT2", "LPT3", "LPT4", "LPT5", "LPT6", "LPT7", "LPT8", "LPT9", "LPT¹", "LPT²", "LPT³",
    };

    /// <summary>Null for a good name.</summary>
    public static string? WhyRefused(string name)
    {
        if (name.Length == 0) return "it is empty";
        if (name.Length > LongestName) return "it is too long";
        if (name is "." or "..") return "it means a folder";
        if (name.AsSpan().ContainsAny('/', '\\', ':')) return "it holds a separator";
        if (name.Any(char.IsControl)) return "it holds a control character";
        if (name[^1] is '.' or ' ') return "it ends in a dot or a blank";

        // A device keeps its name whatever follows a dot.
        return s_deviceNames.Contains(name.Split('.')[0].TrimEnd(' ')) ? "it means a device" : null;
    }
}
