using System.Diagnostics;

namespace Platform;

/// <summary>Another game has the file and did not let go in time. The player can help: by closing that game.</summary>
public sealed class FileHeldException(string path, Exception? inner = null)
    : IOException($"{path} is in use by another game.", inner)
{
    /// <summary>Tells a file that somebody else holds from all that can go wrong otherwise.</summary>
    internal static bool IsMeantBy(IOException error)
    {
        const int sharingViolation = unchecked((int)0x80070020);
        const int lockViolation = unchecked((int)0x80070021);
        if (OperatingSystem.IsWindows()) return error.HResult is sharingViolation or lockViolation;

        // "Try again": 11 on Linux, 35 on the others.
        return error.HResult == (OperatingSystem.IsLinux() || OperatingSystem.IsAndroid() ? 11 : 35);
    }
}

/// <summary>Files that only one game may have open.</summary>
public static class ExclusiveFile
{
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(50);

    /// <summary>Opens or creates the file and waits a while when another game still has it.</summary>
    /// <exception cref="FileHeldException">It did not let go in time.</exception>
    public static FileStream Open(string path, TimeSpan patience)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                var file = OpenPlain(path, FileShare.None);
                if (IsHeld(path)) return file;

                // The disk knows no locks, and would let others open it as well.
                file.Dispose();
                return new GuardedFile(path, FileLock.Take(path + ".lock", patience, s_pause));
            }
            catch (IOException error) when (FileHeldException.IsMeantBy(error))
            {
                if (Stopwatch.GetElapsedTime(start) >= patience) throw new FileHeldException(path, error);

                Thread.Sleep(s_pause);
            }
        }
    }

    /// <summary>Whether its place still has the file that was opened here, and not another one or none.</summary>
    public static bool IsInPlace(FileStream file)
    {
        if (file is not GuardedFile) return IsHeld(file.Name);

        try
        {
            // Another file was last written at another time, and a missing one never.
            return File.GetLastWriteTimeUtc(file.SafeFileHandle) == File.GetLastWriteTimeUtc(file.Name);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Whether there is a file that nobody else can open just now. Disks that know no locks have none.</summary>
    internal static bool IsHeld(string path)
    {
        try
        {
            using var other = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None, bufferSize: 0);
            return false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error is not (FileNotFoundException or DirectoryNotFoundException);
        }
    }

    /// <summary>One try, to read and write. The folder is made when it is missing.</summary>
    /// <exception cref="IOException">It is in use, the disk refuses it, or it is a pipe or the like.</exception>
    internal static FileStream OpenPlain(string path, FileShare share)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);

        // Without a buffer, a write that the disk refuses fails at once and not at some later step.
        var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, share, bufferSize: 0);
        if (file.CanSeek) return file;

        file.Dispose();
        throw new IOException($"{path} is no file that can be written.");
    }

    private sealed class GuardedFile(string path, FileLock guard) : FileStream(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None, bufferSize: 0)
    {
        protected override void Dispose(bool disposing)
        {
            base.Dispose(disposing);
            guard.Dispose();
        }
    }
}
