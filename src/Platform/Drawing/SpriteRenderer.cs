namespace Platform;

/// <summary>Shows a sprite at its object's place.</summary>
public sealed class SpriteRenderer : Renderer, IHasColor, IHasSprite
{
    private SpriteShape _shape;

    /// <summary>Null shows nothing.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>What the picture is multiplied by. Kept as it is set, also beyond 0 to 1, and clamped when drawn.</summary>
    public Color Color { get; set; } = Color.White;

    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    public SpriteDrawMode DrawMode { get; set; }

    /// <summary>Width and height that a sliced or tiled sprite fills; zero for the sprite's own.</summary>
    public Vector2 Size { get; set; }

    public override Bounds WorldBounds
    {
        get
        {
            if (Sprite.OrNull() is not { } sprite) return new Bounds(Transform.Position, Vector3.Zero);

            UpdateShape(sprite);
            return _shape.Bounds;
        }
    }

    protected internal override void Draw(DrawBuffer buffer)
    {
        if (Sprite.OrNull() is not { } sprite || sprite.Texture.IsGone() || Color.a <= 0) return;

        UpdateShape(sprite);
        buffer.Use(sprite.Texture, Material);
        if (DrawMode == SpriteDrawMode.Simple)
        {
            buffer.AddQuad(_shape.LowerLeft, _shape.UpperLeft, _shape.UpperRight, _shape.LowerRight, sprite.Rect, Color * ShownLight);
        }
        else
        {
            SpriteStretch.Draw(buffer, sprite, _shape, FilledSize(sprite), DrawMode == SpriteDrawMode.Tiled, Color * ShownLight);
        }
    }

    private Vector2 FilledSize(Sprite sprite) => Size == Vector2.Zero ? sprite.Size : Size;

    private void UpdateShape(Sprite sprite)
    {
        var min = sprite.Vertices[0];
        var max = sprite.Vertices[2];
        if (DrawMode != SpriteDrawMode.Simple)
        {
            // The pivot stays at the same fraction of the new size.
            var own = sprite.Size;
            var filled = FilledSize(sprite);
            var stretch = new Vector2(own.x > 0 ? filled.x / own.x : 0, own.y > 0 ? filled.y / own.y : 0);
            min = Vector2.Scale(min, stretch);
            max = Vector2.Scale(max, stretch);
        }

        if (FlipX) (min.x, max.x) = (-min.x, -max.x);
        if (FlipY) (min.y, max.y) = (-min.y, -max.y);
        _shape.Update(Transform, min, max);
    }
}

public enum SpriteDrawMode
{
    Simple = 0,
    Sliced = 1,
    Tiled = 2,
}
