namespace Platform;

/// <summary>The catalogue that comes with the built world: a game without a server reads it, and a new server starts from it.</summary>
/// <param name="folder">Null where there is no built world.</param>
public sealed class ShippedCatalogue(string? folder)
{
    public const string FolderName = "catalogue";
    public const string TreesFileName = "trees.json";

    /// <summary>Holds a hash of all the other files.</summary>
    public const string HashFileName = "hash.txt";

    public string TreesFile => Path.Combine(Folder, TreesFileName);

    public string PicturesFolder => Path.Combine(Folder, PictureStore.FolderName);

    internal string Hash => field ??= folder is not null && new FileInfo(Path.Combine(folder, HashFileName)) is { Exists: true } file ? File.ReadAllText(file.FullName) : "";

    private string Folder => folder ?? throw new DirectoryNotFoundException("No catalogue was shipped.");

    internal string PathOfPicture(string name) => Storage.CachePath(PicturesFolder, name);

    internal string Get(IReadOnlyList<string> path) => folder is null ? "null" : new TreeFile(TreesFile).Get(path);
}
