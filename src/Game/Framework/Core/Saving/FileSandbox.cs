using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>
/// The family's save folder as it will be after the next commit.
/// <para>
/// Rooms are written here and not to the disk. What has been gathered is seen by every read, list and test for
/// existence; a file has one final state, whole new content or gone. Things sent to other rooms are only kept, and worked
/// into the files by the commit.
/// </para>
/// <para>
/// A commit (<see cref="MoveFiles"/>) happens once per room change, pause and first visit. It takes the family's lock,
/// then works in what was sent, and hands all files to a <see cref="SaveJournal"/>, which carries them out on another
/// thread: either all of them land or none. Whoever takes the lock first finishes what an ended game had written down. Where
/// that is impossible just now, it is read all the same. What the disk refuses stays here whole and goes with the next commit.
/// </para>
/// <para>
/// The file of a room that is there and may not be read counts as missing, and as long as there is one, nothing is written:
/// that would take its place, and what came out of it would be there twice. Only a commit that takes things out of files waits for such a one,
/// and fails without it.
/// </para>
/// </summary>
public sealed class FileSandbox
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(3);

    private readonly Dictionary<string, byte[]?> _gathered = [];
    private readonly List<MovedObject> _moves = [];

    /// <summary>Files and folders that count as missing, each with the file that has to be readable for that to end.</summary>
    private readonly Dictionary<string, string> _passedOver = [];

    private readonly SaveJournal _journal;
    private readonly string _root;
    private readonly string _lockPath;

    /// <summary>What has been told of the present trouble, which comes back with each try.</summary>
    private readonly HashSet<string> _told = [];

    private Task? _commit;

    /// <summary>Things are being taken out of files. They would stay in one that counted as missing, and be there twice.</summary>
    private bool _needsAllFiles;

    /// <summary>Lies there as long as the folder does.</summary>
    private string? _landmark;

    /// <param name="root">The folder that the games of the family share.</param>
    public FileSandbox(string root) : this(root, new SaveSteps())
    {
    }

    internal FileSandbox(string root, SaveSteps steps)
    {
        _root = Path.GetFullPath(root);
        _journal = new SaveJournal(root, steps);
        _lockPath = Path.Combine(root, SaveManager.LockFileName);
    }

    /// <summary>Raised under the lock, before the files of a commit are counted: the last chance to add to it.</summary>
    public event Action? OnCommitting;

    /// <summary>All of a commit is on the disk.</summary>
    public event Action? OnCommitted;

    /// <summary>Saving must wait, and the player may be able to help; <see cref="SaveTrouble.None"/> when it works again.</summary>
    public event Action<SaveTrouble>? OnTrouble;

    /// <summary>Files are being written on another thread. Every look at the files waits for that.</summary>
    public bool IsWriting => _commit is { IsCompleted: false };

    /// <summary>Something waits for the next commit.</summary>
    public bool HasPending => IsInMemory || _journal.Refusal is not null;

    /// <summary>
    /// Something waits that is nowhere on the disk and may still get there. What a file in use cannot take yet is there, and what was
    /// gathered beside files that may not be read never gets there.
    /// </summary>
    public bool WouldLose => IsInMemory && _landmark is not null && (_passedOver.Count == 0 || IsAway);

    /// <summary>
    /// What counted as missing is back. It is older than what was gathered meanwhile, and yet it counts: <see cref="ResetList"/>
    /// makes room for it.
    /// </summary>
    public bool HasFoundLostFiles => _passedOver.Count > 0 && !IsAway && _passedOver.Values.All(CanBeRead);

    private bool IsInMemory => _gathered.Count > 0 || _moves.Count > 0;

    /// <summary>The folder was there and is not: somebody has pulled out its disk.</summary>
    private bool IsAway => _landmark is not null && !File.Exists(_landmark);

    /// <summary>
    /// Keeps the other games of the family out until the result is disposed. Null when the lock cannot be had: then the
    /// game plays on, and what is gathered waits.
    /// </summary>
    public IDisposable? Lock(TimeSpan pause, Action? whenWaiting = null)
    {
        Settle();
        FileLock? taken = null;
        try
        {
            taken = FileLock.Take(_lockPath, s_patience, pause, whenWaiting);
            _journal.Finish();
            return _journal.Refusal is { } refusal ? throw new IOException(refusal.Message, refusal) : taken;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            taken?.Dispose();

            // What it has still to bring is read all the same.
            if (!_journal.TryToRead()) _passedOver[_root] = _journal.FilePath;
            Report(error);
            return null;
        }
    }

    public bool Exists(string path)
    {
        Settle();
        return _gathered.TryGetValue(Path.GetFullPath(path), out var bytes) ? bytes is not null : LookAt(path, static path => SafeFile.Read(path, 1)) is not null;
    }

    /// <summary>Without this file the others mean nothing: while it may not be read, all of them count as missing.</summary>
    public void Require(string path)
    {
        if (!CanBeRead(path)) _passedOver[_root] = path;
    }

    /// <summary>The file that all others depend on is there, and maybe in use. What is still missing beside it never was there.</summary>
    public void Find(string path)
    {
        _landmark = path;
        if (_passedOver.GetValueOrDefault(_root) == path) _passedOver.Remove(_root);
        foreach (var missing in _passedOver.Values.Where(static file => !Path.Exists(file)).ToList()) _passedOver.Remove(missing);
    }

    /// <summary>The file's content, or null when there is no such file. The bytes must not be changed.</summary>
    public byte[]? Read(string path)
    {
        Settle();
        if (_gathered.TryGetValue(Path.GetFullPath(path), out var bytes)) return bytes;

        return LookAt(path, static path => SafeFile.Read(path));
    }

    /// <summary>Where the last commit has put a file that is also read and written without this class.</summary>
    internal string PlaceOf(string path)
    {
        Settle();
        return _journal.PlaceOf(path) ?? path;
    }

    /// <summary>Before such a file is written: what still waits for its place would later undo that.</summary>
    /// <exception cref="IOException">It is in use.</exception>
    internal void MakeWayFor(string path)
    {
        if (PlaceOf(path) == path) return;

        Lock(TimeSpan.FromMilliseconds(5))?.Dispose();
        if (PlaceOf(path) != path) throw new IOException($"{path} is in use.");
    }

    /// <summary>Like <see cref="Read"/>, but no more than so many bytes.</summary>
    public byte[]? ReadStart(string path, int count)
    {
        Settle();
        if (_gathered.TryGetValue(Path.GetFullPath(path), out var bytes)) return bytes?[..Math.Min(count, bytes.Length)];

        return LookAt(path, path => SafeFile.Read(path, count));
    }

    /// <summary>The saves of a folder whose names end like this, in the order of their names; without an ending, all that lies there.</summary>
    public string[] List(string folder, string ending)
    {
        Settle();
        folder = Path.GetFullPath(folder);
        var files = new SortedSet<string>(StringComparer.Ordinal);
        files.UnionWith(LookAt(folder, folder => Directory.Exists(folder) ? _journal.FilesIn(folder) : null) ?? []);
        foreach (var (path, bytes) in _gathered)
        {
            if (bytes is null) files.Remove(path);
            else if (Path.GetDirectoryName(path) == folder) files.Add(path);
        }

        return [.. files.Where(file => ending.Length == 0 || (file.EndsWith(ending, StringComparison.Ordinal) && SaveManager.IsOfRoom(file)))];
    }

    public void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Settle();
        _gathered[Path.GetFullPath(path)] = bytes.ToArray();
    }

    public void Delete(string path)
    {
        Settle();
        path = Path.GetFullPath(path);
        if (File.Exists(_journal.PlaceOf(path)) || IsAway) _gathered[path] = null;
        else _gathered.Remove(path);
    }

    /// <summary>Keeps a thing that was sent to another room for the next commit.</summary>
    public void Keep(MovedObject move)
    {
        if (!_moves.Contains(move)) _moves.Add(move);
    }

    /// <summary>Puts the things that were sent into the gathered files. A commit does so by itself.</summary>
    public void WorkInMoves()
    {
        WriteTogether(() => RoomFiles.WorkIn(_moves, this));
        _moves.Clear();
    }

    /// <summary>Runs an action that writes several files. When it fails, none of them has changed.</summary>
    public void WriteTogether(Action write)
    {
        Settle();
        var before = _gathered.ToArray();
        try
        {
            write();
        }
        catch
        {
            _gathered.Clear();
            foreach (var (path, bytes) in before) _gathered[path] = bytes;
            throw;
        }
    }

    /// <summary>
    /// Takes a file that cannot be read out of the way, under a name that nothing overwrites.
    /// </summary>
    public void SetAside(string path)
    {
        Settle();
        _gathered.Remove(Path.GetFullPath(path));
        Attempt(() => SafeFile.SetAside(path));
    }

    /// <summary>Keeps a copy of a file of which only a part could be read; one, however often the file is read.</summary>
    public void KeepCopy(string path, ReadOnlySpan<byte> bytes)
    {
        var copy = bytes.ToArray();
        Attempt(() =>
        {
            var beside = path + ".damaged";
            var folder = Path.GetDirectoryName(beside)!;
            if (Directory.EnumerateFiles(folder, Path.GetFileName(beside) + ".unreadable-*").Any(kept => File.ReadAllBytes(kept).SequenceEqual(copy))) return;

            SafeFile.Write(beside, copy);
            SafeFile.SetAside(beside);
        });
    }

    /// <summary>
    /// Puts all that was gathered on the disk. Returns as soon as it is known what to write; <see cref="Settle"/> waits for
    /// the end.
    /// </summary>
    /// <returns>False when the lock cannot be had, or something fails on the way. All stays gathered then.</returns>
    public bool MoveFiles()
    {
        if (!HasPending) return true;
        if (_passedOver.Count > 0)
        {
            Report(new IOException($"{_passedOver.First().Value} cannot be read."));
            return false;
        }

        if (Lock(TimeSpan.FromMilliseconds(5)) is not { } held) return false;

        try
        {
            // Whoever has a file in hand gets as much time as a sister who has the lock.
            _needsAllFiles = true;
            SafeFile.Insist(WorkInMoves, s_patience);
            OnCommitting?.Invoke();
        }
        catch (Exception error)
        {
            held.Dispose();
            Report(error);
            return false;
        }
        finally
        {
            _needsAllFiles = false;
        }

        var files = _gathered.ToArray();
        _commit = Task.Run(() =>
        {
            using (held) _journal.Commit(files);
        });
        return true;
    }

    /// <summary>Waits until the last commit is on the disk, or has been refused.</summary>
    public void Settle()
    {
        if (_commit is not { } commit) return;

        _commit = null;
        try
        {
            commit.GetAwaiter().GetResult();
            _gathered.Clear();
            OnCommitted?.Invoke();
            if (_journal.Refusal is { } refusal) Report(refusal);
            else EndTrouble();
        }
        catch (Exception error)
        {
            // Whoever only wanted to look at a file cannot help it.
            Report(error);
        }
    }

    /// <summary>Forgets all that was gathered, sent things too: another game's saves have overtaken it.</summary>
    public void ResetList()
    {
        Settle();
        _gathered.Clear();
        _moves.Clear();
        if (!HasFoundLostFiles) return;

        _passedOver.Clear();
        EndTrouble();
    }

    /// <summary>Also forgets what an ended game had written down. The lock must be held.</summary>
    public void DeleteTempFiles()
    {
        ResetList();
        _passedOver.Clear();
        _journal.Drop();
    }

    /// <summary>
    /// Tells of something that keeps saves from the disk. It counts until a commit has gone through. A mistake in the game
    /// is nothing that the player could help: it goes into the log, with its trace.
    /// </summary>
    internal void Report(Exception error)
    {
        if (error is not (IOException or UnauthorizedAccessException))
        {
            Log.Error(error);
            return;
        }

        if (_told.Add(error.Message)) Log.Warning($"## Saving has to wait: {error.Message}");
        OnTrouble?.Invoke(error is FileHeldException ? SaveTrouble.OtherGameIsOpen : SaveTrouble.DiskRefuses);
    }

    private void EndTrouble()
    {
        if (_told.Count > 0) OnTrouble?.Invoke(SaveTrouble.None);
        _told.Clear();
    }

    /// <summary>A missing file is no riddle.</summary>
    private static bool CanBeRead(string path)
    {
        try
        {
            if (Directory.Exists(path)) Directory.GetFiles(path);
            else SafeFile.Read(path, 1);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return error is FileNotFoundException or DirectoryNotFoundException;
        }
    }

    private T? LookAt<T>(string path, Func<string, T?> read)
    {
        path = Path.GetFullPath(path);
        if (_passedOver.Count > 0 && (_passedOver.ContainsKey(path) || _passedOver.ContainsKey(Path.GetDirectoryName(path)!) || _passedOver.ContainsKey(_root))) return default;

        var place = _journal.PlaceOf(path);
        try
        {
            var found = place is null ? default : read(place);
            return found is not null || !IsAway ? found : throw new DirectoryNotFoundException($"{_root} is gone.");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (path.EndsWith(SaveManager.SharablesExtension, StringComparison.Ordinal))
            {
                // Only this one thing is out of reach, and whoever has it in his room writes its file anew.
                Log.WarningOnce(error.Message);
                return default;
            }

            if (_needsAllFiles) throw;

            _passedOver[path] = place ?? path;
            Report(error);
            return default;
        }
    }

    private void Attempt(Action step)
    {
        try
        {
            step();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Report(error);
        }
    }
}

/// <summary>Why nothing can be saved just now.</summary>
public enum SaveTrouble
{
    None = 0,

    /// <summary>Another game of the family has the files. Closing or minimising it helps.</summary>
    OtherGameIsOpen = 1,

    /// <summary>The disk is full, or the folder may not be written, or a newer version of the game has saved there.</summary>
    DiskRefuses = 2,
}
