using LanguageLocalization.Core;

namespace Content.Common;

/// <summary>Changes the language of the game, each time to the next one that it knows.</summary>
[SavedLast]
public class LanguageSign : Behaviour
{
    public void ShowNext()
    {
        var texts = Localization.Instance;
        var known = texts.SupportedLanguages;
        var present = 0;
        for (var i = 0; i < known.Count; i++)
        {
            if (known[i] == texts.SelectedLanguage) present = i;
        }

        if (known.Count > 0) texts.ChooseLanguage(known[(present + 1) % known.Count]);
    }
}
