using System.Globalization;

namespace LanguageLocalization.Core;

/// <summary>Which of the game's languages the player's machine speaks.</summary>
public static class SystemLanguage
{
    /// <summary>Null for one that is not among them, also for Chinese that does not say which script.</summary>
    public static Language? Of(CultureInfo culture)
    {
        for (var at = culture; at.Name != ""; at = at.Parent)
        {
            if (Find(at.Name) is { } language) return language;
        }

        return null;
    }

    private static Language? Find(string name) => name switch
    {
        "en" => Language.English,
        "de" => Language.German,
        "es" => Language.Spanish,
        "ru" => Language.Russian,
        "ja" => Language.Japanese,
        "ko" => Language.Korean,
        "zh-Hans" or "zh-CN" or "zh-SG" => Language.ChineseSimplified,
        "zh-Hant" or "zh-TW" or "zh-HK" or "zh-MO" => Language.ChineseTraditional,
        "ar" => Language.Arabic,
        "da" => Language.Danish,
        "nl" => Language.Dutch,
        "fi" => Language.Finnish,
        "fr" => Language.French,
        "he" or "iw" => Language.Hebrew, // The second names are those of older systems.
        "id" or "in" => Language.Indonesian,
        "it" => Language.Italian,
        "no" or "nb" or "nn" => Language.Norwegian,
        "pt" => Language.Portuguese,
        "ro" => Language.Romanian,
        "sv" => Language.Swedish,
        "tr" => Language.Turkish,
        _ => null,
    };
}
