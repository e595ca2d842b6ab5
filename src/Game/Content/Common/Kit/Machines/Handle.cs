using Framework.Core;
using Framework.Core.Managers;

namespace Content.Common;

/// <summary>A knob or lever beside a <see cref="Clickable"/>. Turned or pulled by a finger that stays near it, it answers as if it had been tapped.</summary>
[SavedLast]
public class Handle : Behaviour
{
    private const float Reach = 1;

    private Clickable? _clickable;

    protected override void WhenStarted()
    {
        _clickable = Get<Clickable>();
        _clickable?.onPointerUp += HandleRelease;
    }

    protected override void WhenDestroyed() => _clickable?.onPointerUp -= HandleRelease;

    private void HandleRelease(UpInputData data)
    {
        // A finger that is dropped, as at a pause, has turned nothing.
        if (data.isTap || InputManager.LiftedFinger != FingerWay.Slid || _clickable?.GetCollider()?.WorldBounds is not { } area) return;
        if ((data.worldPosition - (Vector2)area.center).Length > area.extents.x + Reach) return;

        _clickable.EndInputCoolingDown();
        _clickable.SimulateTap();
    }
}
