using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;
using Services;

namespace Framework.Custom;

/// <summary>
/// The shop's show wall, with another set of things on each new day. Buying is make-believe: a signed cheque turns a price
/// tag into the picture of a parcel for this visit, and that is all.
/// </summary>
[SavedLast]
public class DailySkinChanger : Behaviour, IPutToRest, IOverlay
{
    private const int Nothing = -1;
    private const int PriceSize = 75;
    private const int SoldOutSize = 60;

    public GameObject?[] sets = [];

    /// <summary>The things of all sets.</summary>
    public DailySkinSet[] skins = [];

    /// <summary>The cheque, with a <see cref="Zorvi3Signature"/> below it.</summary>
    public GameObject? checkCanvas;

    public TextLabel? priceText;
    public Image? iconImage;
    public Sprite? buySprite;
    public Sprite? soldSprite;
    public string deliveredText = "";
    public string soldOutText = "";

    /// <summary>There are tags only while this sister game is installed.</summary>
    public string androidBundle = "";

    public string iosBundle = "";

    /// <summary>Shown instead of the day's set, unless it is negative.</summary>
    public int overideSet = Nothing;

    public int curSet;

    /// <summary>When the set was chosen; 0 for never.</summary>
    public int year;

    public int day;

    private readonly HashSet<int> _bought = [];
    private int buyingItem = Nothing;
    private bool _isChequeOpen;

    private Zorvi3Signature? Pad => checkCanvas.OrNull()?.GetBelow<Zorvi3Signature>(includeInactive: true);

    /// <summary>The cheque is.</summary>
    bool IOverlay.IsOpen => _isChequeOpen;

    /// <summary>Opens the cheque for the thing that has this button.</summary>
    public void BuyItem(Transform t)
    {
        var index = Array.FindIndex(skins, skin => skin.buybutton.OrNull()?.Transform == t);
        if (index != Nothing) buyingItem = index;

        var wanted = index == Nothing ? null : skins[index];
        Log.Info($"BUYING ITEM tname={t.Name} set={wanted?.item}");
        if (wanted is null || IsBought(index) || wanted.isDelivered || wanted.item == null) return;

        _isChequeOpen = true;
        PutToRest();
        Pad?.CleanBoard();
        checkCanvas.OrNull()?.SetActive(true);
        checkCanvas.OrNull()?.Transform.PopIn();
        Overlays.Add(this);
        priceText.OrNull()?.Text = $"{wanted.price}";
        iconImage.OrNull()?.Sprite = wanted.icon;
    }

    public void BuyItem(int i)
    {
        CloseCheque();
        _bought.Add(i);
        SetUpItems(hasGame1: true, i);
        buyingItem = Nothing;
    }

    public void CloseCheque()
    {
        if (!_isChequeOpen) return;

        _isChequeOpen = false;
        checkCanvas.OrNull()?.Transform.ShrinkAway().OnEnded(() => checkCanvas.OrNull()?.SetActive(false));
    }

    /// <summary>The cheque is all there, or gone.</summary>
    public void PutToRest() => checkCanvas.OrNull()?.Transform.KillTweens(complete: true);

    public void DisplayTodaySkins()
    {
        if (overideSet >= 0) overideSet = Math.Min(overideSet, sets.Length - 1);

        var shown = overideSet >= 0 ? overideSet : curSet;
        for (var i = 0; i < sets.Length; i++) sets[i].OrNull()?.SetActive(i == shown);
    }

    protected override void WhenStarted()
    {
        checkCanvas.OrNull()?.SetActive(false);
        Pad?.OnFinished += Sign_OnFinished;
        Log.Info($"curdate = {year} day{day}");
        MoveOnTo(Stage.Current.Calendar.Today);
        SetUpItems(HasGame1(), Nothing);
        DisplayTodaySkins();
    }

    protected override void WhenDestroyed() => Pad?.OnFinished -= Sign_OnFinished;

    void IOverlay.Close() => CloseCheque();

    private bool HasGame1() => ApplicationHandler.IsAppInstalled(androidBundle);

    private bool IsBought(int i) => skins[i].isBought || _bought.Contains(i);

    /// <summary>One step, however many days have passed. A day that lies ahead was written by a wrong clock, and counts as today.</summary>
    private void MoveOnTo(DateTime today)
    {
        if (year >= 1 && day >= 1 && (year, day).CompareTo((today.Year, today.DayOfYear)) < 0) curSet = curSet + 1 < sets.Length ? curSet + 1 : 0;

        (year, day) = (today.Year, today.DayOfYear);
    }

    private void Sign_OnFinished()
    {
        Log.Info($"RESUME BUYITEM {buyingItem}");
        if (buyingItem != Nothing) BuyItem(buyingItem);
    }

    private void SetUpItems(bool hasGame1, int j)
    {
        for (var i = 0; i < skins.Length; i++)
        {
            if (j < 0 || i == j) SetUpItem(i, hasGame1);
        }
    }

    private void SetUpItem(int i, bool hasGame1)
    {
        var skin = skins[i];
        if (skin.buybutton.OrNull() is not { } button)
        {
            Log.Warning($"ITEM[{i}] has no transform set", this);
            return;
        }

        // What was hidden on the last visit still is.
        var tag = button.GameObject.GetBelow<TextMesh>(static text => text.Name.Contains("pricetag"), includeInactive: true);
        if (tag?.Transform.Parent is not { Parent: { ChildCount: >= 2 } holder } sign)
        {
            Log.Warning($"ITEM[{i}] has no price tag", this);
            return;
        }

        holder.GameObject.SetActive(hasGame1);
        if (!hasGame1) return;

        var isOnItsWay = IsBought(i) && !skin.isDelivered;
        holder.GetChild(0).GameObject.SetActive(!isOnItsWay);
        holder.GetChild(1).GameObject.SetActive(isOnItsWay);
        if (isOnItsWay)
        {
            holder.GetChild(1).GetBelow<TextLabel>(includeInactive: true)?.Text = deliveredText;
            return;
        }

        sign.Get<SpriteRenderer>()?.Sprite = skin.isDelivered ? soldSprite : buySprite;
        (tag.Text, tag.Color, tag.FontSize) = skin.isDelivered ? (soldOutText, Color.White, SoldOutSize) : ($"{skin.price}$", Color.Black, PriceSize);
    }

    /// <summary>One thing on the wall.</summary>
    [Serializable, SavedLast]
    public class DailySkinSet
    {
        /// <summary>From the start; what players buy is forgotten with the visit.</summary>
        public bool isBought;

        public bool isDelivered;
        public int price;

        /// <summary>Its picture on the cheque.</summary>
        public Sprite? icon;

        public GameObject? item;

        /// <summary>Below it: a holder with two children, the sign with a text named "pricetag", and the parcel.</summary>
        public Clickable? buybutton;

        public SkinTag? skintag;
    }
}
