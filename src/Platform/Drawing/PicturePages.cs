using System.Collections.Concurrent;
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

    /// <summary>Drawing in memory keeps the smaller versions of pages here; too little room would make them anew each frame.</summary>
    private const long SmallerVersionsSize = 128 << 20;

    private readonly List<Texture2D> _new = [];
    private readonly List<SharedPage> _pages = [];

    static PicturePages() => SKGraphics.SetResourceCacheTotalByteLimit(SmallerVersionsSize);

    /// <summary>Somebody wants to draw a picture that has not been unpacked.</summary>
    public bool HasRequests => _new.Count > 0;

    public int PageCount => _pages.Count;

    public void Request(Texture2D texture) => _new.Add(texture);

    /// <summary>Unpacks what was requested, and everything else that the scenes will show once it is switched on.</summary>
    public void Unpack(SceneList scenes)
    {
        var shown = new HashSet<Texture2D>();
        foreach (var sprite in scenes.GetAll<IHasSprite>(includeInactive: true))
        {
            if (sprite.Sprite.OrNull()?.Texture.OrNull() is { } texture) shown.Add(texture);
        }

        DropPagesWithout(shown);
        shown.UnionWith(_new);
        _new.Clear();

        // Enough new ones for a page take along those that came alone earlier.
        var small = shown.Where(texture => texture.CanSharePage && !texture.IsOnSharedPage).ToList();
        if (small.Count(texture => texture.Place.Page is null) < FewestForPage) small.Clear();
        var pages = LayOut(small).ConvertAll(layout => new SharedPage(layout));

        // The largest first: whoever comes last then has least to do.
        var unpacking = shown.Except(small).Where(texture => texture.Place.Page is null)
            .OrderByDescending(texture => texture.Width * texture.Height)
            .Select(texture => (Action)texture.TakeOwnPage)
            .Concat(pages.SelectMany(page => page.Unpacking));
        Parallel.ForEach(Partitioner.Create(unpacking, EnumerablePartitionerOptions.NoBuffering), unpack => unpack());
        foreach (var page in pages) page.Finish();
        _pages.AddRange(pages);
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

    /// <summary>One page: made with a place for each picture, then unpacked on many threads, then finished.</summary>
    private sealed class SharedPage(List<(Texture2D Picture, int X, int Y)> layout) : IDisposable
    {
        private readonly SKBitmap _bitmap = new(PictureFile.Unpacked(PageSize, PageSize));
        private PicturePage? _page;

        public IEnumerable<Texture2D> Pictures => layout.Select(entry => entry.Picture);

        public IEnumerable<Action> Unpacking => layout.Select(entry => (Action)(() => Unpack(entry.Picture, entry.X, entry.Y)));

        public void Finish()
        {
            // From here on the image and the bitmap share their memory.
            _bitmap.SetImmutable();
            _page = new PicturePage(SKImage.FromBitmap(_bitmap));
            _bitmap.Dispose();
            foreach (var (picture, x, y) in layout) picture.MoveToPage(new PagePlace(_page, x, y));
        }

        public void Dispose()
        {
            foreach (var picture in Pictures)
            {
                if (picture.Place.Page == _page) picture.MoveToPage(default);
            }

            _page?.Dispose();
        }

        private void Unpack(Texture2D picture, int x, int y)
        {
            using var pixels = _bitmap.PeekPixels();
            using var part = new SKPixmap(pixels.Info.WithSize(picture.Width, picture.Height), pixels.GetPixels(x, y), pixels.RowBytes);
            picture.Unpack(part);
            RepeatEdges(pixels, x, y, picture.Width, picture.Height);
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
