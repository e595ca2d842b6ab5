/*
 * Passes Execute and Revert on to the module that a subclass supplies, along with the target and
 * the timing.
 */
using Framework.ActionModules;

namespace Framework.DraggableActions;

/// <summary>Hands its target on to a module.</summary>
public abstract class DraggableActionEffect : DraggableActionBase
{
    protected abstract ActionModule Module { get; }

    protected virtual ActionBasicProperty? Timing => null;

    public override void Execute()
    {
        // The base method does not check this, so isOn would change although the module did
        // nothing.
        if (!Enabled) return;

        base.Execute();
        Module.Execute(Target, Timing);
    }

    public override void Revert()
    {
        if (!Enabled) return;

        base.Revert();
        Module.Revert(Target, Timing);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Module.debugGO = GameObject;
    }

    /// <summary>Shows the state it was saved with.</summary>
    protected void RestoreState()
    {
        // Goes through the virtual methods, so a disabled action restores nothing.
        if (isOn) Execute();
        else Revert();
    }
}
