/*
 * Moves a thing by the distance the finger moves and holds it between two corners. Down, hold and
 * up all go through SlideTo, which shares _grip for the length of one touch.
 */
using Framework.Core;

namespace Framework.Extensions;

/// <summary>Slides after a finger, but never off its rectangle.</summary>
public class Magnets : Behaviour
{
    /// <summary>The lower left corner.</summary>
    public Transform? min;

    public Transform? max;

    private Clickable? clickable;

    /// <summary>From the finger to its place: a tap on its rim moves nothing.</summary>
    private Vector2? _grip;

    protected override void WhenStarted()
    {
        clickable = Get<Clickable>();
        clickable?.onPointerDown += Clickable_onPointerDown;
        clickable?.onPointerHold += Clickable_onPointerHold;
        clickable?.onPointerUp += Clickable_onPointerUp;
    }

    protected override void WhenDestroyed()
    {
        clickable?.onPointerDown -= Clickable_onPointerDown;
        clickable?.onPointerHold -= Clickable_onPointerHold;
        clickable?.onPointerUp -= Clickable_onPointerUp;
    }

    private void Clickable_onPointerDown(DownInputData inputData) => SlideTo(inputData.worldPosition);

    private void Clickable_onPointerHold(HoldInputData inputData) => SlideTo(inputData.worldPosition);

    private void Clickable_onPointerUp(UpInputData inputData)
    {
        SlideTo(inputData.worldPosition);
        // Cleared only after the last slide, which still needs it; cleared earlier, that slide
        // would store a new grip that the next touch would wrongly use.
        _grip = null;
    }

    /// <summary>
    /// The first call of a touch sets the grip: a thing at x 2 touched at 2.5 gets -0.5, so a
    /// finger at 4 asks for 3.5, which a right edge at 3 cuts to 3.
    /// </summary>
    private void SlideTo(Vector2 finger)
    {
        _grip ??= (Vector2)Transform.Position - finger;
        var (place, low, high) = (finger + _grip.Value, min!.Position, max!.Position);
        Transform.Position = Transform.Position with { x = Maths.Limit(place.x, low.x, high.x), y = Maths.Limit(place.y, low.y, high.y) };
    }
}
