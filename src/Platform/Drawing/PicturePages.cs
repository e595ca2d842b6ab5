using SkiaSharp;

namespace Platform;

/// <summary>
/// Unpacks pictures for drawing. The many small ones that a room brings along are laid out on a few shared pages, all
/// in one go, when the room is first drawn; latecomers and large ones get an image of their own.
/// </summary>
internal sealed class PicturePages
{
    public const int PageSize = 2048;

    /// <summary>The longest side of a picture that shares a page.</summary>
    public const int LargestShared = 1024;

    /// <summary>Fewer new pictures than this are not worth a page.</summary>
    private const int FewestForPage = 16;

    /// <summary>
    /// Around each picture its edge is repeated, so that smaller versions of the page mix it with nothing else. All
    /// corners lie on multiples of this.
    /// </summary>
    private const int Margin = 8;

    private readonly List<Texture2D> _new = [];
    private readonly List<SharedPage> _pages = [];

    /// <summary>Somebody wants to draw a picture that has not been unpacked.</summary>
    public bool HasRequests => _new.Count > 0;

    public int PageCount => _pages.Count;

    public void Request(Texture2D texture) => _new.Add(texture);

    /// <summary>Unpacks what was requested, and everything else that the scenes will show once it is switched on.</summary>
    public void Unpack(SceneList scenes)
    {
        var shown = new HashSet<Texture2D>();
        foreach (var sprite in scenes.GetAll<SpriteRenderer>(includeInactive: true))
        {
            if (sprite.Sprite.OrNull()?.Texture.OrNull() is { } texture) shown.Add(texture);
        }

        DropPagesWithout(shown);
        shown.UnionWith(_new);
        _new.Clear();

        var small = shown.Where(texture => texture.Place.Page is null && texture.CanSharePage).ToList();
        if (small.Count < FewestForPage) small.Clear();
        foreach (var layout in LayOut(small)) _pages.Add(SharedPage.Fill(layout));

        Parallel.ForEach(shown.Where(texture => texture.Place.Page is null), texture => texture.TakeOwnPage());
    }

    public void Clear()
    {
        DropPagesWithout([]);
        _new.Clear();
    }

    private void DropPagesWithout(HashSet<Texture2D> shown)
    {
        for (var i = _pages.Count - 1; i >= 0; i--)
        {
            if (_pages[i].Pictures.Any(shown.Contains)) continue;

            _pages[i].Dispose();
            _pages.RemoveAt(i);
        }
    }

    /// <summary>Rows of similar height, the tallest pictures first.</summary>
    private static List<List<(Texture2D Picture, int X, int Y)>> LayOut(List<Texture2D> pictures)
    {
        var pages = new List<List<(Texture2D, int, int)>>();
        int x = 0, y = 0, rowHeight = 0;
        foreach (var picture in pictures.OrderByDescending(p => p.Height).ThenByDescending(p => p.Width))
        {
            var width = RoundUp(picture.Width) + 2 * Margin;
            var height = RoundUp(picture.Height) + 2 * Margin;
            if (x + width > PageSize)
            {
                x = 0;
                y += rowHeight;
                rowHeight = 0;
            }

            if (pages.Count == 0 || y + height > PageSize)
            {
                pages.Add([]);
                x = y = rowHeight = 0;
            }

            pages[^1].Add((picture, x + Margin, y + Margin));
            x += width;
            rowHeight = Math.Max(rowHeight, height);
        }

        return pages;
    }

    private static int RoundUp(int size) => (size + Margin - 1) / Margin * Margin;

    private sealed class SharedPage(PicturePage page, Texture2D[] pictures) : IDisposable
    {
        public Texture2D[] Pictures => pictures;

        public static SharedPage Fill(List<(Texture2D Picture, int X, int Y)> layout)
        {
            using var bitmap = new SKBitmap(new SKImageInfo(PageSize, PageSize, SKColorType.Rgba8888, SKAlphaType.Premul));
            using var pixels = bitmap.PeekPixels();
            bitmap.Erase(SKColors.Transparent);
            Parallel.ForEach(layout, entry =>
            {
                var (picture, x, y) = entry;
                using var part = new SKPixmap(pixels.Info.WithSize(picture.Width, picture.Height), pixels.GetPixels(x, y), pixels.RowBytes);
                picture.Unpack(part);
                RepeatEdges(pixels, x, y, picture.Width, picture.Height);
            });

            // From here on the image and the bitmap share their memory.
            bitmap.SetImmutable();
            var page = new PicturePage(SKImage.FromBitmap(bitmap));
            foreach (var (picture, x, y) in layout) picture.MoveToPage(new PagePlace(page, x, y));
            return new SharedPage(page, layout.Select(entry => entry.Picture).ToArray());
        }

        public void Dispose()
        {
            foreach (var picture in pictures)
            {
                if (picture.Place.Page == page) picture.MoveToPage(default);
            }

            page.Dispose();
        }

        private static void RepeatEdges(SKPixmap pixels, int x, int y, int width, int height)
        {
            var all = pixels.GetPixelSpan<uint>();
            for (var row = y; row < y + height; row++)
            {
                var line = all.Slice(row * PageSize, PageSize);
                line[(x - Margin)..x].Fill(line[x]);
                line.Slice(x + width, Margin).Fill(line[x + width - 1]);
            }

            var first = all.Slice(y * PageSize + x - Margin, width + 2 * Margin);
            var last = all.Slice((y + height - 1) * PageSize + x - Margin, width + 2 * Margin);
            for (var i = 1; i <= Margin; i++)
            {
                first.CopyTo(all[((y - i) * PageSize + x - Margin)..]);
                last.CopyTo(all[((y + height - 1 + i) * PageSize + x - Margin)..]);
            }
        }
    }
}
