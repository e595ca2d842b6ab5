using Framework.Core.Sockets;
using Framework.Utility;
using SnapModule = Framework.Core.Sockets.DraggableSocketHandler.SnapModule;

namespace Framework.Core;

/// <summary>
/// Pulls parts of a held item towards an anchor while the item itself stays under the finger. Its owner drives it: a lock,
/// one step after the other, and the unlock, after which the parts ease back.
/// </summary>
[Serializable]
public sealed class DraggableSnap
{
    /// <summary>A part that moves less than this in a step has arrived.</summary>
    private const float anchorSnapDistance = 0.01f;

    /// <summary>Share of the way for each second of frame time.</summary>
    private const float speedOn = 10;

    private const float durationOff = 0.15f;

    public bool snapX = true;
    public bool snapY = true;
    public FrameworkEvent? LockStarted;
    public FrameworkEvent? LockEnded;
    public FrameworkEvent? Unlocked;

    /// <summary>One of these a socket must carry to be an anchor.</summary>
    public SocketTag?[] tags = [];

    /// <summary>The parts aim at the anchor's place less this.</summary>
    public Vector2 offset;

    [Saved]
    private bool isAnchored;

    /// <summary>The next step is a jump.</summary>
    public bool nextSnapIsInstant;

    private float snapDelta;
    private Vector3[] lastPosition = [];
    private Tween[] tweeners = [];
    private SnapModule[]? currentTarget;
    private Transform? currentAnchor;
    private Transform? currentParent;
    private bool firstFrame;

    public DraggableSnap()
    {
    }

    public DraggableSnap(bool snapX, bool snapY, SocketTag?[] tags, Vector2 offset) =>
        (this.snapX, this.snapY, this.tags, this.offset) = (snapX, snapY, tags, offset);

    public event Action<SnapModule[], Transform>? OnLockStart;

    /// <summary>The parts have settled at the anchor.</summary>
    public event Action<SnapModule[], Transform>? OnLockEnd;

    public event Action<SnapModule[], Transform>? OnUnlock;

    /// <summary>It leans, or will as soon as it is carried.</summary>
    internal bool IsLocked => currentAnchor != null;

    public void Lock(SnapModule[] targets, Transform anchor, SocketTag?[]? tags, Vector2? offset = null)
    {
        if (currentAnchor != null) return;

        firstFrame = true;
        this.tags = tags ?? this.tags;
        this.offset = offset ?? this.offset;
        foreach (var tween in tweeners) tween.Kill();
        tweeners = new Tween[targets.Length];
        lastPosition = new Vector3[targets.Length];
        for (var i = 0; i < targets.Length; i++)
        {
            if (targets[i]?.transform.OrNull() is { } part) lastPosition[i] = part.Position;
            else if (targets[i] is not null) Log.Warning($"{GetType()} Snap preview is checked but no transform is defined: you should either set snap modules to 0 or set specific transforms!");
        }

        if (targets.FirstOrDefault()?.transform.OrNull() is not { } first) return;

        currentParent = first.GetAbove<DraggableSocketHandler>(includeInactive: true)?.Transform;
        (currentTarget, currentAnchor, isAnchored) = (targets, anchor, false);
        OnLockStart?.Invoke(targets, anchor);
        LockStarted?.Invoke();
    }

    public void Lock(SnapModule target, Transform anchor, SocketTag?[]? tags, Vector2? offset = null) => Lock([target], anchor, tags, offset);

    public void Lock(SnapModule target, Socket anchor, SocketTag?[]? tags, Vector2? offset = null)
    {
        if (anchor.HasTag(tags ?? this.tags)) Lock([target], anchor.Transform, tags, offset);
    }

    /// <summary>One step towards the anchor.</summary>
    public void Update()
    {
        if (currentAnchor.OrNull() is not { } anchor || currentParent.OrNull() is not { } parent || currentTarget is not { } targets) return;

        var (from, goal) = (parent.Position, anchor.Position - (Vector3)offset);
        for (var i = 0; i < targets.Length; i++)
        {
            if (targets[i]?.transform.OrNull() is not { } part) continue;

            var rate = Math.Clamp(targets[i].rate, 0, 1);
            var place = new Vector3(snapX ? Maths.Lerp(from.x, goal.x, rate) : from.x, snapY ? Maths.Lerp(from.y, goal.y, rate) : from.y, from.z);
            if (!isAnchored) place = Approach(i, place);
            firstFrame = false;
            part.Position = lastPosition[i] = place;

            // A listener may have ended it all.
            if (currentAnchor is null) return;
        }

        nextSnapIsInstant = false;
    }

    public void Unlock()
    {
        if (currentAnchor.OrNull() is not { } anchor || currentTarget is not { } targets) return;

        for (var i = 0; i < tweeners.Length; i++)
        {
            tweeners[i].Kill();
            if (targets[i]?.transform.OrNull() is { } part) tweeners[i] = part.TweenLocalMove(Vector3.Zero, durationOff);
        }

        OnUnlock?.Invoke(targets, anchor);
        Unlocked?.Invoke();
        (currentTarget, currentAnchor, isAnchored) = (null, null, false);
    }

    /// <summary>Unlocks, and has all parts back in place at once.</summary>
    internal void UnlockAtOnce()
    {
        Unlock();
        foreach (var tween in tweeners) tween.Kill(complete: true);
    }

    public void LockEnd()
    {
        if (currentAnchor.OrNull() is not { } anchor || currentTarget is not { } targets) return;

        OnLockEnd?.Invoke(targets, anchor);
        LockEnded?.Invoke();
    }

    private Vector3 Approach(int index, Vector3 place)
    {
        snapDelta = nextSnapIsInstant ? 1 : Time.Delta * speedOn;
        var last = lastPosition[index];
        var next = (Vector3)Vector2.Lerp(last, place, Math.Clamp(snapDelta, 0, 1));
        if ((next - last).Length >= anchorSnapDistance) return next;

        isAnchored = true;
        if (!firstFrame) LockEnd();
        return next;
    }
}
