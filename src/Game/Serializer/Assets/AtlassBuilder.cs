namespace FastSerializer;

/// <summary>
/// Gathers the small pictures that a room's things bring from elsewhere on a few pages, so that they are drawn together.
/// It lives as long as the room loads.
/// </summary>
public sealed class AtlassBuilder(int width, int height)
{
    private readonly List<RuntimeAtlass> _atlasses = new(10);

    /// <summary>A sprite of a whole picture, placed by a point given as a fraction of its size.</summary>
    public Sprite CreateSprite(Texture2D texture, string spriteName, float pivotX, float pivotY, float pixelsPerUnit, Vector4 border) =>
        CreateSprite(texture, new RectInt(0, 0, texture.Width, texture.Height), spriteName, pivotX, pivotY, pixelsPerUnit, border);

    /// <summary>The same for a part of a picture. One larger than a page stays where it is.</summary>
    public Sprite CreateSprite(
        Texture2D texture, RectInt part, string spriteName, float pivotX, float pivotY, float pixelsPerUnit, Vector4 border)
    {
        const int edges = 2 * RuntimeAtlass.Padding;
        if (part.width + edges > width || part.height + edges > height)
        {
            var whole = new Rect(part.x, part.y, part.width, part.height);
            return Sprite.Create(texture, whole, new Vector2(pivotX, pivotY), pixelsPerUnit, border, spriteName);
        }

        for (int i = 0; ; i++)
        {
            if (i == _atlasses.Count) Add(new RuntimeAtlass(MakePage()));
            if (_atlasses[i].TryAddToAtlass(texture, part, spriteName, pivotX, pivotY, pixelsPerUnit, border) is { } sprite) return sprite;
        }
    }

    public void Add(RuntimeAtlass data) => _atlasses.Add(data);

    /// <summary>Shows all pages and leaves them to their sprites. What comes later goes to new ones.</summary>
    public void Complete()
    {
        foreach (RuntimeAtlass atlass in _atlasses)
        {
            atlass.Apply();
        }

        _atlasses.Clear();
    }

    private Texture2D MakePage() => new(width, height, mipmaps: false) { Name = "RuntimeGeneratedAtlass" };
}
