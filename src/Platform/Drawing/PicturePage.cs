using SkiaSharp;

namespace Platform;

/// <summary>
/// One image on its way to the screen: a single picture, a square of a large one, or a page that many small ones share.
/// Everything drawn from the same page with the same blending goes to the graphics card in one piece.
/// </summary>
internal sealed class PicturePage : IDisposable
{
    private static ulong s_editions;

    private readonly SKPaint?[] _paints = new SKPaint?[4];
    private readonly List<Texels> _versions = [];
    private readonly List<SKBitmap> _smaller = [];
    private SKImage? _image;

    public PicturePage(SKImage? image, TextureWrap wrapU = TextureWrap.Clamp, TextureWrap wrapV = TextureWrap.Clamp, bool mipmaps = true)
    {
        _image = image;
        Bytes = image is null ? 0 : (long)image.Width * image.Height * sizeof(uint);
        MostHalvings = image is not null && mipmaps ? (int)Math.Log2(Math.Max(image.Width, image.Height)) : 0;
        SetWrap(wrapU, wrapV);
    }

    /// <summary>Nothing but white, for surfaces without a picture.</summary>
    public static PicturePage White { get; } = new(null, mipmaps: false);

    public TextureWrap WrapU { get; private set; }

    public TextureWrap WrapV { get; private set; }

    /// <summary>No other page has this number, and this one only while it looks the same.</summary>
    public ulong Edition { get; private set; }

    /// <summary>How many smaller versions it can have.</summary>
    public int MostHalvings { get; }

    /// <summary>The memory that it takes.</summary>
    public long Bytes { get; private set; }

    /// <summary>The number of the last frame that showed it.</summary>
    public long LastShown { get; set; }

    /// <summary>The paint that draws this page; always the same one for the same wishes.</summary>
    /// <param name="blending">How it mixes with what is behind.</param>
    /// <param name="isReduced">
    /// Shown at less than half its size. Only then are the smaller versions of the picture better; else they blur it.
    /// </param>
    public SKPaint Paint(Blending blending, bool isReduced)
    {
        isReduced &= MostHalvings > 0;
        return _paints[(int)blending * 2 + (isReduced ? 1 : 0)] ??= MakePaint(blending, isReduced);
    }

    /// <summary>Its pixels in memory, at their own size or smaller. A smaller version is made when it is first asked for.</summary>
    public Texels Texels(int halvings = 0)
    {
        while (_versions.Count <= halvings)
        {
            if (_versions.Count > 0)
            {
                _smaller.Add(_versions[^1].Halve());
                Bytes += _smaller[^1].ByteCount;
            }

            using var pixels = _versions.Count > 0 ? _smaller[^1].PeekPixels() : _image!.PeekPixels();
            _versions.Add(new Texels(pixels));
        }

        return _versions[halvings];
    }

    /// <summary>How opaque a texel is, from the upper left.</summary>
    public unsafe byte AlphaAt(int x, int y)
    {
        var texel = 0u;
        _image!.ReadPixels(PictureFile.Unpacked(1, 1), (nint)(&texel), sizeof(uint), x, y);
        return (byte)(texel >> 24);
    }

    /// <summary>Hands the pixels over to the graphics card; they are no longer in memory then.</summary>
    /// <returns>False when it does not take them.</returns>
    public bool MoveTo(GRContext card)
    {
        if (_image!.ToTextureImage(card, mipmapped: MostHalvings > 0) is not { } moved) return false;

        _image.Dispose();
        _image = moved;
        return true;
    }

    public void SetWrap(TextureWrap wrapU, TextureWrap wrapV)
    {
        DropPaints();
        (WrapU, WrapV) = (wrapU, wrapV);
        Edition = Interlocked.Increment(ref s_editions);
    }

    public void Dispose()
    {
        DropPaints();
        _image?.Dispose();
        foreach (var version in _smaller) version.Dispose();
    }

    private void DropPaints()
    {
        foreach (var paint in _paints) paint?.Dispose();
        Array.Clear(_paints);
    }

    private SKPaint MakePaint(Blending blending, bool isReduced)
    {
        using var shader = _image?.ToShader(TileMode(WrapU), TileMode(WrapV), new SKSamplingOptions(SKFilterMode.Linear, isReduced ? SKMipmapMode.Linear : SKMipmapMode.None));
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
