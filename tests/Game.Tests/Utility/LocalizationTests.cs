/*
 * Three small text files and a settings file are put into a Stage, and the fixture checks what
 * Localization makes of them. Lookups by key and language go straight to GetText, while labels
 * take the roundabout way: SelectLanguage changes the shared Localization.Instance, and
 * LocalizedText then rewrites the TextLabel beside it. Two tests need none of those texts: one
 * maps culture names to languages, the other reads the world's real text files from disk.
 */
using System.Globalization;
using LanguageLocalization;
using LanguageLocalization.Core;

namespace Game.Tests.Utility;

public sealed class LocalizationTests : IDisposable
{
    private readonly Stage _stage = new();

    public LocalizationTests()
    {
        _stage.Resources.AddText("texts/en", Texts(("hello", "Hello"), ("bye", "Bye")));
        // German lists its texts in another order and lacks one.
        _stage.Resources.AddText("texts/de", Texts(("bye", ""), ("hello", "Hallo"), ("only", "Nur hier")));
        _stage.Resources.AddText("texts/es", Texts(("hello", "Hola"), ("bye", "Adiós")));
        _stage.Resources.AddData("data/Localization", typeof(Localization), WorldNode.Parse(
            """
            {
              "_supportedLanguages": ["English", "German"],
              "_inputFiles": [{ "_textAsset": "en" }, { "_textAsset": "de", "_format": "CSV" }, { "_textAsset": "es" }]
            }
            """, "settings.json"));
    }

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("hello", Language.English, "Hello")]
    [InlineData("hello", Language.German, "Hallo")]
    [InlineData("hello", Language.Spanish, "Hola")]
    [InlineData("bye", Language.German, "Bye")]
    [InlineData("only", Language.German, "Nur hier")]
    [InlineData("hello", Language.Russian, "[hello]")]
    [InlineData("unheard of", Language.English, "[unheard of]")]
    public void A_text_is_found_by_its_key(string key, Language language, string text)
    {
        // The German entry for this key is empty, so the lookup complains and gives the English
        // "Bye". A language without a file, like Russian, gets the key in brackets instead, even
        // where English has the text.
        if (key == "bye") Complaints.Expect("\"bye\" has no text in German");
        // The language is handed over directly, so Spanish answers "Hola" although the settings do
        // not list it; the list matters when a language is selected.
        Assert.Equal(text, Localization.Instance.GetText(key, language));
    }

    [Fact]
    public void Shown_texts_follow_the_language()
    {
        var sign = new GameObject("sign").Add<TextLabel>();
        var text = sign.GameObject.Add<LocalizedText>();
        text.Key = "hello";
        Assert.Equal("Hello", sign.Text);

        Localization.Instance.SelectLanguage(Language.German);
        Assert.Equal("Hallo", sign.Text);

        // Not supported, though there is a file for it.
        Complaints.Expect("Spanish is not a supported language");
        Localization.Instance.SelectLanguage(Language.Spanish);
        Assert.Equal("Hallo", sign.Text);

        // An inactive label misses the change and keeps "Hallo"; it catches up when it is switched
        // on again.
        sign.GameObject.SetActive(false);
        Localization.Instance.SelectLanguage(Language.English);
        Assert.Equal("Hallo", sign.Text);
        sign.GameObject.SetActive(true);
        Assert.Equal("Hello", sign.Text);
    }

    [Fact]
    public void A_language_can_place_its_text_differently_and_the_place_stays()
    {
        var sign = new GameObject("sign").Add<TextLabel>();
        var exception = sign.GameObject.Add<LocalizedTextException>();
        // German stands here twice, and the first entry counts: the size becomes 24, not 99.
        // English has no entry, so the size is still 32 before the first change.
        exception.Languages =
        [
            new() { Language = Language.German, TextPosition = new Vector3(10, 20, 30), FontSize = 24, FontSpacing = 1.5f },
            new() { Language = Language.German, FontSize = 99 },
        ];
        sign.GameObject.Add<LocalizedText>().Key = "hello";
        Assert.Equal(32, sign.FontSize);

        Localization.Instance.SelectLanguage(Language.German);
        Localization.Instance.SelectLanguage(Language.English);
        Assert.Equal("Hello", sign.Text);
        // Going back to English changes the words but undoes nothing of the German layout. Only x
        // and y of the position arrive in AnchoredPosition.
        Assert.Equal((new Vector2(10, 20), 24, 1.5f), (((RectTransform)sign.Transform).AnchoredPosition, sign.FontSize, sign.LineSpacing));
    }

    [Theory]
    [InlineData("de-AT", Language.German)]
    [InlineData("nb-NO", Language.Norwegian)]
    [InlineData("iw-IL", Language.Hebrew)]
    [InlineData("zh-CN", Language.ChineseSimplified)]
    [InlineData("zh-Hant-HK", Language.ChineseTraditional)]
    [InlineData("zh", null)]
    [InlineData("cy-GB", null)]
    [InlineData("", null)]
    public void The_machines_language_is_recognised(string culture, Language? language) =>
        Assert.Equal(language, SystemLanguage.Of(CultureInfo.GetCultureInfo(culture)));

    [Fact]
    public void Every_language_of_the_world_has_every_text()
    {
        var home = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(home.FullName, "Roomfolk.slnx"))) home = home.Parent!;

        var keys = Directory.GetFiles(Path.Combine(home.FullName, "world", "texts"), "*.texts.json")
            .ToDictionary(file => Path.GetFileName(file), file => Keys(WorldNode.Read(file, file)));
        var all = keys.Values.SelectMany(static some => some).Distinct().ToArray();

        // Without this, a wrong folder or pattern would find no files and the check below would
        // pass over nothing.
        Assert.NotEmpty(all);
        // What is left after Except are the keys this file lacks, measured against the keys of all
        // files together.
        Assert.All(keys, file => Assert.Empty(all.Except(file.Value)));

        // Entries with an empty value are dropped, so an untranslated text counts as missing.
        static string[] Keys(WorldNode file) =>
            [.. file["entries"]!.Items.Where(static entry => entry["value"]!.AsText() != "").Select(static entry => entry["key"]!.AsText())];
    }

    /// <summary>
    /// Keys and values go into the JSON unescaped, so they must not contain quotes or backslashes.
    /// </summary>
    private static WorldNode Texts(params (string Key, string Value)[] texts) => WorldNode.Parse(
        $$"""{ "languageName": "x", "entries": [{{string.Join(", ", texts.Select(text => $$"""{ "key": "{{text.Key}}", "value": "{{text.Value}}" }"""))}}] }""", "texts.json");
}
