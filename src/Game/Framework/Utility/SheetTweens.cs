using Matrix3x2 = System.Numerics.Matrix3x2;

namespace Framework.Utility;

/// <summary>How sheets, books and cards come up over a room, and go; and how things and pictures do so within it.</summary>
public static class SheetTweens
{
    private const float SecondsToOpen = 0.35f;
    private const float SecondsToClose = 0.18f;

    /// <summary>Of the view.</summary>
    private const float WidestSheet = 0.95f;

    public static Tween PopUp(this Transform sheet) => sheet.TweenScale(1, SecondsToOpen).Ease(Ease.OutBack);

    /// <summary>The same for a panel that is there at once, and answers already: it is only drawn growing, all about its middle.</summary>
    public static void PopIn(this Component panel) => panel.TweenDrawnSize(0, 1, SecondsToOpen).Ease(Ease.OutBack);

    /// <summary>For whoever hides such a panel in the end. Touches reach at once what lies behind it.</summary>
    public static Tween ShrinkAway(this Component panel) => panel.LetTouchesThrough(panel.TweenDrawnSize(1, 0, SecondsToClose));

    /// <summary>
    /// To be called just before such a panel of pictures is hidden. It is gone at once, and touches reach what lies behind it: only a trace
    /// of it is still seen, shrinking.
    /// </summary>
    public static void PopOut(this Component panel)
    {
        if (Camera.Main is { } view) MakeTrace(panel, view.Transform);
        panel.Transform.KillTweens(complete: true);
    }

    /// <summary>To be called just before a thing of the room is hidden or gone, whose trace stays where it was.</summary>
    public static void LeaveTrace(this Component thing)
    {
        if (thing.GameObject.IsActiveInHierarchy && thing.Transform.WorldScale.x != 0) MakeTrace(thing, thing.Transform.Parent);
    }

    /// <summary>A new thing of the room is drawn growing, whatever else moves it meanwhile.</summary>
    public static void Emerge(this Component thing)
    {
        var pictures = Part(thing).Pictures;
        thing.TweenNumber(0, 1, SecondsToOpen, size => DrawAt(size, pictures, thing.Transform.Position)).Ease(Ease.OutBack).OnEnded(() => DrawAt(1, pictures, default)).From(0);
    }

    /// <summary>Shows an object in the place of another one; either may be missing. If both are pictures, it stretches out of that one.</summary>
    public static void TakePlaceOf(this GameObject? part, GameObject? other)
    {
        var before = other.OrNull() is { IsActiveInHierarchy: true } seen ? seen.Get<SpriteRenderer>()?.GetSeenBounds() : null;
        other.OrNull()?.SetActive(false);
        part.OrNull()?.SetActive(true);
        if (before is { } start) part.OrNull()?.Get<SpriteRenderer>()?.StretchFrom(start);
    }

    /// <summary>Where a picture shows, which may be stretching yet.</summary>
    public static Bounds GetSeenBounds(this SpriteRenderer picture)
    {
        var bounds = picture.WorldBounds;
        if (picture.Transform.DrawnShift is not { } shift) return bounds;

        var middle = System.Numerics.Vector2.Transform(new(bounds.center.x, bounds.center.y), shift);
        return new Bounds(new Vector3(middle.X, middle.Y, bounds.center.z), new Vector3(bounds.Size.x * shift.M11, bounds.Size.y * shift.M22, bounds.Size.z));
    }

    /// <summary>It is drawn stretching from where the picture before it was.</summary>
    public static void StretchFrom(this SpriteRenderer picture, Bounds before)
    {
        if (!picture.GameObject.IsActiveInHierarchy || before == picture.WorldBounds) return;

        // Whatever it belongs to may hop meanwhile.
        var start = before.center - picture.Transform.Position;
        picture.TweenNumber(0, 1, SecondsToOpen, part =>
        {
            var now = picture.WorldBounds;
            var way = (picture.Transform.Position + start - now.center) * (1 - part);
            picture.Transform.DrawnShift = Matrix3x2.CreateScale(ShareOf(before.Size.x, now.Size.x, part), ShareOf(before.Size.y, now.Size.y, part), new(now.center.x, now.center.y))
                * Matrix3x2.CreateTranslation(way.x, way.y);
        }).Ease(Ease.OutBack).OnEnded(() => picture.OrNull()?.Transform.DrawnShift = null).From(0);

        static float ShareOf(float before, float now, float part) => now > 0 ? Maths.Lerp(before / now, 1, part) : 1;
    }

    /// <summary>Touches reach at once what lies behind it.</summary>
    public static Tween FoldAway(this Transform sheet) => sheet.LetTouchesThrough(sheet.TweenScale(0, SecondsToClose));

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
            DrawAt(size, parts, panel.Transform.Position);
            foreach (var veil in veils) veil.Light = veil.Light.WithAlpha(Math.Clamp(size, 0, 1));
        }).From(from);
    }

    private static void DrawAt(float size, List<Transform> parts, Vector2 middle)
    {
        Matrix3x2? shift = size == 1 ? null : Matrix3x2.CreateScale(size, new System.Numerics.Vector2(middle.x, middle.y));
        foreach (var part in parts) part.DrawnShift = shift;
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

    /// <summary>As it is seen just now: it may have been growing yet, or gliding.</summary>
    private static void MakeTrace(Component panel, Transform? under)
    {
        var trace = MakeTrace("Trace", under, panel.Transform);
        if (panel.Get<SortingGroup>() is { } group)
        {
            var own = trace.GameObject.Add<SortingGroup>();
            (own.SortingLayer, own.SortingOrder) = (group.SortingLayer, group.SortingOrder);
        }

        var card = MakeTrace("Card", trace, panel.Transform);
        var order = 0;
        foreach (var part in StageRenderer.ListAll())
        {
            if (part is not SpriteRenderer picture || !picture.Transform.IsChildOf(panel.Transform)) continue;

            var isVeil = IsVeil(picture);
            var copy = MakeTrace(picture.Name, isVeil ? trace : card, picture.Transform).GameObject.Add<SpriteRenderer>();
            (copy.Sprite, copy.Color, copy.Light, copy.FlipX, copy.FlipY) = (picture.Sprite, picture.Color, picture.Light, picture.FlipX, picture.FlipY);
            (copy.DrawMode, copy.Size) = (picture.DrawMode, picture.Size);
            copy.SortingOrder = order++;
            copy.Transform.DrawnShift = picture.Transform.GetShiftWithin(panel.Transform.Parent);
            if (isVeil) copy.TweenNumber(copy.Light.a, 0, SecondsToClose, part => copy.Light = copy.Light.WithAlpha(part));
        }

        card.TweenScale(0, SecondsToClose).Ease(Ease.InQuad).OnEnded(() =>
        {
            if (trace != null) Object.Destroy(trace.GameObject);
        });
    }

    private static Transform MakeTrace(string name, Transform? parent, Transform original)
    {
        var trace = new GameObject(name, original.GameObject.Scene) { HideFlags = Object.DoNotSave }.Transform;
        trace.SetParent(parent);
        (trace.Position, trace.Rotation) = (original.Position, original.Rotation);
        var (size, outer) = (original.WorldScale, parent?.WorldScale ?? Vector3.One);
        trace.LocalScale = new Vector3(size.x / outer.x, size.y / outer.y, 1);
        return trace;
    }

    /// <summary>It fills the screen, or the view.</summary>
    private static bool IsVeil(Renderer picture) => picture.Transform is RectTransform rect
        ? rect.AnchorMin.x != rect.AnchorMax.x
        : picture.WorldBounds.Size.x > WidestSheet * Camera.Main?.WorldRect.width;

    /// <summary>While it shrinks.</summary>
    private static Tween LetTouchesThrough(this Component sheet, Tween shrinking)
    {
        var touchable = sheet.GetAllBelow<Graphic>().FindAll(static graphic => graphic.TakesHits);
        TakeHits(false);
        return shrinking.Ease(Ease.InQuad).OnEnded(() => TakeHits(true));

        void TakeHits(bool takes)
        {
            foreach (var graphic in touchable) graphic.TakesHits = takes;
        }
    }
}
