namespace Platform;

/// <summary>A cut-out of a picture with a size in the world and a pivot, the point it is placed by.</summary>
public sealed class Sprite : Object
{
    private static readonly ushort[] s_triangles = [0, 1, 2, 2, 3, 0];
    private readonly Vector2[] _vertices;

    private Sprite(Texture2D texture, Rect rect, Vector2 pivot, float pixelsPerUnit, Vector4 border)
    {
        Texture = texture;
        Rect = rect;
        Pivot = Vector2.Scale(pivot, rect.Size);
        PixelsPerUnit = pixelsPerUnit;
        Border = border;

        var min = Pivot * (-1 / pixelsPerUnit);
        var max = (rect.Size - Pivot) / pixelsPerUnit;
        _vertices = [min, new Vector2(min.x, max.y), max, new Vector2(max.x, min.y)];
    }

    public Texture2D Texture { get; }

    /// <summary>The part of the texture that it shows, in pixels from the lower left.</summary>
    public Rect Rect { get; }

    /// <summary>The pivot in pixels, from the lower left corner of <see cref="Rect"/>.</summary>
    public Vector2 Pivot { get; }

    public float PixelsPerUnit { get; }

    /// <summary>Widths of the edges that keep their size when it is stretched: left, bottom, right, top, in pixels.</summary>
    public Vector4 Border { get; }

    /// <summary>Width and height in the world.</summary>
    public Vector2 Size => Rect.Size / PixelsPerUnit;

    /// <summary>Its extent about the pivot, in world units.</summary>
    public Bounds Bounds => Bounds.FromMinMax(_vertices[0], _vertices[2]);

    /// <summary>Corners in world units about the pivot: lower left, upper left, upper right, lower right.</summary>
    public ReadOnlySpan<Vector2> Vertices => _vertices;

    /// <summary>Where on the texture each vertex lies, as fractions from the lower left.</summary>
    public Vector2[] Uv
    {
        get
        {
            var min = new Vector2(Rect.x / Texture.Width, Rect.y / Texture.Height);
            var max = new Vector2(Rect.Max.x / Texture.Width, Rect.Max.y / Texture.Height);
            return [min, new Vector2(min.x, max.y), max, new Vector2(max.x, min.y)];
        }
    }

    public ReadOnlySpan<ushort> Triangles => s_triangles;

    /// <param name="texture">The picture it is cut from.</param>
    /// <param name="rect">The part it shows, in pixels from the lower left; it must lie inside the texture.</param>
    /// <param name="pivot">As a fraction of <paramref name="rect"/>; it may lie outside.</param>
    /// <param name="pixelsPerUnit">How many pixels make one world unit.</param>
    /// <param name="border">See <see cref="Border"/>.</param>
    /// <param name="name">The texture's name when left out.</param>
    public static Sprite Create(
        Texture2D texture, Rect rect, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default, string? name = null)
    {
        if (!(pixelsPerUnit > 0)) throw new ArgumentOutOfRangeException(nameof(pixelsPerUnit), pixelsPerUnit, "A sprite needs a size.");

        // Half a pixel of tolerance: stored rectangles are sums of floats.
        const float slack = 0.5f;
        var fits = rect.x >= -slack && rect.y >= -slack && rect.width >= 0 && rect.height >= 0 &&
            rect.Max.x <= texture.Width + slack && rect.Max.y <= texture.Height + slack;
        if (!fits) throw new ArgumentOutOfRangeException(nameof(rect), rect, $"It reaches outside {texture.Name}, {texture.Width} x {texture.Height}.");

        return new Sprite(texture, rect, pivot, pixelsPerUnit, border) { Name = name ?? texture.Name };
    }

    /// <summary>The whole texture, placed by its middle.</summary>
    public static Sprite Create(Texture2D texture, float pixelsPerUnit = 100) =>
        Create(texture, new Rect(0, 0, texture.Width, texture.Height), new Vector2(0.5f, 0.5f), pixelsPerUnit);
}
