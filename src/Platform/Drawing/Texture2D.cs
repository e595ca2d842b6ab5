using System.Runtime.InteropServices;
using SkiaSharp;

namespace Platform;

/// <summary>
/// A picture. One that came from a file keeps the file's bytes and is unpacked when somebody looks at it; one made
/// while playing is written texel by texel and shown after <see cref="Apply()"/>.
/// </summary>
public sealed class Texture2D : Texture, IUnpackable, IMadeFromFile
{
    /// <summary>A picture file that claims to be larger than this on one side is taken for broken.</summary>
    public const int LargestSide = 8192;

    private byte[]? _file;
    private Func<byte[]>? _readFileAgain;
    private bool _fileIsPng;
    private Color32[]? _pixels;
    private SKBitmap? _drawn;
    private PagePlace _place;
    private PicturePage? _ownPage;
    private PictureSquares? _squares;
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
    public byte[] Png => _fileIsPng ? File! : Encode();

    internal override PagePlace Place => _place;

    PagePlace IUnpackable.Place => _place;

    /// <summary>A large picture from the build step is drawn from these, unless it is to repeat.</summary>
    internal PictureSquares? Squares => IsClamped ? _squares : null;

    /// <summary>Small, unchanged pictures from files share pages; all others are drawn on their own.</summary>
    internal bool CanSharePage => HasFile && IsClamped && Math.Max(_width, _height) <= SharedPage.LargestPicture;

    internal bool IsOnSharedPage => _place.Page is not null && _ownPage is null;

    private bool HasFile => _file is not null || _readFileAgain is not null;

    private byte[]? File => _file ??= _readFileAgain?.Invoke();

    private bool IsClamped => WrapU == TextureWrap.Clamp && WrapV == TextureWrap.Clamp;

    /// <summary>A picture from the bytes of a PNG or JPEG file. Broken bytes give a plain stand-in.</summary>
    /// <remarks>May be called on any thread.</remarks>
    public static Texture2D FromPng(string name, byte[] bytes)
    {
        var texture = new Texture2D { Name = name };
        if (!texture.Load(bytes)) texture.BecomeStandIn();
        return texture;
    }

    /// <summary>Takes over a picture that another thread has unpacked.</summary>
    internal static Texture2D FromUnpacked(SKBitmap picture)
    {
        picture.SetImmutable();
        return new Texture2D(picture.Width, picture.Height, mipmaps: false) { _drawn = picture };
    }

    /// <summary>Whether a file unpacks to its end, into a picture that is no larger than this.</summary>
    public static bool IsWhole(byte[] bytes, int largestSide = LargestSide)
    {
        if (!PictureFile.ReadHeader(bytes, out var info, out _) || Math.Max(info.Width, info.Height) > largestSide) return false;

        using var bitmap = new SKBitmap(PictureFile.Unpacked(info.Width, info.Height));
        using var pixels = bitmap.PeekPixels();
        return PictureFile.Decode(bytes, pixels);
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
        _readFileAgain = null;
        _fileIsPng = isPng;
        _width = info.Width;
        _height = info.Height;
        _squares = PictureSquares.Read(this, bytes);
        return true;
    }

    public Color32 GetPixel(int x, int y) => Pixels[Index(x, y)];

    /// <summary>How opaque a texel is shown. Unlike <see cref="GetPixel"/> it keeps no second copy of the picture.</summary>
    public byte GetShownAlpha(int x, int y)
    {
        Index(x, y);
        y = _height - 1 - y;
        if ((Squares is { } squares ? squares[x / PictureSquares.Side, y / PictureSquares.Side] : (IUnpackable)this) is not { } part) return 0;

        var place = Stage.Current.Drawing.Pages.Unpack(part);
        return place.Page!.AlphaAt(place.X + x, place.Y + y);
    }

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
        _readFileAgain = null;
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

    void IMadeFromFile.LetGoOfFile(Func<byte[]> readAgain)
    {
        if (!HasFile) return;

        _readFileAgain = readAgain;
        _file = null;
        _pixels = null;
    }

    /// <summary>Unpacks a part of the file right onto a page. A broken one leaves a stand-in there.</summary>
    internal void Unpack(Range bytes, SKPixmap target)
    {
        // A file that is read again may have become shorter meanwhile.
        var file = File!;
        if (bytes.End.GetOffset(file.Length) <= file.Length && PictureFile.Decode(file.AsSpan(bytes), target)) return;

        Log.Warning($"The picture {Name} is broken.", this);
        PictureFile.DrawStandIn(target);
    }

    internal SKImage UnpackImage(Range bytes, int width, int height)
    {
        using var bitmap = new SKBitmap(PictureFile.Unpacked(width, height));
        using (var pixels = bitmap.PeekPixels()) Unpack(bytes, pixels);
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }

    void IUnpackable.TakeOwnPage()
    {
        if (_drawn is null && !HasFile) Apply();

        // An immutable bitmap is shared, any other one copied.
        var image = _drawn is not null ? SKImage.FromBitmap(_drawn) : UnpackImage(.., _width, _height);
        _ownPage = new PicturePage(image, WrapU, WrapV, HasMipmaps);
        _place = new PagePlace(_ownPage, 0, 0);
    }

    void IUnpackable.DropPage() => MoveToPage(default);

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
        MoveToPage(default);
        _squares?.DropPages();
        _squares = null;
        if (keepDrawn) return;

        _drawn?.Dispose();
        _drawn = null;
    }

    private Color32[] ReadPixels()
    {
        ThrowIfDestroyed();
        var pixels = new Color32[_width * _height];
        if (!HasFile && _drawn is null) return pixels;

        using var bitmap = new SKBitmap(new SKImageInfo(_width, _height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        if (HasFile) Unpack(.., bitmap.PeekPixels());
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
