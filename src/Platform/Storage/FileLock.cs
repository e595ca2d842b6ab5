using System.Diagnostics;

namespace Platform;

/// <summary>
/// Keeps the other games of a family out for a while: a lock on the first byte of a file they all know. It ends with
/// <see cref="Dispose"/>, and also when its process dies. Some network disks know no locks: there, a file of the machine's own stands
/// in, so that the games on this machine still keep each other out.
/// </summary>
public sealed class FileLock : IDisposable
{
    // The system's locks belong to a process and end when it closes any stream of the file, so there is one per file.
    private static readonly Dictionary<string, FileLock> s_taken = [];

    private readonly string _path;
    private readonly FileStream _stream;
    private readonly Thread _owner = Thread.CurrentThread;
    private int _uses = 1;

    private FileLock(string path, FileStream stream)
    {
        _path = path;
        _stream = stream;
    }

    /// <summary>One try. The thread that has the lock may take it again; each one taken is disposed.</summary>
    /// <returns>Null when another game has it.</returns>
    /// <exception cref="IOException">The lock cannot be had at all: the disk refuses the file.</exception>
    /// <exception cref="UnauthorizedAccessException">The folder may not be written.</exception>
    public static FileLock? TryTake(string path)
    {
        path = Path.GetFullPath(path);
        lock (s_taken)
        {
            if (s_taken.TryGetValue(path, out var taken))
            {
                if (taken._owner != Thread.CurrentThread) return null;

                taken._uses++;
                return taken;
            }

            if (TryOpen(path) is not { } stream) return null;

            return s_taken[path] = new FileLock(path, stream);
        }
    }

    /// <summary>Tries again and again, for as long as <paramref name="patience"/> lasts.</summary>
    /// <param name="whenWaiting">Called before each further try.</param>
    /// <exception cref="FileHeldException">Another game did not let go in time.</exception>
    public static FileLock Take(string path, TimeSpan patience, TimeSpan pause, Action? whenWaiting = null)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            if (TryTake(path) is { } taken) return taken;
            if (Stopwatch.GetElapsedTime(start) >= patience) throw new FileHeldException(path);

            whenWaiting?.Invoke();
            Thread.Sleep(pause);
        }
    }

    public void Dispose()
    {
        lock (s_taken)
        {
            if (_uses == 0 || --_uses > 0) return;

            s_taken.Remove(_path);
            _stream.Dispose();
        }
    }

    private static FileStream? TryOpen(string path, bool isStandIn = false)
    {
        // There, only whole files can be locked.
        var wholeFile = OperatingSystem.IsMacOS();
        FileStream? stream = null;
        try
        {
            stream = ExclusiveFile.OpenPlain(path, wholeFile ? FileShare.None : FileShare.ReadWrite);
            if (!wholeFile) stream.Lock(0, 1);
            else if (!ExclusiveFile.IsHeld(path)) throw new IOException($"{path} can be opened twice.");
            if (stream.Length == 0) stream.WriteByte(0xFF);
            return stream;
        }
        catch (IOException error) when (FileHeldException.IsMeantBy(error))
        {
            stream?.Dispose();
            return null;
        }
        catch (IOException) when (stream is not null && !isStandIn)
        {
            var standIn = StandInFor(stream);
            stream.Dispose();
            return TryOpen(standIn, isStandIn: true);
        }
        catch
        {
            stream?.Dispose();
            throw;
        }
    }

    /// <summary>Bears the player's name, since nobody else may open it, and goes by where the file really is: links may lead there, too.</summary>
    private static string StandInFor(FileStream file)
    {
        var link = new FileInfo($"/proc/self/fd/{file.SafeFileHandle.DangerousGetHandle()}");
        return Path.Combine(Path.GetTempPath(), $"roomfolk-{Environment.UserName}-{NameHash.Of64(link.LinkTarget ?? file.Name):x}.lock");
    }
}
