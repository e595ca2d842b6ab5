namespace Platform;

/// <summary>Tells the row or column around it how large it would like to be. Animating it opens and closes its slot.</summary>
[Needs(typeof(RectTransform))]
public sealed class LayoutElement : Behaviour
{
    /// <summary>Below 0 the rectangle keeps its own width.</summary>
    public float PreferredWidth { get; set; } = -1;

    /// <summary>Below 0 the rectangle keeps its own height.</summary>
    public float PreferredHeight { get; set; } = -1;

    internal void Apply(RectTransform rect)
    {
        if (!Enabled) return;

        var size = rect.Rect.Size;
        rect.Resize(new Vector2(PreferredWidth < 0 ? size.x : PreferredWidth, PreferredHeight < 0 ? size.y : PreferredHeight));
    }
}
