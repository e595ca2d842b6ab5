namespace Desktop.Tests;

/// <summary>A copy of the built world in which the sister game has the town's rooms. No shipped room is in both games.</summary>
internal sealed class SharedTown : IDisposable
{
    public SharedTown()
    {
        var world = WorldFolder.Find();
        foreach (var file in Directory.EnumerateFiles(world, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(Folder, Path.GetRelativePath(world, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }

        File.Copy(Path.Combine(Folder, "data", "rooms.json"), Path.Combine(Folder, "data", "sister-rooms.json"), overwrite: true);
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("roomfolk-shared-town-").FullName;

    public void Dispose() => Directory.Delete(Folder, recursive: true);
}
