/*
 * Builds a game whose saves and information are wired by the two arguments of Build, then checks
 * the complaint or the stamped date. A SaveManager's GameGroup has to equal the AppGroup of the
 * information that the game names, here "family".
 */
using Platform;
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>A game's information fits its saves, and tells when it was built.</summary>
public sealed class GameRuleTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData("facts", "clan", "the GameGroup \"clan\" must be the AppGroup of \"facts\"")]
    [InlineData("fact", "family", "Did you mean \"facts\"?")]
    public void Mistakes_are_told(string information, string group, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<WorldErrors>(() => Build(information, group)).Message);

    [Fact]
    public void The_day_is_stamped()
    {
        // Taken before the build, so a midnight between the two moves the upper end of the range
        // and the test still holds.
        var before = DateTime.Today;
        Build("facts", "family");

        using var stage = new Stage();
        stage.Resources.Open(_world.Output);
        stage.Scenes.StartGame();
        Assert.InRange(GameInformations.Instance!.BuildDate, before, DateTime.Today);
    }

    /// <summary>
    /// The pair that passes is "facts" with "family".
    /// </summary>
    private void Build(string information, string group)
    {
        _world.Write("home/game.json", $$"""{ "title": "Home", "information": "{{information}}", "scenes": ["boot"] }""");
        _world.Write("home/boot.scene.json", "[]");
        _world.Write("home/data.json", $$"""{ "facts": { "GameInformations": { "AppGroup": "family" } }, "saves": { "SaveManager": { "GameGroup": "{{group}}" } } }""");
        _world.BuildTexts();
    }
}
