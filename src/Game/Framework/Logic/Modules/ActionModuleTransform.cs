/*
 * Runs the parts for position, rotation and scale as one effect. Execute and Revert start the used
 * parts with the same target and property, then let the base note the command and tell its start.
 * The first used part leads: its end returns through the events wired in Init and becomes the end
 * of the whole, while the others run as silent submodules. Saves and reruns are handed on to the
 * used parts.
 */
using Framework.Core;

namespace Framework.ActionModules;

/// <summary>Moves, turns and resizes a thing in any combination. The first of its parts that is used tells when it ends.</summary>
[Serializable]
public class ActionModuleTransform : ActionModule
{
    public bool doPosition;
    public ActionModuleTransformPosition? position = new();
    public bool doRotation;
    public ActionModuleTransformRotation? rotation = new();
    public bool doScale;
    public ActionModuleTransformScale? scale = new();

    private bool inited;
    private bool _isStarting;
    private bool _hasEnded;
    private Transform? _target;

    public ActionModuleTransformPosition Position => position ??= new ActionModuleTransformPosition();

    public ActionModuleTransformRotation Rotation => rotation ??= new ActionModuleTransformRotation();

    public ActionModuleTransformScale Scale => scale ??= new ActionModuleTransformScale();

    public void Init()
    {
        foreach (var part in new ActionModule[] { Position, Rotation, Scale })
        {
            // A second call would wire each end twice, so StartParts calls this only until inited
            // is set.
            part.OnExecuteEnd += ExecuteEnd;
            part.OnRevertEnd += RevertEnd;
            // Rest forgets the command here too, or the whole would still count as running after
            // its part was cut short.
            part.Interrupted += Rest;
        }

        inited = true;
    }

    public override void Execute(Transform? target, ActionBasicProperty? property)
    {
        if (target != null) StartParts(target!, part => part.Execute(target, property));
        base.Execute(target, property);
        if (target != null) CompleteStart(target!, ExecuteEnd);
    }

    public override void Revert(Transform? target, ActionBasicProperty? property)
    {
        target = TargetOfRevert(target);
        if (target is not null) StartParts(target, part => part.Revert(target, property));
        base.Revert(target, property);
        if (target is not null) CompleteStart(target, RevertEnd);
    }

    public override void ExecuteEnd()
    {
        // A part with nothing to change can end while it is being started, before the base has
        // noted the command. Passed on at once, that end would be told ahead of the start; so it
        // is only remembered, and CompleteStart makes up for it.
        if (_isStarting) _hasEnded = true;
        else base.ExecuteEnd();
    }

    public override void RevertEnd()
    {
        if (_isStarting) _hasEnded = true;
        else base.RevertEnd();
    }

    /// <summary>Ends all movements of its target where they are; other modules can complete them.</summary>
    public virtual void Halt(bool finish) => _target.OrNull()?.KillTweens();

    public override void BeforeSave(Room? room = null)
    {
        base.BeforeSave(room);
        foreach (var part in UsedParts()) part.BeforeSave(room);
    }

    protected internal override void PrepareRerun(bool executes)
    {
        foreach (var part in UsedParts()) part.PrepareRerun(executes);
    }

    private void StartParts(Transform target, Action<ActionModule> start)
    {
        if (!inited) Init();

        _target = target;
        (_isStarting, _hasEnded) = (true, false);
        var isFirst = true;
        foreach (var part in UsedParts())
        {
            // Set anew at each start, since the choice of parts may change: with only rotation and
            // scale in use, rotation leads and scale stays silent.
            part.subModule = !isFirst;
            isFirst = false;
            start(part);
        }
    }

    /// <summary>Ends a command at once that had nothing to change.</summary>
    private void CompleteStart(Transform target, TweenCallback end)
    {
        _isStarting = false;
        // With no part in use nobody would ever report an end, so the command is ended here.
        // Otherwise the leading part will still tell, unless it already has.
        if (!doPosition && !doRotation && !doScale) Log.Warning($"No transform action selected on {target.Name}!", debugGO);
        else if (!_hasEnded) return;

        EndAtOnce(target, end);
    }

    private IEnumerable<ActionModule> UsedParts()
    {
        if (doPosition) yield return Position;
        if (doRotation) yield return Rotation;
        if (doScale) yield return Scale;
    }
}
