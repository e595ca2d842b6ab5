using SkiaSharp;

namespace Platform;

/// <summary>
/// One image on its way to the screen: either a single picture or a page that many small ones share. Everything drawn
/// from the same page with the same blending goes to the graphics card in one piece.
/// </summary>
internal sealed class PicturePage : IDisposable
{
    private readonly SKImage _image;
    private readonly SKPaint?[] _paints = new SKPaint?[2];
    private readonly SKSamplingOptions _sampling;
    private SKShader _shader;

    public PicturePage(SKImage image, TextureWrap wrapU = TextureWrap.Clamp, TextureWrap wrapV = TextureWrap.Clamp, bool mipmaps = true)
    {
        _image = image;
        // In memory, mixing two sizes of a picture costs three times as much as taking the nearer one.
        var best = StageRenderer.GraphicsCard is null ? SKMipmapMode.Nearest : SKMipmapMode.Linear;
        _sampling = new SKSamplingOptions(SKFilterMode.Linear, mipmaps ? best : SKMipmapMode.None);
        _shader = MakeShader(wrapU, wrapV);
    }

    /// <summary>A white dot, for surfaces without a picture.</summary>
    public static PicturePage White { get; } = new(OneWhitePixel(), mipmaps: false);

    /// <summary>The paint that draws this page; always the same one for the same blending.</summary>
    public SKPaint Paint(Blending blending) => _paints[(int)blending] ??= new SKPaint
    {
        Shader = _shader,
        BlendMode = blending == Blending.Additive ? SKBlendMode.Plus : SKBlendMode.SrcOver,
    };

    public void SetWrap(TextureWrap wrapU, TextureWrap wrapV)
    {
        DropPaints();
        _shader = MakeShader(wrapU, wrapV);
    }

    public void Dispose()
    {
        DropPaints();
        _image.Dispose();
    }

    private void DropPaints()
    {
        foreach (var paint in _paints) paint?.Dispose();
        Array.Clear(_paints);
        _shader.Dispose();
    }

    private SKShader MakeShader(TextureWrap wrapU, TextureWrap wrapV) => _image.ToShader(TileMode(wrapU), TileMode(wrapV), _sampling);

    private static SKShaderTileMode TileMode(TextureWrap wrap) => wrap switch
    {
        TextureWrap.Repeat => SKShaderTileMode.Repeat,
        TextureWrap.Clamp => SKShaderTileMode.Clamp,
        _ => SKShaderTileMode.Mirror,
    };

    private static SKImage OneWhitePixel()
    {
        using var bitmap = new SKBitmap(1, 1);
        bitmap.Erase(SKColors.White);
        return SKImage.FromBitmap(bitmap);
    }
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
