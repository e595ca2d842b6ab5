/*
 * A click only passes the language on to Localization; the mark is set by comparing with the
 * selected language, in StandFor, on enabling and whenever Localize is raised.
 */
using LanguageLocalization.Core;

namespace Content.Common;

/// <summary>Chooses the language that it is written in.</summary>
[SavedLast, Needs(typeof(Button))]
public class LanguageButton : Behaviour
{
    public Language Language;

    /// <summary>Shows that this is the language of the moment.</summary>
    public GameObject? Mark;

    public void StandFor(Language language)
    {
        Language = language;
        GetBelow<TextLabel>()?.Text = Localization.Instance.NameOf(language);
        ShowChoice();
    }

    protected override void WhenCreated() => Get<Button>()!.OnClicked += Choose;

    protected override void WhenEnabled()
    {
        Localization.Instance.Localize.OnRaised += ShowChoice;
        // Localize may have been raised while this was disabled and not listening, so the mark is
        // compared afresh.
        ShowChoice();
    }

    protected override void WhenDisabled() => Localization.Instance.Localize.OnRaised -= ShowChoice;

    private void Choose() => Localization.Instance.ChooseLanguage(Language);

    private void ShowChoice() => Mark.OrNull()?.SetActive(Localization.Instance.SelectedLanguage == Language);
}
