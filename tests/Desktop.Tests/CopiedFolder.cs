namespace Desktop.Tests;

/// <summary>A copy of a folder that a test may do with as it likes.</summary>
internal class CopiedFolder : IDisposable
{
    public CopiedFolder(string original, Func<string, bool>? isWanted = null)
    {
        foreach (var file in Directory.EnumerateFiles(original, "*", SearchOption.AllDirectories).Where(file => isWanted?.Invoke(file) != false))
        {
            var copy = Path.Combine(Folder, Path.GetRelativePath(original, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("roomfolk-copy-").FullName;

    public void Dispose() => Directory.Delete(Folder, recursive: true);
}
