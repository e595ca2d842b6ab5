using Content.Common;
using LanguageLocalization.Core;

namespace WorldBuilder.Scenes;

/// <summary>A text that a language lacks shows in another one, and a key that none has shows itself. Few of us read them all.</summary>
internal sealed class TextRules(List<WorldText> texts)
{
    private readonly List<WorldText> _languages = texts.FindAll(static text => text.Kind == BuiltText.Text);
    private readonly HashSet<Language> _buttons = [];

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
        foreach (var button in components.OfType<LanguageButton>()) _buttons.Add(button.Language);

        var known = _languages.SelectMany(static language => KeysOf(language.Node).Keys).ToHashSet();
        return
            from text in components.OfType<LocalizedText>()
            where !string.IsNullOrEmpty(text.Key) && !known.Contains(text.Key)
            select new Fault(text, $"\"{text.Name}\" shows the text \"{text.Key}\", which no language has.{NearestName.Hint(text.Key!, known)}");
    }

    /// <summary>Once all menus have been checked: what the game speaks can be chosen, and what can be chosen is spoken.</summary>
    public IEnumerable<string> CheckButtons(Localization spoken)
    {
        if (_buttons.Count == 0) yield break;

        foreach (var language in spoken.SupportedLanguages.Except(_buttons)) yield return $"nobody can choose {language}: give it a \"language-button\" beside the others";
        foreach (var language in _buttons.Except(spoken.SupportedLanguages)) yield return $"the button for {language} does nothing: \"_supportedLanguages\" lacks it";
    }

    private WorldText? FileOf(Localization spoken, Language language) =>
        spoken.FileOf(language) is { } asset ? _languages.Find(text => text.Path == "texts/" + asset.Name) : null;

    private static Dictionary<string, WorldNode> KeysOf(WorldNode file) =>
        (file["entries"]?.Items ?? []).Select(static entry => entry["key"]).OfType<WorldNode>().DistinctBy(static key => key.AsText()).ToDictionary(static key => key.AsText());
}
