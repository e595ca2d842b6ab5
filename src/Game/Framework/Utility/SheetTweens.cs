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
    public static void PopIn(this Component panel) => panel.TweenDrawnSize(0, 1, SecondsToOpen).Ease(Ease.OutBack);

    /// <summary>Hides such a panel in the end. Touches reach at once what lies behind it.</summary>
    public static void PopOut(this Canvas panel) => panel.ShrinkAway().OnEnded(() => panel.GameObject.SetActive(false));

    /// <summary>For whoever hides such a panel otherwise.</summary>
    public static Tween ShrinkAway(this Component panel)
    {
        var touchable = panel.GetAllBelow<Graphic>().FindAll(static graphic => graphic.TakesHits);
        TakeHits(touchable, false);
        return panel.TweenDrawnSize(1, 0, SecondsToClose).Ease(Ease.InQuad).OnEnded(() => TakeHits(touchable, true));
    }

    /// <summary>
    /// To be called just before such a panel of pictures is hidden. It is gone at once, and touches reach what lies behind it: only a trace
    /// of it is still seen, shrinking.
    /// </summary>
    public static void PopOut(this Component panel)
    {
        if (Camera.Main is not { } view) return;

        var trace = MakeTrace("Trace", view.Transform, panel.Transform);
        if (panel.Get<SortingGroup>() is { } group)
        {
            var own = trace.GameObject.Add<SortingGroup>();
            (own.SortingLayer, own.SortingOrder) = (group.SortingLayer, group.SortingOrder);
        }

        var card = MakeTrace("Card", trace, panel.Transform);
        var size = EndGrowth(panel);
        card.LocalScale *= size;
        var order = 0;
        foreach (var part in StageRenderer.ListAll())
        {
            if (part is not SpriteRenderer picture || !picture.Transform.IsChildOf(panel.Transform)) continue;

            var isVeil = IsVeil(picture);
            var copy = MakeTrace(picture.Name, isVeil ? trace : card, picture.Transform).GameObject.Add<SpriteRenderer>();
            (copy.Sprite, copy.Color, copy.Light, copy.FlipX, copy.FlipY) = (picture.Sprite, picture.Color, picture.Light, picture.FlipX, picture.FlipY);
            copy.SortingOrder = order++;
            if (isVeil) copy.TweenNumber(Math.Clamp(size, 0, 1), 0, SecondsToClose, part => copy.Light = copy.Light.WithAlpha(part));
        }

        card.TweenScale(0, SecondsToClose).Ease(Ease.InQuad).OnEnded(() => Object.Destroy(trace.GameObject));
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

    /// <summary>A panel that was growing or shrinking goes on from there. Its veil fades, whose own colour stays as it is: a room may be saved meanwhile.</summary>
    private static Tween TweenDrawnSize(this Component panel, float from, float to, float seconds)
    {
        panel.Transform.KillTweens();
        var (parts, veils) = Part(panel);
        from = DrawnSizeOf(parts) ?? from;
        return panel.Transform.TweenNumber(from, to, seconds, size =>
        {
            Vector2 middle = panel.Transform.Position;
            Matrix3x2? shift = size == 1 ? null : Matrix3x2.CreateScale(size, new System.Numerics.Vector2(middle.x, middle.y));
            foreach (var part in parts) part.DrawnShift = shift;
            foreach (var veil in veils) veil.Light = veil.Light.WithAlpha(Math.Clamp(size, 0, 1));
        }).From(from);
    }

    /// <summary>It is there in full. Returns how large it was drawn.</summary>
    private static float EndGrowth(Component panel)
    {
        var size = DrawnSizeOf(Part(panel).Pictures) ?? 1;
        panel.Transform.KillTweens(complete: true);
        return size;
    }

    private static float? DrawnSizeOf(List<Transform> parts) => parts.Find(static part => part.DrawnShift is not null)?.DrawnShift?.M11;

    /// <summary>What grows, and what only dims the rest.</summary>
    private static (List<Transform> Pictures, List<Renderer> Veils) Part(Component panel)
    {
        List<Transform> pictures = [];
        List<Renderer> veils = [];
        Sort(panel.Transform);
        if (pictures.Count == 0)
        {
            foreach (var child in panel.Transform.Children) Sort(child);
        }

        return (pictures, veils);

        void Sort(Transform part)
        {
            var picture = part.Get<Renderer>();
            if (picture is not null && IsVeil(picture)) veils.Add(picture);
            else if (picture is not null || part != panel.Transform) pictures.Add(part);
        }
    }

    private static Transform MakeTrace(string name, Transform parent, Transform original)
    {
        var trace = new GameObject(name, parent) { HideFlags = Object.DoNotSave }.Transform;
        (trace.Position, trace.Rotation) = (original.Position, original.Rotation);
        var (size, outer) = (original.WorldScale, parent.WorldScale);
        trace.LocalScale = new Vector3(size.x / outer.x, size.y / outer.y, 1);
        return trace;
    }

    /// <summary>It fills the screen, or the view.</summary>
    private static bool IsVeil(Renderer picture) => picture.Transform is RectTransform rect
        ? rect.AnchorMin.x != rect.AnchorMax.x
        : picture.WorldBounds.Size.x > WidestSheet * Camera.Main?.WorldRect.width;

    private static void TakeHits(List<Graphic> graphics, bool takes)
    {
        foreach (var graphic in graphics) graphic.TakesHits = takes;
    }
}
