namespace Framework.ActionModules;

/// <summary>
/// Who keeps the colours of pictures. Where light colours them too, the lighting takes this over, so that a tint and the
/// light of the room do not overwrite each other.
/// </summary>
public interface IPictureColors
{
    /// <summary>The colour of the thing itself, whatever light falls on it.</summary>
    Color Get(SpriteRenderer picture);

    Tween Blend(SpriteRenderer picture, Color to, float seconds);
}

public static class PictureColors
{
    public static IPictureColors Current { get; set; } = new UnlitColors();

    private sealed class UnlitColors : IPictureColors
    {
        public Color Get(SpriteRenderer picture) => picture.Color;

        public Tween Blend(SpriteRenderer picture, Color to, float seconds) => picture.TweenColor(to, seconds);
    }
}
