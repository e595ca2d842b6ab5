/*
 * Moves the target through a position module; the execute value is its offset, the revert value
 * its origin, and setting them does not call Execute.
 */
using Framework.ActionModules;
using Framework.Core;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformPosition : DraggableActionTimed
{
    public ActionModuleTransformPosition position = new();

    protected override ActionModule Module => position;

    protected override LookParts Moves => LookParts.Place;

    public void SetExecuteValue(Vector2 amount) => position.offset = amount;

    public void SetRevertValue(Vector2 amount) => position.origin = amount;
}
