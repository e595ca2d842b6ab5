using Framework.Core;

namespace Framework.Extensions;

/// <summary>Slides after a finger, but never off its rectangle.</summary>
public class Magnets : Behaviour
{
    /// <summary>The lower left corner.</summary>
    public Transform? min;

    public Transform? max;

    private Clickable? clickable;

    protected override void WhenStarted()
    {
        clickable = Get<Clickable>();
        clickable?.onPointerHold += Clickable_onPointerHold;
        clickable?.onPointerUp += Clickable_onPointerUp;
    }

    protected override void WhenDestroyed()
    {
        clickable?.onPointerHold -= Clickable_onPointerHold;
        clickable?.onPointerUp -= Clickable_onPointerUp;
    }

    private void Clickable_onPointerHold(HoldInputData inputData) => SlideTo(inputData.worldPosition);

    private void Clickable_onPointerUp(UpInputData inputData) => SlideTo(inputData.worldPosition);

    private void SlideTo(Vector2 finger)
    {
        var (low, high) = (min!.Position, max!.Position);
        Transform.Position = Transform.Position with { x = Maths.Limit(finger.x, low.x, high.x), y = Maths.Limit(finger.y, low.y, high.y) };
    }
}
