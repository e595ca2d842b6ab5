/*
 * Builds the texts of a small world in which one thing at a time is wrong, and checks the
 * complaint. The test runner makes a new instance for each row of data, so each row starts with a
 * fresh SmallWorld and disposes of it afterwards. The test writes texts, settings and a scene,
 * builds the pictures, adds a font and only then builds the texts.
 */
using Desktop;
using WorldBuilder.Scenes;

namespace WorldBuilder.Tests;

/// <summary>Whatever language a child reads, all is written in it, and with letters that the game has.</summary>
public sealed class TextRuleTests : IDisposable
{
    private readonly SmallWorld _world = new();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The first row is the sound case, where a null complaint means that the build must not throw;
    /// the others each change one argument of it. English has "cat" and "dog" throughout.
    /// </summary>
    [Theory]
    [InlineData("cat, dog", "English, German", "cat", null)]
    [InlineData("cat", "English, German", "cat", "german.texts.json:1: German lacks \"dog\"")]
    [InlineData("cat, dogg", "English, German", "cat", "german.texts.json:2: texts/english.texts.json has no text \"dogg\". Did you mean \"dog\"?")]
    [InlineData("cat, dog=Hund ж!", "English, German", "cat", "german.texts.json:2: \"ж\" is not in Baloo2_700Bold, the font that German is written in")]
    [InlineData("cat, dog", "English, German", "cta", "\"Label\" shows the text \"cta\", which no language has. Did you mean \"cat\"?")]
    [InlineData("cat, dog", "English, German, Spanish", "cat", "Spanish has no texts: its file belongs into \"_inputFiles\" at place 2, where English is 0")]
    public void Mistakes_are_told(string german, string spoken, string shown, string? complaint)
    {
        _world.Write("texts/english.texts.json", Texts("cat, dog"));
        // Texts puts its entries on the second line of the file, which is why complaints about an
        // entry say "json:2". A text without "=" serves as both key and value, while "dog=Hund"
        // has the key "dog" and the value "Hund".
        _world.Write("texts/german.texts.json", Texts(german));
        _world.Write("texts/data.json", $$"""
            { "Localization": { "Localization": {
              "_supportedLanguages": [{{string.Join(", ", spoken.Split(", ").Select(static one => $"\"{one}\""))}}],
              "_inputFiles": [{ "_textAsset": "english" }, { "_textAsset": "german" }] } } }
            """);
        _world.Write("games/home/menu.scene.json", $$"""
            [ { "name": "Label", "components": { "TextLabel": {}, "LocalizedText": { "_key": "{{shown}}" } } } ]
            """);
        _world.Write("games/home/game.json", """{ "title": "Home", "scenes": ["menu"] }""");
        _world.Write("things/pictures.json", "{}");
        // Must come before AddFont, which copies into Output: copying does not create a missing
        // folder.
        _world.BuildPictures();
        AddFont("Baloo2_700Bold");

        // The complaint need only be part of the message.
        if (complaint is null) _world.BuildTexts();
        else Assert.Contains(complaint, Assert.Throws<WorldErrors>(_world.BuildTexts).Message);
    }

    /// <param name="texts">Their keys, and what some say: "cat, dog=Hund".</param>
    private static string Texts(string texts) =>
        $"{{ \"entries\": [\n{string.Join(", ", from text in texts.Split(", ") select $"{{ \"key\": \"{text.Split('=')[0]}\", \"value\": \"{text.Split('=')[^1]}\" }}")} ] }}";

    /// <summary>As the build step left it for the real world.</summary>
    private void AddFont(string name)
    {
        _world.Write("fonts.json", "[{}]");
        // The font is the real one, because the row with "ж" depends on which letters it has.
        File.Copy(Path.Combine(WorldFolder.Find(), "fonts", name + ".ttf"), Path.Combine(_world.Output, name + ".ttf"));
        File.WriteAllText(Path.Combine(_world.Output, "fonts.json"), $"[\"{name}.ttf\"]");
    }
}
