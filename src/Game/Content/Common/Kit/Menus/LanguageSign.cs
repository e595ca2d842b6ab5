using Framework.Core;
using LanguageLocalization.Core;

namespace Content.Common;

/// <summary>
/// What is written on it shows in another language each time. The game speaks on in its own, and so does the sign once the room is left.
/// </summary>
[SavedLast]
public class LanguageSign : Behaviour, IPutToRest
{
    private Language? _shown;

    public void ShowNext()
    {
        var texts = Localization.Instance;
        var known = texts.SupportedLanguages.ToList();
        _shown = known[(known.IndexOf(_shown ?? texts.SelectedLanguage) + 1) % known.Count];
        GetBelow<LocalizedText>()?.SayIn(_shown.Value);
    }

    public void PutToRest()
    {
        if (_shown is null) return;

        _shown = null;
        GetBelow<LocalizedText>()?.SayIn(Localization.Instance.SelectedLanguage);
    }
}
