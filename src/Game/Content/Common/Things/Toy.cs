using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Makes a thing fun to touch: it hops and speaks when tapped, grows a little in the hand and swings from it, and gives
/// way when it lands. Only its looks move, so it is always exactly where it seems to be.
/// </summary>
[SavedLast]
public class Toy : DraggableEventSubscriber
{
    private const float SizeInHand = 1.1f;
    private const float DegreesPerSpeed = 1.1f;
    private const float MostTilt = 14;

    /// <summary>What it says when tapped.</summary>
    public AudioClip? Voice;

    public AudioClip? LiftSound;

    /// <summary>It was let go without a drag, however long the finger stayed: children tap slowly.</summary>
    public FrameworkEvent Tapped = new();

    private float _tilt;
    private float _lastX;

    /// <summary>The part that leans and hops; the thing itself stays in its place.</summary>
    private Transform? Look => Transform.ChildCount > 0 ? Transform.GetChild(0) : null;

    protected override void WhenCreated()
    {
        base.WhenCreated();

        // What shows beside a larger thing can be taken out from behind it.
        if (Owner is { } owner) owner.canBeBlocked += static _ => false;
    }

    protected override void OnPointerDown(DownInputData inputData) => _lastX = inputData.worldPosition.x;

    protected override void OnPointerMoved(DragInputData inputData)
    {
        _tilt = 0;
        this.Say(LiftSound);
        Look?.KillTweens(complete: true);
        Look?.TweenScale(SizeInHand, 0.18f).Ease(Ease.OutBack);
    }

    protected override void OnPointerHold(HoldInputData inputData)
    {
        if (Owner is not { WasDragged: true } || Time.Delta <= 0) return;

        // It hangs from the finger and swings back against the way it is pulled.
        var speed = (inputData.worldPosition.x - _lastX) / Time.Delta;
        _lastX = inputData.worldPosition.x;
        _tilt = Maths.Lerp(_tilt, Math.Clamp(-speed * DegreesPerSpeed, -MostTilt, MostTilt), MathF.Min(Time.Delta * 9, 1));
        if (Look is { } look) look.LocalRotation = Quaternion.AboutZ(_tilt);
    }

    protected override void OnPointerUp(UpInputData inputData)
    {
        if (Owner is { WasDragged: true })
        {
            Look?.TweenLocalTurn(0f, 0.15f);
            Look?.TweenScale(1f, 0.12f);
        }
        else if (!inputData.discarded)
        {
            Hop();
            Tapped?.Invoke();
        }
    }

    protected override void OnGroundPlaced(PlacementCollider placement) => Squash(0.1f);

    protected override void OnGroundDropped(Contact contact) => Squash(0.14f);

    private void Hop()
    {
        this.Say(Voice);
        if (Look is not { } look) return;

        // A quick finger must not make it climb: each hop starts from where the last one would have ended.
        look.KillTweens(complete: true);
        look.TweenLocalJump(look.LocalPosition, height: 0.35f, hops: 1, seconds: 0.32f);
        Squash(0.16f);
    }

    private void Squash(float by)
    {
        if (Look is not { } look || look.LocalScale.x == 0) return;

        look.LocalScale = Vector3.One;
        look.PunchScale(new Vector3(by, -by, 0), 0.4f, vibrato: 6, elasticity: 0.6f);
    }
}
