using System.Text;
using LanguageLocalization.Core;

namespace WorldBuilder.Scenes;

/// <summary>A text that a language lacks shows in another one, and a key that none has shows itself. Few of us read them all.</summary>
internal sealed class TextRules(List<WorldText> texts)
{
    private readonly List<WorldText> _languages = texts.FindAll(static text => text.Kind == BuiltText.Text);

    /// <summary>All languages that a game speaks have a file, with the same keys as the one that steps in for the others.</summary>
    public IEnumerable<WorldError> CheckFiles(WorldText settings, Localization spoken)
    {
        if (FileOf(spoken, spoken.FallbackLanguage) is not { } model) yield break;

        var wanted = KeysOf(model.Node);
        foreach (var language in spoken.SupportedLanguages)
        {
            if (FileOf(spoken, language) is not { } file)
            {
                yield return settings.Node.Error($"{language} has no texts: its file belongs into \"_inputFiles\" at place {(int)language}, where {(Language)0} is 0");
                continue;
            }

            var keys = KeysOf(file.Node);
            foreach (var (key, place) in keys.Where(key => !wanted.ContainsKey(key.Key))) yield return place.Error($"{model.Node.File} has no text \"{key}\".{NearestName.Hint(key, wanted.Keys)}");

            var missing = wanted.Keys.Where(key => !keys.ContainsKey(key)).ToList();
            if (missing.Count > 0) yield return file.Node.Error($"{language} lacks {string.Join(", ", missing.Select(static key => $"\"{key}\""))}");
        }
    }

    /// <summary>The keys that no language has, among components that have been built but not brought to life.</summary>
    public IEnumerable<Fault> Check(List<Component> components)
    {
        var known = _languages.SelectMany(static language => KeysOf(language.Node).Keys).ToHashSet();
        return
            from text in components.OfType<LocalizedText>()
            where !string.IsNullOrEmpty(text.Key) && !known.Contains(text.Key)
            select new Fault(text, $"\"{text.Name}\" shows the text \"{text.Key}\", which no language has.{NearestName.Hint(text.Key!, known)}");
    }

    /// <summary>A letter that no font has shows as an empty box, and one that only another font has stands out from its word.</summary>
    public IEnumerable<WorldError> CheckLetters(Localization spoken, IReadOnlyList<Font> fonts)
    {
        foreach (var language in spoken.SupportedLanguages)
        {
            if (FileOf(spoken, language) is not { } file) continue;

            var values = (file.Node["entries"]?.Items ?? []).Select(static entry => entry["value"]).Append(file.Node["languageName"]).OfType<WorldNode>().ToList();
            var letters = values.SelectMany(static value => value.AsText().EnumerateRunes()).Where(Rune.IsLetter).ToHashSet();
            if (fonts.MaxBy(font => letters.Count(letter => font.Has(letter.Value))) is not { } writer) yield break;

            foreach (var value in values)
            {
                foreach (var sign in value.AsText().EnumerateRunes().Distinct())
                {
                    var isThere = Rune.IsLetter(sign) ? writer.Has(sign.Value) : Rune.IsWhiteSpace(sign) || fonts.Any(font => font.Has(sign.Value));
                    if (!isThere) yield return value.Error($"\"{sign}\" is not in {writer.Name}, the font that {language} is written in");
                }
            }
        }
    }

    private WorldText? FileOf(Localization spoken, Language language) =>
        spoken.FileOf(language) is { } asset ? _languages.Find(text => text.Path == "texts/" + asset.Name) : null;

    private static Dictionary<string, WorldNode> KeysOf(WorldNode file) =>
        (file["entries"]?.Items ?? []).Select(static entry => entry["key"]).OfType<WorldNode>().DistinctBy(static key => key.AsText()).ToDictionary(static key => key.AsText());
}
