using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.ActionModules;

/// <summary>
/// An effect that takes its time: there (execute) and back (revert). It lives inside a component, which tells it what to
/// act on. An effect that was under way when its room was saved runs again when the player is back.
/// </summary>
[Serializable]
public abstract partial class ActionModule
{
    /// <summary>Gets the target at every start and end, before the other listeners.</summary>
    public FrameworkEventTransform SendActionTarget = new();

    public FrameworkEvent ExecuteStarted = new();
    public FrameworkEvent ExecuteEnded = new();
    public FrameworkEvent RevertStarted = new();
    public FrameworkEvent RevertEnded = new();

    /// <summary>It works for another module, which does the talking.</summary>
    public bool subModule;

    /// <summary>Above 0 since when it executes, below 0 since when it reverts, 0 at rest. Other visits had another clock.</summary>
    public float tweenStartTime;

    public bool initedSaveLoad;

    /// <summary>How long the effect had been running when the room was last saved; below 0 for never.</summary>
    public float tweenSavedTime = -1;

    public ActionBasicProperty? lastProperty;
    public Transform? lastTarget;

    /// <summary>Keeps the next start and the next end to itself.</summary>
    public bool noEventsNextRound;

    public GameObject? debugGO;

    private int _command;
    private bool _wasCommanded;
    private bool _beganSilently;
    private bool _follows;
    private bool _isEndingAtOnce;

    public event Action? OnExecuteStart;

    public event Action? OnExecuteEnd;

    public event Action? OnRevertStart;

    public event Action? OnRevertEnd;

    /// <summary>Somebody else has ended the effect on its way.</summary>
    internal event Action? Interrupted;

    /// <summary>How much of the running effect has passed, delays included; -1 at rest.</summary>
    public float tweenProgress => lastProperty is null || tweenStartTime == 0 ? -1 : Maths.InverseLerp(0, lastProperty.totalDuration, RunningTime);

    internal bool FollowsRooms => _follows;

    /// <summary>Since the last command.</summary>
    protected float RunningTime => Time.Now - MathF.Abs(tweenStartTime);

    private static RoomManager? RoomManager => ManagerRunner.FindManager<RoomManager>();

    public void Execute(Transform? target, float duration, float inDelay) =>
        Execute(target, new ActionBasicProperty(duration, inDelay, -1));

    /// <summary>Notes the command and tells that it starts. Derived modules start their effect first.</summary>
    public virtual void Execute(Transform? target, ActionBasicProperty? property)
    {
        lastTarget = target;
        if (target == null)
        {
            WarnOfMissingTarget(nameof(Execute));
            return;
        }

        Begin(Time.Now, property);
        if (!subModule && !noEventsNextRound) Tell(OnExecuteStart, ExecuteStarted);
    }

    public virtual void ExecuteEnd()
    {
        if (End()) Tell(OnExecuteEnd, ExecuteEnded);
    }

    public void Revert(Transform? target, float duration, float outDelay) =>
        Revert(target, new ActionBasicProperty(duration, 0, outDelay));

    /// <summary>The same for the way back. Without a target it goes back on what it last executed on.</summary>
    public virtual void Revert(Transform? target, ActionBasicProperty? property)
    {
        if (TargetOfRevert(target) is not { } known)
        {
            WarnOfMissingTarget(nameof(Revert));
            return;
        }

        // Without it, a way back that comes first could not go on after a save.
        if (lastTarget == null) lastTarget = known;

        Begin(-Time.Now, property);
        if (!subModule && !noEventsNextRound) Tell(OnRevertStart, RevertStarted);
    }

    public virtual void RevertEnd()
    {
        if (End()) Tell(OnRevertEnd, RevertEnded);
    }

    /// <summary>Follows the saves and loads of rooms from now on.</summary>
    public virtual void InitSaveLoad()
    {
        // What the room was saved with says nothing about this visit.
        if (_follows || RoomManager is not { } manager) return;

        manager.OnRoomBeforeSave += BeforeSave;
        manager.OnRoomLoaded += AfterLoad;
        _follows = initedSaveLoad = true;

        // What was hidden when its room was loaded has missed that moment.
        if (manager is { IsChangingRoom: false, CurrentRoom: { IsLoaded: true } room }) AfterLoad(room);
    }

    public virtual void UninitSaveLoad()
    {
        if (RoomManager is not { } manager) return;

        manager.OnRoomBeforeSave -= BeforeSave;
        manager.OnRoomLoaded -= AfterLoad;
        _follows = initedSaveLoad = false;
    }

    /// <summary>Notes how far the effect has come. For a thing that leaves its room alone, nobody but its component can tell.</summary>
    public virtual void BeforeSave(Room? room = null)
    {
        // A command of this very frame counts as well.
        if (tweenStartTime != 0) tweenSavedTime = MathF.Max(RunningTime, 0.001f);
    }

    /// <summary>Runs the effect again that the save interrupted. One that was started since then just goes on.</summary>
    public virtual void AfterLoad(Room room)
    {
        if (_wasCommanded || tweenStartTime == 0) return;

        if (tweenSavedTime <= 0)
        {
            Rest();
            return;
        }

        var executes = tweenStartTime > 0;
        PrepareRerun(executes);
        if (executes) Execute(lastTarget, lastProperty);
        else Revert(lastTarget, lastProperty);
    }

    /// <summary>Takes back what the interrupted command has changed in the module, so that it leads to the same place again.</summary>
    protected internal virtual void PrepareRerun(bool executes)
    {
    }

    protected Transform? TargetOfRevert(Transform? target) => target.OrNull() ?? lastTarget.OrNull();

    /// <summary>Ends the command that is about to begin along with its tween. Cut short by others, it ends without a word.</summary>
    protected void EndWith(Tween tween, TweenCallback end)
    {
        var command = ++_command;
        tween.OnCompleted(() =>
        {
            if (command == _command) end();
        }).OnEnded(() =>
        {
            // All tweens of a room are ended before it is saved; its effects are still under way.
            if (command != _command || tweenStartTime == 0 || RoomManager is { IsChangingRoom: true }) return;

            Rest();
            Interrupted?.Invoke();
        });
    }

    /// <summary>Ends a command that has found nothing to change.</summary>
    protected void EndAtOnce(Transform target, TweenCallback end)
    {
        // Designers let effects start each other round and round. Such a round takes a frame, or it would never return.
        if (_isEndingAtOnce)
        {
            EndWith(target.TweenTimer(0), end);
            return;
        }

        _isEndingAtOnce = true;
        try
        {
            end();
        }
        finally
        {
            _isEndingAtOnce = false;
        }
    }

    /// <summary>Forgets the command.</summary>
    protected void Rest()
    {
        tweenStartTime = 0;
        lastProperty = null;
    }

    private void Begin(float startTime, ActionBasicProperty? property)
    {
        _wasCommanded = true;
        _beganSilently = subModule;
        tweenStartTime = startTime;
        lastProperty = property;
    }

    /// <summary>Whether the end is to be told.</summary>
    private bool End()
    {
        Rest();
        var isSilent = subModule || _beganSilently || noEventsNextRound;
        noEventsNextRound = false;
        return !isSilent;
    }

    private void Tell(Action? inCode, FrameworkEvent? wired)
    {
        if (lastTarget != null) SendActionTarget?.Invoke(lastTarget!);
        EventPair.Raise(inCode, wired);
    }

    private void WarnOfMissingTarget(string operation) => Log.Warning(
        $"{GetType().FullName} null target parameter received at {operation}. Make sure the target property of the component is set before calling method!",
        debugGO);
}
