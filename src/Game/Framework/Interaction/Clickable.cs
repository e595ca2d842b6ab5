using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Reacts to being touched without being picked up: doors, switches, bells. Each moment goes to the designers' listeners
/// first and then to code. After a release it rests for a moment. While a finger presses it, others do not.
/// </summary>
public class Clickable : Behaviour, IInput, IBlocker
{
    /// <summary>Below so many seconds a touch is a tap. So is a longer one that does not slide.</summary>
    public const float TapBias = 0.15f;

    [NotSaved]
    public Interogation<IReadOnlyList<IBlocker>> canBeBlocked = new();

    [NotSaved]
    public Interogation<IBlocker> shouldBlockInputBehind = new();

    [RequiredField]
    public Collider2D? clickableCollider;

    [RequiredField]
    public SortingGroup? sortingGroup;

    /// <summary>Whether it takes holds; else they slide the view. So do those of a finger that slides where nobody heeds more than its press.</summary>
    public bool shouldIgnoreBackground = true;

    public float inputCoolDown = 0.2f;
    public AudioClip? clickSound;
    public FrameworkEvent pointerDown = new();
    public FrameworkEvent pointerUp = new();
    public FrameworkEvent pointerHold = new();
    public FrameworkEvent pointerTap = new();

    private CoolDown inputCoolingDown;
    private bool _isPressed;
    private int? _finger;
    private int? _slidingFinger;

    /// <summary>Those that came down while it rested or another one pressed it.</summary>
    private List<int>? _unheardFingers;

    private float _pointerDownTime;
    private BorrowedPlayer _borrowed;

    public delegate void DownInputDelegate(DownInputData data);

    public delegate void HoldInputDelegate(HoldInputData data);

    public delegate void UpInputDelegate(UpInputData data);

    public event DownInputDelegate? onPointerDown;

    public event UpInputDelegate? onPointerUp;

    public event HoldInputDelegate? onPointerHold;

    public event UpInputDelegate? onPointerTap;

    /// <summary>The finger that has pressed it goes elsewhere. Whatever the press was about to open stays shut.</summary>
    public event Action? onPointerSlid;

    /// <summary>Each finger counts by itself: a wall to wipe with both hands.</summary>
    public bool TakesManyFingers { get; set; }

    /// <summary>Plays the click; made for the first touch unless somebody gave another one.</summary>
    public AudioController? AudioController { get => _borrowed.Player; set => _borrowed = new(value); }

    /// <summary>A finger is still down on it.</summary>
    internal bool IsPressed => _finger is { } finger && ManagerRunner.FindManager<InputManager>()?.IsOn(finger, this) == true;

    private bool IsResting => !Enabled || inputCoolingDown.IsOn;

    private bool HeedsHolds => IsFollowing || onPointerUp is not null || pointerUp?.listeners.Length > 0;

    private bool IsFollowing => onPointerHold is not null || pointerHold?.listeners.Length > 0;

    public void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        var isUnheard = inputCoolingDown.IsOnFor(pointerID) || IsPressedByOther(pointerID);
        _unheardFingers?.Remove(pointerID);
        if (isUnheard) (_unheardFingers ??= []).Add(pointerID);
        if (isUnheard || !Enabled) return;

        _isPressed = true;
        _finger = pointerID;
        _pointerDownTime = Time.Now;
        PlayClick();
        pointerDown?.Invoke();
        onPointerDown?.Invoke(new DownInputData(worldPosition, pointerIndex, this));
    }

    public void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (IsResting || IsPressedByOther(pointerID)) return;

        pointerHold?.Invoke();
        onPointerHold?.Invoke(new HoldInputData(worldPosition, pointerIndex, this));
    }

    /// <summary>
    /// A discarded release counts like any other, and so does one without a press: things that appear under the finger rely on it. But one
    /// whose press was not heard does not keep it from answering the next, and is told only where the finger was followed all the same.
    /// </summary>
    public void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded)
    {
        if (pointerID == _slidingFinger) _slidingFinger = null;
        var isUnheard = _unheardFingers?.Remove(pointerID) == true;
        if (IsPressedByOther(pointerID)) return;

        _finger = null;
        if (IsResting) return;
        if (isUnheard)
        {
            if (IsFollowing) TellRelease(new UpInputData(worldPosition, pointerIndex, isTap: false, discarded: false, this));
            return;
        }

        // A press that has been answered by a simulated tap gives no second one.
        var way = InputManager.LiftedFinger;
        var isQuick = Time.Now - _pointerDownTime < TapBias;
        Release(worldPosition, pointerIndex, isTap: way != FingerWay.Slid && (isQuick || (_isPressed && way is not null)), pointerID);
    }

    public bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) => shouldIgnoreBackground && (pointerID != _slidingFinger || HeedsHolds);

    public void PointerSlid(int pointerID)
    {
        _slidingFinger = pointerID;
        if (pointerID == _finger) onPointerSlid?.Invoke();
    }

    /// <summary>Acts as if it had been tapped, without the sound.</summary>
    public void SimulateTap()
    {
        _pointerDownTime = Time.Now;
        if (!IsResting) Release(Transform.Position, pointerIndex: -1, isTap: true);
    }

    public SortingGroup GetSortingGroup() => sortingGroup!;

    public Collider2D? GetCollider() => clickableCollider;

    public bool CanBlock(IBlocker toBlock) => shouldBlockInputBehind.AllTrue(toBlock);

    public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers) => canBeBlocked.AllTrue(blockers);

    public bool IsValidBlocker() => true;

    public void EndInputCoolingDown() => inputCoolingDown.End();

    protected override void WhenDesigned()
    {
        clickableCollider = GetAll<Collider2D>().Find(static collider => collider.IsTrigger);
        sortingGroup = Get<SortingGroup>();
    }

    private void Release(Vector2 worldPosition, int pointerIndex, bool isTap, int? pointerID = null)
    {
        inputCoolingDown.Start(inputCoolDown, pointerID);
        _isPressed = false;
        var data = new UpInputData(worldPosition, pointerIndex, isTap, discarded: false, this);
        TellRelease(data);
        if (!isTap) return;

        pointerTap?.Invoke();
        onPointerTap?.Invoke(data);
    }

    private void TellRelease(in UpInputData data)
    {
        pointerUp?.Invoke();
        onPointerUp?.Invoke(data);
    }

    private bool IsPressedByOther(int pointerID) => !TakesManyFingers && _finger != pointerID && IsPressed;

    private void PlayClick()
    {
        if (AudioController == null && clickSound != null)
        {
            AudioController = SoundManager.GetSoundManager()?.Allocate(clickSound, lockController: false, is3D: true, Transform);
        }

        AudioController.OrNull()?.Play(0);
    }
}
