using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// A gift that comes out of a chest in a bubble, which rises and bursts. It waits as the child of a socket, in a bubble that
/// is switched off, somewhere below the chest's <see cref="Clickable"/>.
/// </summary>
public class DailyGiftDraggableOrlanne : DailyGiftDraggable, IPutToRest
{
    private const float ReleaseDelay = 0.5f;
    private const float CloseDelay = 1;
    private const float RiseSeconds = 3;

    public AudioClip? bubbleBurst;

    /// <summary>The height in the room at which the bubble bursts.</summary>
    [SavedLast]
    public float burstHeight = 7;

    /// <summary>Known from the giving to the burst.</summary>
    private Transform? bubble;

    private Socket? socket;
    private Clickable? clickable;
    private ActionBaseAnimator? chestAnimator;

    public override void GiveGift()
    {
        if (bubble is not null) return;

        // Given before, it has no bubble any more.
        if (!active || Transform.Parent?.Parent is null)
        {
            base.GiveGift();
            return;
        }

        Init();
        OpenChest();
        CallLater(nameof(ReleaseBubble), ReleaseDelay);
        CallLater(nameof(CloseChest), CloseDelay);
    }

    /// <summary>Bursts the bubble now, however far it has come.</summary>
    public void SafeRelease()
    {
        if (bubble is not { } bursting || IsLeaving) return;

        bubble = null;
        CancelCall(nameof(ReleaseBubble));
        if (IsCallPending(nameof(CloseChest))) ShutChest();
        if (active) base.GiveGift();

        Get<Draggable>()?.fellDown += FindHome;
        LeaveBubble(bursting);
        this.PlayHere(bubbleBurst);
        if (clickable.OrNull()?.GetBelow<ParticleSystemEntity>() is { } burst)
        {
            burst.Transform.LocalPosition = Vector3.Zero;
            burst.SetParent(bursting.Parent);
            burst.Play();
        }

        Destroy(bursting.GameObject);
    }

    void IPutToRest.PutToRest() => SafeRelease();

    private void Init()
    {
        (socket, bubble) = (Transform.Parent!.Get<Socket>(), Transform.Parent.Parent);
        clickable = GetAbove<Clickable>(includeInactive: true);
        clickable?.Transform.KillTweens();
        clickable?.Transform.LocalScale = Vector3.One;
        chestAnimator = clickable?.GetBelow<ActionBaseAnimator>(includeInactive: true);
        bubble!.LocalScale = Vector3.One;
        bubble.GameObject.SetActive(true);
        bubble.Emerge();
    }

    private void OpenChest()
    {
        chestAnimator?.currentIndex = 0;
        chestAnimator?.Execute();
        if (socket is null) return;

        var size = Transform.LocalScale;
        socket.TakeStock();
        if (socket.Count == 0) socket.TryToReceive(GameObject);
        (Transform.LocalScale, Transform.LocalPosition) = (size, Vector3.Zero);
    }

    private void ReleaseBubble()
    {
        bubble!.TweenMoveY(burstHeight, RiseSeconds).OnCompleted(SafeRelease);
        base.GiveGift();
    }

    private void CloseChest() => chestAnimator.OrNull()?.Revert();

    private void ShutChest()
    {
        CancelCall(nameof(CloseChest));
        chestAnimator.OrNull()?.ResetAnimation(updateVisualState: true);
    }

    /// <summary>A finger may have fetched it out already, or have put something else in.</summary>
    private void LeaveBubble(Transform bursting)
    {
        var isInside = this.IsChildOf(bursting);
        socket.OrNull()?.TryToRemoveAll(drop: true, supressErrors: false);
        if (!isInside) return;

        if (this.IsChildOf(bursting))
        {
            this.SetNullParent();
            Get<Draggable>()?.BeginFall();
        }

        Transform.LocalScale = Vector3.One;
    }

    /// <summary>It belonged in the bubble. Now it does so where it comes down.</summary>
    private void FindHome(Contact contact, DraggableBase toy)
    {
        if (toy is not Draggable { IsFalling: false } gift) return;

        gift.fellDown -= FindHome;
        gift.SettleDown();
    }
}
