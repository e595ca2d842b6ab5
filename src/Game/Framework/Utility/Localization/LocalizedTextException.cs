using LanguageLocalization.Core;

namespace LanguageLocalization;

/// <summary>
/// Places and sizes a label differently in some languages. What one language has set stays until another one says
/// otherwise.
/// </summary>
public class LocalizedTextException : Behaviour
{
    public List<FormatException> Languages = [];

    /// <summary>Applies what is said of the language of the moment, if anything is.</summary>
    public void Format(TextLabel text)
    {
        if (GetCorrectFormat(Localization.Instance.SelectedLanguage) is not { } format) return;

        if (text.Transform is RectTransform rect) rect.AnchoredPosition = format.TextPosition;
        text.FontSize = format.FontSize;
        text.LineSpacing = format.FontSpacing;
    }

    public FormatException? GetCorrectFormat(Language language) => Languages.Find(format => format.Language == language);

    [Serializable]
    public class FormatException
    {
        public Language Language;

        /// <summary>From the label's anchors; the depth plays no part.</summary>
        public Vector3 TextPosition;

        public int FontSize;
        public float FontSpacing = 1;
    }
}
