/*
 * Lets a stack of layers stand wherever a single artwork can. Layers are placed in units with y
 * upwards, while the canvas counts pixels with y downwards, so both the measuring and the drawing
 * flip y. Bounds come from drawing: Area gives a generous rectangle, and Artwork.VisibleBounds
 * finds what is to be seen within it.
 */
using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>Several layers as one artwork, drawn from back to front in world pixels around (0, 0).</summary>
public sealed class Composition : IArtwork
{
    private readonly Layer[] _layers;
    private readonly Lazy<SKRect> _bounds;

    public Composition(Layer[] layers)
    {
        _layers = layers;
        // Measuring draws every layer, so it waits until the bounds are asked for, and its result
        // is then kept.
        _bounds = new Lazy<SKRect>(() => Artwork.VisibleBounds(this, Area()));
    }

    public SKRect Bounds => _bounds.Value;
    public bool HasFixedEdges => false;
    public string Fingerprint => string.Join('\n', _layers.Select(layer => layer.Fingerprint));

    public IArtwork With(Recolour recolour)
        => new Composition([.. _layers.Select(layer => layer with { Piece = layer.Piece with { Art = layer.Piece.Art.With(recolour) } })]);

    public void Draw(SKCanvas canvas)
    {
        foreach (var layer in _layers) layer.Draw(canvas);
    }

    /// <summary>An area that surely holds every layer, however it is turned.</summary>
    private SKRect Area()
    {
        var area = SKRect.Empty;
        foreach (var layer in _layers)
        {
            var bounds = layer.Piece.Art.Bounds;
            // Half the diagonal reaches the corners at any turn: art of 30 by 40 at scale 1 gives
            // 25.
            var reach = new SKPoint(bounds.Width, bounds.Height).Length / 2 * layer.Piece.Scale;
            var middle = new SKPoint(layer.At.X * Piece.PixelsPerUnit, -layer.At.Y * Piece.PixelsPerUnit);
            var round = new SKRect(middle.X - reach, middle.Y - reach, middle.X + reach, middle.Y + reach);
            // A union with the empty rectangle would pull in the point (0, 0), so the first layer
            // replaces it.
            area = area.IsEmpty ? round : SKRect.Union(area, round);
        }
        return area;
    }
}

/// <summary>A piece in a composition: its middle stands at a point, turned (anticlockwise), mirrored or half clear.</summary>
public sealed record Layer(Piece Piece, SKPoint At, float Turn, bool Mirrored, float Alpha)
{
    public string Fingerprint => $"{Piece.Fingerprint}|{At}|{Turn}|{Mirrored}|{Alpha}";

    public void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)MathF.Round(Alpha * 255)) };
        // A half clear layer is drawn aside and faded as a whole; fading shape by shape would let
        // overlapping shapes show through each other.
        if (Alpha < 1) canvas.SaveLayer(paint);
        else canvas.Save();
        // The last call acts on the art first: its middle goes to (0, 0), then it is scaled and
        // mirrored, turned, and moved into place. Another order would turn it around the wrong
        // point.
        canvas.Translate(At.X * Piece.PixelsPerUnit, -At.Y * Piece.PixelsPerUnit);
        canvas.RotateDegrees(-Turn);
        canvas.Scale(Mirrored ? -Piece.Scale : Piece.Scale, Piece.Scale);
        canvas.Translate(-Piece.Art.Bounds.MidX, -Piece.Art.Bounds.MidY);
        Piece.Art.Draw(canvas);
        canvas.Restore();
    }
}
