/*
 * Compares the packages named in the built program's roomfolk.deps.json with the file names in its
 * licenses folder, by prefix.
 */
using System.Text.Json;

namespace Desktop.Tests;

public sealed class LicenceTests
{
    [Fact]
    public void Each_library_of_the_program_has_its_licence_beside_it()
    {
        using var program = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "roomfolk.deps.json")));
        var packages = program.RootElement.GetProperty("libraries").EnumerateObject()
            .Where(static library => library.Value.GetProperty("type").ValueEquals("package")).Select(static library => library.Name).ToList();
        // Assert.All passes on an empty list, so without this line a search that finds no packages
        // would pass as well.
        Assert.NotEmpty(packages);

        // That of "SkiaSharp" holds for "SkiaSharp.HarfBuzz/4.155.0", too.
        var licences = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "licenses")).Select(Path.GetFileNameWithoutExtension).ToList();
        // The match minds upper and lower case.
        Assert.All(packages, package => Assert.Contains(licences, licence => package.StartsWith(licence!, StringComparison.Ordinal)));
    }
}
