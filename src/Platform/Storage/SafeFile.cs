using System.Text;

namespace Platform;

/// <summary>Writes files so that at every moment either the old one or the whole new one is there.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Writes beside the target first, and then takes its place in a single step.</summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = Beside(path);
        try
        {
            using (var file = new FileStream(beside, FileMode.CreateNew, FileAccess.Write))
            {
                file.Write(bytes);
                file.Flush(flushToDisk: true);
            }

            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Moves a finished file over another one, also from a different volume, where a plain move could tear it.</summary>
    public static void Replace(string finished, string target)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(target))!);
        var beside = Beside(target);
        try
        {
            // On one volume this is a rename; across volumes it copies, and the target is still whole.
            File.Move(finished, beside);
            using (var file = new FileStream(beside, FileMode.Open, FileAccess.ReadWrite)) file.Flush(flushToDisk: true);

            File.Move(beside, target, overwrite: true);
        }
        catch
        {
            // The work is not lost: whoever made the file can try again.
            if (File.Exists(beside) && !File.Exists(finished)) File.Move(beside, finished);
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Renames a file that cannot be read, so that nothing overwrites what may still be rescued.</summary>
    /// <returns>Its new path; null when there was no file.</returns>
    public static string? SetAside(string path)
    {
        if (!File.Exists(path)) return null;

        for (var number = 1; ; number++)
        {
            var aside = $"{path}.unreadable-{number}";
            if (File.Exists(aside)) continue;

            File.Move(path, aside);
            Log.Warning($"{path} could not be read and is now {Path.GetFileName(aside)}.");
            return aside;
        }
    }

    private static string Beside(string path) => $"{path}.{Guid.NewGuid():N}.new";
}
