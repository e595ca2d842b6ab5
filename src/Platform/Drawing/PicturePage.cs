using SkiaSharp;

namespace Platform;

/// <summary>
/// One image on its way to the screen: either a single picture or a page that many small ones share. Everything drawn
/// from the same page with the same blending goes to the graphics card in one piece.
/// </summary>
internal sealed class PicturePage : IDisposable
{
    private readonly SKImage? _image;
    private readonly bool _hasMipmaps;
    private readonly SKPaint?[] _paints = new SKPaint?[4];
    private SKShaderTileMode _wrapU;
    private SKShaderTileMode _wrapV;

    public PicturePage(SKImage? image, TextureWrap wrapU = TextureWrap.Clamp, TextureWrap wrapV = TextureWrap.Clamp, bool mipmaps = true)
    {
        _image = image;
        _hasMipmaps = mipmaps;
        _wrapU = TileMode(wrapU);
        _wrapV = TileMode(wrapV);
    }

    /// <summary>Nothing but white, for surfaces without a picture.</summary>
    public static PicturePage White { get; } = new(null, mipmaps: false);

    /// <summary>The paint that draws this page; always the same one for the same wishes.</summary>
    /// <param name="blending">How it mixes with what is behind.</param>
    /// <param name="isReduced">
    /// Shown at less than half its size. Only then are the smaller versions of the picture better; else they blur it.
    /// </param>
    public SKPaint Paint(Blending blending, bool isReduced)
    {
        isReduced &= _hasMipmaps;
        return _paints[(int)blending * 2 + (isReduced ? 1 : 0)] ??= MakePaint(blending, isReduced);
    }

    public void SetWrap(TextureWrap wrapU, TextureWrap wrapV)
    {
        DropPaints();
        _wrapU = TileMode(wrapU);
        _wrapV = TileMode(wrapV);
    }

    public void Dispose()
    {
        DropPaints();
        _image?.Dispose();
    }

    private void DropPaints()
    {
        foreach (var paint in _paints) paint?.Dispose();
        Array.Clear(_paints);
    }

    private SKPaint MakePaint(Blending blending, bool isReduced)
    {
        // In memory, mixing two sizes of a picture costs three times as much as taking the nearer one.
        var best = StageRenderer.GraphicsCard is null ? SKMipmapMode.Nearest : SKMipmapMode.Linear;
        using var shader = _image?.ToShader(_wrapU, _wrapV, new SKSamplingOptions(SKFilterMode.Linear, isReduced ? best : SKMipmapMode.None));
        return new SKPaint
        {
            Shader = shader,
            Color = SKColors.White,
            BlendMode = blending == Blending.Additive ? SKBlendMode.Plus : SKBlendMode.SrcOver,
        };
    }

    private static SKShaderTileMode TileMode(TextureWrap wrap) => wrap switch
    {
        TextureWrap.Repeat => SKShaderTileMode.Repeat,
        TextureWrap.Clamp => SKShaderTileMode.Clamp,
        _ => SKShaderTileMode.Mirror,
    };
}

/// <summary>A picture's upper left corner on its page.</summary>
internal readonly record struct PagePlace(PicturePage? Page, int X, int Y);

/// <summary>How a surface mixes with what is behind it.</summary>
public enum Blending : byte
{
    Normal,

    /// <summary>Adds light: sparks, flames, lamps.</summary>
    Additive,
}
