namespace Desktop.Tests;

/// <summary>A copy of the built world in which the sister game has the town's rooms. No shipped room is in both games.</summary>
internal sealed class SharedTown : CopiedFolder
{
    public SharedTown() : base(WorldFolder.Find()) =>
        File.Copy(Path.Combine(Folder, "data", "rooms.json"), Path.Combine(Folder, "data", "sister-rooms.json"), overwrite: true);
}
