/*
 * Turns socket events and hold frames into pouring and drinking. Entering a rim locks the snapper;
 * when the slide ends OnLockEnd starts the tilt, and when the tilt ends OnRotationEnd sets
 * pouring. HeldAbove then moves liquid in each hold frame until Pour finds no more to give or
 * take. Entering a mouth starts a drink instead, and ends a pour, as a rim ends a drink. Both
 * share one audio controller. ListenToHand must have wired the events first.
 */
using Framework.ActionModules;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>In the hand. Over another vessel its first child slides to the rim, tilts and pours; before a mouth it is drunk.</summary>
public partial class LiquidItem : IPutToRest, IMovesLook
{
    private const float SecondsToTilt = 0.3f;

    private readonly ModuleDraggableSnap snapper = new();
    private readonly ActionModuleTransformRotation rotator = new();

    /// <summary>Between two who stand close there are two.</summary>
    private readonly List<Socket> _mouths = [];

    private DraggableSocketHandler? handler;
    private AudioController? audioController;
    /// <summary>
    /// A full vessel is kept here too, though nothing is poured into it, so _rim and not this tells
    /// whether a pour is under way.
    /// </summary>
    private LiquidItem? targetLiquid;

    /// <summary>The socket that it has locked onto.</summary>
    private Socket? _rim;

    /// <summary>The rim that it is held over, be the vessel full.</summary>
    private Socket? _below;

    /// <param name="sender">Who pours or is drunk.</param>
    /// <param name="receiver">The vessel that it pours into, if any.</param>
    public delegate void Delegate(LiquidItem sender, Transform? receiver);

    public event Delegate? OnPourStart;

    public event Delegate? OnPourEnd;

    public event Delegate? OnDrinkStart;

    public event Delegate? OnDrinkEnd;

    /// <summary>The stream runs.</summary>
    public bool pouring { get; private set; }

    public bool drinking { get; private set; }

    LookParts IMovesLook.MovedParts => snapper.IsMoving || rotator.tweenStartTime != 0 ? LookParts.Place | LookParts.Turn : LookParts.None;

    private Transform childZero => draggable is not null && Transform.ChildCount > 0 ? Transform.GetChild(0) : Transform;

    public void BeginPouring() => Tell(OnPourStart, PouringStart);

    /// <summary>One frame's flow. False when there is no more to come.</summary>
    public bool Pour()
    {
        // False also while it still slides or tilts, so HeldAbove checks pouring as well before it
        // takes false for the end.
        if (targetLiquid == null || !snapper.isAnchored || !pouring) return false;

        // Shift does not clamp, so Min caps the flow at what is left, and only what the target
        // took is removed here. At speed 0.1 a frame of 0.05 seconds offers 0.005; with room for
        // 0.002, 0.002 moves.
        var poured = targetLiquid.ChangeAmountInternal(MathF.Min(pouringSpeed * Time.Delta, Exactly), color);
        if (Maths.NearlyEqual(poured, 0)) return false;

        Shift(-poured);
        UpdateTop();
        return !IsEmpty;
    }

    /// <summary>
    /// The rim is forgotten before the unlock, so that a rotation that ends later starts no stream.
    /// The target is forgotten last, because Tell passes it on as the receiver. The sound stays on
    /// if a drink still uses it.
    /// </summary>
    public void StopPouring()
    {
        (pouring, _rim) = (false, null);
        snapper.Unlock();
        psEntity.OrNull()?.PresentSystem?.Stop(true);
        if (!drinking) audioController.OrNull()?.Stop();
        Tell(OnPourEnd, PouringEnd);
        targetLiquid = null;
    }

    public void StartDrinking(bool silent)
    {
        drinking = true;
        if (!silent) Sound(drinkingClip);
        Tell(OnDrinkStart, DrinkingStart);
    }

    public void StopDrinking()
    {
        drinking = false;
        if (!pouring) audioController.OrNull()?.Stop();
        Tell(OnDrinkEnd, DrinkingEnd);
    }

    /// <summary>It is saved upright, not on its way back from a tilt.</summary>
    public void PutToRest()
    {
        if (drinking) StopDrinking();
        if (_rim is not null) StopPouring();
        if (draggable is null || childZero == Transform) return;

        // StopPouring only begins a way back that takes 0.3 seconds. The snapper is ended first,
        // then the rotator that OnUnlock sets going, and only then is the pose set.
        snapper.UnlockAtOnce();
        rotator.Halt(finish: true);
        (childZero.LocalPosition, childZero.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        ShowLevel();
    }

    public void LetGoOf(GameObject leaving)
    {
        if (_rim != null && _rim.Transform.IsChildOf(leaving.Transform)) StopPouring();
    }

    private void ListenToHand(bool listen)
    {
        handler = Get<DraggableSocketHandler>();
        if (listen)
        {
            draggable!.onPointerHold += HeldAbove;
            handler?.onOverSocketEnter += SocketEnter;
            handler?.onOverSocketExit += SocketExit;
            handler?.shouldBeReceivedBySocket += IsForMouth;
            snapper.OnLockEnd += OnLockEnd;
            snapper.OnUnlock += OnUnlock;
            rotator.OnExecuteEnd += OnRotationEnd;
            return;
        }

        draggable!.onPointerHold -= HeldAbove;
        handler?.onOverSocketEnter -= SocketEnter;
        handler?.onOverSocketExit -= SocketExit;
        handler?.shouldBeReceivedBySocket -= IsForMouth;
    }

    /// <summary>Over a glass in somebody's hand it is over the face, too. The glass is what it is meant for.</summary>
    private bool IsForMouth(Socket socket, ZoneEventData? zone, DraggableEventData? drag) => _below == null || !socket.IsMouth();

    private void SocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        // Listed even when the vessel is empty, so that the list matches the mouths it is over.
        // With two in it, leaving one lets the drink go on and leaving the second ends it.
        if (socket.IsMouth()) _mouths.Add(socket);
        if (IsEmpty) return;

        var vessel = socket.GetAbove<LiquidItem>();
        var isRim = vessel is not null && socket.HasTag(tagsPour);
        if (isRim)
        {
            _below = socket;
            if (drinking) StopDrinking();
        }

        if (_rim is not null)
        {
            // There is one stream, and it fills what it falls into.
            if (!isRim && !socket.IsMouth()) return;

            StopPouring();
        }

        if (socket.IsMouth())
        {
            StartDrinking(silent: false);
            return;
        }

        targetLiquid = vessel;
        if (vessel is null || vessel.IsFull) return;

        if (isRim) _rim = socket;
        snapper.Lock(childZero, socket, tagsPour, snapPoint);
        BeginPouring();
    }

    /// <summary>
    /// While it is locked onto a rim, leaving some other vessel's socket does not disturb the pour.
    /// </summary>
    private void SocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (ReferenceEquals(socket, _below)) _below = null;
        if (socket.IsMouth())
        {
            _mouths.Remove(socket);
            if (_mouths.Count == 0) StopDrinking();
        }
        else if (_rim is null || ReferenceEquals(socket, _rim))
        {
            StopPouring();
        }
    }

    private void HeldAbove(HoldInputData inputData)
    {
        // A frame of no length moves nothing, and that 0 would be read as an empty vessel and end
        // the drink or the pour.
        if (Time.Delta <= 0) return;

        if (drinking)
        {
            if (Maths.NearlyEqual(ChangeAmount(-drinkingSpeed), 0)) StopDrinking();
        }
        else if (_rim is not null)
        {
            snapper.Update();
            if (targetLiquid == null || (!Pour() && pouring)) StopPouring();
        }
    }

    private void OnLockEnd(Transform target, Transform anchor)
    {
        rotator.rotation = rotation;
        rotator.Execute(target, SecondsToTilt, 0);
    }

    private void OnUnlock(Transform target, Transform anchor) => rotator.Revert(target, SecondsToTilt, 0);

    /// <summary>
    /// Liquid flows only from here on, though OnPourStart was told when the lock began. The rim is
    /// null if the pour was stopped during the tilt.
    /// </summary>
    private void OnRotationEnd()
    {
        if (_rim is null) return;

        pouring = true;
        psEntity.OrNull()?.particleSystem.Play(true);
        Sound(pouringClip);
    }

    /// <summary>
    /// The controller is made on first need. A clip that already plays is not begun again, and a
    /// null clip leaves the current sound as it is.
    /// </summary>
    private void Sound(AudioClip? clip)
    {
        if (audioController == null) audioController = this.KeepSound(clip, loops: true);
        if (clip != null && !(audioController is { IsPlaying: true } player && player.Source!.Clip == clip)) audioController?.Play(clip!, 0);
    }

    /// <summary>
    /// Listeners in code come before the wired event, and the receiver is null when no vessel is
    /// targeted.
    /// </summary>
    private void Tell(Delegate? inCode, FrameworkEvent? wired)
    {
        inCode?.Invoke(this, targetLiquid.OrNull()?.Transform);
        wired?.Invoke();
    }
}
