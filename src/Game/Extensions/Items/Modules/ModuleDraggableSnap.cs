using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Pulls one part of a held thing onto an anchor and keeps it there. Its owner drives it: a lock, a step in each frame, and
/// the unlock, after which the part slides back to its local origin.
/// </summary>
[Serializable]
public class ModuleDraggableSnap : Module
{
    /// <summary>A part that moves less than this in a step has arrived.</summary>
    private const float anchorDistance = 0.01f;

    private const float speedOn = 10;
    private const float durationOff = 0.15f;

    /// <summary>These two are told at the start, at the arrival and at the release.</summary>
    public FrameworkEventTransform SendLockTarget = new();

    public FrameworkEventTransform SendAnchorTarget = new();
    public FrameworkEvent LockStarted = new();
    public FrameworkEvent LockEnded = new();
    public FrameworkEvent Unlocked = new();

    /// <summary>One of these a socket must carry to be an anchor.</summary>
    public SocketTag?[] tags = [];

    /// <summary>The part stops at the anchor's place less this.</summary>
    public Vector2 offset;

    public bool isAnchored;

    private Vector3 lastPosition;
    private Tween tweener;
    private Transform? currentTarget;
    private Transform? currentAnchor;

    public ModuleDraggableSnap()
    {
    }

    public ModuleDraggableSnap(SocketTag?[] tags, Vector2 offset) => (this.tags, this.offset) = (tags, offset);

    public delegate void LockDelegate(Transform target, Transform anchor);

    public event LockDelegate? OnLockStart;

    public event LockDelegate? OnLockEnd;

    public event LockDelegate? OnUnlock;

    public bool IsLocked => currentAnchor is not null;

    /// <summary>Locked, or still on its way back.</summary>
    public bool IsMoving => IsLocked || tweener.IsRunning;

    public void Lock(Transform target, Socket anchor, SocketTag?[]? tags, Vector2? offset = null)
    {
        if (anchor.HasTag(tags ?? this.tags)) Lock(target, anchor.Transform, tags, offset);
    }

    public void Lock(Transform target, Transform anchor, SocketTag?[]? tags, Vector2? offset = null)
    {
        if (currentAnchor != null) return;

        (this.tags, this.offset) = (tags ?? this.tags, offset ?? this.offset);
        tweener.Kill();
        (lastPosition, currentTarget, currentAnchor, isAnchored) = (target.Position, target, anchor, false);
        Tell(OnLockStart, LockStarted);
    }

    public void Update()
    {
        if (currentAnchor.OrNull() is not { } anchor || currentTarget.OrNull() is not { } target) return;

        var place = anchor.Position - (Vector3)offset;
        if (!isAnchored)
        {
            place = Vector2.Lerp(lastPosition, place, MathF.Min(speedOn * Time.Delta, 1));
            isAnchored = Time.Delta > 0 && ((Vector2)(place - lastPosition)).Length < anchorDistance;
            if (isAnchored) LockEnd();
        }

        // A listener may have ended it all.
        if (IsLocked) target.Position = lastPosition = place;
    }

    public void LockEnd() => Tell(OnLockEnd, LockEnded);

    /// <summary>Also when the anchor is gone meanwhile.</summary>
    public void Unlock()
    {
        if (!IsLocked) return;

        tweener.Kill();
        if (currentTarget.OrNull() is { } target) tweener = target.TweenLocalMove(Vector3.Zero, durationOff);
        Tell(OnUnlock, Unlocked);
        (currentTarget, currentAnchor, isAnchored) = (null, null, false);
    }

    /// <summary>For a save: the part is back before this returns.</summary>
    public void UnlockAtOnce()
    {
        Unlock();
        tweener.Kill(complete: true);
    }

    private void Tell(LockDelegate? inCode, FrameworkEvent? wired)
    {
        if (currentTarget.OrNull() is not { } target || currentAnchor is not { } anchor) return;

        SendLockTarget?.Invoke(target);
        SendAnchorTarget?.Invoke(anchor);
        inCode?.Invoke(target, anchor);
        wired?.Invoke();
    }
}
