namespace Framework.ActionModules;

/// <summary>One side of a transform that an effect changes with a tween: its place, its turn or its size.</summary>
[Serializable]
public abstract class ActionModuleTransformChannel : ActionModule
{
    public float savedProgress;

    private Tween _tweener;
    private Transform? _target;

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        var moves = target != null && Play(target!, property ?? new ActionBasicProperty(), executes: true);
        base.Execute(target, property);
        if (target != null && !moves) EndAtOnce(target!, ExecuteEnd);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        target = TargetOfRevert(target);
        var moves = target is not null && Play(target, property ?? new ActionBasicProperty(), executes: false);
        base.Revert(target, property);
        if (target is not null && !moves) EndAtOnce(target, RevertEnd);
    }

    /// <summary>Ends all movements of its target, where they are or at their ends.</summary>
    public virtual void Halt(bool finish) => _target.OrNull()?.KillTweens(finish);

    /// <summary>Starts the tween of a command; one that does not run means that there is nothing to change.</summary>
    protected abstract Tween StartTween(Transform target, ActionBasicProperty property, bool executes);

    /// <summary>Remembers what moves, and ends what moved before without completing it.</summary>
    protected void TakeTarget(Transform target)
    {
        _tweener.Kill();
        _target = target;
    }

    protected Tween Keep(Tween tween) => _tweener = tween;

    private bool Play(Transform target, ActionBasicProperty property, bool executes)
    {
        TakeTarget(target);
        if (!Keep(StartTween(target, property, executes)).IsRunning) return false;

        EndWith(_tweener, executes ? ExecuteEnd : RevertEnd);
        return true;
    }
}
