using Framework.Utility;
using LanguageLocalization.Core;

namespace Content.Common;

/// <summary>A button for each language of the game, with the present one in the middle. They are made when somebody first looks for them.</summary>
[SavedLast]
public class LanguageStrip : ReadingStrip
{
    /// <summary>Copied for each language.</summary>
    [RequiredField]
    public LanguageButton Button = null!;

    /// <summary>The buttons take them in turn.</summary>
    public Sprite[] Looks = [];

    public override void Show()
    {
        var texts = Localization.Instance;
        if (Transform.ChildCount == 0) MakeButtons(texts);
        LayOut(Transform.Children.FirstOrDefault(button => button.Get<LanguageButton>()!.Language == texts.SelectedLanguage) ?? Transform.GetChild(0));
    }

    private void MakeButtons(Localization texts)
    {
        for (var i = 0; i < texts.SupportedLanguages.Count; i++)
        {
            var button = Object.Copy(Button, Transform);
            button.Name = texts.SupportedLanguages[i].ToString();
            button.StandFor(texts.SupportedLanguages[i]);
            button.Get<Image>()!.Sprite = Looks[i % Looks.Length];
        }
    }
}
