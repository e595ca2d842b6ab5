using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Utility;

/// <summary>How sheets, books and cards come up over a room, and go.</summary>
public static class SheetTweens
{
    private const float SecondsToOpen = 0.35f;
    private const float SecondsToClose = 0.18f;

    /// <summary>Of the view.</summary>
    private const float WidestSheet = 0.95f;

    public static Tween PopUp(this Transform sheet) => sheet.TweenScale(1, SecondsToOpen).Ease(Ease.OutBack);

    /// <summary>The same for a panel that is there at once, and answers already: it is only drawn growing, all about its middle.</summary>
    public static void PopIn(this Component panel)
    {
        List<Transform> parts = [];
        Gather(panel.Transform);
        if (parts.Count == 0)
        {
            foreach (var child in panel.Transform.Children) Gather(child);
        }

        panel.TweenNumber(0, 1, SecondsToOpen, size =>
        {
            Vector2 middle = panel.Transform.Position;
            Matrix3x2? shift = size == 1 ? null : Matrix3x2.CreateScale(size, new System.Numerics.Vector2(middle.x, middle.y));
            foreach (var part in parts) part.DrawnShift = shift;
        }).Ease(Ease.OutBack).From(0);

        void Gather(Transform part)
        {
            var picture = part.Get<Renderer>();
            if (picture is not null && IsVeil(picture)) FadeIn(picture);
            else if (picture is not null || part != panel.Transform) parts.Add(part);
        }
    }

    /// <summary>Touches reach at once what lies behind it.</summary>
    public static Tween FoldAway(this Transform sheet)
    {
        var touchable = sheet.GetAllBelow<Graphic>().FindAll(static graphic => graphic.TakesHits);
        TakeHits(touchable, false);
        return sheet.TweenScale(0, SecondsToClose).Ease(Ease.InQuad).OnEnded(() => TakeHits(touchable, true));
    }

    /// <summary>Dims what lies behind a sheet, and keeps touches from it.</summary>
    public static Tween Dim(this Image veil, float alpha)
    {
        veil.TakesHits = true;
        return veil.TweenAlpha(alpha, SecondsToClose);
    }

    public static Tween Clear(this Image veil)
    {
        veil.TakesHits = false;
        return veil.TweenAlpha(0, SecondsToClose);
    }

    /// <summary>It fills the screen, or the view.</summary>
    private static bool IsVeil(Renderer picture) => picture.Transform is RectTransform rect
        ? rect.AnchorMin.x != rect.AnchorMax.x
        : picture.WorldBounds.Size.x > WidestSheet * Camera.Main?.WorldRect.width;

    /// <summary>Its own colour stays as it is: a room may be saved meanwhile.</summary>
    private static void FadeIn(Renderer veil)
    {
        var light = veil.Light.WithAlpha(1);
        veil.TweenNumber(0, 1, SecondsToClose, part => veil.Light = light.WithAlpha(part)).From(0);
    }

    private static void TakeHits(List<Graphic> graphics, bool takes)
    {
        foreach (var graphic in graphics) graphic.TakesHits = takes;
    }
}
