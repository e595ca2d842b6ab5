using System.IO.Enumeration;

namespace Platform;

/// <summary>
/// Saves are passed on as archives, and those can hold more than files: a link would have the game write and delete what lies
/// somewhere else, and a pipe would have it wait for ever. Both are renamed before anything is opened.
/// </summary>
public static class Strays
{
    private const string Aside = ".stray-";

    /// <param name="folder">Looked at with all below it.</param>
    public static void SetAside(string folder)
    {
        var top = new DirectoryInfo(folder);
        if (top.LinkTarget is not null) SetAside(top);
        foreach (var stray in FolderSearch.Find(folder, IsStray)) SetAside(stray);
    }

    /// <summary>Where the disk refuses that, it refuses the game's own files too.</summary>
    private static void SetAside(FileSystemInfo stray)
    {
        try
        {
            var number = 1;
            while (Path.Exists(stray.FullName + Aside + number)) number++;
            var aside = stray.FullName + Aside + number;
            var kind = stray.LinkTarget is { } target ? $"a link to {target}" : "no file";
            if (stray is DirectoryInfo) Directory.Move(stray.FullName, aside);
            else SafeFile.Rename(stray.FullName, aside);
            Log.Warning($"{stray.FullName} was {kind}. The game does without, and has renamed it to {Path.GetFileName(aside)}.");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{stray.FullName} cannot be renamed. {error.Message}");
        }
    }

    private static bool IsStray(ref FileSystemEntry entry) =>
        !entry.FileName.Contains(Aside, StringComparison.Ordinal) && (FolderSearch.IsLink(ref entry) || IsPipe(ref entry));

    /// <summary>Opened to read and write, even a pipe does not wait.</summary>
    private static bool IsPipe(ref FileSystemEntry entry)
    {
        if (entry.IsDirectory || entry.Length > 0) return false;

        try
        {
            using var file = new FileStream(entry.ToFullPath(), FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite, bufferSize: 0);
            return !file.CanSeek;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
