using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.UI;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Makes a thing fun to touch: it hops and speaks when tapped, grows a little in the hand and swings from it, and gives
/// way when it lands. Only its looks move, so it is always exactly where it seems to be. What an
/// <see cref="IMovesLook"/> beside it is moving, it leaves alone.
/// </summary>
[SavedLast]
public class Toy : DraggableEventSubscriber, IPutToRest, IVoice
{
    private const float SizeInHand = 1.1f;
    private const float DegreesPerSpeed = 1.1f;
    private const float MostTilt = 14;
    private const float HopHeight = 0.35f;

    /// <summary>What is worn shows nothing of what it covers: bare feet, flattened hair.</summary>
    private const float WornHopHeight = 0.05f;

    /// <summary>
    /// Seconds after a tap in which others only make it hop: a lamp would flicker under two drumming hands. A little under a fifth, so
    /// that five taps a second count at any frame rate.
    /// </summary>
    private const float Rest = 0.18f;

    /// <summary>What it says when tapped.</summary>
    public AudioClip? Voice;

    public AudioClip? LiftSound;

    /// <summary>It was let go without a drag, however long the finger stayed: children tap slowly.</summary>
    public FrameworkEvent Tapped = new();

    private float _tilt;
    private float _lastX;
    private CoolDown _rest;
    private Tween _move;
    private Tween _turn;
    private Tween _growth;

    /// <summary>What is in a basket or on a plate leans and hops along.</summary>
    private readonly Company _company = new();

    /// <summary>Where the look was before it hopped, or leaned from the hand towards a socket.</summary>
    private Vector3 _place;

    /// <summary>What it has changed for the hand and must give back.</summary>
    private LookParts _changed;

    AudioClip? IVoice.Voice => Voice;

    /// <summary>The part that leans and hops; the thing itself stays in its place.</summary>
    private Transform? Look => Transform.ChildCount > 0 ? Transform.GetChild(0) : null;

    private bool IsWorn => Handler is Wearable { CurrentSocket: { } place } && place.GetAbove<IWearer>() is not null;

    /// <summary>What others are moving just now.</summary>
    private LookParts Taken
    {
        get
        {
            var taken = LookParts.None;
            using var movers = this.RentAll<IMovesLook>();
            foreach (var mover in movers.Items) taken |= mover.MovedParts;
            return taken;
        }
    }

    /// <summary>It is saved as it stands, not in the middle of a bounce or a lean.</summary>
    public void PutToRest()
    {
        CancelCall(nameof(Settle));
        EndOwnMovements();
        if (Look is not { } look) return;

        if (_changed.HasFlag(LookParts.Turn)) look.LocalRotation = Quaternion.Identity;
        if (_changed.HasFlag(LookParts.Size) && look.LocalScale.x != 0) look.LocalScale = Sized(look, 1);
        _changed = LookParts.None;
        _company.Leave();
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();

        // What shows beside a larger thing can be taken out from behind it.
        if (Owner is { } owner) owner.canBeBlocked += static _ => false;
    }

    protected override void OnPointerDown(DownInputData inputData) => _lastX = inputData.worldPosition.x;

    protected override void OnPointerMoved(DragInputData inputData)
    {
        this.Say(LiftSound);
        CancelCall(nameof(Settle));
        EndMovements();
        if (Look is { } lifted)
        {
            _company.GatherAllBeside(lifted);
            _place = lifted.LocalPosition;
        }

        // A ball has rolled, and rights itself in the hand.
        _tilt = Look is { } turned ? MathF.IEEERemainder(turned.LocalEulerAngles.z, 360) : 0;
        if (Look is not { } look || Taken.HasFlag(LookParts.Size)) return;

        _changed |= LookParts.Size;
        _growth = look.TweenScale(Sized(look, SizeInHand), 0.18f).Ease(Ease.OutBack).OnStep(TakeAlong);
    }

    protected override void OnPointerHold(HoldInputData inputData)
    {
        if (Owner is not { WasDragged: true } || Time.Delta <= 0 || Look is not { } look) return;

        var speed = (inputData.worldPosition.x - _lastX) / Time.Delta;
        _lastX = inputData.worldPosition.x;
        var taken = Taken;
        if (taken.HasFlag(LookParts.Size)) _growth.Kill();
        if (taken.HasFlag(LookParts.Turn))
        {
            _tilt = 0;
            _company.Leave();
            return;
        }

        // It hangs from the finger and swings back against the way it is pulled.
        _tilt = Maths.Lerp(_tilt, Math.Clamp(-speed * DegreesPerSpeed, -MostTilt, MostTilt), MathF.Min(Time.Delta * 9, 1));
        look.LocalRotation = Quaternion.AboutZ(_tilt);
        TakeAlong();
        _changed |= LookParts.Turn;
    }

    protected override void OnPointerUp(UpInputData inputData)
    {
        if (Owner is { WasDragged: true })
        {
            Settle();
        }
        else if (!inputData.discarded)
        {
            Hop();
            if (_rest.IsOn) return;

            _rest.Start(Rest);
            Tapped?.Invoke();
        }
    }

    protected override void OnGroundPlaced(PlacementCollider placement) => Squash(0.1f);

    protected override void OnGroundDropped(Contact contact) => Squash(0.14f);

    /// <summary>Mirrored as it is now.</summary>
    private static Vector3 Sized(Transform look, float size) =>
        new(MathF.CopySign(size, look.LocalScale.x), MathF.CopySign(size, look.LocalScale.y), size);

    /// <summary>Out of the hand. Whoever turns it now has to set it upright; its size it gives back when they are done.</summary>
    private void Settle()
    {
        if (Look is not { } look) return;

        var free = _changed & ~Taken;
        if (free.HasFlag(LookParts.Turn)) _turn = look.TweenLocalTurn(0f, 0.15f).OnStep(TakeAlong);
        if (free.HasFlag(LookParts.Size)) _growth = look.TweenScale(Sized(look, 1), 0.12f).OnStep(TakeAlong);
        _changed &= LookParts.Size & ~free;
        if (_changed != LookParts.None) CallLater(nameof(Settle), 0.1f);
    }

    private void Hop()
    {
        this.Say(Voice);
        if (Look is not { } look) return;

        // A quick finger must not make it climb: each hop ends where the last one would have.
        var (start, size) = (look.LocalPosition, look.LocalScale);
        EndMovements();
        _company.GatherAllBeside(look);
        _place = look.LocalPosition;
        if (!Taken.HasFlag(LookParts.Place)) _move = look.TweenLocalJump(look.LocalPosition, height: IsWorn ? WornHopHeight : HopHeight, hops: 1, seconds: 0.32f).OnStep(TakeAlong).From(start);
        Squash(0.16f, size);
    }

    private void Squash(float by, Vector3? start = null)
    {
        if (Look is not { } look || look.LocalScale.x == 0 || Taken.HasFlag(LookParts.Size)) return;

        _growth.Kill();
        start ??= look.LocalScale;
        var size = look.LocalScale = Sized(look, 1);

        // Towards the ground, however it has rolled.
        by *= MathF.Cos(2 * float.DegreesToRadians(look.LocalEulerAngles.z));
        _growth = look.PunchScale(new Vector3(by * size.x, -by * size.y, 0), 0.4f, vibrato: 6, elasticity: 0.6f).OnStep(TakeAlong).From(start.Value);
    }

    /// <summary>Not while others move the look: they see to its company, too.</summary>
    private void TakeAlong()
    {
        if (Look is not { } look || Taken != LookParts.None) _company.Leave();
        else _company.Follow(look, _place, 0, Sized(look, 1));
    }

    /// <summary>Takes them to their ends: all of the look's, unless some are another's.</summary>
    private void EndMovements()
    {
        if (Taken == LookParts.None) Look?.KillTweens(complete: true);
        EndOwnMovements();
    }

    private void EndOwnMovements()
    {
        _move.Kill(complete: true);
        _turn.Kill(complete: true);
        _growth.Kill(complete: true);
    }
}
