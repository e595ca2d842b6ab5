using SkiaSharp;

namespace Platform;

/// <summary>
/// Many small pictures on one image, for the graphics card: laid out first, then unpacked on many threads, then finished.
/// </summary>
internal sealed class SharedPage : IDisposable
{
    /// <summary>The longest side of a picture that shares a page.</summary>
    public const int LargestPicture = 512;

    private const int LargestSide = 2048;

    /// <summary>
    /// Around each picture its edge is repeated, so that smaller versions of the page mix it with nothing else. All
    /// corners lie on multiples of this.
    /// </summary>
    private const int Margin = 8;

    private readonly List<(Texture2D Picture, int X, int Y)> _layout = [];
    private int _width;
    private int _height;
    private SKBitmap? _bitmap;
    private PicturePage? _page;

    public long Bytes => _page!.Bytes;

    /// <summary>Rows of similar height, the tallest pictures first. Each page is as large as what is on it.</summary>
    public static List<SharedPage> LayOut(List<Texture2D> pictures)
    {
        var pages = new List<SharedPage>();
        int x = 0, y = 0;
        foreach (var picture in pictures.OrderByDescending(p => p.Height).ThenByDescending(p => p.Width))
        {
            var width = RoundUp(picture.Width) + 2 * Margin;
            var height = RoundUp(picture.Height) + 2 * Margin;
            if (x + width > LargestSide) (x, y) = (0, pages[^1]._height);
            if (pages.Count == 0 || y + height > LargestSide)
            {
                pages.Add(new SharedPage());
                x = y = 0;
            }

            var page = pages[^1];
            page._layout.Add((picture, x + Margin, y + Margin));
            x += width;
            (page._width, page._height) = (Math.Max(page._width, x), Math.Max(page._height, y + height));
        }

        return pages;
    }

    /// <summary>Whether more than half of what is on it is still needed.</summary>
    public bool IsWorthKeeping(HashSet<Texture2D> needed) =>
        _layout.Sum(entry => (needed.Contains(entry.Picture) ? 1 : -1) * entry.Picture.Width * entry.Picture.Height) > 0;

    /// <summary>The work to be done before <see cref="Finish"/>, on any threads.</summary>
    public IEnumerable<Action> StartUnpacking()
    {
        _bitmap = new SKBitmap(PictureFile.Unpacked(_width, _height));
        return _layout.Select(entry => (Action)(() => Unpack(entry.Picture, entry.X, entry.Y)));
    }

    public PicturePage Finish()
    {
        // From here on the image and the bitmap share their memory.
        _bitmap!.SetImmutable();
        _page = new PicturePage(SKImage.FromBitmap(_bitmap));
        _bitmap.Dispose();
        foreach (var (picture, x, y) in _layout) picture.MoveToPage(new PagePlace(_page, x, y));
        return _page;
    }

    public void Dispose()
    {
        foreach (var (picture, _, _) in _layout)
        {
            if (picture.Place.Page == _page) picture.MoveToPage(default);
        }

        _page?.Dispose();
    }

    private static int RoundUp(int size) => (size + Margin - 1) / Margin * Margin;

    private void Unpack(Texture2D picture, int x, int y)
    {
        using var pixels = _bitmap!.PeekPixels();
        using var part = new SKPixmap(pixels.Info.WithSize(picture.Width, picture.Height), pixels.GetPixels(x, y), pixels.RowBytes);
        picture.Unpack(.., part);
        RepeatEdges(pixels, x, y, picture.Width, picture.Height);
    }

    private void RepeatEdges(SKPixmap pixels, int x, int y, int width, int height)
    {
        var all = pixels.GetPixelSpan<uint>();
        for (var row = y; row < y + height; row++)
        {
            var line = all.Slice(row * _width, _width);
            line[(x - Margin)..x].Fill(line[x]);
            line.Slice(x + width, Margin).Fill(line[x + width - 1]);
        }

        var first = all.Slice(y * _width + x - Margin, width + 2 * Margin);
        var last = all.Slice((y + height - 1) * _width + x - Margin, width + 2 * Margin);
        for (var i = 1; i <= Margin; i++)
        {
            first.CopyTo(all[((y - i) * _width + x - Margin)..]);
            last.CopyTo(all[((y + height - 1 + i) * _width + x - Margin)..]);
        }
    }
}
