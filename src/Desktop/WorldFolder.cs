namespace Desktop;

/// <summary>Finds what the build step made of the world: beside the program, or in the folder of the sources.</summary>
internal static class WorldFolder
{
    public static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        {
            foreach (var place in new[] { "world", Path.Combine("out", "world") })
            {
                var folder = Path.Combine(at.FullName, place);
                if (File.Exists(Path.Combine(folder, "games.json"))) return folder;
            }
        }

        throw new DirectoryNotFoundException(
            "the world has not been built. ./play does that; on Windows, this does: dotnet run -c Release --project src/WorldBuilder -- --world world --out out/world");
    }
}
