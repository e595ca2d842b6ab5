using System.Security.Cryptography;
using System.Text;

namespace Framework.Core;

/// <summary>
/// Changes many files as if they were one. The new files are written beside their targets; then the journal says in one
/// small file what goes where; only then are files replaced, and then deleted. A game that ends before the journal is whole has
/// changed nothing, and one that ends later has its work finished by the next. The family's lock must be held.
/// <para>
/// What somebody has in hand just then, such as a backup, is changed later. Until then the new file lies beside it:
/// <see cref="PlaceOf"/> and <see cref="FilesIn"/> know of it.
/// </para>
/// </summary>
/// <remarks>A line of the journal is <c>delete NAME</c> or <c>replace NAME</c>; behind the name stands the new file's sum, if it has one.</remarks>
internal sealed class SaveJournal(string root, SaveSteps steps)
{
    private const string FileName = "Commit.journal";
    private const string NewFileEnding = ".next";
    private const string Replaced = "replace ";
    private const string Deleted = "delete ";
    private const char BeforeSum = '\t';

    private readonly string _root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));

    /// <summary>The entries that the disk has refused so far.</summary>
    private string[] _waiting = [];

    private bool _wasSwept;

    public string FilePath => Path.Combine(_root, FileName);

    /// <summary>Why a file could not be changed yet; null when all is done.</summary>
    public Exception? Refusal { get; private set; }

    /// <summary>Where the present content of a file lies; null when it is to be deleted.</summary>
    public string? PlaceOf(string path)
    {
        if (Array.Find(_waiting, entry => TargetOf(entry) == path) is not { } entry) return path;
        if (IsDeletion(entry)) return null;

        return File.Exists(path + NewFileEnding) ? path + NewFileEnding : path;
    }

    /// <summary>What lies in a folder that is there, as if nothing waited.</summary>
    public string[] FilesIn(string folder) =>
        [.. Directory.GetFiles(folder).Union(_waiting.Select(TargetOf).Where(file => Path.GetDirectoryName(file) == folder)).Where(file => PlaceOf(file) is not null)];

    /// <summary>Wants an end of what was to be done before. Returns when the disk has it all, be it that some is not in its place yet.</summary>
    /// <param name="files">Full paths with their new content; null deletes the file.</param>
    public void Commit(IReadOnlyList<KeyValuePair<string, byte[]?>> files)
    {
        var entries = files.OrderBy(static file => file.Value is null).Select(EntryOf).ToArray();
        try
        {
            foreach (var (path, bytes) in files)
            {
                if (bytes is not null) steps.Write(path + NewFileEnding, bytes);
            }

            steps.Write(FilePath, Encode(entries));
        }
        catch
        {
            // Without its journal the rest means nothing.
            Drop();
            throw;
        }

        CarryOut(entries);
    }

    /// <summary>Finishes what another game, or an earlier run of this one, did not get to, as far as the disk lets it.</summary>
    public void Finish()
    {
        if (Read() is { } entries)
        {
            CarryOut(entries);
            _wasSwept = false;
        }
        else
        {
            Forget();
        }

        if (!_wasSwept && Refusal is null) Sweep();
    }

    /// <summary>Learns what is still to be done, for whoever cannot have the lock and do it.</summary>
    /// <returns>False when nobody may read the journal just now.</returns>
    public bool TryToRead()
    {
        try
        {
            _waiting = Read() ?? [];
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// <summary>Forgets what was to be done.</summary>
    public void Drop()
    {
        Forget();
        steps.Delete(FilePath);
        Sweep();
    }

    /// <summary>What the journal has still to bring; null when there is none.</summary>
    private string[]? Read()
    {
        if (SafeFile.Read(FilePath, SafeFile.LargestRecord) is not { } journal) return null;

        return Decode(journal) is { } entries ? WithoutLost(entries) : [];
    }

    /// <summary>
    /// A disk may lose what it said it had. Before the first replacement that undoes the whole commit; after it, only what was
    /// lost stays as it was.
    /// </summary>
    private string[] WithoutLost(string[] entries)
    {
        var replaced = entries.Where(static entry => !IsDeletion(entry)).ToList();
        var lost = replaced.Where(entry => !IsWhole(entry)).ToHashSet();
        if (lost.Count == 0) return entries;

        Log.Warning($"Of the last save the disk has lost {string.Join(", ", lost.Select(TargetOf))}.");
        return replaced.Exists(entry => !lost.Contains(entry) && !File.Exists(TargetOf(entry) + NewFileEnding)) ? [.. entries.Where(entry => !lost.Contains(entry))] : [];
    }

    /// <summary>Whether the new file is there, beside its target or in place.</summary>
    private bool IsWhole(string entry)
    {
        var (target, sum) = (TargetOf(entry), SumOf(entry));
        try
        {
            return sum.Length == 0 || ((SafeFile.Read(target + NewFileEnding) ?? SafeFile.Read(target)) is { } bytes && CheckSum(bytes) == sum);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Somebody has it in hand, so it is there.
            return true;
        }
    }

    /// <summary>Each step may have been taken before. What the disk refuses stays in the journal.</summary>
    private void CarryOut(string[] entries)
    {
        Forget();
        _waiting = Array.FindAll(entries, entry => !Try(() => CarryOut(entry)));
        if (_waiting.Length == 0) Try(() => steps.Delete(FilePath));
        else if (_waiting.Length < entries.Length) Try(ShortenJournal);
    }

    private void CarryOut(string entry)
    {
        var target = TargetOf(entry);
        if (IsDeletion(entry)) steps.Delete(target);
        else if (File.Exists(target + NewFileEnding)) steps.Replace(target + NewFileEnding, target);
    }

    /// <summary>What is done may be written anew from now on, and would then pass for lost.</summary>
    private void ShortenJournal()
    {
        steps.Write(FilePath + NewFileEnding, Encode(_waiting));
        steps.Replace(FilePath + NewFileEnding, FilePath);
    }

    private void Forget() => (_waiting, Refusal) = ([], null);

    /// <summary>A commit counts from its journal on, so what the disk refuses then, be it to clear the journal away, is only put off.</summary>
    private bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Refusal ??= error;
            return false;
        }
    }

    /// <summary>Removes new files that no journal speaks of.</summary>
    private void Sweep()
    {
        foreach (var file in FolderSearch.Find(_root, static (ref entry) => entry.FileName.EndsWith(NewFileEnding, StringComparison.Ordinal))) steps.Delete(file.FullName);
        _wasSwept = true;
    }

    private static byte[] Encode(string[] entries)
    {
        var text = string.Join('\n', entries);
        return Encoding.UTF8.GetBytes($"{CheckSum(Encoding.UTF8.GetBytes(text))}\n{text}");
    }

    /// <summary>The entries, or null when the journal was cut off or speaks of files that are none of its business.</summary>
    private string[]? Decode(byte[] bytes)
    {
        var parts = Encoding.UTF8.GetString(bytes).Split('\n', 2);
        if (parts.Length < 2 || parts[0] != CheckSum(Encoding.UTF8.GetBytes(parts[1]))) return null;

        var entries = parts[1].Split('\n', StringSplitOptions.RemoveEmptyEntries);
        return Array.TrueForAll(entries, IsAllowed) ? entries : null;
    }

    private bool IsAllowed(string entry)
    {
        var isKnown = IsDeletion(entry) || entry.StartsWith(Replaced, StringComparison.Ordinal);
        return isKnown && !entry.Contains('\0') && TargetOf(entry).StartsWith(_root + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }

    private static string CheckSum(ReadOnlySpan<byte> bytes) => Convert.ToHexString(SHA256.HashData(bytes));

    private string EntryOf(KeyValuePair<string, byte[]?> file) => file.Value is { } bytes ? $"{Replaced}{NameOf(file.Key)}{BeforeSum}{CheckSum(bytes)}" : Deleted + NameOf(file.Key);

    private static bool IsDeletion(string entry) => entry.StartsWith(Deleted, StringComparison.Ordinal);

    private string TargetOf(string entry) => Path.GetFullPath(Path.Combine(_root, entry[(entry.IndexOf(' ') + 1)..].Split(BeforeSum)[0]));

    private static string SumOf(string entry) => entry.Split(BeforeSum) is [_, var sum] ? sum : "";

    private string NameOf(string path)
    {
        var name = Path.GetRelativePath(_root, path).Replace(Path.DirectorySeparatorChar, '/');
        return !name.StartsWith("..", StringComparison.Ordinal) && !Path.IsPathRooted(name)
            ? name
            : throw new ArgumentException($"{path} is no file of the save folder.", nameof(path));
    }
}
