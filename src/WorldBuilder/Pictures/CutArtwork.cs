using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>
/// An artwork of which a rectangle is left, or from which round bites were taken.
/// A bitten thing keeps its measures, so that it can replace the whole one in place.
/// </summary>
public sealed class CutArtwork : IArtwork
{
    // The edge of a bite shows the inside, this wide beside the bite's radius.
    private const float Rim = 0.22f;

    private readonly IArtwork _whole;
    private readonly SKRect? _clip;
    private readonly float[][] _bites;
    private readonly SKColor? _inside;
    private readonly Lazy<SKRect> _bounds;

    public CutArtwork(IArtwork whole, SKRect? clip, float[][] bites, SKColor? inside)
    {
        (_whole, _clip, _bites, _inside) = (whole, clip, bites, inside);
        _bounds = new Lazy<SKRect>(() => clip is { } rectangle ? Artwork.VisibleBounds(this, rectangle) : whole.Bounds);
    }

    public SKRect Bounds => _bounds.Value;
    public bool HasFixedEdges => _clip is null && _whole.HasFixedEdges;

    public string Fingerprint
        => $"{_whole.Fingerprint}|{_clip}|{string.Join(';', _bites.Select(bite => string.Join(',', bite)))}|{_inside}";

    public IArtwork With(Recolour recolour)
        => new CutArtwork(_whole.With(recolour), _clip, _bites, _inside is { } inside ? recolour.Apply(inside) : null);

    public void Draw(SKCanvas canvas)
    {
        canvas.SaveLayer();
        if (_clip is { } clip) canvas.ClipRect(clip, SKClipOperation.Intersect, antialias: true);
        _whole.Draw(canvas);
        if (_inside is { } inside) Bite(canvas, SKBlendMode.SrcATop, inside, 1 + Rim);
        Bite(canvas, SKBlendMode.Clear, SKColors.Black, 1);
        canvas.Restore();
    }

    private void Bite(SKCanvas canvas, SKBlendMode mode, SKColor colour, float size)
    {
        using var paint = new SKPaint { BlendMode = mode, Color = colour, IsAntialias = true };
        foreach (var bite in _bites) canvas.DrawCircle(bite[0], bite[1], bite[2] * size, paint);
    }
}
