using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>Fills its rectangle with any texture, such as what a camera draws into.</summary>
public sealed class RawImage : Graphic
{
    public Texture? Texture { get; set; }

    /// <summary>The part of the texture that shows, as fractions from its lower left.</summary>
    public Rect Part { get; set; } = new(0, 0, 1, 1);

    private protected override void Paint(DrawBuffer buffer, in Matrix4x4 place, Color color)
    {
        buffer.Use(Texture, Material);
        var size = buffer.PictureSize;
        var area = Rect;
        buffer.AddQuad(
            place.At(area.x, area.y), place.At(area.x, area.Max.y), place.At(area.Max.x, area.Max.y), place.At(area.Max.x, area.y),
            new Rect(Part.x * size.x, Part.y * size.y, Part.width * size.x, Part.height * size.y), color);
    }
}
