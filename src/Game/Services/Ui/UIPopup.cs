using Framework.Core;
using Framework.Utility;
using LanguageLocalization.Core;
using Services.CrossPromo.UI;

namespace Services.UI;

/// <summary>A panel with something to say.</summary>
public class UIPopup : UIObject
{
    [NotSaved]
    public TextLabel? Message;

    protected override bool IsSheet => true;

    public override void Show()
    {
        base.Show();
        Overlays.Add(this);
        this.PopIn();
    }

    /// <param name="message">The key of a text where the label is localized, and otherwise the text itself.</param>
    public virtual void SetMessage(string message)
    {
        if (Message!.Get<LocalizedText>() is { } localized) localized.Key = message;
        else Message.Text = message;
    }
}
