/*
 * Turns the target through a rotation module; the execute value is its rotation, the revert value
 * its origin, and setting them does not call Execute.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformRotation : DraggableActionTimed
{
    public ActionModuleTransformRotation rotation = new();

    protected override ActionModule Module => rotation;

    protected override LookParts Moves => LookParts.Turn;

    public void SetExecuteValue(float amount) => rotation.rotation = amount;

    public void SetRevertValue(float amount) => rotation.origin = amount;
}
