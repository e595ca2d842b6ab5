using static FastSerializer.GuillotinePacker;

namespace FastSerializer;

/// <summary>One page of an atlas, with an empty edge around each of its pictures.</summary>
public sealed class RuntimeAtlass(Texture2D texture)
{
    public const int Padding = 2;

    public readonly Texture2D AtlasTexture = texture;

    private readonly GuillotinePacker _packer = new(texture.Width, texture.Height);

    /// <summary>Copies a part of a picture to the page and returns a sprite of it, or null when there is no room left.</summary>
    public Sprite? TryAddToAtlass(
        Texture2D texture, RectInt part, string spriteName, float pivotX, float pivotY, float pixelsPerUnit, Vector4 border)
    {
        RectInt place = _packer.Insert(
            part.width + 2 * Padding,
            part.height + 2 * Padding,
            FreeRectChoiceHeuristic.RectBestAreaFit,
            GuillotineSplitHeuristic.SplitMinimizeArea);
        if (place.height == 0) return null;

        var inside = new Rect(place.x + Padding, place.y + Padding, part.width, part.height);
        texture.CopyTo(AtlasTexture, part, place.x + Padding, place.y + Padding);
        return Sprite.Create(AtlasTexture, inside, new Vector2(pivotX, pivotY), pixelsPerUnit, border, spriteName);
    }

    /// <summary>Shows the page. Nothing more will be added.</summary>
    public void Apply() => AtlasTexture.Seal();
}
