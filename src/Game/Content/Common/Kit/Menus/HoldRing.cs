using Framework.Utility;

namespace Content.Common;

/// <summary>A button to be held: a ring fills around it, until it does what it is for.</summary>
[SavedLast]
public class HoldRing : Behaviour, IPointerPress
{
    private bool _isHeld;

    public Image? Ring;

    public float Seconds = 1.2f;

    /// <summary>It has been held long enough.</summary>
    public FrameworkEvent Filled = new();

    public void WhenPointerDown(in PointerEvent pointer) => _isHeld = true;

    public void WhenPointerUp(in PointerEvent pointer) => _isHeld = false;

    protected override void WhenFrame()
    {
        if (Ring.OrNull() is not { } ring) return;

        // Let go of, it empties faster than it fills.
        var way = Stage.Current.Clock.Delta / MathF.Max(Seconds, 0.1f);
        ring.FillAmount += _isHeld ? way : -3 * way;
        if (!_isHeld || ring.FillAmount < 1) return;

        _isHeld = false;
        Filled.Invoke();
    }
}
