using Framework.Core.Managers;

namespace Framework.Core;

/// <summary>
/// A way out of the room, drawn as a circle with an arrow in it: its first child and that one's first child. It pops up,
/// sways while it waits, and gives way under a finger.
/// </summary>
public abstract class NavigatorBase : Behaviour
{
    private const float idleStrength = 0.15f;
    private const float idleDuration = 2;
    private const float clickScaleMultiplier = 0.15f;
    private const float scaleDuration = 1;

    public bool doIdleTween = true;

    /// <summary>The sway, from 0 (in place) to 1 (farthest to the left).</summary>
    public AnimationCurve? idleCurve = new();

    protected ManagerRunner? managerRunner;

    private Tween _scaleTweener;

    [DesignerSet]
    private Transform? _circleTransform;

    private Transform? _arrowTransform;

    /// <summary>Sets out.</summary>
    public abstract void Navigate();

    protected override void WhenCreated()
    {
        Transform.LocalScale = Vector3.One;
        if (Transform.ChildCount > 0) _circleTransform = Transform.GetChild(0);
        if (_circleTransform is { ChildCount: > 0 } circle) _arrowTransform = circle.GetChild(0);
    }

    protected override void WhenEnabled()
    {
        if (_circleTransform.OrNull() is not { } circle) return;

        // The last visit ended somewhere in the sway.
        circle.LocalPosition = circle.LocalPosition with { x = 0 };
        circle.LocalScale = Vector3.Zero;
        _scaleTweener.Kill(complete: true);
        _scaleTweener = circle.TweenScale(1f, scaleDuration).Ease(Ease.OutElastic).OnCompleted(BeginIdleLoop);
    }

    protected override void WhenStarted()
    {
        managerRunner = ManagerRunner.FindManagerRunner();
        if (managerRunner is null) Log.Error($"{GetType()} could not find manager runner on {Name}. Find a framework dev!", this);
    }

    protected override void WhenDisabled()
    {
        KillTweens();
        if (_arrowTransform.OrNull() is { } arrow) arrow.LocalScale = Vector3.One;
    }

    protected override void WhenDestroyed() => _scaleTweener.RemoveCompleted(BeginIdleLoop);

    protected void BeginIdleLoop()
    {
        if (!doIdleTween) return;

        KillTweens();
        _circleTransform.OrNull()?.TweenLocalMoveX(-idleStrength, idleDuration).Loop().Ease(idleCurve);
        if (_arrowTransform.OrNull() is not { } arrow) return;

        arrow.LocalScale = Vector3.One;
        arrow.PunchScale(new Vector3(0.2f, -0.1f), idleDuration, vibrato: 1, elasticity: 1).Loop();
    }

    protected void PunchScale()
    {
        if (_circleTransform.OrNull() is not { } circle) return;

        // A finger may come before it has grown to its size.
        circle.LocalScale = Vector3.One;
        _scaleTweener = circle.PunchScale(new Vector3(clickScaleMultiplier, clickScaleMultiplier), scaleDuration, vibrato: 4, elasticity: 1)
            .OnCompleted(BeginIdleLoop);
    }

    protected void KillTweens()
    {
        _arrowTransform.OrNull()?.KillTweens();
        _circleTransform.OrNull()?.KillTweens();
    }
}
