namespace Framework.ActionModules;

/// <summary>Lets particles flow after a while, and stops them.</summary>
[Serializable]
public sealed class ActionModuleParticleSystemControl : ActionModuleParticleSystem
{
    public bool controlChildren;

    /// <summary>An execute stops the particles and a revert lets them flow.</summary>
    public bool inversed;

    private bool activate;
    private Tween tweener;

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        var isThere = FindSystem(target);
        Prepare(true);
        base.Execute(target, property);
        if (isThere) Start(property?.inDelay ?? 0, ExecuteEnd);
        else if (target != null) EndAtOnce(target!, ExecuteEnd);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        target = TargetOfRevert(target);
        var isThere = FindSystem(target);
        Prepare(false);
        base.Revert(target, property);
        if (isThere) Start(property?.outDelay ?? 0, RevertEnd);
        else if (target is not null) EndAtOnce(target, RevertEnd);
    }

    /// <summary>Carries out the last command without waiting any longer; its end is then not told.</summary>
    public void Complete()
    {
        tweener.Kill();
        if (ps == null) return;

        if (activate != inversed) ps.Play(controlChildren);
        else ps.Stop(controlChildren);
    }

    public void Clear() => ps.OrNull()?.Clear();

    private void Prepare(bool activate)
    {
        tweener.Kill();
        this.activate = activate;
    }

    private void Start(float delay, TweenCallback end)
    {
        tweener = ps!.TweenTimer(delay).OnCompleted(Complete);
        EndWith(tweener, end);
    }
}
