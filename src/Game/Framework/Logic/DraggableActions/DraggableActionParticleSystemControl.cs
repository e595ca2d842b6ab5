/*
 * Runs a particle module on the target with a timing of its own, and restores its state at the
 * start.
 */
using Framework.ActionModules;

namespace Framework.DraggableActions;

public class DraggableActionParticleSystemControl : DraggableActionEffect
{
    public ActionModuleParticleSystemControl control = new();
    public ActionBasicProperty property = new();

    protected override ActionModule Module => control;

    protected override ActionBasicProperty Timing => property;

    public void Clear() => control.Clear();

    /// <summary>Shows the saved state without telling anybody.</summary>
    protected override void WhenStarted()
    {
        // The flag is only borrowed: it gets its former value back, so later triggers run as
        // configured.
        var wasSubModule = control.subModule;
        control.subModule = true;
        RestoreState();
        control.subModule = wasSubModule;
    }
}
