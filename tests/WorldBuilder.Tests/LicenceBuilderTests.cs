/*
 * Gathers the licences of a made-up world's packages into the output and checks that a package
 * without one stops the build.
 */
using Platform;
using WorldBuilder.Cache;

namespace WorldBuilder.Tests;

public sealed class LicenceBuilderTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void No_package_goes_along_without_its_licence()
    {
        // One package brings its licence, one has none, and one has no folder at all, which must
        // not stop the second build.
        _world.Write("package.json", """{ "dependencies": { "@fonts/curly": "1.0.0", "stars": "1.0.0", "not-fetched": "1.0.0" } }""");
        _world.Write("node_modules/@fonts/curly/package.json", "{}");
        _world.Write("node_modules/@fonts/curly/LICENSE_FONT", "free letters");
        _world.Write("node_modules/stars/package.json", "{}");
        Assert.Contains("licenses/stars.txt", Assert.Throws<WorldError>(Build).Message);

        _world.Write("licenses/stars.txt", "free stars");
        Build();

        // Sorted, since a folder's files are listed in no promised order.
        var texts = Directory.GetFiles(Path.Combine(_world.Output, "licenses")).Order().Select(File.ReadAllText);
        Assert.Equal(["free letters", "free stars"], texts);
    }

    private void Build() => LicenceBuilder.Build(_world.Folder, WorldPackages.Fetch(_world.Folder, TextWriter.Null), _world.Output);
}
