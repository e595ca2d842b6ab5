/*
 * Blends the fruit in a cup that stands in a socket. Receiving a cup looks up its parts and opens
 * it for use; a tap then mixes the fruit colours, starts the filling and puts the fruit away. A
 * timer, not the animation, decides when blending is over and AnimationEnd restores the idle
 * state. Until then the cup's collider is off, so it cannot be lifted.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Blends the fruit in its cup into a drink of their mixed colours.</summary>
public sealed class Zorvi2SmoothieMaker : Behaviour, IPutToRest
{
    private const float TimeToBlend = 5.4f;

    public Socket? socket;

    /// <summary>Its box is on only while there is a cup.</summary>
    public Clickable? clickable;

    /// <summary>Shown while it blends.</summary>
    public GameObject? redButton;

    public AudioClip? buttonClick;
    public AudioClip? blenderLoop;
    public AudioClip? blenderStop;

    private AudioController? blenderLoopAC;
    /// <summary>
    /// Still refers to the last cup after that has been taken off, which is how SocketRemove can
    /// shut that cup's own socket.
    /// </summary>
    private Draggable? bigCup;
    private ActionSpriteAnimator? animator;
    private Socket? cupSocket;
    private LiquidItem? liquid;
    private Tween _blending;

    /// <summary>The picture of the whirling mix.</summary>
    private SpriteRenderer? Whirl => animator.OrNull()?.target.OrNull()?.Get<SpriteRenderer>();

    public void PutToRest() => _blending.Kill(complete: true);

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        // If the cup, or something that holds it, is leaving, the blending is finished first.
        if (bigCup.OrNull()?.Transform.IsChildOf(leaving.Transform) == true) PutToRest();
    }

    protected override void WhenStarted()
    {
        socket.Listen(SocketReceive, SocketRemove);
        clickable!.onPointerTap += PointerTap;
        blenderLoopAC = this.KeepSound(blenderLoop, loops: true);
        PopulateVariables();
    }

    protected override void WhenDestroyed()
    {
        socket.StopListening(SocketReceive, SocketRemove);
        clickable?.onPointerTap -= PointerTap;
        cupSocket?.shouldReceiveSocketHandler -= HasRoom;
    }

    private void PopulateVariables()
    {
        bigCup = socket!.GetBelow<Draggable>();
        if (bigCup is null) return;

        // Must come before the fields change. Otherwise the former cup's socket would keep asking
        // about the new cup's liquid, and a cup that returns would be subscribed twice.
        cupSocket?.shouldReceiveSocketHandler -= HasRoom;
        (cupSocket, animator, liquid) = (bigCup.GetBelow<Socket>(), bigCup.Get<ActionSpriteAnimator>(), bigCup.Get<LiquidItem>());
        cupSocket?.shouldReceiveSocketHandler += HasRoom;
    }

    /// <summary>One drink at a time: fruit in a full cup would only lie there.</summary>
    private bool HasRoom(SocketHandlerBase fruit, ZoneEventData? zone, DraggableEventData? drag) => liquid.OrNull() is not ({ IsFull: true } or { changing: true });

    private void SocketReceive(Socket stand, SocketHandlerBase? cup)
    {
        PopulateVariables();
        SetCupInPlace(true);
    }

    private void SocketRemove(Socket stand, SocketHandlerBase? cup) => SetCupInPlace(false);

    private void SetCupInPlace(bool isInPlace)
    {
        clickable!.Get<BoxCollider2D>()?.Enabled = isInPlace;
        cupSocket.OrNull()?.Get<BoxCollider2D>()?.Enabled = isInPlace;
        bigCup.OrNull()?.Get<DataHolderBool>()?.SetValue(isInPlace, 0, add: true);
    }

    private void PointerTap(UpInputData data)
    {
        // Another finger may have taken the cup off since the press.
        if (socket!.Count == 0) return;
        // A cup filled to 1 is not blended again.
        if (bigCup.OrNull() is not { } cup || liquid.OrNull() is not { amount: < 1 } drink) return;
        // Without fruit there is nothing to mix, and CombineColors relies on at least one colour.
        if (cup.GetAllBelow<DataHolderColor>() is not { Count: > 0 } fruitColors) return;

        redButton.OrNull()?.SetActive(true);
        this.PlayEverywhere(buttonClick);
        blenderLoopAC.PlayUnlessPlaying();
        cup.Get<ActionTransform>()?.Revert();
        cup.draggableCollider!.Enabled = false;

        // Worked out before the whirl is recoloured, since the last mix is read from the whirl's
        // colour.
        var mix = CombineColors(fruitColors);
        if (Whirl is { } whirl) (whirl.Color, whirl.Enabled) = (mix, true);
        animator.OrNull()?.Execute();
        drink.color = mix;
        drink.StartAutoFill();
        foreach (var fruit in fruitColors) fruit.Get<Draggable>()?.DestroyMe(forever: false, scaleDown: false, deactivate: true);

        // The old timer is dropped without completing, so its end cannot cut into the new
        // blending.
        _blending.Kill();
        _blending = this.TweenTimer(TimeToBlend).OnCompleted(AnimationEnd);
    }

    /// <summary>What is left of the last mix counts as one more fruit.</summary>
    private Color CombineColors(List<DataHolderColor> fruitColors)
    {
        // The mix is plain white for a cup without this receiver.
        if (bigCup!.Get<FlatLightReceiver>() is null) return Color.White;

        var colors = fruitColors.ConvertAll(static fruit => fruit.GetValue());
        // White stands for no earlier mix and is left out, so it does not pale the drink.
        if (Whirl is { } whirl && whirl.Color != Color.White) colors.Add(whirl.Color);
        // The plain average: red (1, 0, 0) and blue (0, 0, 1) give (0.5, 0, 0.5). Blending one
        // more red into that gives (0.75, 0, 0.25).
        return colors.Aggregate(static (sum, color) => sum + color) * (1f / colors.Count);
    }

    private void AnimationEnd()
    {
        blenderLoopAC.StopIfPlaying();
        this.PlayEverywhere(blenderStop);
        animator.OrNull()?.Pause();
        animator.OrNull()?.ResetAnimation(updateVisualState: true);
        Whirl?.Enabled = false;
        redButton.OrNull()?.SetActive(false);
        bigCup.OrNull()?.draggableCollider!.Enabled = true;
    }
}
