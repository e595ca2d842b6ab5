using System.Collections;
using Framework.Utility;

namespace Framework.Actions;

/// <summary>
/// Steps through a row of states like a flip book: an execute leads forwards, a revert backwards. An animation that was
/// running when its room was saved goes on from the same state.
/// </summary>
public abstract partial class ActionBaseAnimator : ActionBase, IStoreHooks
{
    /// <summary>Seconds between two states.</summary>
    public float changeInterval = 1;

    public AnimCompleteActions endBehaviour;

    /// <summary>Each command starts from the beginning of its direction.</summary>
    public bool rewindOnStart;

    /// <summary>Such a command shows the first state in the same moment, or the next one if that shows already, and not after an interval.</summary>
    [SavedLast]
    public bool rewindsAtOnce;

    /// <summary>Read anew while it runs, it shows the state that was read and does not jump to its end.</summary>
    public bool serializeStateOnSave;

    /// <summary>Each command leads one state further.</summary>
    public bool stepByStep;

    /// <summary>Each step shows any state; such a run has no end.</summary>
    public bool random;

    /// <summary>Fits the shape that can be grabbed to the last state of a run.</summary>
    public bool updateColliders;

    public bool dispatchEvents = true;
    public LastCommand lastCommand;

    /// <summary>From -1, before the first state, to the number of states.</summary>
    public int currentIndex;

    public int direction = 1;
    public FrameworkEvent animationStart = new();
    public FrameworkEvent animationEnd = new();
    public FrameworkEvent animationPause = new();
    public FrameworkEvent animationChange = new();
    public FrameworkEvent animationExecute = new();
    public FrameworkEvent animationExecuteEnd = new();
    public FrameworkEvent animationRevert = new();
    public FrameworkEvent animationRevertEnd = new();

    /// <summary>After a completed run the next one begins without a wait.</summary>
    protected bool animationCycleEnded;

    private Routine? coroutine;
    private int _runs;
    private bool _isStarting;
    private bool _isShown;

    /// <summary>What to take up again on the next visit.</summary>
    public enum LastCommand
    {
        None = 0,
        Execute = 1,
        Revert = 2,
    }

    public abstract int AnimationStatesCount { get; }

    internal bool IsRunning => _isStarting || coroutine is { IsRunning: true };

    /// <summary>Runs forwards. A run that is under way keeps its direction.</summary>
    public override void Execute()
    {
        if (!AcceptsCommand() || AnimationStatesCount == 0) return;

        ShowFirst();
        if (!IsRunning && currentIndex >= AnimationStatesCount) currentIndex = -1;
        if (currentIndex >= AnimationStatesCount) return;

        if (rewindOnStart && rewindsAtOnce) Rewind();
        else if (rewindOnStart) currentIndex = -1;
        if (!IsRunning)
        {
            if (endBehaviour != AnimCompleteActions.PingPong) direction = 1;
            StartStepping();
        }

        DispatchOnAnimationExecute();
        lastCommand = stepByStep ? LastCommand.None : LastCommand.Execute;
    }

    /// <summary>Runs backwards; from the first state it goes on with the last.</summary>
    public override void Revert()
    {
        if (!AcceptsCommand() || AnimationStatesCount == 0) return;

        ShowFirst();
        if (currentIndex == 0) currentIndex = AnimationStatesCount;
        if (rewindOnStart) currentIndex = AnimationStatesCount - 1;
        direction = -1;
        if (!IsRunning) StartStepping();
        DispatchOnAnimationRevert();
        lastCommand = stepByStep ? LastCommand.None : LastCommand.Revert;
    }

    /// <summary>Runs on in the present direction, which turns round after each completed run.</summary>
    public override void ExecuteRevert()
    {
        if (direction > 0) Execute();
        else if (direction < 0) Revert();
    }

    /// <summary>Pauses a run, or starts one without calling it an execute or a revert.</summary>
    public virtual void Toggle()
    {
        if (!AcceptsCommand()) return;

        ShowFirst();
        if (!IsRunning)
        {
            StartStepping();
            return;
        }

        StopStepping();
        DispatchOnAnimationPaused();
        lastCommand = LastCommand.None;
    }

    public virtual void SwitchDirection() => direction = -direction;

    public virtual void SetDirection(int value) => direction = value;

    public virtual void Resume()
    {
        if (!IsRunning) Toggle();
    }

    public virtual void Pause()
    {
        if (IsRunning) Toggle();
    }

    public virtual void ResetAnimation(bool updateVisualState)
    {
        currentIndex = 0;
        direction = 1;
        if (IsRunning)
        {
            // Or the next visit would take the run up again.
            lastCommand = LastCommand.None;
            StopStepping();
            DispatchOnAnimationEnd();
        }

        if (updateVisualState) Display(0, 1);
    }

    /// <summary>Shows a state at once. An index of -1 and a direction of 0 leave things as they are.</summary>
    public virtual void Display(int newIndex, int newDirection)
    {
        if (newIndex != -1) currentIndex = Math.Clamp(newIndex, -1, AnimationStatesCount);
        if (newDirection != 0) direction = newDirection;
    }

    public virtual void OnBeforeSerialize()
    {
    }

    public virtual void OnAfterDeserialize()
    {
        if (!IsRunning) return;

        if (serializeStateOnSave) Init();
        else currentIndex = direction >= 0 ? AnimationStatesCount - 1 : 0;
    }

    /// <summary>Finds what it needs and shows the present state.</summary>
    protected abstract void Init();

    /// <summary>Shows the present state, or any one.</summary>
    protected abstract void ShowStep();

    protected override void WhenStarted()
    {
        ShowFirst();
        if (WasCommanded) return;

        if (lastCommand == LastCommand.Execute) Execute();
        else if (lastCommand == LastCommand.Revert) Revert();
    }

    protected virtual IEnumerator AnimationsHandler()
    {
        var run = ++_runs;
        DispatchOnAnimationStart();
        var isForwards = direction >= 0;
        if (!isForwards) currentIndex = Math.Max(currentIndex, 0);
        while (isForwards ? currentIndex < AnimationStatesCount : currentIndex >= 0)
        {
            if (!animationCycleEnded) yield return Wait.Seconds(changeInterval);

            if (!random) currentIndex = Math.Clamp(currentIndex + (isForwards ? 1 : -1), -1, AnimationStatesCount);
            if (isForwards ? currentIndex >= AnimationStatesCount : currentIndex < 0)
            {
                HandleAnimationComplete();
                yield break;
            }

            animationCycleEnded = false;
            ShowStep();
            DispatchOnAnimationChange();
            if (run != _runs) yield break; // who heard of it has begun anew
            if (!stepByStep) continue;

            StopStepping();
            if (isForwards) DispatchOnAnimationExecuteEnd();
            else DispatchOnAnimationRevertEnd();
            yield break;
        }
    }

    protected virtual void HandleAnimationComplete()
    {
        StopStepping();

        // What follows from here waits its turn, also when this run has shown nothing.
        animationCycleEnded = false;
        if (updateColliders) FitColliders();
        if (lastCommand == LastCommand.Revert) DispatchOnAnimationRevertEnd();
        else if (lastCommand == LastCommand.Execute) DispatchOnAnimationExecuteEnd();

        switch (endBehaviour)
        {
            case AnimCompleteActions.PingPong:
                direction = -direction;
                RunAgainFrom(direction >= 0 ? 0 : AnimationStatesCount - 1);
                break;
            case AnimCompleteActions.Loop:
                RunAgainFrom(direction < 0 ? AnimationStatesCount - 1 : -1);
                break;
            default:
                direction = -direction;
                currentIndex = direction < 0 ? AnimationStatesCount - 1 : -1;
                lastCommand = LastCommand.None;
                break;
        }

        DispatchOnAnimationEnd();
    }

    /// <summary>To before the first state, also from the middle of a run, which then ends. The new run answers at once: with the next state, if the first one shows already.</summary>
    private void Rewind()
    {
        // A loop keeps its pace, and so does a run whose start has just been heard of.
        if (currentIndex < 0 || _isStarting)
        {
            currentIndex = -1;
            return;
        }

        StopStepping();
        animationCycleEnded = true;
        if (currentIndex > 0 || AnimationStatesCount == 1) currentIndex = -1;
    }

    private void RunAgainFrom(int index)
    {
        currentIndex = index;
        if (direction < 0) Revert();
        else Execute();
    }

    private void ShowFirst()
    {
        if (_isShown) return;

        _isShown = true;
        if (currentIndex < 0 || currentIndex >= AnimationStatesCount) currentIndex = 0;
        Init();
    }

    private void StartStepping()
    {
        if (!IsActiveAndEnabled) return;

        _isStarting = true;
        var routine = StartRoutine(AnimationsHandler());
        if (_isStarting) coroutine = routine;
        else routine.Stop(); // Its first part has ended it, or somebody who heard of the start.
        _isStarting = false;
    }

    private void StopStepping()
    {
        _isStarting = false;
        coroutine?.Stop();
        coroutine = null;
    }
}

/// <summary>What an animation does after its last state.</summary>
public enum AnimCompleteActions
{
    Stop = 0,
    Loop = 1,
    PingPong = 2,
}
