using System.Collections;

namespace Platform;

/// <summary>Work for later frames, as seen from a component.</summary>
public abstract partial class Component
{
    /// <inheritdoc cref="Routines.Start"/>
    public Routine StartRoutine(IEnumerator steps) => Stage.Current.Routines.Start(this, steps);

    public void StopRoutine(IEnumerator operation) => Stage.Current.Routines.Stop(this, operation);

    /// <summary>Ends all its routines; one that calls this still runs to its end. Timed calls go on.</summary>
    public void StopRoutines() => Stage.Current.Routines.StopAllOf(this);

    /// <summary>Calls an operation of this component, by name and without arguments, after a delay.</summary>
    public void CallLater(string operation, float delay) => Stage.Current.Calls.Once(this, operation, delay);

    public void CallRepeatedly(string operation, float first, float period) => Stage.Current.Calls.Repeat(this, operation, first, period);

    public bool IsCallPending(string operation) => Stage.Current.Calls.IsPending(this, operation);

    public bool IsAnyCallPending => Stage.Current.Calls.IsAnyPending(this);

    public void CancelCall(string operation) => Stage.Current.Calls.Cancel(this, operation);

    public void CancelCalls() => Stage.Current.Calls.CancelAllOf(this);
}
