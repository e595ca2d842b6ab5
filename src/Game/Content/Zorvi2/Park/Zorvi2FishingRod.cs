using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>
/// A seat by the water: who sits there and has a rod in hand casts it, whatever came first. The rod's first child is the pole; the pole's second child is
/// the hook and its third the tip, from which the line hangs.
/// </summary>
public sealed class Zorvi2FishingRod : Behaviour, IPutToRest
{
    private const string RodTag = "FishingRod";
    private const float SwingTime = 0.3f;
    private const float TimeToThrow = 0.2f;
    private const float HookSpeed = 4;

    /// <summary>The line's scale for each unit of its length, and at rest.</summary>
    private const float LinePerUnit = 0.85f;

    private const float LineAtRest = 0.1f;

    /// <summary>Where in the room the hook lands.</summary>
    [SavedLast]
    public Vector2 hookTarget = new(248.548f, 1.041f);

    private Socket? socket;
    private readonly List<Socket> _hands = [];
    private Transform? rod;
    private Transform? hook;
    private Transform? hookPosition;
    private Transform? rope;
    private bool _isCast;

    /// <summary>The rod is saved reeled in. If play goes on, it is cast again.</summary>
    public void PutToRest()
    {
        ReelIn();
        this.TweenTimer(0).OnCompleted(SeeWhoSits);
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (rod.OrNull()?.IsChildOf(leaving.Transform) == true) ReelIn();
    }

    protected override void WhenStarted()
    {
        socket = Get<Socket>();
        socket.Listen(SocketReceive, SocketRemove);
        SeeWhoSits();
    }

    protected override void WhenLateFrame()
    {
        if (_isCast && hook != null) RodStringMovement();
    }

    protected override void WhenDestroyed() => WatchHands(null);

    private static bool HoldsRod(Socket hand) => hand.GetBelow<DataHolderKeyTag>()?.GetValueAsString().Contains(RodTag, StringComparison.Ordinal) == true;

    private void SocketReceive(Socket seatOrHand, SocketHandlerBase? received) => SeeWhoSits();

    private void SocketRemove(Socket seatOrHand, SocketHandlerBase? taken)
    {
        if (seatOrHand == socket) WatchHands(null);
        if (taken == null || rod.OrNull()?.IsChildOf(taken.Transform) == true) ReelIn();
    }

    private void SeeWhoSits()
    {
        var sitter = socket.FirstHeld()?.GetBelow<CharacterController>();
        WatchHands(sitter);
        if (_hands.Find(HoldsRod)?.GetBelow<Draggable>()?.Transform.Children is not [{ Children: [_, var end, { Children: [var line, ..] } tip, ..] } pole, ..])
        {
            ReelIn();
            return;
        }

        // The other hand has got something.
        if (pole == rod) return;

        ReelIn();
        (rod, hook, hookPosition, rope) = (pole, end, tip, line);
        DoAnimation();
    }

    private void WatchHands(CharacterController? sitter)
    {
        foreach (var hand in _hands) hand.StopListening(SocketReceive, SocketRemove);
        _hands.Clear();
        if (sitter is null) return;

        _hands.AddRange(((Socket?[])[sitter.socketData.handLeft, sitter.socketData.handRight]).OfType<Socket>());
        foreach (var hand in _hands) hand.Listen(SocketReceive, SocketRemove);
    }

    private void DoAnimation()
    {
        rod!.TweenLocalTurn(10, SwingTime);
        hook!.TweenLocalTurn(-10, SwingTime);
        hook!.Rotation = rope!.Rotation;
        After(SwingTime, UpAnimationEnded);
    }

    private void UpAnimationEnded()
    {
        rod!.TweenLocalTurn(0, SwingTime);
        hook!.TweenLocalTurn(20, SwingTime);
        After(TimeToThrow, ThrowHook);
    }

    // The swing is timed here and not by the pole, whose tweens a tap on the rod cuts short.
    private void After(float seconds, TweenCallback next) => this.TweenTimer(seconds).OnCompleted(next);

    private void ThrowHook()
    {
        _isCast = true;
        hook!.TweenMove(hookTarget).AtSpeed(HookSpeed).Ease(Ease.OutSine);
    }

    private void RodStringMovement()
    {
        Vector2 way = hook!.Position - rope!.Position;
        rope.Rotation = Quaternion.AboutZ(way.Degrees + 90);
        rope.LocalScale = new Vector3(1, LinePerUnit * (hook.Position - hookPosition!.Position).Length, 1);
    }

    private void ReelIn()
    {
        this.KillTweens();
        if (rod != null)
        {
            rod.KillTweens();
            hook!.KillTweens();
            rod.LocalRotation = hook!.LocalRotation = rope!.LocalRotation = Quaternion.Identity;
            hook.Position = hookPosition!.Position;
            (rope.LocalPosition, rope.LocalScale) = (Vector3.Zero, new Vector3(1, LineAtRest, 1));
        }

        (rod, hook, _isCast) = (null, null, false);
    }
}
