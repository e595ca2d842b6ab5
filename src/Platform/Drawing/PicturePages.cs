using System.Collections.Concurrent;
using SkiaSharp;

namespace Platform;

/// <summary>
/// Unpacks pictures when they come into view and lets go of those that have been out of it longest, so that memory follows
/// what is shown. For the graphics card the many small pictures of a room are laid out on a few shared pages, all in one
/// go, and stay as long as the room.
/// </summary>
internal sealed class PicturePages
{
    /// <summary>Kept beyond what the frame shows, so that a view that slides to and fro need not unpack the same again.</summary>
    private const long SpareBytes = 16 << 20;

    /// <summary>Fewer new pictures than this are not worth a page.</summary>
    private const int FewestForPage = 16;

    private readonly HashSet<IUnpackable> _requested = [];
    private readonly List<(IUnpackable Picture, PicturePage Page)> _own = [];
    private readonly List<SharedPage> _shared = [];
    private long _frameOnScreen = -1;
    private GRContext? _card;

    /// <summary>The number of the frame that is being drawn.</summary>
    public long Frame { get; private set; }

    /// <summary>Somebody wants to draw a picture that has not been unpacked.</summary>
    public bool HasRequests => _requested.Count > 0;

    public int PageCount => _shared.Count;

    public long Bytes => _own.Where(IsInUse).Sum(own => own.Page.Bytes) + _shared.Sum(page => page.Bytes);

    /// <summary>To be called before pages are used: those that lay on a graphics card have gone with it.</summary>
    public void NoticeCard()
    {
        if (ReferenceEquals(_card, StageRenderer.GraphicsCard)) return;

        Clear();
        _card = StageRenderer.GraphicsCard;
    }

    public void Request(IUnpackable picture) => _requested.Add(picture);

    /// <summary>Unpacks what was requested, each picture for itself.</summary>
    public void Unpack()
    {
        RunAll(_requested.Select(picture => (Action)picture.TakeOwnPage));
        foreach (var picture in _requested) Keep(picture);
        _requested.Clear();
    }

    /// <summary>The same for as many as there is time for. The next frame will ask for the others again.</summary>
    public void UnpackWhile(Func<bool> hasTime)
    {
        RunAll(_requested.TakeWhile(_ => hasTime()).Select(picture => (Action)picture.TakeOwnPage));
        foreach (var picture in _requested)
        {
            if (picture.Place.Page is not null) Keep(picture);
        }

        _requested.Clear();
    }

    /// <summary>The place of a picture that is needed right now.</summary>
    public PagePlace Unpack(IUnpackable picture)
    {
        NoticeCard();
        if (picture.Place.Page is not null) return picture.Place;

        picture.TakeOwnPage();
        Keep(picture);
        return picture.Place;
    }

    /// <summary>When a small picture was requested, unpacks all that the scenes have onto shared pages, shown or not.</summary>
    public void Share(SceneList scenes)
    {
        if (!_requested.Any(static picture => picture is Texture2D { CanSharePage: true })) return;

        var needed = _requested.OfType<Texture2D>().ToHashSet();
        foreach (var sprite in scenes.GetAll<IHasSprite>(includeInactive: true))
        {
            if (sprite.Sprite.OrNull()?.Texture.OrNull() is { } texture) needed.Add(texture);
        }

        DropSharedPages(needed);

        // Enough new ones for a page take along those that came alone earlier.
        var small = needed.Where(texture => texture.CanSharePage && !texture.IsOnSharedPage).ToList();
        if (small.Count(texture => texture.Place.Page is null) < FewestForPage) return;

        // One by one: only the card has to hold them all.
        foreach (var page in SharedPage.LayOut(small))
        {
            RunAll(page.StartUnpacking());
            HandToCard(page.Finish());
            _shared.Add(page);
        }

        _requested.ExceptWith(small);
    }

    /// <summary>A frame has been drawn, so pictures can go.</summary>
    /// <param name="isOnScreen">False for one that was taken on the side: what the screen shows stays as well.</param>
    public void EndFrame(bool isOnScreen = true)
    {
        if (isOnScreen) _frameOnScreen = Frame;
        _own.RemoveAll(static own => !IsInUse(own));
        var spare = 0L;
        foreach (var (_, page) in _own) spare += IsSpare(page) ? page.Bytes : 0;
        if (spare > SpareBytes) _own.Sort(static (a, b) => a.Page.LastShown.CompareTo(b.Page.LastShown));
        for (var i = 0; spare > SpareBytes; i++)
        {
            if (!IsSpare(_own[i].Page)) continue;

            spare -= _own[i].Page.Bytes;
            _own[i].Picture.DropPage();
        }

        Frame++;
    }

    public void Clear()
    {
        DropSharedPages([]);
        foreach (var (picture, _) in _own.Where(IsInUse)) picture.DropPage();
        _own.Clear();
        _requested.Clear();
    }

    /// <summary>A picture that was changed or destroyed has dropped its page itself.</summary>
    private static bool IsInUse((IUnpackable Picture, PicturePage Page) own) => own.Picture.Place.Page == own.Page;

    private static void RunAll(IEnumerable<Action> work) =>
        Parallel.ForEach(Partitioner.Create(work, EnumerablePartitionerOptions.NoBuffering), static job => job());

    private bool IsSpare(PicturePage page) => page.LastShown != Frame && page.LastShown != _frameOnScreen;

    private void Keep(IUnpackable picture)
    {
        picture.Place.Page!.LastShown = Frame;
        HandToCard(picture.Place.Page);
        _own.Add((picture, picture.Place.Page));
    }

    /// <summary>A card that is full would leave things out: it is given up.</summary>
    private void HandToCard(PicturePage page)
    {
        if (_card is not null && !page.MoveTo(_card)) StageRenderer.GraphicsCard = null;
    }

    private void DropSharedPages(HashSet<Texture2D> needed)
    {
        foreach (var page in _shared.FindAll(page => !page.IsWorthKeeping(needed)))
        {
            page.Dispose();
            _shared.Remove(page);
        }
    }
}

/// <summary>A picture, or a part of one, that can be unpacked at any time and so need not stay unpacked.</summary>
internal interface IUnpackable
{
    /// <summary>Has no page as long as it is not unpacked.</summary>
    PagePlace Place { get; }

    /// <summary>Makes the image that it has to itself; on any thread.</summary>
    void TakeOwnPage();

    void DropPage();
}
