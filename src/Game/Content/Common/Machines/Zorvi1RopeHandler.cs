using Framework.Actions;
using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A crank whose lever points at the finger. Turned clockwise it lets a basket down on its rope, the other way it winds it up.</summary>
public class Zorvi1RopeHandler : Behaviour
{
    /// <summary>In each thirtieth of a second, however fast the lever turns.</summary>
    private const float Step = 0.08f;

    /// <summary>The share of the way to the finger that the lever turns in as long.</summary>
    private const float Following = 0.5f;

    /// <summary>The rope's picture hangs from its top and is one over this long.</summary>
    private const float RopeStretch = 1.1f;

    private const float SecondsOfSound = 5.33f;

    [RequiredField]
    public Clickable? clickable;

    [RequiredField]
    public Transform? rope;

    [RequiredField]
    public Transform? lever;

    [RequiredField]
    public Transform? basket;

    public bool goingRight;
    public ActionAudioControl? soundAc;

    /// <summary>The ends of the basket's way, in its parent.</summary>
    [SavedLast]
    public float lowest = -8.44f;

    [SavedLast]
    public float highest = -0.42f;

    /// <summary>The sound is not started again before this time.</summary>
    private float oldTime;

    /// <summary>Thirtieths of a second since the lever last turned: quick frames do not each bring news of the finger.</summary>
    private float _standing = 1;

    protected override void WhenStarted()
    {
        if (clickable == null || rope == null || lever == null || basket == null) return;

        clickable.onPointerHold += Turn;
        clickable.onPointerUp += Release;
        FitRope();
    }

    protected override void WhenDestroyed()
    {
        clickable?.onPointerHold -= Turn;
        clickable?.onPointerUp -= Release;
    }

    private void Turn(HoldInputData inputData)
    {
        var oldRot = lever!.GetLocalRotation();
        var arm = inputData.worldPosition - (Vector2)lever!.Position;
        var way = MathF.IEEERemainder(arm.Heading - lever.EulerAngles.z, 360);
        var share = MathF.Abs(way) < 1 ? 1 : 1 - MathF.Pow(1 - Following, Time.ReferenceFrames);
        lever.Rotation = Quaternion.AboutZ(lever.EulerAngles.z + way * share);
        var rot = lever.GetLocalRotation();
        if (rot != oldRot) (goingRight, _standing) = (rot < oldRot, 0);
        else _standing += Time.ReferenceFrames;

        if (_standing < 0.99f) Wind();
        else Stop();
    }

    private void Wind()
    {
        if (Time.Now > oldTime) soundAc.OrNull()?.Execute();
        oldTime = Time.Now + SecondsOfSound;

        var place = basket!.LocalPosition + basket.LocalRotation * new Vector3(0, (goingRight ? -Step : Step) * Time.ReferenceFrames);
        basket.LocalPosition = new Vector3(place.x, Maths.Limit(place.y, lowest, highest));
        FitRope();
    }

    private void FitRope() => rope!.LocalScale = rope.LocalScale with { y = RopeStretch * (rope.Position - basket!.Position).Length };

    private void Release(UpInputData inputData) => Stop();

    private void Stop()
    {
        soundAc.OrNull()?.Revert();
        (oldTime, _standing) = (0, 1);
    }
}
