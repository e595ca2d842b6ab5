using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>The till. What the belt carries against it is paid and shown on its display; a tap adds up and prints a receipt.</summary>
[SavedLast]
public sealed class Zorvi3CashRegister : Behaviour, IPutToRest
{
    private const float Step = 0.5f;
    private const float UnloadInterval = 0.6f;

    /// <summary>From the middle of the belt to where the pieces of a bag come onto it.</summary>
    private static readonly Vector3 s_unloading = new(0.6f, 0.7f);

    /// <summary>Of the display.</summary>
    public float width = 0.45f;

    public float height = 0.37f;

    /// <summary>Everything costs the same.</summary>
    public float itemPrice = 0.49f;

    /// <summary>The display.</summary>
    public Transform? transformParent;

    public TextMesh? priceText;

    /// <summary>The till takes no taps while it prints.</summary>
    public BoxCollider2D? collToDisable;

    public ActionSpriteAnimator? conveyorAnim;

    /// <summary>Its first child slides out.</summary>
    public SimpleSpawner? bonSpawner;

    public Transform? drawer;
    public ActionAudioControl? beepSound;
    public float drawerOpenX = -0.179f;
    public float drawerShutX = 0.306f;
    public float receiptY = 0.315f;

    /// <summary>A total with more characters is written smaller. With 0 each keeps its designed size.</summary>
    public int priceLength;

    /// <summary>See <see cref="PaidMark.SaysUnpaid"/>; the gate's is the same.</summary>
    [SavedLast]
    public bool onlyBlankMarks;

    private GameObject? newGo;
    private int numberOfItems;
    private Routine? _printing;
    private bool _isPrinting;
    private bool _owesReceipt;

    private Transform? Receipt => bonSpawner.OrNull()?.Transform is { ChildCount: > 0 } slot ? slot.GetChild(0) : null;

    public void Clicked()
    {
        if (_isPrinting) return;

        ClearDisplay();
        var totalPrice = itemPrice * numberOfItems;
        numberOfItems = 0;
        ShowTotal(totalPrice.ToString("C"));
        _printing = StartRoutine(PrintReceipt());
    }

    public void PutToRest()
    {
        // A bag goes on handing over its goods after a pause.
        _printing?.Stop();
        if (_owesReceipt) FeedReceipt();
        if (_isPrinting)
        {
            Receipt?.KillTweens(complete: true);
            CloseDrawer();
        }

        drawer.OrNull()?.KillTweens(complete: true);
    }

    protected override void WhenContactBegan(Contact contact)
    {
        conveyorAnim.RunOut();
        if (contact.GameObject?.Transform.Parent?.Get<Zorvi3ConveyorBeltStarter>() is { } belt)
        {
            ShowSmallestFirst(belt.Transform);
            if (contact.GameObject.Get<Draggable>() is { } bag) StartRoutine(Unload(bag, belt.Transform));
        }

        if (contact.GameObject?.Get<DataHolderBool>() is not { } mark) return;

        if (mark.SaysUnpaid(onlyBlankMarks))
        {
            mark.SetValue(true, 0, add: true);
            numberOfItems++;
        }

        beepSound.OrNull()?.Execute();
        ScaleGoToFit(mark.Transform);
    }

    /// <summary>What is unpaid in a bag follows it over the belt, piece by piece, until somebody takes the bag away.</summary>
    private IEnumerator Unload(Draggable bag, Transform belt)
    {
        while (bag != null && bag.Transform.Parent == belt && FindUnpaidIn(bag) is { CurrentSocket: { } inside } item)
        {
            inside.Evict(item, drop: false);
            item.Transform.SetParent(null);
            item.Transform.Position = belt.Position + s_unloading;
            item.DropInFront(null);
            yield return Wait.Seconds(UnloadInterval);
        }
    }

    private SocketHandlerBase? FindUnpaidIn(Draggable bag) =>
        bag.GetAllBelow<DataHolderBool>(includeInactive: true).Find(mark => mark.SaysUnpaid(onlyBlankMarks) && mark.Get<SocketHandlerBase>() is { InSocket: true })?.Get<SocketHandlerBase>();

    /// <summary>All that the belt brings waits on one spot, where a packet would hide an apple.</summary>
    private static void ShowSmallestFirst(Transform belt)
    {
        // At one height, the later child is drawn in front.
        foreach (var thing in belt.Children.OrderByDescending(static thing => thing.Get<Draggable>()?.TouchArea).ToList()) thing.SiblingIndex = belt.ChildCount - 1;
    }

    private static void RemoveAllComponents(GameObject copy)
    {
        var parts = copy.GetAllBelow<Component>(includeInactive: true);
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            if (parts[i] is not (SpriteRenderer or Platform.Transform)) DestroyNow(parts[i]);
        }
    }

    private void ScaleGoToFit(Transform item)
    {
        ClearDisplay();
        if (transformParent == null || item.ChildCount == 0) return;

        newGo = Copy(item.GetChild(0).GameObject, transformParent);
        newGo.HideFlags = DoNotSave;
        RemoveAllComponents(newGo);
        if (item.Get<Draggable>()?.draggableCollider is not BoxCollider2D box) return;

        var shown = newGo.Transform;
        shown.LocalRotation = Quaternion.Identity;
        shown.LocalScale *= CalculateScale(box.Size);
        shown.LocalPosition = new Vector3(-box.Offset.x, -box.Offset.y * shown.LocalScale.y);
    }

    private float CalculateScale(Vector2 collSize) => collSize.x > collSize.y ? width / collSize.x : height / collSize.y;

    private void ClearDisplay()
    {
        if (newGo != null) Destroy(newGo!);
    }

    private void ShowTotal(string total)
    {
        if (priceText.OrNull() is not { } display) return;

        display.Text = total;
        if (priceLength > 0) display.Transform.LocalScale = Vector3.One * ((float)priceLength / Math.Max(total.Length, priceLength));
    }

    private IEnumerator PrintReceipt()
    {
        _isPrinting = _owesReceipt = true;
        collToDisable.OrNull()?.Enabled = false;
        MoveDrawer(drawerOpenX);
        yield return Wait.Seconds(Step);

        FeedReceipt();
        yield return Wait.Seconds(Step);

        CloseDrawer();
    }

    private void FeedReceipt()
    {
        _owesReceipt = false;
        bonSpawner.OrNull()?.SpawnItem();
        Receipt?.TweenLocalMoveY(receiptY, Step);
    }

    private void CloseDrawer()
    {
        _isPrinting = false;
        MoveDrawer(drawerShutX);
        ShowTotal("");
        collToDisable.OrNull()?.Enabled = true;
    }

    private void MoveDrawer(float x)
    {
        drawer.OrNull()?.KillTweens();
        drawer.OrNull()?.TweenLocalMoveX(x, Step);
    }
}
