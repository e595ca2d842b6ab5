using SkiaSharp;

namespace Platform;

/// <summary>
/// One image on its way to the screen: either a single picture or a page that many small ones share. Everything drawn
/// from the same page with the same blending goes to the graphics card in one piece.
/// </summary>
internal sealed class PicturePage : IDisposable
{
    private readonly SKImage _image;
    private readonly SKShader _shader;
    private readonly SKPaint?[] _paints = new SKPaint?[3];

    public PicturePage(SKImage image, TextureWrap wrapU = TextureWrap.Clamp, TextureWrap wrapV = TextureWrap.Clamp, bool mipmaps = true)
    {
        _image = image;
        // In memory, mixing two sizes of a picture costs three times as much as taking the nearer one.
        var best = StageRenderer.GraphicsCard is null ? SKMipmapMode.Nearest : SKMipmapMode.Linear;
        var sampling = new SKSamplingOptions(SKFilterMode.Linear, mipmaps ? best : SKMipmapMode.None);
        _shader = image.ToShader(TileMode(wrapU), TileMode(wrapV), sampling);
    }

    public SKImage Image => _image;

    /// <summary>A white dot, for surfaces without a picture.</summary>
    public static PicturePage White { get; } = new(OneWhitePixel(), mipmaps: false);

    /// <summary>The paint that draws this page; always the same one for the same blending.</summary>
    public SKPaint Paint(Blending blending) => _paints[(int)blending] ??= new SKPaint
    {
        Shader = _shader,
        BlendMode = blending switch
        {
            Blending.Additive => SKBlendMode.Plus,
            Blending.Multiply => SKBlendMode.Modulate,
            _ => SKBlendMode.SrcOver,
        },
    };

    public void Dispose()
    {
        foreach (var paint in _paints) paint?.Dispose();
        _shader.Dispose();
        _image.Dispose();
    }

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
    Additive,
    Multiply,
}
