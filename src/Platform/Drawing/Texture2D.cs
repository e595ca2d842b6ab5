using System.Runtime.InteropServices;
using SkiaSharp;

namespace Platform;

/// <summary>
/// A picture. One that came from a file keeps the file's bytes and is unpacked when somebody looks at it; one made
/// while playing is written texel by texel and shown after <see cref="Apply()"/>.
/// </summary>
public sealed class Texture2D : Texture
{
    /// <summary>A picture file that claims to be larger than this on one side is taken for broken.</summary>
    public const int LargestSide = 8192;

    private byte[]? _file;
    private bool _fileIsPng;
    private Color32[]? _pixels;
    private SKBitmap? _drawn;
    private PagePlace _place;
    private PicturePage? _ownPage;
    private int _width;
    private int _height;

    /// <summary>Makes a transparent picture.</summary>
    public Texture2D(int width, int height, bool mipmaps = true)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(width, LargestSide);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(height, LargestSide);
        _width = width;
        _height = height;
        HasMipmaps = mipmaps;
    }

    private Texture2D()
    {
        HasMipmaps = true;
    }

    public override int Width => _width;

    public override int Height => _height;

    /// <summary>Whether smaller versions are kept, which look better when the picture is shown at a reduced size.</summary>
    public bool HasMipmaps { get; }

    /// <summary>The picture itself and all its smaller versions.</summary>
    public int MipCount => HasMipmaps ? 1 + (int)Math.Log2(Math.Max(_width, _height)) : 1;

    /// <summary>
    /// The texels, row by row from the lower left. Writing to them shows after <see cref="Apply()"/>.
    /// </summary>
    public Span<Color32> Pixels => _pixels ??= ReadPixels();

    /// <summary>
    /// The picture as a PNG file: the very bytes it came from as long as nobody has changed it.
    /// </summary>
    public byte[] Png => _fileIsPng ? _file! : Encode();

    internal override PagePlace Place => _place;

    /// <summary>Small, unchanged pictures from files share pages; all others are drawn on their own.</summary>
    internal bool CanSharePage =>
        _file is not null &&
        WrapU == TextureWrap.Clamp && WrapV == TextureWrap.Clamp &&
        Math.Max(_width, _height) <= PicturePages.LargestShared;

    internal bool IsOnSharedPage => _place.Page is not null && _ownPage is null;

    /// <summary>A picture from the bytes of a PNG or JPEG file. Broken bytes give a plain stand-in.</summary>
    /// <remarks>May be called on any thread.</remarks>
    public static Texture2D FromPng(string name, byte[] bytes)
    {
        var texture = new Texture2D { Name = name };
        if (!texture.Load(bytes)) texture.BecomeStandIn();
        // Small ones are unpacked right onto their page; a large one would keep the first frame waiting.
        else if (!texture.CanSharePage) texture.TakeOwnPage();
        return texture;
    }

    /// <summary>Takes over the picture of a PNG or JPEG file, with its size. Leaves all as it is when the bytes are broken.</summary>
    public bool Load(byte[] bytes)
    {
        if (!PictureFile.ReadHeader(bytes, out var info, out var isPng))
        {
            Log.Warning($"The picture {Name} is broken.", this);
            return false;
        }

        Forget();
        _pixels = null;
        _file = bytes;
        _fileIsPng = isPng;
        _width = info.Width;
        _height = info.Height;
        return true;
    }

    public Color32 GetPixel(int x, int y) => Pixels[Index(x, y)];

    /// <summary>Writes one texel, to be shown after the next <see cref="Apply()"/>.</summary>
    public void SetPixel(int x, int y, Color32 color) => Pixels[Index(x, y)] = color;

    public void Clear(Color32 color) => Pixels.Fill(color);

    /// <summary>Shows what was written to the texels.</summary>
    public void Apply() => Apply(new RectInt(0, 0, _width, _height));

    /// <summary>Shows what was written to a part of the picture.</summary>
    public void Apply(RectInt changed)
    {
        ThrowIfDestroyed();
        var pixels = Pixels;
        _file = null;
        _fileIsPng = false;
        if (_drawn is null || _drawn.IsImmutable)
        {
            _drawn = new SKBitmap(PictureFile.Unpacked(_width, _height));
            changed = new RectInt(0, 0, _width, _height);
        }

        var target = MemoryMarshal.Cast<byte, uint>(_drawn.GetPixelSpan());
        var top = Math.Min(changed.y + changed.height, _height);
        var left = Math.Max(changed.x, 0);
        var right = Math.Min(changed.x + changed.width, _width);
        for (var y = Math.Max(changed.y, 0); y < top; y++)
        {
            var from = pixels.Slice(y * _width, _width);
            var to = target.Slice((_height - 1 - y) * _width, _width);
            for (var x = left; x < right; x++) to[x] = Premultiply(from[x]);
        }

        Forget(keepDrawn: true);
    }

    /// <summary>
    /// Shows what was written and lets go of the memory that only writing needs. The texels can still be read and written,
    /// which unpacks them again.
    /// </summary>
    public void Seal()
    {
        Apply();
        _pixels = null;
        _drawn!.SetImmutable();
    }

    /// <summary>Copies a part of this picture to a place on another one, where it shows after <see cref="Apply()"/>.</summary>
    public void CopyTo(Texture2D target, RectInt part, int x, int y)
    {
        if (part.width <= 0 || part.height <= 0) return;

        // Both upper right corners must lie inside as well.
        Index(part.x + part.width - 1, part.y + part.height - 1);
        target.Index(x + part.width - 1, y + part.height - 1);

        // Most pictures are copied once: their texels are not worth keeping.
        var from = (_pixels ?? ReadPixels()).AsSpan();
        for (var row = 0; row < part.height; row++)
        {
            from.Slice(Index(part.x, part.y + row), part.width).CopyTo(target.Pixels[target.Index(x, y + row)..]);
        }
    }

    /// <summary>Gives the picture its place on a page that it shares with others.</summary>
    internal void MoveToPage(PagePlace place)
    {
        _ownPage?.Dispose();
        _ownPage = null;
        _place = place;
    }

    /// <summary>Unpacks the file right onto a page. A broken one leaves a stand-in there.</summary>
    internal void Unpack(SKPixmap target)
    {
        if (PictureFile.Decode(_file!, target)) return;

        Log.Warning($"The picture {Name} is broken.", this);
        PictureFile.DrawStandIn(target);
    }

    /// <summary>Makes the image that this picture has to itself.</summary>
    internal void TakeOwnPage()
    {
        if (_drawn is null && _file is null) Apply();

        SKImage image;
        if (_drawn is not null)
        {
            // An immutable bitmap is shared, any other one copied.
            image = SKImage.FromBitmap(_drawn);
        }
        else
        {
            using var bitmap = new SKBitmap(PictureFile.Unpacked(_width, _height));
            Unpack(bitmap.PeekPixels());
            bitmap.SetImmutable();
            image = SKImage.FromBitmap(bitmap);
        }

        _ownPage = new PicturePage(image, WrapU, WrapV, HasMipmaps);
        _place = new PagePlace(_ownPage, 0, 0);
    }

    private protected override void WhenWrapChanged()
    {
        if (_ownPage is not null) _ownPage.SetWrap(WrapU, WrapV);
        else _place = default; // Only plain pictures share a page.
    }

    private protected override void Dismantle()
    {
        Forget();
        base.Dismantle();
    }

    /// <summary>A texel as it is drawn: blue first, and each part already weakened.</summary>
    private static uint Premultiply(Color32 c) => c.a switch
    {
        255 => (uint)(c.b | c.g << 8 | c.r << 16 | 255 << 24),
        0 => 0,
        _ => Scale(c.b, c.a) | Scale(c.g, c.a) << 8 | Scale(c.r, c.a) << 16 | (uint)c.a << 24,
    };

    private static uint Scale(int value, int by)
    {
        var product = value * by + 128;
        return (uint)((product + (product >> 8)) >> 8);
    }

    private int Index(int x, int y)
    {
        if ((uint)x >= (uint)_width || (uint)y >= (uint)_height) throw new ArgumentOutOfRangeException(nameof(x), $"({x}, {y}) lies outside {Name}, {_width} x {_height}.");

        return y * _width + x;
    }

    /// <summary>Drops the images made for drawing; the next frame makes new ones.</summary>
    private void Forget(bool keepDrawn = false)
    {
        _ownPage?.Dispose();
        _ownPage = null;
        _place = default;
        if (keepDrawn) return;

        _drawn?.Dispose();
        _drawn = null;
    }

    private Color32[] ReadPixels()
    {
        ThrowIfDestroyed();
        var pixels = new Color32[_width * _height];
        if (_file is null && _drawn is null) return pixels;

        using var bitmap = new SKBitmap(new SKImageInfo(_width, _height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (_file is not null) Unpack(bitmap.PeekPixels());
        else _drawn!.PeekPixels().ReadPixels(bitmap.PeekPixels());
        CopyFlipped(MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan()), pixels);
        return pixels;
    }

    private byte[] Encode()
    {
        using var bitmap = new SKBitmap(new SKImageInfo(_width, _height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        CopyFlipped(Pixels, MemoryMarshal.Cast<byte, Color32>(bitmap.GetPixelSpan()));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private void CopyFlipped(ReadOnlySpan<Color32> from, Span<Color32> to)
    {
        for (var y = 0; y < _height; y++) from.Slice(y * _width, _width).CopyTo(to[((_height - 1 - y) * _width)..]);
    }

    private void BecomeStandIn()
    {
        _width = _height = 64;
        using var bitmap = new SKBitmap(new SKImageInfo(_width, _height, SKColorType.Rgba8888, SKAlphaType.Premul));
        PictureFile.DrawStandIn(bitmap.PeekPixels());
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        _file = png.ToArray();
        _fileIsPng = true;
    }
}
