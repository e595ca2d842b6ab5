using System.IO.Enumeration;

namespace Platform;

/// <summary>
/// Looks through a folder and all below it, but for what lies behind links. What the disk refuses to show is passed over, and
/// so is what lies too deep to be named.
/// </summary>
public sealed class FolderSearch : FileSystemEnumerator<FileSystemInfo>
{
    private readonly FileSystemEnumerable<FileSystemInfo>.FindPredicate _isWanted;

    private FolderSearch(string folder, FileSystemEnumerable<FileSystemInfo>.FindPredicate isWanted)
        : base(folder, new EnumerationOptions { AttributesToSkip = 0, RecurseSubdirectories = true }) => _isWanted = isWanted;

    /// <summary>The files and folders that are wanted; none where there is no such folder.</summary>
    public static List<FileSystemInfo> Find(string folder, FileSystemEnumerable<FileSystemInfo>.FindPredicate isWanted)
    {
        var found = new List<FileSystemInfo>();
        using var search = new FolderSearch(folder, isWanted);
        while (search.MoveNext()) found.Add(search.Current);
        return found;
    }

    /// <summary>Files that a cloud keeps are marked like links, and lead nowhere.</summary>
    internal static bool IsLink(ref FileSystemEntry entry) => (entry.Attributes & FileAttributes.ReparsePoint) != 0 && entry.ToFileSystemInfo().LinkTarget is not null;

    protected override bool ShouldRecurseIntoEntry(ref FileSystemEntry entry) => !IsLink(ref entry);

    protected override bool ShouldIncludeEntry(ref FileSystemEntry entry) => _isWanted(ref entry);

    protected override FileSystemInfo TransformEntry(ref FileSystemEntry entry) => entry.ToFileSystemInfo();

    protected override bool ContinueOnError(int error) => true;
}
