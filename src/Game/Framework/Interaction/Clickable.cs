using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Core;

/// <summary>
/// Reacts to being touched without being picked up: doors, switches, bells. Each moment goes to the designers' listeners
/// first and then to code. After a release it rests for a moment.
/// </summary>
public class Clickable : Behaviour, IInput, IBlocker
{
    /// <summary>Below so many seconds any touch is a tap; see also <see cref="InputManager.restRadius"/>.</summary>
    public const float TapBias = 0.15f;

    [NotSaved]
    public Interogation<IReadOnlyList<IBlocker>> canBeBlocked = new();

    [NotSaved]
    public Interogation<IBlocker> shouldBlockInputBehind = new();

    [RequiredField]
    public Collider2D? clickableCollider;

    [RequiredField]
    public SortingGroup? sortingGroup;

    /// <summary>Whether it takes holds; else they slide the view.</summary>
    public bool shouldIgnoreBackground = true;

    public float inputCoolDown = 0.2f;
    public AudioClip? clickSound;
    public FrameworkEvent pointerDown = new();
    public FrameworkEvent pointerUp = new();
    public FrameworkEvent pointerHold = new();
    public FrameworkEvent pointerTap = new();

    private bool inputCoolingDown;
    private bool _isPressed;
    private float _pointerDownTime;
    private BorrowedPlayer _borrowed;

    public delegate void DownInputDelegate(DownInputData data);

    public delegate void HoldInputDelegate(HoldInputData data);

    public delegate void UpInputDelegate(UpInputData data);

    public event DownInputDelegate? onPointerDown;

    public event UpInputDelegate? onPointerUp;

    public event HoldInputDelegate? onPointerHold;

    public event UpInputDelegate? onPointerTap;

    /// <summary>Plays the click; made for the first touch unless somebody gave another one.</summary>
    public AudioController? AudioController { get => _borrowed.Player; set => _borrowed = new(value); }

    private bool IsResting => !Enabled || inputCoolingDown;

    public void PointerDown(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (IsResting) return;

        _isPressed = true;
        _pointerDownTime = Time.Now;
        PlayClick();
        pointerDown?.Invoke();
        onPointerDown?.Invoke(new DownInputData(worldPosition, pointerIndex, this));
    }

    public void PointerHold(Vector2 worldPosition, int pointerID, int pointerIndex)
    {
        if (IsResting) return;

        pointerHold?.Invoke();
        onPointerHold?.Invoke(new HoldInputData(worldPosition, pointerIndex, this));
    }

    /// <summary>A discarded release counts like any other: things that appear under the finger rely on it.</summary>
    public void PointerUp(Vector2 worldPosition, int pointerID, int pointerIndex, bool discarded)
    {
        if (IsResting) return;

        inputCoolingDown = true;
        CallLater(nameof(EndInputCoolingDown), inputCoolDown);

        // A press that has been answered by a simulated tap gives no second one.
        var isTap = Time.Now - _pointerDownTime < TapBias || (_isPressed && InputManager.IsSlowTap);
        _isPressed = false;
        var data = new UpInputData(worldPosition, pointerIndex, isTap, discarded: false, this);
        pointerUp?.Invoke();
        onPointerUp?.Invoke(data);
        if (!data.isTap) return;

        pointerTap?.Invoke();
        onPointerTap?.Invoke(data);
    }

    public bool ShouldIgnoreBackground(Vector2 worldPosition, int pointerID, int pointerIndex) => shouldIgnoreBackground;

    /// <summary>Acts as if it had been tapped, without the sound.</summary>
    public void SimulateTap()
    {
        _pointerDownTime = Time.Now;
        PointerUp(Transform.Position, -1, -1, discarded: false);
    }

    public SortingGroup GetSortingGroup() => sortingGroup!;

    public Collider2D? GetCollider() => clickableCollider;

    public bool CanBlock(IBlocker toBlock) => shouldBlockInputBehind.AllTrue(toBlock);

    public bool CanBeBlockedBy(IReadOnlyList<IBlocker> blockers) => canBeBlocked.AllTrue(blockers);

    public bool IsValidBlocker() => true;

    public void EndInputCoolingDown() => inputCoolingDown = false;

    protected override void WhenDesigned()
    {
        clickableCollider = GetAll<Collider2D>().Find(static collider => collider.IsTrigger);
        sortingGroup = Get<SortingGroup>();
    }

    private void PlayClick()
    {
        if (AudioController == null && clickSound != null)
        {
            AudioController = SoundManager.GetSoundManager()?.Allocate(clickSound, lockController: false, is3D: true, Transform);
        }

        AudioController.OrNull()?.Play(0);
    }
}
