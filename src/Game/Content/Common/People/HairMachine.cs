using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>
/// Gives whoever sits in it the hair of the model head on show. It has heads for babies and for all others, and makes one more
/// for each style that it has not seen before.
/// </summary>
public class HairMachine : Behaviour, IPutToRest
{
    private const float HoodSeconds = 0.5f;
    private const float HoodAboveFace = 0.08f;

    /// <summary>Among the children of a head.</summary>
    private const int PlaceOfHair = 2;

    /// <summary>The hood.</summary>
    public Transform? hairChanger;

    public Socket? sittingSocket;
    public Clickable? okClickable;
    public Scrollable? adultScrollable;
    public Scrollable? babyScrollable;
    public ActionBaseAnimator? idleAnimator;
    public ActionBaseAnimator? workingAnimator;

    /// <summary>A bald model, for a style that is learned.</summary>
    public GameObject? adultHead;

    public GameObject? babyHead;

    /// <summary>Shown while nobody sits there.</summary>
    public GameObject? logo;

    /// <summary>In the order of the pages.</summary>
    public List<HairItem> hairs = [];

    public List<HairItem> babyHairs = [];

    /// <summary>The buttons: on while somebody may choose.</summary>
    public CircleCollider2D?[] colliders = [];

    public bool babyScrollableIsOn;

    /// <summary>Of a list that is hidden behind the machine's front.</summary>
    public int defaultSortingOrder = -7;

    public int showingSortingOrder = -2;

    /// <summary>Where the hood rests, in the world; 0 takes its first height.</summary>
    public float hairChangerYPos;

    private bool _isWorking;
    private Tween _hood;

    private CharacterController? Customer => sittingSocket.FirstHeld()?.GetBelow<CharacterController>();

    private List<HairItem> Styles => babyScrollableIsOn ? babyHairs : hairs;

    private Scrollable? Heads => (babyScrollableIsOn ? babyScrollable : adultScrollable).OrNull();

    /// <summary>By its picture as it is without a hat, whatever its colour.</summary>
    public bool IsNewHair(CharacterHair characterHair) =>
        !Styles.Exists(style => style.characterHair.OrNull() is { } known && PictureOf(known) == PictureOf(characterHair));

    public void AddNewHairToList(CharacterHair characterHair)
    {
        if (Heads is not { } heads || (babyScrollableIsOn ? babyHead : adultHead).OrNull() is not { } model) return;

        // Dye that is still soaking in would stay half way on the copy.
        characterHair.PutToRest();
        var copy = Copy(characterHair, Copy(model, heads.Transform).Transform);
        copy.SetSafeHair(false);
        copy.TakeBeardOf(null);
        Styles.Add(new HairItem { characterHair = copy, hairLocalPos = characterHair.Transform.LocalPosition });

        // A list that is sliding takes the head in later; until then it must not show.
        copy.Transform.Parent!.GameObject.SetActive(false);
        heads.Init();
    }

    /// <summary>Work is broken off, and the old hair stays.</summary>
    public void PutToRest()
    {
        (sittingSocket.FirstHeld() as IPutToRest)?.PutToRest();
        _hood.Kill(complete: true);
        if (!_isWorking) return;

        EndWork();
        workingAnimator!.Pause();
        workingAnimator.ResetAnimation(updateVisualState: true);
    }

    protected override void WhenCreated()
    {
        if (hairChangerYPos == 0 && hairChanger != null) hairChangerYPos = hairChanger.Position.y;
    }

    protected override void WhenStarted()
    {
        idleAnimator.OrNull()?.Execute();
        okClickable?.onPointerTap += OkClickable_onPointerTap;
        sittingSocket.OrNull()?.TakeStock();
        sittingSocket.Listen(SittingSocket_onChanged, SittingSocket_onChanged);
        Attend();
        _hood.Kill(complete: true);
    }

    protected override void WhenDestroyed()
    {
        okClickable?.onPointerTap -= OkClickable_onPointerTap;
        workingAnimator?.OnAnimationEnd -= WorkingAnimator_OnAnimationEnd;
        sittingSocket.StopListening(SittingSocket_onChanged, SittingSocket_onChanged);
    }

    private static Sprite? PictureOf(CharacterHair hair) => hair.normalSprite.OrNull() ?? hair.front.OrNull()?.Sprite;

    /// <summary>A wig falls off: under it the machine would work for nothing.</summary>
    private static CharacterHair? Uncover(CharacterController customer)
    {
        customer.socketData.wig.FirstHeld()?.DiscardFromCurrentSocket(drop: true);
        return customer.GetBelow<CharacterHair>();
    }

    private void SittingSocket_onChanged(Socket socket, SocketHandlerBase? socketHandlerBase) => Attend();

    /// <summary>Suits the display, the buttons and the hood to whoever sits there now, if anybody.</summary>
    private void Attend()
    {
        var customer = Customer;
        babyScrollableIsOn = customer is { age: CharacterAge.Baby };
        logo.OrNull()?.SetActive(customer is null);
        Show(adultScrollable, customer is not null && !babyScrollableIsOn);
        Show(babyScrollable, babyScrollableIsOn);
        SwitchButtons();
        if (customer is not null && Uncover(customer) is { } hair && IsNewHair(hair)) AddNewHairToList(hair);

        _hood.Kill();
        var height = customer?.socketData.face.OrNull()?.Transform.Position.y + HoodAboveFace ?? hairChangerYPos;
        if (hairChanger != null) _hood = hairChanger.TweenMove(hairChanger.Position with { y = height }, HoodSeconds);
    }

    private void Show(Scrollable? heads, bool isShown) => heads.OrNull()?.Get<SortingGroup>()?.SortingOrder = isShown ? showingSortingOrder : defaultSortingOrder;

    private void SwitchButtons()
    {
        var mayChoose = !_isWorking && Customer is not null;
        foreach (var button in colliders) button.OrNull()?.Enabled = mayChoose;
    }

    private void OkClickable_onPointerTap(UpInputData inputData)
    {
        if (_isWorking) return;
        if (workingAnimator == null)
        {
            Restyle();
            return;
        }

        _isWorking = true;
        SwitchButtons();
        idleAnimator.OrNull()?.Pause();
        workingAnimator.OnAnimationEnd += WorkingAnimator_OnAnimationEnd;
        workingAnimator.Execute();
    }

    private void WorkingAnimator_OnAnimationEnd(object sender, int index, int length)
    {
        Restyle();
        EndWork();
    }

    private void EndWork()
    {
        _isWorking = false;
        workingAnimator!.OnAnimationEnd -= WorkingAnimator_OnAnimationEnd;
        SwitchButtons();
        idleAnimator.OrNull()?.Execute();
    }

    private void Restyle()
    {
        if (Customer is not { } customer || Uncover(customer) is not { } old) return;
        if (Styles.ElementAtOrDefault(Heads?.current ?? -1) is not { } style || style.characterHair.OrNull() is not { } model) return;

        var hair = Copy(model, old.Transform.Parent);
        hair.GameObject.Name = "Hair";
        hair.Transform.LocalPosition = style.hairLocalPos;
        hair.Transform.SiblingIndex = PlaceOfHair;
        hair.SetSafeHair(customer.socketData.hat.FirstHeld() is not null);
        hair.TakeBeardOf(old);
        customer.GetBelow<CharacterFace>(includeInactive: true)?.visualData.hair = hair;
        old.GameObject.SetActive(false);
        Destroy(old.GameObject);
    }

    /// <summary>One style on offer.</summary>
    [Serializable]
    public class HairItem
    {
        /// <summary>On its model head.</summary>
        public CharacterHair? characterHair;

        /// <summary>Where a copy goes on a real head.</summary>
        public Vector2 hairLocalPos;
    }
}
