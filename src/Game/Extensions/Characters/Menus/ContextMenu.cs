using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>A ring of buttons that fly out from its middle to their places, and back again, turning and shrinking.</summary>
public partial class ContextMenu : Behaviour, IOverlay
{
    private const float Nothing = 0.001f;

    /// <summary>So long, the touch that opened it cannot close it.</summary>
    private const float SafeSeconds = 0.2f;

    private const float ShutSeconds = 0.5f;

    public Module[] modules = [];

    /// <summary>Seconds to open and to close.</summary>
    public float duration = 0.3f;

    /// <summary>Degrees by which a button turns as it hides.</summary>
    public float spin = 45;

    /// <summary>How far towards the middle buttons hide, from 0 to 1.</summary>
    public float distance = 1;

    /// <summary>Seconds from one button to the next.</summary>
    public float sequencing = 0.1f;

    public bool inverseCloseSequence;
    public float spacialScale = 1;
    public bool interruptable;

    /// <summary>Seconds after which it closes by itself; 0 is never.</summary>
    public float autoClose;

    public AnimationCurve? clickAnimation;
    public Color disabledTint;
    public FlipMode flipMode;
    public CloseMode closeMode;
    public FrameworkEvent Opened = new();
    public FrameworkEvent Closed = new();
    public FrameworkEvent AnyClicked = new();
    public AudioClip? openClip;
    public AudioClip? closeClip;
    public AudioClip? clickClip;
    public AudioClip? disabledClip;
    public float volume = 1;

    /// <summary>From the end of an opening to the start of a closing.</summary>
    public bool isOpen;

    /// <summary>For half a second: the second tap of a hand that has closed it does not open it again.</summary>
    [SavedLast]
    public bool staysShut;

    private InputManager? inputManager;
    private float timer;
    private float _closed = float.MinValue;
    private bool isAnimating;

    /// <summary>When the buttons change sides.</summary>
    public enum FlipMode
    {
        Never = 0,
        IfOutsideScreen = 1,
        IfOnLeftSide = 2,
        IfOnRightSide = 3,
    }

    public enum CloseMode
    {
        /// <summary>By a button, or by a touch anywhere.</summary>
        Always = 0,

        /// <summary>By a button, or by being opened again.</summary>
        OnButton = 1,

        /// <summary>Only by being opened again.</summary>
        Toggle = 2,
        Never = 3,
    }

    public event Action? onMenuOpen;

    public event Action? onMenuClose;

    bool IOverlay.IsOpen => isOpen || IsOpening;

    bool IOverlay.MakesWay => closeMode != CloseMode.Never;

    bool IOverlay.LeavesRoomFree => closeMode == CloseMode.Never;

    private bool IsOpening => IsCallPending(nameof(OpenFinished));

    public void Open()
    {
        if (!staysShut || Time.Now - _closed >= ShutSeconds) Open(0, force: false, silent: false);
    }

    /// <param name="speed">Seconds to open; 0 for its own.</param>
    /// <param name="force">Also while it moves or is open.</param>
    /// <param name="silent">Without its sound.</param>
    public void Open(float speed, bool force, bool silent)
    {
        if (!MayChange(force)) return;
        if (isOpen && closeMode is (CloseMode.OnButton or CloseMode.Toggle))
        {
            Close();
            return;
        }

        if (isOpen && !force) return;

        timer = Time.Now;
        if (flipMode != FlipMode.Never)
        {
            var flipped = Array.Exists(modules, module => module.ShouldBeFlipped(flipMode));
            foreach (var module in modules) module.flippedX = flipped;
        }

        for (var i = 0; i < modules.Length; i++) modules[i].Show(distance, speed < Nothing ? duration : speed, i * sequencing);
        if (!silent) Play(openClip);
        Animate(nameof(OpenFinished), duration);
        ResetAutoClose();
        Overlays.Add(this);
        onMenuOpen?.Invoke();
        Opened?.Invoke();
    }

    public void Close() => Close(-1, force: false, silent: false);

    /// <param name="duration">Seconds to close; below 0 its own.</param>
    /// <param name="force">Also while it moves or is closed.</param>
    /// <param name="silent">Without its sound.</param>
    public void Close(float duration, bool force, bool silent)
    {
        if (!MayChange(force) || (!isOpen && !force)) return;

        if (duration < 0) duration = this.duration;
        for (var i = 0; i < modules.Length; i++)
        {
            modules[i].Hide(distance, duration, duration > 0 && inverseCloseSequence ? sequencing * (modules.Length - i) : 0, spin);
        }

        if (!silent) Play(closeClip);
        if (isOpen) _closed = Time.Now;
        isOpen = false;
        CancelCall(nameof(Close));
        Animate(nameof(CloseFinish), duration);
        onMenuClose?.Invoke();
        Closed?.Invoke();
    }

    /// <summary>Closes it also while it is still opening. One that is closed makes no sound about it.</summary>
    public void PutAway()
    {
        if (isOpen || IsOpening) Close(-1, force: true, silent: false);
    }

    /// <summary>A button that is not enabled is greyed.</summary>
    public void ChangeButtonState(int index, bool enabled, bool active)
    {
        if (modules.ElementAtOrDefault(index) is not { } module) return;

        module.enabled = enabled;
        module.Refresh(enabled, disabledTint);
    }

    /// <summary>Shows from the button's next change of state on.</summary>
    public void ChangeButtonDisableTint(int index, Color color)
    {
        if (modules.ElementAtOrDefault(index) is { } module) (module.disabledTint, module.disabledTintUsage) = (color, Module.TintUsage.Custom);
    }

    public void ChangeButtonDisableTint(int index)
    {
        if (modules.ElementAtOrDefault(index) is { } module) module.disabledTintUsage = Module.TintUsage.Default;
    }

    public void ResetAutoClose()
    {
        CancelCall(nameof(Close));
        if (autoClose > Nothing) CallLater(nameof(Close), autoClose);
    }

    public void AnimateTap(ContextMenuBase cmBase, float strength, float length)
    {
        var button = cmBase.Transform;
        button.KillTweens();
        button.TweenScale(1, 0.1f).OnCompleted(() => button.TweenScale(strength * 1.1f, MathF.Min(duration * length, 0.5f)).Ease(clickAnimation));
    }

    public void FillModulesFromChildren(bool force) => FillModulesFromTransform(Transform, force);

    /// <summary>Gives each module that has no button the one at its place below an object.</summary>
    public void FillModulesFromTransform(Transform parent, bool force)
    {
        foreach (var (module, button) in modules.Zip(parent.GetAllBelow<ContextMenuBase>(includeInactive: true)))
        {
            if (force || module.interactionBase == null) module.interactionBase = button;
        }
    }

    void IOverlay.Close() => PutAway();

    protected override void WhenDesigned() => disabledTint = Color.White.WithAlpha(0.5f);

    /// <summary>Saved switched off while it was closing, it has no first frame to finish that in.</summary>
    protected override void WhenCreated()
    {
        if (Enabled) return;

        isOpen = false;
        foreach (var module in modules) module.Hide(distance, 0, 0, spin);
    }

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref inputManager) == true) inputManager!.pointerDown += PointerDown;

        FillModulesFromChildren(force: false);
        for (var i = 0; i < modules.Length; i++)
        {
            if (modules[i].interactionBase.OrNull() is not { } button) continue;

            button.GameObject.SetActive(true);
            button.OnTap += ButtonTapped;
            modules[i].Refresh(modules[i].enabled, disabledTint);
            button.Init(i);
        }

        Close(0, force: true, silent: true);
    }

    protected override void WhenDestroyed()
    {
        if (inputManager != null) inputManager.pointerDown -= PointerDown;
    }

    private bool MayChange(bool force) => IsActiveAndEnabled && (!isAnimating || interruptable || force);

    /// <summary>The end of a movement that this one cuts short never comes.</summary>
    private void Animate(string finish, float seconds)
    {
        isAnimating = true;
        CancelCall(nameof(OpenFinished));
        CancelCall(nameof(CloseFinish));
        CallLater(finish, seconds + sequencing * modules.Length);
    }

    private void OpenFinished() => (isAnimating, isOpen) = (false, true);

    private void CloseFinish() => isAnimating = false;

    private void ButtonTapped(ContextMenuBase cmBase, int index)
    {
        // What the button does may have closed the ring already, and then it is on its way.
        if (closeMode is not (CloseMode.Toggle or CloseMode.Never)) Close();
        else if (isOpen || IsOpening) AnimateTap(cmBase, 1, 1);
        Play(clickClip);
        ResetAutoClose();
        AnyClicked?.Invoke();
    }

    private void PointerDown(Vector2 position, int pointerID, int pointerIndex)
    {
        if (closeMode == CloseMode.Always && Time.Now - timer >= SafeSeconds) Close();
    }

    private void Play(AudioClip? clip) => SoundManager.GetSoundManager()?.Play(clip, volume);
}
