using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace LanguageLocalization.Core;

/// <summary>
/// The texts of the game in all its languages, and the language of the moment. Designers list one text file for each
/// language, in the order of the languages' numbers.
/// </summary>
public class Localization : DataAsset
{
    private const string ResourceName = "Localization";
    private const string ChosenKey = "language";
    private const string KeyNotFound = "[{0}]";

    private static readonly ConditionalWeakTable<Stage, Localization> s_instances = [];

    /// <summary>Empty for all.</summary>
    [Saved] private List<Language> _supportedLanguages = [];

    [Saved] private Language _selectedLanguage;
    [Saved] private Language _fallbackLanguage;
    [Saved] private List<LocalizationAsset> _inputFiles = [];

    /// <summary>Raised when another language has been selected.</summary>
    [SavedKey(0xD048EEE3)] public LocalizeEvent Localize = new();

    private readonly Dictionary<Language, Dictionary<string, string?>> _texts = [];
    private readonly Dictionary<Language, Font> _lettering = [];

    /// <summary>As the disk had it last. Where it refuses a new choice, the old one there is no news.</summary>
    private Language? _knownChoice;

    /// <summary>The settings of this game; without any, texts show their keys.</summary>
    public static Localization Instance => s_instances.GetValue(Stage.Current, static stage =>
        stage.Resources.Has<Localization>(ResourceName) ? stage.Resources.Get<Localization>(ResourceName)! : Create<Localization>());

    public Language SelectedLanguage => _selectedLanguage;

    /// <summary>Whatever follows each other does so from the right.</summary>
    public bool RunsFromRight => _selectedLanguage is Language.Arabic or Language.Hebrew;

    /// <summary>Steps in where a text is empty.</summary>
    public Language FallbackLanguage
    {
        get => _fallbackLanguage;
        set => _fallbackLanguage = value;
    }

    public IReadOnlyList<Language> SupportedLanguages => _supportedLanguages.Count > 0 ? _supportedLanguages : Enum.GetValues<Language>();

    /// <summary>Begins with what was chosen last, in whichever game, or else with the language of the player's machine.</summary>
    public static void SelectFirstLanguage()
    {
        if (!Instance.TakeNewChoice()) TryToSelect(SystemLanguage.Of(CultureInfo.CurrentUICulture));
    }

    /// <summary>Another game may have chosen meanwhile.</summary>
    public static void SelectChosenLanguage() => Instance.TakeNewChoice();

    public bool IsSupported(Language language) => SupportedLanguages.Contains(language);

    /// <summary>The file that a language's texts stand in.</summary>
    public TextAsset? FileOf(Language language) => _inputFiles.ElementAtOrDefault((int)language)?.TextAsset;

    /// <summary>Changes the language of all texts that show.</summary>
    public void SelectLanguage(Language selected)
    {
        if (!IsSupported(selected))
        {
            Log.Warning($"{selected} is not a supported language.", this);
            return;
        }

        if (selected == _selectedLanguage) return;

        _selectedLanguage = selected;
        Localize.Invoke();
    }

    /// <summary>The player wants this one: all games go by it, until another one is chosen.</summary>
    public void ChooseLanguage(Language chosen)
    {
        SelectLanguage(chosen);
        if (_selectedLanguage != chosen) return;

        var choices = Stage.Current.Storage.ReadChoices();
        choices.Set(ChosenKey, chosen.ToString());
        choices.Flush();
        _knownChoice = ReadChoice();
    }

    /// <summary>The text in the language of the moment.</summary>
    public string GetText(string key) => GetText(key, _selectedLanguage);

    /// <summary>The text, or the key in brackets where no file has it. An empty text gives that of the fallback language.</summary>
    public string GetText(string key, Language language)
    {
        if (TextsOf(language).GetValueOrDefault(key ??= "") is { Length: > 0 } text) return text;
        if ((int)language < 0 || (int)language >= _inputFiles.Count || !IsKnown(key)) return string.Format(CultureInfo.InvariantCulture, KeyNotFound, key);

        Log.Warning($"\"{key}\" has no text in {language}; {_fallbackLanguage} takes its place.", this);
        return TextsOf(_fallbackLanguage).GetValueOrDefault(key) ?? "";
    }

    /// <summary>What those who speak a language call it.</summary>
    public string NameOf(Language language) => ReadFile(language).languageName ?? "";

    /// <summary>The font that has all letters of a language.</summary>
    public Font LetteringOf(Language language)
    {
        if (_lettering.TryGetValue(language, out var font)) return font;
        return _lettering[language] = Font.Default.WriterOf(string.Concat(TextsOf(language).Values)) ?? Font.Default;
    }

    private static Language? ReadChoice() => Enum.TryParse(Stage.Current.Storage.ReadChoices().GetString(ChosenKey), out Language chosen) ? chosen : null;

    private bool TakeNewChoice()
    {
        var before = _knownChoice;
        _knownChoice = ReadChoice();
        return _knownChoice != before && TryToSelect(_knownChoice);
    }

    private static bool TryToSelect(Language? wanted)
    {
        if (wanted is not { } language || !Instance.IsSupported(language)) return false;

        Instance.SelectLanguage(language);
        return true;
    }

    /// <summary>Whether any language has it.</summary>
    private bool IsKnown(string key) => Enumerable.Range(0, _inputFiles.Count).Any(language => TextsOf((Language)language).ContainsKey(key));

    /// <summary>Read once somebody asks for that language.</summary>
    private Dictionary<string, string?> TextsOf(Language language)
    {
        if (_texts.TryGetValue(language, out var texts)) return texts;

        _texts[language] = texts = [];
        foreach (var entry in ReadFile(language).entries ?? [])
        {
            if (entry?.key is { } key) texts[key] = entry.value;
        }

        return texts;
    }

    private LanguageObject ReadFile(Language language)
    {
        if (FileOf(language) is not { } file) return new LanguageObject();

        try
        {
            return Json.Read<LanguageObject>(file.Text);
        }
        catch (JsonException error)
        {
            Log.Error($"The texts of {file.Name} cannot be read: {error.Message}", this);
            return new LanguageObject();
        }
    }
}
