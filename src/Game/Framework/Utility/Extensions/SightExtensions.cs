namespace Framework.Utility;

/// <summary>What the eye finds at a place.</summary>
public static class SightExtensions
{
    /// <summary>How much of what lies behind the picture it covers there, from 0 to 1.</summary>
    public static float OpacityAt(this SpriteRenderer picture, Vector2 position)
    {
        if (!picture.Enabled || picture.Sprite.OrNull() is not { } sprite) return 0;
        if (picture.Material?.Shader.Blending == Blending.Additive) return 0; // a glow hides nothing

        // Squeezed to nothing, all of the world would lie in its middle.
        ref readonly var world = ref picture.Transform.World;
        if (world.M11 * world.M22 == world.M12 * world.M21) return 0;

        Vector2 place = picture.Transform.WorldToLocal(position);
        if (picture.FlipX) place.x = -place.x;
        if (picture.FlipY) place.y = -place.y;

        // What is sliced or tiled counts as stretched evenly, which is near enough.
        if (picture.DrawMode != SpriteDrawMode.Simple && picture.Size is { x: not 0, y: not 0 } filled)
        {
            place = Vector2.Scale(place, new Vector2(sprite.Size.x / filled.x, sprite.Size.y / filled.y));
        }

        var pixel = place * sprite.PixelsPerUnit + sprite.Pivot;
        var rect = sprite.Rect;
        if (!new Rect(0, 0, rect.width, rect.height).Contains(pixel)) return 0;

        return picture.Color.a * sprite.Texture.GetShownAlpha((int)(rect.x + pixel.x), (int)(rect.y + pixel.y)) / byte.MaxValue;
    }
}
