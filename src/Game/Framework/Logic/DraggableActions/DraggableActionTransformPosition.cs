using Framework.ActionModules;

namespace Framework.DraggableActions;

public sealed class DraggableActionTransformPosition : DraggableActionTimed
{
    public ActionModuleTransformPosition position = new();

    protected override ActionModule Module => position;

    public void SetExecuteValue(Vector2 amount) => position.offset = amount;

    public void SetRevertValue(Vector2 amount) => position.origin = amount;
}
