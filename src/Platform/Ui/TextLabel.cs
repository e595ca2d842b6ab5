using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Shows text in its rectangle, broken into lines where it gets too wide.</summary>
public sealed class TextLabel : Graphic
{
    private readonly TextLayout _layout = new() { IsRich = true };
    private float _fontSize = 32;

    public string Text
    {
        get => _layout.Text;
        set => _layout.Text = value;
    }

    /// <summary>In canvas units; 0 shows nothing.</summary>
    public float FontSize
    {
        get => _fontSize;
        set => _layout.FontSize = _fontSize = value;
    }

    /// <summary>Distance of lines, 1 being the font's own.</summary>
    public float LineSpacing
    {
        get => _layout.LineSpacing;
        set => _layout.LineSpacing = value;
    }

    /// <summary>
    /// Where in the rectangle the text lies. Left is where reading begins: text that is read from the right lies on the
    /// other side.
    /// </summary>
    public TextAnchor Anchor { get; set; } = TextAnchor.MiddleCenter;

    public FontStyle FontStyle
    {
        get => _layout.Style;
        set => _layout.Style = value;
    }

    public bool IsRichText
    {
        get => _layout.IsRich;
        set => _layout.IsRich = value;
    }

    /// <summary>Null is the default one.</summary>
    public Font? Font
    {
        get => _layout.Font;
        set => _layout.Font = value;
    }

    /// <summary>Of the text's language, for letters that the font lacks. Whoever sets the text says it anew; it is not saved.</summary>
    public Font? Lettering
    {
        get => _layout.Lettering;
        set => _layout.Lettering = value;
    }

    /// <summary>Where the text lies, in the object's own space. Long words may stick out of the rectangle.</summary>
    public Rect TextArea
    {
        get
        {
            var rect = Rect;
            var column = Column;
            _layout.Width = rect.width;
            _layout.Alignment = (TextAlignment)column;
            var size = _layout.Size;
            return new Rect(
                rect.x + (rect.width - size.x) * column / 2,
                rect.y + (rect.height - size.y) * (2 - (int)Anchor / 3) / 2,
                size.x, size.y);
        }
    }

    private protected override Rect Area
    {
        get
        {
            var (rect, text) = (Rect, TextArea);
            return Rect.FromMinMax(Vector2.Min(rect.Min, text.Min), Vector2.Max(rect.Max, text.Max));
        }
    }

    /// <summary>0 for the left, 1 for the middle, 2 for the right.</summary>
    private int Column => TextDirection.IsRightToLeft(Text) ? 2 - (int)Anchor % 3 : (int)Anchor % 3;

    private protected override void Paint(DrawBuffer buffer, in Matrix4x4 place, Color color)
    {
        if (FontSize <= 0) return;

        var area = TextArea;
        buffer.Use(null, Material);
        buffer.AddText(_layout, Matrix4x4.CreateTranslation(area.x, area.Max.y, 0) * place, color);
    }
}
