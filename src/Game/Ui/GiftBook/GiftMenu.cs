using Framework.Core;
using Framework.Core.Managers;
using Framework.UI;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>The gift book: a page of pictures for each game of the family, of which the running one fills its own.</summary>
[NotSaved, Needs(typeof(RectTransform))]
public partial class GiftMenu : Behaviour, IOverlay
{
    private const float BounceDuration = 0.3f;
    private const float ItemScale = 0.5f;

    private static readonly Vector2 s_arrowPlace = new(55, 60);

    /// <summary>Seconds from the start of the game to the first look at the calendar.</summary>
    public float delayAfterStart = 15;

    /// <summary>By this much a page is narrower and lower than the book.</summary>
    public float margin = 1;

    public ItemSet[] itemSets = [];
    public AudioClip? bookOpen, bookClose, bookStick;
    public Button? butNext, butPrev;
    public AudioClip? butAudio;

    /// <summary>The size that an arrow bounces to.</summary>
    public float buttonScaleStrength;

    /// <summary>Shows over the page of a game that is yet to come.</summary>
    public GameObject? comingSoon;

    public Color inactiveColor = new(1, 1, 1, 0.5f);

    private GiftShow? showoff;
    private string gameName = "";
    private int gameIndex = -1;
    private Transform? giftButtonTransform;
    private ManagerRunner? managerRunner;
    private RoomManager? roomManager;
    private MenuManager? menuManager;
    private Image? _veil;
    private float _dimming;

    public bool isOpen { get; private set; }

    public int pageIndex { get; private set; }

    bool IOverlay.IsOpen => isOpen;

    /// <summary>That of the running game, if the book has one.</summary>
    private ItemSet? OwnSet => itemSets.ElementAtOrDefault(gameIndex);

    /// <param name="menuMain">New pictures fly to its gift button while the book is closed.</param>
    /// <param name="giftShow">A template.</param>
    /// <param name="delay">Not used: see <see cref="delayAfterStart"/>.</param>
    public virtual void Init(MenuMain menuMain, GiftShow? giftShow, float delay)
    {
        GameObject.Name = "Gift Menu [Set Not Found]";
        _veil = GetBelow<Image>(includeInactive: true);
        _dimming = _veil?.Alpha ?? 0;
        CloseBookInstant();
        managerRunner = ManagerRunner.FindManagerRunner()!;
        (roomManager, menuManager) = (managerRunner.GetManager<RoomManager>(), managerRunner.GetManager<MenuManager>());
        managerRunner.OnFocus += StartGiftTimer;
        roomManager?.OnAfterReset += BeginAnew;
        gameName = managerRunner.GetManager<SaveManager>()?.GameName ?? "";
        gameIndex = Array.FindIndex(itemSets, set => set.gameName == gameName);
        if (gameIndex < 0)
        {
            Log.Warning((itemSets.Length == 0 ? "The GiftItem's ItemSet is not set up for " : "No GiftItem set found for the game names ") + gameName, this);
            return;
        }

        WireArrow(butNext, Next, s_arrowPlace with { x = -s_arrowPlace.x });
        WireArrow(butPrev, Previous, s_arrowPlace);
        pageIndex = gameIndex;
        GameObject.Name = $"Gift Menu [Set: {gameName}]";
        Load();
        giftButtonTransform = menuMain.ButtonAt(MenuMain.GiftButton)?.Transform ?? menuMain.Transform;
        if (giftShow != null)
        {
            showoff = Copy(giftShow!, Transform.Parent);
            (showoff.GameObject.Name, showoff.Transform.LocalScale) = ("Gift Showoff", Vector3.One);
            showoff.GameObject.SetActive(false);
        }

        Rescale();
        CallLater(nameof(StartGiftTimer), delayAfterStart);
    }

    public virtual void OpenBook(bool silent)
    {
        if (isOpen || OwnSet is null) return;

        isOpen = true;
        PageArrowAnimation(butNext?.Transform);
        PageArrowAnimation(butPrev?.Transform);
        GameObject.SetActive(true);
        Transform.PopUp();
        _veil?.Dim(_dimming);
        if (!silent) Play(bookOpen);
        Refresh();
        menuManager?.menuMain?.menu?.Close(-1, force: false, silent: true);
        Overlays.Add(this);
        Rescale();
    }

    public virtual void CloseBook(bool silent)
    {
        if (!isOpen) return;

        isOpen = false;
        Transform.FoldAway().OnCompleted(CloseBookInstant);
        _veil?.Clear();
        if (!silent) Play(bookClose);
    }

    public virtual void CloseBookInstant()
    {
        isOpen = false;
        Transform.KillTweens();
        Transform.LocalScale = Vector3.Zero;
        _veil?.KillTweens();
        _veil?.Alpha = 0;
        GameObject.SetActive(false);
    }

    public virtual void Next() => Turn(1, butNext);

    public virtual void Previous() => Turn(-1, butPrev);

    public void PageChanged(int newPage)
    {
        if (newPage == pageIndex) return;

        pageIndex = newPage;
        Refresh();
    }

    public virtual void Refresh()
    {
        for (var i = 0; i < itemSets.Length; i++)
        {
            if (i == pageIndex) itemSets[i].page.OrNull()?.Show(itemSets[i]);
            else itemSets[i].page.OrNull()?.Hide();
        }

        SetUsable(butNext, pageIndex < itemSets.Length - 1);
        SetUsable(butPrev, pageIndex > 0);
        comingSoon.OrNull()?.SetActive(itemSets.ElementAtOrDefault(pageIndex)?.availability == ItemSet.Availability.ComingSoon);
    }

    /// <summary>Makes the pages as large as the book allows, in the shape of the first one's picture.</summary>
    public void Rescale()
    {
        if (itemSets.FirstOrDefault()?.page.OrNull()?.Get<Image>()?.Sprite?.Size is not { } picture) return;

        var book = ((RectTransform)Transform).Rect.Size;
        var (size, factor) = (picture * (book.y / picture.y), 1f);
        if (size.x > book.x) (size, factor) = (picture * (book.x / picture.x), 1 - 0.001f * (size.x - book.x));
        foreach (var set in itemSets)
        {
            (set.page.OrNull()?.Transform as RectTransform)?.SizeDelta = size - new Vector2(margin, margin);
            foreach (var item in set.items) item.OrNull()?.Transform.LocalScale = new Vector3(ItemScale * factor, ItemScale * factor, 1);
        }
    }

    public void PageArrowAnimation(Transform? t)
    {
        if (t == null) return;

        t.KillTweens();
        t.LocalScale = Vector3.One;
        t.TweenScale(buttonScaleStrength, BounceDuration).Ease(menuManager?.defaultAnimationWoble).OnCompleted(() => t.LocalScale = Vector3.One);
    }

    protected override void WhenDestroyed()
    {
        if (managerRunner is not null) managerRunner.OnFocus -= StartGiftTimer;
        roomManager?.OnAfterReset -= BeginAnew;
    }

    void IOverlay.Close() => CloseBook(silent: false);

    private static void Play(AudioClip? clip) => SoundManager.GetSoundManager()?.Play(clip);

    private static void WireArrow(Button? arrow, Action turn, Vector2 place)
    {
        if (arrow == null) return;

        arrow.OnClicked += turn;
        ((RectTransform)arrow.Transform).AnchoredPosition = place;
    }

    /// <summary>A pale one still answers, though there is no further page.</summary>
    private void SetUsable(Button? arrow, bool isUsable) => arrow?.Get<Image>()?.Color = isUsable ? Color.White : inactiveColor;

    private void Turn(int pages, Button? arrow)
    {
        PageArrowAnimation(arrow?.Transform);
        Play(butAudio);
        PageChanged(Math.Max(Math.Min(pageIndex + pages, itemSets.Length - 1), 0));
    }

    /// <summary>The page of one game.</summary>
    [Serializable, NotSaved]
    public class ItemSet
    {
        public string? gameName;
        public Availability availability;
        public GiftPage? page;

        /// <summary>In the order in which they come.</summary>
        public GiftItem?[] items = [];

        /// <summary>The last one that has come; -1 for none.</summary>
        public int current = -1;

        public enum Availability
        {
            Installed = 0,
            Uninstalled = 1,
            ComingSoon = 2,
        }

        public GiftItem? currentItem => items.ElementAtOrDefault(current);
    }
}
