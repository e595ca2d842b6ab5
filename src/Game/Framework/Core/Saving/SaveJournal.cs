using System.Security.Cryptography;
using System.Text;

namespace Framework.Core;

/// <summary>
/// Changes many files as if they were one. The new files are written beside their targets; then the journal says in one
/// small file what goes where; only then are files replaced and deleted. A game that ends before the journal is whole has
/// changed nothing, and one that ends later has its work finished by the next. The family's lock must be held.
/// </summary>
internal sealed class SaveJournal(string root, SaveSteps steps)
{
    private const string FileName = "Commit.journal";
    private const string NewFileEnding = ".next";
    private const string Replaced = "replace ";
    private const string Deleted = "delete ";

    private readonly string _root = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root));
    private bool _wasSwept;

    private string JournalPath => Path.Combine(_root, FileName);

    /// <param name="files">Full paths with their new content; null deletes the file.</param>
    public void Commit(IReadOnlyList<KeyValuePair<string, byte[]?>> files)
    {
        var entries = files.Select(file => (file.Value is null ? Deleted : Replaced) + NameOf(file.Key)).ToArray();
        try
        {
            foreach (var (path, bytes) in files)
            {
                if (bytes is not null) steps.Write(path + NewFileEnding, bytes);
            }

            steps.Write(JournalPath, Encode(entries));
        }
        catch
        {
            // Without its journal the rest means nothing.
            Drop();
            throw;
        }

        CarryOut(entries);
        steps.Delete(JournalPath);
    }

    /// <summary>Finishes what another game, or an earlier run of this one, did not get to.</summary>
    public void Finish()
    {
        if (File.Exists(JournalPath))
        {
            if (Decode(File.ReadAllBytes(JournalPath)) is { } entries) CarryOut(entries);
            steps.Delete(JournalPath);
            _wasSwept = false;
        }

        if (!_wasSwept) Sweep();
    }

    /// <summary>Forgets what was to be done.</summary>
    public void Drop()
    {
        steps.Delete(JournalPath);
        Sweep();
    }

    /// <summary>Each step may have been taken before.</summary>
    private void CarryOut(IEnumerable<string> entries)
    {
        foreach (var entry in entries)
        {
            if (entry.StartsWith(Deleted, StringComparison.Ordinal))
            {
                steps.Delete(PathOf(entry[Deleted.Length..]));
                continue;
            }

            var target = PathOf(entry[Replaced.Length..]);
            if (File.Exists(target + NewFileEnding)) steps.Replace(target + NewFileEnding, target);
        }
    }

    /// <summary>Removes new files that no journal speaks of.</summary>
    private void Sweep()
    {
        if (Directory.Exists(_root))
        {
            foreach (var file in Directory.EnumerateFiles(_root, "*" + NewFileEnding, SearchOption.AllDirectories)) steps.Delete(file);
        }

        _wasSwept = true;
    }

    private static byte[] Encode(string[] entries)
    {
        var text = string.Join('\n', entries);
        return Encoding.UTF8.GetBytes($"{CheckSum(text)}\n{text}");
    }

    /// <summary>The entries, or null when the journal was cut off or speaks of files that are none of its business.</summary>
    private string[]? Decode(byte[] bytes)
    {
        var parts = Encoding.UTF8.GetString(bytes).Split('\n', 2);
        if (parts.Length < 2 || parts[0] != CheckSum(parts[1])) return null;

        var entries = parts[1].Split('\n', StringSplitOptions.RemoveEmptyEntries);
        return Array.TrueForAll(entries, IsAllowed) ? entries : null;
    }

    private bool IsAllowed(string entry)
    {
        var name = entry.StartsWith(Deleted, StringComparison.Ordinal) ? entry[Deleted.Length..]
            : entry.StartsWith(Replaced, StringComparison.Ordinal) ? entry[Replaced.Length..]
            : "";
        return name.Length > 0 && PathOf(name).StartsWith(_root + Path.DirectorySeparatorChar, StringComparison.Ordinal);
    }

    private static string CheckSum(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private string PathOf(string name) => Path.GetFullPath(Path.Combine(_root, name));

    private string NameOf(string path)
    {
        var name = Path.GetRelativePath(_root, path).Replace(Path.DirectorySeparatorChar, '/');
        return !name.StartsWith("..", StringComparison.Ordinal) && !Path.IsPathRooted(name)
            ? name
            : throw new ArgumentException($"{path} is no file of the save folder.", nameof(path));
    }
}
