/*
 * Creates a uniquely named directory in the system's temporary folder for each instance; the
 * indexer merely builds paths inside it, and Names lists files but not subfolders.
 */
namespace Platform.Tests.Storage;

/// <summary>A folder that is gone after the test.</summary>
public sealed class TemporaryFolder : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("roomfolk-test-");

    public string this[string name] => System.IO.Path.Combine(_folder.FullName, name);

    public string Path => _folder.FullName;

    public IEnumerable<string> Names => _folder.GetFiles().Select(file => file.Name).Order();

    public void Dispose() => _folder.Delete(recursive: true);
}
