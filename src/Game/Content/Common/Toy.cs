using Framework.Utility;

namespace Content.Common;

/// <summary>A thing to pick up and put down. It hangs a little behind the finger, falls and lands softly.</summary>
[SavedLast]
public class Toy : Touchable
{
    private const float Gravity = 26;

    /// <summary>Share of the way to the finger that is left after a second.</summary>
    private const float Lag = 1e-11f;

    private const float TiltPerUnit = 24;
    private const float MostTilt = 14;

    private Ledge? _ledge;
    private Vector3 _size;
    private float _feet;
    private float _tilt;

    /// <summary>What it says when tapped.</summary>
    public AudioClip? Voice;

    public AudioClip? LiftSound;

    public AudioClip? LandSound;

    public override void Tap()
    {
        // A quick finger must not make it climb: each hop starts from where the last one would have ended.
        Transform.KillTweens(complete: true);
        Play(Voice);
        Squash(0.16f);
        var rest = Transform.Position;
        Transform.TweenJump(rest, height: 0.35f, hops: 1, seconds: 0.32f);
        base.Tap();
    }

    public void Lift()
    {
        _ledge?.Take(this);
        _ledge = null;
        _tilt = 0;
        EndTweens();
        Play(LiftSound);
        Group.SortingLayer = SortingLayer.Find("S_DRAGGABLE");
        Transform.TweenScale(_size * 1.12f, 0.18f).Ease(Ease.OutBack);
    }

    public void CarryTowards(Vector2 point)
    {
        var way = (Vector3)point - Transform.Position;
        way.z = 0;
        var seconds = Stage.Current.Clock.Delta;
        Transform.Position += way * (1 - MathF.Pow(Lag, seconds));

        // It hangs from the finger and swings back against the way it is pulled.
        _tilt = Maths.Lerp(_tilt, Math.Clamp(-way.x * TiltPerUnit, -MostTilt, MostTilt), 0.3f);
        Transform.LocalRotation = Quaternion.AboutZ(_tilt);
    }

    public void Drop()
    {
        Transform.TweenScale(_size, 0.12f);
        Transform.TweenTurn(0f, 0.15f);
        var from = Transform.Position.y;
        var to = Settle(alsoClosed: false);
        var seconds = MathF.Sqrt(2 * MathF.Max(from - to, 0) / Gravity);
        Transform.TweenMoveY(to, seconds).Ease(Ease.InQuad).OnCompleted(Land);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        _size = Transform.LocalScale;
        _feet = Area.y - Transform.Position.y;
        var place = Transform.Position;
        Transform.Position = new Vector3(place.x, Settle(alsoClosed: true), place.z);
    }

    private void Land()
    {
        Group.SortingLayer = SortingLayer.Find("Default");
        Play(LandSound);
        Squash(0.14f);
    }

    /// <summary>Finds the ledge below and returns the height at which the thing stands on it.</summary>
    private float Settle(bool alsoClosed)
    {
        var feet = new Vector2(Transform.Position.x, Transform.Position.y + _feet);
        _ledge = Ledge.Below(GameObject.Scene, feet, alsoClosed, out var height);
        if (_ledge is null) return Transform.Position.y;

        _ledge.Put(this);
        Group.SortingOrder = _ledge.Order ?? ComponentExtensions.GetOrderByY(height);
        return height - _feet;
    }

    private void Squash(float by)
    {
        Transform.LocalScale = _size;
        Transform.PunchScale(new Vector3(_size.x * by, -_size.y * by, 0), 0.4f, vibrato: 6, elasticity: 0.6f);
    }

    /// <summary>Caught in the air, it is itself again at once.</summary>
    private void EndTweens()
    {
        Transform.KillTweens();
        Transform.LocalScale = _size;
    }
}
