/*
 * Opens and closes the steering pad of a toy car and turns held arrows into moves of that car. The
 * toy calls Init and then Toggle(true), which hangs the pad before the camera; a press beside it,
 * the overlay's Close or PutToRest leads to Toggle(false), which gives it back to the toy. Whether
 * it is open is kept in the toy's isPlaying, while the times of opening and closing keep a single
 * press or a double tap from counting twice.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>The four arrows of a toy car. Open, the pad hangs on the camera, until a touch lands outside its picture.</summary>
public sealed class Zorvi2StaticRemoteController : Behaviour, IPutToRest, IOverlay
{
    public Vector3 localPosOnCamera = new(0, 0, ToyPad.CameraDistance);
    public Clickable? left;
    public Clickable? right;
    public Clickable? up;
    public Clickable? down;
    public Zorvi2StaticRemoteControlledToy? toy;

    private InputManager? inputManager;
    private float _openedAt = float.MinValue;
    private float _closedAt = float.MinValue;

    /// <summary>
    /// Holds only while Time.Now is still the very value stored by Toggle(false).
    /// </summary>
    internal bool WasJustClosed => _closedAt == Time.Now;

    bool IOverlay.IsOpen => toy.OrNull() is { isPlaying: true };

    bool IOverlay.MakesWay => true;

    public void Init()
    {
        inputManager ??= ManagerRunner.FindManager<InputManager>();
        // Taken off first, so that a repeated Init leaves one subscription and a press runs the
        // handler once.
        inputManager?.pointerDown -= InputManager_pointerDown;
        inputManager?.pointerDown += InputManager_pointerDown;
        // While the pad hangs on the camera no toy is above it, so the known one is kept.
        toy = GetAbove<Zorvi2StaticRemoteControlledToy>(includeInactive: true) ?? toy;
    }

    /// <summary>
    /// Closing also removes the pointer handler, so Init must run before each opening or a press
    /// outside no longer closes the pad.
    /// </summary>
    public void Toggle(bool enable)
    {
        if (toy == null) return;

        toy.isPlaying = enable;
        if (!enable) this.PopOut();
        if (enable) ToyPad.HangBeforeCamera(Transform, localPosOnCamera, Get<SpriteRenderer>());
        else ToyPad.ReturnTo(toy.Transform, Transform);
        GameObject.SetActive(enable);
        if (enable)
        {
            _openedAt = Time.Now;
            inputManager?.shouldIgnoreIInput += IsTooSoon;
            Overlays.Add(this);
            this.PopIn();
            return;
        }

        _closedAt = Time.Now;
        toy.ToggleSound(false);
        StopListening();
        foreach (var arrow in (ReadOnlySpan<Clickable?>)[left, right, up, down])
        {
            if (arrow.OrNull() is { } pressed) inputManager?.DropInput(pressed);
        }
    }

    public void PutToRest()
    {
        // A pad that is already shut is left alone, as closing it again would renew _closedAt.
        if (GameObject.IsActive) Toggle(false);
    }

    void IOverlay.Close() => Toggle(false);

    protected override void WhenStarted()
    {
        Steer(left, Vector2.Left);
        Steer(right, Vector2.Right);
        Steer(up, Vector2.Up);
        Steer(down, Vector2.Down);
    }

    protected override void WhenFrame()
    {
        if (toy.OrNull() is { isPlaying: true }) ToyPad.KeepInView(Transform, localPosOnCamera, Get<SpriteRenderer>());
    }

    protected override void WhenDestroyed() => StopListening();

    private void Steer(Clickable? arrow, Vector2 direction)
    {
        // The toy is looked up at each hold, so one assigned by a later Init is steered too.
        arrow?.onPointerHold += _ => toy.OrNull()?.MoveToy(direction);
        arrow?.onPointerUp += _ => toy.OrNull()?.ToggleSound(false);
    }

    private void StopListening()
    {
        inputManager?.pointerDown -= InputManager_pointerDown;
        inputManager?.shouldIgnoreIInput -= IsTooSoon;
    }

    /// <summary>The second of two taps on the car neither closes the pad nor is for what lies behind.</summary>
    private bool IsTooSoon(IInput input, Vector2 position) => ToyPad.HasJustOpened(_openedAt) && IsBeside(position);

    private bool IsBeside(Vector2 position) => ToyPad.IsBeside(Transform, Get<SpriteRenderer>(), position);

    private void InputManager_pointerDown(Vector2 position, int pointerID, int pointerIndex)
    {
        if (!IsBeside(position) || ToyPad.HasJustOpened(_openedAt)) return;

        Toggle(false);
        // Dropped by its pointer, so that the press which closed the pad does not go on to what
        // lies behind.
        inputManager?.DropInput(pointerID);
    }
}
