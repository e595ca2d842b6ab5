namespace LanguageLocalization.Core;

/// <summary>Shows a text of the game on the label beside it.</summary>
public class LocalizedText : LocalizedTextComponent<TextLabel>
{
    protected override void SetText(TextLabel control, string localized, Language language) =>
        (control.Text, control.Lettering) = (localized, Localization.Instance.LetteringOf(language));

    protected override void Format(LocalizedTextException format, TextLabel control) => format.Format(control);
}
