using SkiaSharp;

namespace Platform;

/// <summary>The pixels of one band, found by their places in the frame: the frame's own, or a spare sheet of that size.</summary>
internal sealed unsafe class BandSheet : IDisposable
{
    private readonly SKRectI _area;
    private readonly SKBitmap? _spare;
    private readonly uint* _first;
    private readonly int _stride;
    private SKSurface? _surface;

    public BandSheet(SKRectI area, SKBitmap frame)
    {
        _area = area;
        _first = (uint*)frame.GetAddress(0, area.Top);
        _stride = frame.RowBytes / sizeof(uint);
    }

    public BandSheet(SKRectI area)
    {
        _area = area;
        _spare = Texels.MakeBitmap(area.Width, area.Height);
        _first = (uint*)_spare.GetPixels();
        _stride = _spare.RowBytes / sizeof(uint);
    }

    /// <summary>For letters; its first row is the band's.</summary>
    public SKCanvas Canvas => (_surface ??= SKSurface.Create(PictureFile.Unpacked(_area.Width, _area.Height), (nint)_first, _stride * sizeof(uint))).Canvas;

    public uint* Row(int y) => _first + (y - _area.Top) * _stride;

    public Span<uint> Row(int y, SKRectI part) => new(Row(y) + part.Left, part.Width);

    public void Clear(SKRectI part)
    {
        for (var y = part.Top; y < part.Bottom; y++) Row(y, part).Clear();
    }

    public void Dispose()
    {
        _surface?.Dispose();
        _spare?.Dispose();
    }
}
