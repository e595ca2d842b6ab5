using System.Diagnostics;
using System.IO.Enumeration;
using System.Text;

namespace Platform;

/// <summary>Writes files so that at every moment either the old one or the whole new one is there, and reads none that are no files.</summary>
public static class SafeFile
{
    /// <summary>
    /// No record of a game comes near it, in bytes. A larger file is not read whole, and so turns out to be spoilt.
    /// </summary>
    public const int LargestRecord = 16_000_000;

    private const string BesideEnding = ".new";

    /// <summary>No file takes so long to be written, not even by a sister who is at it just now.</summary>
    private static readonly TimeSpan s_longestWrite = TimeSpan.FromMinutes(1);

    /// <summary>So long a scanner or a backup may hold a file that is to be read, moved or deleted.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(0.3);

    /// <summary>
    /// What it holds, or its first bytes; null when there is no such file. One of no length is not opened: it may be a pipe,
    /// whose reader waits for ever.
    /// </summary>
    public static byte[]? Read(string path, int most = int.MaxValue)
    {
        if (LengthOf(path) is not { } length) return null;
        if (length == 0) return [];

        using var file = Open(path);
        if (most == int.MaxValue && file.Length > Array.MaxLength) throw new IOException($"{path} is too large.");

        var bytes = new byte[Math.Min(most, file.Length)];
        return bytes[..file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false)];
    }

    /// <inheritdoc cref="Read"/>
    public static string? ReadText(string path, int most = LargestRecord) => Read(path, most) is { } bytes ? new StreamReader(new MemoryStream(bytes)).ReadToEnd() : null;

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

            Insist(() => File.Move(beside, path, overwrite: true));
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
            Insist(() => File.Move(finished, beside));
            using (var file = new FileStream(beside, FileMode.Open, FileAccess.ReadWrite)) file.Flush(flushToDisk: true);

            Insist(() => File.Move(beside, target, overwrite: true));
        }
        catch
        {
            // The work is not lost: whoever made the file can try again.
            if (File.Exists(beside) && !File.Exists(finished)) File.Move(beside, finished);
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Takes a step that reads, moves or deletes files. Whoever has one in hand may be in the way of that, and so it is tried for a while.</summary>
    /// <param name="patience">Left out, it is as long as a scanner mostly takes.</param>
    public static void Insist(Action step, TimeSpan? patience = null)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(10))
        {
            try
            {
                step();
                return;
            }
            catch (Exception error) when (IsForMoment(error) && Stopwatch.GetElapsedTime(start) < (patience ?? s_patience))
            {
            }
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

            Rename(path, aside);
            Log.Warning($"{path} could not be read and is now {Path.GetFileName(aside)}.");
            return aside;
        }
    }

    /// <summary>A name for what is not finished. If it never is, a later start clears it away.</summary>
    public static string Beside(string path) => $"{path}.{Guid.NewGuid():N}{BesideEnding}";

    /// <summary>Deletes what killed games have left half written in a folder and below it.</summary>
    internal static void ClearUp(string folder)
    {
        foreach (var file in FolderSearch.Find(folder, IsLeftover))
        {
            try
            {
                file.Delete();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // It only takes up room.
            }
        }
    }

    /// <summary>Within a folder, to a name that is free. Left to itself, a refused move copies, and so would read a pipe.</summary>
    internal static void Rename(string path, string free) => Insist(() => File.Move(path, free, overwrite: true));

    /// <summary>Windows says of a file that is to be replaced that there is no right to do so, as if that were for ever.</summary>
    private static bool IsForMoment(Exception error) =>
        error is IOException held ? FileHeldException.IsMeantBy(held) : error is UnauthorizedAccessException && OperatingSystem.IsWindows();

    private static FileStream Open(string path)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(10))
        {
            try
            {
                return new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
            }
            catch (IOException error) when (FileHeldException.IsMeantBy(error) && Stopwatch.GetElapsedTime(start) < s_patience)
            {
            }
        }
    }

    private static bool IsLeftover(ref FileSystemEntry entry) =>
        Path.GetExtension(entry.FileName) is BesideEnding
        && Guid.TryParseExact(Path.GetExtension(Path.GetFileNameWithoutExtension(entry.FileName)).TrimStart('.'), "N", out _)
        && !entry.IsDirectory
        && entry.LastWriteTimeUtc < DateTime.UtcNow - s_longestWrite;

    private static long? LengthOf(string path)
    {
        var file = new FileInfo(path);
        if (file.LinkTarget is not null) file = file.ResolveLinkTarget(returnFinalTarget: true) as FileInfo;
        return file is { Exists: true } ? file.Length : null;
    }
}
