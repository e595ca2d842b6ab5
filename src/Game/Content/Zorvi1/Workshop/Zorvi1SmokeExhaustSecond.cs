using System.Collections;
using Content.Common;
using Framework.Actions;
using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A slider: the further to the right, the louder a machine and the longer its smoke. At the left end the smoke stops. A tap counts
/// as a drag. If there is a <see cref="Switch"/> beside it, the machine stands still while that is off.
/// </summary>
[SavedLast]
public sealed class Zorvi1SmokeExhaustSecond : Behaviour
{
    private const float LeastMove = 0.001f;
    private const float ShortestSmoke = 0.55f;

    public float currentVolume;

    /// <summary>The handle.</summary>
    [RequiredField]
    public Transform? dragTrans;

    [RequiredField]
    public Clickable? click;

    /// <summary>A bar that shrinks as the handle goes right.</summary>
    public Transform? line;

    public ActionAudioControl? audioControl;
    public ActionParticleSystemControl? psControl;

    /// <summary>The ends of the handle's way, as x in the room.</summary>
    public float minWorldValue;

    public float maxWorldValue;

    private Vector2 _lastPosition;

    private bool IsSwitchedOff => Get<Switch>() is { IsOn: false };

    /// <summary>To be called when the machine has been switched on or off.</summary>
    public void HeedSwitch()
    {
        SetVolume(currentVolume);
        if (!IsSwitchedOff) psControl.OrNull()?.Execute();
        StopSmoke();
    }

    protected override void WhenStarted()
    {
        click?.onPointerHold += OnHold;
        click?.onPointerTap += OnTap;
        audioControl.OrNull()?.Execute();
        SetVolume(currentVolume);
    }

    protected override void WhenDestroyed()
    {
        click?.onPointerHold -= OnHold;
        click?.onPointerTap -= OnTap;
    }

    private void OnTap(UpInputData tap) => MoveHandle(tap.worldPosition.x);

    private void OnHold(HoldInputData hold)
    {
        if ((hold.worldPosition - _lastPosition).Length > LeastMove) StartRoutine(Drag(hold.worldPosition.x));
        else StopSmoke();
        _lastPosition = hold.worldPosition;
    }

    private IEnumerator Drag(float x)
    {
        if (maxWorldValue <= minWorldValue) yield break;
        var share = (x - minWorldValue) / (maxWorldValue - minWorldValue);
        line.OrNull()?.LocalScale = line!.LocalScale with { x = Math.Clamp(1 - share, 0, 1) };
        SetVolume(Math.Clamp(share, 0, 1));
        if (!IsSwitchedOff) psControl.OrNull()?.Execute();
        if (!IsAt(minWorldValue) && !IsAt(maxWorldValue))
        {
            psControl.OrNull()?.target.OrNull()?.GetBelow<ParticleSystem>()?.StartLifetime = share + ShortestSmoke;
        }

        MoveHandle(x);
        yield return null;
        StopSmoke();
    }

    /// <summary>At the left end, and while the machine is off.</summary>
    private void StopSmoke()
    {
        if (IsSwitchedOff || IsAt(minWorldValue)) psControl.OrNull()?.Revert();
    }

    private bool IsAt(float x) => dragTrans != null && MathF.Abs(dragTrans.Position.x - x) < LeastMove;

    private void MoveHandle(float x) => dragTrans.OrNull()?.SetXPosition(Maths.Limit(x, minWorldValue, maxWorldValue));

    private void SetVolume(float volume)
    {
        currentVolume = volume;
        audioControl.OrNull()?.control.AudioController.OrNull()?.Volume = IsSwitchedOff ? 0 : volume;
    }
}
