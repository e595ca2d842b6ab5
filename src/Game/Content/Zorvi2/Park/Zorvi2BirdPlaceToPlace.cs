/*
 * Moves the bird between perches with two tweens of equal length, one for x and one for y.
 * FlyToNewPlace starts them and turns the bird's collider off for the flight. The end of the y
 * tween calls HandleComplete, which makes the perch the bird's parent and turns the collider on
 * again.
 */
using Framework.Actions;
using Framework.Core;

/// <summary>A bird that flies to another perch when it is touched. As drawn it faces left.</summary>
public sealed class Zorvi2BirdPlaceToPlace : Behaviour, IPutToRest
{
    private const float SecondsPerUnit = 0.3f;

    public Transform?[] places = [];

    /// <summary>The bird itself.</summary>
    public Clickable? clickable;

    /// <summary>How it rises and sinks on its way.</summary>
    public AnimationCurve? curve;

    public AudioClip? birdSound;

    private AudioController? birdSoundAC;
    private Tween _flight;

    private Transform Bird => clickable!.Transform;

    private ActionTransform? Wings => GetBelow<ActionTransform>();

    public void PutToRest() => _flight.Kill(complete: true);

    protected override void WhenStarted()
    {
        if (clickable == null) clickable = Get<Clickable>();
        clickable!.onPointerDown += FlyToNewPlace;
        birdSoundAC = this.KeepSound(birdSound, loops: true);
    }

    private void FlyToNewPlace(DownInputData data)
    {
        // The parent tells where the bird sits, so that perch is left out; with no other, the
        // touch does nothing.
        if (Array.FindAll(places, place => place != null && place != Bird.Parent) is not { Length: > 0 } others) return;

        var perch = Dice.Shared.Pick(others)!;
        var way = perch.Position - Bird.Position;
        Wings?.Execute();
        clickable!.clickableCollider!.Enabled = false;
        Bird.LocalScale = new Vector3(way.x > 0 ? -1 : 1, 1, 1);
        if (Bird != Transform) Bird.SetParent(Transform);

        // Only the way across counts: 5 units take 1.5 seconds, however high the perch is.
        var seconds = SecondsPerUnit * MathF.Abs(way.x);
        Bird.TweenMoveX(perch.Position.x, seconds).Ease(Ease.Linear);
        _flight = Bird.TweenMoveY(perch.Position.y, seconds).Ease(curve).OnCompleted(() => HandleComplete(perch));
        birdSoundAC.PlayUnlessPlaying();
    }

    private void HandleComplete(Transform perch)
    {
        birdSoundAC.StopIfPlaying();
        Wings?.Halt(finish: false);
        // Ends the x tween as well, so the bird has arrived before it becomes the perch's child.
        Bird.KillTweens(complete: true);
        Bird.SetParent(perch);
        clickable!.clickableCollider!.Enabled = true;
    }
}
