/*
 * Steers a toy with four buttons on a panel that floats in view while it is open. The toy calls
 * Init once, which looks up the toy and hides the panel, and later Toggle to open it. Opening
 * hooks up the buttons and the input manager; a press or release changes the list of pressed
 * buttons, from which Steer tells the toy where to go or to stop. Closing runs through
 * Toggle(false), whether a finger beside the panel, the overlay interface or the toy asks for it,
 * and gives the toy back its own dragging.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;
using static Framework.Extensions.RemoteToyDirections;

namespace Framework.Extensions;

/// <summary>Lies hidden in its toy. Open, it hangs before the camera, until a finger comes down anywhere else.</summary>
public sealed class RemoteControl : Behaviour, IRemoteControl, IOverlay
{
    private const float GlideDuration = 1;

    public Clickable? left;
    public Clickable? right;
    public Clickable? up;
    public Clickable? down;

    /// <summary>From the middle of the view.</summary>
    public Vector2 mainCameraPos;

    /// <summary>Its body, with the pivot in the middle.</summary>
    public SpriteRenderer? spriteRenderer;

    public AudioClip? clickSound;

    private IRemoteControlledToy? remoteToy;
    private InputManager? _inputManager;
    private RoomManager? _roomManager;
    private bool _isOpen;
    private float _openedAt;

    /// <summary>The pressed buttons, of which the last one counts.</summary>
    private readonly List<Clickable> _pressed = [];

    bool IOverlay.IsOpen => _isOpen;

    bool IOverlay.MakesWay => true;

    public AudioController? AudioController { get; private set; }

    public Vector3 Position
    {
        get => Transform.Position;
        set => Transform.Position = value;
    }

    /// <summary>
    /// Has to run before the first Toggle and while this still lies below its toy, because the toy
    /// is searched for upwards and only here.
    /// </summary>
    public void Init()
    {
        (_inputManager, _roomManager) = (ManagerRunner.FindManager<InputManager>(), ManagerRunner.FindManager<RoomManager>());
        remoteToy = GetAbove<IRemoteControlledToy>(includeInactive: true);
        if (remoteToy is null) Log.Warning($"{GetType().FullName} has no accessible toy to control.", this);
        Show(false);
    }

    public void Toggle(bool enable)
    {
        // One finger can reach CloseIfBeside through two events, and the toy may ask as well. The
        // second request ends here, so the toy is not set falling twice.
        if (enable == _isOpen) return;

        Listen(enable);
        if (!enable) this.PopOut();
        Show(enable);
        if (enable)
        {
            HangBeforeCamera();
            Overlays.Add(this);
            this.PopIn();
        }
        else
        {
            ReturnToToy();
        }
    }

    public Transform GetTransform() => Transform;

    public void PlayClickSound()
    {
        if (Enabled) (AudioController ??= this.KeepSound(clickSound, loops: false)).PlayUnlessPlaying();
    }

    void IOverlay.Close() => Toggle(false);

    protected override void WhenFrame()
    {
        // Placed anew in each frame, since the view moves along with the flying toy.
        if (_isOpen) ToyPad.KeepInView(Transform, mainCameraPos, spriteRenderer);
    }

    protected override void WhenDestroyed()
    {
        // A closed remote has already freed its toy. An open one must do it now, or the toy would
        // stay behind with its dragging switched off.
        if (!_isOpen) return;

        Listen(false);
        FreeToy();
    }

    private void Show(bool shown)
    {
        Enabled = shown;
        GameObject.SetActive(shown);
    }

    private void HangBeforeCamera()
    {
        ToyPad.HangBeforeCamera(Transform, mainCameraPos, spriteRenderer);
        if (remoteToy.OrNull()?.GetTransform().Position is { } place) _roomManager?.TweenCamera(place.x, place.y, duration: GlideDuration);
    }

    private void ReturnToToy()
    {
        if (remoteToy.OrNull() is not { } toy) return;

        ToyPad.ReturnTo(toy.GetTransform(), Transform);
        FreeToy();
    }

    private void FreeToy()
    {
        if (remoteToy.OrNull() is not { } toy || toy.GetTransform().IsLeaving) return;

        toy.StopMoving();
        toy.EnableDraggableComponent();
    }

    private void Listen(bool listens)
    {
        _isOpen = listens;
        // The handlers go too, so the release of a button held during closing is not heard. Left
        // in the list, it would steer at the next opening.
        _pressed.Clear();
        // Taken off first even when opening, so that no handler is hooked up twice.
        _inputManager?.pointerBeforeDown -= CloseIfBeside;
        _inputManager?.pointerDown -= CloseIfBeside;
        _inputManager?.shouldIgnoreIInput -= IsTooSoon;
        if (listens)
        {
            _openedAt = Time.Now;
            _inputManager?.shouldIgnoreIInput += IsTooSoon;

            // Before anybody is looked for, so that the same finger can pick up the toy. What is put into a finger is only told afterwards.
            _inputManager?.pointerBeforeDown += CloseIfBeside;
            _inputManager?.pointerDown += CloseIfBeside;
        }

        foreach (var button in (ReadOnlySpan<Clickable?>)[left, right, up, down])
        {
            button?.onPointerDown -= Button_onPointerDown;
            button?.onPointerUp -= Button_onPointerUp;
            if (!listens) continue;

            button?.onPointerDown += Button_onPointerDown;
            button?.onPointerUp += Button_onPointerUp;
        }
    }

    private void Button_onPointerDown(DownInputData data)
    {
        _pressed.Add((Clickable)data.target);
        Steer();
    }

    private void Button_onPointerUp(UpInputData data)
    {
        _pressed.Remove((Clickable)data.target);
        Steer();
    }

    private void Steer()
    {
        if (remoteToy.OrNull() is not { } toy) return;

        if (!Enabled || _pressed.Count == 0)
        {
            toy.StopMoving();
            return;
        }

        // With left held and up pressed after it, the toy goes up. When up is released it goes
        // left again, and when left is released too it stops.
        var button = _pressed[^1];
        toy.SetDirection(button == left ? Directions.Left : button == right ? Directions.Right : button == up ? Directions.Up : Directions.Down);
        toy.StartMoving();
    }

    private void CloseIfBeside(Vector2 position, int pointerID, int pointerIndex)
    {
        // If the toy is gone, a finger anywhere closes the remote. Otherwise it must land beside
        // the panel, and not so soon after opening that it may belong to the tap that opened it.
        if (remoteToy.IsGone() || (IsBeside(position) && !ToyPad.HasJustOpened(_openedAt))) Toggle(false);
    }

    /// <summary>The second of two taps on the toy is not for what lies behind it.</summary>
    private bool IsTooSoon(IInput input, Vector2 position) => ToyPad.HasJustOpened(_openedAt) && IsBeside(position);

    private bool IsBeside(Vector2 position) => ToyPad.IsBeside(Transform, spriteRenderer, position);
}
