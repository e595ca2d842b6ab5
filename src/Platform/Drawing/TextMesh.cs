namespace Platform;

/// <summary>Text that stands in the world like any other thing; the mesh renderer beside it draws it.</summary>
[Needs(typeof(MeshRenderer))]
public sealed class TextMesh : Component, IHasColor
{
    /// <summary>The letters' size when no font size is set.</summary>
    private const int StandardFontSize = 13;

    /// <summary>How many units of the font size make one unit of the world.</summary>
    private const float UnitsPerWorldUnit = 10;

    private readonly TextLayout _layout = new() { FontSize = StandardFontSize, IsRich = true };
    private int _fontSize;

    public string Text
    {
        get => _layout.Text;
        set => _layout.Text = value;
    }

    /// <summary>Moves the text along z, away from its object.</summary>
    public float OffsetZ { get; set; }

    public float CharacterSize { get; set; } = 1;

    public float LineSpacing
    {
        get => _layout.LineSpacing;
        set => _layout.LineSpacing = value;
    }

    /// <summary>The part of the text that lies on the object's place.</summary>
    public TextAnchor Anchor { get; set; }

    public TextAlignment Alignment
    {
        get => _layout.Alignment;
        set => _layout.Alignment = value;
    }

    public float TabSize
    {
        get => _layout.TabSize;
        set => _layout.TabSize = value;
    }

    /// <summary>0 is the font's own.</summary>
    public int FontSize
    {
        get => _fontSize;
        set
        {
            _fontSize = value;
            _layout.FontSize = value > 0 ? value : StandardFontSize;
        }
    }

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

    public Font? Font
    {
        get => _layout.Font;
        set => _layout.Font = value;
    }

    public Color Color { get; set; } = Color.White;

    internal Bounds WorldBounds
    {
        get
        {
            var place = Place;
            var size = _layout.Size;
            var bounds = new Bounds((System.Numerics.Vector3)place.Translation, Vector3.Zero);
            bounds.Encapsulate((Vector3)System.Numerics.Vector3.Transform(new(size.x, 0, 0), place));
            bounds.Encapsulate((Vector3)System.Numerics.Vector3.Transform(new(size.x, -size.y, 0), place));
            bounds.Encapsulate((Vector3)System.Numerics.Vector3.Transform(new(0, -size.y, 0), place));
            return bounds;
        }
    }

    /// <summary>From the text's own space, which begins at its upper left, to the world.</summary>
    private System.Numerics.Matrix4x4 Place
    {
        get
        {
            var size = _layout.Size;
            var column = (int)Anchor % 3;
            var row = (int)Anchor / 3;
            return System.Numerics.Matrix4x4.CreateTranslation(-size.x * column / 2, size.y * row / 2, 0) *
                System.Numerics.Matrix4x4.CreateScale(CharacterSize / UnitsPerWorldUnit) *
                System.Numerics.Matrix4x4.CreateTranslation(0, 0, OffsetZ) *
                Transform.World;
        }
    }

    internal void Draw(DrawBuffer buffer) => buffer.AddText(_layout, Place, Color);
}

/// <summary>Row by row from the upper left.</summary>
public enum TextAnchor
{
    UpperLeft = 0,
    UpperCenter = 1,
    UpperRight = 2,
    MiddleLeft = 3,
    MiddleCenter = 4,
    MiddleRight = 5,
    LowerLeft = 6,
    LowerCenter = 7,
    LowerRight = 8,
}
