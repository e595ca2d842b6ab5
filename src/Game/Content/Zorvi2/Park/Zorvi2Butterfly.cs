/*
 * Alternates between a flight and a rest, both kept in _next, so killing that one tween cancels
 * whichever is pending. FlyToNeXtPlace picks an area and a point in it, and HandleComplete lands
 * and sets the timer for the next flight. A tap flips stopAtNext, which HandleComplete reads to
 * decide whether that timer is set at all.
 */
using Framework.Actions;
using Framework.Core;

namespace Framework.Custom;

/// <summary>Flies from one of its areas to another. Tapped, it rests where it lands next, until it is tapped again.</summary>
public sealed class Zorvi2Butterfly : Behaviour, IPutToRest
{
    private const float Speed = 2;
    private const float TimeOnAFlower = 1;
    private const float WingVolume = 0.1f;
    private const int MostDraws = 50;

    /// <summary>Each lies around the place of its object.</summary>
    public List<Collider2D?> butterflyPlaces = [];

    public Collider2D? currentCollider;

    /// <summary>The body, which is what flies.</summary>
    public Clickable? butterflyClickable;

    public ActionBaseAnimator? butterflyAnimation;
    public AudioClip? buterflyFlappsWings;

    private bool stopAtNext;
    private AudioController? buterflyFlappsWingsAC;
    private Tween _next;

    public void PutToRest() => SetTappable(true);

    protected override void WhenStarted()
    {
        butterflyClickable!.onPointerTap += Tapped;
        FlyToNeXtPlace();
        buterflyFlappsWingsAC = this.KeepSound(buterflyFlappsWings, loops: true);
        buterflyFlappsWingsAC?.Volume = WingVolume;
    }

    /// <summary>
    /// Draws from the box around the area, since its shape may fill only part of it: with extents
    /// of 2 and 1, x is up to 2 and y up to 1 from the object. After 50 misses it gives null.
    /// </summary>
    private static Vector2? CalculateNewPosition(Collider2D area)
    {
        var reach = area.WorldBounds.extents;
        for (var draw = 0; draw < MostDraws; draw++)
        {
            var point = (Vector2)area.Transform.Position + new Vector2(Dice.Shared.Float(-reach.x, reach.x), Dice.Shared.Float(-reach.y, reach.y));
            if (area.Contains(point)) return point;
        }

        return null;
    }

    private void Tapped(UpInputData data)
    {
        stopAtNext = !stopAtNext;
        // The second tap sets off at once. After the first, further taps are shut out until the
        // landing, even if only the rest timer was running.
        if (!stopAtNext) FlyToNeXtPlace();
        else if (_next.IsRunning) SetTappable(false);
    }

    private void FlyToNeXtPlace()
    {
        _next.Kill();
        // Without an area or a point it lands where it is, and so tries again after a second
        // unless it is to stop.
        if (GetNewPlace() is not { } area || CalculateNewPosition(area) is not { } point)
        {
            HandleComplete();
            return;
        }

        // Set at take-off, so the next choice leaves out the area it is heading for now.
        currentCollider = area;
        buterflyFlappsWingsAC.PlayUnlessPlaying();
        butterflyAnimation.OrNull()?.Execute();
        _next = butterflyClickable!.Transform.TweenMove(point).AtSpeed(Speed).OnCompleted(HandleComplete);
    }

    private Collider2D? GetNewPlace() =>
        butterflyPlaces.FindAll(area => area != null && area != currentCollider) is { Count: > 0 } others ? Dice.Shared.Pick(others) : null;

    private void HandleComplete()
    {
        buterflyFlappsWingsAC.StopIfPlaying();
        SetTappable(true);
        butterflyAnimation.OrNull()?.Pause();
        butterflyAnimation.OrNull()?.Display(0, 1);
        if (!stopAtNext) _next = this.TweenTimer(TimeOnAFlower).OnCompleted(FlyToNeXtPlace);
    }

    private void SetTappable(bool tappable) => butterflyClickable!.clickableCollider!.Enabled = tappable;
}
