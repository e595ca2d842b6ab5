/*
 * Starts and stops a particle system through its control module and keeps isOn in step. Execute
 * and Revert leave a system alone that is hidden in the hierarchy; otherwise each runs the control
 * and may queue the opposite command for the end of a burst. WhenStarted replays the saved state
 * through the same two methods.
 */
using Framework.ActionModules;

namespace Framework.Actions;

/// <summary>Lets particles flow and stops them.</summary>
public sealed class ActionParticleSystemControl : ActionBase
{
    public ActionModuleParticleSystemControl control = new();
    public ActionBasicProperty property = new();

    private bool IsHidden => control.GetParticleSystem() is { GameObject.IsActiveInHierarchy: false };

    public override void Execute()
    {
        if (!AcceptsCommand() || IsHidden) return;

        control.Execute(target, property);
        isOn = true;
        CallAfterLastParticle(nameof(Revert), flowsWhen: !control.inversed);
        // Without a loop it counts as off at once, so a room saved meanwhile does not play the
        // burst again.
        if (!control.HasLoop) isOn = false;
    }

    public override void Revert()
    {
        if (!AcceptsCommand() || IsHidden) return;

        control.Revert(target, property);
        isOn = false;
        CallAfterLastParticle(nameof(Execute), flowsWhen: control.inversed);
    }

    public void Clear() => control.Clear();

    protected override void WhenPrepared()
    {
        base.WhenPrepared();
        control.debugGO = GameObject;
    }

    /// <summary>Shows the saved state without telling anybody.</summary>
    protected override void WhenStarted()
    {
        var wasSubModule = control.subModule;
        control.subModule = true;
        if (target != null) control.Init(target!);
        RestoreState();
        control.subModule = wasSubModule;
    }

    /// <summary>A burst that is under way brings the opposite command when it is over.</summary>
    private void CallAfterLastParticle(string command, bool flowsWhen)
    {
        // A call left from an earlier burst would cut a new one short. Only the command that makes
        // particles flow queues another, so the two do not call each other endlessly.
        CancelCalls();
        if (flowsWhen && control.GetParticleSystem() is { IsPlaying: true, Loops: false } burst) CallLater(command, burst.Duration);
    }
}
