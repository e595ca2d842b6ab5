using SkiaSharp;

namespace Platform;

/// <summary>
/// Cuts those sprites around it that ask for it along the shape of its own sprite. It shows nothing itself, and reaches
/// what is in the same sorting group or below it.
/// </summary>
public sealed class SpriteMask : Renderer
{
    private SpriteShape _shape;
    private SKPaint? _paint;
    private byte[]? _cutoffTable;
    private float _alphaCutoff = 0.2f;

    public Sprite? Sprite { get; set; }

    /// <summary>Parts of the sprite with less alpha than this do not count.</summary>
    public float AlphaCutoff
    {
        get => _alphaCutoff;
        set
        {
            if (_alphaCutoff == value) return;

            _alphaCutoff = value;
            _cutoffTable = null;
            _paint?.Dispose();
            _paint = null;
        }
    }

    /// <summary>Whether it reaches only what lies between <c>Back…</c> and <c>Front…</c>.</summary>
    public bool HasRange { get; set; }

    public int FrontLayer { get; set; }

    public int FrontOrder { get; set; }

    public int BackLayer { get; set; }

    public int BackOrder { get; set; }

    public override Bounds WorldBounds
    {
        get
        {
            if (Sprite.OrNull() is not { } sprite) return new Bounds(Transform.Position, Vector3.Zero);

            _shape.Update(Transform, sprite.Vertices[0], sprite.Vertices[2]);
            return _shape.Bounds;
        }
    }

    /// <summary>Leaves of the drawn shape what counts, and that at full strength.</summary>
    internal SKPaint CutoffPaint => _paint ??= new SKPaint { ColorFilter = SKColorFilter.CreateTable(CutoffTable) };

    /// <summary>How much each alpha counts.</summary>
    internal byte[] CutoffTable => _cutoffTable ??= MakeCutoffTable();

    internal bool Reaches(int layer, int order) =>
        !HasRange || ((layer, order).CompareTo((BackLayer, BackOrder)) >= 0 && (layer, order).CompareTo((FrontLayer, FrontOrder)) <= 0);

    internal void DrawShape(DrawBuffer buffer)
    {
        if (Sprite.OrNull() is not { } sprite) return;

        buffer.Use(sprite.Texture);
        buffer.AddQuad(_shape.LowerLeft, _shape.UpperLeft, _shape.UpperRight, _shape.LowerRight, sprite.Rect, Color.White);
    }

    protected internal override void Draw(DrawBuffer buffer)
    {
    }

    private protected override void WhenDetached()
    {
        base.WhenDetached();
        _paint?.Dispose();
        _paint = null;
    }

    private byte[] MakeCutoffTable()
    {
        // A short ramp in place of a step keeps the edge smooth.
        const float ramp = 24;
        var table = new byte[256];
        for (var i = 0; i < 256; i++) table[i] = (byte)Math.Clamp((i - _alphaCutoff * 255 + ramp / 2) / ramp * 255, 0, 255);
        table[0] = 0;
        return table;
    }
}
