using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Fills its rectangle with a sprite, or with plain colour when it has none.</summary>
public sealed class Image : Graphic, IHasSprite
{
    private float _fillAmount = 1;

    public Sprite? Sprite { get; set; }

    public ImageKind Kind { get; set; }

    /// <summary>The picture keeps its proportions and lies in the middle of the rectangle.</summary>
    public bool KeepsAspect { get; set; }

    /// <summary>How much of a filled image shows, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set => _fillAmount = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
    }

    /// <summary>Where the filling of a filled image begins.</summary>
    public FillOrigin FillOrigin { get; set; }

    public bool IsClockwise { get; set; } = true;

    /// <summary>Makes the rectangle as large as the sprite is.</summary>
    public void SetNativeSize()
    {
        if (Sprite.OrNull() is { } sprite && Transform is RectTransform rect) rect.Resize(sprite.Size * Canvas.UnitsPerPictureUnit);
    }

    private protected override void Paint(DrawBuffer buffer, in Matrix4x4 place, Color color)
    {
        var sprite = Sprite.OrNull();
        buffer.Use(sprite?.Texture, Material);
        var pixels = sprite?.Rect ?? new Rect(0, 0, buffer.PictureSize.x, buffer.PictureSize.y);
        var area = KeepsAspect && sprite is not null ? Fit(Rect, sprite.Size) : Rect;

        if (Kind == ImageKind.Filled)
        {
            RadialFill.Draw(buffer, place, area, pixels, color, FillAmount, FillOrigin, IsClockwise);
            return;
        }

        if (Kind == ImageKind.FilledStraight) (area, pixels) = (FilledPart(area), FilledPart(pixels));

        var shape = new SpriteShape
        {
            LowerLeft = place.At(area.x, area.y),
            UpperLeft = place.At(area.x, area.Max.y),
            UpperRight = place.At(area.Max.x, area.Max.y),
            LowerRight = place.At(area.Max.x, area.y),
        };
        if (Kind is ImageKind.Simple or ImageKind.FilledStraight || sprite is null)
        {
            buffer.AddQuad(shape.LowerLeft, shape.UpperLeft, shape.UpperRight, shape.LowerRight, pixels, color);
        }
        else
        {
            SpriteStretch.Draw(buffer, sprite, shape, area.Size / Canvas.UnitsPerPictureUnit, Kind == ImageKind.Tiled, color);
        }
    }

    private Rect FilledPart(Rect whole)
    {
        var (width, height) = (whole.width * FillAmount, whole.height * FillAmount);
        return FillOrigin switch
        {
            FillOrigin.Left => new Rect(whole.x, whole.y, width, whole.height),
            FillOrigin.Right => new Rect(whole.Max.x - width, whole.y, width, whole.height),
            FillOrigin.Top => new Rect(whole.x, whole.Max.y - height, whole.width, height),
            _ => new Rect(whole.x, whole.y, whole.width, height),
        };
    }

    private static Rect Fit(Rect area, Vector2 picture)
    {
        if (picture.x <= 0 || picture.y <= 0) return area;

        var size = picture * MathF.Min(area.width / picture.x, area.height / picture.y);
        return new Rect(area.Center.x - size.x / 2, area.Center.y - size.y / 2, size.x, size.y);
    }
}

public enum ImageKind
{
    Simple = 0,

    /// <summary>The sprite's borders keep their width, the middle is stretched.</summary>
    Sliced = 1,

    Tiled = 2,

    /// <summary>Shows a slice, like a clock hand sweeping over the picture.</summary>
    Filled = 3,

    /// <summary>Shows a part from one of its edges on, like a bar.</summary>
    FilledStraight = 4,
}

public enum FillOrigin
{
    Bottom = 0,
    Right = 1,
    Top = 2,
    Left = 3,
}
