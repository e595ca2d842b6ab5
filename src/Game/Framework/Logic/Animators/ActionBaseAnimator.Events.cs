/*
 * Announces what a run does, through one private Dispatch that both kinds of listeners share.
 * Execute, Revert and Toggle announce commands; AnimationsHandler and HandleAnimationComplete
 * announce the start, each change and the ends. The methods set isOn before they dispatch, so
 * listeners read the new value, and they set it also when dispatchEvents is off.
 */
using Framework.Utility;

namespace Framework.Actions;

/// <summary>The moments of a run. Each changes the animator's state and then goes to code first, to the designers' listeners after.</summary>
public abstract partial class ActionBaseAnimator
{
    /// <summary>Tells which animator it was, its present state and how many there are.</summary>
    public delegate void Delegate(object sender, int index, int length);

    public event Delegate? OnAnimationStart;

    public event Delegate? OnAnimationEnd;

    public event Delegate? OnAnimationPause;

    public event Delegate? OnAnimationChange;

    public event Delegate? OnAnimationExecute;

    public event Delegate? OnAnimationExecuteEnd;

    public event Delegate? OnAnimationRevert;

    public event Delegate? OnAnimationRevertEnd;

    public virtual void DispatchOnAnimationStart() => Dispatch(OnAnimationStart, animationStart);

    public virtual void DispatchOnAnimationEnd()
    {
        Dispatch(OnAnimationEnd, animationEnd);
        // Set after the listeners have heard, and also when dispatchEvents is off.
        // AnimationsHandler reads it to skip the wait before a step and clears it once a state
        // shows.
        animationCycleEnded = true;
    }

    public virtual void DispatchOnAnimationPaused()
    {
        isOn = false;
        Dispatch(OnAnimationPause, animationPause);
    }

    public virtual void DispatchOnAnimationChange() => Dispatch(OnAnimationChange, animationChange);

    public virtual void DispatchOnAnimationExecute()
    {
        isOn = true;
        Dispatch(OnAnimationExecute, animationExecute);
    }

    public virtual void DispatchOnAnimationExecuteEnd()
    {
        // Set here again because a step can end without an execute: with stepByStep, a Toggle
        // going forwards leads straight here.
        isOn = true;
        Dispatch(OnAnimationExecuteEnd, animationExecuteEnd);
    }

    public virtual void DispatchOnAnimationRevert()
    {
        isOn = false;
        Dispatch(OnAnimationRevert, animationRevert);
    }

    public virtual void DispatchOnAnimationRevertEnd()
    {
        isOn = false;
        Dispatch(OnAnimationRevertEnd, animationRevertEnd);
    }

    private void Dispatch(Delegate? inCode, FrameworkEvent? wired)
    {
        if (!dispatchEvents) return;

        // The index is read at this moment. With 4 states a forward run reports 0 to 3 for its
        // changes, 4 at its execute end and, if it stops there, 3 at its animation end, because
        // the index is set for the way back in between.
        inCode?.Invoke(this, currentIndex, AnimationStatesCount);
        wired?.Invoke();
    }
}
