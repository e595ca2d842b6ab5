/*
 * Queues picture downloads for catalogue items and works through them in a single coroutine.
 * Download either marks a picture as done at once or puts it in the queue, and starts YDownloadAll
 * when the queue was empty. The entry being fetched stays at the head until it is finished, and
 * IsDownloading, IsComing and the start of the coroutine all rely on that.
 */
using System.Collections;
using Services;
using Services.CrossPromo;

namespace HostedDatabaseREST;

/// <summary>Fetches the pictures of the catalogue into the cache, one at a time. What lies there is never fetched again.</summary>
public class StorageManager : BaseManager<StorageManager>
{
    private const float SecondsBetweenFetches = 0.2f;

    /// <summary>The first one is under way.</summary>
    private readonly Queue<(CrossPromoItem Item, string Name, ContentType Type)> _fetches = new();

    public enum ContentType
    {
        Icon = 0,
        Banner = 1,
        TopImage = 2,
    }

    public bool IsDownloading => _fetches.Count > 0;

    public static void SetItDone(CrossPromoItem cpi, ContentType type)
    {
        if (type == ContentType.Icon) cpi.SetIsDoneIcon(true);
        else if (type == ContentType.Banner) cpi.SetIsDoneBanner(true);
        else if (type == ContentType.TopImage) cpi.SetIsDoneTopImage(true);
    }

    public override void Initialize()
    {
        base.Initialize();
        IsInitialized = true;
    }

    public void Download(CrossPromoItem cpi, string name, ContentType type, DateTime? existsLocalSave)
    {
        if (existsLocalSave is not null)
        {
            SetItDone(cpi, type);
            return;
        }

        // Asking again while the picture is queued or under way adds no second fetch.
        if (IsComing(cpi, type)) return;

        _fetches.Enqueue((cpi, name, type));
        // A count of 1 means that the queue was empty and no coroutine runs. A second request
        // makes it 2 and is picked up by the running one.
        if (_fetches.Count == 1) StartRoutine(YDownloadAll());
    }

    /// <summary>It has been asked for, and has neither arrived nor failed.</summary>
    public bool IsComing(CrossPromoItem cpi, ContentType type)
    {
        foreach (var fetch in _fetches)
        {
            if (fetch.Item == cpi && fetch.Type == type) return true;
        }

        return false;
    }

    private IEnumerator YDownloadAll()
    {
        // Peeks, and dequeues only after the pause. Dequeuing at the start would empty the queue
        // during the last fetch, and a new request would then start a second coroutine beside this
        // one.
        for (; _fetches.TryPeek(out var next); _fetches.Dequeue())
        {
            var path = CrossPromoItem.PathOf(next.Item.LocalName(next.Name));
            var fetch = Stage.Current.Outside.Pictures.Fetch(next.Name, path);
            while (!fetch.IsCompleted) yield return null;

            Log.Info(fetch.IsCompletedSuccessfully ? path : $"{Tag}{next.Name} did not come. {fetch.Exception?.InnerException?.Message}");
            yield return Wait.Seconds(SecondsBetweenFetches);

            // A failed picture leaves the queue without being marked, so a later Download can ask
            // for it again.
            if (fetch.IsCompletedSuccessfully) SetItDone(next.Item, next.Type);
        }
    }
}
