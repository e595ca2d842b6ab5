/*
 * Turns the triggers of a carried thing into events: the base class decides when Execute and
 * Revert run, and these tell the listeners.
 */
using Framework.Utility;

namespace Framework.DraggableActions;

/// <summary>Leaves the effect to its listeners.</summary>
public sealed class DraggableAction : DraggableActionBase
{
    public FrameworkEvent Executed = new();
    public FrameworkEvent Reverted = new();

    public override void Execute()
    {
        if (!Enabled) return;

        // Sets isOn first, so listeners already find the new state.
        base.Execute();
        Executed?.Invoke();
    }

    public override void Revert()
    {
        if (!Enabled) return;

        base.Revert();
        Reverted?.Invoke();
    }
}
