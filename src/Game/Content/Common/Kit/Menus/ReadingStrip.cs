using LanguageLocalization.Core;

namespace Content.Common;

/// <summary>A row to slide, which begins where reading does: at the right in some languages.</summary>
[SavedLast, Needs(typeof(RectTransform))]
public class ReadingStrip : Behaviour
{
    private const float Spacing = 16;
    private const float Margin = 30;

    /// <summary>To be called whenever it comes into view.</summary>
    public virtual void Show() => LayOut(Transform.GetChild(0));

    /// <param name="present">Comes as near to the middle as the ends let it.</param>
    protected void LayOut(Transform present)
    {
        var strip = (RectTransform)Transform;
        var parts = strip.Children.Cast<RectTransform>().ToList();
        if (Localization.Instance.RunsFromRight) parts.Reverse();
        var length = 2 * Margin - Spacing + parts.Sum(part => part.Rect.width + Spacing);
        strip.Resize(strip.Rect.Size with { x = length });

        var start = Margin;
        foreach (var part in parts)
        {
            part.LocalPosition = new Vector3(start + part.Rect.width / 2, part.LocalPosition.y);
            start += part.Rect.width + Spacing;
        }

        var window = ((RectTransform)strip.Parent!).Rect;
        var place = window.x + window.width / 2 - present.LocalPosition.x;
        strip.LocalPosition = new Vector3(Math.Clamp(place, MathF.Min(window.Max.x - length, window.x), window.x), strip.LocalPosition.y);
    }
}
